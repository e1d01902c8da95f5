/*
 * Shows the works of the target set through visitChildElement, with their total, and turns
 * additions, changes, deletions and the validation of the section into events. The target decides
 * what is offered: an element takes new works, while the whole home is validated and can carry a
 * discount. #showWorksOn feeds an element to the summary and the list together, so that total and
 * lines stay in step. The visit has to be set before the target, since the path, the discount and
 * the summary read it. An open panel may hold back navigation, so the ways out ask
 * m_panels.holdsBack first.
 */
import { Connected } from 'platform/toolkit/Connected';
import Device, { type DeviceType } from 'orvane/const/Device';
import { required } from 'orvane/db/MissingRowError';
import type Form from 'core/form/Form';
import Breadcrumb from 'core/widget/Breadcrumb';
import Button from 'core/widget/Button';
import PopupSequence from 'core/widget/popup/PopupSequence';
import ScrollableView from 'core/widget/ScrollableView';
import Tab from 'core/widget/tab/Tab';
import AbstractView from 'read-only/AbstractView';
import type Visit from 'visit/base/entity/Visit';
import {
  elementsFrom,
  isChildElement,
  kindOf,
  pathTo,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type CommercialDiscountForm from 'visit/invOfFix/form/CommercialDiscountForm';
import type { Identification } from 'visit/screen/identification';
import { isSectionLocked } from 'visit/screen/rules';
import SectionBar from 'visit/screen/SectionBar';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import TENANT_WORK_MODE from 'visit/work/const/TENANT_WORK_MODE';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type VisitWork from 'visit/work/entity/VisitWork';
import VisitWorkHeader from 'visit/work/widget/list/VisitWorkHeader';
import VisitWorkList from 'visit/work/widget/list/VisitWorkList';
import type { WorkEntry } from 'visit/work/widget/panel/AbstractVisitWorkCreation';
import { showsDiscount } from 'work/amounts';
import type PriceSchedule from 'work/model/entity/PriceSchedule';
import WorkSummary from 'work/widget/summary/WorkSummary';
import css from './design/WorksDetailView.css?inline';
import template from './template/WorksDetailView.html?raw';
import ArticlePopup from './works/ArticlePopup';
import WorkPanels, { type PanelRequest } from './works/WorkPanels';
import WorkQuestions from './works/WorkQuestions';

interface WorksDetailViewEvents {
  'article-selection': [target: VisitChildElement];
  'visitWorkCreation-submit': [entries: WorkEntry[]];
  'modify-visitWorks': [works: VisitWork[]];
  /** Of a line's works, those of one type, or all. */
  'delete-visitWorks': [works: VisitWork[], type: string | null];
  visitWorkUpdated: [work: VisitWork];
  /** The record holds the new discount, which is to be saved. */
  'commercialDiscount-update': [record: VisitIF];
  'visitWork-validation': [finish: boolean];
  'internal-navigation': [element: VisitElement];
  /** A work on a sub-trade has brought its main trade into the room. */
  'update-vistWorkTargetSelectionPopup': [trade: VisitRoomBuildingTrade];
  onBack: [];
}

interface Forms {
  commercialDiscountForm: CommercialDiscountForm;
  visitWorkCreationForm: Form;
  visitWorkCreationSupplierModeForm: Form;
}

const { TENANT, WORK } = VISIT_WORK_TYPE;
const [ADD, GO_TO] = ['Ajouter Rép.Loc./Travaux', 'Aller vers ...'];

/** The works on a target, which is the whole home or one of its elements, and on all below it. */
export default class WorksDetailView extends AbstractView<WorksDetailViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = {
    ArticlePopup,
    Breadcrumb,
    Button,
    PopupSequence,
    ScrollableView,
    SectionBar,
    VisitHeadBar,
    VisitWorkHeader,
    VisitWorkList,
    WorkPanels,
    WorkQuestions,
    WorkSummary,
  };
  i_main!: HTMLElement;
  i_top!: HTMLElement;
  i_plus!: HTMLElement;
  i_menu!: HTMLElement;
  i_missingPrices!: HTMLElement;
  m_headBar!: VisitHeadBar;
  m_localization!: Breadcrumb;
  m_addRepairButton!: Button;
  m_selectFilterButton!: Button;
  m_worksSummary!: WorkSummary;
  m_visitWorkHeader!: VisitWorkHeader;
  m_visitWorkListScrollable!: ScrollableView;
  m_visitWorkList!: VisitWorkList;
  m_panels!: WorkPanels;
  m_validationBar!: SectionBar;
  m_questions!: WorkQuestions;
  m_popupSequence!: PopupSequence;
  m_popupArticleSelection!: ArticlePopup;

  /** Whether the company locks a finished section. */
  readOnlyMode = false;
  /** Whether the company grants discounts. */
  commercialDiscountVisible_byDefault = false;
  /**
   * Has to be set before the target; the methods below use it without a check.
   */
  #visit!: Visit;
  /**
   * Undefined until the first target is set; until then #offerActions offers neither the menu nor
   * the validation.
   */
  #target: VisitElement | undefined;
  /**
   * Kept across targets, so that a new one opens on the type last looked at. Only #showType
   * changes it.
   */
  #typeShown: string = TENANT;
  readonly #newTrades = new Connected();

  override init(): void {
    const { ICON } = VisitHeadBar;
    this.m_headBar.setTitle('REP.LOC. / TX.', ICON.WORK);
    this.i_plus = this.m_headBar.addAction(ICON.PLUS, ADD, () => this.showVisitWorkCreationForm());
    this.i_menu = this.m_headBar.addAction(ICON.MENU, GO_TO, () => this.#chooseTarget());
    this.m_addRepairButton.apply({ label: ADD, icon: Button.ICON.PLUS, highlight: true });
    this.m_selectFilterButton.apply({ label: GO_TO, icon: Button.ICON.MENU, color: Button.COLOR.GREY });
    this.m_popupSequence.title = GO_TO;
    this.connect(this.m_addRepairButton, 'clickButton', () => this.showVisitWorkCreationForm());
    this.connect(this.m_selectFilterButton, 'clickButton', () => this.#chooseTarget());
    // holdsBack is asked first: only when it returns a falsy value does the view announce that it
    // is being left.
    this.connect(
      this.m_headBar,
      '_iconClick_return',
      () => this.m_panels.holdsBack('return') || this.emit('onBack'),
    );
    this.connect(this.m_validationBar, 'validation', (finish) => this.emit('visitWork-validation', finish));
    // A new discount is asked for in a popup first; a reset has nothing to ask and is passed on as
    // it comes.
    this.connect(this.m_worksSummary, 'commercialDiscount-update', (record) => this.#askDiscount(record));
    this.connect(this.m_worksSummary, 'commercialDiscount-reset', (record) =>
      this.emit('commercialDiscount-update', record),
    );
    this.#initList(this.m_visitWorkList);
    this.#initPanels(this.m_panels);
    // Comes last, as it needs i_plus and i_menu, which are created above.
    this.#offerActions();
  }

  override onPortrait(device: DeviceType): void {
    this.#arrange(device, true);
  }

  /** A turned phone has no more room than an upright one. */
  override onLandscape(device: DeviceType): void {
    this.#arrange(device, device === Device.SMARTPHONE);
  }

  set forms(forms: Forms) {
    this.m_questions.m_popupCommercialDiscount.form = forms.commercialDiscountForm;
    this.m_panels.setForms(forms.visitWorkCreationForm, forms.visitWorkCreationSupplierModeForm);
  }

  set tenantWorkMode(mode: string) {
    this.m_panels.tenantWorkMode = mode;
    if (mode === TENANT_WORK_MODE.NORMAL) this.m_popupArticleSelection.addScheduleFilters();
  }

  set priceScheduleIF(schedule: PriceSchedule | null) {
    this.m_visitWorkList.priceScheduleIF = schedule;
  }

  /** Why tenant repairs have no price. Works can still be ordered, and the section be validated. */
  set missingPrices(reason: string | undefined) {
    // An undefined or empty reason clears the text and hides the block around it.
    this.i_missingPrices.textContent = reason ?? '';
    this.i_missingPrices.parentElement?.toggleAttribute('hidden', !reason);
  }

  /** Taking the works up again may take up the visit too, a moment after its record. */
  set visit(visit: Visit) {
    this.#visit = visit;
    this.m_validationBar.visit = visit;
    // The lock is worked out from the visit and its record, so a change of either shows the
    // progress again.
    this.connect(visit, 'update', () => this.#showProgress());
    this.connect(required(visit.get('visitIF'), 'État des lieux'), 'update', () => this.#showProgress());
    this.#showProgress();
  }

  /**
   * The panel was opened for the previous target, so it is closed before anything is redrawn.
   * Summary and list are emptied before the elements are added, otherwise the works of the old
   * target would stay in the total. The summary gets its record after it has been cleared.
   */
  set visitChildElement(target: VisitElement) {
    this.#target = target;
    this.closeVisitWorkPanel();
    this.#showPath(target);
    this.#followNewTrades(target);
    this.#offerDiscount();
    this.m_worksSummary.clear();
    this.m_worksSummary.visitIF = this.#visit.get('visitIF');
    this.m_visitWorkList.clear();
    for (const element of elementsFrom(target)) this.#showWorksOn(element);
    this.typeDisplay = this.#typeShown;
    this.#offerActions();
  }

  set typeDisplay(type: string) {
    // Goes to the header alone. #typeShown and the list change in #showType, which runs on the
    // header's sort events.
    this.m_visitWorkHeader.typeDisplay = type;
  }

  createHeadBar(identification: Identification): void {
    this.m_headBar.identification = identification;
  }

  setComponentArticleByDefault(isDefault: boolean): void {
    this.m_popupArticleSelection.componentArticleByDefault = isDefault;
  }

  setWrongVisitWorks(works: readonly VisitWork[]): void {
    this.m_visitWorkList.setWrongVisitWorks(works);
    this.m_worksSummary.setWarning(works.length);
  }

  refreshVisitWork(work: VisitWork): void {
    this.m_visitWorkList.refreshVisitWork(work);
  }

  showVisitWorkCreationForm(): void {
    // Checked before the panel is closed: in a locked section, or when the panel holds back, it is
    // left as it is.
    if (this.getReadOnly() || this.m_panels.holdsBack(ADD)) return;
    this.closeVisitWorkPanel();
    this.#askArticle();
  }

  displayArticleSelectionPopup(element: VisitChildElement): Promise<void> {
    return this.m_popupArticleSelection.showFor(element);
  }

  /** The one of the company's works mode. */
  displayVisitWorkCreationPanel(request: PanelRequest): void {
    this.m_panels.open(request, this.#typeShown);
  }

  closeVisitWorkPanel(): void {
    this.m_panels.close();
  }

  override uninitialize(): void {
    this.#newTrades.release();
    super.uninitialize();
  }

  /** The bar that validates stays in use: it is the way out of this state. */
  protected override readOnly(state: unknown): void {
    this.m_visitWorkList.setReadOnly(state);
    this.m_worksSummary.setReadOnly(state);
    // What can be added depends on getReadOnly, so the actions are worked out again with the lock.
    this.#offerActions();
  }

  #initList(list: VisitWorkList): void {
    list.setParent(this);
    this.connect(this.m_visitWorkHeader, 'tenant-sort', () => this.#showType(TENANT));
    this.connect(this.m_visitWorkHeader, 'work-sort', () => this.#showType(WORK));
    this.connect(list, 'visitWorkUpdated', (work) => this.emit('visitWorkUpdated', work));
    this.connect(list, 'onModifyVisitWork', (works) => this.emit('modify-visitWorks', works));
    this.connect(list, 'onDeleteVisitWork', async (works, code) => {
      const type = await this.m_questions.askDeletion(works.length, code, this.#typeShown);
      // Two empty answers differ: undefined means that nothing is deleted, null that the works of
      // all types are. Hence the comparison with undefined instead of a test for truth.
      if (type !== undefined) this.emit('delete-visitWorks', works, type);
    });
  }

  #initPanels(panels: WorkPanels): void {
    this.connect(panels, 'article-click', () => this.#askArticle());
    this.connect(panels, 'display-change', (isOpen) => {
      this.domNode.classList.toggle('withPanel', isOpen);
      this.i_main.scrollTo(0, 0);
      // An open panel hides the validation bar, so the actions are worked out again when it opens
      // or closes.
      this.#offerActions();
    });
    this.connect(panels, 'onSubmit', (entries) => {
      // After a creation the view turns to the type of the new works, so that they can be seen.
      // New works of both types give TENANT, and without a tenant one it is WORK. Entries that
      // create nothing leave the shown type alone.
      const created = entries
        .filter(({ action }) => action === 'create')
        .map(({ visitWork }) => visitWork.get('type'));
      if (created.length > 0) this.typeDisplay = created.includes(TENANT) ? TENANT : WORK;
      this.emit('visitWorkCreation-submit', entries);
    });
  }

  /** Where the list is no table, its works are cards. */
  #arrange(device: DeviceType, hasCards: boolean): void {
    // The head bar and the panel's width depend on the phone alone, the cards also on how the
    // device is held: an upright tablet has cards and a panel of 60%, a turned one has a table and
    // the same 60%.
    const isPhone = device === Device.SMARTPHONE;
    this.domNode.classList.toggle('compact', isPhone);
    this.m_headBar.compact = isPhone;
    this.m_questions.deletionTitle = hasCards ? 'Suppression Rép.Loc./Tx' : 'Suppression Rép.Loc./Travaux';
    this.m_visitWorkHeader.sortDisplayMode = hasCards ? Tab.TAB_MODE.SWITCH : Tab.TAB_MODE.TOP;
    this.m_visitWorkHeader.displayTableHeader(!hasCards);
    this.m_panels.setWidth(isPhone ? '99%' : '60%');
  }

  /** Works are added to an element, and validated for the whole home. */
  #offerActions(): void {
    const target = this.#target;
    // On the whole home nothing can be added, but the menu is there and, while no panel is open,
    // the validation bar. An unlocked room offers adding and the menu. A component has nothing
    // below it to go to, so it offers adding alone.
    const canAdd = isChildElement(target) && !this.getReadOnly();
    const canDescend = target !== undefined && !(target instanceof VisitRoomComponent);
    this.m_addRepairButton.visible = canAdd;
    this.m_headBar.offer(this.i_plus, canAdd);
    this.m_selectFilterButton.visible = canDescend;
    this.m_headBar.offer(this.i_menu, canDescend);
    this.m_validationBar.visible = target !== undefined && !isChildElement(target) && !this.m_panels.visible;
  }

  #showProgress(): void {
    const record = this.#visit.get('visitIF');
    const isFinished = Boolean(record?.get('worksFinished'));
    this.m_validationBar.finished = isFinished;
    this.i_top.classList.toggle('validated', isFinished);
    this.#offerDiscount();
    this.setReadOnly(isSectionLocked('works', this.#visit, record, this.readOnlyMode));
  }

  #offerDiscount(): void {
    const discount = this.#visit.get('visitIF.commercialDiscount');
    // A discount is granted on the whole home, so it is hidden on an element whatever
    // showsDiscount would say.
    this.m_worksSummary.commercialDiscountVisible =
      !isChildElement(this.#target) && showsDiscount(this.commercialDiscountVisible_byDefault, discount);
  }

  #showPath(target: VisitElement): void {
    // Each entry keeps its own element. While the panel holds back, the same path is drawn again
    // and the target stays; an entry without an element does nothing.
    const add = (label: string, element: VisitElement | null) =>
      this.m_localization.forward(label, () => {
        // The touch has already cut the path off there.
        if (this.m_panels.holdsBack('path')) this.#showPath(target);
        else if (element) this.emit('internal-navigation', element);
      });
    this.m_localization.clear();
    add('RECAPITULATIF', this.#visit.get('visitEstate'));
    for (const element of isChildElement(target) ? pathTo(target) : []) {
      const { code, label } = kindOf(element);
      // A code 'A2' with the label 'Cuisine' reads '[A2] Cuisine'; without a code the label stands
      // by itself. The whole home never gets here and has the first entry alone.
      add(code ? `[${code}] ${label}` : label, element);
    }
  }

  #showType(type: string): void {
    this.#typeShown = this.m_visitWorkList.typeDisplay = type;
    this.m_visitWorkListScrollable.scrollTo();
  }

  /** A saved work may bring its main trade into the room, and goes there: it must stay in sight, and in the total. */
  #followNewTrades(target: VisitElement): void {
    const isTrade = target instanceof VisitRoomBuildingTrade;
    // A trade as the target is followed through its own room, since the main trade arrives beside
    // it and not below it. Otherwise the rooms among the target and what lies below it are
    // followed, and elements that are no rooms are passed over.
    const rooms = isTrade ? [target.get('visitRoom')] : elementsFrom(target);
    // Released first, or a room still in sight would be listened to twice and its new trade be
    // added twice.
    this.#newTrades.release();
    for (const room of rooms) {
      const trades = room instanceof VisitRoom ? room.get('visitRoomBuildingTrades') : null;
      if (!trades) continue;
      this.#newTrades.connect(trades, 'insert', (trade) => {
        // The new trade is not part of the target here, so it is only announced; under a larger
        // target it joins the total and the list.
        if (isTrade) this.emit('update-vistWorkTargetSelectionPopup', trade);
        else this.#showWorksOn(trade);
      });
    }
  }

  #showWorksOn(element: VisitChildElement): void {
    this.m_worksSummary.addVisitChildElement(element);
    this.m_visitWorkList.addVisitChildElement(element);
  }

  #askArticle(): void {
    // Articles are chosen for an element; on the whole home the call does nothing.
    if (isChildElement(this.#target)) this.emit('article-selection', this.#target);
  }

  async #chooseTarget(): Promise<void> {
    if (this.m_panels.holdsBack(GO_TO)) return;
    this.closeVisitWorkPanel();
    await this.m_popupSequence.show();
  }

  async #askDiscount(record: VisitIF): Promise<void> {
    // The current discount and the tenant amount are read before the question is asked. The record
    // is changed only once the answer has come, so a rejected promise leaves it as it was.
    const { commercialDiscount, tenantAmount } = this.m_worksSummary;
    const amount = await this.m_questions.askDiscount(commercialDiscount, tenantAmount);
    this.emit('commercialDiscount-update', record.set('commercialDiscount', amount));
  }
}

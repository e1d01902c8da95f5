import type { Handle } from 'platform/toolkit/Handle';
import { openLayer } from 'orvane/manager/layers';
import type FormModel from 'core/form/Form';
import type { Choice } from 'core/form/InputTypes';
import FormHelper from 'core/view/helper/FormHelper';
import Button from 'core/widget/Button';
import focusMistake from 'core/widget/form/focusMistake';
import type Form from 'core/widget/form/Form';
import type AbstractInput from 'core/widget/form/input/AbstractInput';
import UnsavedEntry from 'core/widget/popup/UnsavedEntry';
import { ignoreDoubleTap } from 'core/widget/pressed';
import AbstractWidget from 'read-only/AbstractWidget';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import VisitWorkCalculationHelper from 'visit/view/helper/VisitWorkCalculationHelper';
import type VisitWork from 'visit/work/entity/VisitWork';
import { REQUIRED } from 'visit/work/form/parts';
import type { WorkPair } from 'visit/work/service/VisitWorkCreationService';
import { inEuros } from 'work/amounts';
import type Article from 'work/model/entity/Article';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import css from './design/VisitWorkCreation.css?inline';
import { fieldsOf, type Fields } from './fields';
import standOnKeyboard from './standOnKeyboard';
import template from './template/VisitWorkCreation.html?raw';
import TenantShare, { type Amounts } from './TenantShare';

/** One use of a panel. Its two works are new, or saved. */
export interface PanelData extends WorkPair {
  article: Article;
  visitRoom: VisitRoom;
  priceScheduleLines: readonly PriceScheduleLine[];
  visitRoomMeters?: Iterable<VisitRoomMeter>;
  /** As proposed, in percent; without it, the whole. */
  tenantShare?: number | null;
  /** Of a saved repair: what would be proposed today. */
  wearShare?: number;
  quantity?: number;
  comments?: string | null;
  /** The repair's flag. */
  changed?: number;
  /** The company's schedule for condition reports. */
  idPriceScheduleIF?: number | null;
  isSupplierPriceScheduleFirst?: boolean;
}

/** What is to be done with a work. One that is to be removed may never have been saved. */
export interface WorkEntry {
  readonly visitWork: VisitWork;
  readonly action: 'create' | 'update' | 'remove';
}

interface PanelEvents {
  onOpen: [];
  onClose: [];
  /** The inspector wants another article. */
  'article-click': [];
  'focus-input': [input: AbstractInput];
  /** What is to be saved comes before what is to be removed. */
  onSubmit: [entries: WorkEntry[]];
}

/**
 * What the panels of the two works modes share: the inspector says whether an article on an element is a tenant repair,
 * a works order or both. It is given its `form` once and `data` for each use, and saves nothing itself.
 */
export default abstract class AbstractVisitWorkCreation extends AbstractWidget<PanelEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button };
  i_article!: HTMLButtonElement;
  i_code!: HTMLElement;
  i_label!: HTMLElement;
  i_unitWarning!: HTMLElement;
  i_form!: HTMLElement;
  i_quantity!: HTMLElement;
  i_repair!: HTMLElement;
  i_repairAmount!: HTMLElement;
  i_order!: HTMLElement;
  i_orderAmount!: HTMLElement;
  m_cancel!: Button;
  m_submit!: Button;
  formWidget!: Form;
  fields!: Fields;

  /** Nothing while the panel is closed. */
  protected given: PanelData | undefined;
  #share!: TenantShare;
  readonly #calculation = new VisitWorkCalculationHelper();
  #layer: Handle | undefined;
  #entry!: UnsavedEntry;
  /** As the panel was filled. */
  #givenComments = '';

  protected override init(): void {
    this.#entry = new UnsavedEntry(this);
    this.submitButtonEnabled = false;
    this.connect(this.i_article, 'click', 'article-click');
    this.connect(this.m_cancel, 'clickButton', () => this.#leave());
    this.connect(this.m_submit, 'clickButton', () => this.#submit());
    standOnKeyboard(this);
  }

  set form(model: FormModel) {
    const form = new FormHelper().process(model);
    if (!form) throw new TypeError(`The form ${model.getName()} cannot be shown`);
    this.formWidget = this.place(form, this.i_form);
    this.fields = fieldsOf(form);
    // A whole wall is soon charged as one square metre: the quantity is never saved unseen.
    this.i_quantity.append(this.fields.quantityBlock.domNode);
    this.#share = new TenantShare(this, this.fields, (share) => this.visitWorkAmountCalculation(share));
    this.#listen(this.fields);
    this.clear();
  }

  /** A saved work has its question answered "Oui". */
  set data(data: PanelData) {
    const { visitWorkTenant: repair, visitWorkWork: order } = data;
    const { fields } = this;
    this.clear();
    this.given = data;
    this.article = data.article;
    fields.priceSchedule.options = this.choicesOf([...new Set(data.priceScheduleLines)]);
    fields.visitRoomMeter.options = measuresOf(data);
    fields.quantity.setValue(data.quantity ?? 1);
    this.#givenComments = fields.comments.setValue(data.comments).value;
    fields.tenantShareBlock.wrap = !repair.isSaved;
    fields.priceScheduleBlock.wrap = !order.isSaved;
    this.withdrawalOrder = Boolean(Number(order.get('withdrawalOrder')));
    this.#share.start(data.changed ?? 0, Boolean(Number(repair.get('deterioration'))), data.wearShare);
    this.#share.propose(data.tenantShare);
    this.filled(data);
    this.checkLine();
  }

  set article(article: Article) {
    this.i_code.textContent = article.get('code');
    this.i_label.textContent = article.get('label');
    this.submitButtonEnabled = true;
  }

  set withdrawalOrder(isOn: boolean) {
    this.fields.withdrawalOrderBlock.wrap = !isOn;
    if (isOn) this.fields.withdrawalOrderBlock.disable = false;
  }

  /** False where there is no price to charge the tenant. */
  set enableTenantShare(enabled: boolean) {
    const { tenantShareBlock, deteriorationBlock } = this.fields;
    tenantShareBlock.disable = deteriorationBlock.disable = !enabled;
    if (!enabled) tenantShareBlock.wrap = true;
  }

  set submitButtonEnabled(enabled: boolean) {
    this.m_submit.apply({ enabled, type: Button.TYPE[enabled ? 'GRADIENT' : 'FLAT'] });
  }

  /** The article of a change can't be swapped. */
  open(modificationMode = false): void {
    this.disableArticleSelection(modificationMode);
    this.#showAmounts();
    this.visible = true;
    this.#layer?.remove();
    this.#entry.forget();
    // A new repair begins with the article that has just been chosen.
    if (!modificationMode) this.#entry.begin();
    this.#layer = this.own(openLayer(() => this.holdsBack() || this.close()));
    ignoreDoubleTap(this.domNode);
    this.emit('onOpen');
  }

  /** Whether it stays open for what has been entered, this once for each way out. */
  holdsBack(way?: string): boolean {
    return this.visible && this.#entry.holdsBack(way);
  }

  close(): void {
    this.#layer?.remove();
    this.clear();
    this.visible = false;
    this.emit('onClose');
  }

  clear(): void {
    this.given = undefined;
    this.submitButtonEnabled = false;
    this.disableArticleSelection(false);
    this.clearArticle();
    this.i_unitWarning.hidden = true;
    if (this.formWidget) this.#clearForm(this.fields);
  }

  /** Without a share there is no tenant repair. */
  selectTenantShare(share: number | null | undefined): void {
    this.#share.propose(share);
    this.fields.tenantShareBlock.wrap = share === null || share === undefined;
    this.#showAmounts();
  }

  abstract selectPriceScheduleLine(line: PriceScheduleLine | null | undefined): void;

  /** Of the repair as it would be saved now. */
  visitWorkAmountCalculation(share: number): Amounts {
    return this.#price(this.repairLine, share);
  }

  disableArticleSelection(disabled: boolean): void {
    this.i_article.disabled = disabled;
  }

  clearArticle(): void {
    this.i_code.textContent = this.i_label.textContent = '';
  }

  setWidth(width: string): void {
    this.domNode.style.width = width;
  }

  /** The line that prices the tenant repair. */
  protected abstract get repairLine(): PriceScheduleLine | null | undefined;

  /** The entries of "Bordereau". */
  protected abstract choicesOf(lines: readonly PriceScheduleLine[]): Choice[];

  /** The last step of filling. */
  protected filled(_data: PanelData): void {}

  /** The one that stands in "Bordereau": it prices the works order. */
  protected get chosenLine(): PriceScheduleLine | undefined {
    const id = Number(this.fields.priceSchedule.value);
    return this.given?.priceScheduleLines.find((line) => line.get('id') === id);
  }

  /** Amount and unit follow the lines. */
  protected checkLine(): void {
    this.fields.quantity.addon = (this.repairLine ?? this.chosenLine)?.get('measurementUnit.code');
    this.#share.refresh();
    this.#showAmounts();
  }

  #price(line: PriceScheduleLine | null | undefined, share: number): Amounts {
    const quantity = this.fields.quantity.value;
    return line && !Number.isNaN(quantity) ? this.#calculation.process(quantity, share, line) : undefined;
  }

  /** What the works would come to if they were saved now. */
  #showAmounts(): void {
    this.i_repair.hidden = this.fields.tenantShareBlock.wrap;
    this.i_order.hidden = this.fields.priceScheduleBlock.wrap;
    const amounts = [
      [this.i_repairAmount, this.visitWorkAmountCalculation(this.#share.value)?.tenantAmount],
      [this.i_orderAmount, this.#price(this.chosenLine, 0)?.totalAmount],
    ] as const;
    for (const [node, amount] of amounts) {
      const text = inEuros(amount);
      // Written once, it is read out once.
      if (node.textContent !== text) node.textContent = text;
    }
  }

  #listen(fields: Fields): void {
    const { priceSchedule, visitRoomMeter, quantity, comments, tenantShare, tenantAmount } = fields;
    const inputs = [priceSchedule, visitRoomMeter, quantity, comments, tenantShare, tenantAmount];
    for (const input of inputs as AbstractInput[]) this.connect(input, 'focus', 'focus-input', input);
    for (const figure of [quantity, tenantShare, tenantAmount])
      this.connect(figure, 'change', () => this.#showAmounts());
    this.connect(fields.tenantShareBlock, 'display-change', () => this.#showAmounts());
    this.connect(priceSchedule, 'change', () => this.checkLine());
    this.connect(fields.priceScheduleBlock, 'display-change', (isOn) => {
      fields.withdrawalOrderBlock.disable = !isOn;
      this.withdrawalOrder = false;
      if (!isOn) priceSchedule.removeError();
      this.checkLine();
    });
    this.connect(fields.visitRoomMeterBlock, 'display-change', () => visitRoomMeter.clear());
    this.connect(visitRoomMeter, 'change', () => {
      if (visitRoomMeter.value !== null) quantity.type(Number(visitRoomMeter.value));
    });
  }

  #clearForm(fields: Fields): void {
    this.formWidget.clear();
    this.#share.start(0, false);
    this.enableTenantShare = true;
    fields.quantity.setValue(1);
    fields.priceSchedule.options = fields.visitRoomMeter.options = null;
    fields.tenantShareBlock.wrap = fields.priceScheduleBlock.wrap = fields.visitRoomMeterBlock.wrap = true;
    fields.withdrawalOrderBlock.wrap = fields.withdrawalOrderBlock.disable = true;
  }

  #submit(): void {
    if (!this.given) return;
    if (!this.#isValid()) return focusMistake(this.domNode);
    const { visitWorkTenant: repair, visitWorkWork: order } = this.given;
    const kept = [
      ...(this.fields.priceScheduleBlock.wrap ? [] : [this.#writeOrder(order)]),
      ...(this.fields.tenantShareBlock.wrap ? [] : [this.#writeRepair(repair)]),
    ];
    // These stay untouched: total and discount are lessened by what they were.
    const dropped = [repair, order].filter((work) => !kept.includes(work));
    this.emit('onSubmit', [
      ...kept.map((visitWork): WorkEntry => ({
        visitWork,
        action: visitWork.isSaved ? 'update' : 'create',
      })),
      ...dropped.map((visitWork): WorkEntry => ({ visitWork, action: 'remove' })),
    ]);
    this.#leave();
  }

  /** What stands in the panel's place is under the finger now. */
  #leave(): void {
    this.close();
    ignoreDoubleTap(document.body);
  }

  #isValid(): boolean {
    const isFilledIn = this.formWidget.isValid();
    const lacksLine = !this.fields.priceScheduleBlock.wrap && !this.chosenLine;
    if (lacksLine) this.fields.priceSchedule.displayError(REQUIRED);
    return isFilledIn && !lacksLine;
  }

  #writeRepair(repair: VisitWork): VisitWork {
    return this.#write(repair, this.repairLine).fromArray({
      tenantPart: this.#share.value,
      changed: Number(this.fields.changed.value),
      deterioration: Number(!this.fields.deteriorationBlock.wrap),
    });
  }

  #writeOrder(order: VisitWork): VisitWork {
    const isWithdrawal = !this.fields.withdrawalOrderBlock.wrap;
    return this.#write(order, this.chosenLine).set('withdrawalOrder', Number(isWithdrawal));
  }

  /** The panel has shown today's price, and that is what is saved. Of two comments it shows one: each work keeps its own. */
  #write(work: VisitWork, line: PriceScheduleLine | null | undefined): VisitWork {
    const { quantity, comments } = this.fields;
    if (line) work.set('priceScheduleLine', line);
    if (!work.isSaved || comments.value !== this.#givenComments) work.set('comments', comments.value);
    work.stored = undefined;
    return work.set('quantity', quantity.value);
  }
}

function measuresOf({ visitRoom, visitRoomMeters = [] }: PanelData): Choice[] {
  const area = Number(visitRoom.get('floorArea'));
  const measures = Array.from(visitRoomMeters, (measure) => {
    const [place, unit] = [measure.get('localization.label'), measure.get('measurementUnit.code')];
    const value = measure.get('quantity') ?? 0;
    return { label: `${place ?? ''} : ${value} ${unit ?? ''}`, value };
  });
  return area ? [{ label: `Surface réelle : ${area} M²`, value: area }, ...measures] : measures;
}

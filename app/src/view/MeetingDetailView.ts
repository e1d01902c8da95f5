/*
 * Shows one visit as a sheet and turns what the user does on it into events or popups. The `visit`
 * setter hands the visit to each part and listens to it, so that a later update refreshes the
 * status and the read-only state without the sheet being given again. Tiles, status questions and
 * tenant popups are handled by three helpers made in `init`, which must therefore run before a
 * visit is set. Choosing a general state takes the longest path: a form asks how far it applies,
 * an event carries the answer out, and a callback shows the state on success.
 */
import { Connected } from 'platform/toolkit/Connected';
import { markup, type Content } from 'platform/toolkit/markup';
import Device, { type DeviceType } from 'orvane/const/Device';
import AbstractView from 'read-only/AbstractView';
import type GeneralState from 'core/entity/GeneralState';
import Button from 'core/widget/Button';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import Popup from 'core/widget/popup/Popup';
import PopupForm from 'core/widget/popup/PopupForm';
import PopupGoogleMaps from 'core/widget/popup/PopupGoogleMaps';
import ValidationBar from 'core/widget/ValidationBar';
import { PREVIOUS } from 'invOfFix/tools/generalState';
import Comment from 'invOfFix/widget/detail/Comment';
import HousingDetail from 'invOfFix/widget/detail/HousingDetail';
import ConfirmationDetailPopup, { type Prints } from 'edition/widget/popup/ConfirmationDetailPopup';
import TenantDetail from 'rental/widget/detail/TenantDetail';
import AgreementSummary from 'rental/widget/summary/AgreementSummary';
import type Visit from 'visit/base/entity/Visit';
import VisitCommentDialogs from 'visit/comment/VisitCommentDialogs';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type {
  default as InitVisitGeneralStateForm,
  GeneralStateReach,
} from 'visit/estate/form/InitVisitGeneralStateForm';
import type TenantInfosForm from 'visit/invOfFix/form/TenantInfosForm';
import { identifyVisit } from 'visit/screen/identification';
import TransferPopup from 'visit/screen/TransferPopup';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import { tellMissing, type ReportSchedule } from 'work/reportSchedule';
import css from './design/MeetingDetailView.css?inline';
import StatusQuestions, { type StatusEvents } from './sheet/StatusQuestions';
import TenantPopups, { type TenantEvents } from './sheet/TenantPopups';
import Tiles, { type TileEvent } from './sheet/Tiles';
import template from './template/MeetingDetailView.html?raw';

interface MeetingDetailViewEvents extends StatusEvents, TenantEvents, Record<TileEvent, []> {
  back: [];
  'generalState-selected': [
    visit: Visit,
    state: GeneralState,
    reach: GeneralStateReach,
    onSuccess: () => void,
  ];
  visitComment: [home: VisitEstate];
  'oldVisitComment-show': [home: VisitEstate];
}

/** Each is drawn when its popup is asked for. */
interface Forms {
  /**
   * Read-only to this view: the owner supplies the forms, and the view puts them into popups.
   */
  readonly tenantInfosForm: TenantInfosForm;
  readonly initVisitGeneralStateForm: InitVisitGeneralStateForm;
}

const NO_SCHEDULE = "Attention : Le bordereau EDL par défaut n'est pas défini!";
const WORKS_CLOSED = ' La page des travaux est donc inaccessible.';
/**
 * The consequence is added to the end of the warning line; '' leaves the warning by itself.
 */
const tellNoSchedule = (consequence: string) =>
  markup`<p class="ov-message error"><span class="ov-icon" data-icon="warning"></span>${NO_SCHEDULE}${consequence}</p>
  <p class="remedy">Afin de rétablir la situation, vous devez donc :<br>
  1) Configurer le bordereau EDL par défaut au sein de votre ERP<br>
  2) Synchroniser l'application afin de mettre à jour les données</p>`;

/**
 * The sheet of a visit: its home, its tenant, the ways to its sections, and its status. It saves nothing, and shows a
 * status once the visit says that it is saved. `visit` is the last thing to be given.
 */
export default class MeetingDetailView extends AbstractView<MeetingDetailViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = {
    AgreementSummary,
    Button,
    Comment,
    ConfirmationDetailPopup,
    ConfirmationPopup,
    HousingDetail,
    Popup,
    PopupForm,
    PopupGoogleMaps,
    TenantDetail,
    TransferPopup,
    ValidationBar,
    VisitCommentDialogs,
    VisitHeadBar,
  };
  m_headBar!: VisitHeadBar;
  i_leftRightContainer!: HTMLElement;
  m_housingDetail!: HousingDetail;
  m_modifyCommentButton!: Button;
  m_commentDetail!: Comment;
  i_right!: HTMLElement;
  m_tenantDetail!: TenantDetail;
  i_actionButtonList!: HTMLElement;
  m_validationBar!: ValidationBar;
  m_commentDialogs!: VisitCommentDialogs;
  m_confirmationPopup!: ConfirmationPopup;
  m_confirmationDetailPopup!: ConfirmationDetailPopup;
  m_cancelConfirmationPopup!: ConfirmationPopup<'to-reschedule'>;
  m_transferPopup!: TransferPopup;
  m_popupGoogleMaps!: PopupGoogleMaps;
  m_formPopupModifyTenantInfos!: PopupForm;
  m_popupFormInitVisitGeneralState!: PopupForm<GeneralStateReach>;
  m_popupAgreementDetail!: Popup;
  m_agreementSummary!: AgreementSummary;

  /**
   * Has to be given before a general state can be chosen, as `#askReach` reads its form from here.
   */
  forms!: Forms;
  /** Whether the company draws up a statement at a move-out. */
  displayTemporaryExitReceipt = false;

  #visit!: Visit;
  /**
   * Holds the listeners on the current visit apart from those on the widgets, so that the former
   * can be dropped at each new visit while the latter stay.
   */
  readonly #following = new Connected().endWith(this);
  #tiles!: Tiles;
  #status!: StatusQuestions;
  #tenant!: TenantPopups;
  /**
   * Kept from `setNbWrongVisitWorks` until the user validates, when the status questions need the
   * same count as the tiles.
   */
  #obsoletePrices = 0;

  override async init(): Promise<void> {
    // The `visit` setter calls all three helpers, hence their creation at the very start.
    this.#tiles = new Tiles(this);
    this.#status = new StatusQuestions(this);
    this.#tenant = new TenantPopups(this);
    this.m_housingDetail.setParent(this);
    this.m_tenantDetail.setParent(this);
    this.connect(this.m_headBar, '_iconClick_return', 'back');
    // The chosen state is not shown yet: it first goes through the question of its reach.
    this.connect(this.m_housingDetail, 'generalState-selected', (state) => this.#askReach(state));
    this.connect(this.m_housingDetail, 'address-clicked', (street, town) =>
      this.m_popupGoogleMaps.show(street, town),
    );
    this.connect(this.m_tenantDetail, 'address-clicked', (street, town) =>
      this.m_popupGoogleMaps.show(street, town),
    );
    this.connect(this.m_modifyCommentButton, 'clickButton', () => this.#observe('visitComment'));
    this.connect(this.m_commentDetail, 'onClickVisitCommentNew', () => this.#observe('visitComment'));
    this.connect(this.m_commentDetail, 'onClickVisitCommentOld', () => this.#observe('oldVisitComment-show'));
    // Loaded now, they answer at once: no text comes after the sheet is shown.
    await this.helper(['date', 'time', 'floor', 'validatedRoomCount'], () => {});
  }

  get visit(): Visit {
    return this.#visit;
  }

  /** After a transfer it is given again, as other objects. */
  set visit(visit: Visit) {
    const comments = visit.get('visitEstate.visitComments');
    this.#visit = visit;
    // Without this, the visit shown before would still refresh the sheet when it changes, and
    // giving the same one twice would double its listeners.
    this.#following.release();
    // This is how a saved status reaches the screen: the visit tells of its update, and the status
    // is read from it anew.
    this.#following.connect(visit, 'update', () => this.#showStatus());
    // The same collection is assigned again after an insertion, so that the detail draws the new
    // comment.
    if (comments)
      this.#following.connect(comments, 'insert', () => (this.m_commentDetail.visitComments = comments));
    this.m_headBar.identification = identifyVisit(visit);
    this.m_housingDetail.visit = visit;
    this.m_commentDetail.visitComments = comments;
    this.m_tenantDetail.visit = visit;
    this.#tenant.showAgreement(visit);
    this.#tiles.show(visit, this.displayTemporaryExitReceipt);
    this.#showStatus();
    // Done last, when every part has its data, so that the sheet does not appear half filled.
    this.domNode.classList.remove('loading');
  }

  /** How far down the inspector is. */
  get scrollTop(): number {
    return this.i_leftRightContainer.scrollTop;
  }

  set scrollTop(pixels: number) {
    this.i_leftRightContainer.scrollTop = pixels;
  }

  set generalStates(states: readonly GeneralState[]) {
    this.m_housingDetail.generalStates = states;
  }

  set newTenantAddressValidationBoxVisible(visible: boolean) {
    this.m_tenantDetail.newTenantAddressValidationBoxVisible = visible;
  }

  set emailValidationBoxVisible(visible: boolean) {
    this.m_tenantDetail.m_tenantContactDetail.emailValidationBoxVisible = visible;
  }

  /** With the company's works mode, and whether something waits for the works to be validated. */
  set referencePriceScheduleIF([schedule, mode, worksNeeded]: readonly [ReportSchedule, string, boolean]) {
    // Nothing to tell means no warning, neither on the tiles nor in a popup.
    if (!tellMissing(schedule, mode)) return;
    const { reference } = schedule;
    // The second argument holds when there is a reference schedule or when works are needed. It is
    // false in exactly the case where the message below says that the works page cannot be
    // reached.
    this.#tiles.warnOfSchedule(reference, Boolean(reference) || worksNeeded);
    // With a reference schedule the tile's warning is enough; the message is for when there is
    // none.
    if (reference) return;
    // If works are needed, the sentence about the closed page is left out. The message is not
    // awaited, so the setter returns while it is still on screen.
    void this.showMessage('Bordereau EDL non-défini', tellNoSchedule(worksNeeded ? '' : WORKS_CLOSED));
  }

  setNbWrongVisitWorks(count: number): void {
    // Stored as well as shown, since `showVisitConfimationDetailPopup` passes it on later.
    this.#obsoletePrices = count;
    this.#tiles.countObsoletePrices(count);
  }

  toogleConcatenedPrintButtonVisibility(visible: boolean): void {
    this.m_confirmationDetailPopup.toogleConcatenedPrintButtonVisibility(visible);
  }

  showVisitConfimationDetailPopup(pdfTypes: Prints['pdfTypes'], pdfStatus: Prints['pdfStatus']): void {
    // The owner supplies the prints, while the count of obsolete prices is the one last given to
    // this view.
    void this.#status.validate({ pdfTypes, pdfStatus }, this.#obsoletePrices);
  }

  /** `lacks` is what keeps the visit from being finished, in plain words. */
  refuseValidation(wrongWorks: number, lacks: readonly string[]): void {
    this.#status.refuse(wrongWorks, lacks);
  }

  displayVisitCopyConfirmationPopup(next: Visit, replacesWork: boolean): Promise<boolean> {
    return this.m_transferPopup.offerInto(next, replacesWork);
  }

  /** Whether to give each element its old state though so many have another. */
  async askToReplace(count: number): Promise<boolean> {
    // Verb and pronoun follow the number: 1 gives "1 élément a … il le perdra", 3 gives "3
    // éléments ont … ils le perdront".
    const subject = count > 1 ? `${count} éléments ont` : '1 élément a';
    const loss = count > 1 ? 'ils le perdront' : 'il le perdra';
    const message = markup`${subject} un autre état que l’ancien : ${loss}.<br />Pour le garder, choisissez « Eléments sans états ».`;
    // Closing the popup gives no answer, which is turned into `false`: the present states are then
    // kept.
    return (await unlessClosed(this.m_confirmationPopup.showDeletion(PREVIOUS.label, message))) ?? false;
  }

  /** Resolves when it has been read, however it is put away. */
  async showMessage(title: Content, message: Content): Promise<void> {
    // The answer is ignored on purpose of the wait: callers learn that the message is gone, not
    // how.
    await unlessClosed(this.m_confirmationPopup.show(title, message));
  }

  override onPortrait(device: DeviceType): void {
    // Set in both hooks, since an upright phone hides the tenant and turning it must bring the
    // tenant back.
    this.m_headBar.tenantShown = device !== Device.SMARTPHONE;
    this.#placeTiles(device);
  }

  override onLandscape(device: DeviceType): void {
    this.m_headBar.tenantShown = true;
    this.#placeTiles(device);
  }

  /** Tiles and bars stay as they are: a closed visit can be looked through, and taken up again. */
  protected override readOnly(state: unknown): void {
    const { m_modifyCommentButton, m_commentDialogs, m_housingDetail, m_tenantDetail } = this;
    // These are the parts through which the visit's content is changed; the rest is left out so
    // that it goes on working.
    for (const part of [m_modifyCommentButton, m_commentDialogs, m_housingDetail, m_tenantDetail]) {
      part.setReadOnly(state);
    }
  }

  /** On a phone, whatever stands before them has to be scrolled past: there they follow the home. */
  #placeTiles(device: DeviceType): void {
    // `after` and `append` move the one existing node instead of copying it, so the tiles keep
    // their listeners and can change place at each turn.
    if (device === Device.SMARTPHONE) this.m_housingDetail.domNode.after(this.i_actionButtonList);
    else this.i_right.append(this.i_actionButtonList);
  }

  #showStatus(): void {
    const status = this.#visit.get('status');
    this.m_housingDetail.state = status;
    this.#status.show(status);
    // Closedness is read again at each update, so that closing a visit or taking it up again takes
    // effect without setting it anew.
    this.setReadOnly(this.#visit.isClosed);
  }

  #observe(event: 'visitComment' | 'oldVisitComment-show'): void {
    const home = this.#visit.get('visitEstate');
    // A visit without its home has nothing to comment on, so the tap is dropped.
    if (home) this.emit(event, home);
  }

  async #askReach(state: GeneralState): Promise<void> {
    const form = this.forms.initVisitGeneralStateForm;
    // The same form serves each time, so its label is rewritten with the state just chosen before
    // the popup shows it.
    form.level.setLabel(`Attribuer l'état "${state.get('label') ?? ''}" jusqu'aux ... `);
    this.m_popupFormInitVisitGeneralState.form = form;
    const reach = await this.m_popupFormInitVisitGeneralState.show();
    // The callback leaves it to the listener to say that the change succeeded. Until it is called
    // the housing detail is not given the new state, so a failed save does not show as done.
    this.emit('generalState-selected', this.#visit, state, reach, () => {
      this.m_housingDetail.generalState = state;
    });
  }
}

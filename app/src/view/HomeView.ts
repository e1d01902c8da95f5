/*
 * Shows the planned visits by day: a menu of days on one side, the cards of the selected day on
 * the other. `calendar` groups the visits, draws the days and picks one; `#showDay` then takes
 * that day's visits from the stored map and passes them to `visitList`. Opening a visit,
 * synchronizing and signing out are left to the owner, which is told by events. Texts that depend
 * on orientation are written again at each turn of the device, so their source values are kept.
 * `init` has to come before the setters, because it creates the head bar labels they write to.
 */
import { markup, setContent } from 'platform/toolkit/markup';
import Device, { type DeviceType } from 'orvane/const/Device';
import AbstractView from 'orvane/mvc/AbstractView';
import HeadBar from 'core/widget/HeadBar';
import List from 'core/widget/List';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import PopupGoogleMaps from 'core/widget/popup/PopupGoogleMaps';
import MeetingItem from 'estate/widget/list/MeetingItem';
import MeetingDetailItem from 'invOfFix/widget/list/MeetingDetailItem';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type Visit from 'visit/base/entity/Visit';
import HalfWrittenNotice from 'visit/comment/HalfWrittenNotice';
import SideMenu from 'visit/screen/SideMenu';
import TransferPopup from 'visit/screen/TransferPopup';
import css from './design/HomeView.css?inline';
import { calendarOf, defaultDay, type Calendar } from './home/calendar';
import template from './template/HomeView.html?raw';

interface HomeViewEvents {
  'visit-open': [visit: Visit, previousVisit: Visit | null];
  /**
   * Asked for from either refresh icon, on the tablet's bar or the phone's.
   */
  synchro: [];
  'disconnect-asked': [];
  /**
   * Sent once the user has confirmed in `askToSignOut`; `disconnect-asked` merely reports the tap
   * on the user's name.
   */
  disconnect: [];
}

const { ICON, DIRECTION } = HeadBar;

const LOADING_FAILED =
  'Erreur lors du chargement des visites. Essayez de synchroniser à nouveau. ' +
  'Si le problème persiste, veuillez contacter votre responsable.';

const SIGN_OUT = 'Vous êtes sur le point de vous déconnecter, souhaitez-vous continuer ?';
const LOSS = 'Ce qui n’est pas enregistré sera perdu. Souhaitez-vous vous déconnecter ?';

/** The inspector's planner: the days that hold visits, and the cards of the chosen one. */
export default class HomeView extends AbstractView<HomeViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = { ConfirmationPopup, HeadBar, List, PopupGoogleMaps, TransferPopup };
  m_tabletLeftHeadBar!: HeadBar;
  m_tabletRightHeadBar!: HeadBar;
  m_smartphoneLeftHeadBar!: HeadBar;
  m_smartphoneRightHeadBar!: HeadBar;
  m_meetingItemList!: List<MeetingItem>;
  m_meetingDetailList!: List<MeetingDetailItem>;
  m_popupGoogleMaps!: PopupGoogleMaps;
  m_confirmationPopup!: ConfirmationPopup;
  m_transferPopup!: TransferPopup;
  /**
   * Not listed in `widgets`, as it has no fixed place: `askToSignOut` puts it inside the
   * confirmation popup, and its visibility tells whether anything would be lost.
   */
  readonly m_halfWritten = this.adopt(HalfWrittenNotice.create());
  i_leftArea!: HTMLElement;
  i_rightArea!: HTMLElement;
  i_header!: HTMLElement;
  i_date!: HTMLElement;
  i_invFixQty!: HTMLElement;
  i_empty!: HTMLElement;
  i_error!: HTMLElement;
  i_error_text!: HTMLElement;

  /** The day to show first, if it still holds visits. */
  visitDateContext: string | null = null;
  /**
   * Maps each day to its visits. It is replaced whole by the `calendar` setter, and `#showDay`
   * looks days up in it.
   */
  #calendar: Calendar = new Map();
  /**
   * Kept because `#writeAge` needs it again when the device turns, not just when a new date is
   * given.
   */
  #lastSynchronizationDate: Date | null = null;
  #menu!: SideMenu;
  /**
   * Each text exists twice, once in the tablet's bars and once in the phone's. Both copies are
   * written together, so whichever set is on view is up to date.
   */
  #labels!: Record<'tabletUser' | 'phoneUser' | 'tabletAge' | 'phoneAge', HTMLElement>;

  override async init(): Promise<void> {
    this.#menu = new SideMenu(this, { root: this.domNode, menu: this.i_leftArea, main: this.i_rightArea });
    // Creates `#labels`. Setting `fullname` before this has run would fail on an undefined object.
    this.#fillHeadBars();
    this.connect(this.m_meetingItemList, 'onClickItem', (day) => this.#showDay(day));
    // Loaded now, they answer at once: no day or hour comes after its card.
    await this.helper(['date', 'time', 'floor', 'elapsed-time'], () => {});
  }

  set fullname(name: string) {
    setContent(this.#labels.tabletUser, markup`Connecté en tant que <b>${name}</b>`);
    setContent(this.#labels.phoneUser, markup`Connecté : <b>${name}</b>`);
  }

  set lastSynchronizationDate(date: Date | null) {
    this.#lastSynchronizationDate = date;
    this.#writeAge();
  }

  set calendar(visits: readonly Visit[]) {
    // The old days and cards go first: the items made below are added to the same list, and would
    // otherwise follow the former ones.
    this.clearCalendar();
    this.clearVisitList();
    this.#calendar = calendarOf(visits);
    this.i_header.hidden = visits.length === 0;
    this.i_empty.hidden = visits.length > 0;
    // A successful load puts away the message that an earlier failure left.
    this.i_error.hidden = true;
    const days = [...this.#calendar].map(([date, ofDay]) => this.createMeetingMenuItem(date, ofDay));
    const dayOf = (date: unknown) => days.find((day) => day.date === date);
    // The remembered day wins if it still has an item; `null` or a day that has lost its visits
    // matches none, and the default day is taken. With no visits at all there are no items and
    // `first` is undefined.
    const first = dayOf(this.visitDateContext) ?? dayOf(defaultDay(this.#calendar));
    this.m_meetingItemList.selectItem(first);
    this.#findDay();
  }

  /**
   * The failure itself is not shown: whatever it is, the user reads the same text, until
   * `calendar` is given again.
   */
  set error(_failure: unknown) {
    this.i_error_text.textContent = LOADING_FAILED;
    this.i_header.hidden = true;
    this.i_error.hidden = false;
  }

  set date(date: string) {
    void this.helper('date', (write) => (this.i_date.textContent = write(date, 'EEEE dd/MM/yyyy')));
  }

  set invFixQty(count: number) {
    // French puts zero in the singular, hence `> 1`: 0 gives "0 edl prévu", 1 gives "1 edl prévu",
    // 3 gives "3 edl prévus".
    this.i_invFixQty.textContent = `${count} edl prévu${count > 1 ? 's' : ''}`;
  }

  /** A phone has room for one card: that of the visit to be done next. */
  set visitList(visits: readonly Visit[]) {
    this.clearVisitList();
    // The first visit with this status, or simply the first of the day when none has it. For an
    // empty day this is undefined, and the loop has nothing to draw.
    const next = visits.find((visit) => visit.get('status') === VISIT_STATUS.INGOING) ?? visits[0];
    for (const visit of visits) this.createMeetingDetailItem(visit, visit === next);
  }

  clearCalendar(): void {
    empty(this.m_meetingItemList);
  }

  clearVisitList(): void {
    empty(this.m_meetingDetailList);
  }

  createMeetingMenuItem(date: string, visits: readonly Visit[]): MeetingItem {
    // The count is stored on the item, and `#showDay` reads it back from there for the header.
    const day = MeetingItem.create({ date, invFixQty: visits.length });
    this.m_meetingItemList.addItem(day);
    return day;
  }

  createMeetingDetailItem(visit: Visit, shown: boolean): MeetingDetailItem {
    const card = MeetingDetailItem.create({ visit });
    // On a tablet no card is wrapped, whatever `shown` says. The device is read from the class on
    // the view's node when the card is made, so the cards have to be made after that class is set.
    card.wrapped = !shown && this.domNode.classList.contains(Device.SMARTPHONE);
    // The visit comes from this method's argument and not from the event; the previous one, known
    // to the card, is passed on.
    card.connect(card, 'visit-open', (_visit, previous) => this.emit('visit-open', visit, previous));
    card.connect(card, 'address-clicked', (line1, line2) => this.m_popupGoogleMaps.show(line1, line2));
    this.m_meetingDetailList.addItem(card, undefined, true);
    return card;
  }

  displayVisitCopyConfirmationPopup(
    previous: Visit,
    replacesWork = false,
    failedBefore = false,
  ): Promise<boolean> {
    return this.m_transferPopup.offerFrom(previous, replacesWork, failedBefore);
  }

  /** The notice says what would be lost, if there is anything. */
  async askToSignOut(): Promise<void> {
    // Both are read together at the start; the notice's visibility then picks the wording, a
    // deletion warning if something would be lost and a plain question if not.
    const [popup, notice] = [this.m_confirmationPopup, this.m_halfWritten];
    const answer = notice.visible
      ? popup.showDeletion('Déconnexion', LOSS, 'Oui')
      : popup.show('Déconnexion', SIGN_OUT, 'Oui');
    // Set before the answer is awaited: after the `await`, the user would already have answered
    // without seeing the notice.
    popup.content = notice;
    // Closing the popup counts as a refusal, since `unlessClosed` then yields nothing truthy and
    // no event is sent.
    if (await unlessClosed(answer)) this.emit('disconnect');
  }

  popupRepositioning(): void {
    this.m_popupGoogleMaps.repositioning();
  }

  override onPortrait(device: DeviceType): void {
    this.#adapt(device);
  }

  override onLandscape(device: DeviceType): void {
    this.#adapt(device);
  }

  #adapt(device: DeviceType): void {
    const isPhone = device === Device.SMARTPHONE;
    this.#menu.sliding = isPhone;
    // The tablet's wording depends on orientation, so it is written again here.
    this.#writeAge();
    this.#findDay();
    this.popupRepositioning();
  }

  /** The days of years may stand above it. */
  #findDay(): void {
    // Nothing is selected while the list is empty, which is why the day may be undefined on the
    // next line.
    const day = this.m_meetingItemList.getChildren().find(({ selected }) => selected);
    day?.domNode.scrollIntoView({ block: 'center' });
  }

  #fillHeadBars(): void {
    const addRefresh = (bar: HeadBar, side: 'left' | 'right') => {
      // The icon bears no text, so it is given a spoken name.
      bar.addIcon(ICON.REFRESH, side, true, () => this.emit('synchro')).ariaLabel = 'Synchroniser';
    };
    const signOut = () => this.emit('disconnect-asked');
    addRefresh(this.m_tabletLeftHeadBar, DIRECTION.LEFT);
    addRefresh(this.m_smartphoneRightHeadBar, DIRECTION.RIGHT);
    this.m_smartphoneRightHeadBar.addIcon(ICON.CALENDAR, DIRECTION.LEFT, true, () => this.#menu.toggle());
    // All labels start empty; `fullname` and `#writeAge` fill them. The two user labels also serve
    // as the sign-out buttons.
    this.#labels = {
      tabletAge: this.m_tabletLeftHeadBar.addLabel('', DIRECTION.CENTER),
      phoneAge: this.m_smartphoneRightHeadBar.addLabel('', DIRECTION.CENTER),
      tabletUser: this.m_tabletRightHeadBar.addLabel('', DIRECTION.RIGHT, false, signOut),
      phoneUser: this.m_smartphoneLeftHeadBar.addLabel('', DIRECTION.CENTER, false, signOut),
    };
  }

  #writeAge(): void {
    void this.helper('elapsed-time', (elapsed) => {
      const age = elapsed(this.#lastSynchronizationDate);
      const short = markup`MàJ <b>${age}</b>`;
      // An upright tablet gets the short form, as the phone does both ways; on its side the tablet
      // has the long one.
      const isUpright = this.domNode.classList.contains('ORVANE-Portrait');
      setContent(this.#labels.tabletAge, isUpright ? short : markup`Mise à jour <b>${age}</b>`);
      setContent(this.#labels.phoneAge, short);
    });
  }

  #showDay({ date, invFixQty }: MeetingItem): void {
    // Remembered so that the next `calendar`, after a synchronization for instance, comes back to
    // the same day.
    this.visitDateContext = date;
    this.date = date;
    this.invFixQty = invFixQty;
    this.#menu.close();
    // A day missing from the map gives an empty list, which clears the cards of the day before.
    this.visitList = this.#calendar.get(date) ?? [];
  }
}

/** Scrolling back lays the whole screen out, which one that has just opened can do without. */
function empty(list: Pick<List, 'isEmpty' | 'reset' | 'clear'>): void {
  if (list.isEmpty()) return;
  list.reset();
  list.clear();
}

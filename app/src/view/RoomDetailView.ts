/*
 * Draws the selected room of a visit and turns touches on it into events, leaving the saving to
 * whoever listens. Everything turns on #room: the visitRoomSelected setter fills it, #showNoRoom
 * empties it, and the listeners made by #onRoom read it when they fire. Both changes go through
 * #lock, after which readOnly offers or withdraws the actions. Choosing an entry of the menu only
 * emits visitRoom-selected; the room is drawn when it is handed to the setter.
 */
import { Connected } from 'platform/toolkit/Connected';
import Device, { type DeviceType } from 'orvane/const/Device';
import AbstractView from 'read-only/AbstractView';
import Button from 'core/widget/Button';
import CenterButtonWrapper from 'core/widget/CenterButtonWrapper';
import HeadBar from 'core/widget/HeadBar';
import List from 'core/widget/List';
import PopupManager from 'core/widget/popup/PopupManager';
import ScrollableView, { type ScrollPosition } from 'core/widget/ScrollableView';
import RoomDetail from 'estate/widget/detail/RoomDetail';
import type RoomMenuItem from 'estate/widget/list/RoomMenuItem';
import type Visit from 'visit/base/entity/Visit';
import { listOf } from 'visit/base/graph/lists';
import VisitCommentDialogs from 'visit/comment/VisitCommentDialogs';
import type { Inspected, VisitChildElement } from 'visit/estate/elements';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import type { RoomChild } from 'visit/invOfFix/widget/list/content/actions';
import VisitRoomContentList from 'visit/invOfFix/widget/list/VisitRoomContentList';
import { identifyVisit } from 'visit/screen/identification';
import SideMenu from 'visit/screen/SideMenu';
import VisitHeadBar from 'visit/screen/VisitHeadBar';
import { isLocked } from 'visit/view/helper/VisitReadOnlyHelper';
import css from './design/RoomDetailView.css?inline';
import Confirmations from './room/Confirmations';
import FormPopups from './room/FormPopups';
import RoomMenu from './room/RoomMenu';
import SelectionPopups from './room/SelectionPopups';
import template from './template/RoomDetailView.html?raw';

/** An element that comes with an update or a validation is changed already, and not saved. */
interface RoomDetailViewEvents {
  'view-back': [];
  'room-selection': [];
  'visitRoom-selected': [visitRoom: VisitRoom];
  'visitRoom-selected-roomModels': [visitRoom: VisitRoom];
  'buildingTrade-selection': [visitRoom: VisitRoom];
  'visitRoom-validation': [visitRoom: VisitRoom];
  'visitRoom-update': [visitRoom: VisitRoom];
  'visitRoomComponent-update': [component: VisitRoomComponent];
  'visitRoomChild-validation': [element: RoomChild];
  /** A lock has refused a touch. */
  'visitRoomChild-refused': [element: VisitChildElement];
  'generalState-update': [element: RoomChild, labelled: { get(name: 'label'): string | null } | null];
  /** The works of a room, a building trade or a component. */
  'visitRoomChild-details': [element: VisitChildElement];
  'visitComments-show': [element: VisitChildElement];
  'oldVisitComment-show': [element: VisitChildElement];
  'photo-requestQuickAccess': [visitRoom: VisitRoom];
}

const { ICON } = HeadBar;

/**
 * The home room by room: the menu of its rooms, and the selected one with all that it holds. The popups stand in
 * `room/` by subject, and announce their own events.
 */
export default class RoomDetailView extends AbstractView<RoomDetailViewEvents> {
  override templateString = template;
  override css = css;
  override widgets = {
    Button,
    CenterButtonWrapper,
    List,
    RoomDetail,
    ScrollableView,
    VisitHeadBar,
    VisitRoomContentList,
    Confirmations,
    FormPopups,
    PopupManager,
    SelectionPopups,
    VisitCommentDialogs,
  };
  m_headBar!: VisitHeadBar;
  i_left!: HTMLElement;
  m_visitRoomItemList!: List<RoomMenuItem>;
  i_right!: HTMLElement;
  i_portraitMenu!: HTMLElement;
  i_menuButton!: HTMLElement;
  i_nbOtherVisitRooms!: HTMLElement;
  i_empty!: HTMLElement;
  i_emptyText!: HTMLElement;
  m_addFirstRoom!: Button;
  m_scrollableView!: ScrollableView;
  m_visitRoomDetail!: RoomDetail;
  m_addButtons!: CenterButtonWrapper;
  m_addComponent!: Button;
  m_addBuildingTrade!: Button;
  m_modelButtons!: CenterButtonWrapper;
  m_applyRoomModel!: Button;
  m_visitRoomContentList!: VisitRoomContentList;
  m_popupManager!: PopupManager;
  m_selections!: SelectionPopups;
  m_forms!: FormPopups;
  m_confirmations!: Confirmations;
  m_commentDialogs!: VisitCommentDialogs;
  /**
   * Filled by #fillHeadBar from what addAction returns. readOnly hands both to the head bar, so no
   * lock may be set before that method has run.
   */
  i_editButton!: HTMLElement;
  i_deleteButton!: HTMLElement;

  /** The room to show first. */
  idVisitRoomContext: number | null = null;
  /**
   * The room that the buttons, the popups and the lock act on; undefined while none is selected.
   */
  #room: VisitRoom | undefined;
  /**
   * Taken from the visit when it is set, and not followed afterwards. It decides the lock only
   * while no room is selected, and also whether rooms can be added.
   */
  #isVisitReadOnly = false;
  #readOnlyMode = false;
  #sideMenu!: SideMenu;
  /**
   * Holds the listeners on the selected room apart from the view's own, so that they can be
   * released at a change of room while the others stay connected.
   */
  readonly #followingRoom = new Connected();

  /**
   * The order counts: #showNoRoom ends in the lock, and readOnly needs the two head bar actions
   * that #fillHeadBar creates.
   */
  override async init(): Promise<void> {
    this.#sideMenu = new SideMenu(this, { root: this.domNode, menu: this.i_left, main: this.i_right });
    this.m_selections.popupManager = this.m_forms.popupManager = this.m_popupManager;
    this.m_commentDialogs.photoDeletable = false;
    this.connect(this.i_menuButton, 'click', () => this.#sideMenu.toggle());
    this.#fillHeadBar();
    this.#connectButtons();
    this.#connectRoomDetail();
    this.#connectContent();
    this.#showNoRoom();
    // Once they are loaded, a room is drawn and locked in one go.
    await this.helper(['date', 'visit-read-only'], () => {});
  }

  set worksButtonEnabled(enabled: boolean) {
    this.m_visitRoomDetail.worksButtonEnabled = this.m_visitRoomContentList.worksButtonEnabled = enabled;
  }

  set componentLocalizationShowed(showed: boolean) {
    this.m_visitRoomContentList.componentLocalizationShowed = showed;
  }

  /** The company's consultation mode, in which what is finished is locked. */
  set readOnlyMode(isOn: boolean) {
    // The assignments run from right to left and pass on isOn itself, so all three hold the same
    // value. Nothing is locked here: #lock reads the field the next time it runs.
    this.#readOnlyMode =
      this.m_visitRoomDetail.readOnlyMode =
      this.m_visitRoomContentList.readOnlyMode =
        isOn;
  }

  /** Comes after the settings above, with its content loaded. */
  set visit(visit: Visit) {
    const identification = identifyVisit(visit);
    const home = visit.get('visitEstate');
    this.m_headBar.identification = identification;
    this.m_headBar.setTitle(identification.visit);
    // Set before initVisitEstate, which reads it to decide whether rooms can be added.
    this.#isVisitReadOnly = visit.isClosed;
    this.m_visitRoomItemList.setReadOnly(visit.isClosed);
    this.m_commentDialogs.setReadOnly(visit.isClosed);
    // A visit without a home gets its title and its locks, but no menu of rooms.
    if (home) this.initVisitEstate(home);
  }

  get scrollableViewPos(): ScrollPosition {
    // A position only has a meaning against the full height, so the list is laid out whole before
    // it is read.
    this.m_visitRoomContentList.layOutWhole();
    return this.m_scrollableView.getPos();
  }

  set scrollableViewPos({ x, y }: Partial<ScrollPosition>) {
    // A scroll can't go past the height laid out so far, so a position further down needs the
    // whole list first. With { y: 0 } or {} the view goes to the top and that work is spared; with
    // { y: 480 } the list is completed, then scrolled.
    if (y) this.m_visitRoomContentList.layOutWhole();
    this.m_scrollableView.scrollTo({ x: x || 0, y: y || 0 });
  }

  set visitRoomSelected(room: VisitRoom) {
    const detail = this.m_visitRoomDetail;
    // Before anything changes, which would have to be laid out for it.
    if (this.#room) this.m_scrollableView.scrollTo();
    // From here on the lock and the listeners judge the new room, so this comes before #lock.
    this.#room = room;
    this.#sideMenu.close();
    this.m_scrollableView.show();
    this.i_empty.hidden = true;
    this.m_visitRoomContentList.clear();
    // Without this the previous room would go on setting the lock and the model button through its
    // own updates.
    this.#followingRoom.release();
    this.#followingRoom.connect(room, 'update', () => this.#lock());
    this.#followingRoom.connect(listOf(room, 'visitRoomBuildingTrades'), 'update', () =>
      this.refreshButtonApplyRoomModel(),
    );
    this.#lock();
    detail.visitRoom = room;
    detail.title = room.get('room.label');
    detail.code = room.get('room.code');
    detail.color = room.get('room.color1');
    this.m_visitRoomContentList.visitRoom = room;
  }

  /**
   * The menu's listeners are connected before initVisitRoomList, so that a room selected while the
   * list is being filled is announced too. idVisitRoomContext has to be set by then, as it is read
   * here.
   */
  initVisitEstate(home: VisitEstate): void {
    const [menu, rooms] = [new RoomMenu(this.m_visitRoomItemList), listOf(home, 'visitRooms')];
    this.m_selections.idCompany = home.get('estate.companyEstate.id');
    this.connect(menu, 'visitRoom-selected', (room) => this.emit('visitRoom-selected', room));
    this.connect(menu, 'visitRoom-validation', (room) => this.emit('visitRoom-validation', room));
    this.connect(menu, 'visitRoom-refused', (room) => this.emit('visitRoomChild-refused', room));
    this.connect(rooms, 'update', () => this.updateNbOtherVisitRooms(rooms));
    this.updateNbOtherVisitRooms(rooms);
    if (!this.#isVisitReadOnly) this.#offerNewRoom();
    menu.initVisitRoomList(rooms, this.idVisitRoomContext);
  }

  updateNbOtherVisitRooms({ length: rooms }: { readonly length: number }): void {
    // The room on display is not counted: 5 rooms give 4 others, and an empty list gives 0 instead
    // of -1.
    this.i_nbOtherVisitRooms.textContent = String(Math.max(0, rooms - 1));
    this.i_emptyText.textContent =
      rooms > 0 ? 'Choisissez une pièce.' : 'Aucune pièce dans cet état des lieux.';
    this.m_addFirstRoom.visible = rooms === 0 && !this.#isVisitReadOnly;
    // When the last room goes, the selected one is let go of first, because the next line reads
    // #room: with none left, the empty message shows.
    if (rooms === 0) this.#showNoRoom();
    this.i_empty.hidden = this.#room !== undefined;
  }

  /** A model fills a room that is still empty. */
  refreshButtonApplyRoomModel(): void {
    // The comparison with 0 is strict: with no room, or no list of trades, the length is
    // undefined, which must not pass for an empty room.
    const isEmpty = this.#room?.get('visitRoomBuildingTrades')?.length === 0;
    const hasModels = Boolean(this.#room?.get('room.roomModels')?.length);
    this.m_modelButtons.visible = isEmpty && hasModels && !this.getReadOnly();
  }

  async editVisitRoom(room: VisitRoom): Promise<void> {
    // The event goes out only once the popup's promise has resolved, with the room it resolves to.
    // If it rejects, nothing is emitted.
    this.emit('visitRoom-update', await this.m_forms.displayVisitRoomDetailPopup(room));
  }

  updateVisitRoomChildFinished(element: RoomChild, ticked: boolean): void {
    // Stored as a number, 1 for ticked and 0 for not, and set before the event, so that listeners
    // find the element already changed.
    (element as Inspected).set('finished', Number(ticked));
    this.emit('visitRoomChild-validation', element);
  }

  override onPortrait(device: DeviceType): void {
    this.#adapt(device, true);
  }

  override onLandscape(device: DeviceType): void {
    this.#adapt(device, false);
  }

  override uninitialize(): void {
    this.#followingRoom.release();
    super.uninitialize();
  }

  /** The panel and the content list lock themselves by the same rule. */
  protected override readOnly(state: unknown): void {
    // Editing and deleting need both an unlocked state and a selected room.
    for (const action of [this.i_editButton, this.i_deleteButton])
      this.m_headBar.offer(action, !state && this.#room !== undefined);
    this.refreshButtonApplyRoomModel();
  }

  #lock(): void {
    // A selected room is judged by its own lock together with the consultation mode; with none,
    // only a closed visit locks.
    this.setReadOnly(this.#room ? isLocked(this.#room, this.#readOnlyMode) : this.#isVisitReadOnly);
  }

  /** An upright phone has the room's actions in the head bar; a turned one has the menu's button there. */
  #adapt(device: DeviceType, upright: boolean): void {
    // Only a phone slides its menu. Held upright it gets the compact head bar and loses the button
    // in the panel; turned, it gets that button back. Other devices keep the panel's button either
    // way.
    const isPhone = device === Device.SMARTPHONE;
    this.#sideMenu.sliding = isPhone;
    this.m_headBar.compact = isPhone && upright;
    this.m_visitRoomDetail.visitRoomButtonVisible = !(isPhone && upright);
    // append moves the button rather than copying it, so the listener connected in init stays with
    // it.
    (upright ? this.i_portraitMenu : this.m_headBar.i_leftContainer).append(this.i_menuButton);
  }

  #showNoRoom(): void {
    // #room is emptied before #lock, which then falls back on the visit, and readOnly withdraws
    // the edit and delete actions.
    this.#room = undefined;
    this.#followingRoom.release();
    this.m_scrollableView.hide();
    this.#lock();
  }

  #offerNewRoom(): void {
    const button = Button.create({ label: 'Ajouter une pièce', color: Button.COLOR.GREY, width: '100%' });
    this.connect(button, 'clickButton', 'room-selection');
    this.m_visitRoomItemList.addFooter(button);
  }

  #fillHeadBar(): void {
    const bar = this.m_headBar;
    this.connect(bar, '_iconClick_return', 'view-back');
    this.i_deleteButton = bar.addAction(
      ICON.DELETE,
      'Supprimer la pièce',
      this.#onRoom((room) => this.m_confirmations.confirmDeletion(room)),
    );
    this.i_editButton = bar.addAction(
      ICON.MODIFY,
      'Modifier la pièce',
      this.#onRoom((room) => this.editVisitRoom(room)),
    );
  }

  #connectButtons(): void {
    const on = (button: Button, act: (room: VisitRoom) => unknown) => {
      button.apply({ icon: Button.ICON.PLUS, color: Button.COLOR.GREY });
      this.connect(button, 'clickButton', this.#onRoom(act));
    };
    // Connected apart from the others, since it is shown when there is no room: through #onRoom
    // its click would be dropped.
    this.connect(this.m_addFirstRoom, 'clickButton', 'room-selection');
    on(this.m_addComponent, (room) => this.m_selections.displayComponentSelectionPopup(room));
    on(this.m_addBuildingTrade, (room) => this.emit('buildingTrade-selection', room));
    on(this.m_applyRoomModel, (room) => this.emit('visitRoom-selected-roomModels', room));
  }

  #connectRoomDetail(): void {
    const [detail, questions] = [this.m_visitRoomDetail, this.m_confirmations];
    const on = (event: keyof RoomDetail['eventTypes'], act: (room: VisitRoom) => unknown) =>
      this.connect(detail, event, this.#onRoom(act));
    detail.setParent(this);
    detail.centerButtonWrapper = this.m_addButtons;
    detail.visitRoomContentList = this.m_visitRoomContentList;
    on('change-photo', (room) => this.emit('photo-requestQuickAccess', room));
    on('roomDetail-edit', (room) => this.editVisitRoom(room));
    on('visitRoom-initializeGeneralState', (room) => questions.updateAllGeneralStates(room));
    on('roomDetail-work', (room) => this.emit('visitRoomChild-details', room));
    on('roomDetail-delete', (room) => questions.confirmDeletion(room));
    on('roomDetail-refused', (room) => this.emit('visitRoomChild-refused', room));
    on('roomDetail-addComment', (room) => this.emit('visitComments-show', room));
    on('roomDetail-showOldVisitComment', (room) => this.emit('oldVisitComment-show', room));
    // Connected directly because the event carries a state, and #onRoom hands on nothing but the
    // room. The check for a selected room is therefore made here.
    this.connect(detail, 'generalState-selected', (state) => {
      if (this.#room) void questions.updateVisitRoomGeneralState(this.#room, state);
    });
  }

  #connectContent(): void {
    const [list, questions] = [this.m_visitRoomContentList, this.m_confirmations];
    // Building trades and components share these events, so a listener has to tell them apart by
    // the element itself.
    const showWorks = (element: RoomChild) => this.emit('visitRoomChild-details', element);
    const showComment = (element: RoomChild) => this.emit('visitComments-show', element);
    list.setParent(this.m_visitRoomDetail);
    this.connect(list, 'visitRoomBuildingTrade-details', (element) => showWorks(element));
    this.connect(list, 'visitRoomComponent-details', (element) => showWorks(element));
    this.connect(list, 'visitRoomBuildingTrade-comments', (element) => showComment(element));
    this.connect(list, 'visitRoomComponent-comments', (element) => showComment(element));
    this.connect(list, 'onClickVisitCommentNew', (element) => showComment(element));
    this.connect(list, 'onClickVisitCommentOld', (element) => this.emit('oldVisitComment-show', element));
    this.connect(list, 'visitRoomBuildingTrade-delete', (trade) => questions.confirmDeletion(trade));
    this.connect(list, 'visitRoomComponent-delete', (component) => questions.confirmDeletion(component));
    this.connect(list, 'visitRoomChild-checkedStateChanged', (element) =>
      this.emit('visitRoomChild-validation', element),
    );
    this.connect(list, 'visitRoomChild-refused', (element) => this.emit('visitRoomChild-refused', element));
    this.connect(list, 'visitRoomChild-generalStateChange', (element, labelled) =>
      this.emit('generalState-update', element, labelled),
    );
    this.connect(list, 'visitRoomComponent-edit', async (component) =>
      this.emit(
        'visitRoomComponent-update',
        await this.m_forms.displayVisitRoomComponentDetailPopup(component),
      ),
    );
    this.connect(list, 'visitRoomBuildingTrade-initState', (trade) =>
      questions.updateAllGeneralStates(trade),
    );
    this.connect(list, 'visitRoomBuildingTrade-addComponent', (trade) => {
      // The trade goes along as the place for the new component; the button for adding one to the
      // room passes the room alone.
      if (this.#room) void this.m_selections.displayComponentSelectionPopup(this.#room, trade);
    });
  }

  /** Makes of what is done to the selected room a listener. */
  #onRoom(act: (room: VisitRoom) => unknown): () => unknown {
    // #room is read when the event comes, not when the listener is made, so one listener serves
    // every room selected later. Without a room it does nothing; otherwise it returns what act
    // returns, such as the promise of editVisitRoom.
    return () => this.#room && act(this.#room);
  }
}

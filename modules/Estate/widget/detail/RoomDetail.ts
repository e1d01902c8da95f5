/*
 * Shows one room of a visit and turns touches on its buttons, photo, comment and state list into
 * events for the screen. Assigning visitRoom is the way in: it keeps the room, connects to its
 * updates and writes its fields through the setters, and an update runs the same writing again.
 * The lock takes a path of its own: the answer of the visit-read-only helper goes to setReadOnly,
 * and the readOnly override passes it on to the inner widgets and to the parts that the screen has
 * lent.
 */
import type GeneralState from 'core/entity/GeneralState';
import formatMeasure from 'core/tool/formatMeasure';
import Button from 'core/widget/Button';
import Photo from 'core/widget/Photo';
import countArticles from 'invOfFix/tools/countArticles';
import type { MaybeState } from 'invOfFix/tools/generalState';
import Comment from 'invOfFix/widget/detail/Comment';
import GeneralStateList from 'invOfFix/widget/list/GeneralStateList';
import type { ReadOnlyAware } from 'read-only/ReadOnlyAware';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import AbstractInspectedDetail from './AbstractInspectedDetail';
import template from './template/RoomDetail.html?raw';

export interface RoomDetailEvents {
  'roomDetail-edit': [];
  'visitRoom-initializeGeneralState': [];
  'roomDetail-addComment': [];
  'roomDetail-showOldVisitComment': [room: VisitRoom];
  'roomDetail-work': [];
  'roomDetail-delete': [];
  /** Nothing when the room's state was touched again. */
  'generalState-selected': [state: GeneralState | undefined];
  /** A state was touched while the room is locked. */
  'roomDetail-refused': [];
  'change-photo': [room: VisitRoom];
}

const { ICON, COLOR } = Button;

/** Each button with its event, its icon, its name and, where the drawing says too little, a word. */
const BUTTONS = [
  ['m_editButton', 'roomDetail-edit', ICON.MODIFY, 'Modifier la pièce'],
  [
    'm_initStateButton',
    'visitRoom-initializeGeneralState',
    ICON.SORT,
    'Même état pour toute la pièce',
    'Même état',
  ],
  ['m_commentButton', 'roomDetail-addComment', ICON.COMMENT, 'Observation de la pièce'],
  ['m_worksButton', 'roomDetail-work', ICON.WRENCH, 'Travaux de la pièce'],
  ['m_deleteButton', 'roomDetail-delete', ICON.TRASH, 'Supprimer la pièce'],
] as const;

/** The room that is being inspected. It changes nothing itself: it asks the screen, and follows the room. */
export default class RoomDetail extends AbstractInspectedDetail<RoomDetailEvents> {
  override templateString = template;
  override widgets = { Button, Comment, GeneralStateList, Photo };
  i_titleArea!: HTMLElement;
  i_locationRow!: HTMLElement;
  i_roomLocation!: HTMLElement;
  i_floorArea!: HTMLElement;
  i_livingArea!: HTMLElement;
  i_heightRow!: HTMLElement;
  i_height!: HTMLElement;
  i_commissioningDate!: HTMLElement;
  i_decommissioningDate!: HTMLElement;
  m_editButton!: Button;
  m_initStateButton!: Button;
  m_commentButton!: Button;
  m_worksButton!: Button;
  m_deleteButton!: Button;
  m_generalState!: GeneralStateList;

  code: string | null = null;
  /** The company's consultation mode, in which a finished room is locked. */
  readOnlyMode: boolean | null = null;
  /** The screen's buttons that add to the room, and its content: both are locked with the panel. */
  centerButtonWrapper: { visible: boolean } | undefined;
  visitRoomContentList: ReadOnlyAware | undefined;
  /** Held for the screen. */
  visitCommentPopup: unknown;

  /**
   * Undefined until the first visitRoom is set. The touches that hand over a room and the answers
   * about the lock are both checked against it.
   */
  #room: VisitRoom | undefined;
  #state: MaybeState;
  #previousState: MaybeState;
  /**
   * What the screen last asked for, kept apart from the lock, so that unlocking brings the edit
   * and delete buttons back only where they are wanted.
   */
  #offersEditing = true;

  protected override _initDefault(): void {
    // The third argument of connect is an event name here, so a click is passed on without a
    // handler. Entries without a fifth part fall back to an empty label.
    for (const [name, event, icon, description, label = ''] of BUTTONS)
      this.connect(this[name].apply({ label, icon, description }), 'clickButton', event);
    this.m_worksButton.type = Button.TYPE['FLAT'];
    this.m_deleteButton.color = COLOR.GREY;
    // Has to come after the loop, which gives this button an empty label and a description without
    // a number; the count replaces both.
    this.nbWorks = 0;
    // Neither a present nor a previous state is known yet, so this also disables the button that
    // spreads a state over the room.
    this.generalState = null;
  }

  protected override init(): void {
    // The listener reads the room when the touch comes, not when it is connected, so one
    // connection serves all rooms that are shown in turn. Before the first room it emits nothing.
    const askFor = (event: 'change-photo' | 'roomDetail-showOldVisitComment') => () => {
      if (this.#room) this.emit(event, this.#room);
    };
    this.connect(this.m_photo, 'changePhoto', askFor('change-photo'));
    this.connect(this.m_comment, 'onClickVisitCommentOld', askFor('roomDetail-showOldVisitComment'));
    this.connect(this.m_comment, 'onClickVisitCommentNew', 'roomDetail-addComment');
    this.connect(this.m_generalState, 'generalState-selected', (state) =>
      this.emit('generalState-selected', state),
    );
    this.connect(this.m_generalState, 'generalState-refused', 'roomDetail-refused');
  }

  get visitRoom(): VisitRoom | undefined {
    return this.#room;
  }

  set visitRoom(room: VisitRoom) {
    // Set before #show, because an answer about the lock is dropped when its room is not the one
    // held here.
    this.#room = room;
    this.follow('element')?.connect(room, 'update', () => this.#show(room));
    this.#show(room);
    // Assigned here and not in #show, so an update of the room rewrites its fields without giving
    // the comments anew.
    this.visitComments = room.get('visitComments');
  }

  /**
   * The same text goes to the facts and, in brackets, to the title. The && passes an empty text
   * through, so that no bare "()" is left in the title.
   */
  set floorArea(area: number | null) {
    const text = formatMeasure(area, 'm²');
    this.i_floorArea.textContent = text;
    this.i_titleArea.textContent = text && `(${text})`;
  }

  set livingArea(area: number | null) {
    this.i_livingArea.textContent = formatMeasure(area, 'm²');
  }

  set height(height: number | null) {
    this.i_height.textContent = formatMeasure(height, 'm');
  }

  set commissioningDate(day: string | null) {
    this.#showDay(this.i_commissioningDate, day);
  }

  set decommissioningDate(day: string | null) {
    this.#showDay(this.i_decommissioningDate, day);
  }

  /**
   * Null or an empty text hides the whole row, not just the value.
   */
  set roomLocation(location: string | null) {
    this.i_roomLocation.textContent = location;
    this.i_locationRow.classList.toggle('ov-hidden', !location);
  }

  /** Given once, before the first room. */
  set generalStates(states: Iterable<GeneralState>) {
    this.m_generalState.generalStates = states;
  }

  get generalState(): MaybeState {
    return this.#state;
  }

  /**
   * A chained assignment hands the same given value to the field and to the list, whatever the
   * list's setter does with it. The button is judged afterwards, since it reads the field.
   */
  set generalState(state: MaybeState) {
    this.#state = this.m_generalState.generalState = state;
    this.#offerSpreading();
  }

  get prevGeneralState(): MaybeState {
    return this.#previousState;
  }

  set prevGeneralState(state: MaybeState) {
    this.#previousState = this.m_generalState.prevGeneralState = state;
    this.#offerSpreading();
  }

  /**
   * The conversion matters: toggle with undefined as its second argument would flip the class
   * instead of removing it.
   */
  set finished(finished: unknown) {
    this.domNode.classList.toggle('validated', Boolean(finished));
  }

  set nbWorks(count: number | null) {
    this.m_worksButton.label = String(count ?? 0);
    this.m_worksButton.description = `Travaux de la pièce : ${count ?? 0}`;
  }

  set worksButtonEnabled(enabled: boolean) {
    this.m_worksButton.enabled = enabled;
  }

  /** False where the screen offers to edit and to delete the room elsewhere. */
  set visitRoomButtonVisible(visible: boolean) {
    // The wish is stored as given, before the lock is mixed in; readOnly relies on that to apply
    // it again later.
    this.#offersEditing = visible;
    this.m_editButton.visible = this.m_deleteButton.visible = visible && !this.getReadOnly();
  }

  displayHeight(display: boolean): void {
    this.i_heightRow.classList.toggle('ov-hidden', !display);
  }

  /**
   * Assigning visitRoomButtonVisible its own last value looks idle, but its setter combines that
   * value with getReadOnly, which has to give the new state by now. With a wish of true, locking
   * hides both buttons and unlocking shows them; with false they stay hidden either way. The two
   * parts lent by the screen are optional, and one that is assigned later is not brought in line
   * until this runs again.
   */
  protected override readOnly(state: unknown): void {
    this.m_generalState.setReadOnly(state);
    if (this.centerButtonWrapper) this.centerButtonWrapper.visible = !state;
    this.m_initStateButton.visible = !state;
    this.visitRoomButtonVisible = this.#offersEditing;
    this.visitRoomContentList?.setReadOnly(state);
    this.m_photo.setReadOnly(state);
  }

  /**
   * Writes these fields anew on each update, whichever of them changed, and goes through the
   * setters so that what depends on a value, such as a hidden row or an enabled button, follows
   * it.
   */
  #show(room: VisitRoom): void {
    this.#switchReadOnly(room);
    this.floorArea = room.get('floorArea');
    this.livingArea = room.get('livingArea');
    this.height = room.get('height');
    this.commissioningDate = room.get('commissioningDate');
    this.decommissioningDate = room.get('decommissioningDate');
    this.roomLocation = room.get('roomLocation');
    this.generalState = room.get('generalState');
    this.prevGeneralState = room.get('prevGeneralState');
    this.finished = room.get('finished');
    this.nbWorks = countArticles(room.get('visitWorks'));
  }

  /** A finished room still takes observations. */
  #switchReadOnly(room: VisitRoom): void {
    // The question is put twice. With readOnlyMode it decides on the panel; with false it decides
    // on the comment button alone, so the consultation mode by itself doesn't hide that button. An
    // answer for a room that has been replaced meanwhile is ignored, or it would lock or unlock
    // the wrong one.
    void this.helper('visit-read-only', (isLocked) => {
      if (room !== this.#room) return;
      this.setReadOnly(isLocked(room, Boolean(this.readOnlyMode)));
      this.m_commentButton.visible = !isLocked(room, false);
    });
  }

  #showDay(node: HTMLElement, day: string | null): void {
    void this.helper('date', (write) => (node.textContent = write(day, 'dd/MM/yyyy')));
  }

  /**
   * A previous state is enough when there is no present one, so the button is disabled only while
   * both are missing.
   */
  #offerSpreading(): void {
    this.m_initStateButton.enabled = Boolean(this.#state ?? this.#previousState);
  }
}

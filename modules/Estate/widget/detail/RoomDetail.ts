import type GeneralState from 'core/entity/GeneralState';
import formatMeasure from 'core/tool/formatMeasure';
import Button from 'core/widget/Button';
import Photo from 'core/widget/Photo';
import countArticles from 'invOfFix/tools/countArticles';
import type { MaybeState } from 'invOfFix/tools/generalState';
import Comment from 'invOfFix/widget/detail/Comment';
import GeneralStateList from 'invOfFix/widget/list/GeneralStateList';
import type List from 'observer/List';
import { Connected } from 'platform/toolkit/Connected';
import AbstractWidget from 'read-only/AbstractWidget';
import type { ReadOnlyAware } from 'read-only/ReadOnlyAware';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type PhotoRow from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import css from './design/RoomDetail.css?inline';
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
  'change-photo': [room: VisitRoom];
}

const { ICON, COLOR } = Button;

/** Each button with its event, its icon and its name. */
const BUTTONS = [
  ['m_editButton', 'roomDetail-edit', ICON.MODIFY, 'Modifier la pièce'],
  [
    'm_initStateButton',
    'visitRoom-initializeGeneralState',
    ICON.SORT,
    'Attribuer l’état de la pièce aux composants',
  ],
  ['m_commentButton', 'roomDetail-addComment', ICON.COMMENT, 'Observation de la pièce'],
  ['m_worksButton', 'roomDetail-work', ICON.WRENCH, 'Travaux de la pièce'],
  ['m_deleteButton', 'roomDetail-delete', ICON.TRASH, 'Supprimer la pièce'],
] as const;

/** The room that is being inspected. It changes nothing itself: it asks the screen, and follows the room. */
export default class RoomDetail extends AbstractWidget<RoomDetailEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button, Comment, GeneralStateList, Photo };
  i_head!: HTMLElement;
  i_title!: HTMLElement;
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
  m_photo!: Photo;
  m_generalState!: GeneralStateList;
  m_comment!: Comment;

  code: string | null = null;
  /** The company's consultation mode, in which a finished room is locked. */
  readOnlyMode: boolean | null = null;
  /** The screen's buttons that add to the room, and its content: both are locked with the panel. */
  centerButtonWrapper: { visible: boolean } | undefined;
  visitRoomContentList: ReadOnlyAware | undefined;
  /** Held for the screen. */
  visitCommentPopup: unknown;

  #room: VisitRoom | undefined;
  #state: MaybeState;
  #previousState: MaybeState;
  #offersEditing = true;
  /** The photo that is shown or on its way, with the content that was drawn. */
  #photo: { row: PhotoRow; content: string | null } | undefined;
  readonly #following = { room: new Connected(), comments: new Connected(), newComment: new Connected() };

  protected override _initDefault(): void {
    for (const [name, event, icon, description] of BUTTONS)
      this.connect(this[name].apply({ label: '', icon, description }), 'clickButton', event);
    this.m_worksButton.type = Button.TYPE['FLAT'];
    this.m_deleteButton.color = COLOR.GREY;
    this.nbWorks = 0;
    this.generalState = null;
  }

  protected override init(): void {
    const askFor = (event: 'change-photo' | 'roomDetail-showOldVisitComment') => () => {
      if (this.#room) this.emit(event, this.#room);
    };
    this.connect(this.m_photo, 'changePhoto', askFor('change-photo'));
    this.connect(this.m_comment, 'onClickVisitCommentOld', askFor('roomDetail-showOldVisitComment'));
    this.connect(this.m_comment, 'onClickVisitCommentNew', 'roomDetail-addComment');
    this.connect(this.m_generalState, 'generalState-selected', (state) =>
      this.emit('generalState-selected', state),
    );
  }

  get visitRoom(): VisitRoom | undefined {
    return this.#room;
  }

  set visitRoom(room: VisitRoom) {
    this.#room = room;
    this.#follow('room')?.connect(room, 'update', () => this.#show(room));
    this.#show(room);
    this.visitComments = room.get('visitComments');
  }

  set title(title: string | null) {
    this.i_title.textContent = title;
  }

  /** Grey for what is no colour. */
  set color(color: string | null) {
    this.i_head.style.setProperty('--room-color', color && CSS.supports('color', color) ? color : null);
  }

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
    this.#offersEditing = visible;
    this.m_editButton.visible = this.m_deleteButton.visible = visible && !this.getReadOnly();
  }

  /** The picture that is there already stays: decoding it anew would slow every save of the room. */
  set photo(row: PhotoRow | null | undefined) {
    if (row && row === this.#photo?.row && row.get('donnees') === this.#photo.content) return;
    this.#photo = row ? { row, content: null } : undefined;
    this.m_photo.clear();
    if (this.#photo) void this.#load(this.#photo);
  }

  set visitComments(comments: List<VisitComment> | null | undefined) {
    const following = this.#follow('comments');
    if (comments) following?.connect(comments, 'insert', (comment) => this.addVisitComment(comment));
    this.m_comment.visitComments = comments;
    this.#followNewComment();
  }

  addVisitComment(comment: VisitComment): void {
    if (comment.get('type') === VisitCommentTypes.OLD) this.m_comment.visitCommentOld = comment;
    if (comment.get('type') !== VisitCommentTypes.NEW) return;
    this.m_comment.visitCommentNew = comment;
    this.#followNewComment();
  }

  refreshVisitCommentPhoto(comment: VisitComment | null): void {
    this.photo = comment?.get('photo');
  }

  displayHeight(display: boolean): void {
    this.i_heightRow.classList.toggle('ov-hidden', !display);
  }

  override uninitialize(): void {
    for (const following of Object.values(this.#following)) following.release();
    super.uninitialize();
  }

  protected override readOnly(state: unknown): void {
    this.m_generalState.setReadOnly(state);
    if (this.centerButtonWrapper) this.centerButtonWrapper.visible = !state;
    this.m_initStateButton.visible = !state;
    this.visitRoomButtonVisible = this.#offersEditing;
    this.visitRoomContentList?.setReadOnly(state);
    this.m_photo.setReadOnly(state);
  }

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
    void this.helper('visit-read-only', (isLocked) => {
      if (room !== this.#room) return;
      const closed = Boolean(isLocked(room.get('visitEstate.visit')));
      this.setReadOnly(closed || Boolean(this.readOnlyMode && isLocked(room)));
      this.m_commentButton.visible = !closed;
    });
  }

  #showDay(node: HTMLElement, day: string | null): void {
    void this.helper('date', (write) => (node.textContent = write(day, 'dd/MM/yyyy')));
  }

  #offerSpreading(): void {
    this.m_initStateButton.enabled = Boolean(this.#state ?? this.#previousState);
  }

  #followNewComment(): void {
    const comment = this.m_comment.visitCommentNew;
    const following = this.#follow('newComment');
    this.refreshVisitCommentPhoto(comment);
    if (!comment) return;
    following?.connect(comment, 'update', () => this.refreshVisitCommentPhoto(comment));
    following?.connect(comment, 'delete', () => {
      following.release();
      this.photo = null;
    });
  }

  /** Lets go of what was followed so far. The entities outlive the panel, so nothing is followed after its end. */
  #follow(subject: 'room' | 'comments' | 'newComment'): Connected | undefined {
    this.#following[subject].release();
    return this.destroyed ? undefined : this.#following[subject];
  }

  /** A picture that can't be read is shown as a missing one. */
  async #load(photo: { row: PhotoRow; content: string | null }): Promise<void> {
    try {
      photo.content = await photo.row.fetch('donnees');
    } catch (error) {
      console.error('The photo of the room could not be read', error);
    }
    if (photo === this.#photo && !this.destroyed && !photo.row.isDeleted) this.m_photo.image = photo.row;
  }
}

/*
 * Keeps an inspection panel in step with its data. Setting the comments connects the panel to
 * their list, so that a later insertion reaches the comment widget and, for a new observation, the
 * photo too. Connections are held by subject and released when the subject changes or the panel
 * ends. The photo goes through one ObservationPhoto, made on first need.
 */
import Photo from 'core/widget/Photo';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';
import Comment from 'invOfFix/widget/detail/Comment';
import type List from 'observer/List';
import { Connected } from 'platform/toolkit/Connected';
import type { Events } from 'platform/toolkit/Evented';
import AbstractWidget from 'read-only/AbstractWidget';
import type PhotoRow from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import css from './design/RoomDetail.css?inline';
import ObservationPhoto from './ObservationPhoto';

/** The panel of something inspected: its name on its colour, its photo, and its observations, which it follows. */
export default abstract class AbstractInspectedDetail<E extends Events> extends AbstractWidget<E> {
  override css: string | readonly string[] = css;
  override widgets: AbstractWidget['widgets'] = { Comment, Photo };
  i_head!: HTMLElement;
  i_title!: HTMLElement;
  m_photo!: Photo;
  m_comment!: Comment;

  #photo: ObservationPhoto | undefined;
  /**
   * Two separate connections, so that replacing the comments leaves what is followed of the
   * element untouched.
   */
  readonly #following = { element: new Connected(), comments: new Connected() };

  set title(title: string | null) {
    this.i_title.textContent = title;
  }

  /** Grey for what is no colour. */
  set color(color: string | null) {
    // Null removes the property, which leaves the colour to the stylesheet.
    this.i_head.style.setProperty('--room-color', color && CSS.supports('color', color) ? color : null);
  }

  set photo(row: PhotoRow | null | undefined) {
    this.#shown.show(row);
  }

  set visitComments(comments: List<VisitComment> | null | undefined) {
    // The former list is released before the new one is connected, or its insertions would still
    // reach this panel. After the end this is undefined, and nothing is connected.
    const following = this.follow('comments');
    if (comments) following?.connect(comments, 'insert', (comment) => this.addVisitComment(comment));
    this.m_comment.visitComments = comments;
    this.refreshVisitCommentPhoto(this.m_comment.visitCommentNew);
  }

  /**
   * Only old and new observations are taken, and only a new one goes on to the photo.
   */
  addVisitComment(comment: VisitComment): void {
    if (comment.get('type') === VisitCommentTypes.OLD) this.m_comment.visitCommentOld = comment;
    if (comment.get('type') !== VisitCommentTypes.NEW) return;
    this.m_comment.visitCommentNew = comment;
    this.refreshVisitCommentPhoto(this.m_comment.visitCommentNew);
  }

  refreshVisitCommentPhoto(comment: VisitComment | null): void {
    this.#shown.follow(comment);
  }

  override uninitialize(): void {
    for (const following of Object.values(this.#following)) following.release();
    // Read from the field and not through the getter, which would create an ObservationPhoto just
    // to release it.
    this.#photo?.release();
    super.uninitialize();
  }

  /** Lets go of what was followed so far. The entities outlive the panel, so nothing is followed after its end. */
  protected follow(subject: 'element' | 'comments'): Connected | undefined {
    this.#following[subject].release();
    return this.destroyed ? undefined : this.#following[subject];
  }

  get #shown(): ObservationPhoto {
    // Needs m_photo to be in place, so it cannot be built along with the fields.
    return (this.#photo ??= new ObservationPhoto(this.m_photo));
  }
}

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

/** The panel of something inspected: its name on its colour, its photo, and its observations, which it follows. */
export default abstract class AbstractInspectedDetail<E extends Events> extends AbstractWidget<E> {
  override css: string | readonly string[] = css;
  override widgets: AbstractWidget['widgets'] = { Comment, Photo };
  i_head!: HTMLElement;
  i_title!: HTMLElement;
  m_photo!: Photo;
  m_comment!: Comment;

  /** The photo that is shown or on its way, with the content that was drawn. */
  #photo: { row: PhotoRow; content: string | null } | undefined;
  readonly #following = { element: new Connected(), comments: new Connected(), newComment: new Connected() };

  set title(title: string | null) {
    this.i_title.textContent = title;
  }

  /** Grey for what is no colour. */
  set color(color: string | null) {
    this.i_head.style.setProperty('--room-color', color && CSS.supports('color', color) ? color : null);
  }

  /** The picture that is there already stays: decoding it anew would slow every save of the room. */
  set photo(row: PhotoRow | null | undefined) {
    if (row && row === this.#photo?.row && row.get('donnees') === this.#photo.content) return;
    this.#photo = row ? { row, content: null } : undefined;
    this.m_photo.clear();
    if (this.#photo) void this.#load(this.#photo);
  }

  set visitComments(comments: List<VisitComment> | null | undefined) {
    const following = this.follow('comments');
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

  override uninitialize(): void {
    for (const following of Object.values(this.#following)) following.release();
    super.uninitialize();
  }

  /** Lets go of what was followed so far. The entities outlive the panel, so nothing is followed after its end. */
  protected follow(subject: 'element' | 'comments' | 'newComment'): Connected | undefined {
    this.#following[subject].release();
    return this.destroyed ? undefined : this.#following[subject];
  }

  #followNewComment(): void {
    const comment = this.m_comment.visitCommentNew;
    const following = this.follow('newComment');
    this.refreshVisitCommentPhoto(comment);
    if (!comment) return;
    following?.connect(comment, 'update', () => this.refreshVisitCommentPhoto(comment));
    following?.connect(comment, 'delete', () => {
      following.release();
      this.photo = null;
    });
  }

  /** A picture that can't be read is shown as a missing one. */
  async #load(photo: { row: PhotoRow; content: string | null }): Promise<void> {
    try {
      photo.content = await photo.row.fetch('donnees');
    } catch (error) {
      console.error('The photo could not be read', error);
    }
    if (photo === this.#photo && !this.destroyed && !photo.row.isDeleted) this.m_photo.image = photo.row;
  }
}

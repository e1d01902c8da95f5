import { Connected } from 'platform/toolkit/Connected';
import AbstractWidget from 'read-only/AbstractWidget';
import VisitCommentTypes from 'invOfFix/const/VisitCommentTypes';
import type Photo from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import css from './design/Comment.css?inline';
import template from './template/Comment.html?raw';

interface CommentEvents {
  /** Anywhere in the widget; the event of a box comes first. */
  click: [widget: Comment];
  onClickVisitCommentOld: [comment: VisitComment];
  onClickVisitCommentNew: [comment: VisitComment];
}

/**
 * The observations of one element: that of the visit before, and that of this one, which it follows. One without a text
 * counts as none, and without any the widget hides.
 */
export default class Comment extends AbstractWidget<CommentEvents> {
  override templateString = template;
  override css = css;
  i_visitCommentOld!: HTMLButtonElement;
  i_oldVisitCommentPhotoMark!: HTMLElement;
  i_visitCommentOldText!: HTMLElement;
  i_visitCommentNew!: HTMLButtonElement;
  i_newVisitCommentPhotoMark!: HTMLElement;
  i_visitCommentNewText!: HTMLElement;
  /** Kept for whoever gives them; the codes are always those of `VisitCommentTypes`. */
  visitCommentTypes: unknown;
  #old: VisitComment | null = null;
  #new: VisitComment | null = null;
  readonly #following = new Connected();

  protected override init(): void {
    this.connect(this.i_visitCommentOld, 'click', () => {
      if (this.#old) this.emit('onClickVisitCommentOld', this.#old);
    });
    this.connect(this.i_visitCommentNew, 'click', () => {
      if (this.#new) this.emit('onClickVisitCommentNew', this.#new);
    });
    this.connect(this.domNode, 'click', () => this.emit('click', this));
  }

  /** Of several of one type, the last counts. */
  set visitComments(comments: Iterable<VisitComment> | null | undefined) {
    const last = (type: string) => [...(comments ?? [])].findLast((each) => each.get('type') === type);
    this.visitCommentOld = last(VisitCommentTypes.OLD);
    this.visitCommentNew = last(VisitCommentTypes.NEW);
  }

  get visitCommentOld(): VisitComment | null {
    return this.#old;
  }

  set visitCommentOld(comment: VisitComment | null | undefined) {
    this.#old = comment ?? null;
    this.i_visitCommentOldText.textContent = textOf(comment);
    this.#redraw();
  }

  get visitCommentNew(): VisitComment | null {
    return this.#new;
  }

  set visitCommentNew(comment: VisitComment | null | undefined) {
    this.#new = comment ?? null;
    this.#following.release();
    if (comment && !this.destroyed) this.#follow(comment);
    this.i_visitCommentNewText.textContent = textOf(comment);
    this.#redraw();
  }

  get selected(): boolean {
    return this.domNode.classList.contains('selected');
  }

  set selected(selected: boolean) {
    this.domNode.classList.toggle('selected', selected);
  }

  /** False where a touch leads nowhere: the boxes are then only to be read. */
  set touchable(touchable: boolean) {
    this.i_visitCommentOld.disabled = this.i_visitCommentNew.disabled = !touchable;
  }

  clear(): void {
    this.clearVisitCommentNew();
    this.clearVisitCommentOld();
  }

  clearVisitCommentNew(): void {
    this.visitCommentNew = null;
  }

  clearVisitCommentOld(): void {
    this.visitCommentOld = null;
  }

  override uninitialize(): void {
    this.#following.release();
    super.uninitialize();
  }

  #follow(comment: VisitComment): void {
    const photo = comment.get('photo');
    if (photo) this.#following.connect(photo, 'delete', () => this.#forget(photo));
    this.#following.connect(comment, 'update', () => {
      if (!this.getReadOnly()) this.visitCommentNew = comment;
    });
    this.#following.connect(comment, 'delete', () => this.clearVisitCommentNew());
  }

  /** The observation may have been given another photo since. */
  #forget(deleted: Photo): void {
    const linked = this.#new?.get('photo');
    if (!linked || linked.get('id') === deleted.get('id')) this.#new?.set('photo', null);
    this.#redraw();
  }

  #redraw(): void {
    const boxes = [
      [this.i_visitCommentOld, this.i_visitCommentOldText, this.i_oldVisitCommentPhotoMark, this.#old],
      [this.i_visitCommentNew, this.i_visitCommentNewText, this.i_newVisitCommentPhotoMark, this.#new],
    ] as const;
    const written = boxes.filter(([, text]) => text.textContent).length;
    this.visible = written > 0;
    for (const [box, text, mark, comment] of boxes) {
      box.classList.toggle('ov-hidden', !text.textContent);
      box.classList.toggle('half-size', written === 2);
      mark.classList.toggle('ov-hidden', !comment?.get('photo'));
    }
  }
}

/** The page starts no new line at a lone carriage return. */
function textOf(comment: VisitComment | null | undefined): string {
  return String(comment?.get('comment') ?? '').replace(/\r\n?/g, '\n');
}

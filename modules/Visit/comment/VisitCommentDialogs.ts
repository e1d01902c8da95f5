import { areDraftsOnDisk } from 'platform/database/drafts';
import { listen } from 'platform/toolkit/Connected';
import lazy from 'platform/toolkit/lazy';
import type { Content } from 'platform/toolkit/markup';
import AbstractWidget from 'read-only/AbstractWidget';
import { unlessClosed } from 'core/widget/popup/closed';
import ConfirmationPopup from 'core/widget/popup/ConfirmationPopup';
import PhotoZoomPopup from 'core/widget/popup/PhotoZoomPopup';
import type PopupManager from 'core/widget/popup/PopupManager';
import type CommentModel from 'invOfFix/model/entity/CommentModel';
import type Photo from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitCommentForm from 'visit/invOfFix/form/VisitCommentForm';
import VisitCommentPopup from 'visit/invOfFix/widget/popup/VisitCommentPopup';

interface VisitCommentDialogsEvents {
  'photo-request': [comment: VisitComment];
  'photo-delete': [photo: Photo];
  'visitComment-delete': [comment: VisitComment];
  /** What has been written in the open popup is not what it was. */
  'visitComment-edited': [];
  /** The cross gives up what has been written. */
  'visitComment-discard': [];
  /** Escape, or the back gesture, is about to close the popup. It also puts a keyboard away, and is soon made once too often. */
  'visitComment-escape': [];
}

/** The observation with its new text, not yet saved, and its own photo, a picture just taken, or none. */
export interface EditedComment {
  readonly visitComment: VisitComment;
  readonly photo: Photo | null;
}

/** Where the photos have room beside the texts. */
const WIDE = '(orientation: landscape) and (width >= 600px)';

/**
 * The view's half of writing observations: the comment popup and the zoom on its photo. It follows the turning of the
 * device by itself. `CommentEditor` drives it, and shows how a screen takes both in.
 */
export default class VisitCommentDialogs extends AbstractWidget<VisitCommentDialogsEvents> {
  override templateString = '<div class="VisitCommentDialogs"></div>';
  /** False where the zoom only shows, also in a visit that can be changed. */
  photoDeletable = true;
  /** Of a screen that comes to an observation through other popups, and stays dim between them. */
  popupManager: PopupManager | undefined;
  #made: VisitCommentPopup | undefined;

  readonly m_visitCommentPopup = lazy(() => {
    const popup = (this.#made = this.place(VisitCommentPopup.create()) as VisitCommentPopup);
    this.connect(popup, 'changePhoto', (comment) => this.emit('photo-request', comment));
    this.connect(popup, 'photo-zoom', (photo) => this.#zoom(photo));
    this.connect(popup, 'visitComment-delete', (comment) => this.#delete(comment));
    this.connect(popup, 'edited', () => this.visitComment && this.emit('visitComment-edited'));
    this.connect(popup, 'popup-discard', 'visitComment-discard');
    const wide = matchMedia(WIDE);
    popup.setLargeMode(wide.matches);
    this.connect(wide, 'change', () => popup.setLargeMode(wide.matches));
    const escape = ({ target, currentTarget }: Event) =>
      target === currentTarget && this.emit('visitComment-escape');
    // Ahead of the popup, which empties itself.
    this.own(listen(popup.m_popup.domNode, 'cancel', escape, { capture: true }));
    return popup;
  });

  readonly m_photoZoomPopup = lazy(() => {
    const [popup, zoom] = [this.m_visitCommentPopup(), this.place(PhotoZoomPopup.create()) as PhotoZoomPopup];
    zoom.setParent(popup);
    this.connect(zoom, 'photo-delete', async () => {
      if (!(await this.#agrees("Suppression d'une photo", 'Voulez-vous supprimer cette photo ?'))) return;
      if (popup.photo) this.emit('photo-delete', popup.photo);
    });
    return zoom;
  });

  readonly m_deletion = lazy(() => this.place(ConfirmationPopup.create()) as ConfirmationPopup);

  protected override init(): void {
    // What is written outlasts a reload, unless the device's storage is full, or slow.
    const wouldBeLost = () => this.unsaved && !areDraftsOnDisk();
    this.connect(window, 'beforeunload', (event) => wouldBeLost() && event.preventDefault());
  }

  set form(form: VisitCommentForm) {
    this.m_visitCommentPopup().form = form;
  }

  get hasForm(): boolean {
    return Boolean(this.#made?.hasForm);
  }

  /** The observation that the popup is open on. */
  get visitComment(): VisitComment | null {
    return this.#made?.shown ? this.#made.visitComment : null;
  }

  /** What has been written or taken in the open popup, and stands nowhere else. */
  get unsaved(): { text: string; picture: Photo | null } | undefined {
    const [visitComment, popup] = [this.visitComment, this.#made];
    if (!visitComment || !popup || popup.getReadOnly()) return undefined;
    const { text, photo } = popup;
    const picture = photo === visitComment.get('photo') ? null : photo;
    // A text field breaks its lines in one way only.
    const stored = String(visitComment.get('comment') ?? '').replace(/\r\n?/g, '\n');
    return picture || text !== stored ? { text, picture } : undefined;
  }

  /** Answers after "Ok", with nothing when read-only. Closing the popup leaves the promise open. */
  async displayVisitCommentPopup(
    visitComment: VisitComment | null | undefined,
    old: VisitComment | null | undefined,
    title: Content,
    models: readonly CommentModel[],
  ): Promise<EditedComment | null> {
    if (!visitComment) throw new TypeError('There is no observation to edit');
    const isReadOnly = Boolean(this.getReadOnly() || this.isParentReadOnly());
    const popup = this.#prepare(isReadOnly);
    popup.showPhoto();
    popup.visitComment = visitComment;
    popup.visitCommentOld = old;
    popup.commentModels = models;
    const { comment } = await (this.popupManager?.show(popup, title) ?? popup.show(title));
    this.popupManager?.hide();
    return isReadOnly ? null : { visitComment: visitComment.set('comment', comment), photo: popup.photo };
  }

  async displayOldVisitCommentDetailsPopup(
    old: VisitComment | null | undefined,
    title: Content,
  ): Promise<void> {
    if (!old) throw new TypeError('There is no observation to show');
    const popup = this.#prepare(true);
    popup.hidePhoto();
    popup.visitCommentOld = old;
    await popup.show(title);
    this.popupManager?.hide();
  }

  presetPhotoVisitCommentPopup(photo: Photo | null | undefined): void {
    this.m_visitCommentPopup().photo = photo;
  }

  presetTextVisitCommentPopup(text: string | null): void {
    this.m_visitCommentPopup().text = text;
  }

  #prepare(isReadOnly: boolean): VisitCommentPopup {
    const popup = this.m_visitCommentPopup();
    popup.clear();
    popup.setReadOnly(isReadOnly);
    return popup;
  }

  async #delete(comment: VisitComment): Promise<void> {
    const question = `Voulez-vous supprimer cette observation${comment.get('photo') ? ' et sa photo' : ''} ?`;
    if (!(await this.#agrees("Suppression d'une observation", question))) return;
    this.emit('visitComment-delete', comment);
    this.m_visitCommentPopup().hide();
    this.popupManager?.hide();
  }

  async #agrees(title: string, question: string): Promise<boolean> {
    return (await unlessClosed(this.m_deletion().showDeletion(title, question))) ?? false;
  }

  #zoom(photo: Photo): void {
    const zoom = this.m_photoZoomPopup();
    zoom.setReadOnly(!this.photoDeletable);
    zoom.photo = photo;
    zoom.show('Zoom photo');
  }
}

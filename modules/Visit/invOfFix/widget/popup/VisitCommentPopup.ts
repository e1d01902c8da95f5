/*
 * Joins a popup form, a filtered list of ready-made comments, two photo tiles and a panel of texts
 * into one place for writing an observation. The setters take the observation, the previous one
 * and the models, and spread them over these parts; later updates of the observation come in
 * through `refreshVisitComment`. Requests go out as events, while the written text leaves through
 * the promise of `show`. The form has to be given before the observation: without its input the
 * text is dropped, yet noted as already shown. `hide` empties all this, so whoever needs `photo`
 * reads it first.
 */
import { Connected } from 'platform/toolkit/Connected';
import type { Content } from 'platform/toolkit/markup';
import AbstractWidget from 'read-only/AbstractWidget';
import type FormModel from 'core/form/Form';
import FormHelper from 'core/view/helper/FormHelper';
import Button from 'core/widget/Button';
import ListInput from 'core/widget/form/input/ListInput';
import TextAreaInput from 'core/widget/form/input/TextAreaInput';
import FilterList from 'core/widget/list/FilterList';
import PhotoTile from 'core/widget/Photo';
import { ignoreDoubleTap } from 'core/widget/pressed';
import PopupForm from 'core/widget/popup/PopupForm';
import type CommentModel from 'invOfFix/model/entity/CommentModel';
import Comment from 'invOfFix/widget/detail/Comment';
import type Photo from 'visit/invOfFix/entity/Photo';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type { CommentValues } from 'visit/invOfFix/form/VisitCommentForm';
import css from './design/VisitCommentPopup.css?inline';
import template from './template/VisitCommentPopup.html?raw';

interface VisitCommentPopupEvents {
  changePhoto: [comment: VisitComment];
  'photo-zoom': [photo: Photo];
  'visitComment-delete': [comment: VisitComment];
  'popup-discard': [];
  /** The text or the picture is another. */
  edited: [];
}

const PHOTO_NEEDS_TEXT = 'Attention, vous devez fournir un commentaire pour prendre une photo !';

/**
 * Where an element's observation is written, beside that of the visit before. It changes no data: its owner saves what
 * `show` answers, with the `photo`. The read-only state is to be set before the observations.
 */
export default class VisitCommentPopup extends AbstractWidget<VisitCommentPopupEvents> {
  override templateString = template;
  override css = css;
  override widgets = { PopupForm, Photo: PhotoTile, Comment, FilterList };
  m_popup!: PopupForm<CommentValues, 'delete' | 'copy' | 'zoom'>;
  m_oldPhoto!: PhotoTile;
  m_photo!: PhotoTile;
  m_comment!: Comment;
  m_filters!: FilterList;
  i_oldPhoto!: HTMLElement;
  i_newPhoto!: HTMLElement;
  i_writing!: HTMLElement;
  i_writingLabel!: HTMLLabelElement;
  i_models!: HTMLElement;
  i_noModel!: HTMLElement;
  /** Kept for the screen. */
  readOnlyMode = false;

  #buttons!: Record<'delete' | 'copy' | 'zoom', Button>;
  #text: TextAreaInput | undefined;
  #modelList: ListInput | undefined;
  #models: readonly CommentModel[] = [];
  /** What had been written before the old text took its place. */
  #replaced: string | undefined;
  #comment: VisitComment | null = null;
  #old: VisitComment | null = null;
  #photo: Photo | null = null;
  #oldPhoto: Photo | null = null;
  /** What the observation had when it was last shown. */
  #taken: { text?: string | null; photo?: Photo | null } = {};
  /** The photo that each tile is to show once its content is read. */
  readonly #awaited = new Map<PhotoTile, Photo | null>();
  /**
   * Two holders, because the observation and its photo change at different moments: releasing one
   * must not cut the other.
   */
  readonly #followingComment = new Connected();
  readonly #followingPhoto = new Connected();

  protected override init(): void {
    this.m_oldPhoto.setReadOnly(true);
    this.m_filters.addSearchBoxFilter('keywords', 'ov-full-width');
    this.#buttons = {
      delete: this.#addButton('delete', Button.ICON.TRASH, 'Supprimer l’observation', () => this.#delete()),
      copy: this.#addButton('copy', Button.ICON.COPY, '', () => this.#copy()),
      zoom: this.#addButton('zoom', Button.ICON.ZOOM, 'Agrandir la photo', () => this.#zoom()),
    };
    this.#buttons.copy.domNode.classList.add('captioned');
    // Comes after the buttons are made, since this call and the next one write to them.
    this.#offerCopy();
    this.#offerButtons();
    this.connect(this.m_filters, 'onFilter', () => this.#listModels());
    // Without an observation there is nothing to name in the event, so none is sent.
    this.connect(this.m_photo, 'changePhoto', () => this.#comment && this.emit('changePhoto', this.#comment));
    this.connect(this.m_popup, 'popup-discard', 'popup-discard');
  }

  /** Given once. Its two inputs go to their places; the form itself stays off the page. */
  set form(model: FormModel<CommentValues>) {
    const form = new FormHelper().process(model as FormModel);
    if (!form) throw new TypeError(`The form ${model.getName()} cannot be shown`);
    // Runs as part of the form's validation: a false answer keeps "Ok" from resolving `show`.
    form.customValidationFunction = () => this.#checkPhotoHasText();
    this.m_popup.formWidget = this.adopt(form);
    this.#modelList = form.find('commentModel', ListInput);
    this.#modelList.domNode.classList.add('comment-model-input');
    this.m_filters.domNode.before(this.#modelList.domNode);
    this.#text = form.find('comment', TextAreaInput);
    this.#text.domNode.classList.add('comment-input');
    this.#text.registerObserver({
      notifyInputWidgetObserver: () => {
        // Once the text changes again, the replaced one is no longer on offer. `#copy` does not
        // forget it itself after bringing it back, so the reset has to come from here.
        if (this.#replaced !== undefined) this.#offerCopy();
        this.emit('edited');
      },
    });
    this.i_writingLabel.htmlFor = this.#text.getId();
    this.i_writing.append(this.#text.domNode);
  }

  get hasForm(): boolean {
    return this.#text !== undefined;
  }

  /** Whether the popup is on the page, or about to be. */
  get shown(): boolean {
    return this.m_popup.shown;
  }

  get visitComment(): VisitComment | null {
    return this.#comment;
  }

  set visitComment(comment: VisitComment | null | undefined) {
    // The observation shown until now must not refresh the popup any more once another takes its
    // place.
    this.#followingComment.release();
    this.#comment = comment ?? null;
    // Emptied so that both fields count as changed: even a null text or photo differs from
    // undefined, and thus overwrites what the last observation left behind.
    this.#taken = {};
    if (comment) {
      this.#followingComment.connect(comment, 'update', () => this.refreshVisitComment());
      // Only the following ends here; what is shown stays until the owner hides the popup or sets
      // another observation.
      this.#followingComment.connect(comment, 'delete', () => this.#followingComment.release());
    }
    this.refreshVisitComment();
  }

  get visitCommentOld(): VisitComment | null {
    return this.#old;
  }

  set visitCommentOld(comment: VisitComment | null | undefined) {
    this.#old = comment ?? null;
    this.oldPhoto = comment?.get('photo');
    this.m_comment.visitCommentOld = comment;
    this.copyOldToNewButtonDisplayManager();
  }

  set commentModels(models: readonly CommentModel[] | null | undefined) {
    this.#models = models ?? [];
    this.#listModels();
  }

  get text(): string {
    return this.#text?.value ?? '';
  }

  /** What stands in the text input, in the place of the observation's own text. */
  set text(text: string | null) {
    this.#text?.setValue(text);
  }

  /** The observation's photo, or a picture just taken; nothing once it has been deleted. */
  get photo(): Photo | null {
    return this.#photo;
  }

  set photo(photo: Photo | null | undefined) {
    this.#photo = photo ?? null;
    this.#followingPhoto.release();
    if (photo) {
      // Goes through the setter again, which ends this connection and empties the tile. The zoom
      // button is worked out separately, as the setter leaves it alone.
      this.#followingPhoto.connect(photo, 'delete', () => {
        this.photo = null;
        this.zoomPhotoButtonDisplayManager();
      });
    }
    void this.#showIn(this.m_photo, this.#photo);
    // Also sent when an observation is set, refreshed or cleared with another photo, so a listener
    // can't take it for an act of the inspector.
    this.emit('edited');
  }

  get oldPhoto(): Photo | null {
    return this.#oldPhoto;
  }

  set oldPhoto(photo: Photo | null | undefined) {
    this.#oldPhoto = photo ?? null;
    this.i_oldPhoto.classList.toggle('ov-hidden', !photo);
    void this.#showIn(this.m_oldPhoto, this.#oldPhoto);
  }

  /** Shows what has changed in the observation. For the rest, what was typed or taken meanwhile stays. */
  refreshVisitComment(): void {
    const [text, photo] = [this.#comment?.get('comment') ?? null, this.#comment?.get('photo') ?? null];
    // Compared with what was last shown, not with the fields. Say 'A' was shown and 'B' has been
    // typed: an update that brings only a photo finds 'A' equal to 'A' and leaves 'B', whereas a
    // stored text that has become 'C' replaces it. Photos are compared by identity.
    if (photo !== this.#taken.photo) this.photo = photo;
    if (this.getReadOnly()) this.m_comment.visitCommentNew = this.#comment;
    else if (text !== this.#taken.text) this.text = text;
    // The text is noted in read-only too, though the input did not receive it. A later switch to
    // writing would find it unchanged and leave the input as it is, hence the order asked for
    // above.
    this.#taken = { text, photo };
  }

  /** Answers with the form's values after a valid "Ok". The cross and a deletion leave the promise open. */
  show(title: Content): Promise<CommentValues> {
    // Setting the observation does not touch the buttons, so their state is brought up to date
    // here, before the popup appears.
    this.#offerButtons();
    this.m_popup.title = title;
    return this.m_popup.show();
  }

  hide(): void {
    this.clear();
    this.m_popup.hide();
  }

  clear(): void {
    this.m_popup.clear();
    this.m_filters.clear();
    this.clearComment();
    this.clearPhoto();
  }

  clearComment(): void {
    // Also sets `photo` to null by way of the refresh, unlike `clearPhoto`, which only empties the
    // tile.
    this.visitComment = null;
    this.visitCommentOld = null;
    this.m_comment.clear();
  }

  /** Empties the tile; `photo` keeps its value. */
  clearPhoto(): void {
    void this.#showIn(this.m_photo, null);
  }

  hidePhoto(): void {
    this.i_newPhoto.classList.add('ov-hidden');
  }

  showPhoto(): void {
    this.i_newPhoto.classList.remove('ov-hidden');
  }

  /** Large, the photos stand beside the texts; otherwise above them. */
  setLargeMode(large: boolean): void {
    this.domNode.classList.toggle('landscape', large);
    this.domNode.classList.toggle('portrait', !large);
    this.m_popup.width = large ? '' : '99%';
  }

  removeBlackLayer(): void {
    this.m_popup.removeBlackLayer();
  }

  restoreBlackLayer(): void {
    this.m_popup.restoreBlackLayer();
  }

  zoomPhotoButtonDisplayManager(): void {
    // The observation decides even when it has no photo; the old one counts only where there is no
    // observation at all. `#zoom` chooses between the two in the same way.
    this.#buttons.zoom.visible = Boolean((this.#comment ?? this.#old)?.get('photo'));
  }

  copyOldToNewButtonDisplayManager(): void {
    this.#buttons.copy.visible = !this.getReadOnly() && Boolean(this.#old?.get('comment'));
  }

  override uninitialize(): void {
    this.#followingComment.release();
    this.#followingPhoto.release();
    // A photo still being read then finds undefined in its place, which differs from it, and no
    // longer touches its tile.
    this.#awaited.clear();
    super.uninitialize();
  }

  protected override readOnly(state: unknown): void {
    this.domNode.classList.toggle('read-only', Boolean(state));
    this.i_writing.classList.toggle('ov-hidden', Boolean(state));
    // The models are offered only for writing, so the list is made again whenever the state
    // changes.
    this.#listModels();
    this.#buttons.delete.visible = !state;
    this.m_photo.setReadOnly(state);
    this.m_photo.domNode.ariaLabel = state ? 'Nouvelle photo' : 'Changer la photo';
    this.m_comment.setReadOnly(state);
  }

  #addButton(signal: 'delete' | 'copy' | 'zoom', icon: string, description: string, act: () => void): Button {
    // The popup emits the button's signal, so the act is connected to the popup and not to the
    // button returned.
    this.connect(this.m_popup, signal, act);
    return this.m_popup.addActionButtonLeft({
      label: false,
      color: Button.COLOR.GREY,
      signal,
      icon,
      description,
    });
  }

  #offerButtons(): void {
    // An observation without an id can't be deleted; `#delete` checks the same before it emits.
    this.#buttons.delete.enabled = Boolean(this.#comment?.get('id'));
    this.zoomPhotoButtonDisplayManager();
    this.copyOldToNewButtonDisplayManager();
  }

  #listModels(): void {
    const offered = this.getReadOnly() ? [] : this.#models.map((model) => String(model.get('comment') ?? ''));
    const keywords = String(this.m_filters.getFilters()['keywords'] ?? '').toLowerCase();
    // Case is ignored but accents count: 'AUR' finds 'Auréoles d’humidité', 'aure' does not. Empty
    // keywords find every model.
    const found = offered.filter((text) => text.toLowerCase().includes(keywords));
    this.i_models.classList.toggle('ov-hidden', offered.length === 0);
    this.i_noModel.classList.toggle('ov-hidden', found.length > 0);
    this.#modelList?.clear();
    this.#modelList?.setOptions({ options: found.map((text) => ({ label: text, value: text })) });
  }

  /** Photos are listed without their content. One that can't be read shows as missing. */
  async #showIn(tile: PhotoTile, photo: Photo | null): Promise<void> {
    // Noted before the early return, so that emptying a tile also overtakes a photo that is still
    // being read for it.
    this.#awaited.set(tile, photo);
    tile.clear();
    if (!photo) return;
    await photo.fetch('donnees').catch((error: unknown) => console.error('A photo could not be read', error));
    // If photo A is still being read when B is asked for, the tile awaits B by the time A arrives,
    // and A is dropped. A failed read has been logged by then and comes through here as well.
    if (this.#awaited.get(tile) === photo) tile.image = photo;
  }

  #checkPhotoHasText(): boolean {
    // A picture just taken counts too, as this looks at `#photo` and not at the observation.
    // Before the form is given the text is undefined, not '', and nothing is reported.
    const isMissing = !this.getReadOnly() && this.#photo !== null && this.#text?.value === '';
    if (isMissing) this.#text?.displayError(PHOTO_NEEDS_TEXT);
    return !isMissing;
  }

  /** A second touch brings back what the old text has replaced. */
  #copy(): void {
    if (!this.#comment || !this.#old || !this.#text) return;
    // Both are read before the input changes, because its observer may forget the replaced text
    // during `setValue`.
    const [written, replaced] = [this.text, this.#replaced];
    ignoreDoubleTap(this.#buttons.copy.domNode);
    this.#text.setValue(replaced ?? this.#old.get('comment')).isValid();
    // With 'Mur sale' written, the first touch puts the old text in and keeps 'Mur sale' for the
    // second. Nothing is kept when the input was empty or already held the same text. This comes
    // after `setValue`, whose observer could otherwise drop it at once.
    if (replaced === undefined && written && written !== this.text) this.#offerCopy(written);
  }

  #offerCopy(replaced?: string): void {
    this.#replaced = replaced;
    this.#buttons.copy.apply(
      replaced === undefined
        ? { label: 'Reprendre', description: 'Reprendre l’ancien commentaire', icon: Button.ICON.COPY }
        : { label: 'Rétablir', description: 'Rétablir le texte remplacé', icon: Button.ICON.HISTORY },
    );
  }

  #zoom(): void {
    const photo = this.#comment ? this.#photo : this.#oldPhoto;
    if (photo) this.emit('photo-zoom', photo);
  }

  /** The owner asks first, and hides the popup. */
  #delete(): void {
    if (this.#comment?.get('id')) this.emit('visitComment-delete', this.#comment);
  }
}

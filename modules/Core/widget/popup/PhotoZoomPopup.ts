/*
 * Shows one photo in a popup and passes on the wish to delete it, without deleting anything
 * itself. The bin emits `photo-delete` with the current file; once that file fires its own
 * `delete`, the picture is cleared and the popup hidden. `show` takes only a title, so the photo
 * has to be set before it.
 */
import type Fichier from 'core/entity/Fichier';
import type { Handle } from 'platform/toolkit/Handle';
import type { Content } from 'platform/toolkit/markup';
import AbstractWidget from 'read-only/AbstractWidget';
import Button from '../Button';
import Photo from '../Photo';
import css from './design/PhotoZoomPopup.css?inline';
import Popup from './Popup';
import template from './template/PhotoZoomPopup.html?raw';

interface PhotoZoomPopupEvents {
  /** The inspector wants the photo deleted: its owner does that, and the popup closes once it is gone. */
  'photo-delete': [photo: Fichier];
}

/** A photo shown large. Read-only mode leaves out the button that deletes it. */
export default class PhotoZoomPopup extends AbstractWidget<PhotoZoomPopupEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Popup, Photo };
  m_popup!: Popup<'delete'>;
  m_photo!: Photo;
  #photo: Fichier | undefined;
  #deletion: Handle | undefined;

  protected override init(): void {
    this.m_photo.setReadOnly(true);
    this.m_popup.addActionButtonLeft({
      label: false,
      signal: 'delete',
      color: Button.COLOR.GREY,
      icon: Button.ICON.TRASH,
    });
    // Before a first photo is set there is nothing to delete, and the press is dropped.
    this.connect(this.m_popup, 'delete', () => this.#photo && this.emit('photo-delete', this.#photo));
  }

  get photo(): Fichier | undefined {
    return this.#photo;
  }

  set photo(photo: Fichier) {
    this.#photo = photo;
    // Only the photo on display may close the popup. Without this removal, deleting a photo shown
    // earlier would clear and hide the one that replaced it.
    this.#deletion?.remove();
    this.#deletion = this.connect(photo, 'delete', () => {
      this.clear();
      this.m_popup.hide();
    });
    this.refreshPhoto(photo);
  }

  refreshPhoto(photo: Fichier): void {
    this.m_photo.image = photo;
  }

  show(title: Content): void {
    this.m_popup.title = title;
    this.m_popup.show();
  }

  clear(): void {
    this.m_photo.clear();
  }

  protected override readOnly(state: unknown): void {
    this.m_popup.disableActionBar(Boolean(state));
  }
}

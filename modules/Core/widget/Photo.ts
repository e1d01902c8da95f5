import type { PictureFile } from 'core/view/helper/ImageHelper';
import type { Observable } from 'observer/Observable';
import type { Handle } from 'platform/toolkit/Handle';
import AbstractWidget from 'read-only/AbstractWidget';
import css from './design/Photo.css?inline';
import template from './template/Photo.html?raw';

/** A file row that tells when it is deleted. */
export interface PhotoFile extends PictureFile, Observable {}

interface PhotoEvents {
  /** The inspector wants another photo. */
  changePhoto: [];
}

/** The photo of something inspected, or the place for one. A touch asks for a new photo, unless it is read-only. */
export default class Photo extends AbstractWidget<PhotoEvents> {
  override templateString = template;
  override css = css;
  declare domNode: HTMLButtonElement;
  i_picture!: HTMLImageElement;
  i_noPhotoIcon!: HTMLElement;
  i_changePhotoMenuBar!: HTMLElement;
  #file: PhotoFile | undefined;
  #deletion: Handle | undefined;

  protected override init(): void {
    this.connect(this.domNode, 'click', () => this.#touched());
  }

  /** Shows a file row until it is replaced or deleted; nothing clears the tile. */
  set image(file: PhotoFile | null | undefined) {
    this.clear();
    if (!file) return;
    this.#file = file;
    this.#deletion = file.on('delete', () => this.clear());
    void this.helper('image', (addressOf) => file === this.#file && this.#show(addressOf(file)));
  }

  clear(): void {
    this.#file = undefined;
    this.#deletion?.remove();
    this.#show();
  }

  override uninitialize(): void {
    this.#deletion?.remove();
    super.uninitialize();
  }

  protected override readOnly(state: unknown): void {
    this.domNode.disabled = Boolean(state);
    this.domNode.classList.toggle('read-only', Boolean(state));
    this.i_changePhotoMenuBar.classList.toggle('ov-hidden', Boolean(state));
  }

  #show(address = ''): void {
    if (address) this.i_picture.src = address;
    else this.i_picture.removeAttribute('src');
    this.i_picture.classList.toggle('ov-hidden', !address);
    this.i_noPhotoIcon.classList.toggle('ov-hidden', Boolean(address));
  }

  #touched(): void {
    void this.helper('validation-animation', (flash) =>
      flash(this.i_changePhotoMenuBar, 'ov-validation-green'),
    );
    this.emit('changePhoto');
  }
}

import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Content } from 'platform/toolkit/markup';
import css from './design/Pictogram.css?inline';
import { showPressed } from './pressed';
import template from './template/Pictogram.html?raw';
import { setCaption, tileName } from './tile';

interface PictogramEvents<D> {
  'pictogram-selected': [pictogram: Pictogram<D>];
}

/**
 * The tile of something to choose: a picture on its colour, with a caption below. `data` holds what it stands for.
 *
 *     list.addItem(Pictogram.create({ label: 'Cuisine', color: '#a35430', image: address, data: room }));
 */
export default class Pictogram<D = unknown> extends AbstractWidget<PictogramEvents<D>> {
  override templateString = template;
  override css = css;
  i_image!: HTMLButtonElement;
  i_imgTag!: HTMLImageElement;
  i_numericInsert!: HTMLElement;
  i_label!: HTMLElement;

  data: D | undefined = undefined;
  #counted: string | undefined;

  protected override init(): void {
    this.connect(this.i_image, 'click', () => {
      showPressed(this.domNode);
      this.emit('pictogram-selected', this);
    });
  }

  get selected(): boolean {
    return this.domNode.classList.contains('selected');
  }

  set selected(selected: boolean) {
    this.domNode.classList.toggle('selected', selected);
  }

  get color(): string | null | undefined {
    return this.i_image.style.backgroundColor;
  }

  /** A colour of the style sheets, such as "#ffd48c". */
  set color(color: string | null | undefined) {
    this.i_image.style.backgroundColor = color ?? '';
  }

  get label(): Content {
    return this.i_label.textContent;
  }

  set label(label: Content) {
    setCaption(this.i_label, label);
    this.#nameItself();
  }

  get image(): string | null | undefined {
    return this.i_imgTag.getAttribute('src');
  }

  /** The picture's address; nothing keeps the one shown. */
  set image(address: string | null | undefined) {
    if (address) this.i_imgTag.src = address;
  }

  get numericInsert(): string | number | null | undefined {
    return this.i_numericInsert.textContent;
  }

  set numericInsert(value: string | number | null | undefined) {
    this.setNumericInsert(value);
  }

  /** Shows a number in the upper corner: null shows 0, undefined changes nothing. */
  setNumericInsert(value: string | number | null | undefined, side: 'left' | 'right' = 'right'): void {
    if (value === undefined) return;
    this.i_numericInsert.textContent = String(value || 0);
    this.#nameItself();
    this.i_numericInsert.classList.toggle('left', side === 'left');
    this.i_numericInsert.classList.toggle('right', side === 'right');
  }

  /** The number for the ear, with what it counts: "2 modèles". */
  set counted(counted: string | undefined) {
    this.#counted = counted;
    this.#nameItself();
  }

  get disableClick(): boolean {
    return this.i_image.disabled;
  }

  /** True leaves a picture that shows something and answers no touch. */
  set disableClick(disabled: boolean) {
    this.i_image.disabled = disabled;
  }

  #nameItself(): void {
    this.i_image.ariaLabel = tileName(this, this.#counted ?? this.i_numericInsert.textContent);
  }
}

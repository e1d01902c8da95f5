/*
 * Draws a tile for each element, with picture, colour and caption supplied by functions of the
 * caller, so it needs to know nothing about the elements. A touch of a tile emits the element. The
 * first child the widget was declared with is taken out of its container once, remembered, and put
 * after the tiles of each list set later.
 */
import { type Content } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { PictureFile } from 'core/view/helper/ImageHelper';
import pictogramCss from 'core/widget/design/Pictogram.css?inline';
import { setCaption } from 'core/widget/tile';
import LinkerAware from 'observer/LinkerAware';
import type List from 'observer/List';
import type { Observable } from 'observer/Observable';
import css from './design/VisitEstateHouseElement.css?inline';
import template from './template/VisitEstateHouseElement.html?raw';
import tileTemplate from './template/VisitEstateHouseTile.html?raw';

interface Tile {
  i_tile: HTMLElement;
  i_image: HTMLElement;
  i_picture: HTMLImageElement;
  i_label: HTMLElement;
}

/**
 * A tile for each element of any list. What the widget is declared with, such as a button that adds one, stays the
 * last tile.
 */
export default class VisitEstateHouseElement<T extends Observable> extends AbstractWidget<{
  click: [element: T];
}> {
  override templateString = template;
  override css = [pictogramCss, css];
  i_tiles!: HTMLElement;
  readonly #linkers = LinkerAware.of(this);
  #last: Element | null = null;

  setVisitEstateHouseElement(
    elements: List<T> | readonly T[],
    pictogramOf: (element: T) => PictureFile | null | undefined,
    labelOf: (element: T) => Content,
    colorOf: (element: T) => string | null,
    isFinished: (element: T) => boolean = () => false,
  ): void {
    const draw = (element: T, tile: Tile) => {
      void this.helper('image', (addressOf) => (tile.i_picture.src = addressOf(pictogramOf(element))));
      // An empty string removes the inline colour, so a tile drawn again without a colour doesn't
      // keep its old one.
      tile.i_image.style.backgroundColor = colorOf(element) ?? '';
      setCaption(tile.i_label, labelOf(element));
      tile.i_tile.classList.toggle('ov-green-border', isFinished(element));
    };
    const linker = this.#linkers.addLinker<T, Tile>(elements, this.i_tiles, draw, tileTemplate, {
      touch: (element) => this.emit('click', element),
    });
    // Must come before the container is removed and is remembered from then on, because a later
    // call can't count on finding the child there. Just the first child is kept; others go with
    // the container.
    this.#last ??= this.containerNode.firstElementChild;
    this.containerNode.remove();
    // Each call makes a new linker, so the last tile has to be handed over again.
    if (this.#last) linker.addFooter(this.#last);
  }

  setPictogramSmall(small: boolean): void {
    this.domNode.classList.toggle('ov-pictogram-small', small);
  }
}

import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Settings } from 'platform/toolkit/Widget';
import css from './design/HeadBar.css?inline';
import HeadBarItem from './HeadBarItem';
import template from './template/HeadBar.html?raw';

const POSITION = { LEFT: 1, RIGHT: 2, MIDDLE: 3 } as const;

/**
 * A bar at the top of a screen, made of items.
 *
 *     const back = bar.addItem({ label: 'Visites', leftIcon: 'back' });
 *     this.connect(back, 'click', () => this.#leave());
 */
export default class HeadBar extends AbstractWidget {
  static readonly POSITION = POSITION;

  override templateString = template;
  override css = css;
  i_leftContainer!: HTMLElement;
  i_middleContainer!: HTMLElement;
  i_rightContainer!: HTMLElement;
  #height: number | undefined;

  get height(): number | undefined {
    return this.#height;
  }

  set height(height: number) {
    this.setHeight(height);
  }

  /** In pixels; what stands in the bar stays in its middle. */
  setHeight(height: number): void {
    this.#height = height;
    this.domNode.style.height = `${height}px`;
  }

  /** Adds an item, or makes one of its settings, at the end of a zone: the left one, unless another is named. */
  addItem(
    itemOrSettings: HeadBarItem | Settings<HeadBarItem>,
    position?: (typeof POSITION)[keyof typeof POSITION],
  ): HeadBarItem {
    const item = itemOrSettings instanceof HeadBarItem ? itemOrSettings : HeadBarItem.create(itemOrSettings);
    return this.place(item, this.#zone(position));
  }

  #zone(position: number | undefined): HTMLElement {
    if (position === POSITION.MIDDLE) return this.i_middleContainer;
    return position === POSITION.RIGHT ? this.i_rightContainer : this.i_leftContainer;
  }
}

import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Button from './Button';
import css from './design/CenterButtonWrapper.css?inline';
import template from './template/CenterButtonWrapper.html?raw';

/** Centres buttons in a row. */
export default class CenterButtonWrapper extends AbstractWidget {
  override templateString = template;
  override css = css;
  #button: Button | undefined;

  /** Adds a button to the row, unless the row belongs to one button alone. */
  addButton(button: Button): void {
    if (!this.#button) this.place(button);
  }

  get button(): Button | undefined {
    return this.#button;
  }

  /** The one button that the row shows alone. */
  set button(button: Button | null | undefined) {
    if (!button) return;
    this.#button = button;
    this.containerNode.replaceChildren();
    this.place(button);
  }
}

/*
 * The root node's class is the only record of selection, so the getter reads it back there, while
 * the label is kept as given beside what is drawn into `i_label`.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import template from './template/TabItem.html?raw';

/** One item of a `Tab`. */
export default class TabItem extends AbstractWidget {
  override templateString = template;
  i_label!: HTMLElement;
  #label: Content;

  get label(): Content {
    return this.#label;
  }

  set label(label: Content) {
    this.#label = label;
    setContent(this.i_label, label);
  }

  get selected(): boolean {
    return this.domNode.classList.contains('ov-blue-container');
  }

  /**
   * Both classes are set in one go, so the item is never blue and white at once.
   */
  set selected(selected: boolean) {
    this.domNode.classList.toggle('ov-blue-container', selected);
    this.domNode.classList.toggle('ov-white-container', !selected);
    this.domNode.setAttribute('aria-selected', String(selected));
  }
}

/*
 * Adds a title to a widget; null or undefined is kept as an empty string, so getTitle always
 * returns text.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import template from './template/ContentPane.html?raw';

/** A pane that knows its title. */
export default class ContentPane extends AbstractWidget {
  override templateString = template;
  #title = '';

  getTitle(): string {
    return this.#title;
  }

  setTitle(title?: string | null): this {
    this.#title = title ?? '';
    return this;
  }
}

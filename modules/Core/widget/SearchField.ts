import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import Button from './Button';
import css from './design/SearchField.css?inline';
import template from './template/SearchField.html?raw';

interface SearchFieldEvents {
  /** The button was touched, or the return key. */
  search: [keywords: string];
}

/** A field with the button that searches for what stands in it. */
export default class SearchField extends AbstractWidget<SearchFieldEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button };
  i_directive!: HTMLElement;
  i_search!: HTMLInputElement;
  m_searchButton!: Button;

  protected override init(): void {
    this.connect(this.m_searchButton, 'clickButton', () => this.emit('search', this.keywords));
    this.connect(this.domNode, 'submit', (event) => {
      event.preventDefault();
      // What was searched for appears behind the keyboard.
      this.i_search.blur();
      this.emit('search', this.keywords);
    });
  }

  get directive(): Content {
    return this.i_directive.textContent;
  }

  /** What there is to look for. */
  set directive(directive: Content) {
    setContent(this.i_directive, directive);
  }

  get keywords(): string {
    return this.i_search.value;
  }

  set keywords(keywords: string) {
    this.i_search.value = keywords;
  }
}

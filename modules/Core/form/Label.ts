import NamedFormElement from './NamedFormElement';

/** A text among the inputs. */
export default class Label extends NamedFormElement {
  #text: string;

  constructor(name: string, text: string) {
    super(name);
    this.#text = text;
  }

  getText(): string {
    return this.#text;
  }

  /** Reaches the widget when it is made, not later. */
  setText(text: string): this {
    this.#text = text;
    return this;
  }
}

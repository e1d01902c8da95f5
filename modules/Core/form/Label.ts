import NamedFormElement from './NamedFormElement';

/** A text among the inputs. */
export default class Label extends NamedFormElement {
  readonly #text: string;

  constructor(name: string, text: string) {
    super(name);
    this.#text = text;
  }

  getText(): string {
    return this.#text;
  }
}

/** Anything that stands in a form model, by its name. */
export default abstract class NamedFormElement {
  #name: string;

  constructor(name: string) {
    this.#name = name;
  }

  getName(): string {
    return this.#name;
  }

  setName(name: string): this {
    this.#name = name;
    return this;
  }
}

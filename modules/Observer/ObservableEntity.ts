import ObservableElement from './ObservableElement';

type Id = number | string | null;

/** A named element that has no row: saving and deleting it only tell the page. */
export default class ObservableEntity extends ObservableElement {
  #id: Id;
  #label: string | null;

  constructor(id: Id = null, label: string | null = null) {
    super();
    this.#id = id;
    this.#label = label;
  }

  getId(): Id {
    return this.#id;
  }

  setId(id: Id): this {
    this.#id = id;
    return this;
  }

  getLabel(): string | null {
    return this.#label;
  }

  setLabel(label: string | null): this {
    this.#label = label;
    return this;
  }

  refresh(): void {
    this._notifyUpdate();
  }

  save(): void {
    this._notifyUpdate();
  }

  delete(): void {
    this._notifyDelete();
  }
}

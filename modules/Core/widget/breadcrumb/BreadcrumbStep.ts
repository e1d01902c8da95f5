type Callback<R> = () => R;

/** One crumb: its text, and what a touch on it does. */
export default class BreadcrumbStep<R = unknown> {
  #label = '';
  #callback!: Callback<R>;

  constructor(label: string | null | undefined, callback: Callback<R>, owner?: object) {
    this.setLabel(label).setCallback(callback, owner);
  }

  get label(): string {
    return this.#label;
  }

  setLabel(label: string | null | undefined): this {
    this.#label = label ?? '';
    return this;
  }

  get callback(): Callback<R> {
    return this.#callback;
  }

  /** The callback runs on the owner when there is one. */
  setCallback(callback: Callback<R>, owner?: object): this {
    this.#callback = owner ? callback.bind(owner) : callback;
    return this;
  }
}

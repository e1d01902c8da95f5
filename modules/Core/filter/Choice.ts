/*
 * Pairs a value with its label and two flags, selected and enabled. Setting either flag tells the
 * observers, even when it stays the same.
 */
import ObservableElement from 'observer/ObservableElement';

/** One of several values to choose from; a list that shows it follows its changes. */
export default class Choice<V = unknown> extends ObservableElement {
  #value!: V;
  #label = '';
  #selected = false;
  #enabled = true;

  constructor(value: V, label?: string | null, selected = false, enabled = true) {
    super();
    // A missing label becomes an empty string.
    this.setValue(value).setLabel(label).setSelected(selected).setEnabled(enabled);
  }

  get value(): V {
    return this.#value;
  }

  setValue(value: V): this {
    this.#value = value;
    return this;
  }

  get label(): string {
    return this.#label;
  }

  setLabel(label?: string | null): this {
    this.#label = label ?? '';
    return this;
  }

  get selected(): boolean {
    return this.#selected;
  }

  /**
   * Touches this choice alone: where only one may be selected, whoever holds the others must
   * unselect them.
   */
  setSelected(selected: boolean): this {
    this.#selected = selected;
    this._notifyUpdate();
    return this;
  }

  get enabled(): boolean {
    return this.#enabled;
  }

  setEnabled(enabled: boolean): this {
    this.#enabled = enabled;
    this._notifyUpdate();
    return this;
  }
}

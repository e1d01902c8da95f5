import type { Choice } from 'core/form/InputTypes';
import AbstractInput from './AbstractInput';
import template from './template/SelectInput.html?raw';

/** One choice from a list that the device opens in its own way. The value is a text. */
export default class SelectInput extends AbstractInput {
  override templateString = template;
  declare i_field: HTMLSelectElement;
  /** A first entry that reads as nothing. Give it before `options`. */
  defaultLabel = '';
  readonly #entries = new Map<string, HTMLOptionElement>();

  get value(): string | null {
    const { value } = this.i_field;
    return value === '' || value === '0' ? null : value;
  }

  /** A value without an entry leaves the choice as it is. */
  set value(value: string | number | null) {
    const option = value === null ? undefined : this.#entries.get(String(value));
    if (option) option.selected = true;
  }

  /** The entries by value: `options.get('12')?.label` is the text shown. */
  get options(): ReadonlyMap<string, HTMLOptionElement> {
    return this.#entries;
  }

  /** Replaces all entries; the first one stands chosen unless another says that it is. */
  set options(choices: readonly Choice[] | null | undefined) {
    this.#entries.clear();
    this.i_field.replaceChildren();
    if (!choices) return;
    const all: readonly Choice[] = this.defaultLabel
      ? [{ label: this.defaultLabel, value: 0 }, ...choices]
      : choices;
    for (const { label, value, selected } of all) {
      const option = new Option(label, String(value ?? null), selected, selected);
      this.i_field.append(option);
      this.#entries.set(option.value, option);
    }
  }

  override clear(): void {
    this.value = this.defaultLabel ? 0 : 1;
    super.clear();
  }

  protected override edited(): void {
    super.edited();
    this.emit('change');
  }
}

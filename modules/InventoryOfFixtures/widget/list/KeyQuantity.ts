/*
 * Holds one key count and writes it both to a plain figure and to a setter, of which `editable`
 * leaves one in sight. What the program gives goes through `value` in silence. A touch goes
 * through `#counted`, which stores the count before it reports it, so a listener that reads
 * `value` finds the new one.
 */
import AbstractWidget from 'read-only/AbstractWidget';
import QuantitySetter from 'core/widget/QuantitySetter';
import { countKeys } from 'invOfFix/model/keyCount';
import css from './design/KeyQuantity.css?inline';
import template from './template/KeyQuantity.html?raw';

interface KeyQuantityEvents {
  /** By the inspector; what the program shows is never reported. */
  changed: [quantity: number];
}

/** A number of keys under its label: a plain figure, or one to count up and down. */
export default class KeyQuantity extends AbstractWidget<KeyQuantityEvents> {
  override templateString = template;
  override css = css;
  override widgets = { QuantitySetter };
  i_label!: HTMLElement;
  i_plain!: HTMLElement;
  m_setter!: QuantitySetter;
  #value = 0;

  protected override _initDefault(): void {
    this.value = 0;
    this.editable = false;
  }

  protected override init(): void {
    this.connect(this.m_setter, 'quantitySetter-valueChanged', (quantity) => this.#counted(quantity));
  }

  set label(label: string) {
    this.i_label.textContent = this.m_setter.i_quantity.ariaLabel = label;
    this.m_setter.m_minusButton.description = `${label} : une de moins`;
    this.m_setter.m_plusButton.description = `${label} : une de plus`;
  }

  get value(): number {
    return this.#value;
  }

  set value(quantity: number | null) {
    // The setter, the field and the figure all take what `countKeys` returns, so they start from
    // the same count.
    this.m_setter.value = this.#value = countKeys(quantity);
    this.i_plain.textContent = String(this.#value);
  }

  get editable(): boolean {
    return !this.m_setter.domNode.classList.contains('hideQuantitySetter');
  }

  set editable(editable: boolean) {
    this.m_setter.domNode.classList.toggle('hideQuantitySetter', !editable);
    this.i_plain.classList.toggle('ov-hidden', editable);
  }

  protected override readOnly(state: unknown): void {
    this.m_setter.setReadOnly(state);
  }

  #counted(quantity: number): void {
    const before = this.#value;
    // Writing the old count back also resets the setter when the quantity isn't editable.
    this.value = this.editable ? quantity : before;
    // A touch that `countKeys` brings back to the same count reports nothing.
    if (this.#value !== before) this.emit('changed', this.#value);
  }
}

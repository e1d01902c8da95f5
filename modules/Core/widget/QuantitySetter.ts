import AbstractWidget from 'read-only/AbstractWidget';
import Button from './Button';
import { selectAtTouch } from './form/input/number';
import css from './design/QuantitySetter.css?inline';
import template from './template/QuantitySetter.html?raw';

interface QuantitySetterEvents {
  /** Told once whatever changed the quantity has ended, be it a touch, a key or the program. */
  'quantitySetter-valueChanged': [quantity: number];
}

/** A whole quantity, to type or to count up and down. */
export default class QuantitySetter extends AbstractWidget<QuantitySetterEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Button };
  m_minusButton!: Button<'minusButton-click'>;
  m_plusButton!: Button<'plusButton-click'>;
  i_quantity!: HTMLInputElement;

  /** What one touch adds or takes away. */
  unity = 1;
  #reported = 0;

  protected override init(): void {
    this.connect(this.m_minusButton, 'minusButton-click', () => (this.value = this.value - this.unity));
    this.connect(this.m_plusButton, 'plusButton-click', () => (this.value = this.value + this.unity));
    this.connect(this.i_quantity, 'input', () => this.#typed());
    selectAtTouch(this, this.i_quantity);
    this.connect(this.i_quantity, 'blur', () => (this.i_quantity.value = String(this.value)));
  }

  get value(): number {
    return Number(this.i_quantity.value);
  }

  set value(quantity: number | string | null | undefined) {
    const value = Math.max(0, Number(quantity ?? 0));
    // An emptied box counts as 0 and stays empty for what is typed next.
    if (value !== this.value) this.i_quantity.value = String(value);
    this.#report();
  }

  protected override readOnly(state: unknown): void {
    this.m_minusButton.enabled = this.m_plusButton.enabled = !state;
    this.i_quantity.readOnly = Boolean(state);
  }

  #typed(): void {
    const digits = this.i_quantity.value.replace(/\D/g, '');
    if (digits !== this.i_quantity.value) this.i_quantity.value = digits;
    this.#report();
  }

  #report(): void {
    queueMicrotask(() => {
      if (this.destroyed || this.value === this.#reported) return;
      this.#reported = this.value;
      this.emit('quantitySetter-valueChanged', this.value);
    });
  }
}

import AbstractInput from './AbstractInput';
import { selectAtTouch, usePoint } from './number';
import template from './template/TextBoxInput.html?raw';

/** One line of text; an empty one reads as nothing. */
export default class TextBoxInput extends AbstractInput {
  override templateString = template;
  declare i_field: HTMLInputElement;

  get value(): string | null {
    return this.i_field.value || null;
  }

  set value(value: string | number | null) {
    this.i_field.value = String(value ?? '');
  }

  get field(): Partial<HTMLInputElement> {
    return this.i_field;
  }

  /** Attributes of the field itself: `{ type: 'password', autocomplete: 'current-password' }`. */
  set field(attributes: Partial<HTMLInputElement>) {
    Object.assign(this.i_field, attributes);
  }

  set selected(selected: boolean) {
    if (selected) selectAtTouch(this, this.i_field);
  }

  protected override edited(): void {
    if (this.i_field.inputMode === 'decimal') usePoint(this.i_field);
    super.edited();
  }
}

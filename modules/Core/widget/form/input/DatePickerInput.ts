import AbstractInput from './AbstractInput';
import { readDay, writeDay } from './day';
import inputCss from './design/AbstractInput.css?inline';
import css from './design/DatePickerInput.css?inline';
import template from './template/DatePickerInput.html?raw';

const MESSAGE = 'Veuillez saisir une date au format français svp.';

/**
 * A day, typed the French way or picked in the device's own calendar, which a touch on the icon opens. The value is
 * written "yyyy-MM-dd". A text that is no day stays in the field and keeps the form from being accepted.
 */
export default class DatePickerInput extends AbstractInput {
  override templateString = template;
  override css = [inputCss, css];
  declare i_field: HTMLInputElement;
  /** Holds real days only. */
  i_date!: HTMLInputElement;

  protected override init(): void {
    super.init();
    this.connect(this.i_date, 'change', () => {
      this.i_field.value = writeDay(this.i_date.value);
      this.edited();
    });
    this.connect(this.i_date, 'blur', () => this.review());
  }

  get value(): string | null {
    return this.i_date.value || null;
  }

  set value(value: string | null) {
    this.i_date.value = value ?? '';
    this.i_field.value = writeDay(this.i_date.value);
  }

  override setValue(value: unknown): this {
    return super.setValue(value).filter();
  }

  protected override check(): boolean {
    if (this.i_field.value === '' || this.value) return super.check();
    this.displayError(MESSAGE);
    return false;
  }

  protected override edited(): void {
    const text = this.i_field.value;
    this.i_date.value = readDay(text) ?? '';
    super.edited();
    if (/[^\d/-]/.test(text)) this.displayError(MESSAGE);
  }

  /** What was typed another way is shown as every other date. */
  protected override left(): void {
    if (this.value) this.i_field.value = writeDay(this.value);
    super.left();
  }
}

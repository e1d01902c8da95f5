import AbstractInput from './AbstractInput';
import template from './template/TextAreaInput.html?raw';

/** Several lines of text. The field grows with what is written. */
export default class TextAreaInput extends AbstractInput {
  override templateString = template;
  declare i_field: HTMLTextAreaElement;

  get value(): string {
    return this.i_field.value;
  }

  set value(value: string | number | null) {
    this.i_field.value = String(value || '');
  }

  get rows(): number {
    return this.i_field.rows;
  }

  /** How many lines it shows from the start. */
  set rows(rows: number) {
    this.i_field.rows = rows;
    this.i_field.style.setProperty('--rows', String(rows));
  }

  /** For a rule of the screen's own. */
  refreshErrorDisplay(valid: boolean, message = ''): void {
    if (valid) this.removeError();
    else this.displayError(message);
  }
}

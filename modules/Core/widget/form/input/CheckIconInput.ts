import AbstractInput from './AbstractInput';
import inputCss from './design/AbstractInput.css?inline';
import css from './design/CheckIconInput.css?inline';
import template from './template/CheckIconInput.html?raw';

/** A box to tick: 1 when it is ticked, else 0. It is always valid. */
export default class CheckIconInput extends AbstractInput {
  override templateString = template;
  override css = [inputCss, css];
  declare i_field: HTMLInputElement;

  get value(): 0 | 1 {
    return this.i_field.checked ? 1 : 0;
  }

  set value(value: unknown) {
    this.i_field.checked = Boolean(value);
  }

  override isValid(): boolean {
    return true;
  }
}

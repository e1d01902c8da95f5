import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/YesNoSelector.css?inline';
import template from './template/YesNoSelector.html?raw';

interface YesNoSelectorEvents {
  'yes-selected': [];
  'no-selected': [];
}

/** A question answered by a touch. Only touches are announced, also of the answer that stands already. */
export default class YesNoSelector extends AbstractWidget<YesNoSelectorEvents> {
  override templateString = template;
  override css = css;
  i_yes!: HTMLButtonElement;
  i_no!: HTMLButtonElement;
  #value: boolean | undefined;

  protected override init(): void {
    this.connect(this.i_yes, 'click', () => this.#answer(true));
    this.connect(this.i_no, 'click', () => this.#answer(false));
  }

  get value(): boolean | undefined {
    return this.#value;
  }

  set value(value: boolean | undefined) {
    if (typeof value === 'boolean') this.#value = value;
    const yes = this.#value === true;
    this.domNode.classList.toggle('yes-selected', yes);
    this.domNode.classList.toggle('no-selected', !yes);
    this.i_yes.setAttribute('aria-pressed', String(yes));
    this.i_no.setAttribute('aria-pressed', String(!yes));
  }

  get disable(): boolean {
    return this.i_yes.disabled;
  }

  set disable(disabled: boolean) {
    this.i_yes.disabled = this.i_no.disabled = disabled;
    this.domNode.classList.toggle('ov-disabled', disabled);
  }

  #answer(yes: boolean): void {
    this.value = yes;
    // As a field does: what is entered by touches alone is not to be lost either.
    this.domNode.dispatchEvent(new Event('input', { bubbles: true }));
    this.emit(yes ? 'yes-selected' : 'no-selected');
  }
}

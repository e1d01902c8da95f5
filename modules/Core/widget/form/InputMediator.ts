import type Input from 'core/form/Input';
import type InputModelObserver from 'core/form/InputModelObserver';
import type AbstractInput from './input/AbstractInput';
import type { InputWidgetObserver } from './input/AbstractInput';

/** Keeps an input of the model and its widget in step, both ways. */
export default class InputMediator implements InputModelObserver, InputWidgetObserver {
  readonly #model: Input;
  readonly #widget: AbstractInput;

  constructor(model: Input, widget: AbstractInput) {
    this.#model = model;
    this.#widget = widget;
    model.registerObserver(this);
    widget.registerObserver(this);
  }

  /** The model follows even when it is read-only: what a screen shows there is what the form holds. */
  notifyInputWidgetObserver(): void {
    const { value, readOnly } = this.#widget;
    if (Object.is(value, this.#model.getValue()) && readOnly === this.#model.getReadOnly()) return;
    this.#model.follow(value, readOnly);
  }

  notifyInputModelObserver(): void {
    if (this.#widget.destroyed) return;
    const value = this.#model.getValue();
    this.#widget.readOnly = this.#model.getReadOnly();
    if (!Object.is(value, this.#widget.value)) this.#widget.setValue(value);
  }
}

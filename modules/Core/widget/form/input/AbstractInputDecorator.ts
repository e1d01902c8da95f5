/*
 * Lets a wrapper stand where an input is expected, by handing calls for value, validation, errors
 * and model to the one input it holds. `setInput` has to come first: until then the private field
 * is undefined and such a call throws. Events go the other way, from the held input out through
 * the wrapper, so listeners can stay on the wrapper.
 */
import type Input from 'core/form/Input';
import AbstractInput, { type InputWidgetObserver } from './AbstractInput';

interface WithState {
  getSelectedState(): unknown;
  setSelectedState(state: unknown): void;
}

/** Something around an input that can be used in its place: every call goes to the input. */
export default abstract class AbstractInputDecorator extends AbstractInput {
  #input!: AbstractInput;

  /**
   * Leaves out the base set-up, since no input is there yet when the decorator is made; the wiring
   * waits for `setInput`.
   */
  protected override init(): void {}

  /** Takes the input in. Its events are announced again, with the input behind their arguments. */
  setInput(input: AbstractInput): this {
    this.#input = input;
    // The rest parameter passes on whatever arrives: a `NumberTextBoxInput` gives its number with
    // "change", a `SelectInput` adds nothing of its own.
    this.connect(input, 'focus', (...values) => this.emit('focus', ...values));
    this.connect(input, 'change', (...values) => this.emit('change', ...values));
    return this;
  }

  override getInput(): AbstractInput {
    return this.#input;
  }

  get value(): unknown {
    return this.#input.value;
  }

  set value(value: unknown) {
    this.#input.value = value;
  }

  override get readOnly(): boolean {
    return this.#input.readOnly;
  }

  override set readOnly(readOnly: boolean) {
    this.#input.readOnly = readOnly;
  }

  override registerObserver(observer: InputWidgetObserver): this {
    this.#input.registerObserver(observer);
    // Returns the decorator, not the held input, so a chain of calls goes on from the outside.
    return this;
  }

  override setValue(value: unknown): this {
    // Goes through the input's own method rather than `value`, so that overrides count: a
    // `DatePickerInput` also filters after writing.
    this.#input.setValue(value);
    return this;
  }

  override wasEdited(): boolean {
    return this.#input.wasEdited();
  }

  override setReadOnly(readOnly: boolean): this {
    this.#input.setReadOnly(readOnly);
    return this;
  }

  override getModel(): Input | undefined {
    return this.#input.getModel();
  }

  override setModel(model: Input): this {
    this.#input.setModel(model);
    return this;
  }

  override setOptions(options: Readonly<Record<string, unknown>>): this {
    this.#input.setOptions(options);
    return this;
  }

  override setValidatorFunction(validate: (this: AbstractInput) => boolean): this {
    this.#input.setValidatorFunction(validate);
    return this;
  }

  override setFilterFunction(filter: (this: AbstractInput) => void): this {
    this.#input.setFilterFunction(filter);
    return this;
  }

  override isValid(): boolean {
    return this.#input.isValid();
  }

  override filter(): this {
    this.#input.filter();
    return this;
  }

  override displayError(message: string): void {
    this.#input.displayError(message);
  }

  override removeError(): void {
    this.#input.removeError();
  }

  override clear(): void {
    this.#input.clear();
  }

  override getData(): void {
    this.#input.getData();
  }

  /** Only for an input that remembers which state was chosen. */
  getSelectedState(): unknown {
    // The cast convinces the compiler only; an input without this method throws a TypeError here.
    return (this.#input as AbstractInput & WithState).getSelectedState();
  }

  setSelectedState(state: unknown): void {
    (this.#input as AbstractInput & WithState).setSelectedState(state);
  }
}

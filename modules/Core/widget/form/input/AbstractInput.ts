import type Field from 'core/form/Field';
import type Input from 'core/form/Input';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { listen } from 'platform/toolkit/Connected';
import css from './design/AbstractInput.css?inline';

export interface InputEvents {
  focus: unknown[];
  blur: unknown[];
  /** The inspector chose or typed something. */
  change: unknown[];
}

/** Hears of every change of an input's value or read-only flag on the page. */
export interface InputWidgetObserver {
  notifyInputWidgetObserver(input: AbstractInput): void;
}

/** Fields that have no read-only state of their own: the page locks them by disabling them. */
const DISABLED_WHEN_READ_ONLY = 'select, [type="checkbox"], [type="date"]';

const counters = new Map<string, number>();

/**
 * The base of the inputs of a form: a value and a read-only flag that observers follow, the rules and filters of its
 * model, and the message under the field. A derived class has the accessor `value`, and in its template the field that
 * takes the focus (`i_field`).
 */
export default abstract class AbstractInput<E extends InputEvents = InputEvents>
  extends AbstractWidget<E>
  implements Field
{
  override css: string | readonly string[] = css;
  i_field!: HTMLElement;
  readonly #observers: InputWidgetObserver[] = [];
  #model: Input | undefined;
  #validate: (() => boolean) | undefined;
  #filter: (() => void) | undefined;
  #message: HTMLElement | undefined;
  #size = '';
  #edited = false;

  protected override init(): void {
    this.i_field.id ||= nextId(this.domNode.classList[0] ?? '');
    this.connect(this.i_field, 'input', () => this.edited());
    this.connect(this.i_field, 'focus', () => {
      this.#edited = false;
      this.focused();
    });
    this.connect(this.i_field, 'blur', () => this.left());
    // The page locks its own fields; a list or a choice among pictures is locked here, and still scrolls.
    this.own(listen(this.i_field, 'click', (event) => this.#guard(event), { capture: true }));
  }

  abstract get value(): unknown;
  abstract set value(value: unknown);

  get readOnly(): boolean {
    return this.domNode.classList.contains('readOnly');
  }

  set readOnly(readOnly: boolean) {
    this.domNode.classList.toggle('readOnly', readOnly);
    if (readOnly && this.#message) this.removeError();
    for (const field of this.domNode.querySelectorAll('input, select, textarea')) {
      field.toggleAttribute(field.matches(DISABLED_WHEN_READ_ONLY) ? 'disabled' : 'readonly', readOnly);
    }
  }

  get size(): string {
    return this.#size;
  }

  /** "small", "medium", "large" or "fullWidth". */
  set size(size: string) {
    if (this.#size) this.domNode.classList.remove(this.#size);
    if (size) this.domNode.classList.add(size);
    this.#size = size;
  }

  registerObserver(observer: InputWidgetObserver): this {
    this.#observers.push(observer);
    return this;
  }

  getValue(): unknown {
    return this.value;
  }

  setValue(value: unknown): this {
    this.value = value;
    this.notify();
    return this;
  }

  wasEdited(): boolean {
    return this.#edited;
  }

  getReadOnly(): boolean {
    return this.readOnly;
  }

  setReadOnly(readOnly: boolean): this {
    this.readOnly = readOnly;
    this.notify();
    return this;
  }

  getModel(): Input | undefined {
    return this.#model;
  }

  /** The options come first: a value can only be chosen among entries that are there. */
  setModel(model: Input): this {
    this.#model = model;
    return this.setOptions(model.options()).setValue(model.getValue());
  }

  /** Options that mean nothing to this input are passed over. */
  setOptions(options: Readonly<Record<string, unknown>>): this {
    for (const [name, value] of Object.entries(options)) if (name in this) Reflect.set(this, name, value);
    return this;
  }

  setValidatorFunction(validate: (this: AbstractInput) => boolean): this {
    this.#validate = validate.bind(this);
    return this;
  }

  setFilterFunction(filter: (this: AbstractInput) => void): this {
    this.#filter = filter.bind(this);
    return this;
  }

  /** Checks the value, and shows or takes away the message. What can only be read passes: nobody could mend it. */
  isValid(): boolean {
    return this.readOnly || this.check();
  }

  filter(): this {
    this.#filter?.();
    return this;
  }

  /** The message stands under the field, and is read out with it. */
  displayError(message: string): void {
    this.#message ??= this.#addMessage();
    // Written once, it is read out once.
    if (this.#message.textContent !== message) this.#message.textContent = message;
    this.domNode.classList.add('ov-error');
    this.i_field.setAttribute('aria-invalid', 'true');
    this.i_field.setAttribute('aria-describedby', this.#message.id);
  }

  removeError(): void {
    this.#message?.remove();
    this.#message = undefined;
    this.domNode.classList.remove('ov-error');
    this.i_field.removeAttribute('aria-invalid');
    this.i_field.removeAttribute('aria-describedby');
  }

  clear(): void {
    this.setValue(null);
    this.removeError();
  }

  /** Has the model take over what the input shows. */
  getData(): void {
    this.notify();
  }

  /** The page id of the field, for its label. */
  getId(): string {
    return this.i_field.id;
  }

  /** The input itself, without what stands around it. */
  getInput(): AbstractInput {
    return this;
  }

  override uninitialize(): void {
    this.clear();
    super.uninitialize();
  }

  /** Applies the rules of the form; an input with rules of its own adds them here. */
  protected check(): boolean {
    return this.#validate?.() ?? true;
  }

  protected notify(): void {
    for (const observer of this.#observers) observer.notifyInputWidgetObserver(this);
  }

  /** For an input that takes its touches itself: the page hears of them as of what is typed. */
  protected chosen(): void {
    this.i_field.dispatchEvent(new Event('input', { bubbles: true }));
  }

  /** The inspector changed the value. A message goes as soon as its reason does. */
  protected edited(): void {
    this.#edited = true;
    this.notify();
    this.filter();
    if (this.#message) this.isValid();
  }

  protected focused(): void {
    this.emit('focus', ...([this.i_field] as never));
  }

  protected left(): void {
    this.review();
    this.emit('blur', ...([this.i_field] as never));
  }

  /**
   * Filters and checks as the focus comes or goes. Not what can only be read: a mere touch would change other inputs.
   * Nor what lost the focus by going out of sight: its popup has closed, and emptied it.
   */
  protected review(): void {
    if (!this.readOnly && this.domNode.checkVisibility()) this.filter().isValid();
  }

  #guard(event: Event): void {
    if (this.readOnly) event.stopPropagation();
  }

  #addMessage(): HTMLElement {
    const message = document.createElement('p');
    message.className = 'message ov-text-error';
    message.id = `${this.getId()}_message`;
    message.setAttribute('role', 'alert');
    this.domNode.append(message);
    return message;
  }
}

function nextId(type: string): string {
  const count = (counters.get(type) ?? 0) + 1;
  counters.set(type, count);
  return `core/widget/form/input/${type}_${count}`;
}

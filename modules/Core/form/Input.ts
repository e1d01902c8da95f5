import FilterSpecification from './FilterSpecification';
import type InputModelObserver from './InputModelObserver';
import type { InputType, InputTypes } from './InputTypes';
import NamedFormElement from './NamedFormElement';
import ValidatorSpecification from './ValidatorSpecification';

type Specification = ValidatorSpecification | FilterSpecification;

const TYPE = {
  TEXT_BOX: 'TEXT_BOX',
  SELECT: 'SELECT',
  TEXT_AREA: 'TEXT_AREA',
  DATE_PICKER: 'DATE_PICKER',
  NUMBER_TEXT_BOX: 'NUMBER_TEXT_BOX',
  IF: { GENERAL_STATE: 'IF.GENERAL_STATE' },
  LIST: 'LIST',
  HIDDEN: 'HIDDEN',
  SEQUENCE: 'SEQUENCE',
  CHECK_ICON_INPUT: 'CHECK_ICON_INPUT',
} as const;

/**
 * One input of a form model: what it is called, how it is filled in, and which rules it obeys.
 *
 *     new Input('givenQuantity', Input.TYPE.NUMBER_TEXT_BOX, 'Nombre de clés remises : ', [required], { size: 'small' })
 */
export default class Input<T extends InputType = InputType> extends NamedFormElement {
  static readonly TYPE = TYPE;

  #type: T;
  #label: string | null;
  #specifications: readonly Specification[];
  #options: Record<string, unknown>;
  readonly #observers: InputModelObserver[] = [];
  #value: unknown = null;
  #readOnly = false;
  #following = false;

  constructor(
    name: string,
    type: T,
    label?: string | null,
    specifications: readonly Specification[] = [],
    options?: InputTypes[T],
  ) {
    super(name);
    this.#type = type;
    this.#label = label || null;
    this.#specifications = specifications;
    this.#options = { ...options };
  }

  getType(): T {
    return this.#type;
  }

  /** As all that says how the input is shown, it reaches the widget when that is made, not later. */
  setType(type: T): this {
    this.#type = type;
    return this;
  }

  /** Nothing when the input has no label. */
  getLabel(): string | null {
    return this.#label;
  }

  setLabel(label: string | null): this {
    this.#label = label || null;
    return this;
  }

  specifications(): readonly Specification[] {
    return this.#specifications;
  }

  setSpecifications(specifications: readonly Specification[] = []): this {
    this.#specifications = specifications;
    return this;
  }

  validatorSpecifications(): ValidatorSpecification[] {
    return this.#specifications.filter((each) => each instanceof ValidatorSpecification);
  }

  filterSpecifications(): FilterSpecification[] {
    return this.#specifications.filter((each) => each instanceof FilterSpecification);
  }

  options(): Readonly<Record<string, unknown>> {
    return this.#options;
  }

  set(option: string, value: unknown): this {
    this.#options[option] = value;
    return this;
  }

  setOptions(options?: InputTypes[T]): this {
    this.#options = { ...options };
    return this;
  }

  registerObserver(observer: InputModelObserver): this {
    this.#observers.push(observer);
    return this;
  }

  getValue(): unknown {
    return this.#value;
  }

  /** Refused while the input is read-only. */
  setValue(value: unknown): this {
    // The value itself is the tenant's business, not the console's.
    if (this.#readOnly) console.warn(`Trying to change a readonly input [${this.getName()}]`);
    else this.#hold(value, false);
    return this;
  }

  clear(): this {
    return this.setValue(null);
  }

  getReadOnly(): boolean {
    return this.#readOnly;
  }

  setReadOnly(readOnly: boolean): this {
    this.#hold(this.#value, readOnly);
    return this;
  }

  /**
   * Takes over what a widget of the input shows, read-only or not. Other widgets of the same input follow without an
   * answer: two that can't hold the same value would contradict each other for ever.
   */
  follow(value: unknown, readOnly: boolean): void {
    if (this.#following) return;
    this.#following = true;
    try {
      this.#hold(value, readOnly);
    } finally {
      this.#following = false;
    }
  }

  #hold(value: unknown, readOnly: boolean): void {
    this.#value = value;
    this.#readOnly = readOnly;
    for (const observer of this.#observers) observer.notifyInputModelObserver(this);
  }
}

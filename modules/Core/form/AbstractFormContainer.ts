import Input from './Input';
import NamedFormElement from './NamedFormElement';

export type Direction = 'vertical' | 'horizontal';

/** The values of a form by input name, when nothing more is known of them. */
export type Values = Record<string, unknown>;

export interface DisplayBar {
  readonly label: string;
  /** Whether the block starts unfolded. */
  readonly initDisplay: boolean;
}

export interface ContainerOptions {
  /** False puts the labels above their fields, however wide the form is. */
  readonly floatingLabel?: boolean;
  /** Folds a block behind a question answered by yes or no. */
  readonly displayBar?: DisplayBar;
}

/** An element that holds others. Inputs are found by name at any depth, and their values make one flat record. */
export default abstract class AbstractFormContainer<V extends object = Values> extends NamedFormElement {
  readonly #elements: NamedFormElement[] = [];
  #options: ContainerOptions;
  #direction: Direction;
  #label = '';
  #readOnly: boolean | null = null;

  constructor(name = '', direction: Direction = 'vertical', options: ContainerOptions = {}) {
    super(name);
    this.#direction = direction;
    this.#options = options;
  }

  getDirection(): Direction {
    return this.#direction;
  }

  setDirection(direction: Direction): this {
    this.#direction = direction;
    return this;
  }

  /** For whoever lists the parts of a form; the page shows none. */
  getLabel(): string {
    return this.#label;
  }

  setLabel(label: string): this {
    this.#label = label;
    return this;
  }

  getOptions(): ContainerOptions {
    return this.#options;
  }

  /** They reach the widget when it is made, not later. */
  setOptions(options: ContainerOptions = {}): this {
    this.#options = options;
    return this;
  }

  /** Adds elements, given one by one or as one list. */
  add(...elements: (NamedFormElement | readonly NamedFormElement[])[]): this {
    this.#elements.push(...elements.flat());
    return this;
  }

  getElements(): readonly NamedFormElement[] {
    return this.#elements;
  }

  /** The direct children by name. */
  getElementHashMap(): ReadonlyMap<string, NamedFormElement> {
    return new Map(this.#elements.map((element) => [element.getName(), element]));
  }

  /** An element of that name at any depth; a direct child comes first. */
  get(name: string): NamedFormElement | null {
    const child = this.#elements.findLast((element) => element.getName() === name);
    if (child) return child;
    for (const element of this.#elements) {
      const found = element instanceof AbstractFormContainer ? element.get(name) : null;
      if (found) return found;
    }
    return null;
  }

  /** Sets an option of every input of that name. Options reach a widget when it is made, not later. */
  set(name: keyof V & string, option: string, value: unknown): this {
    for (const input of this.#inputs(name)) input.set(option, value);
    return this;
  }

  setValue<N extends keyof V & string>(name: N, value: V[N] | null): this {
    for (const input of this.#inputs(name)) input.setValue(value);
    return this;
  }

  getValues(): V {
    return Object.fromEntries(this.#inputs().map((input) => [input.getName(), input.getValue()])) as V;
  }

  /** Nothing before the first `setReadOnly`. */
  getReadOnly(): boolean | null {
    return this.#readOnly;
  }

  setReadOnly(readOnly: boolean): this {
    this.#readOnly = readOnly;
    for (const element of this.#elements) {
      if (element instanceof AbstractFormContainer || element instanceof Input) element.setReadOnly(readOnly);
    }
    return this;
  }

  clear(): this {
    for (const input of this.#inputs()) input.clear();
    return this;
  }

  /** The inputs of the whole subtree in their order, or those of one name. */
  #inputs(name?: string): Input[] {
    return this.#elements.flatMap((element): Input[] => {
      if (element instanceof AbstractFormContainer) return element.#inputs(name);
      return element instanceof Input && (name === undefined || element.getName() === name) ? [element] : [];
    });
  }
}

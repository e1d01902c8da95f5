import type { default as ContainerModel, ContainerOptions, Direction } from 'core/form/AbstractFormContainer';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Events } from 'platform/toolkit/Evented';
import type { WidgetClass } from 'platform/toolkit/Widget';
import css from './design/AbstractFormContainer.css?inline';
import AbstractInput from './input/AbstractInput';
import HiddenInput from './input/HiddenInput';
import Label from './Label';

export type FormElement = AbstractFormContainer | AbstractInput | Label;

/** The base of the form, its blocks and its tabs. Inputs are found by name at any depth. */
export default abstract class AbstractFormContainer<E extends Events = object> extends AbstractWidget<E> {
  override css: string | readonly string[] = css;
  readonly #elements: FormElement[] = [];
  #model: ContainerModel | undefined;
  #direction: Direction = 'vertical';

  getModel(): ContainerModel | undefined {
    return this.#model;
  }

  setModel(model: ContainerModel): this {
    this.#model = model;
    this.domNode.setAttribute('name', model.getName());
    return this.setDirection(model.getDirection()).setOptions(model.getOptions());
  }

  getDirection(): Direction {
    return this.#direction;
  }

  setDirection(direction: Direction): this {
    this.domNode.classList.remove(this.#direction);
    this.domNode.classList.add(direction);
    this.#direction = direction;
    return this;
  }

  setOptions(options: ContainerOptions): this {
    return this.apply({ ...options });
  }

  get floatingLabel(): boolean {
    return !this.domNode.classList.contains('no-float-label');
  }

  /** False puts the labels above their fields, however wide the form is. */
  set floatingLabel(floating: boolean) {
    this.domNode.classList.toggle('no-float-label', !floating);
  }

  /** A length such as "25%", in the place of the share that a column gets by itself. */
  setWidth(width: string): void {
    const { style } = this.domNode;
    style.minWidth = style.maxWidth = width;
  }

  add(child: FormElement): void {
    this.#elements.push(child);
    this.show(child);
  }

  /** The element of that name at any depth; a direct child comes first. An input with a label comes in its label. */
  get(name: string): FormElement | null {
    const child = this.#elements.findLast((element) => element.getModel()?.getName() === name);
    if (child) return child;
    for (const element of this.#elements) {
      const found = element instanceof AbstractFormContainer ? element.get(name) : null;
      if (found) return found;
    }
    return null;
  }

  /**
   * The block or the input itself of that name, known by its class: `form.find('quantity', NumberTextBoxInput)`.
   */
  find<F extends FormElement>(name: string, type: WidgetClass<F>): F {
    const element = this.get(name);
    const found = element instanceof AbstractInput ? element.getInput() : element;
    if (found instanceof (type as unknown as new () => F)) return found;
    throw new TypeError(`The form has no such element "${name}"`);
  }

  /** Sets every input of that name. */
  setValue(name: string, value: unknown): void {
    for (const element of this.#parts()) {
      if (element instanceof AbstractFormContainer) element.setValue(name, value);
      else if (element.getModel()?.getName() === name) element.setValue(value);
    }
  }

  /** Locks or frees every input below. */
  set readOnly(readOnly: boolean) {
    for (const element of this.#parts()) element.readOnly = readOnly;
  }

  /** Checks everything, so that each mistake is marked; the first one ends up in sight. */
  isValid(): boolean {
    let valid = true;
    for (const element of this.#parts().toReversed()) {
      // Nobody could mend what is hidden.
      if (element instanceof HiddenInput || element.isValid()) continue;
      valid = false;
      if (element instanceof AbstractInput) element.domNode.scrollIntoView({ block: 'nearest' });
    }
    return valid;
  }

  removeError(): void {
    for (const element of this.#parts()) element.removeError();
  }

  clear(): void {
    for (const element of this.#parts()) element.clear();
  }

  /** Has the model take over what every input shows. */
  getData(): void {
    for (const element of this.#parts()) element.getData();
  }

  protected show(child: FormElement): void {
    this.place(child);
  }

  #parts(): (AbstractFormContainer | AbstractInput)[] {
    return this.#elements.filter(
      (element): element is Exclude<FormElement, Label> => !(element instanceof Label),
    );
  }
}

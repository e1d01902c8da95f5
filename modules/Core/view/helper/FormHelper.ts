/*
 * Turns a form model into widgets in two passes. The first walks the model from the root down,
 * makes a widget for each element and records the inputs by name; the second gives the recorded
 * inputs their validation and filter functions, looking up dependent fields in that record. The
 * record belongs to a single call, so two renderings never share inputs. An error in either pass
 * is logged, destroys the containers and inputs made so far and turns the result into null.
 */
import FilterGenerator from 'core/filter/FilterGenerator';
import ContainerModel from 'core/form/AbstractFormContainer';
import BlockModel from 'core/form/Block';
import FormModel from 'core/form/Form';
import InputModel from 'core/form/Input';
import LabelModel from 'core/form/Label';
import type NamedFormElement from 'core/form/NamedFormElement';
import TabModel from 'core/form/Tab';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import type AbstractFormContainer from 'core/widget/form/AbstractFormContainer';
import type { FormElement } from 'core/widget/form/AbstractFormContainer';
import Block from 'core/widget/form/Block';
import Form from 'core/widget/form/Form';
import inputClasses, { type InputClass } from 'core/widget/form/Input';
import type AbstractInput from 'core/widget/form/input/AbstractInput';
import LabelDecorator from 'core/widget/form/input/LabelDecorator';
import InputMediator from 'core/widget/form/InputMediator';
import Label from 'core/widget/form/Label';
import Tab from 'core/widget/form/Tab';
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import getInObject from 'orvane/tool/getInObject';
import type Widget from 'platform/toolkit/Widget';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    form: HelperFunction<FormHelper>;
  }
}

/** What is met while one model is rendered. */
interface Rendering {
  /**
   * Set when a form model is met. A block or tab rendered on its own leaves it undefined, and its
   * inputs then get neither rules nor filters.
   */
  validators?: ValidatorGenerator | undefined;
  /** The inputs by name, as their containers hold them. */
  readonly inputs: Map<string, AbstractInput>;
  /**
   * Containers and inputs in the order they were made, kept only so that an error can destroy
   * them.
   */
  readonly widgets: Widget[];
}

/** Makes the widgets of a form model, with its rules and filters at work; nothing when the model is faulty. */
export default class FormHelper extends AbstractHelper {
  readonly #filters = new FilterGenerator();

  override process(model: FormModel): Form | null;
  override process(model: NamedFormElement): FormElement | null;
  override process(model: NamedFormElement): FormElement | null {
    const rendering: Rendering = { inputs: new Map(), widgets: [] };
    try {
      const root = this.#create(model, rendering);
      // A rule may name an input that stands further down, so they are all there first.
      for (const input of rendering.inputs.values()) this.#wire(input, rendering);
      return root;
    } catch (error) {
      for (const widget of rendering.widgets) widget.destroy();
      console.error('form helper process ended with errors', error);
      return null;
    }
  }

  #create(model: NamedFormElement, rendering: Rendering): FormElement {
    if (model instanceof FormModel) {
      rendering.validators = model.getValidatorGenerator();
      return this.#fill(Form.create(), model, rendering);
    }
    if (model instanceof BlockModel) return this.#fill(Block.create(), model, rendering);
    if (model instanceof TabModel) return this.#fill(Tab.create(), model, rendering);
    if (model instanceof LabelModel) return Label.create().setModel(model);
    if (model instanceof InputModel) return this.#createInput(model, rendering);
    // Caught in `process`, so one unknown element gives up the whole rendering, not just its own
    // place.
    throw new TypeError(`Nothing shows the element ${model.getName()}`);
  }

  #fill(container: AbstractFormContainer, model: ContainerModel, rendering: Rendering): FormElement {
    // Noted before the children are made, so that a child that throws does not leave its container
    // behind.
    rendering.widgets.push(container);
    container.setModel(model);
    for (const child of model.getElements()) container.add(this.#create(child, rendering));
    return container;
  }

  #createInput(model: InputModel, { inputs, widgets }: Rendering): AbstractInput {
    const name = model.getName();
    // The map is flat: a name must be unique in the whole rendering, even across different blocks
    // and tabs.
    if (inputs.has(name)) throw new Error(`Input ${name} is already defined in form`);
    // Puts "TYPE." before the last part of the dotted name: "a.b" becomes "a.TYPE.b", and a plain
    // "b" becomes "TYPE.b".
    const path = model.getType().replace(/[^.]+$/, 'TYPE.$&');
    const type = getInObject(inputClasses, path) as InputClass | undefined;
    if (!type) throw new TypeError(`invalid input type provided: ${model.getType()}`);
    const input = type.create();
    widgets.push(input);
    new InputMediator(model, input);
    input.setModel(model);
    // Only a null label leaves the input bare; an empty one still gets a decorator. The decorator
    // then takes the input's place in the map, so wiring and dependent rules go through it.
    const shown = model.getLabel() === null ? input : LabelDecorator.create().setInput(input);
    inputs.set(name, shown);
    return shown;
  }

  #wire(input: AbstractInput, { validators, inputs }: Rendering): void {
    const model = input.getModel();
    if (!model || !validators) return;
    for (const specification of model.specifications()) {
      // The widgets are written into the model's own specification, so rendering the same model
      // again replaces them. A name that matches no input gives undefined, which the two comparing
      // validators let pass.
      specification.arguments = specification.dependentFields.map((name) => inputs.get(name));
    }
    input.setValidatorFunction(validators.process(model.validatorSpecifications()));
    input.setFilterFunction(this.#filters.process(model.filterSpecifications()));
  }
}

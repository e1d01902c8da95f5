import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import AbstractFormContainer, { type Values } from './AbstractFormContainer';

/**
 * The root of a form model. It holds the values; the view helper `form` makes the widgets that show it.
 *
 *     class VisitKeyForm extends Form<{ givenQuantity: number; comments: string }> {
 *       constructor(generator: ValidatorGenerator) {
 *         super('VisitKeyForm');
 *         this.setValidatorGenerator(generator).add(
 *           new Input('givenQuantity', Input.TYPE.NUMBER_TEXT_BOX, 'Nombre de clés remises : '),
 *           …
 */
export default class Form<V extends object = Values> extends AbstractFormContainer<V> {
  #validatorGenerator: ValidatorGenerator | undefined;

  getValidatorGenerator(): ValidatorGenerator | undefined {
    return this.#validatorGenerator;
  }

  setValidatorGenerator(generator: ValidatorGenerator): this {
    this.#validatorGenerator = generator;
    return this;
  }
}

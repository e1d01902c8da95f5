import type ValidatorSpecification from 'core/form/ValidatorSpecification';
import type AbstractInput from 'core/widget/form/input/AbstractInput';
import type Validator from './Validator';

/** The names under which forms ask for a rule. */
export type ValidatorName =
  | 'DateCompareValidator'
  | 'NumericCompareValidator'
  | 'IsNumberValidator'
  | 'TextLengthValidator'
  | 'EmailValidator'
  | 'RequiredValidator'
  | 'NumberValidator'
  | 'RegExpValidator';

/** Makes one function of all the rules of an input. */
export default class ValidatorGenerator {
  readonly #validators: Partial<Record<ValidatorName, Validator>>;

  constructor(validators: Partial<Record<ValidatorName, Validator>> = {}) {
    this.#validators = validators;
  }

  /** The rules run in order; the first that fails shows its message. When all pass, the input's message goes. */
  process(specifications: readonly ValidatorSpecification[]): (this: AbstractInput) => boolean {
    const passes = this.#passes.bind(this);
    return function () {
      const failed = specifications.find((specification) => !passes(this, specification));
      if (failed) this.displayError(failed.message);
      else this.removeError();
      return !failed;
    };
  }

  #passes(input: AbstractInput, { validator, arguments: inputs, params }: ValidatorSpecification): unknown {
    const validate = typeof validator === 'function' ? validator : this.#validators[validator]?.validate;
    return validate?.(input, [...inputs, ...params]);
  }
}

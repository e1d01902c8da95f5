import type Field from 'core/form/Field';
import type ValidatorSpecification from 'core/form/ValidatorSpecification';
import type Validator from './Validator';
import type { ValidatorName } from './Validator';

/** Makes one function of all the rules of an input. */
export default class ValidatorGenerator {
  readonly #validators: Partial<Record<ValidatorName, Validator>>;

  constructor(validators: Partial<Record<ValidatorName, Validator>> = {}) {
    this.#validators = validators;
  }

  /** The rules run in order; the first that fails shows its message. When all pass, the input's message goes. */
  process(specifications: readonly ValidatorSpecification[]): (this: Field) => boolean {
    const passes = this.#passes.bind(this);
    return function () {
      const failed = specifications.find((specification) => !passes(this, specification));
      if (failed) this.displayError(failed.message);
      else this.removeError();
      return !failed;
    };
  }

  #passes(input: Field, { validator, arguments: inputs, params }: ValidatorSpecification): unknown {
    const validate = typeof validator === 'function' ? validator : this.#validators[validator]?.validate;
    return validate?.(input, [...inputs, ...params]);
  }
}

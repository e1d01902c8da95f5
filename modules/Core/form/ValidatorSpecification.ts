import type { ValidationFunction, ValidatorName } from 'core/validator/Validator';
import type Field from './Field';

/**
 * One rule of an input, with the message shown when it fails. The rule receives the widgets of the dependent fields,
 * then the parameters:
 *
 *     new ValidatorSpecification('TextLengthValidator', 'Attention, votre commentaire est trop long.', [200])
 */
export default class ValidatorSpecification {
  validator: ValidatorName | ValidationFunction;
  message: string;
  params: readonly unknown[];
  dependentFields: readonly string[];
  /** The widgets of the dependent fields, once they are there; nothing in the place of an unknown one. */
  arguments: readonly (Field | undefined)[] = [];

  constructor(
    validator: ValidatorName | ValidationFunction,
    message = '',
    params: readonly unknown[] = [],
    dependentFields: readonly string[] = [],
  ) {
    this.validator = validator;
    this.message = message;
    this.params = params;
    this.dependentFields = dependentFields;
  }
}

import type Field from 'core/form/Field';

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

/** Tells whether the input's value passes. The widgets of the dependent fields come first among the parameters. */
export type ValidationFunction = (input: Field, parameters: readonly unknown[]) => unknown;

export default interface Validator {
  validate: ValidationFunction;
}

import type AbstractInput from 'core/widget/form/input/AbstractInput';

/** Tells whether the input's value passes. The widgets of the dependent fields come first among the parameters. */
export type ValidationFunction = (input: AbstractInput, parameters: readonly unknown[]) => unknown;

export default interface Validator {
  validate: ValidationFunction;
}

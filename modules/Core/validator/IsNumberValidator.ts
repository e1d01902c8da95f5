import type Validator from './Validator';

/** Passes what reads as a number, and an empty value. */
export default class IsNumberValidator implements Validator {
  validate: Validator['validate'] = (input) => !Number.isNaN(Number(input.getValue()));
}

import type Validator from './Validator';

/** Refuses a text longer than the number given as parameter. */
export default class TextLengthValidator implements Validator {
  validate: Validator['validate'] = (input, [maximum]) => {
    const value = input.getValue();
    return typeof value !== 'string' || typeof maximum !== 'number' || value.length <= maximum;
  };
}

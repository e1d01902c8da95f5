import type Validator from './Validator';

/** Asks for a match of the pattern given as parameter, anywhere in the value; an empty value is the empty text. */
export default class RegExpValidator implements Validator {
  validate: Validator['validate'] = (input, [pattern]) => {
    if (typeof pattern !== 'string' && !(pattern instanceof RegExp)) return true;
    const value = input.getValue();
    const text = typeof value === 'string' || typeof value === 'number' ? String(value || '') : '';
    return text.search(pattern) >= 0;
  };
}

import { isRecord } from 'orvane/Config';
import type Validator from './Validator';

/**
 * Asks for a number within bounds, which are themselves refused. The parameter is a record: the characters of its
 * `operator` are read against `min`, then `max`; "[" asks for more than the bound, "]" for less.
 */
export default class NumberValidator implements Validator {
  validate: Validator['validate'] = (input, [interval]) => {
    const { operator, min, max } = isRecord(interval) ? interval : {};
    if (typeof operator !== 'string' || operator === '') return false;
    const value = Number(input.getValue());
    return [...operator].every((sign, index) => {
      const bound = Number([min, max][index]);
      return sign === '[' ? value > bound : sign === ']' ? value < bound : true;
    });
  };
}

import { isField } from 'core/form/Field';
import { compare } from './compare';
import type Validator from './Validator';

/** Compares the input's number with that of another input: (other input, operator). A missing number passes. */
export default class NumericCompareValidator implements Validator {
  validate: Validator['validate'] = (input, [other, operator]) => {
    if (!isField(other)) return true;
    const [value, otherValue] = [input.getValue(), other.getValue()];
    if ([value, otherValue].some((each) => !each && each !== 0)) return true;
    return compare(Number(value), Number(otherValue), operator);
  };
}

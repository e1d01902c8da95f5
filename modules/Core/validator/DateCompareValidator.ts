import { isField } from 'core/form/Field';
import { parseDay } from 'platform/toolkit/date';
import { compare } from './compare';
import type Validator from './Validator';

/** Compares the input's day with that of another input: (other input, operator). A missing day passes. */
export default class DateCompareValidator implements Validator {
  validate: Validator['validate'] = (input, [other, operator]) => {
    if (!isField(other)) return true;
    const days = [input.getValue(), other.getValue()];
    if (days.some((day) => !day || day === '0000-00-00')) return true;
    const [day = NaN, otherDay = NaN] = days.map((each) => parseDay(String(each))?.getTime());
    return compare(day, otherDay, operator);
  };
}

import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'core/phone-number': HelperFunction<PhoneNumberHelper>;
  }
}

/** Parts the ten digits of a French telephone number in pairs: "01.23.45.67.89". Anything else stays as it is. */
export default class PhoneNumberHelper extends AbstractHelper {
  override process<T>(value: T, separator?: string): T | string {
    if (typeof value !== 'string') return value;
    const digits = value.replace(/\D/g, '');
    return digits.length === 10 ? digits.replace(/\d\d(?=\d)/g, (pair) => pair + (separator || '.')) : value;
  }
}

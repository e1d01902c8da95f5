/*
 * Registers eight validators and the generator that receives them all. Each module is imported
 * inside a function, so it loads when that function is called and not with this list. The
 * generator names the validators as its dependencies, and its factory gets them in that order and
 * hands them on under the names of their classes.
 */
import { service, type ServiceEntry } from 'orvane/manager/config/ServiceConfig';
import type Validator from 'core/validator/Validator';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';

declare module 'orvane/manager/ServiceManager' {
  // These keys must match the names registered below; they give each service its type.
  interface Services {
    'dateCompare-validator': Validator;
    'numericCompare-validator': Validator;
    'isNumber-validator': Validator;
    'textLength-validator': Validator;
    'email-validator': Validator;
    'core/required-validator': Validator;
    'core/number-validator': Validator;
    'core/regExp-validator': Validator;
    'validator-generator': ValidatorGenerator;
  }
}

/** The rules that forms ask for by name, and the generator that screens hand to their forms. */
export default [
  service('dateCompare-validator', () => import('core/validator/DateCompareValidator')),
  service('numericCompare-validator', () => import('core/validator/NumericCompareValidator')),
  service('isNumber-validator', () => import('core/validator/IsNumberValidator')),
  service('textLength-validator', () => import('core/validator/TextLengthValidator')),
  service('email-validator', () => import('core/validator/EmailValidator')),
  service('core/required-validator', () => import('core/validator/RequiredValidator')),
  service('core/number-validator', () => import('core/validator/NumberValidator')),
  service('core/regExp-validator', () => import('core/validator/RegExpValidator')),
  service('validator-generator', () => import('core/validator/ValidatorGenerator'), {
    dependencies: [
      'dateCompare-validator',
      'numericCompare-validator',
      'isNumber-validator',
      'textLength-validator',
      'email-validator',
      'core/required-validator',
      'core/number-validator',
      'core/regExp-validator',
    ],
    // The parameters follow the order of the dependencies: the fourth, 'textLength-validator',
    // arrives as textLength. All eight have the same type, so the compiler would not notice two of
    // them swapped; a new validator goes at the same rank in both.
    factory: (Generator, dates, numbers, isNumber, textLength, email, required, number, regExp) =>
      new Generator({
        DateCompareValidator: dates,
        NumericCompareValidator: numbers,
        IsNumberValidator: isNumber,
        TextLengthValidator: textLength,
        EmailValidator: email,
        RequiredValidator: required,
        NumberValidator: number,
        RegExpValidator: regExp,
      }),
  }),
] satisfies ServiceEntry[];

/*
 * Runs the validation rules through the generator that the form services configure, not through
 * the classes directly. Each table row gives a rule name and its parameters, from which one
 * validation function is made. That function is called on hidden inputs holding the row's values,
 * first those that must pass, then those that must fail.
 */
import { beforeAll, expect, test } from 'vitest';
import formServices from 'core/config/form-services.cfg';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import HiddenInput from 'core/widget/form/input/HiddenInput';
import ServiceConfig from 'orvane/manager/config/ServiceConfig';
import ServiceManager from 'orvane/manager/ServiceManager';
import type { ValidatorName } from './Validator';
import type ValidatorGenerator from './ValidatorGenerator';

let generator: ValidatorGenerator;

beforeAll(async () => {
  const config = new ServiceConfig();
  config.setConfig(formServices);
  // The names in the table must be registered in this configuration: a name without a validator
  // yields undefined, which counts as a failure even for values that should pass.
  generator = await new ServiceManager(config).get('validator-generator');
});

const holding = (value: unknown) => HiddenInput.create({ value });
/**
 * Means more than 0 and less than 100. Null is converted to 0 and so fails on the lower bound, and
 * NaN fails each comparison.
 */
const percent = { operator: '[]', min: 0, max: 100 };

test.each<[ValidatorName, parameters: unknown[], passing: unknown[], failing: unknown[]]>([
  ['RequiredValidator', [], [0, false, 'x'], [null, '', undefined]],
  ['RequiredValidator', [holding('update'), (input: HiddenInput) => input.value === 'insert'], [null], []],
  ['TextLengthValidator', [3], ['abc', 12345, null], ['abcd']],
  [
    'EmailValidator',
    [],
    [null, '', 'j.doe+edl@mairie-lyon.example', 'agence@192.168.0.12'],
    ['claire', 'claire@agence', 'claire@agence.fr, karim@agence.fr', '<claire@agence.fr>', 'a..b@agence.fr'],
  ],
  ['RegExpValidator', ['^[0-9]*$'], [null, '', '0123', 0], ['12a']],
  ['IsNumberValidator', [], ['12.5', ' 7 ', null, ''], ['12,5', 'sept', undefined]],
  ['NumberValidator', [percent], [0.5, 99.99], [0, 100, null, NaN]],
  ['NumberValidator', [{ ...percent, operator: '' }], [], [50]],
  [
    'DateCompareValidator',
    [holding('2015-03-07'), '<='],
    ['2015-03-07', '2014-12-31', null, '0000-00-00'],
    ['2015-03-08', '?'],
  ],
  ['DateCompareValidator', [holding('2015-03-07'), '='], ['2015-03-07'], ['2015-03-06']],
  ['DateCompareValidator', [holding('0000-00-00'), '<='], ['2015-03-08'], []],
  ['DateCompareValidator', [undefined, '<='], ['2015-03-08'], []],
  ['NumericCompareValidator', [holding('10'), '>'], [11, '9e9', null, NaN], [10, '9', 0]],
])('%s', (name, parameters, passing, failing) => {
  const validate = generator.process([new ValidatorSpecification(name, '', parameters)]);
  // The generated function reads its input from `this`, hence `call`.
  const passes = (value: unknown) => validate.call(holding(value));
  // Comparing the leftover values with an empty list makes a failed test print the values that
  // broke the rule.
  expect(passing.filter((value) => !passes(value))).toEqual([]);
  expect(failing.filter(passes)).toEqual([]);
});

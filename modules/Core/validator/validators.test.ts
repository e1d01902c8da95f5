import { expect, test } from 'vitest';
import HiddenInput from 'core/widget/form/input/HiddenInput';
import DateCompareValidator from './DateCompareValidator';
import EmailValidator from './EmailValidator';
import IsNumberValidator from './IsNumberValidator';
import NumberValidator from './NumberValidator';
import NumericCompareValidator from './NumericCompareValidator';
import RegExpValidator from './RegExpValidator';
import RequiredValidator from './RequiredValidator';
import TextLengthValidator from './TextLengthValidator';

const holding = (value: unknown) => HiddenInput.create({ value });
const rules = {
  required: new RequiredValidator(),
  'text length': new TextLengthValidator(),
  email: new EmailValidator(),
  pattern: new RegExpValidator(),
  'is a number': new IsNumberValidator(),
  interval: new NumberValidator(),
  'compared dates': new DateCompareValidator(),
  'compared numbers': new NumericCompareValidator(),
};
const percent = { operator: '[]', min: 0, max: 100 };

test.each<[keyof typeof rules, parameters: unknown[], passing: unknown[], failing: unknown[]]>([
  ['required', [], [0, false, 'x'], [null, '', undefined]],
  ['required', [holding('update'), (input: HiddenInput) => input.value === 'insert'], [null], []],
  ['text length', [3], ['abc', 12345, null], ['abcd']],
  [
    'email',
    [],
    [null, '', 'j.doe+edl@mairie-lyon.example', 'agence@192.168.0.12'],
    ['claire', 'claire@agence', 'claire@agence.fr, karim@agence.fr', '<claire@agence.fr>', 'a..b@agence.fr'],
  ],
  ['pattern', ['^[0-9]*$'], [null, '', '0123', 0], ['12a']],
  ['is a number', [], ['12.5', ' 7 ', null, ''], ['12,5', 'sept', undefined]],
  ['interval', [percent], [0.5, 99.99], [0, 100, null, NaN]],
  ['interval', [{ ...percent, operator: '' }], [], [50]],
  [
    'compared dates',
    [holding('2015-03-07'), '<='],
    ['2015-03-07', '2014-12-31', null, '0000-00-00'],
    ['2015-03-08', '?'],
  ],
  ['compared dates', [holding('2015-03-07'), '='], ['2015-03-07'], ['2015-03-06']],
  ['compared dates', [holding('0000-00-00'), '<='], ['2015-03-08'], []],
  ['compared dates', [undefined, '<='], ['2015-03-08'], []],
  ['compared numbers', [holding('10'), '>'], [11, '9e9', null, NaN], [10, '9', 0]],
])('rule: %s', (rule, parameters, passing, failing) => {
  const passes = (value: unknown) => Boolean(rules[rule].validate(holding(value), parameters));
  expect(passing.filter((value) => !passes(value))).toEqual([]);
  expect(failing.filter(passes)).toEqual([]);
});

/*
 * Runs the protected checks of `AbstractValidator` through a subclass, since they can't be called
 * from outside. `judge` returns each verdict beside the one expected, and `test.each` makes one
 * test of each triple, named by its first text.
 */
import { expect, test } from 'vitest';
import AbstractValidator from './AbstractValidator';

const day = (text: string) => new Date(text);

class Rules extends AbstractValidator {
  judge(): [what: string, accepted: boolean, expected: boolean][] {
    return [
      ['a text that is a number', this._isFloat('12.5', 0, 20), true],
      ['a text that only begins as one', this._isFloat('12 m²'), false],
      ['a number above its bound', this._isFloat(21, null, 20), false],
      ['an empty text, read as zero', this._isFloat('', 0), true],
      ['nothing', this._isFloat(undefined), false],
      ['a whole number', this._isInt('12', 12, 12), true],
      ['a fraction', this._isInt(12.5), false],
      ['a text as long as allowed', this._isString('clé', 1, 3), true],
      ['a longer one', this._isString('clés', 1, 3), false],
      ['a day between two others', this._isDate(day('2026-03-02'), '2026-03-01', day('2026-03-03')), true],
      ['an earlier day', this._isDate(day('2026-02-28'), '2026-03-01'), false],
      ['a day as text', this._isDate('2026-03-02'), false],
    ];
  }
}

// `judge` runs while the tests are being collected, so an exception in one check would stop the
// whole file, not fail a single case.
test.each(new Rules().judge())('%s', (_, accepted, expected) => {
  expect(accepted).toBe(expected);
});

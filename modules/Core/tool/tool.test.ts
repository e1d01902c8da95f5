/*
 * Checks three tools by their exact results: a converter that writes numbers and euro amounts as
 * French words, a keyword search in a label, and an address put on one line. One converter
 * instance serves all the number tables, so a call must leave nothing behind that changes the
 * next. Amounts are expected to be rounded to whole cents, and those it cannot read to throw
 * instead of giving a text.
 */
import { expect, test } from 'vitest';
import { entity, number, text } from 'orvane/db/entity';
import formatAddress from './formatAddress';
import keywordTest from './keywordTest';
import PriceNumberToLetterConverter from './PriceNumberToLetterConverter';

const converter = new PriceNumberToLetterConverter();

// The plural "s" of "cent" and "quatre-vingt" goes as soon as a smaller number or "mille" follows,
// but stays before "millions": 200 gives "deux cents", 201 "deux cent un", 200_000 "deux cent
// mille", 200_000_000 "deux cents millions".
test.each([
  [0, 'zéro'],
  [16, 'seize'],
  [21, 'vingt et un'],
  [61, 'soixante et un'],
  [71, 'soixante et onze'],
  [77, 'soixante-dix-sept'],
  [80, 'quatre-vingts'],
  [81, 'quatre-vingt-un'],
  [82, 'quatre-vingt-deux'],
  [90, 'quatre-vingt-dix'],
  [91, 'quatre-vingt-onze'],
  [100, 'cent'],
  [101, 'cent un'],
  [105, 'cent cinq'],
  [110, 'cent dix'],
  [171, 'cent soixante et onze'],
  [180, 'cent quatre-vingts'],
  [190, 'cent quatre-vingt-dix'],
  [200, 'deux cents'],
  [201, 'deux cent un'],
  [999, 'neuf cent quatre-vingt-dix-neuf'],
  [1000, 'mille'],
  ['1 000', 'mille'],
  [1001, 'mille un'],
  [1100, 'mille cent'],
  [2000, 'deux mille'],
  [21_001, 'vingt et un mille un'],
  [80_080, 'quatre-vingt mille quatre-vingts'],
  [90_000, 'quatre-vingt-dix mille'],
  [101_000, 'cent un mille'],
  [200_000, 'deux cent mille'],
  [1_001_000, 'un million mille'],
  [2_000_000, 'deux millions'],
  [200_000_000, 'deux cents millions'],
  [1_000_000_000, 'un milliard'],
])('%s is written "%s"', (value, words) => {
  expect(converter.convertNumberToString(value)).toBe(words);
});

// 0.125 is held exactly, so the tie goes up to 13 cents; 1.005 is held slightly below its written
// value and loses its half cent, while 12.345 is held slightly above and gives 35. Rounding may
// carry into the euros, as 0.999 does.
test.each([
  [0, 'zéro euro'],
  [0.5, 'zéro euro et cinquante centimes'],
  [1.01, 'un euro et un centime'],
  [2.8, 'deux euros et quatre-vingts centimes'],
  [21.21, 'vingt et un euros et vingt et un centimes'],
  [100, 'cent euros'],
  [1_000_000, "un million d'euros"],
  [1_000_100, 'un million cent euros'],
  ['12.50', 'douze euros et cinquante centimes'],
  // Rounded to the nearest cent of the number as the machine holds it.
  [0.004, 'zéro euro'],
  [0.125, 'zéro euro et treize centimes'],
  [1.005, 'un euro'],
  [12.345, 'douze euros et trente-cinq centimes'],
  [0.999, 'un euro'],
  // What a balanced statement adds up to.
  [-3.55e-15, 'zéro euro'],
  [3.55e-15, 'zéro euro'],
])('%s € reads "%s"', (amount, words) => {
  expect(converter.convertPriceToString(amount)).toBe(words);
});

// A whole negative cent is refused, unlike the tiny negative remainder above, which rounds to
// zero.
test.each([-3, -0.01, '-3', '12,5', '', ' 1', Number.NaN, Infinity, 1e21, null as never])(
  'the amount %j is refused',
  (amount) => {
    expect(() => converter.convertPriceToString(amount)).toThrow(
      new TypeError(
        `Error function 'convertPriceToString(${amount})' => Le paramètre de la fonction convertPriceToString doit etre un nombre`,
      ),
    );
  },
);

test('a keyword is found in any letter case, also one that is no valid pattern', () => {
  const label = 'Cuisine (sud)';
  // "bain|sud" matches only as a pattern, "(su" and "sud)" only as plain text, and "*" is neither
  // a valid pattern nor part of the label.
  expect(['CUI', '', null, 'bain|sud', '(su', 'sud)', '*'].map((word) => keywordTest(word, label))).toEqual([
    true,
    true,
    true,
    true,
    true,
    true,
    false,
  ]);
  expect(keywordTest('x', null)).toBe(false);
});

test('an address takes one line, without holes for what it lacks', () => {
  class Address extends entity({
    id: number,
    rue1: text,
    rue2: text,
    rue3: text,
    codePostal: text,
    ville: text,
    pays: text,
    reference: text,
  }) {}
  const address = new Address().set('ville', 'Lyon').set('rue2', '');
  // The blank before the town belongs to the expected text even when there is no street.
  expect(formatAddress(address)).toBe(' Lyon');
  address.set('rue1', '3 rue Haute').set('codePostal', '69001');
  expect([formatAddress(address), formatAddress(address, '-'), formatAddress(null)]).toEqual([
    '3 rue Haute 69001 Lyon',
    '3 rue Haute - 69001 Lyon',
    '',
  ]);
});

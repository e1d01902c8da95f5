/*
 * Checks French formatting and the reading of days, both in local time.
 */
import { expect, test } from 'vitest';
import { formatDate, parseDay } from './date';

const date = new Date(2015, 2, 5, 9, 7, 3);

test.each([
  ['EEE dd/MM/yyyy', 'jeu. 05/03/2015'],
  ['EEEE d MMMM yyyy', 'jeudi 5 mars 2015'],
  ["HH 'h' mm", '09 h 07'],
  ['yyyyMMddHHmmss', '20150305090703'],
])('the pattern %s gives %s', (pattern, text) => expect(formatDate(date, pattern)).toBe(text));

test('a day is read as local midnight, and only a real one', () => {
  expect(parseDay('2015-03-05')).toEqual(new Date(2015, 2, 5));
  expect(parseDay('2015-03-05 14:30')).toEqual(new Date(2015, 2, 5));
  // 30 February rolls over to 2 March, and 2 is not 30, so nothing comes back; the other texts
  // fail the pattern.
  expect([parseDay('2015-02-30'), parseDay('05/03/2015'), parseDay('')]).toEqual([
    undefined,
    undefined,
    undefined,
  ]);
});

/*
 * Encodes forms and reads them back with the platform's own parser, to show that nothing is lost
 * on either side of the kept room's size.
 */
import { expect, test } from 'vitest';
import encodeForm from './encodeForm';

const ASCII = String.fromCharCode(...Array(128).keys());

test.each([
  ['every sign', `${ASCII}é€\ud83d\udd11${ASCII}ÿ`],
  ['more than the room that is kept', '{"clé":"+/="}'.repeat(200_000)],
])('a server reads what was written: %s', (_, data) => {
  const bytes = encodeForm({ data, 'né&=': 0, none: null, nothing: undefined, empty: '' });
  const read = new URLSearchParams(new TextDecoder().decode(bytes));
  expect([...read].map(([name, text]) => [name, text.length])).toEqual([
    ['data', data.length],
    ['né&=', 1],
    ['empty', 0],
  ]);
  expect(read.get('data') === data).toBe(true);
  // Parsers of forms read a bare plus as a space.
  expect(bytes.includes('+'.charCodeAt(0))).toBe(false);
});

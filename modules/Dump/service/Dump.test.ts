import { expect, test } from 'vitest';
import { readDump, UnreadableDumpError } from './Dump';

test.each([
  [null],
  ['text'],
  [{}],
  [{ _header: {} }],
  [{ localStorage: { host: 1 } }],
  [{ localStorage: [], database: {} }],
  [{ database: { QN_ROOMS: {} } }],
  [{ database: { QN_ROOMS: [null] } }],
  [{ database: { QN_ROOMS: [{ ID: { toString: 'x' } }] } }],
])('%j is no dump', (value) => {
  expect(() => readDump(value)).toThrow(UnreadableDumpError);
});

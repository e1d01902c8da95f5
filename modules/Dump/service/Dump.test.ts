/*
 * Checks that readDump refuses what is no dump, from null to a malformed value in a row.
 */
import { expect, test } from 'vitest';
import { readDump, UnreadableDumpError } from './Dump';

/**
 * It does more than create its table. The last case is well formed otherwise, so only the check of
 * the catalogue can refuse it.
 */
const script = 'CREATE TABLE QN_EVIL (ID INTEGER); DROP TABLE QN_ROOMS';
const evil = { TABLESYNC: JSON.stringify({ items: [{ NOM: 'QN_EVIL', SCRIPT: script }] }) };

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
  [{ localStorage: evil, database: { QN_EVIL: [] } }],
])('%j is no dump', (value) => {
  expect(() => readDump(value)).toThrow(UnreadableDumpError);
});

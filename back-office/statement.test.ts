/*
 * Holds the reader of journal lines to its two outcomes: a known form becomes a kind, values and
 * conditions, and anything else throws UnreadableStatement. Both lists of cases share one
 * catalogue, which reading doesn't change.
 */
import { expect, test } from 'vitest';
import { readCatalogue } from './catalogue.ts';
import { UnreadableStatement, readStatement } from './statement.ts';

const catalogue = readCatalogue();

// The second case has " AND " inside a quoted value, which must not split the condition, and
// doubled quotes that become single ones. The third finds its table although the name is in small
// letters.
test.each([
  [
    'INSERT INTO QN_VISIT_KEYS (ID_KEY, REFERENCE, ID) VALUES(?, ?, ?)',
    '[1,"EDL|M|visitKeys|1|2",12]',
    { kind: 'INSERT', values: { ID_KEY: 1, REFERENCE: 'EDL|M|visitKeys|1|2', ID: 12 }, where: {} },
  ],
  [
    'UPDATE QN_VISITS SET ORDER = ?, STATUS = ? WHERE ID = "4" AND `ORDER` = "a ""b"" AND c"',
    '[null,"V"]',
    { kind: 'UPDATE', values: { ORDER: null, STATUS: 'V' }, where: { ID: '4', ORDER: 'a "b" AND c' } },
  ],
  [
    'DELETE FROM qn_visit_rooms WHERE ID = "3" AND COMMENT IS NULL',
    '[]',
    { kind: 'DELETE', values: {}, where: { ID: '3', COMMENT: null } },
  ],
])('reads %s', (text, values, expected) => {
  // A partial match, so the table that is found goes unchecked here.
  expect(readStatement(text, values, catalogue)).toMatchObject(expected);
});

// The class of the error counts too: a SyntaxError let through from JSON.parse would fail the
// test.
test.each([
  ['DROP TABLE QN_VISITS', '[]'],
  ['DELETE FROM QN_VISIT_ROOMS', '[]'],
  ['DELETE FROM QN_VISIT_ROOMS WHERE ID = "1" OR 1 = 1', '[]'],
  ['DELETE FROM QN_VISIT_ROOMS WHERE ID = "1" AND ', '[]'],
  ['DELETE FROM QN_VISIT_ROOMS WHERE ID = "1"; DELETE FROM QN_KEYS', '[]'],
  ['DELETE FROM QN_KEYS WHERE ID = "1"', '[]'],
  ['DELETE FROM OFFICE_ACCOUNTS WHERE USERNAME = "admin"', '[]'],
  ['UPDATE QN_VISIT_ROOMS SET COMMENT = (SELECT PASSWORD FROM OFFICE_ACCOUNTS) WHERE ID = "1"', '[]'],
  ['UPDATE QN_VISIT_ROOMS SET COMMENT = ?, FINISHED = 1 WHERE ID = "1"', '["a"]'],
  ['UPDATE QN_VISIT_ROOMS SET COMMENT = ?', '["a"]'],
  ['INSERT INTO QN_VISIT_ROOMS (ID, NOWHERE) VALUES(?, ?)', '[1,2]'],
  ['INSERT INTO QN_VISIT_ROOMS (ID, COMMENT) VALUES(?, ?)', '[1]'],
  ['INSERT INTO QN_VISIT_ROOMS (ID) VALUES(?)', '[{"a":1}]'],
  ['INSERT INTO QN_VISIT_ROOMS (ID) VALUES(?)', '1'],
  ['INSERT INTO QN_VISIT_ROOMS (ID) SELECT 1', '[1]'],
])('refuses %s with %s', (text, values) => {
  expect(() => readStatement(text, values, catalogue)).toThrow(UnreadableStatement);
});

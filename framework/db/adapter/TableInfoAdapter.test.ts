/*
 * Tests how the catalogue reads the server's table list and what it keeps from one instance to the
 * next. A new `TableInfoAdapter` without an argument loads the stored state, so it plays the next
 * start of the application; `localStorage` is cleared after each test to keep them apart.
 */
import { afterEach, expect, test } from 'vitest';
import TableInfoAdapter from './TableInfoAdapter';

afterEach(() => localStorage.clear());

/**
 * The name is that of a view in lower case: qnv_keys becomes QNV_KEYS, then QN_KEYS. LOCAL is only
 * in the script and REMOTE only in FIELDS, which tells `hasColumn` from `hasField`.
 */
const keys = {
  NOM: 'qnv_keys',
  KEYFIELD: 'ID',
  FIELDS: 'ID, LABEL ,REMOTE',
  HASHKEYFIELD: 'ID',
  HASHFIELD: 'ID,LABEL',
  SCRIPT: 'CREATE TABLE `QN_KEYS` (`ID` INTEGER, `LABEL` TEXT, `LOCAL` TEXT, PRIMARY KEY (ID));',
};

test('a table is known by its own name, with the columns of its script and of the journal', () => {
  const catalogue = new TableInfoAdapter();
  catalogue.set({ items: [keys] });
  expect(catalogue.getTableNames()).toEqual(['QN_KEYS']);
  const known = (column: string) => [
    catalogue.hasColumn('QN_KEYS', column),
    catalogue.hasField('QN_KEYS', column),
  ];
  expect(['ID', 'LABEL', 'LOCAL', 'REMOTE'].map(known)).toEqual([
    [true, true],
    [true, true],
    [true, false],
    [false, true],
  ]);
  expect(catalogue.hasColumn('JOURNALSYNC', 'ANY')).toBe(true);
});

test.each([
  ['FLOAT(10,2)', 2],
  ['NUMBER(12, 3)', 3],
  ['DOUBLE(8,3) NOT NULL', 3],
  ['FLOAT', 5],
  ['NUMBER(5)', 5],
  ['DOUBLE', 0],
  ['float(10,2)', undefined],
  ['FLOAT (10,2)', 5],
  ['VARCHAR(10)', undefined],
])('a column of type %s is signed with %s decimals', (type, decimals) => {
  const catalogue = new TableInfoAdapter();
  // The column stands between two others because its type may hold a comma, which must not end the
  // column.
  catalogue.set({
    items: [{ ...keys, SCRIPT: `CREATE TABLE QN_KEYS (ID INTEGER, "VALUE" ${type}, A TEXT)` }],
  });
  expect(catalogue.getSpecialFields('QN_KEYS').get('VALUE')?.decimals).toBe(decimals);
});

test('a table whose script has changed stays marked until it has been created anew', () => {
  const changed = { items: [{ ...keys, SCRIPT: keys.SCRIPT.replace('LOCAL', 'OTHER') }] };
  new TableInfoAdapter().set({ items: [keys] });
  const catalogue = new TableInfoAdapter();
  expect(catalogue.needCreateTableList('QN_KEYS')).toBe(false);
  catalogue.set(changed);
  const nextStart = new TableInfoAdapter();
  // The same list again: its script now equals the stored one, so only the stored mark can still
  // answer true.
  nextStart.set(changed);
  expect(nextStart.needCreateTableList('qn_keys')).toBe(true);
  nextStart.tableCreated('QN_KEYS');
  expect(new TableInfoAdapter().needCreateTableList('QN_KEYS')).toBe(false);
});

// The ending is cut before the prefix is replaced: QNR_FICHIERS_HASH_MOBILE_OUT becomes
// QNR_FICHIERS, then QNM_FICHIERS_HASH. Otherwise QN_VISITS_HASH would end in _HASH twice.
test.each([
  ['QN_VISITS', 'QNM_VISITS_HASH'],
  ['QN_VISITS_HASH', 'QNM_VISITS_HASH'],
  ['QNR_FICHIERS_HASH_MOBILE_OUT', 'QNM_FICHIERS_HASH'],
])('the signatures of %s travel as %s', (table, name) => {
  expect(new TableInfoAdapter().getHashTableName(table)).toBe(name);
});

test('a stored catalogue that is unreadable counts as none', () => {
  localStorage.setItem('TABLESYNC', '{"items":[{"NOM"');
  expect(new TableInfoAdapter().getTableNames()).toEqual([]);
});

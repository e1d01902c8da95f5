/*
 * Checks `SqlDataAdapter` against a real local database with one table of rooms. The tests hand it
 * deltas, upload reports or table scripts, then read the labels back in order of ID. Database and
 * adapter are shared by all tests, while `beforeEach` restores the description and the two rooms.
 */
import { afterAll, beforeAll, beforeEach, expect, test } from 'vitest';
import HashAdapter from 'orvane/db/adapter/HashAdapter';
import type { DataRecord } from 'orvane/db/record';
import { entity } from 'orvane/db/entity';
import { describe, openLocalData, type LocalData } from 'orvane/db/testing/openLocalData';
import type { Delta } from 'synchro/manager/exchange';
import SqlDataAdapter from './SqlDataAdapter';

const COLUMNS = { ID: 'INTEGER PRIMARY KEY', LABEL: 'TEXT', REFERENCE: 'TEXT' };

let data: LocalData;
let adapter: SqlDataAdapter;

beforeAll(async () => {
  data = await openLocalData({ QN_ROOMS: COLUMNS });
  adapter = new SqlDataAdapter(data.db, data.tableInfo, new HashAdapter(data.tableInfo));
});

afterAll(() => data.drop());

beforeEach(async () => {
  data.tableInfo.set({ items: [describe(['QN_ROOMS', COLUMNS])] });
  await data.db.query('DELETE FROM QN_ROOMS');
  await data.db.insertBatch('QN_ROOMS', [
    { ID: 1, LABEL: 'Cuisine', REFERENCE: 'r1' },
    { ID: 12, LABEL: 'Cave', REFERENCE: 'r12' },
  ]);
});

async function labels(): Promise<unknown[]> {
  const { rows } = await data.db.query('SELECT LABEL FROM QN_ROOMS ORDER BY ID');
  return rows.map((row) => row['LABEL']);
}

/**
 * Builds an answer in its two parts: first the keys whose rows go, then the table's name with the
 * rows that come.
 */
function delta(tablename: string, deleted: string[], items: DataRecord[]): Delta {
  const marks = deleted.map((KEYVAL) => ({ KEYVAL, HASHVAL: '-' }));
  return { items: [{ items: marks }, { tablename, items }] };
}

function withMarks(items: object | null): Delta {
  return { items: [{ items }, { tablename: 'QN_ROOMS', items: [{ ID: 13, LABEL: 'Salon' }] }] } as Delta;
}

// A row that comes replaces an existing one only if its key is marked too: with mark "1" room 1
// becomes "Salon", without it "Cuisine" stays. Names of tables and columns may come in lower case.
test.each([
  [
    'a new row, by the name of a view',
    delta('qnv_rooms', [], [{ id: 13, label: 'Salon' }]),
    ['Cuisine', 'Cave', 'Salon'],
  ],
  ['a row in the place of another', delta('QN_ROOMS', ['1'], [{ ID: 1, LABEL: 'Salon' }]), ['Salon', 'Cave']],
  ['a row twice', delta('QN_ROOMS', [], [{ ID: 1, LABEL: 'Salon' }]), ['Cuisine', 'Cave']],
  ['no key at all', delta('QN_ROOMS', [''], []), ['Cuisine', 'Cave']],
  ['a table that the device does not know', delta('QN_X', ['1'], [{ ID: 3 }]), ['Cuisine', 'Cave']],
  ['signatures', delta('QNM_ROOMS_HASH', ['1'], []), ['Cuisine', 'Cave']],
  ['no marks, written as null', withMarks(null), ['Cuisine', 'Cave', 'Salon']],
  ['no marks, written as a record', withMarks({}), ['Cuisine', 'Cave', 'Salon']],
])('integrates %s', async (_, answer, expected) => {
  await adapter.importIntegration(answer);
  expect(await labels()).toEqual(expected);
});

test('leaves alone what the inspector has changed since the journal was sent', async () => {
  const { db, tableInfo } = data;
  // Gets number 13, one above the highest. The delta below names it as deleted, and it must stay
  // all the same.
  await db.insertData('QN_ROOMS', { LABEL: 'Salon' });
  await db.updateData('QN_ROOMS', { LABEL: 'Cellier' }, { ID: 12 });
  await db.deleteData('QN_ROOMS', { ID: 1 });
  // The new column changes the table's description, so `importInit` has to bring the table in line
  // without losing the three local changes.
  tableInfo.set({ items: [describe(['QN_ROOMS', { ...COLUMNS, COLOUR: 'TEXT' }])] });
  await adapter.importInit('QN_ROOMS');
  const rows = [
    { id: 1, label: 'Cuisine' },
    { id: 12, label: 'Cave' },
    { id: 14, label: 'Entrée', colour: 'bleu' },
  ];
  // Room 1 was deleted here and must not return, 12 keeps "Cellier" and 13 stays. Only 14,
  // untouched on the device, comes in.
  await adapter.importIntegration(delta('QN_ROOMS', ['12', '13'], rows));
  expect(await labels()).toEqual(['Cellier', 'Salon', 'Entrée']);
  // `beforeEach` doesn't empty the journal, and a later test expects to find nothing in it.
  await db.query('DELETE FROM JOURNALSYNC');
});

// The last case has both parts, but its rows are a record. That is accepted for the marks, not for
// the rows.
test.each([
  null,
  {},
  { items: [] },
  { items: [{ items: [] }] },
  { items: [{ items: [] }, { tablename: 'QN_ROOMS', items: { 0: { ID: 13 } } }] },
])('refuses the delta %j', async (answer) => {
  const integration = adapter.importIntegration(answer as unknown as Delta);
  await expect(integration).rejects.toThrow('Server result format is incorrect');
});

test('leaves a reported number that another row still has to the import', async () => {
  const renumber = (value: number) => ({ params: [{ column: 'ID', value }] });
  // Rows are found by reference. Room r1 should become 12 while r12 still has that number, so it
  // stays 1; r12 moves to the free 14.
  const report = { QN_ROOMS: { r1: renumber(12), r12: renumber(14) } };
  await adapter.processJournalResult({ result: 'true', TableProviderReport: report });
  const { rows } = await data.db.query('SELECT ID, LABEL FROM QN_ROOMS ORDER BY ID');
  expect(rows).toEqual([
    { ID: 1, LABEL: 'Cuisine' },
    { ID: 14, LABEL: 'Cave' },
  ]);
});

test('writes back what the office reports, without a word in the journal', async () => {
  const value = (column: string) => ({ params: [{ column, value: 'Salon' }] });
  // Only the first entry can be applied. The others name an unknown column, reference column or
  // table, and are passed over without failing the report.
  const report = {
    QN_ROOMS: {
      r1: value('LABEL'),
      r12: value('NOWHERE'),
      12: { ...value('LABEL'), referenceColumn: 'NOWHERE' },
    },
    QN_X: { r1: value('LABEL') },
  };
  // Made before the write, so that it can show that entities read earlier count as outdated
  // afterwards.
  const readBefore = new (entity({}))();
  await adapter.processJournalResult({ result: 'true', TableProviderReport: report });
  expect(readBefore.isOutdated()).toBe(true);
  expect(await labels()).toEqual(['Salon', 'Cave']);
  expect(await data.journal()).toEqual([]);
  await expect(adapter.processJournalResult({ result: 'false' })).rejects.toThrow(
    "Server didn't return true and gave no message",
  );
});

// A script may only create the table it belongs to, from a list of columns and in a single
// statement. The rooms must still be there after a refusal.
test.each([
  'DROP TABLE QN_ROOMS',
  'CREATE TABLE QN_KEYS (ID)',
  'CREATE TABLE QN_ROOMS AS SELECT 1',
  'CREATE TABLE QN_ROOMS (ID); DROP TABLE JOURNALSYNC',
])('makes no table by %s', async (SCRIPT) => {
  data.tableInfo.set({ items: [{ ...describe(['QN_ROOMS', COLUMNS]), SCRIPT }] });
  await expect(adapter.importInit('QN_ROOMS')).rejects.toMatchObject({
    code: 'DATA_ADAPTER-TABLE_CREATION',
  });
  expect(await labels()).toEqual(['Cuisine', 'Cave']);
});

/*
 * Runs the data manager against a local database that is opened for each test and dropped after
 * it. Writes go through the manager, then the tests read back the table, the change journal or the
 * observers' calls. They cover what a journal line says, that a write and its line share one
 * transaction, and that batches leave no line.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { openPage } from 'platform/database/testing/openPage';
import { openLocalData, type LocalData } from 'orvane/db/testing/openLocalData';
import { VISIT_KEYS } from 'orvane/db/testing/tables';
import AbstractObserver from './observer/AbstractObserver';

const KEYS = 'QN_VISIT_KEYS';

let data: LocalData;
beforeEach(async () => {
  vi.spyOn(console, 'log').mockImplementation(() => {});
  vi.spyOn(console, 'error').mockImplementation(() => {});
  data = await openLocalData(VISIT_KEYS);
});
// Mocks are undone first, so spies on shared prototypes such as Date don't reach the next test.
afterEach(async () => {
  vi.restoreAllMocks();
  await data.drop();
});

const labels = async () =>
  (await data.db.query(`SELECT LABEL FROM ${KEYS} ORDER BY ID`)).rows.map((row) => row['LABEL']);

test('each write leaves the line that the back office replays', async () => {
  const { db, journal } = data;
  // The text ends in half an emoji, which other programs refuse to read, and has a character that ends it for others.
  await db.insertData('qn_visit_keys', {
    id_key: 3,
    label: 'a\0 "b"\ud83d',
    order: 1,
    reference: 'R1',
    unknown: 1,
  });
  // The row is found by the text as it was stored: without the null character, and with U+FFFD in
  // place of the half emoji.
  await db.updateData(KEYS, { ID_KEY: null, INDEX: 12.5, lost: 1 }, { LABEL: 'a "b"\ufffd', ORDER: 1 });
  // No row has the id 7, so postUpdate is not called and no line is left.
  await db.updateData(KEYS, { LABEL: 'nobody' }, { ID: 7 });
  // This one does change the row, but its options keep it out of the journal.
  await db.updateData(KEYS, { LABEL: 'unsaid' }, { ID: 1 }, { journalSync: { disabled: true } });
  // Matches because the first update emptied ID_KEY; a null in the criteria becomes IS NULL.
  await db.deleteData(KEYS, { ORDER: 1, ID_KEY: null });
  const lines = await journal();
  // ID comes last in the INSERT since it is added to the record only once the row has its number.
  expect(lines.map((line) => [line['NATURE'], line['REQUETE'], line['VALEURS'], line['REFERENCE']])).toEqual([
    [
      'INSERT',
      'INSERT INTO QN_VISIT_KEYS (ID_KEY, LABEL, ORDER, REFERENCE, ID) VALUES(?, ?, ?, ?, ?)',
      '[3,"a \\"b\\"\ufffd",1,"R1",1]',
      'R1',
    ],
    [
      'UPDATE',
      'UPDATE QN_VISIT_KEYS SET ID_KEY = ?, INDEX = ? WHERE LABEL = "a ""b""\ufffd" AND `ORDER` = "1"',
      '[null,12.5]',
      'R1',
    ],
    ['DELETE', 'DELETE FROM QN_VISIT_KEYS WHERE `ORDER` = "1" AND ID_KEY IS NULL', '[]', 'R1'],
  ]);
  expect(vi.mocked(console.log).mock.calls).toEqual([['UNKNOWN skipped'], ['LOST skipped']]);
  expect(await labels()).toEqual([]);
});

test('whoever takes part in a write is told its statement', async () => {
  const { db } = data;
  const hooks = ['preInsert', 'preUpdate', 'postDelete'] as const;
  // A spy on the prototype sees the calls of observers that inherit the hook; the statement is its
  // last argument.
  const told = hooks.map((hook) => vi.spyOn(AbstractObserver.prototype, hook));
  await db.insertData(KEYS, { LABEL: 'a' });
  await db.updateData(KEYS, { LABEL: 'b' }, { ID: 1 });
  await db.deleteData(KEYS, { ID: 1 });
  expect(told.map((hook) => hook.mock.lastCall?.at(-1))).toMatchObject([
    { query: 'INSERT INTO `QN_VISIT_KEYS` (`LABEL`) VALUES (?)', values: ['a'] },
    { query: 'UPDATE `QN_VISIT_KEYS` SET `LABEL` = ? WHERE `ID` = ?', values: ['b', '1'] },
    { query: 'DELETE FROM `QN_VISIT_KEYS` WHERE `ID` = ?', values: ['1'] },
  ]);
});

test('a line tells its local time', async () => {
  const zone = vi.spyOn(Date.prototype, 'getTimezoneOffset');
  // A line has no fraction of a second, so the start is rounded down; otherwise a line written at
  // once could seem older than the test.
  const start = Math.floor(Date.now() / 1000) * 1000;
  // The offset counts minutes behind UTC, so its sign is the reverse of the one written: -120
  // gives +02:00 and 210 gives -03:30.
  for (const offset of [0, -120, 210]) {
    zone.mockReturnValue(offset);
    await data.db.insertData(KEYS, { ORDER: offset });
  }
  const [utc, east, west] = (await data.journal()).map((line) => line['HORODATAGE']);
  expect(utc).toMatch(/^\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d\+00:00$/);
  expect(east).toMatch(/:\d\d\+02:00$/);
  expect(west).toMatch(/:\d\d-03:30$/);
  for (const text of [utc, east, west]) {
    expect(Date.parse(String(text))).toSatisfy((time: number) => time >= start && time <= Date.now());
  }
});

test('a write and its line stay together or not at all', async () => {
  const { db, journal } = data;
  await db.insertData(KEYS, { LABEL: 'a' });
  await db.query(`CREATE TRIGGER KEPT BEFORE DELETE ON ${KEYS} BEGIN SELECT RAISE(ABORT, 'kept'); END`);
  await expect(db.deleteData(KEYS, { ID: 1 })).rejects.toThrow('delete failed');
  // No row has the id 2, so the trigger can't fire: the failure comes from an observer before the
  // DELETE runs.
  await expect(db.deleteData(KEYS, { ID: 2 })).rejects.toThrow('pre-delete failed');
  expect(await journal()).toHaveLength(1);
  // Without its table the journal fails after the row has been written, so the row itself must be
  // rolled back.
  await db.query('ALTER TABLE JOURNALSYNC RENAME TO LOST');
  await expect(db.insertData(KEYS, { LABEL: 'b' })).rejects.toThrow('post-insert failed');
  await expect(db.updateData(KEYS, { LABEL: 'b' }, { ID: 1 })).rejects.toThrow('post-update failed');
  expect(await labels()).toEqual(['a']);
});

test('many rows are written at once, without journal', async () => {
  const { db, journal } = data;
  // Row 700 repeats the label of row 3 and is refused, which costs that row but not its batch.
  const rows = Array.from({ length: 1200 }, (_, id) => ({ id, label: `clé ${id === 700 ? 3 : id}` }));
  const progress = vi.fn();
  await db.insertBatch(KEYS, [...rows, { label: 'late', order: 1.5 }], progress);
  // Batches hold 500 rows at most: 500, then 499 without the refused one, then the last 200. The
  // late record has other keys and so goes in a batch of its own.
  expect(progress.mock.calls.flat()).toEqual([500, 999, 1199, 1200]);
  const where = (label: string) => ({ LABEL: label });
  await db.deleteBatch(KEYS, [where('clé 0'), where('clé 1')]);
  // The unknown column makes the second DELETE fail, which brings back the row that the first had
  // removed.
  await expect(db.deleteBatch(KEYS, [where('clé 2'), { UNKNOWN: 1 }])).rejects.toThrow();
  expect((await labels()).slice(0, 2)).toEqual(['clé 2', 'clé 3']);
  expect(await journal()).toEqual([]);
});

test('a page closed in the middle of its writes loses none that had ended', async () => {
  const name = 'closed-page';
  // Different delays let the page be closed at different points of its work.
  for (const lifetime of [0, 15, 40]) {
    const page = await openPage(new URL('../testing/writeAlone.ts', import.meta.url), name);
    await expect.poll(page.title, { interval: 5 }).not.toBe('');
    await new Promise((resolve) => setTimeout(resolve, lifetime));
    // Read just before the page closes, so it can lag behind the database by the write then under
    // way.
    const written = Number(page.title());
    page.close();
    const after = await openLocalData(VISIT_KEYS, name);
    const { rows } = await after.db.query(`SELECT REFERENCE FROM ${KEYS} ORDER BY ID`);
    const lines = await after.journal();
    // The references pair each row with its journal line, in order: neither may exist without the
    // other.
    expect(lines.map((line) => line['REFERENCE'])).toEqual(rows.map((row) => row['REFERENCE']));
    // One row more than the page had told is fine, but one fewer would be a finished write lost.
    expect(rows.length - written).toBeOneOf([0, 1]);
    await after.drop();
  }
});

/*
 * Tests the updater and the PID update against a database opened afresh for each test and dropped
 * after it. Opening it already installs version 1, the PID update, and both tests build on that
 * state.
 */
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import type { Transaction } from 'platform/database/statement';
import { openLocalData, type LocalData } from 'orvane/db/testing/openLocalData';
import AbstractUpdate from './update/AbstractUpdate';
import JournalsyncPIDUpdate from './update/JournalsyncPIDUpdate';
import UpdaterObserver from './UpdaterObserver';

let data: LocalData;
beforeEach(async () => {
  data = await openLocalData({});
});
afterEach(() => data.drop());

/**
 * `postInit` swallows a failing update, so the transaction can still keep the versions recorded
 * before it.
 */
const start = (updates: UpdaterObserver) => data.db.transaction((open) => updates.postInit(open));
const recorded = async () =>
  (await data.db.query('SELECT VERSION FROM QNM_SYNCHRO_MANAGER_UPDATES')).rows.map((row) => row['VERSION']);

test('updates run once, in the order of their versions, and wait for one that fails', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const run: number[] = [];
  let isBroken = true;
  class Update extends AbstractUpdate {
    override async execute(): Promise<void> {
      if (isBroken && this.getVersion() === 3) throw new Error('broken');
      run.push(this.getVersion());
    }
  }
  const updates = new UpdaterObserver();
  // The versions are out of order, and one is text, to exercise parsing and sorting. This version
  // 1 is skipped, as 1 is already recorded.
  for (const version of ['4', 1, 3, 2]) updates.addUpdate(new Update().setVersion(version));
  await start(updates);
  expect(await recorded()).toEqual([1, 2]); // the first one since the database was opened
  isBroken = false;
  // The second start runs 3 and 4; the third finds nothing newer, so neither appears twice in
  // `run`.
  await start(updates);
  await start(updates);
  expect(run).toEqual([2, 3, 4]);
  expect(await recorded()).toEqual([1, 2, 3, 4]);
});

test('the lines of an upload under way are marked with it, and no later ones', async () => {
  const { db, journal } = data;
  const add = () =>
    db.query("INSERT INTO JOURNALSYNC (HORODATAGE, NOMTABLE, NATURE, REQUETE) VALUES ('', '', '', '')");
  const update = () => db.transaction((open: Transaction) => new JournalsyncPIDUpdate().execute(open));
  localStorage.setItem('synchronization', '{"process":{"pid":"42"}}');
  // The column is there since the opening; without dropping it the update would return at once.
  await db.query('ALTER TABLE JOURNALSYNC DROP COLUMN PID');
  await add();
  await update();
  await add();
  // Finds the column in place and changes nothing, so the second line keeps its null.
  await update();
  expect((await journal()).map((line) => line['PID'])).toEqual([42, null]);
});

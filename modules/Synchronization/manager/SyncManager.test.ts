/*
 * Runs whole synchronisations in a browser against a test office, whose tables, requests and
 * faults are reached through `commands`. A typical test opens an inspection, changes the tablet or
 * the office, runs `tablet.sync.start()` and compares the rows of both. `tablet` is shared with
 * the `afterEach` that closes it, so a test has to assign it before anything else. Tests built on
 * `VERSIONS` repeat the same story for each version of the exchange.
 */
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import Database from 'platform/database/Database';
import { setState } from 'platform/database/deviceState';
import { subscribe } from 'platform/toolkit/hub';
import Config from 'orvane/Config';
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { entity, number, text } from 'orvane/db/entity';
import { replaceData } from 'orvane/db/generation';
import ApplicationVersion from 'synchro/ApplicationVersion';
import DummyDataAdapter from 'synchro/manager/adapter/DummyDataAdapter';
import SqlDataAdapter from 'synchro/manager/adapter/SqlDataAdapter';
import DummySyncProvider from 'synchro/manager/provider/DummySyncProvider';
import XhrSyncProvider from 'synchro/manager/provider/XhrSyncProvider';
import { ERROR } from 'synchro/manager/RunError';
import SyncManager from 'synchro/manager/SyncManager';
import {
  expectSameRows,
  FILES,
  inspect,
  openInspection,
  PASSWORD,
  ROOMS,
  type Inspection,
} from 'synchro/testing/openInspection';
import { openTablet, type Tablet } from 'synchro/testing/openTablet';

class Room extends entity({ id: number, reference: text, finished: number }) {}
class RoomStore extends AbstractSqlStore<Room> {
  override readonly _table = ROOMS;
}

const VERSIONS = [3, 2, 1] as const;

let tablet: Inspection;

afterEach(() => tablet.close());

test.each(VERSIONS)('sends and receives by version %d of the exchange', async (version) => {
  tablet = await openInspection(version);
  await inspect(tablet, 'cuisine');
  await tablet.db.updateData(ROOMS, { FINISHED: 1 }, { ID: 1 });
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
  // Gives the files new and large contents, so that the next run has something to fetch: 300000
  // zero bytes become 600000 hex digits in each row.
  await commands.queryOffice(tablet.office, `UPDATE ${FILES} SET DONNEES = hex(zeroblob(300000))`);
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
  // The office may have given the room another number.
  const [kitchen] = await tablet.rows(`SELECT ID FROM ${ROOMS} WHERE REFERENCE = 'cuisine'`);
  await tablet.db.deleteData(ROOMS, kitchen ?? {});
  await commands.queryOffice(tablet.office, `UPDATE QN_KEYS SET LABEL = 'Cave'`);
  await tablet.sync.start();
  await expectSameRows(tablet);
  expect(await tablet.rows('SELECT LABEL FROM QN_KEYS')).toEqual([{ LABEL: 'Cave' }]);
});

test('an office that only knows the first version of the exchange is enough', async () => {
  tablet = await openInspection(1);
  await inspect(tablet, 'cuisine');
  await commands.queryOffice(tablet.office, `UPDATE QN_KEYS SET LABEL = 'Cave'`);
  const { authentication, db, hashes, session } = tablet;
  const provider = new XhrSyncProvider(session, new ApplicationVersion(new Config()));
  // No updater is passed, so `checkUpdates` has nothing to do here. Database and hashes are the
  // tablet's own, which is why its rows can be compared afterwards.
  await new SyncManager(provider, new SqlDataAdapter(db, db.getTableInfo(), hashes), authentication).start();
  await expectSameRows(tablet, 'cuisine');
  expect(await tablet.rows('SELECT LABEL FROM QN_KEYS')).toEqual([{ LABEL: 'Cave' }]);
});

test('an import can be tried out without an office and without touching the device', async () => {
  tablet = await openInspection();
  const progressed = vi.fn();
  const told = subscribe('sync-service/import-data-line', ({ table, current }) => progressed(table, current));
  const { authentication } = tablet;
  // Called without `start()`, so `isStarted()` is false and the session doesn't forget whose rows
  // the device holds.
  await new SyncManager(new DummySyncProvider(), new DummyDataAdapter(), authentication).importData();
  told.remove();
  // The dummy adapter reports 100 rows for each table, so 200 calls stand for two tables.
  expect(progressed).toHaveBeenCalledTimes(200);
  expect(progressed).toHaveBeenLastCalledWith('QN_COMPONENTS', 100);
  await expectSameRows(tablet);
});

test('no run begins while the device is restored from a copy, or emptied', async () => {
  tablet = await openInspection();
  // The answer is dropped on purpose: this reading clears away the requests made while opening,
  // and the one below is expected to find none since.
  await commands.officeRequests(tablet.office);
  // `start()` refuses while the callback of `replaceData` is running. It sets no run in that case,
  // so the call after it can begin one as usual.
  await replaceData(() => expect(tablet.sync.start()).rejects.toThrow('en train d’être remplacées'));
  expect(await commands.officeRequests(tablet.office)).toEqual([]);
  await tablet.sync.start();
});

test.each(VERSIONS)('brings another tablet what was saved on this one (version %d)', async (version) => {
  tablet = await openInspection(version);
  // Looks the room up by its reference, since its number need not be the same on both tablets.
  const findRoom = ({ db }: Tablet) => new RoomStore(db, new Room()).get({ reference: 'séjour de Claire' });
  await (await findRoom(tablet))?.set('finished', 1).save();
  await tablet.sync.start();

  // Both tablets live in one page and share its `localStorage`; the second has to begin without
  // the dates and marks of the first.
  localStorage.clear();
  const database = `test-${crypto.randomUUID()}`;
  const other = await openTablet(database);
  // `afterEach` knows only `tablet`, so the second database is dropped here, also when the test
  // fails.
  onTestFinished(async () => (await Database.open(database)).drop());
  other.session.setHost(location.origin + tablet.office);
  await other.authentication.authenticate('claire', PASSWORD);
  await other.sync.start();
  expect((await findRoom(other))?.get('finished')).toBe(1);
});

test('says that a password or a right has changed, and goes on once that is settled', async () => {
  tablet = await openInspection();
  await inspect(tablet, 'cuisine');
  const change = (values: string) =>
    commands.queryOffice(tablet.office, `UPDATE OFFICE_ACCOUNTS SET ${values}`);
  // `start()` wraps what the sign-in throws: the outer code names the step, and `result` holds the
  // office's own code and message.
  const fails = (code: string, message: string) =>
    expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.LOGIN, result: { code, message } });
  await change('MOBILE = 0');
  await fails('NOT_MOBILE_USER_ERROR', 'Utilisateur non mobile');
  await change('MOBILE = 1');
  // Changes only what the session holds, without asking the office, so the wrong password comes to
  // light during the run.
  tablet.session.setCredentials('claire', 'ancien');
  await fails('AUTHENTICATION_ERROR', "Nom d'utilisateur ou mot de passe incorrect");
  await tablet.authentication.authenticate('claire', PASSWORD);
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
});

test.each(VERSIONS)(
  'makes a table anew whose description has changed, with the work that was not sent yet (version %d)',
  async (version) => {
    tablet = await openInspection(version);
    await inspect(tablet, 'cuisine');
    await commands.changeOffice(tablet.office, ROOMS, 'COLOUR');
    // Only rooms already in the office turn blue. The kitchen gets there with the run below, hence
    // its null at the end.
    await commands.queryOffice(tablet.office, `UPDATE ${ROOMS} SET COLOUR = 'bleu'`);
    const step = version === 3 ? ROOMS : 'QNM_VISIT_ROOMS_HASH';
    await commands.troubleOffice(tablet.office, { action: 'set-table-hash', step, fault: 'garbage' });
    // A bad answer to a table's signatures fails in the `import-table` step, which carries this
    // code too.
    await expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.IMPORT_SIGNATURES });
    // The trouble is the last request: a failed delta aborts `end`, so exchanges queued for later
    // tables throw before they reach the office, and the run never gets to its sign-off.
    expect((await commands.officeRequests(tablet.office)).at(-1)).toBe(`set-table-hash ${step}`);
    await commands.troubleOffice(tablet.office, null);
    await tablet.sync.start();
    await expectSameRows(tablet, 'cuisine');
    expect(await tablet.rows(`SELECT COLOUR FROM ${ROOMS} ORDER BY COLOUR`)).toEqual([
      { COLOUR: null },
      { COLOUR: 'bleu' },
    ]);
  },
);

test.each(VERSIONS)('keeps what the inspector changes while it runs (version %d)', async (version) => {
  tablet = await openInspection(version);
  let work: Promise<unknown> | undefined;
  const listener = subscribe('sync-service/import-list', () => {
    // The topic is published at the start of the step and again at its end; `??=` makes the change
    // once. By then the journal has been sent, so this work can only leave with the next run.
    work ??= inspect(tablet, 'cuisine').then(() => tablet.db.updateData(ROOMS, { FINISHED: 1 }, { ID: 1 }));
  });
  await tablet.sync.start();
  listener.remove();
  // The run doesn't wait for what a listener began, so the test has to.
  await work;
  const finished = `SELECT REFERENCE, FINISHED FROM ${ROOMS} ORDER BY REFERENCE`;
  const rooms = [
    { REFERENCE: 'cuisine', FINISHED: null },
    { REFERENCE: 'séjour de Claire', FINISHED: 1 },
  ];
  // Checked before the second run: the import must not have undone changes that the office had not
  // yet heard of.
  expect(await tablet.rows(finished)).toEqual(rooms);
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
  expect(await tablet.rows(finished)).toEqual(rooms);
});

test.each(VERSIONS)(
  'does not mix the rows of two inspectors when another one signs in while it runs (version %d)',
  async (version) => {
    tablet = await openInspection(version);
    const listener = subscribe('sync-service/import-table', ({ table, result } = {}) => {
      // `result` is set only when the step has ended well, so the inspector changes between the
      // arrival of this table's delta and its writing. The manager compares user names after each
      // table and then cancels.
      if (table === 'QN_VISIT_ESTATES' && result) tablet.session.setCredentials('hugo', 'serrure');
    });
    await expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.CANCELLED });
    listener.remove();
    // The mark set before the first table is taken back only after the last, so a cancelled import
    // leaves it at "1".
    expect(tablet.sync.isErrorOnImportData()).toBe(true);
    await tablet.sync.start();
    expect(await tablet.rows(`SELECT REFERENCE FROM ${ROOMS}`)).toEqual([{ REFERENCE: 'séjour de Hugo' }]);
  },
);

test('ends unheard when another inspector has signed in before the office answers its sign-in', async () => {
  tablet = await openInspection();
  const listener = subscribe('sync-service/login', ({ result } = {}) => {
    // The start of a step carries no info here, hence the default `{}`. The microtask lets `#step`
    // call `relogin` first, so the new credentials come in while that request is under way.
    if (!result) queueMicrotask(() => tablet.session.setCredentials('hugo', 'serrure'));
  });
  await expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.CANCELLED });
  listener.remove();
  // The late answer must not put the earlier inspector back.
  expect(tablet.session.getUsername()).toBe('hugo');
  await tablet.sync.start();
  expect(await tablet.rows(`SELECT REFERENCE FROM ${ROOMS}`)).toEqual([{ REFERENCE: 'séjour de Hugo' }]);
});

test('does not mind a clock that jumps', async () => {
  tablet = await openInspection();
  try {
    for (const [year, name] of [
      [2040, 'cuisine'],
      [1999, 'cave'],
      [2026, 'salon'],
    ] as const) {
      // Only `Date` is faked. Timers still run, and so does `performance.now()`, by which a run
      // measures its duration.
      vi.useFakeTimers({ toFake: ['Date'], now: new Date(year, 0, 1) });
      const finished = vi.fn<(duration: number) => void>();
      const listener = subscribe('sync-service/finished', finished);
      await tablet.sync.start();
      listener.remove();
      // Saved after the run, so each room is sent by the following one, under another year; the
      // last waits for the run after the loop.
      await inspect(tablet, name);
      expect(finished.mock.lastCall?.[0]).toBeLessThan(60);
      expect(tablet.sync.getLastSynchronizationDate()?.getFullYear()).toBe(year);
    }
    await tablet.sync.start();
    await expectSameRows(tablet, 'cuisine', 'cave', 'salon');
  } finally {
    // Without this a failure would leave the false date to the tests that follow.
    vi.useRealTimers();
  }
});

test('tells when a run last went well, also on a tablet that only knows when one has ended', async () => {
  tablet = await openInspection();
  await commands.troubleOffice(tablet.office, { action: 'login', fault: 'drop' });
  const failsAfter = async (lastEnd: string | null) => {
    setState('lastSuccessfulSynchronizationDate', null);
    setState('lastSynchronizationDate', lastEnd);
    // Fails twice because the first failure writes the date of the last end. With neither date
    // known, that run stores an empty success date; the second must keep it and not take the
    // failed end for a success.
    for (const _again of [1, 2])
      await expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.LOGIN });
    expect(tablet.sync.getLastSynchronizationDate()).not.toBeNull();
    return tablet.sync.getLastSuccessDate();
  };
  expect(await failsAfter(null)).toBeNull();
  const before = new Date(2020, 1, 3);
  // With only the last end known, the run copies it as the last success before it starts. Midnight
  // survives the way through `String`, which drops milliseconds.
  expect(await failsAfter(String(before))).toEqual(before);
  await commands.troubleOffice(tablet.office, null);
  await tablet.sync.start();
  expect(tablet.sync.getLastSuccessDate()?.getFullYear()).toBeGreaterThan(2020);
});

test('is not whole when another inspector signs in during its last table, and then belongs to them', async () => {
  tablet = await openInspection();
  const listener = subscribe('sync-service/import-data', ({ table, result } = {}) => {
    // Without `result` this is the start of the step: the files are still written, and the user
    // name is compared after that, even though no table follows.
    if (table === FILES && !result) tablet.session.setCredentials('hugo', 'serrure');
  });
  await expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.CANCELLED });
  listener.remove();
  expect(tablet.sync.isErrorOnImportData()).toBe(true);
  await tablet.sync.start();
  // A completed import makes the session forget the former owner, so Claire can't be brought back
  // over Hugo's rows.
  expect(tablet.session.bringBackOwner('claire', PASSWORD)).toBe(false);
});

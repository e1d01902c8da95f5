/*
 * Breaks synchronisations off at many points and checks that later runs complete them without
 * losing or repeating work. A test opens a tablet with its own office, inspects rooms under given
 * names, and sets a fault by action and step, by refusing local state or by closing the page. The
 * run has to fail in the expected way; then the fault is lifted and another run must leave the
 * same rows on both sides. The tests share the variable tablet, which each one fills before use
 * and which is closed after each.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import Database from 'platform/database/Database';
import { openPage } from 'platform/database/testing/openPage';
import refuseState from 'platform/database/testing/refuseState';
import { ERROR } from 'synchro/manager/RunError';
import {
  expectSameRows,
  FILES,
  inspect,
  openInspection,
  ROOMS,
  type Inspection,
} from 'synchro/testing/openInspection';
import { openTablet } from 'synchro/testing/openTablet';

let tablet: Inspection;

afterEach(() => {
  vi.restoreAllMocks();
  return tablet.close();
});

const UNREACHABLE = 'Le serveur est injoignable. Vérifiez la connexion au réseau, puis recommencez.';
const UNREADABLE = 'La réponse du serveur est illisible. Vérifiez l’adresse du serveur, puis recommencez.';
const REFUSED = 'Le serveur a refusé la demande (500 Internal Server Error)';

const upload = 'set-journal-sync';
/**
 * Each entry gives the action, the step, the fault, then the code and message that the run must
 * fail with. Versions 3 and 2 go through these steps; version 1 has no steps in its upload, hence
 * the empty ones in the shorter list below.
 */
const inWindows = [
  [upload, 'create-import-process', 'lose-answer', ERROR.EXPORT_JOURNAL, UNREACHABLE],
  [upload, 'set-journal-sync', 'drop', ERROR.EXPORT_JOURNAL, UNREACHABLE],
  [upload, 'set-journal-sync', 'lose-answer', ERROR.EXPORT_JOURNAL, UNREACHABLE],
  [upload, 'execute-journal-sync', 'lose-answer', ERROR.EXPORT_JOURNAL, UNREACHABLE],
] as const;
const inChunks = [
  [upload, '', 'drop', ERROR.EXPORT_JOURNAL, UNREACHABLE],
  [upload, '', 'lose-answer', ERROR.EXPORT_JOURNAL, UNREACHABLE],
] as const;

// The names of the two tables serve as steps of set-table-hash: version 3 is asked by the plain
// name, the older ones by the name of the hash table.
test.each([
  [3, ROOMS, FILES, inWindows],
  [2, 'QNM_VISIT_ROOMS_HASH', 'QNM_FICHIERS_HASH', inWindows],
  [1, 'QNM_VISIT_ROOMS_HASH', 'QNM_FICHIERS_HASH', inChunks],
] as const)('is taken up again wherever a server of version %d has stopped', async (...row) => {
  const [version, rooms, files, steps] = row;
  tablet = await openInspection(version);
  const inspected: string[] = [];
  // Each run takes up what the one before has left, and gets a little further.
  for (const [action, step, fault, code, message] of [
    ['login', '', 'drop', ERROR.LOGIN, 'Erreur de connexion au serveur'],
    ...steps,
    ['get-liste-tables', '', 'garbage', ERROR.IMPORT_LIST, UNREADABLE],
    ['set-table-hash', rooms, 'error-page', ERROR.IMPORT_SIGNATURES, REFUSED],
    ['set-table-hash', files, 'lose-answer', ERROR.IMPORT_SIGNATURES, UNREACHABLE],
    ['logoff', '', 'drop', ERROR.LOGOUT, UNREACHABLE],
  ] as const) {
    const name = `${action} ${step} ${fault}`;
    // Noted before the run fails, so the comparison at the end covers the work of all the
    // interrupted runs: nine names for versions 3 and 2, seven for version 1.
    inspected.push(name);
    await inspect(tablet, name);
    await commands.troubleOffice(tablet.office, { action, step, fault });
    // The name is also the message of the assertion, and so tells which of the faults went wrong.
    await expect(tablet.sync.start(), name).rejects.toMatchObject({ code, result: { message } });
  }
  await commands.troubleOffice(tablet.office, null);
  await tablet.sync.start();
  await expectSameRows(tablet, ...inspected);
});

// Rewrites the stored upload between two runs. With ends of [3, 6, 9] the second form keeps last:
// 9 instead, and the third keeps neither.
test.each([
  ['as this version keeps it', (upload: KeptUpload) => upload],
  ['as an earlier one did', ({ ends, ...upload }: KeptUpload) => ({ ...upload, last: ends.at(-1) })],
  ['without its lines', ({ ends: _ends, ...upload }: KeptUpload) => upload],
])('sends again no window that the server has acknowledged (the upload %s)', async (_, keep) => {
  tablet = await openInspection();
  const [store, execute] = ['set-journal-sync set-journal-sync', 'set-journal-sync execute-journal-sync'];
  // Reading the requests also empties their list: each expectation below names those made since
  // the reading before.
  const uploads = async () =>
    (await commands.officeRequests(tablet.office)).filter((name) => name.startsWith('set-journal'));
  for (const name of ['cuisine', 'cave']) await inspect(tablet, name);
  await commands.troubleOffice(tablet.office, {
    action: 'set-journal-sync',
    step: 'set-journal-sync',
    fault: 'garbage',
    after: 3,
  });
  await expect(tablet.sync.start()).rejects.toThrow(UNREADABLE);
  // Three windows pass before the fault sets in, and the fourth is tried three times: six in all
  // after the upload was created.
  expect(await uploads()).toEqual([
    'set-journal-sync create-import-process',
    ...Array<string>(6).fill(store),
  ]);
  const { process } = JSON.parse(localStorage.getItem('synchronization') ?? '') as { process: KeptUpload };
  localStorage.setItem('synchronization', JSON.stringify({ process: keep(process) }));

  // A gateway that refuses says nothing of the upload.
  await commands.troubleOffice(tablet.office, { step: 'set-journal-sync', fault: 'error-page' });
  await expect(tablet.sync.start()).rejects.toThrow(REFUSED);
  // The window without acknowledgement is again tried three times. The three that were
  // acknowledged do not appear, nor does a new create-import-process.
  expect(await uploads()).toEqual([store, store, store]);

  await commands.troubleOffice(tablet.office, null);
  await inspect(tablet, 'salon');
  await tablet.sync.start();
  // The window that was cut off, and the two of the room that has joined the upload.
  expect(await uploads()).toEqual([store, store, store, execute, execute]);
  await expectSameRows(tablet, 'cuisine', 'cave', 'salon');
});

test('begins an upload anew that the office has tidied away', async () => {
  tablet = await openInspection();
  await inspect(tablet, 'cuisine');
  await commands.troubleOffice(tablet.office, { step: 'set-journal-sync', fault: 'drop', after: 1 });
  await expect(tablet.sync.start()).rejects.toThrow(UNREACHABLE);
  await commands.troubleOffice(tablet.office, null);
  // The office no longer knows the upload that the tablet still remembers, so the next run has to
  // start over with the lines of both rooms.
  await commands.queryOffice(tablet.office, 'DELETE FROM OFFICE_UPLOADS');
  await inspect(tablet, 'cave');
  await tablet.sync.start();
  await expectSameRows(tablet, 'cave', 'cuisine');
});

test('lets nobody work on reported numbers before the import that completes them', async () => {
  tablet = await openInspection(1);
  for (const name of ['cuisine', 'cave', 'salon']) await inspect(tablet, name);
  await commands.troubleOffice(tablet.office, { action: 'get-liste-tables', fault: 'drop' });
  await expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.IMPORT_LIST });
  // The upload went through and the import did not, and this is how the service tells that state.
  expect(tablet.sync.isErrorOnImportData()).toBe(true);
  await commands.troubleOffice(tablet.office, null);
  await tablet.sync.start();
  await expectSameRows(tablet, 'cave', 'cuisine', 'salon');
});

test('sends no line twice by the first version of the exchange', async () => {
  tablet = await openInspection(1);
  await inspect(tablet, 'cuisine');
  await commands.troubleOffice(tablet.office, { action: 'set-journal-sync', fault: 'lose-answer' });
  await expect(tablet.sync.start()).rejects.toThrow(UNREACHABLE);
  await commands.troubleOffice(tablet.office, null);
  // As if the answer to a first chunk had come before the upload broke off.
  await tablet.db.query(`UPDATE JOURNALSYNC SET PID = 5`);
  await inspect(tablet, 'cave');
  // Emptied so that the count below shows just what the last run sends: the three lines of the
  // second room. Lines of the first one, sent again, would raise it.
  await commands.queryOffice(tablet.office, 'DELETE FROM OFFICE_JOURNAL');
  await tablet.sync.start();
  await expectSameRows(tablet, 'cave', 'cuisine');
  expect(await commands.queryOffice(tablet.office, 'SELECT COUNT(*) AS LINES FROM OFFICE_JOURNAL')).toEqual([
    { LINES: 3 },
  ]);
});

test('names the lines that were accepted before an upload of the first version failed', async () => {
  tablet = await openInspection(1);
  const lines = Array.from({ length: 251 }, (_, index) => index + 1);
  await Promise.all(lines.map((line) => tablet.db.updateData(ROOMS, { HEIGHT: line }, { ID: 1 })));
  await commands.troubleOffice(tablet.office, { action: 'set-journal-sync', fault: 'drop', after: 1 });
  await expect(tablet.sync.start()).rejects.toMatchObject({
    result: { code: 'SYNC_PROVIDER-XHR_ERROR', insertedLines: lines.slice(0, 250) },
  });
});

test.each(['errorOnImportData', 'synchronization', 'infoUser'])(
  'sends all work although the disk has no room for %s, and begins no import that it could forget',
  async (name) => {
    tablet = await openInspection();
    await inspect(tablet, 'cuisine');
    const disk = refuseState(name);
    const failure = { code: ERROR.IMPORT_DATA, result: { code: 'FULL' } };
    await expect(tablet.sync.start()).rejects.toMatchObject(failure);
    // The run got as far as the list of tables and asked for nothing after it, so no table was
    // being imported when the state could not be kept.
    expect((await commands.officeRequests(tablet.office)).at(-1)).toBe('get-liste-tables');
    // The work has reached the office although the run failed.
    await expectSameRows(tablet, 'cuisine');
    disk.mend();
    await tablet.sync.start();
    await expectSameRows(tablet, 'cuisine');
  },
);

test('goes through on a full disk once the database has given back the room of its log', async () => {
  tablet = await openInspection();
  await inspect(tablet, 'cuisine');
  const disk = refuseState('synchronization');
  // Bound before the spy is set, as the mock calls it for the real work and would otherwise call
  // itself.
  const query = tablet.db.query.bind(tablet.db);
  vi.spyOn(tablet.db, 'query').mockImplementation(async (sql, values) => {
    const result = await query(sql, values);
    // The checkpoint that cleanExport runs when the upload could not be forgotten stands for the
    // moment when room is free again.
    if (sql.includes('TRUNCATE')) disk.mend();
    return result;
  });
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
});

test.each([3, 1] as const)('bears that its page is closed at any moment (version %d)', async (version) => {
  tablet = await openInspection(version);
  const rooms = Array.from({ length: 5 }, (_, index) => `pièce ${index}`);
  for (const name of rooms) await inspect(tablet, name);
  // A change on the office's side, which the tablet can get by an import alone: found at the end,
  // it shows that the import was completed too.
  await commands.queryOffice(tablet.office, `UPDATE QN_KEYS SET LABEL = 'Cave'`);
  await (await Database.open(tablet.database)).close();
  // Each page lives 1.8 times as long as the one before, 15 ms, 27 ms, 48.6 ms and so on, until
  // one sees its run end. The shorter lives cut the run off at ever later points.
  for (let lifetime = 15; !(await synchroniseAlone(tablet.database, lifetime)); lifetime *= 1.8);
  // The office stays the same; what openTablet returns replaces the members that belonged to the
  // first opening.
  tablet = { ...tablet, ...(await openTablet(tablet.database)) };
  await expectSameRows(tablet, ...rooms);
  expect(await tablet.rows('SELECT LABEL FROM QN_KEYS')).toEqual([{ LABEL: 'Cave' }]);
});

/**
 * Names the one field that the tests change; the others pass through the spread untouched.
 */
interface KeptUpload {
  ends: number[];
}

/** Synchronises in a page of its own, which lives so many milliseconds longer; gives whether the run has ended. */
async function synchroniseAlone(database: string, lifetime: number): Promise<boolean> {
  const page = await openPage(new URL('../testing/runAlone.ts', import.meta.url), database);
  // The title is empty until the page's script has set it, so the lifetime is counted from there
  // and not from the loading.
  await expect.poll(page.title, { interval: 5 }).not.toBe('');
  await new Promise((resolve) => setTimeout(resolve, lifetime));
  // Read before the page is closed, while its title can still tell.
  const hasEnded = page.title() === 'done';
  page.close();
  return hasEnded;
}

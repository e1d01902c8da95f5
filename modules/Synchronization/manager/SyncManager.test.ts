import { afterEach, expect, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import Database from 'platform/database/Database';
import { subscribe } from 'platform/toolkit/hub';
import type { DataRecord } from 'orvane/db/record';
import { ERROR } from 'synchro/manager/RunError';
import { openTablet, type Tablet } from 'synchro/testing/openTablet';

const ROOMS = 'QN_VISIT_ROOMS';
const COMMENTS = 'QN_VISIT_COMMENTS';
const FILES = 'QNR_FICHIERS';
const TABLES = ['QN_KEYS', 'QN_ARTICLE_COMPONENTS', 'QN_VISITS', 'QN_VISIT_ESTATES', ROOMS, COMMENTS, FILES];
const PASSWORD = 'clé d’or';

let office: string;
let database: string;

afterEach(async () => {
  localStorage.clear();
  await (await Database.open(database)).drop();
  await commands.stopOffice(office);
});

/** A tablet of Claire's, on which nothing has been synchronised yet. */
async function open(version: 1 | 2 | 3 = 3): Promise<Tablet> {
  office = await commands.startOffice({ version, tables: TABLES });
  database = `test-${crypto.randomUUID()}`;
  const tablet = await openTablet(database);
  tablet.session.setHost(location.origin + office);
  await tablet.authentication.authenticate('claire', PASSWORD);
  return tablet;
}

/** A room with a comment and a photo. */
async function inspect({ db }: Tablet, name: string): Promise<void> {
  const add = async (table: string, values: DataRecord) => (await db.insertData(table, values)).insertId;
  const room = await add(ROOMS, { ID_VISIT_ESTATE: 1, ID_ROOM: 4, REFERENCE: name });
  const comment = await add(COMMENTS, {
    ID_VISIT_ROOM: room,
    COMMENT: `${name} "é"`,
    REFERENCE: `c ${name}`,
  });
  await add(FILES, { REFTABLE: COMMENTS, REFID: comment, REFSUBID: 1, DONNEES: `photo de ${name}` });
}

/** What Claire sees, and what the office would show her: room, comment, photo. */
const INSPECTED = `SELECT r.REFERENCE, r.FINISHED, c.COMMENT, f.DONNEES FROM ${ROOMS} r
  LEFT JOIN ${COMMENTS} c ON c.ID_VISIT_ROOM = r.ID LEFT JOIN ${FILES} f ON f.REFTABLE = '${COMMENTS}' AND f.REFID = c.ID
  WHERE r.ID_VISIT_ESTATE = 1 ORDER BY r.REFERENCE, c.COMMENT`;

/** Both sides hold the same rows, with these rooms, and nothing is left to send. */
async function expectSameRows({ rows }: Tablet, ...rooms: string[]): Promise<void> {
  const onTablet = await rows(INSPECTED);
  expect(onTablet.map((row) => row['REFERENCE'])).toEqual([...rooms, 'séjour de Claire'].toSorted());
  expect(onTablet).toEqual(await commands.queryOffice(office, INSPECTED));
  expect(await rows('SELECT * FROM JOURNALSYNC')).toEqual([]);
}

test.each([3, 2, 1] as const)('sends and receives by version %d of the exchange', async (version) => {
  const tablet = await open(version);
  await tablet.sync.start();
  await inspect(tablet, 'cuisine');
  await tablet.db.updateData(ROOMS, { FINISHED: 1 }, { ID: 1 });
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
  // The office may have given the room another number.
  const [kitchen] = await tablet.rows(`SELECT ID FROM ${ROOMS} WHERE REFERENCE = 'cuisine'`);
  await tablet.db.deleteData(ROOMS, kitchen ?? {});
  await commands.queryOffice(office, `UPDATE QN_KEYS SET LABEL = 'Cave'`);
  await tablet.sync.start();
  await expectSameRows(tablet);
  expect(await tablet.rows('SELECT LABEL FROM QN_KEYS')).toEqual([{ LABEL: 'Cave' }]);
});

const UNREACHABLE = 'Le serveur est injoignable. Vérifiez la connexion au réseau, puis recommencez.';
const UNREADABLE = 'La réponse du serveur est illisible. Vérifiez l’adresse du serveur, puis recommencez.';
const REFUSED = 'Le serveur a refusé la demande (500 Internal Server Error)';

test('is taken up again wherever the server has stopped', async () => {
  const tablet = await open();
  await tablet.sync.start();
  const upload = 'set-journal-sync';
  const rooms: string[] = [];
  for (const [action, step, fault, code, message] of [
    ['login', '', 'drop', ERROR.LOGIN, 'Erreur de connexion au serveur'],
    [upload, 'create-import-process', 'lose-answer', ERROR.EXPORT_JOURNAL, UNREACHABLE],
    [upload, 'set-journal-sync', 'drop', ERROR.EXPORT_JOURNAL, UNREACHABLE],
    [upload, 'set-journal-sync', 'lose-answer', ERROR.EXPORT_JOURNAL, UNREACHABLE],
    [upload, 'execute-journal-sync', 'lose-answer', ERROR.EXPORT_JOURNAL, UNREACHABLE],
    ['get-liste-tables', '', 'garbage', ERROR.IMPORT_LIST, UNREADABLE],
    ['set-table-hash', ROOMS, 'error-page', ERROR.IMPORT_SIGNATURES, REFUSED],
    ['set-table-hash', FILES, 'lose-answer', ERROR.IMPORT_SIGNATURES, UNREACHABLE],
    ['logoff', '', 'drop', ERROR.LOGOUT, UNREACHABLE],
  ] as const) {
    const name = `${action} ${step} ${fault}`;
    rooms.push(`${name}, avant`, `${name}, après`);
    await inspect(tablet, `${name}, avant`);
    await commands.troubleOffice(office, { action, step, fault });
    await expect(tablet.sync.start(), name).rejects.toMatchObject({ code, result: { message } });
    await inspect(tablet, `${name}, après`);
    await commands.troubleOffice(office, null);
    await tablet.sync.start();
    await expectSameRows(tablet, ...rooms);
  }
});

test('sends again no window that the server has acknowledged', async () => {
  const tablet = await open();
  const [store, execute] = ['set-journal-sync set-journal-sync', 'set-journal-sync execute-journal-sync'];
  const uploads = async () =>
    (await commands.officeRequests(office)).filter((name) => name.startsWith('set-journal'));
  await tablet.sync.start();
  for (const name of ['cuisine', 'cave']) await inspect(tablet, name);
  await commands.troubleOffice(office, {
    action: 'set-journal-sync',
    step: 'set-journal-sync',
    fault: 'garbage',
    after: 3,
  });
  await expect(tablet.sync.start()).rejects.toThrow(UNREADABLE);
  expect(await uploads()).toEqual([
    'set-journal-sync create-import-process',
    ...Array<string>(6).fill(store),
  ]);

  await commands.troubleOffice(office, null);
  await inspect(tablet, 'salon');
  await tablet.sync.start();
  const resumed = [store, execute, execute];
  const later = ['set-journal-sync create-import-process', store, store, execute, execute];
  expect(await uploads()).toEqual([...resumed, ...later]);
  await expectSameRows(tablet, 'cuisine', 'cave', 'salon');
});

test('bears that its page is closed at any moment', async () => {
  const tablet = await open();
  await tablet.sync.start();
  const rooms = Array.from({ length: 5 }, (_, index) => `pièce ${index}`);
  for (const name of rooms) await inspect(tablet, name);
  await commands.queryOffice(office, `UPDATE QN_KEYS SET LABEL = 'Cave'`);
  await (await Database.open(database)).close();
  for (let lifetime = 10; !(await synchroniseAlone(lifetime)); lifetime += 40);
  const next = await openTablet(database);
  await expectSameRows(next, ...rooms);
  expect(await next.rows('SELECT LABEL FROM QN_KEYS')).toEqual([{ LABEL: 'Cave' }]);
});

test('says that a password or a right has changed, and goes on once that is settled', async () => {
  const tablet = await open();
  await tablet.sync.start();
  await inspect(tablet, 'cuisine');
  const change = (values: string) => commands.queryOffice(office, `UPDATE OFFICE_ACCOUNTS SET ${values}`);
  const fails = (code: string, message: string) =>
    expect(tablet.sync.start()).rejects.toMatchObject({ code: ERROR.LOGIN, result: { code, message } });
  await change('MOBILE = 0');
  await fails('NOT_MOBILE_USER_ERROR', 'Utilisateur non mobile');
  await change('MOBILE = 1');
  tablet.session.setCredentials('claire', 'ancien');
  await fails('AUTHENTICATION_ERROR', "Nom d'utilisateur ou mot de passe incorrect");
  await tablet.authentication.authenticate('claire', PASSWORD);
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
});

test('makes a table anew whose description has changed, with the work that was not sent yet', async () => {
  const tablet = await open();
  await tablet.sync.start();
  await inspect(tablet, 'cuisine');
  await commands.changeOffice(office, ROOMS, 'COLOUR');
  await commands.queryOffice(office, `UPDATE ${ROOMS} SET COLOUR = 'bleu'`);
  await commands.troubleOffice(office, { action: 'set-table-hash', step: ROOMS, fault: 'garbage' });
  await expect(tablet.sync.start()).rejects.toThrow(UNREADABLE);
  await commands.troubleOffice(office, null);
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
  expect(await tablet.rows(`SELECT COLOUR FROM ${ROOMS} ORDER BY COLOUR`)).toEqual([
    { COLOUR: null },
    { COLOUR: 'bleu' },
  ]);
});

test('keeps what the inspector changes while it runs', async () => {
  const tablet = await open();
  await tablet.sync.start();
  let work: Promise<unknown> | undefined;
  const listener = subscribe('sync-service/import-list', () => {
    work ??= inspect(tablet, 'cuisine').then(() => tablet.db.updateData(ROOMS, { FINISHED: 1 }, { ID: 1 }));
  });
  await tablet.sync.start();
  listener.remove();
  await work;
  const finished = `SELECT REFERENCE, FINISHED FROM ${ROOMS} ORDER BY REFERENCE`;
  const rooms = [
    { REFERENCE: 'cuisine', FINISHED: null },
    { REFERENCE: 'séjour de Claire', FINISHED: 1 },
  ];
  expect(await tablet.rows(finished)).toEqual(rooms);
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
  expect(await tablet.rows(finished)).toEqual(rooms);
});

test('does not mind a clock that jumps', async () => {
  const tablet = await open();
  try {
    for (const [year, name] of [
      [2040, 'cuisine'],
      [1999, 'cave'],
      [2026, 'salon'],
    ] as const) {
      vi.useFakeTimers({ toFake: ['Date'], now: new Date(year, 0, 1) });
      const finished = vi.fn<(duration: number) => void>();
      const listener = subscribe('sync-service/finished', finished);
      await tablet.sync.start();
      listener.remove();
      await inspect(tablet, name);
      expect(finished.mock.lastCall?.[0]).toBeLessThan(60);
      expect(tablet.sync.getLastSynchronizationDate()?.getFullYear()).toBe(year);
    }
    await tablet.sync.start();
    await expectSameRows(tablet, 'cuisine', 'cave', 'salon');
  } finally {
    vi.useRealTimers();
  }
});

/** Synchronises in a page of its own, which lives so many milliseconds longer; gives whether the run has ended. */
async function synchroniseAlone(lifetime: number): Promise<boolean> {
  const frame = document.createElement('iframe');
  Object.assign(frame, { name: database, src: '/office/' });
  const loaded = new Promise((resolve) => frame.addEventListener('load', resolve));
  document.body.append(frame);
  await loaded;
  const page = frame.contentDocument ?? document;
  // The test runner follows the imports of every page.
  const runner = '__vitest_browser_runner__';
  Object.assign(page.defaultView ?? {}, { [runner]: Reflect.get(window, runner) });
  const script = page.createElement('script');
  script.type = 'module';
  script.src = new URL('../testing/runAlone.ts', import.meta.url).href;
  page.head.append(script);
  await expect.poll(() => page.title, { timeout: 10_000, interval: 5 }).not.toBe('');
  await new Promise((resolve) => setTimeout(resolve, lifetime));
  const hasEnded = page.title === 'done';
  frame.remove();
  return hasEnded;
}

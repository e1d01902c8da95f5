/*
 * Exports and imports dumps through the real services and a real database. Before each test the
 * device gets rows, a journal entry, a sign-in and a draft, and after each it is emptied. Whole
 * exports serve as the measure of what a device holds: they are compared before and after a round
 * trip, and around imports that must fail without a trace.
 */
import { afterAll, afterEach, beforeEach, expect, test, vi } from 'vitest';
import Database from 'platform/database/Database';
import { dropDrafts, keepDraft } from 'platform/database/drafts';
import { describe as describeTable } from 'orvane/db/testing/openLocalData';
import ServiceConfig from 'orvane/manager/config/ServiceConfig';
import ServiceManager from 'orvane/manager/ServiceManager';
import { readDump, type Dump } from './Dump';

/**
 * A random name keeps the run apart from databases that others left; the last hook drops it.
 */
const name = `test-${crypto.randomUUID()}`;
const config = new ServiceConfig({
  files: ['orvane', 'synchro', 'config', 'dump'].map((each) => `${each}/config/service-manager.cfg`),
  applicationConfig: {
    db: { name },
    sync: {
      authKeyName: 'test',
      version: () => Promise.resolve({ default: { framework: { version: '2' } } }),
    },
    version: { application: { id: 'IF' } },
    dump: {},
    config: {},
  },
});
await config.loadConfig();
const services = new ServiceManager(config);
const [db, session, tableInfo, dumps, settings] = await services.get([
  'db',
  'auth-session',
  'table-info-adapter',
  'dump/dump-service',
  'config/service/ConfigManagementService',
]);

/**
 * One description serves twice: its script makes the table, and the catalogue holds it so that an
 * import can make the table again.
 */
const rooms = describeTable(['QN_ROOMS', { ID: 'INTEGER PRIMARY KEY', LABEL: 'TEXT', SIZE: 'FLOAT(9,2)' }]);

/** A device after a morning's work: signed in, with a colleague's rows and a change of theirs still to be sent. */
beforeEach(async () => {
  vi.spyOn(console, 'warn').mockReturnValue();
  tableInfo.set({ items: [rooms] });
  await db.query(rooms.SCRIPT);
  await db.insertBatch('QN_ROOMS', [
    { ID: 7, LABEL: 'Séjour', SIZE: 21.5 },
    { ID: 9, LABEL: null },
  ]);
  // Unlike the batch above, this insert is journalled: the first test finds three rows but a
  // single entry. The PID set next is a mark to know that entry by after the round trip.
  await db.insertData('QN_ROOMS', { LABEL: 'Cave "B"' });
  await db.query('UPDATE JOURNALSYNC SET PID = 42');
  session.setHost('https://edl.example');
  session.setCredentials('hugo', 'serrure', 'M7');
  // Takes the place of the sign-in before it; the tests expect claire alone.
  session.setCredentials('claire', 'visite', 'M7');
  session.setLogged(true);
  localStorage.setItem('errorOnImportData', '0');
  // Another file's tests may have left theirs.
  await dropDrafts();
  keepDraft('3 visitRoom 7', { text: 'Joint noirci' });
});

afterEach(() => settings.deleteAll());

afterAll(async () => {
  localStorage.clear();
  sessionStorage.clear();
  await (await Database.open(name)).drop();
});

/**
 * Goes through JSON text, as a dump does on its way to another device, and then through the same
 * check as a real import.
 */
const travelled = (dump: Dump): Dump => readDump(JSON.parse(JSON.stringify(dump)));

test('a device that was emptied comes back whole: rows, journal, sign-in, and what is half-written', async () => {
  const dump = travelled(await dumps.export());
  expect(dump.database?.['QN_ROOMS']).toHaveLength(3);
  expect(dump.database?.['JOURNALSYNC']).toMatchObject([{ NOMTABLE: 'QN_ROOMS', PID: 42 }]);
  // The password may travel only enciphered, never as plain text.
  expect(JSON.stringify(dump)).not.toContain('visite');
  expect(dump.drafts).toEqual({ '3 visitRoom 7': { text: 'Joint noirci' } });

  await settings.deleteAll();
  const emptied = await dumps.export();
  // Emptying leaves the application's own two tables, the journal without entries and the other
  // with one row.
  expect(emptied.database).toEqual({ JOURNALSYNC: [], QNM_SYNCHRO_MANAGER_UPDATES: [expect.anything()] });
  expect(emptied.localStorage).not.toHaveProperty('host');
  expect(emptied.drafts).toEqual({});
  expect(session.getUsername()).toBeNull();

  await dumps.import(dump);
  // Equality of the whole also shows that the import adds nothing: a journal entry for a restored
  // row would make the two differ.
  expect(await dumps.export()).toEqual(dump);
  // The password is readable again because the keys that decipher it stayed on the device and were
  // never part of the dump.
  expect([session.getHost(), session.getUsername(), session.getPassword()]).toEqual([
    'https://edl.example',
    'claire',
    'visite',
  ]);
  expect(session.isLogged()).toBe(true);
});

test('a dump from elsewhere writes into the tables of its catalogue alone, and only what they can hold', async () => {
  const dump = travelled(await dumps.export());
  const table = describeTable(['QN_EVIL', { ID: 'INTEGER PRIMARY KEY' }]);
  // Holds values and a column name written as SQL, a column that the table lacks, and tables that
  // the catalogue doesn't describe. The label must arrive as mere text, and the foreign columns
  // must be dropped.
  await dumps.import({
    localStorage: { TABLESYNC: JSON.stringify({ items: [rooms, table] }), 'key:authKey': 'theirs' },
    database: {
      QN_ROOMS: [{ ID: 1, LABEL: "'); DROP TABLE QN_ROOMS; --", '`ID`) SELECT 1; --': 2, COLOUR: 'red' }],
      QN_EVIL: [{ ID: 1 }],
      JOURNALSYNC: [
        {
          JOURNALSYNCID: 5,
          NOMTABLE: 'QN_ROOMS',
          HORODATAGE: 1,
          NATURE: 'I',
          REQUETE: '',
          VALEURS: '',
          OWNER: 'them',
        },
      ],
      QN_FOREIGN: [{ ID: 1 }],
      QNM_ROOMS_HASH: [{ KEYVAL: '1' }],
      sqlite_master: [{ name: 'x' }],
    },
  });
  const { database, localStorage: texts } = await dumps.export();
  expect(database).toMatchObject({
    QN_ROOMS: [{ ID: 1, LABEL: "'); DROP TABLE QN_ROOMS; --" }],
    JOURNALSYNC: [{ JOURNALSYNCID: 5 }],
  });
  // toMatchObject passes over further members, so the names are compared in full. QN_FOREIGN and
  // QNM_ROOMS_HASH would show here had they been made, since the export's pattern accepts both.
  expect(Object.keys(database ?? {}).toSorted()).toEqual([
    'JOURNALSYNC',
    'QNM_SYNCHRO_MANAGER_UPDATES',
    'QN_EVIL',
    'QN_ROOMS',
  ]);
  // The dump names no host, so the old one must be gone: texts are replaced, not merged.
  expect(texts).not.toHaveProperty('host');
  expect(session.getPassword()).toBeNull();

  // Its own credentials, which no other device can read, are still good for the dump of before.
  await dumps.import(dump);
  expect(session.getPassword()).toBe('visite');
});

test('a device whose tables can’t be dropped keeps its own name for its own work', async () => {
  vi.spyOn(console, 'error').mockReturnValue();
  const before = await dumps.export();
  // A table that the deletion stumbles over. It fails in the prepare step, before the dump's texts
  // are put in place, so neither the other host nor M8 may reach the device.
  await db.query('CREATE TABLE "no plain name" (ID INTEGER)');
  const dump = { localStorage: { host: 'https://other.example', mobileId: 'M8' }, database: {} };
  await expect(dumps.import(dump)).rejects.toThrow('no plain name');
  // The hook after the test empties the database too, and would fail on the same table.
  await db.query('DROP TABLE "no plain name"');
  expect(await dumps.export()).toEqual(before);
});

test('texts that the storage has no room for leave the device as it was', async () => {
  const before = await dumps.export();
  // Six million characters are more than browsers usually grant a site's local storage. The trial
  // in prepare meets the refusal and puts the old texts back, before the database is emptied.
  const dump = {
    localStorage: { host: 'https://other.example', TABLESYNC: 'x'.repeat(6_000_000) },
    database: {},
  };
  await expect(dumps.import(dump)).rejects.toThrow();
  expect(await dumps.export()).toEqual(before);
});

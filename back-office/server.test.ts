import { randomBytes } from 'node:crypto';
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { type BackOffice, type Options, startBackOffice } from './server.ts';
import Device from './testing/Device.ts';
import { smallAgency } from './testing/agency.ts';

let folder: string;
let office: BackOffice;
let devices: Device[];
let warnings: string[];

beforeEach(() => {
  folder = mkdtempSync(join(tmpdir(), 'back-office-'));
  devices = [];
  warnings = [];
});

afterEach(async () => {
  for (const device of devices) device.close();
  await office.close();
  rmSync(folder, { recursive: true });
});

async function open(options: Partial<Options> = {}): Promise<void> {
  office = await startBackOffice({
    agency: smallAgency,
    folder,
    warn: (message) => warnings.push(message),
    ...options,
  });
}

function device(username: 'claire' | 'hugo' | 'admin', password?: string): Device {
  const passwords = { claire: 'clé d’or', hugo: 'serrure', admin: 'bureau' };
  const file = join(folder, `device-${devices.length}.db`);
  const made = new Device(office.url, file, username, password ?? passwords[username]);
  devices.push(made);
  return made;
}

async function synchronised(username: 'claire' | 'hugo'): Promise<Device> {
  const made = device(username);
  await made.synchronise();
  return made;
}

function labels(rows: Record<string, unknown>[], column: string): string[] {
  return rows.map((row) => String(row[column])).toSorted((one, other) => one.localeCompare(other));
}

test('gives each inspector their own visits and what hangs on them, and nothing twice', async () => {
  await open();
  const claire = await synchronised('claire');
  expect(labels(claire.rows('QN_VISITS'), 'LABEL')).toEqual(['Visite de Claire']);
  expect(labels(claire.rows('QN_VISIT_ROOMS'), 'REFERENCE')).toEqual(['séjour de Claire']);
  expect(claire.rows('QN_ARTICLE_COMPONENTS')).toHaveLength(2);
  expect(await claire.import()).toBe(0);
});

test('brings what one device writes to another of the same inspector', async () => {
  await open();
  const tablet = await synchronised('claire');
  const phone = await synchronised('claire');
  const room = tablet.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, ID_ROOM: 4, REFERENCE: 'cuisine' });
  const comment = tablet.add('QN_VISIT_COMMENTS', {
    ID_VISIT_ROOM: room,
    COMMENT: 'Évier "fendu"',
    REFERENCE: 'c',
  });
  const photo = {
    REFTABLE: 'QN_VISIT_COMMENTS',
    REFID: comment,
    REFSUBID: 1,
    DONNEES: 'AAA+/w=='.repeat(99),
  };
  tablet.add('QNR_FICHIERS', photo);
  tablet.add('QN_VISIT_KEYS', {
    ID_VISIT_ESTATE: 1,
    GIVEN_QUANTITY: 2,
    RETURNED_QUANTITY: null,
    REFERENCE: 'k',
  });
  tablet.change('QN_VISITS', 1, { STATUS: 'V', ID_COWORKER: 12 });
  await tablet.synchronise();
  await phone.synchronise();
  expect(roomsWithComments(phone)).toEqual([`cuisine: Évier "fendu" ${photo.DONNEES}`, 'séjour de Claire: ']);
  expect(phone.rows('QN_VISITS')).toMatchObject([{ STATUS: 'V', ID_COWORKER: 11 }]);
  expect(await tablet.import()).toBe(0);

  phone.change('QN_VISIT_KEYS', 1, { GIVEN_QUANTITY: null, RETURNED_QUANTITY: 2 });
  phone.remove('QN_VISIT_ROOMS', 1);
  await phone.synchronise();
  await tablet.synchronise();
  expect(tablet.rows('QN_VISIT_KEYS')).toMatchObject([{ GIVEN_QUANTITY: null, RETURNED_QUANTITY: 2 }]);
  expect(labels(tablet.rows('QN_VISIT_ROOMS'), 'REFERENCE')).toEqual(['cuisine']);
});

/** Each room with the comments written in it, and their photos. */
function roomsWithComments(made: Device): string[] {
  const photos = new Map(made.rows('QNR_FICHIERS').map((photo) => [photo['REFID'], photo['DONNEES']]));
  const comments = made.rows('QN_VISIT_COMMENTS').map((comment) => ({
    room: comment['ID_VISIT_ROOM'],
    text: `${comment['COMMENT']} ${photos.get(comment['ID'] ?? null) ?? '-'}`,
  }));
  const rooms = made.rows('QN_VISIT_ROOMS').map((room) => ({
    text: `${room['REFERENCE']}: ${labels(
      comments.filter((comment) => comment.room === room['ID']),
      'text',
    ).join()}`,
  }));
  return labels(rooms, 'text');
}

test('keeps rows apart to which two devices gave the same number, with what hangs on them', async () => {
  await open();
  const tablet = await synchronised('claire');
  const phone = await synchronised('claire');
  const addRoom = (made: Device, name: string): number => {
    const room = made.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: name });
    const comment = made.add('QN_VISIT_COMMENTS', {
      ID_VISIT_ROOM: room,
      COMMENT: name,
      REFERENCE: `c ${name}`,
    });
    made.add('QNR_FICHIERS', {
      REFTABLE: 'QN_VISIT_COMMENTS',
      REFID: comment,
      REFSUBID: 1,
      DONNEES: `(${name})`,
    });
    return room;
  };
  const kitchen = addRoom(tablet, 'cuisine');
  const cellar = addRoom(phone, 'cave');
  expect(cellar).toBe(kitchen);
  await tablet.synchronise();

  // The phone's import is cut off before its first table: its next lines still speak of its own numbers.
  await phone.signIn();
  await phone.export();
  await phone.import(() => false);
  phone.add('QN_VISIT_COMMENTS', { ID_VISIT_ROOM: cellar, COMMENT: 'cave humide', REFERENCE: 'humide' });
  phone.change('QN_VISIT_ROOMS', cellar, { FINISHED: 1 });
  // So does the tablet, whose room has got another number meanwhile.
  tablet.add('QN_VISIT_COMMENTS', { ID_VISIT_ROOM: kitchen, COMMENT: 'cuisine sèche', REFERENCE: 'sèche' });
  await phone.synchronise();
  await tablet.synchronise();
  await phone.synchronise();

  const expected = [
    'cave: cave (cave),cave humide -',
    'cuisine: cuisine (cuisine),cuisine sèche -',
    'séjour de Claire: ',
  ];
  expect(roomsWithComments(tablet)).toEqual(expected);
  expect(roomsWithComments(phone)).toEqual(expected);
  expect(tablet.rows('QN_VISIT_ROOMS').filter((room) => room['FINISHED'] === 1)).toMatchObject([
    { REFERENCE: 'cave' },
  ]);
  expect(await tablet.import()).toBe(0);
});

test('gives devices the last of two photos of one home, and keeps both', async () => {
  await open();
  const tablet = await synchronised('claire');
  const phone = await synchronised('claire');
  const ofHome = { REFTABLE: 'QN_VISIT_ESTATES', REFID: 1, REFSUBID: 1 };
  tablet.add('QNR_FICHIERS', { ...ofHome, DONNEES: 'first' });
  phone.add('QNR_FICHIERS', { ...ofHome, DONNEES: 'last' });
  await tablet.synchronise();
  await phone.synchronise();
  await tablet.synchronise();
  expect(labels(tablet.rows('QNR_FICHIERS'), 'DONNEES')).toEqual(['last']);
  expect(labels(phone.rows('QNR_FICHIERS'), 'DONNEES')).toEqual(['last']);
  expect(office.database.all('SELECT 1 FROM QNR_FICHIERS')).toHaveLength(2);
});

test('a table that changes in the office is described anew, and its rows come with the new column', async () => {
  await open();
  const claire = device('claire');
  await claire.signIn();
  office.addColumn('QN_KEYS', 'COLOUR', 'TEXT');
  office.database.run(`UPDATE QN_KEYS SET COLOUR = 'rouge'`);
  await claire.import((table) => table === 'QN_KEYS');
  expect(claire.rows('QN_KEYS')).toMatchObject([{ LABEL: 'Porte palière', COLOUR: 'rouge' }]);
});

test.each([
  ['login', '', 'drop'],
  ['set-journal-sync', 'create-import-process', 'lose-answer'],
  ['set-journal-sync', 'set-journal-sync', 'lose-answer'],
  ['set-journal-sync', 'set-journal-sync', 'garbage'],
  ['set-journal-sync', 'execute-journal-sync', 'lose-answer'],
  ['set-journal-sync', 'execute-journal-sync', 'error-page'],
  ['get-liste-tables', '', 'lose-answer'],
  ['set-table-hash', 'QN_VISIT_ROOMS', 'lose-answer'],
] as const)(
  'a run that fails at %s %s (%s) is taken up again, and every line counts once',
  async (...fault) => {
    let isBroken = false;
    await open({
      fault: (action, step) => (isBroken && action === fault[0] && step === fault[1] ? fault[2] : undefined),
    });
    const claire = await synchronised('claire');
    for (let number = 1; number <= 7; number++) {
      claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: `pièce ${number}` });
    }
    isBroken = true;
    await expect(claire.synchronise()).rejects.toThrow();
    isBroken = false;
    claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: 'pièce 8' });
    await claire.synchronise();
    const expected = [...[1, 2, 3, 4, 5, 6, 7, 8].map((number) => `pièce ${number}`), 'séjour de Claire'];
    expect(labels(claire.rows('QN_VISIT_ROOMS'), 'REFERENCE')).toEqual(expected);
    expect(office.database.all('SELECT ID FROM QN_VISIT_ROOMS')).toHaveLength(expected.length + 1);
  },
);

test('a line whose parent comes later waits for it', async () => {
  await open();
  const claire = await synchronised('claire');
  const comment = [
    'c',
    'QN_VISIT_COMMENTS',
    'INSERT INTO QN_VISIT_COMMENTS (ID_VISIT_ROOM, ID) VALUES(?, ?)',
  ] as const;
  claire.write(comment[1], 'INSERT', comment[2], [3, 1], comment[0]);
  await claire.export();
  expect(office.database.all('SELECT * FROM QN_VISIT_COMMENTS')).toEqual([]);
  claire.add('QN_VISIT_ROOMS', { ID: 3, ID_VISIT_ESTATE: 1, REFERENCE: 'cave' });
  await claire.export();
  expect(office.database.all('SELECT ID_VISIT_ROOM FROM QN_VISIT_COMMENTS')).toEqual([{ ID_VISIT_ROOM: 3 }]);
});

test('refuses the wrong person, and says so in the form that devices read', async () => {
  await open();
  expect(await device('claire', 'serrure').signIn()).toMatchObject({ result: false, error_number: 1 });
  expect(await device('admin').signIn()).toMatchObject({ result: false, error_number: 10 });
  expect(await device('admin').post('is-admin')).toMatchObject({ result: true });
  expect(await device('claire').post('is-admin')).toMatchObject({ result: false });
  await expect(device('claire').post('get-liste-tables')).rejects.toThrow('401');
  await expect(device('claire', '').post('set-table-hash', { tableName: 'QN_KEYS' })).rejects.toThrow('401');
});

test('an inspector can neither read nor write the visits of another', async () => {
  await open();
  const claire = await synchronised('claire');
  claire.write(
    'QN_VISIT_ROOMS',
    'UPDATE',
    'UPDATE QN_VISIT_ROOMS SET COMMENT = ? WHERE ID = "2"',
    ['!'],
    null,
  );
  claire.write('QN_VISIT_ROOMS', 'DELETE', 'DELETE FROM QN_VISIT_ROOMS WHERE ID = "2"', [], null);
  claire.write(
    'QN_VISIT_ROOMS',
    'INSERT',
    'INSERT INTO QN_VISIT_ROOMS (ID_VISIT_ESTATE, ID) VALUES(?, ?)',
    [2, 9],
    null,
  );
  await claire.synchronise();
  const rooms = office.database.all('SELECT COMMENT FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = 2');
  expect(rooms).toEqual([{ COMMENT: null }]);
  expect(warnings).toHaveLength(3);
});

test('refuses a window with a text that no device writes, and keeps nothing of it', async () => {
  await open();
  const claire = await synchronised('claire');
  claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1 });
  claire.write('QN_VISITS', 'DELETE', 'DELETE FROM QN_VISITS', [], null);
  await expect(claire.export()).rejects.toThrow('Not a statement');
  expect(office.database.all('SELECT * FROM OFFICE_JOURNAL')).toEqual([]);
});

test('keeps everything when it is stopped and started again', async () => {
  await open();
  const claire = await synchronised('claire');
  claire.change('QN_VISIT_ROOMS', 1, { COMMENT: 'Repeint' });
  await claire.synchronise();
  await office.close();
  await open();
  expect(office.database.get('SELECT COMMENT FROM QN_VISIT_ROOMS WHERE ID = 1')).toEqual({
    COMMENT: 'Repeint',
  });
  await office.close();
  await open({ fresh: true });
  expect(office.database.get('SELECT COMMENT FROM QN_VISIT_ROOMS WHERE ID = 1')).toEqual({ COMMENT: null });
});

test('speaks the first protocol: a chunk counts once, whatever upload it comes in', async () => {
  await open({ version: 1 });
  const claire = await synchronised('claire');
  claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: 'cave' });
  const chunk = { tableName: 'JOURNALSYNC', data: JSON.stringify({ items: claire.rows('JOURNALSYNC') }) };
  const first = await claire.post('set-journal-sync', chunk);
  expect(first).toMatchObject({ version: '1', result: 'true' });
  expect(await claire.post('set-journal-sync', { ...chunk, pid: String(first.pid) })).toEqual(first);
  await claire.post('set-journal-sync', chunk);
  expect(office.database.all(`SELECT 1 FROM QN_VISIT_ROOMS WHERE REFERENCE = 'cave'`)).toHaveLength(1);
});

test('a photo of twenty megabytes arrives whole', async () => {
  await open();
  const claire = await synchronised('claire');
  const photo = randomBytes(20_000_000).toString('base64');
  claire.add('QNR_FICHIERS', { REFTABLE: 'QN_VISIT_ESTATES', REFID: 1, REFSUBID: 1, DONNEES: photo });
  await claire.export();
  const stored = office.database.get('SELECT DONNEES FROM QNR_FICHIERS');
  expect(stored?.['DONNEES'] === photo).toBe(true);
});

test('a device is not cut off while the office is busy with another', async () => {
  await open();
  const claire = await synchronised('claire');
  // Holds the whole process, as a large table does, for longer than Node.js keeps a connection by itself.
  Atomics.wait(new Int32Array(new SharedArrayBuffer(4)), 0, 0, 6500);
  expect(await claire.signIn()).toMatchObject({ result: true });
});

test('serves the built page, and nothing beside it', async () => {
  const pages = join(folder, 'dist');
  mkdirSync(join(pages, 'assets'), { recursive: true });
  writeFileSync(join(pages, 'index.html'), '<!doctype html>');
  writeFileSync(join(pages, 'assets', 'database-a1B2c3D4.wasm'), '');
  writeFileSync(join(folder, 'secret.txt'), '');
  await open({ pages });
  const facts = async (path: string) => {
    const { status, headers } = await fetch(office.url + path);
    return [status, headers.get('Content-Type'), headers.get('Cache-Control')];
  };
  expect(await facts('/?a=b')).toEqual([200, 'text/html; charset=utf-8', 'no-cache']);
  expect(await facts('/assets/database-a1B2c3D4.wasm')).toEqual([
    200,
    'application/wasm',
    'public, max-age=31536000, immutable',
  ]);
  expect((await facts('/%2e%2e/secret.txt'))[0]).toBe(404);
  expect((await facts('/..%2fsecret.txt'))[0]).toBe(404);
});

/*
 * Runs a real back office in a temporary folder and lets simulated devices talk to it, then
 * compares what the devices and the office's database hold. Each test has to call open first:
 * device reads the address of the office, and the clean-up closes it. The folder outlives a call
 * of open, so a test that closes and opens again restarts on what was kept. Faults are injected
 * through the options, and warnings gather in a list that tests can count.
 */
import { randomBytes } from 'node:crypto';
import { mkdirSync, mkdtempSync, readdirSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { afterEach, beforeEach, expect, test } from 'vitest';
import type { Row } from './Database.ts';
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

// The devices keep their files in the folder, and so does the office: all are closed before it is
// removed.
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

/**
 * The count of devices goes into the file name, so two devices of one inspector keep separate
 * databases. An empty password is passed on as it is: only a missing one is replaced.
 */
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

/**
 * Sorted, so that a comparison does not depend on the order in which a database gives its rows.
 */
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
  // The quotes here, and the plus, slash and equals signs of the photo, are what a faulty quoting
  // or form encoding would spoil.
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
  // The status may change, but the visit stays with inspector 11: the other number is sent along
  // and must not take effect.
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
  // Keyed by the row that a photo hangs on: of several photos of one comment, the last one read
  // stays.
  const photos = new Map(made.rows('QNR_FICHIERS').map((photo) => [photo['REFID'], photo['DONNEES']]));
  const comments = made.rows('QN_VISIT_COMMENTS').map((comment) => ({
    room: comment['ID_VISIT_ROOM'],
    text: `${comment['COMMENT']} ${photos.get(comment['ID'] ?? null) ?? '-'}`,
  }));
  // A comment whose room is missing would not show. A room without comments ends after its colon,
  // and a comment without a photo ends in a dash.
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
  // The same name goes into the room, its comment and its photo, so a row that lands under the
  // wrong parent shows in the text.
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
  // The test depends on this clash: with two different numbers, nothing would have to be kept
  // apart.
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
  // Three runs are needed: the phone sends its lines, the tablet sends its own and fetches the
  // phone's, and the phone then fetches the tablet's.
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
  // The column appears between signing in and importing, so nothing learnt at sign-in can tell of
  // it.
  office.addColumn('QN_KEYS', 'COLOUR', 'TEXT');
  office.database.run(`UPDATE QN_KEYS SET COLOUR = 'rouge'`);
  await claire.import((table) => table === 'QN_KEYS');
  expect(claire.rows('QN_KEYS')).toMatchObject([{ LABEL: 'Porte palière', COLOUR: 'rouge' }]);
});

// Each case names an action, its step, or an empty text where none is meant, and the way it fails.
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
    // Read at each request, so the first synchronisation runs whole, the next one breaks, and the
    // one after that can make up for it.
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
    // A new line joins those under way, so the run that is taken up has both old and new ones to
    // deliver.
    claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: 'pièce 8' });
    await claire.synchronise();
    const expected = [...[1, 2, 3, 4, 5, 6, 7, 8].map((number) => `pièce ${number}`), 'séjour de Claire'];
    expect(labels(claire.rows('QN_VISIT_ROOMS'), 'REFERENCE')).toEqual(expected);
    // The office has one room more than Claire sees, the one of Hugo: 8 new, 1 of hers and 1 of
    // his make 10. A line counted twice would give 11.
    expect(office.database.all('SELECT ID FROM QN_VISIT_ROOMS')).toHaveLength(expected.length + 1);
  },
);

/** The lines that the office has kept without executing them. */
function linesSetAside(): Row[] {
  return office.database.all(
    `SELECT REQUETE, VALEURS FROM OFFICE_JOURNAL WHERE STATE <> 'done' ORDER BY SEQ`,
  );
}

test('a line that cannot be applied is kept and logged, and never tried against later rows', async () => {
  await open();
  const claire = await synchronised('claire');
  // Neither room 3 nor photo 1 exists at this point, so the office can apply neither line.
  claire.add('QN_VISIT_ROOM_COMPONENTS', { ID_VISIT_ROOM: 3, REFERENCE: 'évier' });
  claire.remove('QNR_FICHIERS', 1);
  await claire.synchronise();

  claire.deleteDatabase();
  await claire.synchronise();
  // These rows take the very numbers that the two lines named. If the office tried those again,
  // the sink would land in the cellar and the photo would be deleted.
  claire.add('QN_VISIT_ROOMS', { ID: 3, ID_VISIT_ESTATE: 1, REFERENCE: 'cave' });
  claire.add('QNR_FICHIERS', { ID: 1, REFTABLE: 'QN_VISIT_ESTATES', REFID: 1, DONNEES: 'façade' });
  await claire.synchronise();

  expect(claire.rows('QN_VISIT_ROOM_COMPONENTS')).toEqual([]);
  expect(labels(claire.rows('QNR_FICHIERS'), 'DONNEES')).toEqual(['façade']);
  expect(linesSetAside()).toMatchObject([
    { VALEURS: '[3,"évier",1]' },
    { REQUETE: 'DELETE FROM QNR_FICHIERS WHERE ID = "1"' },
  ]);
  // One for each line: the later runs did not log them again.
  expect(warnings).toHaveLength(2);
});

test('an upload that a device has given up is kept, and does not mingle with the next one', async () => {
  let isBroken = false;
  await open({ fault: (_, step) => (isBroken && step === 'execute-journal-sync' ? 'drop' : undefined) });
  const claire = await synchronised('claire');
  const kitchen = claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: 'cuisine' });
  claire.add('QN_VISIT_COMMENTS', { ID_VISIT_ROOM: kitchen, COMMENT: 'Évier fendu', REFERENCE: 'c' });
  isBroken = true;
  await expect(claire.synchronise()).rejects.toThrow();
  isBroken = false;

  claire.deleteDatabase();
  await claire.synchronise();
  // The new room gets the number that the kitchen had. Were the old upload still to run, its
  // comment on the sink would appear in the cellar.
  expect(claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: 'cave' })).toBe(kitchen);
  await claire.synchronise();

  expect(roomsWithComments(claire)).toEqual(['cave: ', 'séjour de Claire: ']);
  expect(linesSetAside()).toHaveLength(2);
  // The upload is reported once as a whole, though it holds two lines.
  expect(warnings).toHaveLength(1);
});

test.each(['drop', 'lose-answer'] as const)(
  'lines that come again in another upload count once (%s at the first execution)',
  async (fault) => {
    let isBroken = false;
    await open({ fault: (_, step) => (isBroken && step === 'execute-journal-sync' ? fault : undefined) });
    const claire = await synchronised('claire');
    claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: 'cave' });
    isBroken = true;
    await expect(claire.synchronise()).rejects.toThrow();
    isBroken = false;
    // Makes the device send its lines in a new upload instead of taking up the failed one.
    claire.forgetUpload();
    await claire.synchronise();
    expect(labels(claire.rows('QN_VISIT_ROOMS'), 'REFERENCE')).toEqual(['cave', 'séjour de Claire']);
    expect(warnings).toEqual([]);
  },
);

test('what hangs on a row that was set aside does not land on another row of the same number', async () => {
  await open();
  const tablet = await synchronised('claire');
  const phone = await synchronised('claire');
  // Removes the room in which the tablet is about to put a window, so that the window will find no
  // parent.
  phone.remove('QN_VISIT_ROOMS', 1);
  const cellar = phone.add('QN_VISIT_ROOMS', { ID: 3, ID_VISIT_ESTATE: 1, REFERENCE: 'cave' });
  const door = phone.add('QN_VISIT_ROOM_COMPONENTS', { ID_VISIT_ROOM: cellar, REFERENCE: 'porte' });
  await phone.synchronise();

  const window = tablet.add('QN_VISIT_ROOM_COMPONENTS', { ID_VISIT_ROOM: 1, REFERENCE: 'fenêtre' });
  expect(window).toBe(door);
  // Sends the window without fetching anything, so the next line still names it by the number that
  // the door had on the phone.
  await tablet.export();
  tablet.add('QN_VISIT_WORKS', { ID_VISIT_ROOM_COMPONENT: window, COMMENTS: 'Vitre cassée' });
  await tablet.synchronise();
  expect(tablet.rows('QN_VISIT_WORKS')).toEqual([]);
  // The window and the repair of its glass: a line whose parent was set aside is set aside too.
  expect(linesSetAside()).toHaveLength(2);

  // The door has come to the tablet under a number that means it.
  const [{ ID: number = null } = {}] = tablet.rows('QN_VISIT_ROOM_COMPONENTS');
  tablet.add('QN_VISIT_WORKS', { ID_VISIT_ROOM_COMPONENT: number, COMMENTS: 'Porte voilée' });
  await tablet.synchronise();
  expect(labels(tablet.rows('QN_VISIT_WORKS'), 'COMMENTS')).toEqual(['Porte voilée']);
});

/** Writes a room with all that may hang on it, and the changes that follow; gives way after each line. */
function* inspectRoom(made: Device, name: string): Generator<void> {
  // Adds a row, gives way once, then returns its number, so that yield* both pauses and hands the
  // number on.
  function* add(table: string, values: Row): Generator<void, number> {
    const number = made.add(table, values);
    yield;
    return number;
  }
  const own = { REFERENCE: name };
  const room = yield* add('QN_VISIT_ROOMS', { ...own, ID_VISIT_ESTATE: 1 });
  const inRoom = { ...own, ID_VISIT_ROOM: room };
  const trade = yield* add('QN_VISIT_ROOM_BUILDING_TRADES', inRoom);
  const component = yield* add('QN_VISIT_ROOM_COMPONENTS', inRoom);
  const onComponent = { ...inRoom, ID_VISIT_ROOM_BUILDING_TRADE: trade, ID_VISIT_ROOM_COMPONENT: component };
  const comment = yield* add('QN_VISIT_COMMENTS', onComponent);
  const photo = { REFTABLE: 'QN_VISIT_COMMENTS', REFID: comment, DONNEES: name };
  // The pause lies between adding the blurred photo and removing it, so an upload can carry the
  // one without the other.
  made.remove('QNR_FICHIERS', yield* add('QNR_FICHIERS', { ...photo, DONNEES: 'floue' }));
  yield* add('QNR_FICHIERS', photo);
  const work = yield* add('QN_VISIT_WORKS', onComponent);
  const line = yield* add('QN_VISIT_TENANT_STATEMENTS', { ...own, ID_VISIT_IF: 1 });
  // No pause parts these two changes. A room thus gives way nine times: after each of its eight
  // new rows and once here. The last change follows when the caller asks for more.
  made.change('QN_VISIT_ROOM_COMPONENTS', component, { ...inRoom, FINISHED: 1 });
  made.change('QN_VISIT_WORKS', work, { ...onComponent, TENANT_AMOUNT: 40 });
  yield;
  made.change('QN_VISIT_TENANT_STATEMENTS', line, { TENANT_AMOUNT: 40 });
}

test.each([
  [3, Infinity],
  [3, 7],
  [1, Infinity],
  [1, 7],
] as const)(
  'long chains of new rows arrive whole from two devices (version %i, an upload every %d steps)',
  async (version, steps) => {
    await open({ version });
    const both = [await synchronised('claire'), await synchronised('claire')] as const;
    for (const made of both) made.windowSize = 25;
    const names: string[] = [];
    let step = 0;
    for (let rank = 0; rank < 12; rank++) {
      // The rooms alternate between two devices that fetch nothing from each other meanwhile, so
      // the numbers they give to new rows clash.
      const made = both[rank % 2 ? 1 : 0];
      names.push(`pièce ${rank}`);
      // Twelve rooms make 108 steps, so an upload every 7 steps falls 15 times, in the middle of
      // chains too. With Infinity the remainder is the step itself, never 0, and nothing is sent
      // before the end.
      for (const _ of inspectRoom(made, `pièce ${rank}`)) if (++step % steps === 0) await made.export();
    }
    // The first round delivers what is left on both devices, and the second brings the first
    // device what the other one sent after it.
    for (const made of [...both, ...both]) await made.synchronise();

    // Nearly every join asks for the right parent number as well as the right name. A link to
    // another room's row drops the room from the result, and a row that arrived twice would list
    // it twice. The 1 and the 40 show that the later changes reached their rows.
    const wholeChains = office.database.all(`SELECT R.REFERENCE FROM QN_VISIT_ROOMS R
      JOIN QN_VISIT_ROOM_BUILDING_TRADES T ON (T.ID_VISIT_ROOM, T.REFERENCE) = (R.ID, R.REFERENCE)
      JOIN QN_VISIT_ROOM_COMPONENTS C ON (C.ID_VISIT_ROOM, C.REFERENCE, C.FINISHED) = (R.ID, R.REFERENCE, 1)
      JOIN QN_VISIT_COMMENTS O ON (O.ID_VISIT_ROOM_COMPONENT, O.REFERENCE) = (C.ID, R.REFERENCE)
      JOIN QNR_FICHIERS F ON (F.REFID, F.DONNEES) = (O.ID, R.REFERENCE)
      JOIN QN_VISIT_WORKS W ON (W.ID_VISIT_ROOM, W.ID_VISIT_ROOM_BUILDING_TRADE, W.ID_VISIT_ROOM_COMPONENT,
        W.REFERENCE, W.TENANT_AMOUNT) = (R.ID, T.ID, C.ID, R.REFERENCE, 40)
      JOIN QN_VISIT_TENANT_STATEMENTS S ON (S.REFERENCE, S.TENANT_AMOUNT) = (R.REFERENCE, 40)`);
    expect(labels(wholeChains, 'REFERENCE')).toEqual(names.toSorted());
    expect(warnings).toEqual([]);
    // Whole rows are compared, numbers included: after the exchange, devices and office call a row
    // by the same number.
    for (const table of ['QN_VISIT_WORKS', 'QNR_FICHIERS']) {
      for (const made of both)
        expect(made.rows(table)).toEqual(office.database.all(`SELECT * FROM ${table}`));
    }
  },
);

// The last value tells whether the office takes the links. 0 and an empty text count as no link:
// they do not spoil a valid one beside them, but do not suffice alone.
test.each([
  ['her component and her room', { ID_VISIT_ROOM_COMPONENT: 1, ID_VISIT_ROOM: 1 }, true],
  [
    'her room, beside 0 and ""',
    { ID_VISIT_ROOM_COMPONENT: 0, ID_VISIT_ROOM_BUILDING_TRADE: '', ID_VISIT_ROOM: 1 },
    true,
  ],
  ['her component and his room', { ID_VISIT_ROOM_COMPONENT: 1, ID_VISIT_ROOM: 2 }, false],
  ['her component and a room yet to come', { ID_VISIT_ROOM_COMPONENT: 1, ID_VISIT_ROOM: 3 }, false],
  ['nothing', { ID_VISIT_ROOM_COMPONENT: 0, ID_VISIT_ROOM: '' }, false],
])('every link of a repair must lead to its inspector: %s', async (_, links, isTaken) => {
  await open();
  const claire = await synchronised('claire');
  claire.add('QN_VISIT_ROOM_COMPONENTS', { ID: 1, ID_VISIT_ROOM: 1 });
  claire.add('QN_VISIT_WORKS', { ...links, COMMENTS: 'ajouté' });
  // Links only to her component, and so is accepted in each case. The change that follows then
  // tries the same links as the new row before it, which tests adding and changing alike.
  const work = claire.add('QN_VISIT_WORKS', { ID_VISIT_ROOM_COMPONENT: 1, COMMENTS: 'tel quel' });
  claire.change('QN_VISIT_WORKS', work, { ...links, COMMENTS: 'modifié' });
  await claire.synchronise();
  expect(labels(claire.rows('QN_VISIT_WORKS'), 'COMMENTS')).toEqual(
    isTaken ? ['ajouté', 'modifié'] : ['tel quel'],
  );
  expect((await synchronised('hugo')).rows('QN_VISIT_WORKS')).toEqual([]);
});

test('a repair can still be changed and removed when one of the rows that it names is gone', async () => {
  await open();
  const claire = await synchronised('claire');
  const component = claire.add('QN_VISIT_ROOM_COMPONENTS', { ID_VISIT_ROOM: 1 });
  const links = { ID_VISIT_ROOM: 1, ID_VISIT_ROOM_COMPONENT: component };
  // Both are written while the component is there; the change further down still names it after
  // its removal.
  const [changed, removed] = [claire.add('QN_VISIT_WORKS', links), claire.add('QN_VISIT_WORKS', links)];
  claire.remove('QN_VISIT_ROOM_COMPONENTS', component);
  claire.change('QN_VISIT_WORKS', changed, { ...links, QUANTITY: 2 });
  claire.remove('QN_VISIT_WORKS', removed);
  await claire.synchronise();
  expect(claire.rows('QN_VISIT_WORKS')).toMatchObject([{ ID: changed, QUANTITY: 2 }]);
});

test('refuses the wrong person, and says so in the form that devices read', async () => {
  await open();
  expect(await device('claire', 'serrure').signIn()).toMatchObject({ result: false, error_number: 1 });
  // The password is right here, as the next line shows: this refusal has another cause, and so a
  // number of its own.
  expect(await device('admin').signIn()).toMatchObject({ result: false, error_number: 10 });
  expect(await device('admin').post('is-admin')).toMatchObject({ result: true });
  expect(await device('claire').post('is-admin')).toMatchObject({ result: false });
  await expect(device('claire').post('get-liste-tables')).rejects.toThrow('401');
  await expect(device('claire', '').post('set-table-hash', { tableName: 'QN_KEYS' })).rejects.toThrow('401');
});

test('an inspector can neither read nor write the visits of another', async () => {
  await open();
  const claire = await synchronised('claire');
  // Room 2 and home 2 are Hugo's. The three statements are written out directly, one for each way
  // to alter a row, with his numbers in place of hers.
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
  // A valid line in the same window: it must be refused along with the bad one.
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
  // The same folder, so the office finds its database again. Built anew from the agency, the room
  // would have no comment, as the fresh start below shows.
  await open();
  expect(office.database.get('SELECT COMMENT FROM QN_VISIT_ROOMS WHERE ID = 1')).toEqual({
    COMMENT: 'Repeint',
  });
  await office.close();
  await open({ fresh: true });
  expect(office.database.get('SELECT COMMENT FROM QN_VISIT_ROOMS WHERE ID = 1')).toEqual({ COMMENT: null });
});

test('starts beside a database of another version, and says where that one is kept', async () => {
  await open();
  // Makes the stored description of the tables differ from the one that the program expects, as
  // another version would leave it.
  office.database.run(`UPDATE OFFICE_LAYOUT SET TEXT = 'other tables'`);
  await office.close();
  await open();
  const kept = readdirSync(folder).find((name) => name.startsWith('office-until-'));
  expect(warnings).toEqual([expect.stringContaining(`is kept as ${join(folder, kept ?? '?')}`)]);
  expect((await synchronised('claire')).rows('QN_VISITS')).toHaveLength(1);
});

test('speaks the first protocol: a chunk counts once, whatever upload it comes in', async () => {
  await open({ version: 1 });
  const claire = await synchronised('claire');
  claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: 'cave' });
  const chunk = { tableName: 'JOURNALSYNC', data: JSON.stringify({ items: claire.rows('JOURNALSYNC') }) };
  const first = await claire.post('set-journal-sync', chunk);
  expect(first).toMatchObject({ version: '1', result: 'true' });
  // The same chunk within its upload gets the same answer. The third time it comes without the
  // number of an upload, and still adds no second room.
  expect(await claire.post('set-journal-sync', { ...chunk, pid: String(first.pid) })).toEqual(first);
  await claire.post('set-journal-sync', chunk);
  expect(office.database.all(`SELECT 1 FROM QN_VISIT_ROOMS WHERE REFERENCE = 'cave'`)).toHaveLength(1);
});

test('a strict office lets a device ask one thing at a time', async () => {
  await open({ strict: true });
  const claire = await synchronised('claire');
  // On a busy machine, the first may have its answer before the second is there.
  const askTwice = async () => {
    const ask = () => claire.post('get-liste-tables');
    const both = await Promise.allSettled([ask(), ask()]);
    return both.map(({ status }) => status).toSorted();
  };
  await expect.poll(askTwice).toEqual(['fulfilled', 'rejected']);
  expect(await claire.import()).toBe(0);
});

test('a strict office forgets an upload, and the numbers of its rows, once the device has gone on', async () => {
  await open({ strict: true });
  const claire = await synchronised('claire');
  const [, , attic = 0] = ['cave', 'cuisine', 'grenier'].map((name) =>
    claire.add('QN_VISIT_ROOMS', { ID_VISIT_ESTATE: 1, REFERENCE: name }),
  );
  const comment = (text: string) =>
    claire.add('QN_VISIT_COMMENTS', { ID_VISIT_ROOM: attic, COMMENT: text, REFERENCE: text });
  // This comment travels with its room, in the upload that still knows the attic's number. The
  // second one is written after that upload, and names the attic by the device's number alone.
  comment('sec');
  await claire.export();
  comment('humide');
  await claire.synchronise();
  // What the device calls the attic is the cellar in the office.
  expect(roomsWithComments(claire)).toEqual([
    'cave: humide -',
    'cuisine: ',
    'grenier: sec -',
    'séjour de Claire: ',
  ]);
  // An upload that has run its course is unknown from then on, so a step that names it is refused.
  const step = { action: 'set-journal-sync', pid: 1 };
  expect(await claire.post('set-journal-sync', { data: '{"items":[]}' }, step)).toMatchObject({
    result: false,
    message: 'No upload 1 is under way',
  });
});

test('a photo of twenty megabytes arrives whole', async () => {
  await open();
  const claire = await synchronised('claire');
  const photo = randomBytes(20_000_000).toString('base64');
  claire.add('QNR_FICHIERS', { REFTABLE: 'QN_VISIT_ESTATES', REFID: 1, REFSUBID: 1, DONNEES: photo });
  await claire.export();
  const stored = office.database.get('SELECT DONNEES FROM QNR_FICHIERS');
  // Compared outside the matcher: on failure, toBe would have to report on two texts of some 26.7
  // million characters.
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
  // The eight characters after the hyphen mark the name as hashed, which earns it a year in the
  // cache; index.html has none and is asked for again.
  writeFileSync(join(pages, 'assets', 'database-a1B2c3D4.wasm'), '');
  // Lies one level above the served folder: the last two requests try to reach it.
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
  // fetch resolves %2e%2e itself and asks for /secret.txt. The encoded slash of the next request
  // reaches the office as it stands, and is decoded only there.
  expect((await facts('/%2e%2e/secret.txt'))[0]).toBe(404);
  expect((await facts('/..%2fsecret.txt'))[0]).toBe(404);
});

/*
 * Kills a tablet's browser at chosen moments and checks what the next start finds on the device.
 * Each test begins with an office of its own and a browser profile that has been synchronised
 * once, both in one temporary folder. To stop at an exact point, a test either has the office
 * answer a step with silence or keeps a database statement from the page's worker; it polls until
 * that point is reached, then kills the browser and relaunches it over the same profile. The
 * variables below name the current office, tablet and page, and change with every start, so
 * helpers read them afresh.
 */
import { execFileSync } from 'node:child_process';
import { mkdtemp, rm } from 'node:fs/promises';
import { join, resolve } from 'node:path';
import { chromium, type BrowserContext, type Page } from 'playwright-core';
import { afterEach, beforeEach, expect, test } from 'vitest';
import { accounts, demonstration } from '../back-office/demonstration/index.ts';
import { transferPairs, visitNumbers } from '../back-office/demonstration/visitNumbers.ts';
import { startBackOffice, type BackOffice, type Fault } from '../back-office/server.ts';
import { smallAgency } from '../back-office/testing/agency.ts';
import { findBrowser } from '../scripts/browser.mjs';
import {
  arriveAt,
  button,
  changeServer,
  confirm,
  exportAll,
  findVisit,
  goTo,
  keptOnDevice,
  openVisit,
  popup,
  restored,
  see,
  setServer,
  signIn,
  synchronise,
  tap,
  touch,
  turnTo,
} from './gestures.ts';

/**
 * The parts of the exported JSON that the tests read or alter. The export also carries a
 * sessionStorage, which parsing keeps, so a copy can be restored with everything it had.
 */
interface Dump {
  localStorage: Record<string, string>;
  database: Record<string, object[]>;
}

/**
 * User name and password in the small agency, spread into the gestures. After joinDemonstration
 * she has another password, which those tests write out.
 */
const CLAIRE = ['claire', 'clé d’or'] as const;
const ROOMS = 'QN_VISIT_ROOMS';
const FILES = 'QNR_FICHIERS';
const STORE = 'set-journal-sync';

let folder: string;
let office: BackOffice;
let tablet: BrowserContext;
let page: Page;
/** The steps of uploads and the tables that the tablet has asked for. */
let asked: string[];
/**
 * Looked up again at each request, so a test may replace it while the office runs. Undefined lets
 * the step go its normal way.
 */
let fault: (step: string) => Fault | undefined;

beforeEach(async () => {
  folder = await mkdtemp(resolve('.local-dying-tablet-'));
  asked = [];
  fault = () => undefined;
  office = await startBackOffice({
    agency: smallAgency,
    folder: join(folder, 'office'),
    tables: ['QN_KEYS', 'QN_VISITS', 'QN_VISIT_ESTATES', ROOMS, FILES],
    fault: (_action, step) => {
      // Recorded before the fault is chosen, so a fault that counts the steps in asked already
      // counts the current one.
      if (step) asked.push(step);
      return fault(step);
    },
  });
  // The office must be running by now, since this opens its address.
  await switchOn();
  await setServer();
  await synchronise(...CLAIRE);
  await see('Synchronisation réussie');
});

afterEach(async () => {
  await tablet.close();
  await office.close();
  // Retries help where the browser's files are still busy, or the folder not yet empty, just after
  // closing.
  await rm(folder, { recursive: true, maxRetries: 5 });
});

test('a tablet that dies right after its first synchronisation lets its inspector in without network', async () => {
  await keptOnDevice();
  // The date alone is stored after the success is told.
  const { lastSynchronizationDate: _date, ...counted } = await storedTexts();
  await dieAndStartAgain({ offline: true });
  await signIn(...CLAIRE);
  await arriveAt('Home');
  // Keys added by the new start are accepted, but each text stored before the death must still
  // have its value.
  expect(await storedTexts()).toMatchObject(counted);
});

test('a tablet that dies during an import does not pass for a whole one', async () => {
  // Closing properly puts the first synchronisation on disk. The new start also empties asked,
  // which already held this table from that synchronisation and would satisfy the poll below at
  // once. The fault has to be set afterwards, because switchOn clears it.
  await restart();
  fault = (step) => (step === ROOMS ? 'silence' : undefined);
  await synchronise(...CLAIRE);
  await expect.poll(() => asked).toContain(ROOMS);
  // One that only takes long is no error: whoever signs in beside it is led back to it.
  await touch('Retour');
  await signIn(...CLAIRE);
  await see('Les visites s’ouvriront à la fin de la synchronisation.');
  await arriveAt('synchro');
  // The new start clears the fault, so the error that follows comes from what the device remembers
  // and not from the office.
  await dieAndStartAgain();
  await signIn(...CLAIRE);
  await see("Une erreur est survenue lors de l'importation");
});

test('a tablet that dies during an upload takes it up where it stood', async () => {
  const copy = await dump();
  // A photo travels alone: two windows.
  copy.database['JOURNALSYNC'] = [
    insertion(1, ROOMS, { ID: 5, ID_VISIT_ESTATE: 1, ID_ROOM: 4 }),
    insertion(2, FILES, { ID: 1, REFTABLE: ROOMS, REFID: 5, DONNEES: 'photo' }),
  ];
  await restore(copy);
  await restart();
  // The first window makes the count 1 and passes; the second makes it 2 and gets no answer. The
  // steps before them count 0 and pass too.
  fault = () => (asked.filter((step) => step === STORE).length === 2 ? 'silence' : undefined);
  await synchronise(...CLAIRE);
  await expect.poll(() => asked).toEqual(['create-import-process', STORE, STORE]);
  await dieAndStartAgain();
  await synchronise(...CLAIRE);
  await see('Synchronisation réussie');
  // asked was emptied by the new start. No new import process is created and only one window is
  // sent, the one that got no answer; then the two windows are executed.
  expect(asked.slice(0, 3)).toEqual([STORE, 'execute-journal-sync', 'execute-journal-sync']);
  // Exactly one row: a photo inserted twice would fail here as much as a lost one.
  expect(office.database.all(`SELECT DONNEES FROM ${FILES}`)).toEqual([{ DONNEES: 'photo' }]);
});

test('nothing old comes back to a tablet that dies once it is emptied, or restored', async () => {
  const copy = await dump();
  await restart();
  await changeServer('https://localhost:1');
  await see("n'a pas abouti");
  await dieAndStartAgain();
  // The marker TABLESYNC_CHANGED is set aside; of all other texts only the new address and the
  // import flag may be left.
  const { TABLESYNC_CHANGED: _changed, ...left } = (await dump()).localStorage;
  expect(left).toEqual({ host: 'https://localhost:1', errorOnImportData: '0' });

  // The restored device then has no address of its own, so one that reappears after the death can
  // be told from the copy's.
  delete copy.localStorage['host'];
  await restore(copy);
  await dieAndStartAgain();
  // The settings, on the way to the dump, have put in the address of a device that has none.
  expect(await dump()).toEqual({
    ...copy,
    localStorage: { ...copy.localStorage, host: '<host>' },
    sessionStorage: expect.anything(),
  });
});

test('a tablet that dies as a restore begins keeps no old work under the name of another', async () => {
  const copy = await dump();
  const unsent = [insertion(1, ROOMS, { ID: 5, ID_VISIT_ESTATE: 1, ID_ROOM: 4 })];
  await restore({ ...copy, database: { ...copy.database, JOURNALSYNC: unsent } });
  // Puts the unsent line on disk before the death, so that its survival depends on the restore
  // alone.
  await restart();
  // Called for the screen it leaves open, with an empty text field for beginRestore; its result is
  // not needed.
  await dump();
  const silence = await silenceDatabaseAt('DROP TABLE');
  // Only begun: with the first DROP TABLE unanswered, waiting for the end of the restore would not
  // succeed.
  await beginRestore({ ...copy, localStorage: { ...copy.localStorage, mobileId: 'another' } });
  await expect.poll(silence.isReached).toBe(true);
  await dieAndStartAgain();
  const { localStorage, database } = await dump();
  expect(database['JOURNALSYNC']).toMatchObject(unsent);
  // The mobileId is still the old one and not 'another', so the surviving line keeps its owner,
  // while the flag now marks the data as not whole.
  expect(localStorage).toEqual({ ...copy.localStorage, errorOnImportData: '1' });
});

test('a half-written observation outlives the tablet with its picture, and is offered again on its element; a typed index stands in its field', async () => {
  await joinDemonstration();
  await keptOnDevice();
  const [visit] = office.database.all('SELECT ID FROM QN_VISITS WHERE LABEL = ?', visitNumbers.begun);
  const openRooms = () => goTo('RoomDetail', Number(visit?.['ID']));
  const openMeters = () => goTo('visit-meter', Number(visit?.['ID']));
  const index = () => page.getByLabel('Index actuel').first();
  await openMeters();
  await index().fill('4321');
  // Filling the field returns before the draft is written, and dying earlier would lose it for a
  // reason the test is not about.
  await expect.poll(draftsOnDisk).toContain('4321');
  await openRooms();
  await button('Observation').last().click();
  // The veil of the arriving screen is a dialog too, without a name, and still fades.
  const element = String(await popup(/./).getAttribute('aria-label'));
  // The wait for the file chooser starts together with the touch, or the event could pass unheard.
  const [camera] = await Promise.all([page.waitForEvent('filechooser'), touch('Changer la photo')]);
  await camera.setFiles('back-office/demonstration/photos/cuisine.jpeg');
  const picture = () => page.locator('.new-photo img[src]').getAttribute('src');
  const taken = await picture();
  await page.getByLabel('Nouveau commentaire').pressSequentially('Joint noirci, à refaire');
  await expect.poll(draftsOnDisk).toContain('"Joint noirci, à refaire"');
  await dieAndStartAgain({ offline: true });
  await signIn('claire', 'visite');
  await arriveAt('Home');
  // Waited for from the start: the message stands for a moment only.
  await Promise.all([see(`${element})`), openRooms()]);
  expect(await page.getByRole('dialog', { name: element }).getByRole('textbox').first().inputValue()).toBe(
    'Joint noirci, à refaire',
  );
  expect(await picture()).toBe(taken);
  await touch('Ok');
  await button(/Avec photo.*Joint noirci, à refaire/).waitFor();
  await openMeters();
  expect(await index().inputValue()).toBe('4321');
  await touch('Enregistrer');
  // Saving the observation and the index must leave no draft behind that would be offered again.
  await expect.poll(draftsOnDisk).toBe('[]');
});

test('a tablet that dies during a transfer takes it up again unasked, until it is whole', async () => {
  await joinDemonstration();
  await tap('Retour');
  const [before, after] = transferPairs['PO-O'];
  // Dies twice: first when a room is to be inserted, then, after the transfer was taken up, when a
  // component is. The statement is silenced anew in each round because the patch is lost with the
  // page.
  for (const table of [ROOMS, 'QN_VISIT_ROOM_COMPONENTS']) {
    await arriveAt('Home');
    const silence = await silenceDatabaseAt(`INSERT INTO \`${table}\``);
    await tap("Accéder à l'état des lieux", await findVisit(after));
    await expect.poll(silence.isReached).toBe(true);
    await dieAndStartAgain();
    await signIn('claire', 'visite');
  }
  await arriveAt('Home');
  await openVisit(after);
  await tap('Retour');
  await tap('Synchroniser');
  await tap('Démarrer');
  await see('Synchronisation réussie');
  // Compared at the office after a synchronisation, so the transferred rows must have been
  // complete on the device and uploaded as well.
  expect(componentsOf(after)).toEqual(componentsOf(before));
});

/** For what the small agency is too small for: the tablet is then Claire's of the demonstration. */
async function joinDemonstration(): Promise<void> {
  // The profile folder stays the same while the office gets a new one. This office is started
  // without a fault function, so from here on asked stays empty and setting fault has no effect.
  await tablet.close();
  await office.close();
  const agency = () => ({ accounts, tables: demonstration(new Date()) });
  office = await startBackOffice({ agency, folder: join(folder, 'demonstration') });
  await switchOn();
  await setServer();
  await synchronise('claire', 'visite');
  await see('Synchronisation réussie');
}

/**
 * Opens the same profile each time, which is how data outlives a death. With offline set, the page
 * can load only if the service worker already keeps the application, hence keptOnDevice
 * beforehand.
 */
async function switchOn({ offline = false } = {}): Promise<void> {
  asked = [];
  fault = () => undefined;
  tablet = await chromium.launchPersistentContext(join(folder, 'tablet'), {
    executablePath: findBrowser(),
    hasTouch: true,
    offline,
  });
  page = turnTo(await tablet.newPage());
  await page.goto(office.url);
}

/** A browser that is closed writes down all that it holds. */
async function restart(): Promise<void> {
  await tablet.close();
  await switchOn();
}

/** All of the browser's processes at once: one that outlived the others would still write. */
async function dieAndStartAgain({ offline = false } = {}): Promise<void> {
  const session = await tablet.browser()?.newBrowserCDPSession();
  const processes = (await session?.send('SystemInfo.getProcessInfo'))?.processInfo;
  const leader = processes?.find(({ type }) => type === 'browser');
  if (!leader) throw new Error('The browser does not name its process');
  // Listened for before the kill, so that the closing cannot be missed. The profile must be free
  // before the next browser opens it.
  const gone = tablet.waitForEvent('close');
  // On Windows, /t takes the child processes along. Elsewhere the negative id addresses the whole
  // process group that the browser leads.
  if (process.platform === 'win32') execFileSync('taskkill', ['/pid', String(leader.id), '/t', '/f']);
  else process.kill(-leader.id, 'SIGKILL');
  await gone;
  await switchOn({ offline });
}

function storedTexts(): Promise<Record<string, string>> {
  return page.evaluate(() => Object.fromEntries<string>(Object.entries(localStorage)));
}

/**
 * Leaves the page on the dump screen with its text field emptied, which is where beginRestore
 * expects to be.
 */
async function dump(): Promise<Dump> {
  await page.goto(`${office.url}/#/dump/`);
  await touch('Export/Import');
  return JSON.parse(await exportAll()) as Dump;
}

async function restore(copy: Dump): Promise<void> {
  await beginRestore(copy);
  await restored();
}

/**
 * Returns once the page is covered, with the restore still running; restore waits for the end, a
 * test that kills the tablet does not.
 */
async function beginRestore(copy: Dump): Promise<void> {
  await page.locator('textarea').fill(JSON.stringify(copy));
  await touch('Importer');
  await confirm('Importer');
}

/** What the page could read after its death, as JSON; without the pictures, which are written with it. */
function draftsOnDisk(): Promise<string> {
  // Reads through a connection of its own, closed afterwards so that it cannot block a later
  // upgrade or deletion. Without drafts the result is the text [].
  return page.evaluate(async () => {
    const request = indexedDB.open('drafts');
    await new Promise((resolve) => request.addEventListener('success', resolve));
    const drafts = request.result.transaction('drafts').objectStore('drafts').getAll();
    await new Promise((resolve) => drafts.addEventListener('success', resolve));
    request.result.close();
    return JSON.stringify(drafts.result, (name, value: unknown) => (name === 'donnees' ? '' : value));
  });
}

/** The database never hears of the statement, and the page waits for its answer. */
async function silenceDatabaseAt(statement: string): Promise<{ isReached: () => Promise<boolean> }> {
  // A handle keeps the state object in the page, so isReached reads its current value instead of a
  // copy. Patching the prototype reaches workers that already run. The text is sought in the
  // message's JSON, where a double quote would be escaped but a backtick is not. Loading the page
  // anew removes the patch.
  const silence = await page.evaluateHandle((text) => {
    const state = { isReached: false };
    const post = Reflect.get(Worker.prototype, 'postMessage');
    Worker.prototype.postMessage = function (this: Worker, message: unknown) {
      if (JSON.stringify(message).includes(text)) state.isReached = true;
      else post.call(this, message);
    };
    return state;
  }, statement);
  return { isReached: () => silence.evaluate(({ isReached }) => isReached) };
}

/** At the office: each with its room. */
function componentsOf(visit: string): object[] {
  // Row ids are left out because the two visits have different rows; the fixed order makes the
  // lists comparable, repeated pairs included.
  return office.database.all(
    `SELECT ID_ROOM, ID_COMPONENT FROM QN_VISIT_ROOM_COMPONENTS component
     JOIN QN_VISIT_ROOMS room ON room.ID = component.ID_VISIT_ROOM
     JOIN QN_VISIT_ESTATES home ON home.ID = room.ID_VISIT_ESTATE
     JOIN QN_VISITS visit ON visit.ID = home.ID_VISIT AND visit.LABEL = ?
     ORDER BY ID_ROOM, ID_COMPONENT`,
    visit,
  );
}

/** The journal's line of a new row. */
function insertion(line: number, table: string, row: object): object {
  // Keys and values come in the same order, so each placeholder meets its value: { ID: 5,
  // ID_VISIT_ESTATE: 1, ID_ROOM: 4 } gives the columns ID, ID_VISIT_ESTATE, ID_ROOM with three
  // question marks, and VALEURS [5,1,4].
  const columns = Object.keys(row);
  return {
    JOURNALSYNCID: line,
    HORODATAGE: '2026-01-05 09:00:00',
    NOMTABLE: table,
    NATURE: 'INSERT',
    REQUETE: `INSERT INTO ${table} (${columns.join(', ')}) VALUES(${columns.map(() => '?').join(', ')})`,
    VALEURS: JSON.stringify(Object.values(row)),
  };
}

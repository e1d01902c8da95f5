/*
 * Walks the return of keys and the reading of meters, and compares the figures on the screen with
 * the rows that reach the office. The helpers share the variable page, so a test has to assign it
 * from newDevice before calling them. Changes to the office's tables come before newDevice, so
 * that the device starts with them. The first walk finishes, resumes and finishes each section
 * again; the other two look at the same screens, with their forms and popups, in the shapes of
 * look.ts.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { transferPairs, visitNumbers } from '../back-office/demonstration/visitNumbers.ts';
import { useDay } from './day.ts';
import { arriveAt, button, doubleTap, goTo, openVisit, popup, tap } from './gestures.ts';
import { look, lookOnce, SHAPES, turn } from './look.ts';

const day = useDay();
let page: Page;

const ENTRANCE = "Clé de porte d'entrée";

// An empty price adds nothing when spread, so the summary must then show three figures instead of
// four. With locks, a finished section offers no add button; without, it keeps one.
test.each([
  // Missing in the end: one key of the entrance at 18.50 and two of the letter box at 8.00.
  { company: 'first', number: visitNumbers.moveOut, price: ['34.50 €'], locks: true },
  // This one charges keys as repairs, and leaves finished sections open.
  { company: 'second', number: visitNumbers.supplierMoveOut, price: [], locks: false },
])('the $company company gets its keys back and its meters read', async ({ number, price, locks }) => {
  const idVisit = day.idOf(number);
  page = await day.newDevice();
  await openVisit(number);
  await openSection(/remise des clés/, 'KeyDetail');
  await doubleTap('Quantité rendue : une de plus', card(ENTRANCE));
  await card("Badge d'immeuble").getByRole('textbox').fill('2');
  await addKey('Clé de cave', '2');
  await addKey('Clé de garage', '1');
  await deleteKey('Clé de garage');
  await deleteKey('Clé du local à vélos');
  // Given 3 + 2 + 2 + 2 = 9, returned 2 + 2 + 0 + 2 = 6, missing 9 - 6 = 3, in line with the
  // office rows expected below. The garage key was added and deleted again, so it counts nowhere.
  await expect.poll(totals).toEqual(['9', '6', '3', ...price]);
  await finishAndResume('clés', locks);
  await tap('Retour');

  await openSection(/relevé des compteurs/, 'visit-meter');
  await read('Eau froide', '1234.5');
  await read('Eau chaude', '678');
  await card('Chauffage').getByText('Identique au précédent').waitFor();
  await read('Chauffage', '70000');
  await addMeter('[GAZ] Gaz', '90');
  await doubleTap('Supprimer le compteur', card('Électricité'));
  await card('Électricité').waitFor({ state: 'detached' });
  await finishAndResume('compteurs', locks);
  // Cold water, hot water, heating and the added gas meter make 4; electricity was deleted.
  await page.getByRole('heading', { name: 'RELEVÉ DES COMPTEURS (4)' }).waitFor();
  await page.goBack();

  // Were the graph not read again, finishing the keys once more would take the meters up.
  await openSection(/remise des clés/, 'KeyDetail');
  await tap('Reprendre');
  await finish('clés');
  expect(await totals()).toEqual(['9', '6', '3', ...price]);
  await goTo('Home');
  await day.synchronise(page);
  expect(keysAtOffice(idVisit)).toEqual(['ENT 2/3', 'BAD 2/2', 'BAL 0/2', 'CAV 2/2']);
  expect(metersAtOffice(idVisit)).toEqual(['EF 1234.5', 'EC 678', 'CHA 70000', 'GAZ 90']);
  expect(day.rows('SELECT KEYS_FINISHED, METERS_FINISHED FROM QN_VISITS_IF WHERE ID = ?', idVisit)).toEqual([
    { KEYS_FINISHED: 1, METERS_FINISHED: 1 },
  ]);
});

test('the keys stand in every shape', async () => {
  const label = 'Télécommande du portail, du parking souterrain et de la barrière des livraisons';
  day.office.run("UPDATE QN_KEYS SET LABEL = ? WHERE CODE = 'VEL'", label);
  page = await day.newDevice();
  await goTo('KeyDetail', day.idOf(visitNumbers.repairs));
  await look(page, 'keys, finished');
  await tap('Reprendre');
  await tap('Modifier la clé', card(ENTRANCE));
  await page.getByLabel('Commentaires').fill('Une clé est tordue, le locataire dit l’avoir reçue ainsi.');
  await look(page, 'keys, form');
  await lookWithKeyboard('keys, form', page.getByLabel('Commentaires'));
  await tap('Ok');
  await popup(ENTRANCE).waitFor({ state: 'hidden' });
  await look(page, 'keys, move-out');
  await lookWithKeyboard('keys', page.getByRole('textbox').last());
  await tap('Supprimer la clé', card(ENTRANCE));
  await lookAt("Suppression d'une clé");
  await tap('Ajouter une clé');
  await lookAt('Ajouter une clé');
  await goTo('KeyDetail', day.idOf(transferPairs['PI-I'][1]));
  await look(page, 'keys, move-in');
});

test('the meters stand in every shape, and the way back asks before a reading is lost', async () => {
  day.office.run(
    "UPDATE QN_METER_TYPES SET LABEL = 'Chauffage collectif, répartiteur du séjour' WHERE CODE = 'CHA'",
  );
  day.office.run(
    "UPDATE QN_METER_LOCATIONS SET LABEL = 'Placard technique du palier, à gauche' WHERE ID = 3",
  );
  page = await day.newDevice();
  await goTo('visit-meter', day.idOf(visitNumbers.moveIn));
  await look(page, 'meters, closed move-in');
  await goTo('MeetingDetail', day.idOf(visitNumbers.begun));
  await openSection(/relevé des compteurs/, 'visit-meter');
  await read('Eau chaude', '678');
  await read('Eau froide', '12 m3');
  await look(page, 'meters, move-out');
  await lookWithKeyboard('meters', indexOf('Électricité'));
  await tap('Modifier le compteur', card('Électricité'));
  await popup('Électricité').getByLabel('Index Actuel').fill('123456789');
  // Ok is expected to leave the popup open here: the next step looks in it for the field "Chiffre
  // au cadran".
  await tap('Ok');
  await lookWithKeyboard('meters, form', popup('Électricité').getByLabel('Chiffre au cadran'));
  await lookAt('Électricité');
  await tap('Ajouter un compteur');
  await lookAt('Ajouter un compteur');
  // The way back is tried twice. After Retour the warning is only closed, and the walk stays on
  // the meters; after goBack it is confirmed with Ok, and MeetingDetail must appear.
  await tap('Retour');
  await lookAt('Attention');
  await page.goBack();
  await tap('Ok', popup('Attention'));
  await arriveAt('MeetingDetail');
  await goTo('MeterDetail', day.idOf(visitNumbers.begun));
  await look(page, 'meters, indexes only');
});

async function openSection(tile: RegExp, route: string): Promise<void> {
  await arriveAt('MeetingDetail');
  await tap(tile);
  await arriveAt(route);
}

function card(name: string): Locator {
  // Without exact, a name would also match as part of a longer one, ignoring case.
  return page.getByRole('article', { name, exact: true });
}

function indexOf(meter: string): Locator {
  // getByLabel ignores case by default, so a search of the whole page would also find the "Index
  // Actuel" of an open form; the card keeps the two apart.
  return card(meter).getByLabel('Index actuel');
}

function totals(): Promise<string[]> {
  // allTextContents does not wait, so callers either poll or first wait for the screen to settle.
  // Only visible figures count.
  return page.locator('.KeySummary dd:visible').allTextContents();
}

async function addKey(label: string, quantity: string): Promise<void> {
  await doubleTap('Ajouter une clé');
  await doubleTap(new RegExp(label), popup('Ajouter une clé'));
  await popup(label).getByLabel('Nombre de clés remises').fill(quantity);
  await doubleTap('Ok', popup(label));
  await card(label).waitFor();
}

async function deleteKey(label: string): Promise<void> {
  await doubleTap('Supprimer la clé', card(label));
  await doubleTap('Ok', popup("Suppression d'une clé"));
  await card(label).waitFor({ state: 'detached' });
}

async function read(meter: string, index: string): Promise<void> {
  await indexOf(meter).fill(index);
  await doubleTap('Enregistrer', card(meter));
}

async function addMeter(tile: string, index: string): Promise<void> {
  await doubleTap('Ajouter un compteur');
  // The name is passed as plain text, unlike the label in addKey: as a pattern, the brackets of
  // [GAZ] would stand for a single letter.
  await popup('Ajouter un compteur').getByRole('button', { name: tile }).tap();
  await page.getByRole('dialog').getByLabel('Index Actuel').fill(index);
  await doubleTap('Ok');
  await popup(/./).waitFor({ state: 'hidden' });
}

async function finish(subject: string): Promise<void> {
  await doubleTap('Valider');
  await doubleTap('Ok', popup(`Validation des ${subject}`));
  await button('Reprendre').waitFor();
}

/** Ends finished. */
async function finishAndResume(subject: string, locks: boolean): Promise<void> {
  await finish(subject);
  // count does not wait, but finish has already waited for Reprendre, so the section is seen in
  // its finished state.
  expect(await button(/^Ajouter/).count()).toBe(locks ? 0 : 1);
  await doubleTap('Reprendre');
  await button(/^Ajouter/).waitFor();
  await finish(subject);
}

/** Looks at a popup, and closes it. */
async function lookAt(title: string): Promise<void> {
  await popup(title).waitFor();
  await look(page, `popup ${title}`);
  await tap('Fermer', popup(title));
}

/** On a phone whose keyboard takes more than half of the screen, the field in hand is seen whole. */
async function lookWithKeyboard(name: string, field: Locator): Promise<void> {
  await turn(page, 'phone upright');
  // turn comes first because it waits for the classes of an upright phone, and knows only the
  // sizes in SHAPES. At 390 by 400 the page is still higher than wide, so it stays upright.
  await page.setViewportSize({ ...SHAPES['phone upright'], height: 400 });
  await field.tap();
  await lookOnce(page, `${name}, keyboard`);
  const isSeen = await field.evaluate((node) => {
    const { left, top, bottom } = node.getBoundingClientRect();
    // Probes 2 pixels inside the upper and lower edges, 8 from the left: for a field from 300 to
    // 344, at 302 and 342. Another element on top makes this false, and so does a point outside
    // the viewport, where elementFromPoint gives null.
    return [top + 2, bottom - 2].every((y) => document.elementFromPoint(left + 8, y) === node);
  });
  expect(isSeen, name).toBe(true);
  // Later steps go on with the turned tablet, whatever shape the page had before.
  await turn(page, 'tablet turned');
}

function keysAtOffice(idVisit: number): unknown[] {
  return atOffice(
    `SELECT k.CODE, v.RETURNED_QUANTITY || '/' || v.GIVEN_QUANTITY AS FIGURES FROM QN_VISIT_KEYS v JOIN QN_KEYS k ON k.ID = v.ID_KEY`,
    idVisit,
  );
}

function metersAtOffice(idVisit: number): unknown[] {
  return atOffice(
    'SELECT t.CODE, v.CURRENT_VALUE FROM QN_VISIT_METERS v JOIN QN_METER_TYPES t ON t.ID = v.ID_METER_TYPE',
    idVisit,
  );
}

function atOffice(select: string, idVisit: number): string[] {
  // The select must stop before its WHERE and call its main table v. Rows come in the order of
  // their ID and values in that of the columns, so code ENT with 2 returned of 3 given becomes
  // "ENT 2/3".
  const home = 'SELECT ID FROM QN_VISIT_ESTATES WHERE ID_VISIT = ?';
  return day
    .rows(`${select} WHERE v.ID_VISIT_ESTATE = (${home}) ORDER BY v.ID`, idVisit)
    .map((row) => Object.values(row).map(String).join(' '));
}

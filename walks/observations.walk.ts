/*
 * Walks the observations of a visit: copies the old ones, rewrites one copy, adds two and deletes
 * one of these, then compares the result with the rows at the office. photograph and write both
 * work on the popup that is open, and photograph comes first because write confirms it. The office
 * is read only after synchronise, which is called from the home screen. A second walk looks at the
 * history of works, at observations that are read only and at a visit without any.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { useDay } from './day.ts';
import { arriveAt, button, doubleTap, goTo, openVisit, popup, see, tap } from './gestures.ts';
import { look, lookOnce, turn } from './look.ts';

const day = useDay();

const ADD = 'Ajouter/Modifier une observation';

/** What the office holds on the rooms, building trades and components of a visit, with the size of each photo. */
function observations(visit: string, type: 'N' | 'O') {
  // A comment may hang on a room, a building trade or a component; coalesce takes the first that
  // is set to find the room, and through it the visit. The left join on the files keeps comments
  // without a photo, with PHOTO null.
  return day.rows(
    `SELECT C.COMMENT, length(F.DONNEES) AS PHOTO FROM QN_VISIT_COMMENTS C
     LEFT JOIN QNR_FICHIERS F ON F.REFID = C.ID AND F.REFTABLE = 'QN_VISIT_COMMENTS'
     LEFT JOIN QN_VISIT_ROOM_COMPONENTS P ON P.ID = C.ID_VISIT_ROOM_COMPONENT
     LEFT JOIN QN_VISIT_ROOM_BUILDING_TRADES T ON T.ID = C.ID_VISIT_ROOM_BUILDING_TRADE
     JOIN QN_VISIT_ROOMS R ON R.ID = coalesce(C.ID_VISIT_ROOM, T.ID_VISIT_ROOM, P.ID_VISIT_ROOM)
     JOIN QN_VISIT_ESTATES E ON E.ID = R.ID_VISIT_ESTATE
     WHERE E.ID_VISIT = ? AND C.TYPE = ? ORDER BY C.COMMENT`,
    day.idOf(visit),
    type,
  );
}

async function photograph(page: Page, picture: string): Promise<void> {
  const tile = page.locator('.new-photo img');
  // Until its popup stands, this is the picture of the last one.
  await button('Changer la photo').waitFor();
  const before = await tile.getAttribute('src');
  // The wait for the file chooser starts before the tap, or the event could pass unheard.
  const [camera] = await Promise.all([page.waitForEvent('filechooser'), tap('Changer la photo')]);
  await camera.setFiles(`back-office/demonstration/photos/${picture}.jpeg`);
  // An absent src counts as unchanged, so a picture that merely vanishes for a moment does not end
  // the wait. Where there was no photo before, both sides are null until the first one arrives.
  await expect.poll(async () => (await tile.getAttribute('src')) ?? before).not.toBe(before);
}

async function write(page: Page, text: string): Promise<void> {
  await page.getByLabel('Nouveau commentaire').fill(text);
  await doubleTap('Ok');
  // The button carries the saved text, so write returns only once the list shows it.
  await button(new RegExp(`NOUVEAU COMMENTAIRE ${text}`)).waitFor();
}

test('observations are copied, written, changed and deleted without network, and the office holds the same', async () => {
  const page = await day.newDevice();
  await openVisit('5002');
  await tap(/^observations/i);
  await arriveAt('CommentDetail');
  await doubleTap('Reprendre les anciens commentaires');
  await button(/^Salle de bains - \d OBSERVATION/).waitFor();
  await tap('Tout déplier');
  await look(page, 'observations');

  await button(/^ANCIEN/)
    .first()
    .tap();
  await popup('Séjour').waitFor();
  await look(page, 'observations, old one');
  await tap('Ok');

  await button(/^NOUVEAU/, page.locator('.main-block', { hasText: 'Cuisine' }))
    .first()
    .tap();
  await photograph(page, 'aureole-au-plafond');
  await write(page, 'Auréole');
  await tap(/Avec photo NOUVEAU COMMENTAIRE Auréole$/);
  // The stored photo must be there first: otherwise photograph would note an absent src and take
  // the arrival of the old picture for that of the new one.
  await page.locator('.new-photo img[src]').waitFor();
  await photograph(page, 'parquet-raye');
  await look(page, 'observations, popup');
  for (const [shape, width, height] of [
    ['phone upright', 390, 480],
    ['phone turned', 844, 200],
  ] as const) {
    await turn(page, shape);
    await page.getByLabel('Nouveau commentaire').tap();
    // The height shrinks only after the field is tapped, as when a keyboard rises. lookOnce keeps
    // this size, whereas look would set the full shapes again.
    await page.setViewportSize({ width, height });
    await lookOnce(page, `observations, keyboard, ${shape}`);
  }
  await turn(page, 'tablet turned');
  await tap('Agrandir la photo');
  await popup('Zoom photo').waitFor();
  await look(page, 'observations, zoom');
  await tap('Fermer', popup('Zoom photo'));
  await write(page, 'Rayure prolongée');

  for (const [room, text] of [
    ['Entrée', 'Murs gras'],
    ['Chambre 1', 'Par erreur'],
  ] as const) {
    await tap(ADD);
    await tap(room, popup('Observation'));
    if (room === 'Entrée') await look(page, 'observations, choice');
    await tap(`Observation ${room}`);
    await photograph(page, 'cuisine');
    await write(page, text);
  }
  await turn(page, 'phone upright');
  await tap(/Avec photo NOUVEAU COMMENTAIRE Par erreur/);
  await tap('Agrandir la photo');
  await doubleTap('Supprimer', popup('Zoom photo'));
  await doubleTap('Ok', popup("Suppression d'une photo"));
  await popup('Zoom photo').waitFor({ state: 'hidden' });
  await turn(page, 'tablet turned');
  await doubleTap('Supprimer l’observation');
  await popup("Suppression d'une observation").waitFor();
  await lookOnce(page, 'observations, deletion');
  await doubleTap('Ok', popup("Suppression d'une observation"));
  await page.getByText('Par erreur').waitFor({ state: 'detached' });

  await page.reload();
  await tap('Tout déplier');
  await button(/Avec photo NOUVEAU COMMENTAIRE Murs gras/).waitFor();
  await goTo('Home');
  await day.synchronise(page);
  const [old, written] = [observations('5002', 'O'), observations('5002', 'N')];
  // A copy has the same text and photo size as an old row. Both lists come from the same query, so
  // their keys stand in the same order and the JSON can be compared.
  const isCopy = (row: object) => old.some((each) => JSON.stringify(each) === JSON.stringify(row));
  expect(old.length).toBeGreaterThanOrEqual(5);
  // One copy, in the kitchen, was rewritten: 5 old rows would leave 4 equal copies. The rewritten
  // one and "Murs gras" are the two others, as "Par erreur" was deleted.
  expect(written.filter(isCopy)).toHaveLength(old.length - 1);
  expect(written.filter((row) => !isCopy(row))).toEqual([
    { COMMENT: 'Murs gras', PHOTO: expect.any(Number) },
    { COMMENT: 'Rayure prolongée', PHOTO: expect.any(Number) },
  ]);
});

test('the history of works, a closed visit and an empty one are shown in every shape', async () => {
  const idVisit = day.idOf('5001');
  const [home] = day.rows('SELECT ID FROM QN_VISIT_ESTATES WHERE ID_VISIT = ?', idVisit);
  // Moves up to 12 works to the estate of this visit before the device is opened. The visit may
  // have works of its own, hence "at least 12" below.
  day.rows(
    `UPDATE QN_VISIT_HISTORIZED_WORKS SET ID_VISIT_ESTATE = ?
     WHERE ID IN (SELECT ID FROM QN_VISIT_HISTORIZED_WORKS LIMIT 12)`,
    Number(home?.['ID']),
  );
  const page = await day.newDevice();
  await goTo('HistorizedWorks', idVisit);
  await expect.poll(() => page.locator('tbody tr').count()).toBeGreaterThanOrEqual(12);
  await look(page, 'history');

  await goTo('CommentDetail', idVisit);
  await tap('Tout déplier');
  await button(/Avec photo NOUVEAU/)
    .first()
    .tap();
  await page.locator('.new-photo img[src]').waitFor();
  await look(page, 'observations, read only');

  await goTo('CommentDetail', day.idOf('5007'));
  await see('Aucune observation');
  await look(page, 'observations, none');
});

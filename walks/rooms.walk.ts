/*
 * Builds up the rooms of a home by gestures, starting from a visit whose rooms were deleted, and
 * then compares the office's rows with what was entered. One room comes from a model, one is
 * filled by hand and one is added only to be deleted; a reload in between shows that the entries
 * outlast the page. The office is read after the synchronisation, and exact row counts reveal
 * anything sent twice. A second walk lengthens labels at the office before taking a device, and
 * looks at the result in several shapes.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { useDay } from './day.ts';
import { arriveAt, button, doubleTap, goTo, popup, see, tap } from './gestures.ts';
import { look, lookOnce, turn } from './look.ts';

const day = useDay();

/**
 * Holds one placeholder, for the visit, which has to be counted among the values of each statement
 * it is put into.
 */
const OF_VISIT = 'ID_VISIT_ESTATE IN (SELECT ID FROM QN_VISIT_ESTATES WHERE ID_VISIT = ?)';

/** A room of the menu, or the line of a trade or a component. */
function line(page: Page, name: string): Locator {
  // The match is exact, so a name that is merely part of a longer one does not count.
  return page.getByRole('group', { name, exact: true });
}

/**
 * Returns the popup it has looked at, so that the call can stand as the scope of the next tap:
 * being an awaited argument, it finishes before that tap begins.
 */
async function lookAt(page: Page, title: string | RegExp, name: string): Promise<Locator> {
  await popup(title).waitFor();
  await look(page, `rooms, ${name}`);
  return popup(title);
}

const showRoom = (page: Page, name: string) => page.locator('.room-title', { hasText: name }).waitFor();
/**
 * Waiting is strict in Playwright: a second pressed button within the same line would fail it.
 */
const ticked = (within: Locator) => within.getByRole('button', { pressed: true }).waitFor();

test('a home is inspected from nothing without network, and the office holds each thing once', async () => {
  const idVisit = day.idOf('5007');
  day.rows(`DELETE FROM QN_VISIT_ROOMS WHERE ${OF_VISIT}`, idVisit);
  const page = await day.newDevice();
  await goTo('RoomDetail', idVisit);
  await see('Aucune pièce');
  await look(page, 'rooms, none');

  await doubleTap('Ajouter une pièce');
  await tap('Modèles de pièce', await lookAt(page, 'Ajouter une pièce', 'choice of a room'));
  await doubleTap(/^Cuisine/);
  await tap(/^Cuisine équipée/);
  await tap('Appliquer modèle');
  await lookAt(page, "Sélection d'un modèle pour Cuisine", 'model');
  await doubleTap('Créer');
  await showRoom(page, 'Cuisine');

  await doubleTap('Bon état', line(page, 'État de la pièce'));
  await doubleTap('Ok', await lookAt(page, "Modification de l'état", 'state of the room'));
  // Spreads the state just given to the room over its components; the sink is changed afterwards,
  // otherwise this would overwrite it.
  await tap('Même état pour toute la pièce');
  await doubleTap('Tous', await lookAt(page, 'Etat général des composants', 'one state for all'));
  await tap(/Bon état/, line(page, 'Évier'));
  await tap('Mauvais état', popup('Évier'));
  await doubleTap('Ok', await lookAt(page, 'Évier', 'state'));
  await ticked(line(page, 'Évier'));
  await doubleTap('Terminé', line(page, 'Carrelage'));
  await tap('Observation', line(page, 'Évier'));
  // The wait for the file chooser is set up before the tap that opens it, or the event could be
  // missed.
  const [camera] = await Promise.all([page.waitForEvent('filechooser'), tap('Changer la photo')]);
  await camera.setFiles('back-office/demonstration/photos/cuisine.jpeg');
  // The preview must have its image before the comment is confirmed, so that the photo is part of
  // it.
  await page.locator('.new-photo img[src]').waitFor();
  await page.getByLabel('Nouveau commentaire').fill('Émail éclaté près de la bonde');
  await doubleTap('Ok');
  await button(/Avec photo.*Émail éclaté/).waitFor();
  await doubleTap('Pièce terminée', line(page, 'Cuisine'));

  // The balcony is there to be deleted later. The entrance comes last, so it is the room on show
  // when the trade and the door are added.
  for (const room of ['Balcon', 'Entrée']) {
    await tap('Ajouter une pièce');
    await tap(new RegExp(`^${room}`), popup('Ajouter une pièce'));
    await popup(room).getByLabel('Surface réelle').fill('4,5');
    if (room === 'Entrée') await lookAt(page, room, 'form of a room');
    await doubleTap('Ok');
    await showRoom(page, room);
  }
  await look(page, 'rooms, empty room');
  await doubleTap("Ajouter un corps d'état");
  await doubleTap(
    'Menuiseries intérieures',
    await lookAt(page, "Ajouter un corps d'état", 'choice of a trade'),
  );
  await doubleTap('Ok', popup('Menuiseries intérieures'));
  await doubleTap('Ajouter un composant', line(page, 'Menuiseries intérieures'));
  await doubleTap('Porte intérieure', await lookAt(page, 'ajouter un composant', 'choice of a component'));
  await doubleTap('Ok', await lookAt(page, 'Porte intérieure', 'form of a component'));
  await line(page, 'Porte intérieure').waitFor();

  // The page loses its memory here; the door, the tick of the kitchen and the comment on the sink
  // must come back from what was stored.
  await page.reload();
  await arriveAt('RoomDetail');
  await line(page, 'Porte intérieure').waitFor();
  await ticked(line(page, 'Cuisine'));
  await tap(/^Balcon/);
  await doubleTap('Supprimer la pièce');
  await doubleTap('Ok', await lookAt(page, "Suppression d'une pièce", 'deletion'));
  await line(page, 'Balcon').waitFor({ state: 'detached' });
  await tap(/^Cuisine/);
  await button(/Avec photo.*Émail éclaté/).waitFor();

  await goTo('Home');
  await day.synchronise(page);
  const rooms = day.rows(
    `SELECT K.LABEL, R.LIVING_AREA AS AREA, R.FINISHED, R.ID FROM QN_VISIT_ROOMS R JOIN QN_ROOMS K ON K.ID = R.ID_ROOM
     WHERE ${OF_VISIT} ORDER BY K.LABEL`,
    idVisit,
  );
  // The lengths must agree, so the deleted balcony may not appear. The area typed as 4,5 with a
  // comma arrives as the number 4.5. None was typed for the kitchen, hence the mere lower bound.
  expect(rooms).toMatchObject([
    { LABEL: 'Cuisine', AREA: expect.toSatisfy((area) => area > 5), FINISHED: 1 },
    { LABEL: 'Entrée', AREA: 4.5, FINISHED: 0 },
  ]);
  // The order by label decides which room is which: Cuisine, then Entrée. The left joins keep
  // components that have no state, comment or photo.
  const [kitchen = [], hall] = rooms.map(({ ID }) =>
    day.rows(
      `SELECT K.LABEL, S.CODE AS STATE, C.FINISHED, O.COMMENT, length(F.DONNEES) AS PHOTO FROM QN_VISIT_ROOM_COMPONENTS C
       JOIN QN_COMPONENTS K ON K.ID = C.ID_COMPONENT
       LEFT JOIN QN_GENERAL_STATES S ON S.ID = C.ID_GENERAL_STATE
       LEFT JOIN QN_VISIT_COMMENTS O ON O.ID_VISIT_ROOM_COMPONENT = C.ID
       LEFT JOIN QNR_FICHIERS F ON F.REFID = O.ID AND F.REFTABLE = 'QN_VISIT_COMMENTS'
       WHERE C.ID_VISIT_ROOM = ? ORDER BY K.LABEL`,
      Number(ID),
    ),
  );
  // Leaves out unfinished components in the state BE. Just the finished tiling and the downgraded
  // sink may remain, which shows that finishing the room did not finish its other components.
  expect(kitchen.filter((row) => row['FINISHED'] || row['STATE'] !== 'BE')).toMatchObject([
    { LABEL: 'Carrelage', STATE: 'BE', COMMENT: null },
    { LABEL: 'Évier', STATE: 'ME', COMMENT: 'Émail éclaté près de la bonde', PHOTO: expect.any(Number) },
  ]);
  // A component sent twice, or a second comment or photo joined to one, would raise this count.
  expect(kitchen).toHaveLength(14);
  expect(hall).toMatchObject([{ LABEL: 'Porte intérieure', STATE: null }]);
  const trades = 'SELECT ID FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ID_VISIT_ROOM = ?';
  // The second room is the entrance, to which a single trade was added.
  expect(day.rows(trades, Number(rooms[1]?.['ID']))).toHaveLength(1);
});

test('a visit under way is shown in every shape, also with long names, and a phone has its menu', async () => {
  const long = ' avec un nom interminable, comme les bailleurs savent en donner';
  // The labels grow at the office before the device is taken, so that the screens have them to
  // show.
  day.rows("UPDATE QN_ROOMS SET LABEL = LABEL || ? WHERE CODE = 'ENT'", long);
  day.rows("UPDATE QN_COMPONENTS SET LABEL = LABEL || ? WHERE CODE = 'PAL'", long);
  const page = await day.newDevice();
  await goTo('RoomDetail', day.idOf('5004'));
  await look(page, 'rooms, long names');
  for (const shape of ['phone upright', 'phone turned'] as const) {
    await turn(page, shape);
    await tap(/autres pièces$/);
    await lookOnce(page, `rooms, menu, ${shape}`);
    await tap(/^Séjour/);
    await page.locator('.closeMenu').waitFor();
  }
  await look(page, 'rooms');
});

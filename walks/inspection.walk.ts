/*
 * Walks a move-out inspection from the home screen to its validation and compares what two devices
 * show of it; a second walk looks at the home screen in several shapes. The gestures take no page
 * and have to act on the device opened last, so the order of the newDevice calls matters, while
 * room and allRooms read the page they are given. The first device synchronises before the second
 * is opened, so that the second can find the changes.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { visitNumbers } from '../back-office/demonstration/visitNumbers.ts';
import { useDay } from './day.ts';
import {
  arriveAt,
  button,
  doubleTap,
  findVisit,
  line,
  observe,
  openVisit,
  popup,
  see,
  tap,
} from './gestures.ts';
import { look, lookOnce, SHAPES, turn } from './look.ts';

const day = useDay();

test('today’s move-out is inspected and validated without network, and a second device shows the same', async () => {
  const page = await day.newDevice();
  await doubleTap("Accéder à l'état des lieux", await findVisit(visitNumbers.moveOut));
  await arriveAt('MeetingDetail');
  await tap(/^états des lieux/);
  await tap(/^Séjour/);
  await button(/ANCIEN COMMENTAIRE.*Pièce propre et claire/).waitFor();
  await button("État : État d'usage, Ancien état", line('Parquet stratifié')).waitFor();
  await tap('Retour');

  await arriveAt('MeetingDetail');
  await tap('Bon état');
  await page.getByLabel('Attribuer l\'état "Bon état"').selectOption('Composants');
  await page.getByLabel("Et l'appliquer sur").selectOption('Tous les éléments');
  await doubleTap('Ok');
  await page.getByRole('button', { name: 'Bon état', pressed: true }).waitFor();

  await tap(/^états des lieux/);
  await tap('Ajouter une pièce');
  await tap('Modèles de pièce');
  await tap(/^Cellier/, popup('Ajouter une pièce'));
  await tap(/^Cellier/, popup(/^Sélection d'un modèle/));
  await tap('Appliquer modèle');
  await doubleTap('Créer');
  await line('Cellier').waitFor();
  await tap("Ajouter un corps d'état");
  await tap('Plomberie', popup("Ajouter un corps d'état"));
  await doubleTap('Ok', popup('Plomberie'));
  await tap('Ajouter un composant', line('Plomberie'));
  await tap('Évier', popup('ajouter un composant'));
  await doubleTap('Ok', popup('Évier'));
  await tap('Observation', line('Évier'));
  await observe('Émail éclaté près de la bonde');

  // Kept as text before the reload and compared character for character after it, so what was
  // entered has to outlive the memory of the page.
  const cellar = await room(page);
  await page.reload();
  await arriveAt('RoomDetail');
  expect(await room(page)).toBe(cellar);
  await tap(/^Balcon/);
  await tap('Supprimer la pièce');
  await doubleTap('Ok', popup("Suppression d'une pièce"));
  await line('Balcon').waitFor({ state: 'detached' });
  await tap('Retour');

  await tap('Modifier les informations du locataire');
  await page.getByRole('tab', { name: 'Adresse' }).tap();
  await page.getByLabel('Ville').fill('Brest');
  await tap('Ok');
  await page.getByRole('button', { name: 'Nouvelle adresse vérifiée', pressed: true }).waitFor();
  await tap('Terminer');
  await doubleTap('Ok', popup('Validation de la visite'));
  await button('Reprendre').waitFor();
  const found = await allRooms(page);
  // Cellier was added and Balcon deleted, so the two changes cancel out in this count. Rooms are
  // keyed by label, and two with the same label would count as one.
  expect(Object.keys(found)).toHaveLength(8);
  // With the g flag, match returns each hit: one group for Plomberie and one for Évier make 2. A
  // missing room gives undefined, which fails as well.
  expect(found['Cellier']?.match(/group "(Évier|Plomberie)"/g)).toHaveLength(2);
  // The dot does not cross a line break, so the photo and the remark must stand in the same line
  // of the snapshot.
  expect(found['Cellier']).toMatch(/Avec photo.*Émail éclaté/);
  await day.synchronise(page);

  const second = await day.newDevice();
  await openVisit(visitNumbers.moveOut);
  await see('Terminé');
  await button('Reprendre').waitFor();
  expect(await allRooms(second)).toEqual(found);
});

test('the home screen shows the day in every shape', async () => {
  const page = await day.newDevice();
  await look(page, 'home');
  await tap(/^Connecté/);
  await popup('Déconnexion').waitFor();
  await look(page, 'home, signing out');
  await page.keyboard.press('Escape');
  const [next] = day.rows('SELECT LABEL FROM QN_VISITS WHERE ID > ? ORDER BY ID LIMIT 1', day.idOf('5003'));
  await tap("Accéder à l'état des lieux", await findVisit(String(next?.['LABEL'])));
  await popup('Transfert').waitFor();
  await look(page, 'home, transfer');
  await turn(page, 'phone upright');
  await page.reload();
  const last = page.locator('.MeetingDetailItem').last();
  await last.getByRole('button', { expanded: false }).tap();
  // The bottom edge is measured from the top of the viewport, so at most 844 means that the last
  // card ends within the upright phone. It is polled because the page may still be moving after
  // the tap.
  const bottomOf = async () => last.evaluate((card) => card.getBoundingClientRect().bottom);
  await expect.poll(bottomOf).toBeLessThanOrEqual(SHAPES['phone upright'].height);
  await lookOnce(page, 'home, last visit of a phone');
  await tap('Calendrier');
  await lookOnce(page, 'home, days of a phone');
});

/** All that the panel says of the room that is shown, in its order. */
function room(page: Page): Promise<string> {
  return page.getByRole('main').ariaSnapshot();
}

/** From the sheet through every room, and on to the home screen. */
async function allRooms(page: Page): Promise<Record<string, string>> {
  await tap(/^états des lieux/);
  await arriveAt('RoomDetail');
  const rooms: Record<string, string> = {};
  // all() takes the groups present at that moment without waiting, which is why arriveAt comes
  // first.
  for (const entry of await page.getByRole('navigation').getByRole('group').all()) {
    await entry.getByRole('button').first().tap();
    rooms[(await entry.getAttribute('aria-label')) ?? ''] = await room(page);
  }
  await tap('Retour');
  await arriveAt('MeetingDetail');
  await tap('Retour');
  await arriveAt('Home');
  return rooms;
}

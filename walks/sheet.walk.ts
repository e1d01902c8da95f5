/*
 * Completes the sheet of a visit by gestures, from a first refusal to validation and transfer,
 * then checks at the office what was stored for it and for the visit with the next ID. Before
 * that, a visit with an obsolete price is refused, cancelled, resumed and put off. The helpers
 * each fill one part of the sheet and expect it to be open already; they return once their popup
 * has been dealt with. The second walk changes the office's rows to get one overfull sheet and one
 * nearly without data, and looks at both.
 */
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { visitNumbers } from '../back-office/demonstration/visitNumbers.ts';
import { useDay } from './day.ts';
import { arriveAt, button, doubleTap, findVisit, goTo, popup, see, tap } from './gestures.ts';
import { look, lookNarrow, lookOnce, turn } from './look.ts';

const day = useDay();

const MODIFY_TENANT = 'Modifier les informations du locataire';

test('an inspector completes a sheet without network, validates it and hands it on', async () => {
  const [visit, obsolete] = [day.idOf(visitNumbers.repairs), day.idOf(visitNumbers.obsolete)];
  // The transfer is checked on the visit whose ID follows directly; it is never opened here, so
  // whatever it holds in the end came from elsewhere.
  const next = visit + 1;
  // Cleared beforehand, so that the 1 found at the end shows that the walk itself had the address
  // marked as verified.
  day.office.run('UPDATE QN_VISITS_IF SET NEW_TENANT_ADDRESS_FINISHED = 0 WHERE ID = ?', visit);
  const page = await day.newDevice();

  await goTo('MeetingDetail', obsolete);
  await see('1 tarif obsolète');
  await tap('Terminer');
  await popup('Impossible de valider la visite').getByText('Vous avez 1 bordereau obsolète').waitFor();
  await tap('Ok');
  await cancelAndPutOff(page);

  await goTo('MeetingDetail', visit);
  await look(page, 'sheet');
  // The first attempt comes too early and only brings a warning. The same button opens the
  // validation once address, agreement, state and observation have been seen to.
  await tap('Terminer');
  await tap('Ok', popup('Attention'));
  await noteNewAddress(page);
  await readAgreement(page);
  await giveState(page);
  await tap('Modifier l’observation');
  await popup('Observation').getByLabel('Nouveau commentaire').fill('Logement rendu <b>propre</b>');
  await doubleTap('Ok');
  await button(/Logement rendu <b>propre<\/b>/).waitFor();

  await tap('Terminer');
  await popup('Validation de la visite').waitFor();
  await look(page, 'sheet, validation');
  await doubleTap('Ok');
  await popup('Transfert').waitFor();
  await lookOnce(page, 'sheet, transfer');
  await tap('Lancer le transfert');
  await tap('Retour');
  await arriveAt('Home');

  await day.synchronise(page);
  const status = (id: number) => day.rows('SELECT STATUS FROM QN_VISITS WHERE ID = ?', id)[0]?.['STATUS'];
  // The postponed visit arrives as C, the validated one as V, and the one after it remains at E.
  expect([visit, next, obsolete].map(status)).toEqual(['V', 'E', 'C']);
  // The address was typed with a space at either end and must be stored without them. Ordering by
  // ID puts the validated visit first.
  expect(day.rows('SELECT * FROM QN_VISITS_IF WHERE ID IN (?, ?) ORDER BY ID', visit, next)).toMatchObject([
    { NEW_TENANT_EMAIL: 'm.kerjean@example.org', NEW_TENANT_CITY: 'Brest', NEW_TENANT_ADDRESS_FINISHED: 1 },
    { TRANSFER_FINISHED: 1 },
  ]);
  // Ends in an open condition on the visit, so a query can go straight on with AND, as the one for
  // the comments does.
  const ofHome = 'JOIN QN_VISIT_ESTATES home ON home.ID = ID_VISIT_ESTATE WHERE home.ID_VISIT = ?';
  // Because of DISTINCT, a single row means that the rooms of the visit share one state.
  const states = (id: number) =>
    day.rows(
      `SELECT DISTINCT (SELECT LABEL FROM QN_GENERAL_STATES WHERE ID = ID_GENERAL_STATE) LABEL FROM QN_VISIT_ROOMS ${ofHome}`,
      id,
    );
  expect(states(visit)).toEqual([{ LABEL: 'Bon état' }]);
  // The state was given on the first visit alone; finding it here shows that the transfer has
  // carried it over.
  expect(states(next)).toEqual([{ LABEL: 'Bon état' }]);
  expect(day.rows(`SELECT COMMENT FROM QN_VISIT_COMMENTS ${ofHome} AND TYPE = 'N'`, visit)).toEqual([
    { COMMENT: 'Logement rendu <b>propre</b>' },
  ]);
});

test('the sheet holds long names, and stands with nothing to show', async () => {
  const [crowded, empty] = [day.idOf(visitNumbers.supplierRepairs), day.idOf(visitNumbers.first)];
  crowd(crowded);
  // REPLACE drops the existing row and inserts one with these two columns, so the others fall back
  // to their defaults and the sheet has next to nothing to show.
  day.office.run('REPLACE INTO QN_VISITS_IF (ID, TYPE) VALUES (?, ?)', empty, 'MI');
  const page = await day.newDevice();

  await findVisit(visitNumbers.supplierRepairs);
  await lookNarrow(page, 'home, long names');
  await goTo('MeetingDetail', crowded);
  // Comes up because the overfilling has also removed the setting for the price schedule.
  await popup('Bordereau EDL non-défini').waitFor();
  await look(page, 'sheet, no price schedule');
  await tap('Ok');
  await look(page, 'sheet, long names');
  await lookNarrow(page, 'sheet, long names');
  await turn(page, 'phone upright');
  await button('Contrat').scrollIntoViewIfNeeded();
  await lookOnce(page, 'sheet, long names, end of a phone');

  await goTo('MeetingDetail', empty);
  await look(page, 'sheet, empty');
});

async function cancelAndPutOff(page: Page): Promise<void> {
  // The exact match keeps a longer status that contains the text from passing.
  const shows = (text: string) => page.getByRole('status').getByText(text, { exact: true }).waitFor();
  await tap('Annuler');
  await popup('Annulation de la visite').waitFor();
  await look(page, 'sheet, cancellation');
  await tap('Ok');
  await shows('Annulé');
  // Counting does not wait, so the cancelled status has to be on screen before the absence of the
  // button means anything.
  expect(await button(MODIFY_TENANT).count()).toBe(0);
  await lookOnce(page, 'sheet, cancelled');
  await doubleTap('Reprendre');
  await shows('En cours');
  // A visit is put off through the same popup as a cancellation, which is why it had to be resumed
  // first.
  await tap('Annuler');
  await tap('A replanifier');
  await shows('A replanif.');
}

async function noteNewAddress(page: Page): Promise<void> {
  const form = popup('Informations locataire');
  await tap(MODIFY_TENANT);
  await form.getByLabel('Email', { exact: true }).fill(' m.kerjean@example.org ');
  await look(page, 'sheet, tenant form');
  await form.getByRole('tab', { name: 'Extranet' }).tap();
  await lookOnce(page, 'sheet, consents');
  await form.getByRole('tab', { name: 'Adresse' }).tap();
  await form.getByLabel('Ville').fill('Brest');

  // What the keyboard leaves of a phone.
  await turn(page, 'phone upright');
  // The focus is set before the page shrinks, so the field has to be brought back into view by the
  // page itself.
  await form.getByLabel('Hébergeant').tap();
  await page.setViewportSize({ width: 390, height: 420 });
  // Asks the browser what lies at the middle of the element. Another element on top gives false,
  // and so does a point outside the window, where nothing is found. It runs in the page, so it may
  // use nothing from around it.
  const isInSight = (node: Element) => {
    const { x, y, width, height } = node.getBoundingClientRect();
    return node.contains(document.elementFromPoint(x + width / 2, y + height / 2));
  };
  // The field may still be scrolling into place, hence the poll; the button is then tested just
  // once.
  await expect.poll(() => form.getByLabel('Hébergeant').evaluate(isInSight)).toBe(true);
  expect(await button('Ok').evaluate(isInSight)).toBe(true);
  await lookOnce(page, 'sheet, tenant form over the keyboard');
  // The remaining steps go on in the tablet's shape, not in the shortened phone.
  await turn(page, 'tablet turned');

  await doubleTap('Ok');
  await page.getByRole('button', { name: 'Nouvelle adresse vérifiée', pressed: true }).waitFor();
}

async function readAgreement(page: Page): Promise<void> {
  await tap('Contrat');
  await popup(/^Contrat n° /).waitFor();
  await look(page, 'sheet, cosigners');
  await page.getByRole('tab', { name: 'Contrat' }).tap();
  await see('212.5');
  await lookOnce(page, 'sheet, agreement');
  await tap('Fermer');
}

async function giveState(page: Page): Promise<void> {
  await tap('Bon état');
  await page.getByLabel('Attribuer l\'état "Bon état"').selectOption('Pièces');
  await page.getByLabel("Et l'appliquer sur").selectOption('Tous les éléments');
  await look(page, 'sheet, one state for all');
  await doubleTap('Ok');
  // The pressed button shows that the state has been taken over, not merely that the popup was
  // confirmed.
  await page.getByRole('button', { name: 'Bon état', pressed: true }).waitFor();
}

/** Every text as long as the office allows, every mark set, and no price schedule. */
function crowd(visit: number): void {
  // Appends the visit as the last value, so each statement given to it must have the placeholder
  // for the visit at its end, after those for its own values.
  const run = (sql: string, ...values: (string | number)[]) => day.office.run(sql, ...values, visit);
  const name = 'de La Rochefoucauld-Montmorency-Châteaubriant';
  const home = '(SELECT ID_PATRIMOINE FROM QN_VISIT_ESTATES WHERE ID_VISIT = ?)';
  const people = 'SELECT ID_LOCATAIRE FROM QN_COMPOSITION JOIN QN_VISITS_IF USING (ID_CONTRAT) WHERE ID = ?';
  run(`UPDATE QN_PATRIMOINES SET LIBELLE = ? WHERE ID = ${home}`, `Duplex 1204 de la résidence ${name}`);
  run(`UPDATE QN_DETAILPAT_TYPE_L SET SUITABLE_FOR_DISABLED = 1 WHERE ID = ${home}`);
  run(`UPDATE QNR_IDENTITES SET NOM = ?, SUBSCRIPTION = 1 WHERE ID IN (${people})`, name);
  run('UPDATE QN_VISITS SET COMMENT = ? WHERE ID = ?', 'Sonner chez la voisine, qui a les clés. '.repeat(4));
  run(
    `UPDATE QN_VISITS_IF SET TYPE = 'HR', ESTATE_SINISTER_QUANTITY = 3, TENANT_SINISTER_QUANTITY = 1,
      TENANT_REPRESENTATIVE_LAST_NAME = ?, NEW_TENANT_EMAIL = ?, NEW_TENANT_ADDRESS2 = ? WHERE ID = ?`,
    name,
    `${'marie-christine.'.repeat(4)}@example.org`,
    'Résidence des Grands Peupliers',
  );
  // Names no visit and therefore bypasses the helper above. Only the company with the highest
  // ID_SOCIETE loses these two settings.
  day.office.run(
    `DELETE FROM QNM_APPLICATION_PARAMS WHERE KEY IN ('BORDEREAU_EDL', 'TENANT_WORK_MODE')
      AND ID_SOCIETE = (SELECT MAX(ID_SOCIETE) FROM QNM_APPLICATION_PARAMS)`,
  );
}

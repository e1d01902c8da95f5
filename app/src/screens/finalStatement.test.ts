/*
 * Opens the final statement of a tenant who has moved out, in a real browser over prepared tables,
 * and compares the text that can be seen with sums worked out by hand. Tests go through device(),
 * which sets up the tables and the date of the last synchronisation, then call its show() and read
 * the page with shown(). As the statement may appear late, they mostly poll for the concluding
 * sentence first and read the rest afterwards.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { cdp, page } from 'vitest/browser';
import { openScreens } from 'app/testing/openScreen';
import { BILLED_WATER, FINISHED, movedOut } from 'statement/testing/movedOut';
import { CLAIRE, COMPANY, MOVE_OUT, type Tables } from 'visit/testing/smallAgency';

const DAY = 86_400_000;

/**
 * A table named in "more" takes the place of the whole table of that name from movedOut(), so a
 * test that changes one row must also give the others it needs. The default date has no zone and
 * is therefore read as local time, one minute into 30 June; null stands for a device with no known
 * synchronisation.
 */
async function device(more: Tables = {}, synchronised: Date | null = new Date('2026-06-30T00:01')) {
  const screens = await openScreens({ ...movedOut(), ...more });
  const manager = await screens.services.get('sync-manager');
  // The date is set before show() opens the screen, and given back after the test so that no later
  // one inherits it.
  const spy = vi.spyOn(manager, 'getLastSynchronizationDate').mockReturnValue(synchronised);
  onTestFinished(() => spy.mockRestore());
  return { ...screens, show: (idVisit = MOVE_OUT) => screens.open('final-statement', { idVisit }) };
}

/** What can be seen, a line for each row and a blank between cells. */
function shown(): string {
  // innerText leaves out what is hidden, and separates cells by tabs and rows by line ends. Only
  // tabs and spaces are merged, so patterns can still rely on \n between rows.
  return (document.querySelector('main') as HTMLElement).innerText.replaceAll(/[\t ]+/g, ' ');
}

/**
 * Replaces the charges of movedOut(), so the 120.00 of heating is gone as well. What remains is
 * 22.50 of water and 37.50 in the third table: 60 paid ahead leaves 0.00, and 72.50 leaves 12.50
 * in the tenant's favour.
 */
const paidAhead = (amount: number): Tables => ({
  QN_VISIT_FINAL_STATEMENTS: [
    { ID: 1, ID_VISIT_IF: MOVE_OUT, TYPE: 'P', LABEL: 'Provisions', TENANT_AMOUNT: 0 - amount },
  ],
});

test('the three tables add up to the balance', async () => {
  // The balance is 70.00 + 22.50 + 37.50 = 130.00. The water is 135 - 120 = 15 units at 1.50.
  await (await device()).show();
  await expect.poll(shown).toContain('Vous nous devez 130.00€');
  expect(shown()).toMatch(/DEPENSES\s+Chauffage 120.00\s+PROVISIONS\s+Provisions -50.00/);
  expect(shown()).toMatch(/Total dépenses : 120.00\nTotal provisions : -50.00\nTotal 1 : 70.00/);
  expect(shown()).toMatch(/Eau froide EDL\(A12\) 30\/06\/2026 120.00 135.00 15.00 1.50 22.50/);
  expect(shown()).not.toContain('non comptée');
  expect(shown()).toMatch(/CLES EDL 12.50\nREMISE COMMERCIALE -5.00\nTotal 3 37.50/);
});

// The first case drops the 12.50 for keys: 130.00 - 12.50 = 117.50. A balance of exactly zero
// takes the wording of a debt of the landlord.
test.each<[string, Tables, string]>([
  [
    'keys that are charged among the repairs are not charged again',
    { QNM_APPLICATION_PARAMS: [{ KEY: 'KEY_TENANT_WORKS', ID_SOCIETE: COMPANY, VALUE: '1' }] },
    'Vous nous devez 117.50€',
  ],
  ['nothing is owed', paidAhead(60), 'Nous vous devons 0.00€'],
  ['the landlord owes', paidAhead(72.5), 'Nous vous devons 12.50€'],
])('%s', async (_case, tables, conclusion) => {
  await (await device(tables)).show();
  await expect.poll(shown).toContain(conclusion);
});

test.each(['E', 'V'])('who owes what stays in sight beside long tables, in status %s', async (STATUS) => {
  // A low screen, on which the tables don't fit. The size belongs to the page, so it is set back
  // for the tests that follow.
  await page.viewport(844, 390);
  onTestFinished(() => page.viewport(1180, 820));
  const visit = { ID: MOVE_OUT, TYPE: 'IF', ID_COWORKER: CLAIRE, VISIT_DATE: '2026-06-30', STATUS };
  await (await device({ QN_VISITS: [visit] })).show();
  const conclusion = page.getByRole('status').filter({ hasText: /^(Vous nous devez|Nous vous devons) / });
  await expect.element(conclusion).toBeInViewport({ ratio: 0.9 });
  const [first, last] = [page.getByText('DEPENSES'), page.getByText('Total 3')];
  await expect.element(first).toBeInViewport();
  // Proves that the tables are longer than the screen; without this, the sum would be in view
  // whatever the layout.
  await expect.element(last).not.toBeInViewport();
  last.element().scrollIntoView();
  await expect.element(last).toBeInViewport();
  await expect.element(conclusion).toBeInViewport({ ratio: 0.9 });
});

test.each<[string, Tables, warning: string, conclusion: string]>([
  [
    'a meter that is not charged since the lease has no end',
    { QN_BAUX: [{ ...movedOut()['QN_BAUX']?.[0], DATE_FIN: '0000-00-00' }] },
    'Consommation non comptée, car le bail n’a pas de date de fin : Eau froide (A12)',
    'Vous nous devez 117.50€',
  ],
  [
    'a meter that is not charged since there is no price',
    { QN_METER_PRICING: [1, 2].map((ID) => ({ ID, ID_METER_TYPE: 2 })) },
    'Consommation non comptée, faute de prix : Eau froide (A12)',
    'Vous nous devez 117.50€',
  ],
  [
    'a meter that lacks a digit of its index',
    { QN_VISIT_METERS: [{ ...BILLED_WATER, CURRENT_VALUE: 13 }] },
    'Index inférieur au précédent, à vérifier : Eau froide (A12)',
    'Nous vous devons 43.00€',
  ],
  [
    'a meter whose type is not known',
    {
      QN_METERS: [{ ID: 1, INTERNAL_NUMBER: 'A12' }],
      QN_VISIT_METERS: [{ ...BILLED_WATER, ID_METER_TYPE: null }],
    },
    'Consommation non comptée, faute de prix : Compteur (A12)',
    'Vous nous devez 117.50€',
  ],
  [
    'a lost key of a kind that the office has withdrawn',
    { QN_VISIT_KEYS: [{ ID: 201, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 7, GIVEN_QUANTITY: 1 }] },
    'Clés manquantes non comptées, faute de prix : Clé n° 7',
    'Vous nous devez 127.50€',
  ],
])('%s is named above the sum', async (_case, tables, warning, conclusion) => {
  // This earlier row adds 10.00 to every case. Without the water the sum is 70.00 + 37.50 + 10.00
  // = 117.50. An index of 13 after 120 counts as -107 units, or -160.50, which gives -43.00.
  // Without the price of the keys it is 140.00 - 12.50 = 127.50.
  const earlier = { ID: 1, ID_VISIT_IF: MOVE_OUT, ID_METER: 1, TYPE: 'D', TENANT_AMOUNT: 10 };
  await (await device({ ...tables, QN_VISIT_METER_STATEMENTS: [earlier] })).show();
  await expect.poll(shown).toContain(conclusion);
  // The part after the warning must hold the sum, which proves their order. If the warning is
  // absent, [1] is undefined and the check fails.
  expect(shown().split(warning)[1]).toContain(conclusion);
});

test('a charge of another type is listed apart, and the totals add up to the balance', async () => {
  const refund = { ID: 3, ID_VISIT_IF: MOVE_OUT, TYPE: 'R', LABEL: 'Régularisation', TENANT_AMOUNT: 15 };
  // The usual charges are copied in, since the table is replaced as a whole. The 15.00 raises the
  // first total from 70.00 to 85.00 and the balance from 130.00 to 145.00, but neither of the two
  // subtotals.
  const charges = [...(movedOut()['QN_VISIT_FINAL_STATEMENTS'] ?? []), refund];
  await (await device({ QN_VISIT_FINAL_STATEMENTS: charges })).show();
  await expect.poll(shown).toContain('Vous nous devez 145.00€');
  expect(shown()).toMatch(/AUTRES\s+Régularisation 15.00/);
  expect(shown()).toMatch(/Total dépenses : 120.00\nTotal provisions : -50.00\nTotal 1 : 85.00/);
});

test.each([
  [{ KEYS_FINISHED: 0 }, 'la remise des clés'],
  [{ KEYS_FINISHED: 0, WORKS_FINISHED: 0 }, 'la remise des clés et les réparations locatives'],
  [
    { KEYS_FINISHED: 0, METERS_FINISHED: 0, WORKS_FINISHED: 0 },
    'la remise des clés, le relevé des compteurs et les réparations locatives',
  ],
])('steps that are open are named, and nothing is written: %o', async (open, named) => {
  const screens = await device({ QN_VISITS_IF: [{ ...FINISHED, ...open }] });
  await screens.show();
  expect(shown()).toContain(`Veuillez valider ${named} afin de procéder au décompte de sortie`);
  // Neither a total nor the message of a failed statement may stand beside the request to finish
  // the steps.
  expect(shown()).not.toMatch(/Total|pas pu/);
  expect(await screens.writes()).toEqual([]);
});

// Two days ago may be counted as 2 or 3 days, so the pattern takes both.
test.each([
  [new Date(Date.now() - 2 * DAY), /visite 5002 est vieille de [23] jours\. Il est conseillé/],
  [null, /visite 5002 est de date inconnue/],
])('figures from before the visit are refused: %s', async (synchronised, message) => {
  // The visit lies far ahead, so that it is still to come whenever the test runs.
  const planned = { ID: MOVE_OUT, TYPE: 'IF', ID_COWORKER: CLAIRE, LABEL: '5002', VISIT_DATE: '2999-01-01' };
  const screens = await device({ QN_VISITS: [planned] }, synchronised);
  await screens.show();
  expect(shown()).toMatch(message);
  expect(await screens.writes()).toEqual([]);
});

test('in Nouméa, where the day has begun hours before that of Greenwich, this morning’s figures are good', async () => {
  const setTimezone = async (timezoneId: string) => {
    await cdp().send('Emulation.setTimezoneOverride', { timezoneId });
  };
  // Nouméa is eleven hours ahead of Greenwich: 20:00Z on 29 June is 07:00 on 30 June there.
  // Comparing days in UTC would make these figures a day too old.
  await setTimezone('Pacific/Noumea');
  onTestFinished(() => setTimezone(''));
  await (await device({}, new Date('2026-06-29T20:00Z'))).show();
  await expect.poll(shown).toContain('Vous nous devez 130.00€');
});

test('a statement that can’t be stored, or a visit that is not there, is told in place of the tables', async () => {
  const screens = await device();
  // The refusal is set before the screen opens, because showing the statement is what stores it.
  await screens.refuse('INSERT', 'QN_VISIT_TENANT_STATEMENTS');
  await screens.show();
  expect(shown()).toContain('n’a pas pu être établi');
  expect(shown()).not.toContain('Total');
  await screens.show(99);
  // The same screens now show another visit, so this has to wait until the earlier message is
  // replaced.
  await expect.poll(shown).toContain('Cette visite n’est pas sur le périphérique.');
});

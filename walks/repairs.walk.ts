/*
 * Enters repairs on a visit by gestures and compares the page, then the office's tables, with
 * figures worked out beforehand. The first walk runs once per entry of the table of companies: it
 * prepares the office, takes a device, enters a repair and a cleaning, grants a discount, alters
 * both works, validates, synchronises and reads the works at the office. Each step builds on the
 * amounts left by the one before, so their order is fixed. The second walk brings the same screens
 * into several states and hands each to the look helpers.
 */
import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { visitNumbers } from '../back-office/demonstration/visitNumbers.ts';
import { useDay } from './day.ts';
import { arriveAt, button, doubleTap, goTo, popup, tap } from './gestures.ts';
import { look, lookOnce, SHAPES, turn } from './look.ts';

const day = useDay();

const DAY = 24 * 60 * 60 * 1000;
/** Those of a visit. */
const ROOMS = `SELECT r.ID FROM QN_VISIT_ROOMS r JOIN QN_VISIT_ESTATES e ON e.ID = r.ID_VISIT_ESTATE WHERE e.ID_VISIT = ?`;
const [ADD, GO_TO] = ['Ajouter Rép.Loc./Travaux', 'Aller vers ...'];

/**
 * A tap lasts ten years and has served five: the tenant pays 60 %. A price is (hours × hourly cost + supplies) × 1.10.
 * The discount of 20 % is rounded to the cent, and follows the total by the proportion that this leaves.
 */
const COMPANIES = [
  {
    company: 'that charges its own prices',
    number: visitNumbers.refund,
    contractor: 'Marché entretien courant',
    // (0.8 × 38.50 + 62) × 1.10; twice (1.5 × 38.50 + 8) × 1.10, and twice (1.5 × 44 + 8) × 1.10 for the order
    oneTap: { cost: '102.08', due: '61.25' },
    cleaning: { due: '144.65', ordered: '162.80' },
    granted: ['205.90', '41.18'],
    twoTaps: { cost: '204.16', due: '122.50' },
    changed: ['267.15', '53.43'],
    left: ['122.50', '24.50'],
    locksWhenFinished: true,
  },
  {
    company: 'that charges its suppliers’ prices',
    number: visitNumbers.supplierMoveOut,
    contractor: 'Sèvre Multiservices',
    // (0.8 × 46.50 + 62) × 1.10; twice (1.5 × 46.50 + 8) × 1.10
    oneTap: { cost: '109.12', due: '65.47' },
    cleaning: { due: '171.05', ordered: '171.05' },
    granted: ['236.52', '47.30'],
    twoTaps: { cost: '218.24', due: '130.94' },
    changed: ['301.99', '60.39'],
    left: ['130.94', '26.18'],
    locksWhenFinished: false,
  },
];

test.each(COMPANIES)('repairs are priced without network in a company $company', async (expected) => {
  const idVisit = day.idOf(expected.number);
  // The office is prepared before a device is taken, since the figures expected on the page rest
  // on these rows.
  prepareOffice(idVisit);
  const page = await day.newDevice();
  const summary = () => page.locator('.WorkSummary b').allInnerTexts();
  // The whole list is compared, so the summary must hold exactly two figures, the total and then
  // its discount, such as 205.90 € and 41.18 €.
  const shows = (figures: string[]) => expect.poll(summary).toEqual(figures.map((figure) => `${figure} €`));
  const line = (label: string) => page.getByRole('listitem').filter({ hasText: label });

  // From the room screen, a repair on the kitchen's tap, at the share that wear leaves.
  await goTo('RoomDetail', idVisit);
  await tap(/^Cuisine/);
  await tap(/^Travaux/, page.getByRole('group', { name: /mitigeur/i }));
  await doubleTap('Mitigeur', popup('Sélection nomenclature'));
  // The share is rounded to the cent: 60 % of 102.08 is 61.248 and shows as 61.25, and 60 % of
  // 109.12 is 65.472 and shows as 65.47.
  await expect.poll(() => field(page, 'Montant Facturable').inputValue()).toBe(expected.oneTap.due);
  expect(await field(page, 'Part du locataire').inputValue()).toBe('60');
  await answer(page, 'Commande de travaux ?', 'Non');
  await doubleTap('Enregistrer');
  await line('Mitigeur (1U)').getByText(`${expected.oneTap.cost} €`).waitFor();

  // The cleaning of the room: charged, ordered from the contractor, and with a withdrawal order.
  await tap('[CUI] Cuisine');
  await tap(ADD);
  for (const tile of ['Équipements', 'Nettoyage pièce']) await tap(tile, popup('Sélection nomenclature'));
  await answer(page, 'Commande de travaux ?', 'Oui');
  await answer(page, 'Bon de retrait ?', 'Oui');
  await page.getByRole('combobox', { name: 'Bordereau' }).selectOption({ label: expected.contractor });
  await field(page, 'Quantité').fill('2');
  // The tags are typed as plain text, and the line awaited after saving must show them letter for
  // letter.
  await field(page, 'Commentaires').fill('Graisse sur les murs <b>et</b> les meubles.');
  await doubleTap('Enregistrer');
  await line('les murs <b>et</b> les meubles').getByText('Bon de retrait').waitFor();

  await tap('RECAPITULATIF');
  await tap(/^REMISE COMMERCIALE/);
  await field(page, 'Pourcentage de la remise').fill('20');
  await doubleTap('Ok', popup('Remise commerciale'));
  // Tap and cleaning add up to 61.25 + 144.65 = 205.90, of which 20 % is 41.18. In the second
  // company, 20 % of 236.52 is 47.304, kept as 47.30.
  await shows(expected.granted);

  await doubleTap('Modifier', line('Mitigeur'));
  await field(page, 'Quantité').fill('2');
  await tap('Enregistrer');
  // The discount is not taken anew from the percentage. In the second company it becomes 47.30 /
  // 236.52 × 301.99 = 60.39, where 20 % of 301.99 would round to 60.40.
  await shows(expected.changed);

  // The tenant is spared the cleaning, which stays ordered.
  await tap('Supprimer', line('Nettoyage pièce'));
  // Answering no to the deletion takes the amount off the tenant's total but keeps the work, which
  // must still stand under the orders with its contractor.
  await doubleTap('Non', popup('Suppression Rép.Loc./Travaux'));
  // Each change starts from the last rounded pair: 60.39 / 301.99 × 130.94 gives 26.18, whereas
  // the proportion of the first pair, 47.30 / 236.52, would give 26.19.
  await shows(expected.left);
  await page.getByRole('tab', { name: 'Travaux' }).tap();
  await line('Nettoyage pièce (2Fft)').getByText(expected.contractor).waitFor();

  await validate();
  expect(await button('Modifier').isDisabled()).toBe(expected.locksWhenFinished);
  await doubleTap('Reprendre');
  // A trial tap waits until the button could be tapped, and so is enabled again, without opening
  // anything.
  await button('Modifier').tap({ trial: true });
  // Resuming has reopened the works, so they are validated once more for the office to receive
  // them as finished.
  await validate();
  await tap('Retour');
  await arriveAt('RoomDetail');
  await goTo('WorksDetail', idVisit);
  await shows(expected.left);

  await goTo('Home');
  await day.synchronise(page);
  const { twoTaps, cleaning, left } = expected;
  // Sorted by type, the repair comes first with the tenant's 60 %. The cleaning keeps its ordered
  // price and its withdrawal order but costs the tenant nothing; its share may arrive as 0 or as
  // null.
  expect(worksAtOffice(idVisit)).toEqual([
    ['T', 2, 60, Number(twoTaps.cost), Number(twoTaps.due), 0],
    ['W', 2, expect.toBeOneOf([0, null]), Number(cleaning.ordered), 0, 1],
  ]);
  expect(
    day.rows('SELECT COMMERCIAL_DISCOUNT, WORKS_FINISHED FROM QN_VISITS_IF WHERE ID = ?', idVisit),
  ).toEqual([{ COMMERCIAL_DISCOUNT: Number(left[1]), WORKS_FINISHED: 1 }]);
});

test('the works, their popups and their panels fit every shape', async () => {
  const page = await day.newDevice();
  await goTo('WorksDetail', day.idOf(visitNumbers.repairs));
  await lookOnce(page, 'works, validated');
  await tap('Reprendre');
  await button('Valider').waitFor();
  await look(page, 'works');
  await tap(/^REMISE COMMERCIALE/);
  await popup('Remise commerciale').waitFor();
  await look(page, 'works, discount');
  await page.keyboard.press('Escape');
  await page.getByRole('tab', { name: 'Travaux' }).tap();
  await lookOnce(page, 'works, orders');
  await tap(GO_TO);
  await tap('Cuisine', popup(GO_TO));
  await button('Plomberie', popup(GO_TO)).waitFor();
  await look(page, 'works, going to');
  for (const tile of ['Murs', 'Peinture murale']) await tap(tile, popup(GO_TO));
  await tap(ADD);
  await button('Peinture murs').waitFor();
  await look(page, 'works, articles');
  await tap('Peinture murs');
  await answer(page, 'À la charge du locataire ?', 'Oui');
  await look(page, 'works, panel');
  await touchCutOff(page, button(/^Article/));
  // This popup is there only if the touch on the cut-off button has reached it.
  await tap('Fermer', popup('Sélection nomenclature'));
  await typeOverKeyboard(page, 'works, panel over the keyboard');

  // The keyboard step leaves a shortened phone behind, so the shape is set again before the next
  // visits.
  await turn(page, 'tablet turned');
  await goTo('WorksDetail', day.idOf(visitNumbers.obsolete));
  await lookOnce(page, 'works, obsolete price');
  await goTo('WorksDetail', day.idOf(visitNumbers.supplierRepairs));
  await button('Modifier').first().tap();
  await button('Enregistrer').waitFor();
  await look(page, 'works, supplier panel');
});

/** The taps of the home have the same age whatever the day, and both companies grant discounts. */
function prepareOffice(idVisit: number): void {
  day.office.run(
    `UPDATE QN_VISIT_ROOM_COMPONENTS SET COMMISSIONING_DATE = ? WHERE ID_VISIT_ROOM IN (${ROOMS})`,
    new Date(Date.now() - 5 * 365 * DAY).toISOString().slice(0, 10),
    idVisit,
  );
  day.office.run(`UPDATE QNM_APPLICATION_PARAMS SET VALUE = '1' WHERE KEY = 'GLOBAL_DISCOUNT'`);
  // The visit starts unfinished, so the 1 read at the end can only come from the validation during
  // the walk.
  day.office.run('UPDATE QN_VISITS_IF SET WORKS_FINISHED = 0 WHERE ID = ?', idVisit);
}

/**
 * A work hangs either on a component or directly on a room. The left join keeps the latter, and
 * ifnull takes the room from whichever side has it. Each row becomes an array in the order of the
 * selected columns.
 */
function worksAtOffice(idVisit: number): unknown[][] {
  return day
    .rows(
      `SELECT w.TYPE, w.QUANTITY, TENANT_PART, TOTAL_AMOUNT, TENANT_AMOUNT, WITHDRAWAL_ORDER
       FROM QN_VISIT_WORKS w LEFT JOIN QN_VISIT_ROOM_COMPONENTS c ON c.ID = w.ID_VISIT_ROOM_COMPONENT
       WHERE ifnull(c.ID_VISIT_ROOM, w.ID_VISIT_ROOM) IN (${ROOMS}) ORDER BY w.TYPE`,
      idVisit,
    )
    .map((row) => Object.values(row));
}

function field(page: Page, name: string): Locator {
  return page.getByRole('textbox', { name });
}

/**
 * The reply is sought inside the group of its question, because several questions of the panel
 * offer the same Oui and Non.
 */
function answer(page: Page, question: string, reply: 'Oui' | 'Non'): Promise<void> {
  return tap(reply, page.getByRole('group', { name: question }));
}

/**
 * Ends only when the button to resume is there, so callers may test at once what validation has
 * locked.
 */
async function validate(): Promise<void> {
  await tap('Valider');
  await doubleTap('Ok', popup('Validation des travaux'));
  await button('Reprendre').waitFor();
}

/** A list that has been scrolled a little over the upper edge of a button stays where it is when that is touched. */
async function touchCutOff(page: Page, target: Locator): Promise<void> {
  const [x, y] = await target.evaluate((node) => {
    const area = node.closest('.ov-scrollable');
    // Leaves the top of the button 20 pixels above that of the list: with tops at 300 and 100 the
    // list scrolls by 220, and the button then starts at 80. Its position is read again
    // afterwards, and the point to touch lies near its lower edge, in the part still visible.
    area?.scrollBy(0, node.getBoundingClientRect().top - area.getBoundingClientRect().top + 20);
    const { left, bottom } = node.getBoundingClientRect();
    return [left + 30, bottom - 5] as const;
  });
  // As long as a finger stays.
  await page.mouse.click(x, y, { delay: 100 });
}

/** The last field of the panel comes into what a phone's keyboard leaves, and the buttons can be reached. */
async function typeOverKeyboard(page: Page, name: string): Promise<void> {
  const room = { ...SHAPES['phone upright'], height: 470 };
  await turn(page, 'phone upright');
  // The field takes the focus at full height first, and the page shrinks afterwards, as when a
  // keyboard slides in.
  await field(page, 'Quantité').tap();
  await page.setViewportSize(room);
  // Zero is refused on saving, which brings up the message whose place is measured.
  await field(page, 'Quantité').fill('0');
  await tap('Enregistrer');
  const message = page.getByText('La valeur doit être suppérieur à 0.01');
  // Measured anew at each poll, since the panel may still be scrolling towards the message.
  const bottomOf = async () => message.evaluate((node) => node.getBoundingClientRect().bottom);
  await expect.poll(bottomOf).toBeLessThanOrEqual(room.height);
  await lookOnce(page, name);
}

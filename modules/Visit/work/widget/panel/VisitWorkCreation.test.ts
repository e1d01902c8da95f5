/*
 * Drives both works panels in a browser page through the boxes and buttons that an inspector uses,
 * and checks what is shown and which works are handed over. Each test mounts its own panel with
 * `open`, which also returns the sample works, a list that collects the submitted entries, and
 * `use`, which fills and opens the panel. The locators at the top can be shared, because they look
 * for their element only when they are used. Where no other line is chosen, the figures rest on a
 * repair price of 12 € a unit.
 */
import 'assets/style/application.css';
import { expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { closeTopLayer } from 'orvane/manager/layers';
import RequiredValidator from 'core/validator/RequiredValidator';
import TextLengthValidator from 'core/validator/TextLengthValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import VisitWorkCreationForm from 'visit/work/form/VisitWorkCreationForm';
import VisitWorkCreationSupplierPriceModeForm from 'visit/work/form/VisitWorkCreationSupplierPriceModeForm';
import PriceScheduleLine from 'work/model/entity/PriceScheduleLine';
import { sampleWorks } from '../sampleWorks';
import type { PanelData, WorkEntry } from './AbstractVisitWorkCreation';
import VisitWorkCreation from './VisitWorkCreation';
import VisitWorkCreationSupplierPriceMode from './VisitWorkCreationSupplierPriceMode';

const [DAMAGE, CHARGED, ORDERED] = ['Dégradation ?', 'À la charge du locataire ?', 'Commande de travaux ?'];
const [WITHDRAWAL, MEASURED] = ['Bon de retrait ?', "À partir d'un métré ?"];
/**
 * `box` can be called above its declaration because functions are hoisted. The cast makes a tuple
 * of the mapped array, so that each name has a definite type.
 */
const [share, amount, quantity] = ['Part du locataire', 'Montant Facturable', 'Quantité'].map(box) as [
  Box,
  Box,
  Box,
];
const comments = box('Commentaires');
const schedule = page.getByRole('combobox', { name: 'Bordereau' });
const submit = page.getByRole('button', { name: 'Enregistrer' });
/** What is about to be charged and ordered. */
const due = page.getByRole('status');

type Box = ReturnType<typeof box>;

function box(name: string) {
  return page.getByRole('textbox', { name });
}

function reply(question: string, name: 'Oui' | 'Non' = 'Oui') {
  return page.getByRole('group', { name: question }).getByRole('button', { name });
}

/**
 * Share first, then amount, as the raw text of the boxes: the expected values are strings such as
 * '4.8'.
 */
function shown(): string[] {
  return [share, amount].map((each) => (each.element() as HTMLInputElement).value);
}

function open(mode: 'normal' | 'supplier' = 'normal') {
  const validators = new ValidatorGenerator({
    RequiredValidator: new RequiredValidator(),
    TextLengthValidator: new TextLengthValidator(),
  });
  const panel =
    mode === 'normal'
      ? VisitWorkCreation.create({ form: new VisitWorkCreationForm(validators) })
      : VisitWorkCreationSupplierPriceMode.create({
          form: new VisitWorkCreationSupplierPriceModeForm(validators),
        });
  document.body.append(panel.domNode);
  document.body.style.overflow = 'auto';
  // Runs after a failed test as well. A panel left in the document would give the shared locators
  // two matches in the next test.
  onTestFinished(() => panel.destroy());
  const samples = sampleWorks();
  const entries: WorkEntry[] = [];
  panel.on('onSubmit', (submitted) => entries.push(...submitted));
  return {
    ...samples,
    panel,
    entries,
    // A test overrides just the values it is about. The returned data holds the very works that
    // the panel got, so what a submit writes can be read from them afterwards.
    use: (more: Partial<PanelData> = {}) => {
      const data = { ...samples.data(), idPriceScheduleIF: 7, tenantShare: 40, ...more };
      panel.data = data;
      panel.open();
      return data;
    },
    actions: () => entries.map(({ visitWork, action }) => `${visitWork.get('type')} ${action}`),
  };
}

test('share and amount follow each other, and the amount ends as the one that is saved', async () => {
  const { use, actions } = open();
  // 1000 units at 12 € make 12000 €, of which 40 % is 4800.
  const { visitWorkTenant: repair } = use({ quantity: 1000 });
  await reply(CHARGED).click();
  expect(shown()).toEqual(['40', '4800']);
  // 100 / 12000 is 0.8333 %, which is rounded to 0.83. The amount stays as typed while its box has
  // the focus.
  await amount.fill('100');
  expect(shown()).toEqual(['0.83', '100']);
  // The click takes the focus from the amount, and its blur works the amount out again from the
  // rounded share: 0.83 % of 12000 is 99.6.
  await share.click();
  expect(shown()).toEqual(['0.83', '99.6']);
  // The box keeps three decimals, but the share counts as 33.33. Of 2.5 × 12 = 30 € that is 9.999,
  // rounded to 10.
  await share.fill('33,333');
  await quantity.fill('2.5');
  expect(shown()).toEqual(['33.333', '10']);
  await submit.click();
  expect(actions()).toEqual(['T create', 'W remove']);
  expect(repair.toArray()).toMatchObject({ quantity: 2.5, tenantPart: 33.33, tenantAmount: 10, changed: 1 });
});

// The text is read with `innerText`, which leaves out hidden parts, so a work that is not asked
// for must be missing from it altogether.
test('what the works come to follows every answer at once', async () => {
  const { use } = open();
  use();
  const shows = (text: string) =>
    expect.poll(() => (due.element() as HTMLElement).innerText.replaceAll(/\s+/g, ' ').trim()).toBe(text);
  await shows('');
  await reply(CHARGED).click();
  await shows('Part locataire 4.80 €');
  await quantity.fill('10');
  await shows('Part locataire 48.00 €');
  await share.fill('50');
  await shows('Part locataire 60.00 €');
  // 30 of 120 € makes the share 25 %, which the damage then replaces with the whole.
  await amount.fill('30');
  await shows('Part locataire 30.00 €');
  await reply(DAMAGE).click();
  await reply(ORDERED).click();
  await shows('Part locataire 120.00 € Travaux 120.00 €');
  // Only the order moves to this contractor: 10 × 15 = 150 €, while the repair keeps its own price
  // of 12 €.
  await schedule.selectOptions('Peintures Roux');
  await shows('Part locataire 120.00 € Travaux 150.00 €');
  await reply(CHARGED, 'Non').click();
  await shows('Travaux 150.00 €');
});

test.each([0, 1])('the proposed share typed back leaves the flag as it was: %i', async (changed) => {
  const { use } = open();
  const { visitWorkTenant: repair } = use({ changed });
  await reply(CHARGED).click();
  // 50 differs from the proposed 40 and sets the flag to 1. Typing 40 again must bring back the
  // flag that the repair came with, not simply 0.
  await share.fill('50');
  await share.fill('40');
  await submit.click();
  expect(repair.get('changed')).toBe(changed);
});

test('a damage forces the whole, and "Non" gives back the share of this very repair', async () => {
  const { use } = open();
  const { visitWorkTenant: repair } = use();
  await reply(CHARGED).click();
  // The amount is entered and left without typing. Its blur runs a refresh, which must not disturb
  // the share of 40.
  await amount.click();
  await reply(DAMAGE).click();
  // The second touch finds 100 in the box. The share to go back to must remain the 40 from before
  // the first one.
  await reply(DAMAGE).click();
  expect(shown()).toEqual(['100', '12']);
  await expect.element(share).toHaveAttribute('readonly');
  await reply(DAMAGE, 'Non').click();
  expect(shown()).toEqual(['40', '4.8']);
  await reply(DAMAGE).click();
  await submit.click();
  expect(repair.toArray()).toMatchObject({ tenantPart: 100, deterioration: 1, changed: 1 });
});

// The saved 100 was forced by the damage, and wear alone would leave 40. "Non" therefore leads to
// 40 and clears the flag, even after another "Oui". A "Oui" that follows the "Non" forces 100
// again, which counts as a change.
test.each([
  ['taken back', ['Non'], { tenantPart: 40, deterioration: 0, changed: 0 }],
  ['confirmed, then taken back', ['Oui', 'Non'], { tenantPart: 40, deterioration: 0, changed: 0 }],
  ['taken back by mistake', ['Non', 'Oui'], { tenantPart: 100, deterioration: 1, changed: 1 }],
] as const)('a saved damage that is %s leaves the tenant what is due', async (_, answers, expected) => {
  const { use, work, lines } = open();
  const flags = { deterioration: 1, changed: 1 };
  const damage = work('T', { id: 5, priceScheduleLine: lines.reports, ...flags });
  use({ visitWorkTenant: damage, tenantShare: 100, wearShare: 40, changed: 1 });
  await expect.element(share).toHaveAttribute('readonly');
  for (const answer of answers) await reply(DAMAGE, answer).click();
  await submit.click();
  expect(damage.toArray()).toMatchObject(expected);
});

// The order of the entries is compared too: a work that is kept comes before one that is removed.
test.each<[string[], string[]]>([
  [[], ['W update', 'T update']],
  [[CHARGED], ['W update', 'T remove']],
  [[ORDERED], ['T update', 'W remove']],
  [
    [CHARGED, ORDERED],
    ['T remove', 'W remove'],
  ],
])('"Non" to %j hands over %j, and leaves untouched what is to be removed', async (refused, expected) => {
  const { use, work, lines, entries, actions } = open();
  const saved = { priceScheduleLine: lines.reports, quantity: 1, tenantPart: 40 };
  use({ visitWorkTenant: work('T', { ...saved, id: 1 }), visitWorkWork: work('W', { ...saved, id: 2 }) });
  await quantity.fill('3');
  for (const question of refused) await reply(question, 'Non').click();
  await submit.click();
  expect(actions()).toEqual(expected);
  // An updated work is priced at the new quantity, 3 × 12 = 36. One to be removed keeps the 12 of
  // its saved single unit.
  for (const { visitWork, action } of entries)
    expect(visitWork.get('totalAmount')).toBe(action === 'remove' ? 12 : 36);
});

test('an order takes its line, a measure and a withdrawal, and warns of another unit', async () => {
  const { use, lines } = open();
  const { visitWorkWork: order } = use({
    priceScheduleLines: [lines.reports, lines.lenoir, lines.reports, lines.roux],
    isSupplierPriceScheduleFirst: true,
  });
  // A withdrawal belongs to an order, so it cannot be answered before the order is asked for.
  await expect.element(reply(WITHDRAWAL)).toBeDisabled();
  for (const question of [ORDERED, WITHDRAWAL, MEASURED]) await reply(question).click();
  // Roux is preselected although Lenoir comes first in the list, because its line has the lower
  // id, 9 against 12.
  await expect.element(schedule).toHaveDisplayValue('Peintures Roux');
  const offered = page.getByRole('option').elements();
  // The line for reports was given twice and is offered once.
  expect(offered.map((option) => option.textContent)).toEqual([
    'DEMANDE DE TRAVAUX',
    'Entreprise Lenoir',
    'Peintures Roux',
    "Selection d'un métré",
    'Surface réelle : 12.5 M²',
    'Murs : 31 m²',
  ]);
  const warning = page.getByText("Attention, l'unité de mesure");
  await expect.element(warning).not.toBeVisible();
  await schedule.selectOptions('Entreprise Lenoir');
  await expect.element(warning).toBeVisible();
  const measure = page.getByRole('combobox', { name: 'Métré' });
  await measure.selectOptions('Surface réelle : 12.5 M²');
  // Going back to the entry without a measure must leave the quantity at the 12.5 just taken over.
  await measure.selectOptions("Selection d'un métré");
  await submit.click();
  expect(order.toArray()).toMatchObject({ idPriceScheduleLine: 12, quantity: 12.5, withdrawalOrder: 1 });
});

// 150 is out of range and "abc" is no number. Once the charge is refused, the share block is
// hidden and the proposed 40 replaces the mistake, so the order can still be submitted.
test.each(['150', 'abc'])('a share of "%s" goes with the charge that it was typed for', async (mistake) => {
  const { use, actions } = open();
  use();
  await reply(CHARGED).click();
  await share.fill(mistake);
  for (const [question, answer] of [
    [CHARGED, 'Non'],
    [ORDERED, 'Oui'],
  ] as const)
    await reply(question, answer).click();
  await submit.click();
  expect(actions()).toEqual(['W create', 'T remove']);
});

// 13 € of a repair that costs 12 € is a share of 108.33 %, which is why the amount brings up the
// message about 100.
test.each<[string, () => Promise<void>]>([
  ['La valeur doit être suppérieur à 0.01', () => quantity.fill('')],
  ['La valeur doit être inférieur à 9999.99', () => quantity.fill('10000')],
  ['La valeur doit être inférieur à 100', () => amount.fill('13')],
  ['Attention, votre commentaire est trop long.', () => box('Commentaires').fill('x'.repeat(201))],
  ['Cette valeur est requise.', () => reply(ORDERED).click()],
])('the panel stays with "%s"', async (message, mistake) => {
  const { use, work, lines, panel, entries } = open();
  // With no lines on offer the repair is still priced, by the line it was saved with, but an order
  // has no contractor to choose.
  use({ priceScheduleLines: [], visitWorkTenant: work('T', { id: 1, priceScheduleLine: lines.reports }) });
  await mistake();
  await submit.click();
  await expect.element(page.getByText(message)).toBeVisible();
  expect([entries, panel.visible]).toEqual([[], true]);
});

test('at a supplier’s price nothing is answered until a line is chosen, which prices both works', async () => {
  const { use, entries } = open('supplier');
  use();
  for (const control of [reply(CHARGED), reply(DAMAGE), submit]) await expect.element(control).toBeDisabled();
  await schedule.selectOptions('Entreprise Lenoir');
  for (const question of [CHARGED, ORDERED, WITHDRAWAL]) await reply(question).click();
  // 120 € is half of what Lenoir's line comes to. That share of 50 outlasts the moment without a
  // line, and at 15 € it gives 7.5.
  await amount.fill('120');
  await schedule.selectOptions('Veuillez sélectionner un bordereau');
  await expect.element(submit).toBeDisabled();
  await schedule.selectOptions('Peintures Roux');
  expect(shown()).toEqual(['50', '7.5']);
  await expect.element(due).toHaveTextContent('Part locataire 7.50 € Travaux 15.00 €');
  await submit.click();
  expect(entries.map(({ visitWork }) => visitWork.toArray())).toMatchObject([
    { type: 'W', idPriceScheduleLine: 9, withdrawalOrder: 1 },
    { type: 'T', idPriceScheduleLine: 9, tenantAmount: 7.5 },
  ]);

  // Filling the same panel again must drop the earlier answers. The first line is now chosen
  // unasked, and 40 % of 2 × 12 € is 9.6.
  use({ isSupplierPriceScheduleFirst: true, quantity: 2 });
  await reply(CHARGED).click();
  expect(shown()).toEqual(['40', '9.6']);
  await expect.element(reply(WITHDRAWAL)).toBeDisabled();
});

test('an order keeps its contractor when its price has run out, and waits for another one when he has none', async () => {
  const { use, work, panel, lines, entries } = open();
  const change = (line: PriceScheduleLine) => {
    const visitWorkWork = work('W', { id: 2, priceScheduleLine: line, quantity: 1 });
    use({ visitWorkWork, priceScheduleLines: [lines.reports, lines.roux] });
    // Comes after the data is set, because the line is looked up among the lines given there.
    panel.selectPriceScheduleLine(line);
    return visitWorkWork;
  };
  // Id 90 is not on offer, but the line belongs to the same schedule as the present Roux line,
  // which takes its place.
  change(new PriceScheduleLine().fromArray({ ...lines.roux.toArray(true), id: 90 }));
  await expect.element(schedule).toHaveDisplayValue('Peintures Roux');

  // No line on offer shares Lenoir's schedule, so the list is left without a selection and the
  // submit stops at the required value.
  const order = change(lines.lenoir);
  await submit.click();
  await expect.element(page.getByText('Cette valeur est requise.')).toBeVisible();
  expect(entries).toEqual([]);
  await schedule.selectOptions('Peintures Roux');
  await submit.click();
  expect(order.get('idPriceScheduleLine')).toBe(9);
});

// One box serves two works. Left alone, it must not spread the order's comment to the repair; once
// typed in, it replaces both. The order is the first entry.
test.each([
  ['saved as they are', undefined, ['Sous garantie', 'Reconnue par le locataire']],
  ['changed', 'Rayée', ['Rayée', 'Rayée']],
])('the comments of a repair and of its order, %s', async (_, typed, expected) => {
  const { use, work, lines, entries } = open();
  const saved = { priceScheduleLine: lines.reports, quantity: 1, tenantPart: 40 };
  use({
    visitWorkTenant: work('T', { ...saved, id: 1, comments: 'Reconnue par le locataire' }),
    visitWorkWork: work('W', { ...saved, id: 2, comments: 'Sous garantie' }),
    comments: 'Sous garantie',
  });
  if (typed) await comments.fill(typed);
  await submit.click();
  expect(entries.map(({ visitWork }) => visitWork.get('comments'))).toEqual(expected);
});

// The panel is opened three times in a row, yet one press closes it and the next finds nothing
// left to close.
test('the device’s way back closes the panel and saves nothing, once for each time that it was opened', () => {
  const { panel, entries, use } = open();
  use();
  panel.open(true);
  panel.open(true);
  expect([closeTopLayer(), panel.visible, entries]).toEqual([true, false, []]);
  expect(closeTopLayer()).toBe(false);
});

// The first two rows open the panel as a change and then enter something. The third opens it with
// `false`, and it resists without any input.
test.each<[string, boolean, () => Promise<void>]>([
  ['is being typed', true, () => quantity.fill('2,5')],
  ['is changed by a touch', true, () => reply(DAMAGE).click()],
  ['has only its article', false, async () => {}],
])('one slip of the way back leaves a repair that %s as it stands', async (_name, isChange, enter) => {
  const { panel, use } = open();
  use();
  panel.open(isChange);
  await enter();
  // Two presses with no wait between them: both are taken, and the panel is still there after
  // each.
  const doubleTap = [closeTopLayer(), panel.visible, closeTopLayer(), panel.visible];
  expect(doubleTap).toEqual([true, true, true, true]);
  // Presses again on every poll until the panel is gone.
  await expect.poll(() => closeTopLayer() && panel.visible).toBe(false);
  // Opened as a change and not touched, it closes at the first press: the input from the last time
  // no longer holds it.
  panel.open(true);
  expect([closeTopLayer(), panel.visible]).toEqual([true, false]);
});

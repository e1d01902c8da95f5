/*
 * Drives the works screen of a visit in a browser page over seeded tables, and compares what is
 * shown with the rows that are stored. A test opens the screen through openWorks, clicks by role
 * and French label, then waits for the totals with shows before it queries the database. The
 * figures rest on one base case: 120 for a door and 60 for a tap, less a discount of 18. Failures
 * are provoked with refuse, whose result lifts the refusal again. Several tests also click during
 * a pending save, as the order of saves and reads matters there.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, type Locator } from 'vitest/browser';
import type { Params } from 'orvane/manager/config/RouteConfig';
import { getRuntime } from 'orvane/runtime';
import { openScreens } from 'app/testing/openScreen';
import { inspectedHome } from 'visit/testing/inspectedHome';
import {
  CLAIRE,
  COMPANY,
  COMPONENT,
  LINE,
  MOVE_OUT,
  SCHEDULE,
  TRADE,
  type Tables,
} from 'visit/testing/smallAgency';

/**
 * Ids count per table, so one number can mean two things: 202 is the hall as a room and the tap as
 * a component, 204 the basins as a trade and the door as a component.
 */
const [KITCHEN, HALL, HALL_BASINS, TAP, PIPE, DOOR, HALL_DOOR] = [201, 202, 204, 202, 201, 204, 207];
const ADD = 'Ajouter Rép.Loc./Travaux';
const NOT_SAVED = 'La modification n’a pas pu être enregistrée.';

/**
 * The tenant's part is 100 percent by default, so one total fills both amounts. What is in more
 * comes last and wins: with ORDER the same row becomes a works order that charges the tenant
 * nothing.
 */
const repair = (ID: number, place: object, line: number, total: number, more = {}) => ({
  ID,
  TYPE: 'T',
  ID_PRICE_SCHEDULE_LINE: line,
  QUANTITY: 1,
  TENANT_PART: 100,
  WITHDRAWAL_ORDER: 0,
  TOTAL_AMOUNT: total,
  TENANT_AMOUNT: total,
  ...place,
  ...more,
});
const ON_DOOR = { ID_VISIT_ROOM_COMPONENT: DOOR };
const ORDER = { TYPE: 'W', TENANT_PART: 0, TENANT_AMOUNT: 0, WITHDRAWAL_ORDER: 1 };

/** The tenant owes 120 for the door, which is also ordered, and 60 for the tap; a tenth of it is granted. */
const WORKS: Tables = {
  ...inspectedHome(MOVE_OUT),
  QN_ARTICLES: [
    { ID: 1, CODE: 'A1', SHORT_LABEL: 'Porte neuve', ID_BUILDING_TRADE: TRADE.joinery },
    { ID: 2, CODE: 'A2', SHORT_LABEL: 'Robinet neuf', ID_BUILDING_TRADE: TRADE.taps },
  ],
  QN_VISIT_WORKS: [
    repair(1, ON_DOOR, LINE.door, 120),
    repair(2, ON_DOOR, LINE.suppliersDoor, 180, ORDER),
    repair(3, { ID_VISIT_ROOM_COMPONENT: TAP }, LINE.tap, 60),
  ],
  QN_VISITS_IF: [{ ID: MOVE_OUT, TYPE: 'O', ID_CONTRAT: 1, COMMERCIAL_DISCOUNT: 18 }],
};

/**
 * Turns plain pairs into parameter rows of the test company, ready to be spread among the other
 * tables.
 */
const parameters = (values: Record<string, string>): Tables => ({
  QNM_APPLICATION_PARAMS: Object.entries(values).map(([KEY, VALUE]) => ({ KEY, VALUE, ID_SOCIETE: COMPANY })),
});
/**
 * A name given as text must match in full. The discount button also carries its amount, so it is
 * looked up by a regular expression.
 */
const button = (name: string | RegExp, within: Locator | typeof page = page) =>
  within.getByRole('button', { name, exact: true });
const line = (text: string) => page.getByRole('listitem').filter({ hasText: text });
const box = (name: string) => page.getByRole('textbox', { name });
/**
 * Several questions of the panel are answered with Oui or Non, so the button is sought inside the
 * group of its question.
 */
const reply = (question: string, name: string) => button(name, page.getByRole('group', { name: question }));
/**
 * Hidden nodes are left out, so lines of a closed tab or panel don't count. The result follows the
 * order of the document, not that of the selectors.
 */
const texts = (selector: string) =>
  [...document.querySelectorAll<HTMLElement>(selector)]
    .filter((node) => node.checkVisibility())
    .map((node) => node.textContent.trim());
/**
 * The list must match exactly: two figures mean a total and a discount, one figure means that no
 * discount is shown. It polls, as the totals follow a save with a delay.
 */
const shows = (...figures: string[]) => expect.poll(() => texts('.WorkSummary b')).toEqual(figures);

/**
 * A table in more replaces the whole table of WORKS: a test that passes one work starts with that
 * work alone, not with four.
 */
async function openWorks(more: Tables = {}, params: Params = {}) {
  // The phone test shrinks the page, so the size is set anew before the screen opens.
  await page.viewport(1180, 820);
  const screens = await openScreens({ ...WORKS, ...more });
  await screens.open('WorksDetail', { idVisit: MOVE_OUT, ...params });
  return screens;
}

/** A repair of 60 on the target; then the totals of the whole home. */
async function addTap(): Promise<void> {
  await button(ADD).click();
  await button('Plomberie', page.getByRole('dialog')).click();
  await button('Robinet neuf').click();
  await button('Enregistrer').click();
  await button('RECAPITULATIF').click();
}

// The total must fall by the 120 that was stored, not by the 600 that a quantity of 5 would make.
// That leaves the tap's 60 and a tenth of it, 6.
test('a repair that is dropped while its quantity is changed takes off what it was', async () => {
  const { rows } = await openWorks();
  await button('Modifier', line('Porte neuve')).click();
  await expect
    .element(page.getByRole('combobox', { name: 'Bordereau' }))
    .toHaveDisplayValue('Menuiserie Roux');
  await box('Quantité').fill('5');
  await reply('À la charge du locataire ?', 'Non').click();
  await button('Enregistrer').click();
  await shows('60.00 €', '6.00 €');
  // The repair's row is gone, while the order was saved with the new quantity: 5 times 180 is 900.
  expect(await rows('SELECT ID, TOTAL_AMOUNT, WITHDRAWAL_ORDER FROM QN_VISIT_WORKS')).toEqual([
    { ID: 2, TOTAL_AMOUNT: 900, WITHDRAWAL_ORDER: 1 },
    { ID: 3, TOTAL_AMOUNT: 60, WITHDRAWAL_ORDER: 0 },
  ]);
  expect(texts('.WorkItem .label')).toEqual(['Robinet neuf (1U)']);
});

test('a damage that was a mistake leaves the tenant the share that wear does', async () => {
  // One flat rate from 0 to 100 years keeps the figures the same as the elements grow older with
  // the clock.
  const years = { START_YEAR: 0, END_YEAR: 100 };
  // Every element gets an age, but the scale is reached through the category of the tap's
  // component, so the door stays at its full 120.
  const elements = (WORKS['QN_VISIT_ROOM_COMPONENTS'] ?? []).map((element) => ({
    ...element,
    COMMISSIONING_DATE: '2015-01-01',
  }));
  await openWorks({
    QN_VISIT_ROOM_COMPONENTS: elements,
    QN_COMPONENT_CATEGORIES: [{ ID: 1, ID_DILAPIDATION: 1 }],
    QN_COMPONENTS: [{ ID: COMPONENT.tap, ID_BUILDING_TRADE: TRADE.taps, ID_COMPONENT_CATEGORY: 1 }],
    QN_DILAPIDATION_SCALES: [{ ID: 1, ID_DILAPIDATION: 1, TYPE: 'T', MIN_TENANT_RANK: 1 }],
    QN_DILAPIDATION_SCALE_LINES: [
      { ID_DILAPIDATION_SCALE: 1, ...years, IMPUTATION_PERCENTAGE: 30, END_IMPUTATION_PERCENTAGE: 30 },
    ],
  });
  // Wear leaves the tenant 30 percent of the tap's 60, which is 18. With the door's 120 that makes
  // 138, and a tenth of it is 13.80.
  await shows('138.00 €', '13.80 €');
  // The order of the answers matters: the damage first raises the tap to its full 60, and taking
  // it back must then lead to the 30 percent again, not stay at 100.
  for (const [answer, ...sums] of [
    ['Oui', '180.00 €', '18.00 €'],
    ['Non', '138.00 €', '13.80 €'],
  ] as const) {
    await button('Modifier', line('Robinet neuf')).click();
    await reply('Dégradation ?', answer).click();
    await button('Enregistrer').click();
    await shows(...sums);
  }
});

test.each([
  [390, 844, 430],
  [844, 390, 180],
])(
  'on a phone of %i × %i, quantity, the warning of its unit, amounts and button stand over its keyboard',
  async (width, height, room) => {
    // The order's price line gets another unit of measurement, which brings up the warning that
    // has to fit in beside the amounts.
    const { suppliersDoor: ID } = LINE;
    const perMetre = { ID, ID_ARTICLE: 1, ID_PRICE_SCHEDULE: SCHEDULE.supplier, ID_MEASUREMENT_UNIT: 2 };
    const price = { SUPPLY_COST: 150, ID_VAT: 1, START_DATE: '2020-01-01' };
    await openWorks({ QN_PRICE_SCHEDULE_LINES: [{ ...perMetre, ...price }] });
    // This has to follow openWorks, which sets its own size.
    await page.viewport(width, height);
    await button('Modifier', line('Porte neuve')).click();
    const amounts = page.getByRole('status').filter({ hasText: 'Part locataire 120.00 € Travaux 180.00 €' });
    const warning = page.getByRole('alert').filter({ hasText: "l'unité de mesure" });
    const bar = [box('Quantité'), warning, amounts, button('Enregistrer')];
    // Before the keyboard comes, at least nine tenths of each part must be in sight.
    for (const part of bar) await expect.element(part).toBeInViewport({ ratio: 0.9 });
    const viewport = visualViewport as VisualViewport;
    // A test page has no on-screen keyboard, so the height that it would leave is faked. The
    // resize event below tells the page about it, and the spy is removed even when the test fails.
    const spy = vi.spyOn(viewport, 'height', 'get').mockReturnValue(room);
    onTestFinished(() => spy.mockRestore());
    viewport.dispatchEvent(new Event('resize'));
    await box('Quantité').click();
    const bottoms = () => bar.map((part) => part.element().getBoundingClientRect().bottom);
    // The lowest edge of the four parts decides: if it is within the room left, none of them is
    // under the keyboard.
    await expect.poll(() => Math.max(...bottoms())).toBeLessThanOrEqual(room);
  },
);

test('what is written on the repair alone stays there when the two works are changed', async () => {
  // The comment is put on the repair alone. The panel has one comment field for both works, so a
  // save could easily copy it to the order.
  const [door, ...others] = WORKS['QN_VISIT_WORKS'] ?? [];
  const { rows } = await openWorks({ QN_VISIT_WORKS: [{ ...door, COMMENTS: 'Enfoncée' }, ...others] });
  await button('Modifier', line('Porte neuve')).click();
  await box('Quantité').fill('2');
  // By accident: the panel stays as it is.
  await button('Retour').click();
  // The quantity of 2 has survived the slip: 2 times 120 plus the tap's 60 gives 300.
  await button('Enregistrer').click();
  await shows('300.00 €', '30.00 €');
  // The order must keep null, although it was saved together with the repair.
  expect(await rows('SELECT COMMENTS FROM QN_VISIT_WORKS WHERE ID < 3')).toEqual([
    { COMMENTS: 'Enfoncée' },
    { COMMENTS: null },
  ]);
});

// Each of these buttons would lead away from the panel or open a popup over it, and what has been
// typed would be lost.
test.each([ADD, 'Aller vers ...', 'RECAPITULATIF', 'Retour'])(
  'one slip on « %s » leaves a repair that is being typed as it stands',
  async (name) => {
    // Opened on a room, the screen has a path in its breadcrumbs that a click could change; it is
    // noted before the panel opens, to be compared afterwards.
    await openWorks({}, { idVisitRoom: KITCHEN });
    const path = texts('.ov-breadcrumbs button');
    await button('Modifier', line('Porte neuve')).click();
    await box('Quantité').fill('5');
    await button(name).click();
    await expect.element(box('Quantité')).toHaveValue('5');
    expect(texts('.ov-breadcrumbs button')).toEqual(path);
    await expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  },
);

test('a line that is touched while its repair is being dropped opens without it', async () => {
  const { rows } = await openWorks();
  const modify = button('Modifier', line('Porte neuve'));
  // The bare element is kept because its click runs at once, without the waiting that a locator
  // does. So the second click falls into the save that the first has just started.
  const again = modify.element() as HTMLElement;
  await modify.click();
  await reply('À la charge du locataire ?', 'Non').click();
  (button('Enregistrer').element() as HTMLElement).click();
  again.click();
  // The controller queues the opening behind the save, so the panel comes up with the order and a
  // fresh repair. Charging it again brings the total back to 180.
  await reply('À la charge du locataire ?', 'Oui').click();
  await button('Enregistrer').click();
  await shows('180.00 €', '18.00 €');
  // The two are the tap and the new repair of the door. Had the panel kept the dropped one, there
  // would be no row left to update.
  expect(await rows("SELECT TENANT_AMOUNT FROM QN_VISIT_WORKS WHERE TYPE = 'T'")).toHaveLength(2);
});

test('a panel that a double tap has opened keeps what is entered at once', async () => {
  const { rows } = await openWorks();
  const modify = button('Modifier', line('Robinet neuf')).element() as HTMLElement;
  // Enters the quantity as soon as the field is visible, sooner than a locator could, so that it
  // lands before the second tap is handled. Attributes are watched, as the panel shows itself
  // without new nodes.
  const enter = new MutationObserver(() => {
    const quantity = box('Quantité').query() as HTMLInputElement | null;
    if (!quantity?.checkVisibility()) return;
    // Stops first, since the events below may change attributes and would call this again.
    enter.disconnect();
    quantity.value = '2';
    quantity.dispatchEvent(new Event('input', { bubbles: true }));
    quantity.dispatchEvent(new Event('change', { bubbles: true }));
  });
  enter.observe(document.body, { attributes: true, subtree: true });
  // The second click waits in the controller's queue and finds the panel open. If it filled the
  // panel anew, the 2 would be replaced by the stored 1.
  modify.click();
  modify.click();
  await button('Enregistrer').click();
  // Twice 60 for the tap plus 120 for the door is 240.
  await shows('240.00 €', '24.00 €');
  expect(await rows('SELECT QUANTITY FROM QN_VISIT_WORKS WHERE ID = 3')).toEqual([{ QUANTITY: 2 }]);
});

test('a change that can’t be saved is told, and list, total and panel go back to what is stored', async () => {
  // The repair was agreed at a price of the past.
  const agreed = repair(1, ON_DOOR, LINE.door, 100, { CHANGED: 1 });
  // With this repair alone the stored discount of 18 is 18 percent of 100, a rate that the last
  // figures depend on.
  const { refuse } = await openWorks({ QN_VISIT_WORKS: [agreed] });
  const mend = await refuse('UPDATE', 'QN_VISIT_WORKS');
  await button('Modifier').click();
  await box('Quantité').fill('2');
  await button('Enregistrer').click();
  await expect.element(page.getByText(NOT_SAVED)).toBeVisible();
  // Opening the panel again proves that the work itself went back to a quantity of 1, not just the
  // list and the total.
  await button('Modifier').click();
  await expect.element(box('Quantité')).toHaveValue('1');
  await shows('100.00 €', '18.00 €');

  await mend();
  // The panel prices the repair at today's 120, although 100 is stored and still shown in the
  // list.
  await expect.element(box('Montant Facturable')).toHaveValue('120');
  await button('Enregistrer').click();
  // The discount keeps its rate: 18 percent of 120 is 21.60.
  await shows('120.00 €', '21.60 €');
});

test('a repair is shown and counted although the graph has been cleared under the screen', async () => {
  const { services } = await openWorks({}, { idVisitRoom: KITCHEN });
  // The service drops its objects while the screen goes on holding the old ones, so a new repair
  // has to find its way into the visit that is on show.
  (await services.get('visit/visit-info-service')).clearCache();
  await addTap();
  await shows('240.00 €', '24.00 €');
});

test('after a discount that could not follow a dropped repair, the next repair is still shown and counted', async () => {
  const { refuse } = await openWorks({}, { idVisitRoom: KITCHEN });
  const mend = await refuse('UPDATE', 'QN_VISITS_IF');
  await button('Modifier', line('Porte neuve')).click();
  await reply('À la charge du locataire ?', 'Non').click();
  await button('Enregistrer').click();
  await expect.element(page.getByText(NOT_SAVED)).toBeVisible();
  // The repair is gone although the discount could not be lowered. On a room the total stands
  // alone, without a discount.
  await shows('60.00 €');

  await mend();
  await addTap();
  // The 18 that stayed in the record is now 30 percent of the remaining 60. Once the new tap
  // doubles the total to 120, that rate makes 36.
  await shows('120.00 €', '36.00 €');
});

// Each case gives a description, the tables to replace, the place of the repair and the name
// expected for it. Where the catalogue has no label, the name is made from the id.
test.each<[string, Tables, object, string]>([
  ['a component whose trade the room lacks', {}, { ID_VISIT_ROOM_COMPONENT: HALL_DOOR }, 'Porte'],
  [
    'a component that the catalogue has lost',
    { QN_VISIT_ROOM_COMPONENTS: [{ ID: 9, ID_VISIT_ROOM: HALL, ID_COMPONENT: 9 }] },
    { ID_VISIT_ROOM_COMPONENT: 9 },
    'Composant n° 9',
  ],
  [
    'a trade that the catalogue has lost',
    { QN_VISIT_ROOM_BUILDING_TRADES: [{ ID: 9, ID_VISIT_ROOM: HALL, ID_BUILDING_TRADE: 99 }] },
    { ID_VISIT_ROOM_BUILDING_TRADE: 9 },
    'Corps d’état n° 99',
  ],
])('a repair on %s is charged, and so is shown, changed and deleted', async (_, more, place, name) => {
  const works = [repair(1, place, LINE.door, 120), repair(2, { ID_VISIT_ROOM: KITCHEN }, LINE.tap, 60)];
  const { rows } = await openWorks({ ...more, QN_VISIT_WORKS: works });
  await shows('180.00 €', '18.00 €');
  // The repair must have a line of its own, for a charge in the total without a line could be
  // neither changed nor deleted.
  expect(texts('.WorkItem .mainLocation')).toEqual([name, 'Cuisine']);
  await button('Modifier', line('Porte neuve')).click();
  await box('Quantité').fill('2');
  await button('Enregistrer').click();
  await shows('300.00 €', '30.00 €');
  // Saving must leave the repair where it was: the link to its element is kept and no room is
  // filled in instead.
  expect(await rows('SELECT * FROM QN_VISIT_WORKS WHERE ID = 1')).toMatchObject([
    { ID_VISIT_ROOM: null, ...place },
  ]);
  await button('Supprimer', line('Porte neuve')).click();
  await button('Ok').click();
  await shows('60.00 €', '6.00 €');
});

test('two repairs of one article that come together under a main trade have a line each', async () => {
  // The same number serves as id of the work and of the trade it hangs on, which gives two repairs
  // alike in all but their place.
  const twins = [201, 202].map((ID) => repair(ID, { ID_VISIT_ROOM_BUILDING_TRADE: ID }, LINE.tap, 60));
  await openWorks({ QN_VISIT_WORKS: twins });
  await shows('120.00 €', '18.00 €');
  expect(texts('.WorkItem .label')).toEqual(['Robinet neuf (1U)', 'Robinet neuf (1U)']);
  await button('Supprimer').last().click();
  await button('Ok').click();
  // Only one of the twins may go. The stored 18 was 15 percent of 120, so 9 is left on 60.
  await shows('60.00 €', '9.00 €');
});

test('a refused deletion, discount or validation is told, and leaves the screen as it was', async () => {
  const { refuse, rows } = await openWorks();
  await refuse('DELETE', 'QN_VISIT_WORKS');
  const mend = await refuse('UPDATE', 'QN_VISITS_IF');
  // Confirms the dialog, waits for the message and then clears it away. Otherwise the second wait
  // for the same text would be met by the message of the step before.
  const told = async (text: string) => {
    await button('Ok').click();
    await expect.element(page.getByText(text)).toBeVisible();
    for (const message of document.querySelectorAll<HTMLElement>('.ov-notification-wrapper article'))
      message.remove();
  };
  await button('Supprimer', line('Robinet neuf')).click();
  await told('La suppression n’a pas abouti.');
  await button(/^REMISE/).click();
  // The percentage is derived from the stored amount: 18 of 180 is 10.
  await expect.element(box('Pourcentage')).toHaveValue('10');
  await box('Montant de la remise').fill('50');
  await told(NOT_SAVED);
  await button('Valider').click();
  await told(NOT_SAVED);
  await shows('180.00 €', '18.00 €');
  // The button still reads Valider, so the refused validation has not locked the screen either.
  expect(texts('.WorkItem .label, .SectionBar .bottom-button')).toEqual([
    'Porte neuve (1U)',
    'Robinet neuf (1U)',
    'Valider',
  ]);

  // The next save of the record does not take the refused discount along.
  await mend();
  // The validation writes the same record. If the refused 50 had stayed in memory, it would be
  // stored here in place of the 18.
  await button('Valider').click();
  await button('Ok').click();
  await expect
    .poll(() => rows('SELECT COMMERCIAL_DISCOUNT FROM QN_VISITS_IF WHERE WORKS_FINISHED'))
    .toEqual([{ COMMERCIAL_DISCOUNT: 18 }]);
});

test.each([
  ['Oui', [3]],
  ['Non', [1, 3]],
])('deleting an order asks about its repair: "%s" leaves %j', async (answer, left) => {
  // The door's order is row 2 and its repair row 1. The order goes in both cases; the answer
  // decides about row 1, and the tap in row 3 is never touched.
  const { rows } = await openWorks();
  await page.getByRole('tab', { name: 'Travaux' }).click();
  await button('Supprimer').click();
  const question =
    'Vous êtes sur le point de supprimer la demande de travaux A1, voulez-vous également supprimer la réparation locative associée ?';
  await expect.element(page.getByText(question)).toBeVisible();
  await button(answer).click();
  await expect.poll(() => rows('SELECT ID FROM QN_VISIT_WORKS')).toEqual(left.map((ID) => ({ ID })));
  await expect.element(page.getByText('Aucune demande de travaux')).toBeVisible();
});

test('opened for a component, it offers the articles of its trade at once, and leads back to the rooms', async () => {
  await openWorks(
    {
      ...parameters({ ARTICLE_COMPONENT_DEFAULT: '1' }),
      QN_ARTICLE_COMPONENTS: [{ ID_ARTICLE: 2, ID_COMPONENT: COMPONENT.pipe }],
    },
    { idVisitRoomComponent: PIPE, showVisitWorkCreationForm: true },
  );
  // No click comes before this: the parameter for the creation form makes the screen open on the
  // choice of an article. The tap is listed for the pipe through the link between article and
  // component.
  await expect.element(button('Robinet neuf')).toBeVisible();
  await expect.element(button('Associés au composant')).toHaveAttribute('aria-pressed', 'true');
  await button('Robinet neuf').click();
  await reply('À la charge du locataire ?', 'Non').click();
  await reply('Commande de travaux ?', 'Oui').click();
  await button('Enregistrer').click();
  await expect.element(line('DEMANDE TRAVAUX')).toBeVisible();
  // Nothing was charged, so the screen has to turn to the tab where the new order can be seen.
  await expect.element(page.getByRole('tab', { selected: true })).toHaveTextContent('Travaux');
  await shows('0 €');
  const path = ['RECAPITULATIF', '[KITCHEN] Cuisine', '[PLUMBING] Plomberie', '[PIPE] Tuyau'];
  expect(texts('.ov-section-top button, .SectionBar button')).toEqual([ADD, ...path]);

  // The redirect is replaced so that the test page stays where it is and the call can be examined.
  const redirect = vi.spyOn(getRuntime().routeManager, 'redirect').mockImplementation(() => {});
  onTestFinished(() => redirect.mockRestore());
  // Moving to the summary changes the target but not the parameters the screen was opened with, so
  // the way back still leads to the rooms.
  await button('RECAPITULATIF').click();
  await button('Retour').click();
  await expect
    .poll(() => redirect.mock.calls)
    .toMatchObject([[{ route: 'RoomDetail', params: { idVisit: MOVE_OUT } }]]);
});

test('a repair on a sub-trade brings its main trade, and all that was shown stays counted once', async () => {
  // This repair hangs on a component below the sub-trade. It is on show before the main trade
  // arrives and must be neither lost nor counted twice.
  const hallTap = repair(1, { ID_VISIT_ROOM_COMPONENT: 205 }, LINE.tap, 60);
  const { rows } = await openWorks({ QN_VISIT_WORKS: [hallTap] }, { idVisitRoomBuildingTrade: HALL_BASINS });
  await shows('60.00 €');
  await button(ADD).click();
  await button('Plomberie', page.getByRole('dialog')).click();
  await button('Robinet neuf').click();
  await button('Enregistrer').click();
  await shows('120.00 €');
  await expect.poll(() => texts('.WorkItem .mainLocation')).toEqual(['Plomberie', 'Robinet']);
  // The join passes over the first repair, which is linked to a component and not to a trade. What
  // is left is the new one, now under the main trade of the same room.
  expect(
    await rows(`SELECT ID_BUILDING_TRADE, t.ID_VISIT_ROOM FROM QN_VISIT_WORKS
      JOIN QN_VISIT_ROOM_BUILDING_TRADES t ON t.ID = ID_VISIT_ROOM_BUILDING_TRADE`),
  ).toEqual([{ ID_BUILDING_TRADE: TRADE.plumbing, ID_VISIT_ROOM: HALL }]);
});

test('a repair added to an order that moves to the main trade is counted for the whole home too', async () => {
  const onBasins = { ID_VISIT_ROOM_BUILDING_TRADE: HALL_BASINS };
  // An order charges the tenant nothing, so the 60 expected below can come from the added repair
  // alone.
  await openWorks({ QN_VISIT_WORKS: [repair(1, onBasins, LINE.tap, 60, ORDER)] });
  await page.getByRole('tab', { name: 'Travaux' }).click();
  await button('Modifier').click();
  await reply('À la charge du locataire ?', 'Oui').click();
  await button('Enregistrer').click();
  await shows('60.00 €', '0.00 €');
  expect(texts('.WorkItem .label')).toEqual(['Robinet neuf (1U)']);
});

test('an article without a price for reports can be ordered, not charged', async () => {
  // The tap's price line is given to the supplier's schedule, so the reports schedule has no price
  // for the article.
  const moved = {
    ID: LINE.tap,
    ID_ARTICLE: 2,
    ID_PRICE_SCHEDULE: SCHEDULE.supplier,
    ID_VAT: 1,
    SUPPLY_COST: 5,
  };
  await openWorks({ QN_PRICE_SCHEDULE_LINES: [moved] }, { idVisitRoom: KITCHEN, idVisitRoomComponent: TAP });
  await button(ADD).click();
  // Articles without a price for reports are listed apart. The door has such a price, so its trade
  // must not appear here.
  await button('Non lié au Bordereau EDL').click();
  await expect.element(button('Menuiserie')).not.toBeInTheDocument();
  await button('Plomberie').click();
  await button('Robinet neuf').click();
  // Without a price the answer is already set to Non and can't be changed.
  await expect.element(reply('À la charge du locataire ?', 'Non')).toHaveAttribute('aria-pressed', 'true');
  await expect.element(reply('À la charge du locataire ?', 'Oui')).toBeDisabled();
});

test('a schedule that the device lacks is named; works can still be ordered and validated', async () => {
  // The schedule keeps its id but loses the label and reference it is looked up by, so the reason
  // shown names the one that is missing.
  const renamed = {
    ID: SCHEDULE.reports,
    ID_SOCIETE: COMPANY,
    LABEL: 'Travaux',
    REFERENCE: 'TVX',
    ACTIVE: 1,
  };
  const { rows } = await openWorks(
    { QN_VISIT_WORKS: [], QN_PRICE_SCHEDULES: [renamed] },
    { idVisitRoom: KITCHEN },
  );
  const reason = page.getByText('Le bordereau EDL « EDL » n’est pas sur ce périphérique');
  await expect.element(reason).toBeVisible();
  await button(ADD).click();
  await button('Menuiserie', page.getByRole('dialog')).click();
  await button('Porte neuve').click();
  // No schedule for reports means no price to charge the tenant, while an order can still be
  // priced.
  await expect.element(reply('À la charge du locataire ?', 'Oui')).toBeDisabled();
  await reply('Commande de travaux ?', 'Oui').click();
  await button('Enregistrer').click();
  await button('RECAPITULATIF').click();
  await button('Valider').click();
  await button('Ok').click();
  await expect
    .poll(() =>
      rows('SELECT w.TYPE, WORKS_FINISHED FROM QN_VISIT_WORKS w, QN_VISITS_IF WHERE WORKS_FINISHED'),
    )
    .toEqual([{ TYPE: 'W', WORKS_FINISHED: 1 }]);
});

test('the way back to the works of a component that has been deleted leads to those of the home', async () => {
  const screens = await openScreens(WORKS);
  // No component has this id, so the controller falls back on the whole home instead of failing.
  await screens.open('WorksDetail', { idVisit: MOVE_OUT, idVisitRoomComponent: 999 });
  await expect.element(line('Porte neuve').first()).toBeVisible();
});

test('works that can’t be trusted are marked until they are priced anew or deleted', async () => {
  const lost = repair(3, { ID_VISIT_ROOM: KITCHEN }, 99, 10);
  await openWorks({ QN_VISIT_WORKS: [repair(1, ON_DOOR, LINE.suppliersDoor, 180), lost] });
  const marked = () => texts('.WorkItem.warning .label, .WorkSummary .warning b');
  // The total of 180 and 10 is marked as well, for it rests on works that are wrong.
  expect(marked()).toEqual(['190.00 €', 'Tarif introuvable', 'Porte neuve (1U)']);
  await button('Modifier', line('Porte neuve')).click();
  // Saving without any change is enough to price the door anew: 120 plus the lost 10 makes 130.
  await button('Enregistrer').click();
  await expect.poll(marked).toEqual(['130.00 €', 'Tarif introuvable']);
  await button('Supprimer', line('Tarif introuvable')).click();
  await button('Ok').click();
  await expect.poll(marked).toEqual([]);
});

test('a discount from before the company switched them off shows for as long as there is one', async () => {
  const { services } = await openWorks({
    ...parameters({ GLOBAL_DISCOUNT: '0' }),
    QN_VISITS_IF: [{ ID: MOVE_OUT, TYPE: 'O', COMMERCIAL_DISCOUNT: 30 }],
  });
  const discount = button(/^REMISE/);
  await expect.element(discount).toHaveTextContent('30.00 €');
  const graph = await services.get('visit/visit-info-service');
  const record = (await graph.retrieveVisit(MOVE_OUT))?.get('visitIF');
  // The discount is cleared through the service and not on the screen, so the button has to follow
  // the record itself. Without a record nothing would change and the last check would fail.
  if (record) await graph.saveVisitIF(record.set('commercialDiscount', 0));
  await expect.element(discount).not.toBeInTheDocument();
});

test('a validated visit is only read, until taking its works up again takes it up too, at today’s prices', async () => {
  await openWorks(
    {
      QN_VISIT_WORKS: [
        repair(1, ON_DOOR, LINE.door, 100),
        repair(3, { ID_VISIT_ROOM_COMPONENT: TAP }, LINE.tap, 60),
      ],
      ...parameters({ GLOBAL_DISCOUNT: '0' }),
      QN_VISITS: [{ ID: MOVE_OUT, STATUS: 'V', TYPE: 'IF', ID_COWORKER: CLAIRE, VISIT_DATE: '2026-06-30' }],
      QN_VISITS_IF: [{ ID: MOVE_OUT, TYPE: 'O', WORKS_FINISHED: 1 }],
    },
    { idVisitRoom: KITCHEN, showVisitWorkCreationForm: true },
  );
  // The parameter asks for the creation form, but a validated visit must not offer to add
  // anything.
  await expect.element(button(ADD)).not.toBeInTheDocument();
  await button('RECAPITULATIF').click();
  // The prices agreed at the time are kept while the visit is closed: 100 for the door and 60 for
  // the tap.
  await shows('160.00 €');
  await expect.element(button('Modifier').first()).toBeDisabled();
  await button('Reprendre').click();
  await expect
    .element(page.getByRole('dialog', { name: 'Reprise de la visite' }))
    .toHaveTextContent('Cette visite est terminée.');
  await button('Fermer').click();
  // Closing the dialog is no consent, so the works stay locked.
  await expect.element(button('Modifier').first()).toBeDisabled();
  await button('Reprendre').click();
  await button('Reprendre la visite').click();
  await expect.element(button('Modifier').first()).toBeEnabled();
  // Taking the visit up again reprices the door from 100 to 120, and the lines must show the new
  // shares along with the total.
  await shows('180.00 €');
  expect(texts('.WorkItem .share b')).toEqual(['120.00 €', '60.00 €']);
});

/*
 * Drives the visit sheet in a browser page, from prepared table rows to the texts, popups, routes
 * and stored rows that result. Most tests call openSheet with rows and parameters; those that must
 * hide a table or open another route first begin with openScreens. The returned object then serves
 * to query rows, refuse writes or wait for a screen. Mocks and the viewport are put back through
 * onTestFinished, so a failing test does not hand them on to the next one.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { getRuntime } from 'orvane/runtime';
import { openScreens } from 'app/testing/openScreen';
import { openSheet, popup, seen, type Case } from 'app/testing/openSheet';
import { button } from 'app/testing/sections';
import { COMPONENT, HOME, LINE, MOVE_OUT, ROOM, STATE, TRADE } from 'visit/testing/smallAgency';

const WORKS = 'réparations locatives & travaux';
/**
 * A row for a kitchen in the home of the move-out. The spread comes last, so a test can override
 * any default.
 */
const room = (ID: number, more = {}) => ({ ID, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.kitchen, ...more });
/**
 * Reads innerText, which follows the rendering: hidden text is left out and line breaks depend on
 * layout. Runs of white space become one space, so that expectations fit on one line.
 */
const shownText = (selector: string) =>
  document.querySelector<HTMLElement>(selector)?.innerText.replace(/\s+/g, ' ');

// Two claims on the home are told and zero claims of the tenant are not: "2 SINISTRES LOGEMENT" is
// followed directly by "TYPE".
test('the card tells the home, and leaves out what is not known', async () => {
  await openSheet({
    record: {
      TYPE: 'H',
      ID_CONTRAT: null,
      FIRST_NAME: 'Inès',
      ESTATE_SINISTER_QUANTITY: 2,
      TENANT_SINISTER_QUANTITY: 0,
    },
  });
  await expect
    .poll(() => shownText('.HousingDetail'))
    .toContain(
      'HUISSIER 30/06/2026 EN COURS Habitat du Sud Logement - Logement 231 2 SINISTRES LOGEMENT TYPE - Trois pièces ' +
        'Les Tilleuls DIGICODE : 12A4 4 rue des Tilleuls 34200 Sète Ensemble B ° Adresse 2 ° Etage 03e État général',
    );
  // Checked once without polling, because the poll above has already seen the sheet filled.
  expect(shownText('.HeadBar')).not.toContain('Inès');
});

// The last name holds markup on purpose: the heading must show "<i>" as plain characters. The
// missing entry date reads "NC", and no null or undefined may leak into the text.
test('a home without building, address or agreement still has its sheet', async () => {
  await openSheet({
    record: { ID_CONTRAT: null, FIRST_NAME: 'Inès', LAST_NAME: '<i>Roux' },
    tables: { QN_PATRIMOINES: [{ ID: HOME, PARENT_ID: 3, TYPE: 'L', LIBELLE: 'Pavillon' }] },
  });
  await expect.element(page.getByRole('heading', { name: 'Inès <i>Roux' })).toBeVisible();
  await seen('Aucune information sur la nouvelle adresse.');
  expect(shownText('main')).not.toMatch(/null|undefined/);
  expect(shownText('.TenantDetail')).toContain('DATE D’ENTRÉE NC');
  expect(button('Contrat').length).toBe(0);
});

// The table is hidden before the route opens, so the first read of the visit fails and an error
// takes the place of the sheet.
test('a visit that can’t be read is told, and offers only the way back', async () => {
  const screens = await openScreens();
  await screens.hide('QN_VISIT_ROOMS');
  await screens.open('MeetingDetail', { idVisit: MOVE_OUT });
  await seen('Cet écran n’a pas pu s’ouvrir.');
  // Adding the two counts checks in one step that neither the sheet nor its finishing button is
  // there.
  expect(page.getByRole('main').length + button('Terminer').length).toBe(0);
  // A real step back would leave the page under test, so the call is only recorded.
  const back = vi.spyOn(history, 'back').mockImplementation(() => {});
  onTestFinished(() => back.mockRestore());
  await button('Retour').click();
  expect(back).toHaveBeenCalledOnce();
});

// Here the sheet itself can be read and only the later look through its works fails. Finishing
// must then ask nothing, since it can't know what is lacking; once the table is back, the same
// button leads to the question.
test('a visit whose content can’t be read says so, and is not finished unexamined', async () => {
  const screens = await openScreens();
  const mend = await screens.hide('QN_VISIT_WORKS');
  const complaints = page.getByText('Les données n’ont pas pu être lues.');
  await screens.open('MeetingDetail', { idVisit: MOVE_OUT });
  await expect.element(complaints).toBeVisible();
  await button('Terminer').click();
  await screens.arriveAt('MeetingDetail');
  await mend();
  // A question that had come all the same would stand in the way.
  await button('Annuler').click();
  await button('Fermer', popup('Annulation de la visite')).click();
  await button('Terminer').click();
  await expect.element(popup('Validation de la visite')).toBeVisible();
});

// "Terminé" needs at least one room and all of them finished: no rooms give 0 of 0 without it, and
// [1, 0] gives 1 of 2 without it. The noun turns plural at two rooms. The keys, not marked as
// finished, have an empty description.
test.each([
  [[], '0 SUR 0 PIÈCE'],
  [[1], 'Terminé 1 SUR 1 PIÈCE'],
  [[1, 0], '1 SUR 2 PIÈCES'],
])('rooms that are finished as %o read "%s"', async (flags, description) => {
  const QN_VISIT_ROOMS = flags.map((FINISHED, rank) => room(rank + 1, { FINISHED }));
  await openSheet({ record: { METERS_FINISHED: 1 }, tables: { QN_VISIT_ROOMS } });
  await expect.element(button('états des lieux')).toHaveAccessibleDescription(description);
  await expect.element(button('relevé des compteurs')).toHaveAccessibleDescription('Terminé');
  await expect.element(button('remise des clés')).toHaveAccessibleDescription('');
});

test('each tile leads to its section, also from a validated visit', async () => {
  await openSheet({ status: 'V', parameters: { TEMPORARY_EXIT_RECEIPT: '1' } });
  // With redirect replaced, no click leaves the sheet, so the tiles can be clicked one after
  // another.
  const redirect = vi.spyOn(getRuntime().routeManager, 'redirect').mockImplementation(() => {});
  onTestFinished(() => redirect.mockRestore());
  for (const tile of page.getByRole('navigation').getByRole('button').elements())
    (tile as HTMLElement).click();
  // In the order of the tiles on the screen, which is not that of SECTIONS in the controller. The
  // list comparison also fails on a missing or additional redirect.
  const routes =
    'RoomDetail KeyDetail visit-meter WorksDetail CommentDetail HistorizedWorks print-selection final-statement';
  await expect
    .poll(() => redirect.mock.calls.flat())
    .toMatchObject(routes.split(' ').map((route) => ({ route, params: { idVisit: MOVE_OUT } })));
});

// The first case lacks the parameter; the second has it, but its visit is of type PO.
test.each<Case>([{}, { parameters: { TEMPORARY_EXIT_RECEIPT: '1' }, record: { TYPE: 'PO' } }])(
  'there is no final statement for %o',
  async (given) => {
    await openSheet(given);
    // The one print tile proves that the navigation is there, so the zero for the statement is not
    // due to an empty page.
    expect([button('éditions').length, button('Décompte de sortie').length]).toEqual([1, 0]);
  },
);

// An empty reference counts as undefined. The popup has to be closed before the tile is examined,
// and the tile repeats the reason as its description.
test('without a price schedule the works are closed, and the inspector is told why', async () => {
  await openSheet({ parameters: { BORDEREAU_EDL: '' } });
  await button('Ok', popup('Bordereau EDL non-défini')).click();
  await expect.element(button(WORKS)).toBeDisabled();
  await expect.element(button(WORKS)).toHaveAccessibleDescription('Bordereau forfaitaire non défini');
});

// The reference "0" is a schedule like any other, and a row with it exists, so nothing is said.
// "EDL-2027" has no row: the works stay open, but the tile names what is absent. With
// SUPPLIER_PRICE the empty reference does not matter.
test.each<[Case['parameters'], string]>([
  [{ BORDEREAU_EDL: '0' }, ''],
  [{ BORDEREAU_EDL: 'EDL-2027' }, 'Bordereau EDL-2027 absent'],
  [{ BORDEREAU_EDL: '', TENANT_WORK_MODE: 'SUPPLIER_PRICE' }, ''],
  // Otherwise no visit of the company could ever be finished.
  [{ BORDEREAU_EDL: '', MANDATORY_VALIDATION: '1' }, 'Bordereau forfaitaire non défini'],
])('the works are open with %o', async (parameters, description) => {
  await openSheet({ parameters, tables: { QN_PRICE_SCHEDULES: [{ ID: 9, REFERENCE: '0' }] } });
  await expect.element(button(WORKS)).toBeEnabled();
  await expect.element(button(WORKS)).toHaveAccessibleDescription(description);
});

// The one work hangs on a schedule line while the configured schedule has no row. The refusal must
// therefore name "EDL-2027" besides counting the work.
test('where the schedule of its repairs has gone, a visit that can’t be finished says which', async () => {
  const QN_VISIT_WORKS = [{ ID: 1, TYPE: 'T', ID_VISIT_ROOM: 1, ID_PRICE_SCHEDULE_LINE: LINE.door }];
  const parameters = { BORDEREAU_EDL: 'EDL-2027' };
  await openSheet({ parameters, tables: { QN_VISIT_ROOMS: [room(1, {})], QN_VISIT_WORKS } });
  await expect.element(button(WORKS)).toHaveAccessibleDescription('Bordereau EDL-2027 absent');
  await button('Terminer').click();
  await expect
    .element(popup('Impossible de valider la visite'))
    .toHaveTextContent(/1 bordereau obsolète.*« EDL-2027 » n’est pas sur ce périphérique/);
});

test('the way back from a section leads to where the sheet was left, and from the home screen to its head', async () => {
  // On a narrow page the sheet is taller than its area, without which it could not be scrolled to
  // 300.
  await page.viewport(390, 844);
  onTestFinished(() => page.viewport(1180, 820));
  const sheet = await openSheet();
  const area = () => document.querySelector('.InvOfFixMeetingDetail > main');
  area()?.scrollTo(0, 300);
  // Both ways back are tried, the button of the section and the browser's own history; each must
  // restore 300.
  for (const goBack of [() => button('Retour').click(), async () => history.back()]) {
    // A click by the test's own hand would scroll to the tile.
    (button('observations').element() as HTMLElement).click();
    await sheet.arriveAt('CommentDetail');
    await goBack();
    await expect.poll(() => area()?.scrollTop).toBe(300);
    await sheet.arriveAt('MeetingDetail');
  }
  // Passing through the home screen forgets the kept place, so the same visit opens at 0.
  await sheet.open('Home');
  await sheet.open('MeetingDetail', { idVisit: MOVE_OUT });
  expect(area()?.scrollTop).toBe(0);
});

/**
 * Room 1 has no state but an old one, room 2 is bad without an old one, and the trade and the
 * component in room 1 have neither. The order of the tables is that of the expected lists below.
 */
const INSPECTED = {
  QN_VISIT_ROOMS: [room(1, { ID_PREV_GENERAL_STATE: STATE.worn }), room(2, { ID_GENERAL_STATE: STATE.bad })],
  QN_VISIT_ROOM_BUILDING_TRADES: [{ ID: 1, ID_VISIT_ROOM: 1, ID_BUILDING_TRADE: TRADE.joinery }],
  QN_VISIT_ROOM_COMPONENTS: [{ ID: 1, ID_VISIT_ROOM: 1, ID_COMPONENT: COMPONENT.door }],
};

/**
 * Goes through the whole dialog: picks the state, how far down it reaches and which elements it
 * may touch, then confirms.
 */
async function giveState(state: string, level: string, impact: string): Promise<void> {
  await button(state).click();
  await page.getByLabelText(`Attribuer l'état "${state}" jusqu'aux`).selectOptions(level);
  await page.getByLabelText("Et l'appliquer sur").selectOptions(impact);
  await button('Ok').click();
}

// Expected states are room 1, room 2, trade, component. In the first case the reach ends at the
// trades and spares what has a state: room 2 stays bad and the component stays null. In the third
// only rooms are reached, so room 1 gets its old state, worn, and the rest is unchanged.
test.each([
  ['Bon état', "Corps d'état", 'Eléments sans états', [STATE.good, STATE.bad, STATE.good, null]],
  ['Bon état', 'Composants', 'Tous les éléments', [STATE.good, STATE.good, STATE.good, STATE.good]],
  ['Ancien état', 'Pièces', 'Eléments sans états', [STATE.worn, STATE.bad, null, null]],
])('"%s" is given down to the %s, to %s', async (state, level, impact, expected) => {
  const sheet = await openSheet({ tables: INSPECTED });
  await giveState(state, level, impact);
  await expect.element(button(state)).toHaveAttribute('aria-pressed', 'true');
  const states = Object.keys(INSPECTED).map((table) => `SELECT ID_GENERAL_STATE FROM ${table}`);
  expect((await sheet.rows(states.join(' UNION ALL '))).flatMap(Object.values)).toEqual(expected);
});

test('the old state takes the place of no other unasked', async () => {
  // Each pair is the state now and the old one. Only the last two count as replaced: the first
  // room has no state to lose and the second would keep its own. Hence the "2 éléments" in the
  // question.
  const pairs = [
    [null, STATE.worn],
    [STATE.good, STATE.good],
    [STATE.bad, STATE.good],
    [STATE.bad, null],
  ];
  const QN_VISIT_ROOMS = pairs.map(([ID_GENERAL_STATE, ID_PREV_GENERAL_STATE], rank) =>
    room(rank + 1, { ID_GENERAL_STATE, ID_PREV_GENERAL_STATE }),
  );
  const sheet = await openSheet({ tables: { ...INSPECTED, QN_VISIT_ROOMS } });
  const states = async () =>
    (await sheet.rows('SELECT ID_GENERAL_STATE FROM QN_VISIT_ROOMS')).flatMap(Object.values);
  const question = popup('Ancien état');
  await giveState('Ancien état', 'Composants', 'Tous les éléments');
  await expect.element(question).toHaveTextContent('2 éléments ont un autre état que l’ancien');
  await button('Fermer', question).click();
  await expect.element(question).not.toBeInTheDocument();
  // Closing the question leaves every room as it was.
  expect(await states()).toEqual(pairs.map(([now]) => now));

  await giveState('Ancien état', 'Composants', 'Tous les éléments');
  await button('Ok', question).click();
  // After consent each room takes its old state, even the last one, whose old state is null and
  // which so loses "bad".
  await expect.poll(states).toEqual(pairs.map(([, before]) => before));
});

// A button is pressed only if it holds for all rooms. Two good rooms press "Bon état", although
// one has no old state; good and bad that both equal their old states press "Ancien état"; a
// mixture, or rooms with no states at all, presses none.
test.each([
  ['Bon état', [STATE.good, STATE.good], [STATE.good, null]],
  ['Ancien état', [STATE.good, STATE.bad], [STATE.good, STATE.bad]],
  [null, [STATE.good, STATE.bad], [STATE.good, null]],
  [null, [null, null], [null, null]],
])('the sheet opens with "%s" for rooms in the states %o that were %o', async (state, now, before) => {
  const states = now.map((ID_GENERAL_STATE, rank) =>
    room(rank + 1, { ID_GENERAL_STATE, ID_PREV_GENERAL_STATE: before[rank] }),
  );
  await openSheet({ tables: { ...INSPECTED, QN_VISIT_ROOMS: states } });
  const pressed = document.querySelectorAll('.HousingDetail [aria-pressed="true"]');
  expect([...pressed].map((box) => box.textContent.trim())).toEqual(state ? [state] : []);
});

// The button is already pressed when the sheet opens, and choosing it again must still reach the
// component.
test('the state that the rooms have can still be given to what they hold', async () => {
  const sheet = await openSheet({
    tables: { ...INSPECTED, QN_VISIT_ROOMS: [room(1, { ID_GENERAL_STATE: STATE.good })] },
  });
  await giveState('Bon état', 'Composants', 'Tous les éléments');
  await expect
    .poll(() => sheet.rows('SELECT ID_GENERAL_STATE FROM QN_VISIT_ROOM_COMPONENTS'))
    .toEqual([{ ID_GENERAL_STATE: STATE.good }]);
  await sheet.arriveAt('MeetingDetail');
  await expect.element(button('Bon état')).toHaveAttribute('aria-pressed', 'true');
});

// Only the update of the components is refused. A state given in part must not look like one given
// to the home.
test('a state that could not be given to all is told, and not shown as the home’s', async () => {
  const sheet = await openSheet({ tables: INSPECTED });
  await sheet.refuse('UPDATE', 'QN_VISIT_ROOM_COMPONENTS');
  await giveState('Bon état', 'Composants', 'Tous les éléments');
  await seen('L’état n’a pas pu être attribué à tous les éléments.');
  await sheet.arriveAt('MeetingDetail');
  await expect.element(button('Bon état')).toHaveAttribute('aria-pressed', 'false');
});

// The text is cancelled out of the way of editing: after status A the new observation still opens,
// but its input is no longer visible. The writes show one insert for the text and one update for
// the status.
test('a first observation enters the panel beside the old one, and is only read once the visit is closed', async () => {
  const old = { ID: 1, ID_VISIT_ESTATE: MOVE_OUT, TYPE: 'O', COMMENT: 'Neuf' };
  const sheet = await openSheet({ tables: { QN_VISIT_COMMENTS: [old] } });
  const text = popup('Observation').getByLabelText('Nouveau commentaire');
  await button(/Neuf/).click();
  await expect.element(popup('Observation')).toHaveTextContent('Neuf');
  await button('Fermer').click();
  await button('Modifier l’observation').click();
  await text.fill('Propre');
  await button('Ok').click();
  await button('Annuler').click();
  await button('Ok').click();
  await sheet.hasStatus('A', 'Annulé');
  await button(/Propre/).click();
  await expect.element(popup('Observation')).toBeVisible();
  await expect.element(text).not.toBeVisible();
  expect(await sheet.writes()).toEqual(['INSERT QN_VISIT_COMMENTS', 'UPDATE QN_VISITS']);
});

// Clearing the cache and reading again leaves the sheet with entities that the graph no longer
// hands out. Finishing must still reach the graph's own visit, which has to answer V after the
// change of screen.
test('what the sheet changes after the graph was cleared under it is known to the next screen', async () => {
  const sheet = await openSheet();
  // As a save of the screen before does when it ends late; giving the home a state then reads a second graph.
  sheet.graph.clearCache();
  await sheet.graph.retrieveVisit(MOVE_OUT);
  await button('Terminer').click();
  await button('Ok').click();
  await sheet.hasStatus('V', 'Terminé');
  await sheet.open('Home');
  expect((await sheet.graph.retrieveVisit(MOVE_OUT))?.get('status')).toBe('V');
});

// No row has the id 99, so each route has to stop at the missing visit and tell it in an alert.
test.each([
  'MeetingDetail',
  'RoomDetail',
  'KeyDetail',
  'visit-meter',
  'WorksDetail',
  'CommentDetail',
  'HistorizedWorks',
  'print-selection',
  'final-statement',
] as const)('a visit that is no longer on the tablet says so in place of its screen: %s', async (route) => {
  const screens = await openScreens();
  await screens.open(route, { idVisit: 99 });
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent('Cette visite n’est pas sur le périphérique.');
});

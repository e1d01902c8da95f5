/*
 * Drives the room screen in a browser over seeded tables and checks what the inspector sees
 * against what the database holds. Most tests go through openRooms, which lays their own tables
 * over HOME, may preselect a room through the session storage and opens the screen. They then
 * touch buttons by their accessible names, and read back either the page or the stored rows. Since
 * writing and drawing go on after a click, the helpers mostly poll instead of reading once. The
 * groups cover what can be added, states and ticks, failing writes, locks, and the way to other
 * screens and back.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { page, type Locator } from 'vitest/browser';
import { getRuntime } from 'orvane/runtime';
import { openScreens } from 'app/testing/openScreen';
import {
  CLAIRE,
  COMPANY,
  COMPONENT,
  MOVE_OUT,
  ROOM,
  SMALL_AGENCY,
  STATE,
  TRADE,
  type Tables,
} from 'visit/testing/smallAgency';

/**
 * These are ids of visit rooms, not of kinds of room. Rows are read back in order of ID, so the
 * hall comes first and the kitchen second in each expected list of rooms.
 */
const [HALL, KITCHEN] = [1, 2];
const TRADES = 'QN_VISIT_ROOM_BUILDING_TRADES';
const COMPONENTS = 'QN_VISIT_ROOM_COMPONENTS';
const NOT_SAVED = 'La modification n’a pas pu être enregistrée.';

/**
 * The row takes the component's id as its own, so "4,1,1" in an expectation starts with the tap. A
 * test that needs one component several times must pass other IDs, and a more that holds ID wins
 * because it is spread last.
 */
const fitting = (ID_COMPONENT: number, more = {}) => ({
  ID: ID_COMPONENT,
  ID_VISIT_ROOM: KITCHEN,
  ID_COMPONENT,
  ID_LOCALIZATION: 1,
  QUANTITY: 1,
  COMMISSIONING_DATE: '2004-06-01',
  ...more,
});

/** The hall is empty. In the kitchen, the taps stand in for the plumbing. */
const HOME: Tables = {
  QN_VISIT_ROOMS: [
    { ID: HALL, ID_ROOM: ROOM.hall, FLOOR_AREA: 4, LIVING_AREA: 3, ID_GENERAL_STATE: STATE.bad },
    { ID: KITCHEN, ID_ROOM: ROOM.kitchen, ID_PREV_GENERAL_STATE: STATE.worn },
  ].map((room) => ({ ...room, ID_VISIT_ESTATE: MOVE_OUT, FINISHED: 0 })),
  [TRADES]: [
    { ID: 1, ID_VISIT_ROOM: KITCHEN, ID_BUILDING_TRADE: TRADE.joinery, ID_GENERAL_STATE: STATE.good },
    { ID: 2, ID_VISIT_ROOM: KITCHEN, ID_BUILDING_TRADE: TRADE.taps },
  ],
  [COMPONENTS]: [
    fitting(COMPONENT.door, { ID_PREV_GENERAL_STATE: STATE.good, FINISHED: 0 }),
    fitting(COMPONENT.window, { ID_GENERAL_STATE: STATE.bad, FINISHED: 1 }),
    fitting(COMPONENT.tap, { FINISHED: 0 }),
  ],
  QN_COMPONENTS: (SMALL_AGENCY['QN_COMPONENTS'] ?? []).map((component, rank) => ({
    ...component,
    // Door, window, pipe, tap, sink.
    SEPARABLE: [0, 0, 0, 1, null][rank] ?? null,
  })),
  QN_ROOM_MODELS: [
    { ID: 1, ID_ROOM: ROOM.hall, LABEL: 'Entrée type', ID_SOCIETE: COMPANY, FLOOR_AREA: 6 },
    { ID: 2, ID_ROOM: ROOM.hall, LABEL: 'Entrée nue', ID_SOCIETE: COMPANY },
    { ID: 3, ID_ROOM: ROOM.hall, LABEL: 'Entrée des autres', ID_SOCIETE: 99 },
    { ID: 4, ID_ROOM: ROOM.cellar, LABEL: 'Cave des autres', ID_SOCIETE: 99 },
  ],
  QN_ROOM_MODEL_COMPONENTS: [{ ID: 1, ID_ROOM_MODEL: 1, ID_COMPONENT: COMPONENT.door, QUANTITY: 1 }],
};

/**
 * Makes one parameter row per entry, all for the company of the visit. The result is a whole
 * table, so two calls spread into the same object would leave just the second one's rows.
 */
const parameters = (values: Record<string, string>): Tables => ({
  QNM_APPLICATION_PARAMS: Object.entries(values).map(([KEY, VALUE]) => ({ KEY, VALUE, ID_SOCIETE: COMPANY })),
});
const VALIDATED = { QN_VISITS: [{ ID: MOVE_OUT, STATUS: 'V', TYPE: 'IF', ID_COWORKER: CLAIRE }] };

const dialog = page.getByRole('dialog');
/**
 * The match is exact so that a name which is part of a longer one doesn't find both groups.
 */
const line = (name: string) => page.getByRole('group', { name, exact: true });
/**
 * Exactness counts for a plain string alone. A regular expression such as /^Cave/ still matches a
 * label that goes on after the name, for example with a number of models.
 */
const button = (name: string | RegExp, within: Locator | typeof page = page) =>
  within.getByRole('button', { name, exact: true });
/**
 * Hidden nodes are dropped, as the page may hold parts that aren't shown. A label for assistive
 * tools goes before the text, because a button with an icon may have no text of its own.
 */
const texts = (selector: string) =>
  [...document.querySelectorAll(selector)]
    .filter((node) => node.checkVisibility())
    .map((node) => node.ariaLabel ?? node.textContent.trim());
/**
 * Looks in open dialogs only and asks again until the list fits, so a test can go from one step of
 * a dialog to the next without waiting by hand.
 */
const tiles = () =>
  expect.poll(() => texts('dialog[open] button.Pictogram, dialog[open] .Pictogram > button'));
/**
 * Joined into one string: without a room it is empty, and two titles at once would show as a comma
 * and fail the test.
 */
const shownRoom = () => expect.poll(() => texts('.room-title').join());
const told = (text: string) => expect.element(page.getByText(text)).toBeVisible();

/**
 * The clicks must follow one another, since a later button may appear only once the one before it
 * has been touched.
 */
async function answer(...names: (string | RegExp)[]): Promise<void> {
  for (const name of names) await button(name, dialog).click();
}

/**
 * A table in more replaces the one in HOME entirely, rows and all. Leaving idRoom out opens the
 * kitchen, while null stores no room, so that the screen chooses by itself.
 */
async function openRooms(more: Tables = {}, idRoom: number | null = KITCHEN) {
  const screens = await openScreens({ ...HOME, ...more });
  const open = () => screens.open('RoomDetail', { idVisit: MOVE_OUT });
  // Must be stored before the screen opens, because the controller reads it once while it starts.
  if (idRoom) sessionStorage.setItem('idVisitRoom', String(idRoom));
  await open();
  // Each row becomes its values joined by commas, and a null leaves nothing between them: a room
  // without areas or state reads ",,". It polls, since a click returns before its write is done.
  const stored = (table: string, columns: string) =>
    expect.poll(async () =>
      (await screens.rows(`SELECT ${columns} FROM ${table} ORDER BY ID`)).map((row) =>
        Object.values(row).join(),
      ),
    );
  return { ...screens, stored, reopen: open };
}

describe('what is offered', () => {
  test('a kind of room once, and under the filter those with a model of any company', async () => {
    await openRooms({ QN_ROOMS: [{ ID: 4, LABEL: 'Balcon', ORDER: 4 }] });
    await button('Ajouter une pièce').click();
    // The hall and the kitchen are missing here because the home already has them.
    await tiles().toEqual(['Cave, 0 modèle', 'Balcon, 0 modèle']);
    await answer('Modèles de pièce');
    // The cellar's single model belongs to company 99. It isn't counted for this company, hence "0
    // modèle", yet it is enough to keep the cellar under the filter.
    await tiles().toEqual(['Cave, 0 modèle']);
    await answer('Fermer');
    await button('Ajouter une pièce').click();
    await answer(/^Cave/);
    await expect.element(page.getByRole('dialog', { name: 'Cave', exact: true })).toBeVisible();
  });

  test('main trades that the room lacks, and components that may come again', async () => {
    await openRooms({ QN_BUILDING_TRADES: [{ ID: 5, LABEL: 'Sols' }] });
    await button("Ajouter un corps d'état").click();
    await tiles().toEqual(['Sols']);
    await answer('Fermer');
    // Nothing is left of the joinery, so its shortcut stays at the trades.
    await button('Ajouter un composant', line('Menuiserie')).click();
    // Door and window are both in the kitchen with SEPARABLE at 0, so joinery has nothing more to
    // offer and is left out.
    await tiles().toEqual(['Plomberie']);
    await answer('Plomberie');
    // The tap is in the kitchen already and is offered again, as its SEPARABLE is 1. Pipe and sink
    // are offered because the room has neither.
    await tiles().toEqual(['Robinet', 'Tuyau', 'Évier']);
  });

  test('the models of the company, for an empty room, which keeps its areas and its state', async () => {
    const { stored } = await openRooms({}, HALL);
    await button('Appliquer un modèle existant').click();
    // The third model for a hall is that of company 99 and must not appear.
    await tiles().toEqual(['Entrée type, 1 composant', 'Entrée nue, 0 composant']);
    await dialog.getByRole('searchbox').fill('type');
    await answer('Rechercher');
    await tiles().toEqual(['Entrée type, 1 composant']);
    await answer(/^Entrée type/, 'Valider');
    await expect.element(line('Porte')).toBeVisible();
    // The model brings a floor area of 6, but the hall keeps its own 4 and 3 and its state 3. The
    // second row is the kitchen, which has none of them.
    await stored('QN_VISIT_ROOMS', 'FLOOR_AREA, LIVING_AREA, ID_GENERAL_STATE').toEqual(['4,3,3', ',,']);
    await expect.element(button('Appliquer un modèle existant')).not.toBeInTheDocument();

    // The door was the room's only component. Deleting its trade empties the hall again, which
    // brings the offer of a model back.
    await button('Supprimer', line('Menuiserie')).click();
    await answer('Ok');
    await expect.element(button('Appliquer un modèle existant')).toBeVisible();
  });
});

/** What the form of a new component is filled with. */
const USUAL: Tables = {
  QN_PATRIMOINES: [{ ...SMALL_AGENCY['QN_PATRIMOINES']?.at(-1), DATEMES: '1998-09-01' }],
  ...parameters({ DEFAULT_LOCALIZATION: 'MUR' }),
};

test('a component brings its main trade, and starts with the date of the home and the usual place', async () => {
  const { writes, stored } = await openRooms(USUAL, HALL);
  await button('Ajouter un composant').click();
  await answer('Plomberie', 'Évier', 'Bon état', 'Ok');
  await expect.element(line('Évier')).toBeVisible();
  // The order matters: the trade is written before the component that belongs under it.
  expect(await writes()).toEqual([`INSERT ${TRADES}`, `INSERT ${COMPONENTS}`]);
  // Reads as room 1, trade 2, no state and no tick: the state chosen for the sink isn't passed on
  // to the trade that came with it.
  await stored(TRADES, 'ID_VISIT_ROOM, ID_BUILDING_TRADE, ID_GENERAL_STATE, FINISHED').toContain('1,2,,0');
  // Component 5, once, with the date of the home, the place found for "MUR" and state 1. It isn't
  // ticked, although a state was given in the form.
  await stored(
    COMPONENTS,
    'ID_COMPONENT, QUANTITY, COMMISSIONING_DATE, ID_LOCALIZATION, ID_GENERAL_STATE, FINISHED',
  ).toContain('5,1,1998-09-01,1,1,0');

  // The next form has nothing of this one's state, and the trade is there.
  await button('Ajouter un composant', line('Plomberie')).click();
  await answer('Tuyau', 'Ok');
  await stored(COMPONENTS, 'ID_COMPONENT, ID_GENERAL_STATE').toContain('3,');
  // The earlier inserts are no longer listed, so this shows that the second component wrote no
  // second trade.
  expect(await writes()).toEqual([`INSERT ${COMPONENTS}`]);
});

test('what is added to a long room comes into sight', async () => {
  // Forty windows make the list longer than the screen. Their IDs run from 100 to 139, because the
  // default would give all of them the same one.
  const many = Array.from({ length: 40 }, (_, rank) => fitting(COMPONENT.window, { ID: 100 + rank }));
  await openRooms({ ...USUAL, [COMPONENTS]: many, QN_BUILDING_TRADES: [{ ID: 5, LABEL: 'Sols' }] });
  await button('Ajouter un composant').first().click();
  await answer('Plomberie', 'Évier', 'Ok');
  await expect.element(line('Évier')).toBeInViewport();
  await button("Ajouter un corps d'état").click();
  await answer('Sols', 'Ok');
  await expect.element(line('Sols')).toBeInViewport();
});

test('what is added shows also after a failure has had the visits forgotten', async () => {
  const { services } = await openRooms(USUAL, HALL);
  // Cleared after the screen has opened, so the screen still holds a visit that the service no
  // longer keeps. Additions must show in the one on the screen.
  (await services.get('visit/visit-info-service')).clearCache();
  await button('Ajouter un composant').click();
  await answer('Plomberie', 'Évier', 'Ok');
  await expect.element(line('Évier')).toBeVisible();
  await button('Ajouter une pièce').click();
  await answer(/^Cave/, 'Ok');
  await shownRoom().toBe('Cave');
});

describe('states', () => {
  // The rows read as component, state and tick. The tap gets state 1 and a tick. The window starts
  // ticked with state 3: with automatic validation off, its new state takes the tick away.
  // Touching "Mauvais état", which the window already has, removes the state, and the tick goes
  // with it.
  test.each([
    ['ticks what is given a state', {}, 'Robinet', 'Bon état', '4,1,1'],
    ['unticks where the company validates by hand', { CS_AUTO_VALID: '0' }, 'Fenêtre', 'Bon état', '2,1,0'],
    ['unticks what loses its state', {}, 'Fenêtre', 'Mauvais état', '2,,0'],
  ])('the popup %s', async (_, values, name, state, row) => {
    const { stored } = await openRooms(parameters(values));
    // Matched by its start, because the label goes on with the present state.
    await button(/^État :/, line(name)).click();
    await answer(state, 'Ok');
    await stored(COMPONENTS, 'ID, ID_GENERAL_STATE, FINISHED').toContain(row);
  });

  test('a tick gives a component its previous state, a room none, and tells what has none below it', async () => {
    const { stored } = await openRooms();
    // The touches build on each other. The door takes its previous state 1, the window loses the
    // tick it had, and the tap is ticked without a state. The tick on plumbing then finds that one
    // tap bare.
    for (const name of ['Porte', 'Fenêtre', 'Robinet', 'Plomberie'])
      await button('Terminé', line(name)).click();
    await told('Plomberie : 1 élément n’a pas d’état.');
    await button('Pièce terminée', line('Cuisine')).click();
    // The two are the plumbing trade and its tap; joinery, door and window have a state by now.
    await told('Cuisine : 2 éléments n’ont pas d’état.');
    // The kitchen has a previous state too, but its row ends as ",1": the tick of a room doesn't
    // copy it.
    await stored('QN_VISIT_ROOMS', 'ID_GENERAL_STATE, FINISHED').toEqual(['3,0', ',1']);
    await stored(COMPONENTS, 'ID_GENERAL_STATE, FINISHED').toEqual(['1,1', '3,0', ',1']);
  });

  test('a room takes a state after a question, which a double tap does not take for "none"', async () => {
    const { stored, writes } = await openRooms({}, HALL);
    const state = (name: string) => button(name, line('État de la pièce'));
    const good = state('Bon état').element() as HTMLElement;
    // Two clicks on the element itself, with no wait between them, so that the second lands before
    // the question can get in the way.
    good.click();
    good.click();
    await answer('Fermer');
    await expect.element(state('Mauvais état')).toHaveAttribute('aria-pressed', 'true');
    // Closing the question leaves the old state pressed and writes nothing.
    expect(await writes()).toEqual([]);
    // Touching the state that is already set takes it off, and no question has to be answered for
    // it.
    await state('Mauvais état').click();
    await stored('QN_VISIT_ROOMS', 'ID_GENERAL_STATE').toEqual(['', '']);
  });

  const ofRoom = button('Même état pour toute la pièce');
  const ofTrade = (name: string) => button('Même état pour tous les composants', line(name));

  // Each row gives the expected trades, then the components as state and tick. The kitchen has no
  // state, so its previous one, 2, is spread; joinery spreads its own 1. With "Sans état", joinery
  // keeps 1 and the window 3. The ticks stay at 0, 1, 0 throughout, and spreading from joinery
  // leaves plumbing and its tap alone.
  test.each([
    ['Tous', 'room', ofRoom, ['2', '2'], ['2,0', '2,1', '2,0']],
    ['Sans état', 'room', ofRoom, ['1', '2'], ['2,0', '3,1', '2,0']],
    ['Tous', 'trade', ofTrade('Menuiserie'), ['1', ''], ['1,0', '1,1', ',0']],
    ['Sans état', 'trade', ofTrade('Menuiserie'), ['1', ''], ['1,0', '3,1', ',0']],
  ])('"%s" spreads the state of a %s', async (reach, _, opener, trades, components) => {
    const { stored, arriveAt } = await openRooms();
    await opener.click();
    await answer(reach);
    await arriveAt('RoomDetail');
    await stored(COMPONENTS, 'ID_GENERAL_STATE, FINISHED').toEqual(components);
    await stored(TRADES, 'ID_GENERAL_STATE').toEqual(trades);
    // The kitchen's own state stays empty even when its previous one has been spread below it.
    await stored('QN_VISIT_ROOMS', 'ID_GENERAL_STATE').toEqual(['3', '']);
  });

  test('a trade without any state cannot wipe those of its components', async () => {
    await openRooms();
    // Plumbing has neither a state nor a previous one, so there is nothing to spread.
    await ofTrade('Plomberie').click();
    await expect.element(button('Tous', dialog)).toBeDisabled();
  });

  test('spreading ends at the first that fails, which shows what is stored', async () => {
    const { stored, refuse, arriveAt } = await openRooms();
    // Only the door is refused. Joinery comes before it and keeps the new state 2, while plumbing
    // comes after it and is never reached.
    await refuse('UPDATE', COMPONENTS, `NEW.ID = ${COMPONENT.door}`);
    await ofRoom.click();
    await answer('Tous');
    await told(NOT_SAVED);
    await arriveAt('RoomDetail');
    await stored(TRADES, 'ID_GENERAL_STATE').toEqual(['2', '']);
    // The door shows its previous state again, not the 2 that could not be stored.
    await expect.element(button('État : Bon état, Ancien état', line('Porte'))).toBeVisible();
  });
});

describe('a write that fails is told, and the screen is as before', () => {
  // A snapshot of labels, texts, pressed states and visibility. Comparing it before and after
  // catches a change that was left on the screen although its write failed.
  const seen = () =>
    [...document.querySelectorAll('.ov-split :is(button, dd, .element-name)')].map(
      (node) => `${node.ariaLabel} ${node.textContent} ${node.ariaPressed} ${node.checkVisibility()}`,
    );
  // Changes a number as well as the state, so that a failed form has two fields to put back.
  const edit = (opener: Locator, label: string) => async () => {
    await opener.click();
    await dialog.getByLabelText(label).fill('7');
    await answer('Bon état', 'Ok');
  };
  // Returns a function instead of acting at once: the table below is built before any screen is
  // open.
  const ask =
    (opener: Locator, ...answers: (string | RegExp)[]) =>
    () =>
      opener.click().then(() => answer(...answers));

  // Each row names the statement to refuse, its table, the action and sometimes the room. The
  // refused table need not be that of the element: deleting a trade fails at its components, and
  // applying a model fails at the update of the room.
  test.each<[string, 'INSERT' | 'UPDATE' | 'DELETE', string, () => Promise<void>, number?]>([
    ['tick', 'UPDATE', COMPONENTS, ask(button('Terminé', line('Porte')))],
    ['tick of a room', 'UPDATE', 'QN_VISIT_ROOMS', ask(button('Pièce terminée', line('Entrée')))],
    ['state', 'UPDATE', TRADES, ask(button(/^État :/, line('Plomberie')), 'Bon état', 'Ok')],
    ['state of a room', 'UPDATE', 'QN_VISIT_ROOMS', ask(button('Bon état', line('État de la pièce')), 'Ok')],
    ['form of a room', 'UPDATE', 'QN_VISIT_ROOMS', edit(button('Modifier la pièce'), 'Surface réelle')],
    ['form of a component', 'UPDATE', COMPONENTS, edit(button('Modifier', line('Porte')), 'Quantité')],
    ['new room', 'INSERT', 'QN_VISIT_ROOMS', ask(button('Ajouter une pièce'), /^Cave/, 'Ok')],
    ['new trade', 'INSERT', TRADES, ask(button("Ajouter un corps d'état"), 'Plomberie', 'Ok'), HALL],
    [
      'model',
      'UPDATE',
      'QN_VISIT_ROOMS',
      ask(button('Appliquer un modèle existant'), /^Entrée type/, 'Appliquer modèle', 'Valider'),
      HALL,
    ],
    ['deleted component', 'DELETE', COMPONENTS, ask(button('Supprimer', line('Porte')), 'Ok')],
    ['deleted trade', 'DELETE', COMPONENTS, ask(button('Supprimer', line('Menuiserie')), 'Ok')],
    ['deleted room', 'DELETE', 'QN_VISIT_ROOMS', ask(button('Supprimer la pièce'), 'Ok'), HALL],
  ])('%s', async (_, write, table, act, idRoom) => {
    // A row without a room passes undefined here, which falls back to the kitchen.
    const { refuse, writes, arriveAt } = await openRooms({}, idRoom);
    // Taken before anything is refused or touched, since it is what the screen must return to.
    const before = seen();
    await refuse(write, table);
    await act();
    await told(write === 'DELETE' ? 'La suppression n’a pas abouti.' : NOT_SAVED);
    await arriveAt('RoomDetail');
    await expect.poll(seen).toEqual(before);
    // No part of an action may remain, even where it takes several statements.
    expect(await writes()).toEqual([]);
  });
});

describe('locks', () => {
  // Lists the buttons for changes that can still be used, by the start of their names. Those
  // marked as disabled for assistive tools are left out too, although the browser would still let
  // them be clicked.
  const offered = () =>
    expect.poll(() =>
      texts('.ov-view button:enabled:not([aria-disabled=true])').filter((name) =>
        /^(Ajou|Appl|Modi|Supp|Pièce)/.test(name),
      ),
    );

  // No room has the id 99, so the second case opens without a room to show.
  test.each([
    ['with a room shown', HALL],
    ['with none', 99],
  ])('a validated visit offers no change, %s', async (_, idRoom) => {
    await openRooms(VALIDATED, idRoom);
    await offered().toEqual([]);
    // Clicks the element directly, because a locked button must still answer with the reason for
    // its lock.
    (button('Pièce terminée', line('Cuisine')).element() as HTMLElement).click();
    await told('État des lieux clos : touchez « Reprendre » sur sa fiche pour le modifier.');
    await page.viewport(390, 844);
    // Registered at once, so that the wide viewport returns for later tests even if a check below
    // fails.
    onTestFinished(() => page.viewport(1180, 820));
    await expect.element(button('1 autres pièces')).toBeVisible();
    await offered().toEqual([]);
  });

  test('in consultation mode a finished room is locked until its tick is taken back', async () => {
    await openRooms(parameters({ CONSULTATION_MODE: '1' }), HALL);
    const tick = button('Pièce terminée', line('Entrée'));
    await tick.click();
    // Both ticks in the list of rooms stay usable, or the lock could not be lifted from here.
    await offered().toEqual(['Pièce terminée', 'Pièce terminée', 'Ajouter une pièce']);
    await tick.click();
    await offered().toEqual(expect.arrayContaining(['Modifier la pièce', 'Appliquer un modèle existant']));
  });

  test('whoever touches what is locked is told once which tick to take back', async () => {
    const finished = { FINISHED: 1, ID_GENERAL_STATE: STATE.good };
    // Replaces both trades of the kitchen by one finished trade. The room itself isn't finished,
    // so the lock on the door comes from joinery.
    const joinery = { ID: 1, ID_VISIT_ROOM: KITCHEN, ID_BUILDING_TRADE: TRADE.joinery, ...finished };
    await openRooms({ ...parameters({ CONSULTATION_MODE: '1' }), [TRADES]: [joinery] });
    const messages = () => texts('.ov-notification-message');
    const touch = (...names: (string | RegExp)[]) => {
      for (const name of names) (button(name, line('Porte')).element() as HTMLElement).click();
    };
    // Four touches on locked buttons share one reason, so one message is expected.
    touch('Modifier', 'Supprimer', /^État/, 'Terminé');
    expect(messages()).toEqual(['Corps d’état terminé : retirez sa coche pour le modifier.']);
    await button('Pièce terminée', line('Cuisine')).click();
    await expect.element(button('Modifier la pièce')).not.toBeInTheDocument();
    (button('Bon état', line('État de la pièce')).element() as HTMLElement).click();
    // With the room finished as well, touching its state gives the reason of the room.
    expect(messages().at(-1)).toBe(
      'Pièce terminée : retirez sa coche dans la liste des pièces pour la modifier.',
    );
  });

  test('without a price schedule there are no works', async () => {
    await openRooms(parameters({ BORDEREAU_EDL: '' }));
    expect(texts('.ov-view button:enabled').filter((name) => name.startsWith('Travaux'))).toEqual([]);
  });
});

// The rooms have the ids 100 to 139, so 135 is the 36th. Without a stored room the first one is
// selected.
test.each([
  { from: null, selected: 1 },
  { from: 135, selected: 36 },
])('a long menu lists all rooms in their order, with the shown one in sight: $selected', async (opened) => {
  const areas = Array.from({ length: 40 }, (_, rank) => rank + 1);
  // All are halls with the same name. The floor area, from 1 to 40, is what tells them apart and
  // shows their order.
  const rooms = areas.map((FLOOR_AREA) => ({ ID: 99 + FLOOR_AREA, ID_ROOM: ROOM.hall, FLOOR_AREA }));
  const home = { ID_VISIT_ESTATE: MOVE_OUT, FINISHED: 0 };
  await openRooms({ QN_VISIT_ROOMS: rooms.map((room) => ({ ...room, ...home })) }, opened.from);
  const items = () => [...document.querySelectorAll('.RoomMenuItem')];
  // The area stands behind the closing bracket, and parseInt drops whatever follows the number.
  const measured = () => items().map((item) => Number.parseInt(item.textContent.split(')')[1] ?? '', 10));
  await expect.poll(measured).toEqual(areas);
  const selected = items().filter((item) => item.classList.contains('selected'));
  expect(selected.map((item) => items().indexOf(item) + 1)).toEqual([opened.selected]);
  await expect.element(selected[0] as HTMLElement).toBeInViewport();
});

test('a deleted room gives way to the first, and the last to a few words', async () => {
  // The tags in the label must appear as plain characters in the question, not as italics.
  await openRooms({ QN_ROOMS: [{ ID: ROOM.kitchen, LABEL: '<i>Cuisine</i>', ORDER: 2 }] });
  await button('Supprimer la pièce').click();
  await told('Voulez-vous supprimer la pièce : <i>Cuisine</i> ?');
  await answer('Ok');
  // The kitchen was open, and the screen goes to the hall, the first room that is left.
  await shownRoom().toBe('Entrée');
  await button('Supprimer la pièce').click();
  await answer('Ok');
  await told('Aucune pièce');
  await shownRoom().toBe('');
});

test('the works screen leads back to the same place, and every way out forgets it', async () => {
  // The tap comes after forty windows, so reaching it takes scrolling, and there is a position to
  // find again.
  const many = Array.from({ length: 40 }, (_, rank) => fitting(COMPONENT.window, { ID: 100 + rank }));
  const { reopen, open } = await openRooms({ [COMPONENTS]: [...many, fitting(COMPONENT.tap)] }, null);
  const leave = async (touched: Locator) => {
    // The redirect is caught instead of followed, so its route and parameters can be compared. It
    // is restored afterwards, because the test goes on to open real screens.
    const redirect = vi.spyOn(getRuntime().routeManager, 'redirect').mockImplementation(() => {});
    await touched.click();
    await expect.poll(() => redirect.mock.calls).toHaveLength(1);
    const [{ route, params } = {}] = redirect.mock.calls[0] ?? [];
    redirect.mockRestore();
    return [route, params];
  };
  const top = () => line('Robinet').element().getBoundingClientRect().top;
  await shownRoom().toBe('Entrée');
  await button(/^Cuisine/).click();
  expect(await leave(button(/^Travaux/, line('Robinet')))).toEqual([
    'WorksDetail',
    { idVisit: MOVE_OUT, idVisitRoomComponent: COMPONENT.tap, showVisitWorkCreationForm: true },
  ]);
  // Measured after the click has scrolled the tap into view; the next check makes sure that it
  // really is on the screen.
  const before = top();
  expect(before).toBeLessThan(innerHeight);
  await reopen();
  // A precision of -1 allows less than 5 pixels of difference, enough for rounding in the scroll
  // position.
  expect(top()).toBeCloseTo(before, -1);

  // Going back to the meeting is no detour to the works, so the kitchen is forgotten and the next
  // opening starts at the hall.
  expect(await leave(button('Retour'))).toEqual(['MeetingDetail', { idVisit: MOVE_OUT }]);
  await reopen();
  await shownRoom().toBe('Entrée');

  await button(/^Cuisine/).click();
  await shownRoom().toBe('Cuisine');
  // Leaves without the screen's own button, which must clear the stored place just the same.
  await open('MeetingDetail', { idVisit: MOVE_OUT });
  await reopen();
  await shownRoom().toBe('Entrée');

  // From another visit's works, by a bookmark.
  await open('MeetingDetail', { idVisit: MOVE_OUT });
  // The home has no such room, and the screen must fall back to the first instead of staying
  // empty.
  sessionStorage.setItem('idVisitRoom', '99');
  await reopen();
  await shownRoom().toBe('Entrée');
});

/*
 * Drives the visit sheet in a browser through its changes of status: validating, cancelling,
 * putting off and taking up. Nearly every test opens a sheet on rows of its own, clicks as an
 * inspector would, then compares the page with the rows, the recorded writes or the graph's copy.
 * Refused writes and hidden tables stand for a failing database, and they are set up after the
 * sheet has opened, so that opening it still works. The last group follows the transfer that is
 * offered into the next visit once a validation is stored.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { page, type Locator } from 'vitest/browser';
import Slot from 'core/widget/popup/Slot';
import Visit from 'visit/base/entity/Visit';
import { findLacks } from './validation';
import { openSheet, popup, seen, type Case } from 'app/testing/openSheet';
import { button } from 'app/testing/sections';
import {
  CLAIRE,
  COMPONENT,
  HOME,
  LINE,
  MOVE_IN,
  MOVE_OUT,
  ROOM,
  STATE,
  TRADE,
} from 'visit/testing/smallAgency';

/**
 * Id of the later visit, and also of its record and its home, so one number finds its rows in all
 * three tables.
 */
const NEXT = 3;
/**
 * Belongs to the visit under test and is already finished, so by itself it never keeps that visit
 * from being validated.
 */
const KITCHEN = { ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.kitchen, FINISHED: 1 };
const NOT_CHANGED = 'Le statut de la visite n’a pas pu être enregistré.';

/**
 * Locators look the page up when they are used, so these can be made before any sheet is open.
 */
const [question, transfer] = [popup('Validation de la visite'), popup('Transfert')];
const modify = button('Modifier les informations du locataire');

/**
 * Reads the page at once, without waiting, so the dialog must already be there. A dialog without a
 * list gives an empty array.
 */
const lacksIn = (dialog: Locator) =>
  [...dialog.element().querySelectorAll('.lacks > li')].map(({ textContent }) => textContent);

/**
 * Ends with the click, not with the save: callers wait for the new status or for the next dialog.
 */
async function finish(): Promise<void> {
  await button('Terminer').click();
  await button('Ok', question).click();
}

/**
 * The answer is the name of the button in the dialog: 'Ok' leads to status A, 'A replanifier' to
 * status C.
 */
async function cancel(answer: string): Promise<void> {
  await button('Annuler').click();
  await button(answer, popup('Annulation de la visite')).click();
}

describe('what the company demands', () => {
  // All sections are done, so what a case still lacks can only come from its rooms or from what it
  // overrides.
  const sections = { KEYS_FINISHED: 1, METERS_FINISHED: 1, WORKS_FINISHED: 1 };
  const everything = { MANDATORY_VALIDATION: '1' };
  // One kitchen with one trade and one component; the three arguments are their FINISHED flags, in
  // that order.
  const home = (room: number, trade: number, component: number): Case => ({
    parameters: everything,
    record: sections,
    tables: {
      QN_VISIT_ROOMS: [{ ...KITCHEN, FINISHED: room }],
      QN_VISIT_ROOM_BUILDING_TRADES: [
        { ID: 1, ID_VISIT_ROOM: 1, ID_BUILDING_TRADE: TRADE.joinery, FINISHED: trade },
      ],
      QN_VISIT_ROOM_COMPONENTS: [
        { ID: 1, ID_VISIT_ROOM: 1, ID_COMPONENT: COMPONENT.door, FINISHED: component },
      ],
    },
  });
  const [address, email] = [{ MANDATORY_ADDRESS: '1' }, { MANDATORY_EMAIL: '1' }];
  const mail = { NEW_TENANT_EMAIL: 'ines@example.org' };

  // Open elements hide the room's own line. home(0, 1, 1) reports the room itself, while home(0,
  // 0, 0) reports two elements, the trade and the component, and does not count the room.
  test.each<[string, string[], Case]>([
    ['nothing', [], { ...home(0, 0, 0), parameters: {}, record: mail }],
    ['everything, and all is finished', [], home(1, 1, 1)],
    ['everything, of a home without rooms', [], { parameters: everything, record: sections }],
    [
      'everything, with the works open',
      ['Réparations locatives & travaux : à valider'],
      { ...home(1, 1, 1), record: { ...sections, WORKS_FINISHED: 0 } },
    ],
    ['everything, with a room open', ['Cuisine : pièce à valider'], home(0, 1, 1)],
    ['everything, with a trade open', ['Cuisine : 1 élément à valider'], home(1, 0, 1)],
    ['everything, with all of a room open', ['Cuisine : 2 éléments à valider'], home(0, 0, 0)],
    [
      'the new address, at a move-out',
      ['Nouvelle adresse du locataire : à vérifier'],
      { parameters: address },
    ],
    ['the new address, at a move-in', [], { parameters: address, record: { TYPE: 'I' } }],
    ['the e-mail, where there is none', [], { parameters: email }],
    [
      'the e-mail, not yet validated',
      ['E-mail du locataire : à vérifier'],
      { parameters: email, record: mail },
    ],
  ])('%s: the visit may be finished unless it lacks %j', async (_name, lacks, given) => {
    await openSheet(given);
    await button('Terminer').click();
    // The pattern fits both dialogs, so the test waits for whichever opens and then checks that it
    // is the right one.
    const dialog = page.getByRole('dialog', { name: /Attention|Validation/ });
    await expect.element(dialog).toHaveAccessibleName(lacks.length ? 'Attention' : 'Validation de la visite');
    expect(lacksIn(dialog)).toEqual(lacks);
  });

  // Needs no sheet: a new visit has no record to check, so even with every demand set the list
  // stays empty.
  test('a technical visit has no record, and lacks none of its sections', () => {
    const demands = { everything: true, address: true, email: true };
    expect(findLacks(new Visit(), demands, [])).toEqual([]);
  });

  test.each([
    ['Nouvelle adresse vérifiée', address],
    ['E-mail vérifié', email],
  ])('"%s" opens the way, and undone takes the validated visit up again', async (box, parameters) => {
    const sheet = await openSheet({ parameters, record: mail });
    await button(box).click();
    // Waits until the box is shown as pressed, so that the visit isn't finished before the step
    // has registered.
    await expect.element(button(box)).toHaveAttribute('aria-pressed', 'true');
    await finish();
    await sheet.hasStatus('V', 'Terminé');
    // Unticking a step of a validated visit asks first whether to take the visit up. Status E
    // shows that it was, and the refusal at the end shows that the demand counts again.
    await button(box).click();
    await button('Reprendre la visite').click();
    await sheet.hasStatus('E', 'En cours');
    await button('Terminer').click();
    await expect.element(popup('Attention')).toBeVisible();
  });

  test('a step that was undone is missed, also when the status could not follow', async () => {
    const sheet = await openSheet({
      status: 'V',
      parameters: address,
      record: { NEW_TENANT_ADDRESS_FINISHED: 1 },
    });
    // Only the status write is refused; the step's own flag is in the visit's record, another
    // table. The returned function lifts the refusal.
    const mend = await sheet.refuse('UPDATE', 'QN_VISITS');
    await button('Nouvelle adresse vérifiée').click();
    await button('Reprendre la visite').click();
    await seen('La modification n’a pas pu être enregistrée.');
    await mend();
    // The visit is still closed because its status could not follow, so it is taken up by hand.
    // The refusal that comes next proves that the undone step was not forgotten.
    await button('Reprendre').click();
    await button('Terminer').click();
    await expect.element(popup('Attention')).toBeVisible();
  });
});

// One and two repairs cover the singular and the plural of both messages.
test.each([
  [1, '1 tarif obsolète', 'Vous avez 1 bordereau obsolète'],
  [2, '2 tarifs obsolètes', 'Vous avez 2 bordereaus obsolètes'],
])(
  '%i repairs at another schedule’s price keep the visit from being validated',
  async (length, warning, refusal) => {
    const repair = { ID_VISIT_ROOM: 1, TYPE: 'T', QUANTITY: 1, ID_PRICE_SCHEDULE_LINE: LINE.suppliersDoor };
    // Ids start at 1, because rank starts at 0: a length of 2 gives the ids 1 and 2.
    const QN_VISIT_WORKS = Array.from({ length }, (_, rank) => ({ ID: rank + 1, ...repair }));
    const sheet = await openSheet({ tables: { QN_VISIT_ROOMS: [KITCHEN], QN_VISIT_WORKS } });
    await expect.element(button('réparations locatives & travaux')).toHaveAccessibleDescription(warning);
    await button('Terminer').click();
    const dialog = popup('Impossible de valider la visite');
    await expect.element(dialog.getByText(refusal, { exact: true })).toBeVisible();
    // Each repair has a line of its own, even if the texts are equal: two repairs give the same
    // line twice.
    expect(lacksIn(dialog)).toEqual(Array(length).fill('Cuisine, Changer la porte : tarif obsolète'));
    await button('Ok').click();
    await sheet.hasStatus('E', 'En cours');
  },
);

test('the last question shows how each document was handed over, and closed it changes nothing', async () => {
  // Each text is a type and a status, and its place gives the id, from 1 to 7. Rows and tiles
  // don't pair up one to one: three rows have status S, yet a single tile reads 'Acceptée'.
  const QN_VISIT_FICHIERS = ['CS P', 'CS S', 'CC P', 'RL R', 'BR 0', 'XX S', 'AL S'].map((print, rank) => {
    const [TYPE, STATUS] = print.split(' ');
    return { ID: rank + 1, ID_VISIT_IF: MOVE_OUT, TYPE, STATUS };
  });
  const sheet = await openSheet({ parameters: { PRINT_MULTI_PARTS: '0' }, tables: { QN_VISIT_FICHIERS } });
  await button('Terminer').click();
  await expect.element(question).toBeVisible();
  // Hidden tiles are skipped, and runs of white space are folded, so the comparison doesn't depend
  // on how the markup is laid out.
  const tiles = question.element().querySelectorAll('.printSelectionListItem:not(.ov-hidden)');
  expect([...tiles].map((tile) => tile.textContent.trim().replace(/\s+/g, ' '))).toEqual([
    'Constat Acceptée',
    'Annexe du constat -',
    'Clés / Compteurs Editée',
    'Réparations locatives Refusée',
    'Rép. Loc. / Clés -',
    'Bons de retrait -',
    'Pré-décompte -',
  ]);
  await button('Fermer').click();
  await sheet.hasStatus('E', 'En cours');
});

/**
 * Each row holds a name, the status to start from, the action, the status letter to expect and its
 * text. The test of failures below uses only the first three.
 */
const CHANGES = [
  ['validating', 'E', finish, 'V', 'Terminé'],
  ['cancelling', 'E', () => cancel('Ok'), 'A', 'Annulé'],
  ['putting off', 'E', () => cancel('A replanifier'), 'C', 'A replanif.'],
  ['taking up', 'A', () => button('Reprendre').click(), 'E', 'En cours'],
] as const;

test.each(CHANGES)(
  '%s is one write, and locks only a closed visit',
  async (_name, status, act, letter, text) => {
    const sheet = await openSheet({ status });
    await act();
    await sheet.hasStatus(letter, text);
    expect(await sheet.writes()).toEqual(['UPDATE QN_VISITS']);
    // The counts below are read once, without waiting, so every dialog must be gone first.
    await expect.poll(() => document.querySelector('dialog[open]')).toBeNull();
    const editing = [modify, button('Modifier l’observation'), button('Bon état')];
    // V and A take all three editing buttons away, while C and E leave one of each. A visit put
    // off can thus still be edited, although it also offers 'Reprendre'.
    expect(editing.map(({ length }) => length)).toEqual(Array(3).fill('AV'.includes(letter) ? 0 : 1));
    expect(button('Reprendre').length).toBe(letter === 'E' ? 0 : 1);
  },
);

test.each(CHANGES)(
  '%s that can’t be saved is told, and the sheet stays as it is',
  async (name, status, act) => {
    // With a next visit in the tables, a validation that wrongly went on after the failure would
    // open the transfer, and the check on open dialogs would catch it.
    const sheet = await openSheet({ status, tables: nextVisit() });
    await sheet.refuse('UPDATE', 'QN_VISITS');
    await act();
    await seen(NOT_CHANGED);
    await sheet.hasStatus(status, status === 'A' ? 'Annulé' : 'En cours');
    // The graph's copy must be back at the old status too, or other screens would show a change
    // that was never stored.
    expect((await sheet.graph.retrieveVisit(MOVE_OUT))?.get('status')).toBe(status);
    // Putting off is the one action whose dialog stays open after the failure.
    expect([...document.querySelectorAll('dialog[open]')].map(({ ariaLabel }) => ariaLabel)).toEqual(
      name === 'putting off' ? ['Annulation de la visite'] : [],
    );
  },
);

test('what is told of a visit that is taken up stands above the buttons that it gives back', async () => {
  const sheet = await openSheet({ status: 'A' });
  await sheet.refuse('UPDATE', 'QN_VISITS');
  await button('Reprendre').click();
  const box = (locator: Locator) => locator.element().getBoundingClientRect();
  // The distance from the bottom of the message to the top of the button: above zero, the message
  // stands wholly over it. It is polled because the layout may still be moving.
  const gap = () => box(button('Terminer')).top - box(page.getByText(NOT_CHANGED)).bottom;
  await expect.poll(gap).toBeGreaterThan(0);
});

test('nothing can be changed from the moment in which the visit is finished until that is stored', async () => {
  const sheet = await openSheet();
  const turn = new Slot();
  await button('Terminer').click();
  await expect.element(question).toBeVisible();
  // Holds the visit's write queue until the slot is resolved, so the save has to wait its turn.
  // Awaiting this run would block the test, since it ends only with the slot.
  void (await sheet.services.get('visit/write-queue')).run(() => turn.promise);
  // A plain DOM click returns at once, so the cover can be observed while the save is still held
  // up.
  (button('Ok', question).element() as HTMLElement).click();
  const isCovered = () => document.querySelector('.progress-indicator-layer[open]') !== null;
  await expect.poll(isCovered).toBe(true);
  turn.resolve();
  await sheet.hasStatus('V', 'Terminé');
  await expect.poll(isCovered).toBe(false);
});

describe('the transfer into the next visit', () => {
  // Asks the database rather than the screen which rooms the next visit has received.
  const nextRooms = `SELECT ID_ROOM FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = ${NEXT}`;

  test('follows the validation, and the sheet then works on the visit that other screens have', async () => {
    const sheet = await openSheet({ tables: nextVisit() });
    await finish();
    // The label contains a tag on purpose: it must appear as text and not be taken for markup.
    await expect
      .element(transfer)
      .toHaveTextContent('Il existe une visite future sur ce logement (EDL N°<i>3)');
    await expect.element(transfer).not.toHaveTextContent('sera remplacé');
    await sheet.hasStatus('V', 'Terminé');
    await button('Lancer le transfert').click();
    await button('Reprendre').click();
    await sheet.hasStatus('E', 'En cours');
    expect(await sheet.rows(nextRooms)).toEqual([{ ID_ROOM: ROOM.kitchen }]);
    expect((await sheet.graph.retrieveVisit(MOVE_OUT))?.get('status')).toBe('E');
  });

  test('is offered each time, and warns once somebody has worked on the visit that it has filled', async () => {
    // The next visit is marked as already filled by a transfer, yet the offer must still come.
    const sheet = await openSheet({ tables: nextVisit('E', 1) });
    // The second round changes the kitchen's state and transfers again. The new state must replace
    // the first without a warning, since nobody has touched the copy in between.
    for (const state of [STATE.good, STATE.bad]) {
      await sheet.db.query(`UPDATE QN_VISIT_ROOMS SET ID_GENERAL_STATE = ${state} WHERE ID = ${KITCHEN.ID}`);
      await finish();
      await expect.element(transfer).not.toHaveTextContent('sera remplacé');
      await button('Lancer le transfert').click();
      await button('Reprendre').click();
      await sheet.hasStatus('E', 'En cours');
      expect(
        await sheet.rows(`SELECT ID_GENERAL_STATE FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = ${NEXT}`),
      ).toEqual([{ ID_GENERAL_STATE: state }]);
    }
    // Opening the next visit and coming back is no work on it, so the offer still has no warning.
    for (const idVisit of [NEXT, MOVE_OUT]) await sheet.open('MeetingDetail', { idVisit });
    await finish();
    await expect.element(transfer).not.toHaveTextContent('sera remplacé');
    await button('Fermer').click();
    // A change to the copied room does count as work, and the next offer must warn.
    await sheet.db.query(`UPDATE QN_VISIT_ROOMS SET LIVING_AREA = 9 WHERE ID_VISIT_ESTATE = ${NEXT}`);
    await button('Reprendre').click();
    await finish();
    await expect.element(transfer).toHaveTextContent('sera remplacé');
  });

  test('says when it would replace recorded work, and refused it leaves all as it is', async () => {
    // A room recorded in the next visit itself, which a transfer would replace.
    const cellar = { ID: 2, ID_VISIT_ESTATE: NEXT, ID_ROOM: ROOM.cellar, ID_GENERAL_STATE: STATE.bad };
    const sheet = await openSheet({ tables: { ...nextVisit(), QN_VISIT_ROOMS: [KITCHEN, cellar] } });
    await finish();
    await expect.element(transfer).toHaveTextContent('sera remplacé');
    await button('Fermer').click();
    await button('Reprendre').click();
    await sheet.hasStatus('E', 'En cours');
    // Just the two changes of status, validating and taking up: the refused transfer has written
    // nothing.
    expect(await sheet.writes()).toEqual(['UPDATE QN_VISITS', 'UPDATE QN_VISITS']);
  });

  test.each([
    ['validated', nextVisit('V')],
    ['cancelled', nextVisit('A')],
  ])('is not offered into one that is %s', async (_name, tables) => {
    const sheet = await openSheet({ tables });
    await finish();
    await button('Reprendre').click();
    await sheet.hasStatus('E', 'En cours');
    // An absence can't be waited for, so it is checked after the visit has been validated and
    // taken up again, when an offer would have had its chance to appear.
    expect(transfer.length).toBe(0);
  });

  // While the move-out is cancelled, the next visit's predecessor is the move-in; taking the
  // move-out up restores the link.
  test('passes over a visit that has just been cancelled, until it is taken up again', async () => {
    const sheet = await openSheet({ tables: nextVisit() });
    const before = async () => (await sheet.graph.retrieveVisit(NEXT))?.get('previousVisit')?.get('id');
    await cancel('Ok');
    await expect.poll(before).toBe(MOVE_IN);
    await button('Reprendre').click();
    await expect.poll(before).toBe(MOVE_OUT);
  });

  test('is alone reported when it fails: the visit stays validated', async () => {
    const sheet = await openSheet({ tables: nextVisit() });
    // Fails the transfer alone: the status is an update of another table, so the validation is
    // stored. The next visit must then not be marked as filled.
    await sheet.refuse('INSERT', 'QN_VISIT_ROOMS');
    await finish();
    await button('Lancer le transfert').click();
    await seen('Le transfert n’a pas abouti');
    await sheet.arriveAt('MeetingDetail');
    await sheet.hasStatus('V', 'Terminé');
    expect(page.getByText(NOT_CHANGED).length).toBe(0);
    expect((await sheet.record(NEXT))?.['TRANSFER_FINISHED']).toBe(0);
  });

  test('leaves no stale visit behind when the sheet can’t read its own again', async () => {
    const sheet = await openSheet({ tables: nextVisit() });
    await finish();
    await expect.element(transfer).toBeVisible();
    // Set only once the offer is visible, so the validation has read normally and just the reading
    // after the transfer fails. It is restored even if the test fails.
    const reading = vi.spyOn(sheet.graph, 'getVisitDetails').mockRejectedValue(new Error('unreadable'));
    onTestFinished(() => reading.mockRestore());
    await button('Lancer le transfert').click();
    await seen('Les données n’ont pas pu être lues.');
    await button('Reprendre').click();
    await sheet.hasStatus('E', 'En cours');
    expect((await sheet.graph.retrieveVisit(MOVE_OUT))?.get('status')).toBe('E');
  });

  test('is not offered blindly when the next visit can’t be read', async () => {
    const sheet = await openSheet({ tables: nextVisit() });
    // Hidden after the sheet has opened, so the failure meets the search for a next visit. The
    // validation must stand all the same.
    await sheet.hide('QN_VISIT_ROOMS');
    await finish();
    await seen('Le transfert vers la visite suivante n’a pas pu être proposé.');
    await sheet.hasStatus('V', 'Terminé');
    expect(transfer.length).toBe(0);
  });
});

/**
 * Rows of a later visit to the same home, open and not yet filled by default. The one room listed
 * belongs to the visit under test, so the next visit starts without rooms and a transfer has
 * nothing to replace.
 */
function nextVisit(STATUS = 'E', TRANSFER_FINISHED = 0) {
  return {
    QN_VISITS: [
      { ID: NEXT, TYPE: 'IF', ID_COWORKER: CLAIRE, VISIT_DATE: '2026-07-15', LABEL: '<i>3', STATUS },
    ],
    QN_VISITS_IF: [{ ID: NEXT, TYPE: 'I', TRANSFER_FINISHED }],
    QN_VISIT_ESTATES: [{ ID: NEXT, ID_VISIT: NEXT, ID_PATRIMOINE: HOME }],
    QN_VISIT_ROOMS: [KITCHEN],
  };
}

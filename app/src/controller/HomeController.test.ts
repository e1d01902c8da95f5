/*
 * Tests the home screen in a real browser, chiefly what happens when a visit is opened: whether
 * the visit before it is carried over unasked, on consent or not at all, and what is left after a
 * failure. Most tests go through a helper that fills the tables, shows the screen and then
 * replaces the redirect by a spy, so that the move to the next screen can be counted without
 * taking place; those that need real navigation restore the redirect or open the screens
 * themselves. The last ones cover the cards, the calendar, synchronisation, the browser's history
 * and signing out.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { keepDraft, readDrafts } from 'platform/database/drafts';
import { publish } from 'platform/toolkit/hub';
import { replaceData } from 'orvane/db/generation';
import { required } from 'orvane/db/MissingRowError';
import { getRuntime } from 'orvane/runtime';
import { openScreens } from 'app/testing/openScreen';
import { recordMessages } from 'app/testing/sections';
import type HomeView from 'app/view/HomeView';
import { CLAIRE, HOME, MOVE_IN, MOVE_OUT, ROOM, STATE, type Tables } from 'visit/testing/smallAgency';

const visit = (ID: number, STATUS: string, VISIT_DATE: string) => ({
  ID,
  STATUS,
  VISIT_DATE,
  TYPE: 'IF',
  ID_COWORKER: CLAIRE,
  LABEL: `500${ID}`,
});
const moveIn = (status = 'V') => visit(MOVE_IN, status, '2020-03-02');
const moveOut = (status = 'E') => visit(MOVE_OUT, status, '2020-06-30');

/**
 * A kitchen found at the move-out later can only have come from this row by a transfer.
 */
const KITCHEN = { ID: 1, ID_VISIT_ESTATE: MOVE_IN, ID_ROOM: ROOM.kitchen, ID_GENERAL_STATE: STATE.good };
/** As the office prepares it for the move-out. */
const CELLAR = { ID: 2, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.cellar, ID_PREV_GENERAL_STATE: STATE.good };

/** The office may have learnt it from the tenant. */
const NEW_ADDRESS = { NEW_TENANT_ADDRESS1: '3 quai Vauban', NEW_TENANT_CITY: 'Agde' };

const question = page.getByRole('dialog', { name: 'Transfert' });
const openButton = page.getByRole('button', { name: "Accéder à l'état des lieux" });

/** The home screen on the day of the move-out; the sheet is only asked for. */
async function openHome(more: Tables = {}) {
  // The tables given replace the defaults whole, except the rooms: these are added after the
  // kitchen and the cellar, and a test that records work in the cellar passes a row with the
  // cellar's own ID.
  const tables = { QN_VISITS: [moveIn(), moveOut()], ...more };
  const screens = await openScreens({
    ...tables,
    QN_VISIT_ROOMS: [KITCHEN, CELLAR, ...(more['QN_VISIT_ROOMS'] ?? [])],
  });
  await screens.open('Home');
  // Set once the home screen stands, so from here on leaving it is recorded and the screen stays.
  const redirect = vi.spyOn(getRuntime().routeManager, 'redirect').mockImplementation(() => {});
  onTestFinished(() => redirect.mockRestore());
  return {
    ...screens,
    redirect,
    // Compares the whole list of calls, so a second redirect fails as much as a missing one.
    opened: () =>
      expect
        .poll(() => redirect.mock.calls.map(([{ route, params }]) => [route, params]))
        .toEqual([['MeetingDetail', { idVisit: MOVE_OUT }]]),
    // The move-out and its home bear the same ID in these tables, so the visit's constant serves
    // for both.
    rooms: async () =>
      (await screens.rows(`SELECT ID_ROOM FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = ${MOVE_OUT}`)).map(
        (row) => row['ID_ROOM'],
      ),
  };
}

test('a validated visit is carried unasked into one that is only prepared, and once for two taps', async () => {
  // None of this counts as work done on site: no key is returned, the meter stands at its previous
  // 8, the observation is of type O and the new address has not been marked as verified. The next
  // test changes such rows until they do count.
  const home = await openHome({
    QN_VISIT_KEYS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 1, GIVEN_QUANTITY: 2, RETURNED_QUANTITY: 0 }],
    QN_VISIT_METERS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_METER: 1, PREV_VALUE: 8, CURRENT_VALUE: 8 }],
    QN_VISIT_COMMENTS: [{ ID: 1, ID_VISIT_ROOM: CELLAR.ID, TYPE: 'O', COMMENT: 'Humide' }],
    QN_VISITS_IF: [{ ID: MOVE_OUT, TYPE: 'O', ID_CONTRAT: 1, ...NEW_ADDRESS }],
  });
  // Clicking the element directly sends both taps in a row, with no waiting in between that would
  // let the first one finish.
  const button = openButton.element() as HTMLElement;
  button.click();
  button.click();
  await home.opened();
  expect(await home.rooms()).toEqual([ROOM.kitchen]);
  // The cellar goes and the kitchen comes, which makes two writes; a second transfer would add to
  // them.
  expect((await home.writes()).filter((write) => write.endsWith('QN_VISIT_ROOMS'))).toHaveLength(2);
  expect(sessionStorage.getItem('visitDate')).toBe('2020-06-30');
});

// Each case records one thing in the move-out, and that alone has to bring up the question;
// compare the observation of type N and not O, or the one key returned and not 0.
test.each<[string, Tables]>([
  ['a state', { QN_VISIT_ROOMS: [{ ...CELLAR, ID_GENERAL_STATE: STATE.bad }] }],
  ['a room added on a device', { QN_VISIT_ROOMS: [{ ...CELLAR, REFERENCE: 'EDL|M|visitRooms|1|1' }] }],
  [
    'a ticked component',
    {
      QN_VISIT_ROOM_BUILDING_TRADES: [{ ID: 1, ID_VISIT_ROOM: 2, ID_BUILDING_TRADE: 1 }],
      QN_VISIT_ROOM_COMPONENTS: [{ ID: 1, ID_VISIT_ROOM: 2, ID_COMPONENT: 1, FINISHED: 1 }],
    },
  ],
  [
    'an observation',
    { QN_VISIT_COMMENTS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, TYPE: 'N', COMMENT: 'Sale' }] },
  ],
  [
    'a repair',
    { QN_VISIT_WORKS: [{ ID: 1, ID_VISIT_ROOM: 2, ID_PRICE_SCHEDULE_LINE: 1, TYPE: 'T', QUANTITY: 1 }] },
  ],
  [
    'a returned key',
    { QN_VISIT_KEYS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 1, RETURNED_QUANTITY: 1 }] },
  ],
  ['a reading', { QN_VISIT_METERS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_METER: 1, CURRENT_VALUE: 9 }] }],
  [
    'an address that was verified',
    {
      QN_VISITS_IF: [
        { ID: MOVE_OUT, TYPE: 'O', ID_CONTRAT: 1, ...NEW_ADDRESS, NEW_TENANT_ADDRESS_FINISHED: 1 },
      ],
    },
  ],
])('%s is not replaced unasked, and a refusal opens the visit as it is', async (_work, recorded) => {
  const home = await openHome(recorded);
  await openButton.click();
  await expect.element(question).toHaveTextContent(/EDL N°5001.*sera remplacé/);
  await question.getByRole('button', { name: 'Sans transfert' }).click();
  await home.opened();
  expect(await home.writes()).toEqual([]);
});

test('the touch is answered before the visit is looked through for recorded work', async () => {
  const home = await openHome();
  const copies = await home.services.get('visit-copy-service');
  const holdsWork = copies.holdsWork.bind(copies);
  const isCovered = () => document.querySelector('.progress-indicator-layer[open]') !== null;
  const covered: boolean[] = [];
  const looking = vi.spyOn(copies, 'holdsWork').mockImplementation((visit) => {
    covered.push(isCovered());
    return holdsWork(visit);
  });
  onTestFinished(() => looking.mockRestore());
  await openButton.click();
  await home.opened();
  // One entry means one look, and true means the waiting layer was already open when it began.
  expect(covered).toEqual([true]);
});

test('nor is what leaves no trace in the rows, such as a deleted room, even once it has been sent', async () => {
  const screens = await openScreens({
    QN_VISITS: [moveIn(), moveOut()],
    QN_VISIT_ROOMS: [KITCHEN, CELLAR, { ...CELLAR, ID: 3, ID_ROOM: ROOM.hall }],
  });
  await screens.open('MeetingDetail', { idVisit: MOVE_OUT });
  const [deletion, rooms] = await screens.services.get(['visit/visit-delete-service', 'visitRoom-store']);
  await deletion.deleteVisitRoom(required(await rooms.get({ id: CELLAR.ID }), 'Pièce'));
  // Empties the journal as if the deletion had been sent; the question must then come from
  // something other than its entries.
  await screens.db.query('DELETE FROM JOURNALSYNC');
  await screens.open('Home');
  await openButton.click();
  await expect.element(question).toHaveTextContent(/sera remplacé/);
  await question.getByRole('button', { name: 'Sans transfert' }).click();
  await screens.arriveAt('MeetingDetail');
  expect(await screens.rows(`SELECT ID FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = ${MOVE_OUT}`)).toEqual([
    { ID: 3 },
  ]);
});

test('a visit that is not validated is carried over on consent only', async () => {
  const home = await openHome({ QN_VISITS: [moveIn('E'), moveOut()] });
  await openButton.click();
  await expect.element(question).toHaveTextContent('n’est pas terminée');
  // Nothing has been recorded in the cellar, so the question speaks of the unfinished visit and
  // not of lost work.
  expect(question.element().textContent).not.toContain('remplacé');
  await question.getByRole('button', { name: 'Lancer le transfert' }).click();
  await home.opened();
  expect(await home.rooms()).toEqual([ROOM.kitchen]);
});

test.each([
  ['its cross', () => question.getByRole('button', { name: 'Fermer' }).click()],
  ['the way back', () => userEvent.keyboard('{Escape}')],
])('a question that is closed by %s leaves the day as it is, and comes again', async (_way, close) => {
  const home = await openHome({ QN_VISITS: [moveIn('E'), moveOut()] });
  const card = openButton.element();
  // Closing decides nothing: the second touch has to meet the same question, not a remembered
  // answer.
  for (const _touch of ['first', 'second']) {
    await openButton.click();
    await expect.element(question).toHaveTextContent('n’est pas terminée');
    expect(question.element().textContent).not.toContain('sera remplacé');
    await close();
    await expect.poll(() => document.querySelector('dialog[open]')).toBeNull();
  }
  // The same element as before shows that the card was not drawn anew, and the two empty lists
  // that nothing was opened or written.
  expect([openButton.element(), home.redirect.mock.calls, await home.writes()]).toEqual([card, [], []]);
});

test('a visit in between that was left alone is passed over, until something is recorded there', async () => {
  const between = { ...visit(3, 'E', '2020-06-01'), LABEL: '5003' };
  const home = await openHome({
    QN_VISITS: [moveIn(), between, moveOut()],
    QN_VISITS_IF: [{ ID: 3, TYPE: 'PO', ID_CONTRAT: 1 }],
    QN_VISIT_ESTATES: [{ ID: 3, ID_VISIT: 3, ID_PATRIMOINE: HOME }],
  });
  // A single finished mark is enough to make visit 3 count as worked on. With 1 it is the one
  // offered for transfer; back at 0 it is skipped and the kitchen of the move-in arrives without a
  // question.
  const begin = 'UPDATE QN_VISITS_IF SET KEYS_FINISHED = ? WHERE ID = 3';
  await home.db.query(begin, [1]);
  await openButton.click();
  await expect.element(question).toHaveTextContent('EDL N°5003');
  await question.getByRole('button', { name: 'Fermer' }).click();
  await home.db.query(begin, [0]);
  await openButton.click();
  await home.opened();
  expect(await home.rooms()).toEqual([ROOM.kitchen]);
});

test('nor does one count that was filled and looked at, and whose tenant was absent', async () => {
  const screens = await openScreens({
    QN_VISITS: [moveIn(), { ...visit(3, 'E', '2020-06-01'), LABEL: '5003' }, moveOut()],
    QN_VISITS_IF: [{ ID: 3, TYPE: 'PO', ID_CONTRAT: 1 }],
    QN_VISIT_ESTATES: [{ ID: 3, ID_VISIT: 3, ID_PATRIMOINE: HOME }],
    QN_VISIT_ROOMS: [KITCHEN, CELLAR],
    QN_VISIT_COMMENTS: [{ ID: 1, ID_VISIT_ROOM: KITCHEN.ID, TYPE: 'N', COMMENT: 'Repeinte' }],
  });
  const [copies, visits] = await screens.services.get(['visit-copy-service', 'visit-store']);
  // Entities that hold nothing but an ID are enough here. The rows this writes into visit 3 are
  // copied, not recorded, so the visit must still be passed over afterwards.
  await copies.copyVisit(visits.create().set('id', MOVE_IN), visits.create().set('id', 3));
  await screens.open('MeetingDetail', { idVisit: 3 });
  await screens.open('RoomDetail', { idVisit: 3 });
  await screens.open('Home');
  await openButton.click();
  await screens.arriveAt('MeetingDetail');
  expect(
    await screens.rows(
      `SELECT COMMENT FROM QN_VISIT_COMMENTS WHERE ID_VISIT_ROOM IN (SELECT ID FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = ${MOVE_OUT})`,
    ),
  ).toEqual([{ COMMENT: 'Repeinte' }]);
});

// Each of these marks the move-out as closed to a transfer: status V, status A, or
// TRANSFER_FINISHED set to 1. The move-in would otherwise be carried in unasked.
test.each<[string, Tables]>([
  ['validated', { QN_VISITS: [moveIn(), moveOut('V')] }],
  ['cancelled', { QN_VISITS: [moveIn(), moveOut('A')] }],
  ['filled before', { QN_VISITS_IF: [{ ID: MOVE_OUT, TYPE: 'O', ID_CONTRAT: 1, TRANSFER_FINISHED: 1 }] }],
])('nothing is carried into a visit that is %s', async (_state, tables) => {
  const home = await openHome(tables);
  (document.querySelector('.MeetingDetailItem .open') as HTMLElement).click();
  await home.opened();
  expect(await home.writes()).toEqual([]);
});

test('a transfer that fails is told and opens nothing; the next try mends it', async () => {
  const home = await openHome();
  // Makes inserts into this table fail until the returned function is called.
  const mend = await home.refuse('INSERT', 'QN_VISIT_ROOMS');
  await openButton.click();
  await expect.element(page.getByText('Le transfert n’a pas abouti')).toBeInTheDocument();
  await home.arriveAt('Home');
  expect(home.redirect).not.toHaveBeenCalled();
  await mend();
  await openButton.click();
  await home.opened();
  expect(await home.rooms()).toEqual([ROOM.kitchen]);
});

test('a transfer that was cut off is taken up again unasked; one that fails twice need not be', async () => {
  // The move-in gets a hall beside its kitchen, and inserts are refused for the kitchen alone: the
  // transfer thus breaks off with the hall already written.
  const home = await openHome({ QN_VISIT_ROOMS: [{ ...KITCHEN, ID: 3, ID_ROOM: ROOM.hall }] });
  const mend = await home.refuse('INSERT', 'QN_VISIT_ROOMS', `NEW.ID_ROOM = ${ROOM.kitchen}`);
  const told = recordMessages();
  // Counts the messages told so far, since the second failure reads just like the first.
  const failures = () => told().filter((text) => text.startsWith('Le transfert n’a pas abouti ;')).length;
  for (const failed of [1, 2]) {
    await openButton.click();
    await expect.poll(failures).toBe(failed);
    await home.arriveAt('Home');
  }
  expect(await home.rooms()).toEqual([ROOM.hall]);
  await openButton.click();
  await expect.element(question).toHaveTextContent('n’a pas abouti la dernière fois');
  // The hall found there came from the transfer itself, so it is not announced as work to be
  // replaced.
  expect(question.element().textContent).not.toContain('sera remplacé');
  await mend();
  await question.getByRole('button', { name: 'Lancer le transfert' }).click();
  await home.opened();
  expect(await home.rooms()).toEqual([ROOM.hall, ROOM.kitchen]);
});

/** The browser keeps small texts apart from the rows. */
function fillState(): void {
  // Replaced on the prototype, so a put into any store of the browser's database throws until the
  // test ends.
  const put = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('', 'QuotaExceededError');
  });
  onTestFinished(() => put.mockRestore());
}

test.each([
  ['I', 'O', 'row'],
  ['O', 'I', 'row'],
  ['I', 'O', 'text'],
])(
  'where nothing of "%s" reaches "%s", since no %s fits on the device, the next try warns again of the work there',
  async (from, into, what) => {
    const home = await openHome({
      QN_VISITS_IF: [
        { ID: MOVE_IN, TYPE: from, ID_CONTRAT: 1 },
        { ID: MOVE_OUT, TYPE: into, ID_CONTRAT: 1 },
      ],
      QN_VISIT_ROOMS: [{ ...CELLAR, ID_GENERAL_STATE: STATE.bad }],
    });
    if (what === 'row') await home.refuse('INSERT', 'JOURNALSYNC');
    else fillState();
    await openButton.click();
    await question.getByRole('button', { name: 'Lancer le transfert' }).click();
    await expect.element(page.getByText('Le transfert n’a pas abouti')).toBeInTheDocument();
    await home.arriveAt('Home');
    await openButton.click();
    // No row arrived, so this must not pass for a transfer that was cut off and may be resumed
    // unasked: the bad state in the cellar is still there to lose.
    await expect.element(question).toHaveTextContent('sera remplacé');
  },
);

test('a visit whose transfer can’t even begin is opened without it at the next touch', async () => {
  const home = await openHome();
  const copies = await home.services.get('visit-copy-service');
  // Fails before a single row is written; the next touch then has to ask, which gives a way into
  // the visit without the transfer.
  const failing = vi.spyOn(copies, 'copyVisit').mockRejectedValue(new Error('unreadable'));
  onTestFinished(() => failing.mockRestore());
  await openButton.click();
  await expect.element(page.getByText('Le transfert n’a pas abouti')).toBeInTheDocument();
  await home.arriveAt('Home');
  await openButton.click();
  await question.getByRole('button', { name: 'Sans transfert' }).click();
  await home.opened();
  expect(await home.writes()).toEqual([]);
});

test('a screen that the browser’s arrows lead to in the middle of a transfer shows its outcome', async () => {
  await Promise.all([import('app/controller/MeetingDetailController'), import('app/view/MeetingDetailView')]);
  const home = await openHome();
  const [copies, graph] = await home.services.get(['visit-copy-service', 'visit/visit-info-service']);
  const copyVisit = copies.copyVisit.bind(copies);
  let opening: Promise<void> | undefined;
  const slow = vi.spyOn(copies, 'copyVisit').mockImplementation(async (from, into) => {
    home.redirect.mockRestore();
    opening = home.open('MeetingDetail', { idVisit: MOVE_OUT });
    // The screen may itself wait for the transfer to end; without the limit of 2000 ms the two
    // could wait for each other for good.
    await Promise.race([opening, new Promise((resolve) => setTimeout(resolve, 2000))]);
    await copyVisit(from, into);
  });
  onTestFinished(() => slow.mockRestore());
  await openButton.click();
  await expect.poll(() => slow.mock.settledResults[0]?.type).toBe('fulfilled');
  await opening;
  // Confirming the dialog lets the screen write from what it holds; the mark set by the transfer
  // has to outlast that, so TRANSFER_FINISHED is still 1 at the end.
  await page.getByRole('button', { name: 'Modifier les informations du locataire' }).click();
  await page.getByRole('button', { name: 'Ok', exact: true }).click();
  await expect.poll(() => document.querySelector('dialog[open]')).toBe(null);
  await graph.getVisitContent(await graph.retrieveVisit(MOVE_OUT));
  expect(await home.rows(`SELECT TRANSFER_FINISHED FROM QN_VISITS_IF WHERE ID = ${MOVE_OUT}`)).toEqual([
    { TRANSFER_FINISHED: 1 },
  ]);
});

test('a poor row leaves its card empty, and names are text', async () => {
  // Visit 3 is given no details and no home, and visit 4 a home that leads to 99. The move-in lies
  // on another day, so four visits make three cards.
  await openHome({
    QN_VISITS: [moveIn(), moveOut(), visit(3, 'C', '2020-06-30'), visit(4, 'E', '2020-06-30')],
    QN_VISITS_IF: [{ ID: 4, TYPE: 'H', LAST_NAME: '<b>Roux</b>' }],
    QN_VISIT_ESTATES: [{ ID: 4, ID_VISIT: 4, ID_PATRIMOINE: 99 }],
  });
  const cards = [...document.querySelectorAll<HTMLElement>('.MeetingDetailItem')].map(
    ({ innerText }) => innerText,
  );
  expect(cards).toEqual([
    expect.stringMatching(
      /SORTIE.*EN COURS.*LOGEMENT - 0231.*DIGICODE : 12A4.*4 rue des Tilleuls.*Inès Lenoir/s,
    ),
    expect.stringContaining('A REPLANIF.'),
    expect.stringMatching(/HUISSIER.*<b>Roux<\/b>/s),
  ]);
  expect(cards.join()).not.toMatch(/null|undefined/);
});

test('a phone that is turned still has the chosen day among those in sight', async () => {
  await page.viewport(390, 844);
  onTestFinished(() => page.viewport(1180, 820));
  // Twenty-eight earlier days, from ID 10 on 2020-05-01 to ID 37 on 2020-05-28, make a list long
  // enough to push the chosen day out of sight.
  const past = Array.from({ length: 28 }, (_, day) =>
    visit(day + 10, 'V', `2020-05-${String(day + 1).padStart(2, '0')}`),
  );
  await openHome({ QN_VISITS: [...past, moveIn(), moveOut()] });
  await page.viewport(844, 390);
  await expect.poll(() => document.querySelector('.smartphone.ORVANE-Landscape')).not.toBeNull();
  await page.getByRole('button', { name: 'Calendrier' }).click();
  await expect.element(page.getByRole('button', { name: /30\/06\/2020/ })).toBeInViewport();
});

test('visits that can’t be read are told once the device has been synchronised', async () => {
  const screens = await openScreens();
  const manager = await screens.services.get('sync-manager');
  const synchronised = vi.spyOn(manager, 'getLastSynchronizationDate').mockReturnValue(new Date());
  onTestFinished(() => synchronised.mockRestore());
  await screens.hide('QN_VISITS');
  await screens.open('Home');
  await expect
    .element(page.getByRole('alert').filter({ hasText: 'Erreur lors du chargement' }))
    .toBeVisible();
  await expect.element(page.getByText("Mise à jour aujourd'hui")).toBeVisible();
});

test('a synchronisation that ends beside the planner leaves no visit of before its import there', async () => {
  const home = await openHome();
  await page.getByRole('button', { name: /02\/03\/2020/ }).click();
  // Puts a 6 before each label, so 5001 becomes 65001 and a card that was read earlier can be told
  // apart.
  await replaceData(() => home.db.query(`UPDATE QN_VISITS SET LABEL = '6' || LABEL`));
  publish('sync-service/logout');
  await expect.element(page.getByText(`n°6500${MOVE_IN}`)).toBeInTheDocument();
  const success = vi.spyOn(await home.services.get('sync-manager'), 'getLastSuccessDate');
  onTestFinished(() => success.mockRestore());
  // One day in milliseconds, hence the word for yesterday below.
  success.mockReturnValue(new Date(Date.now() - 86_400_000));
  publish('sync-service/finished', 1);
  await expect.element(page.getByText('Mise à jour hier')).toBeVisible();
});

test('nothing is carried over beside an import, and half of one leads to the synchronisation', async () => {
  const home = await openHome();
  const manager = await home.services.get('sync-manager');
  const states = [vi.spyOn(manager, 'isStarted'), vi.spyOn(manager, 'isChangingRows')];
  const broken = vi.spyOn(manager, 'isErrorOnImportData');
  onTestFinished(() => [...states, broken].forEach((state) => state.mockRestore()));
  // Both answers are set, as during an import that is changing rows; the touch then leads to the
  // synchronisation and not to the visit.
  for (const state of states) state.mockReturnValue(true);
  const routes = () => home.redirect.mock.calls.map(([{ route }]) => route);
  await openButton.click();
  await expect.poll(routes).toEqual(['synchro']);
  expect(await home.writes()).toEqual([]);
  // The import is now broken, and the event alone, without a touch, has to lead there a second
  // time.
  broken.mockReturnValue(true);
  publish('sync-service/error', new Error());
  await expect.poll(routes).toEqual(['synchro', 'synchro']);
});

test('nor does a screen that reads before it shows get a visit half transferred', async () => {
  // The key belongs to the move-in, so its article can appear on the move-out's screen once the
  // transfer has brought it.
  const home = await openHome({
    QN_VISIT_KEYS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_IN, ID_KEY: 1, GIVEN_QUANTITY: 2 }],
  });
  const copies = await home.services.get('visit-copy-service');
  const copyVisit = copies.copyVisit.bind(copies);
  const slow = vi.spyOn(copies, 'copyVisit').mockImplementation(async (from, into) => {
    home.redirect.mockRestore();
    // Opened before the copying starts; the limit keeps the test going if the screen holds back
    // its reading until the transfer is over.
    await Promise.race([
      home.open('KeyDetail', { idVisit: MOVE_OUT }),
      new Promise((resolve) => setTimeout(resolve, 2000)),
    ]);
    await copyVisit(from, into);
  });
  onTestFinished(() => slow.mockRestore());
  await openButton.click();
  await expect.element(page.getByRole('article', { name: 'Porte palière' })).toBeVisible();
});

test('the way back asks before it signs out, and a second one closes the question; the way forward asks nothing', async () => {
  const screens = await openScreens();
  const signOut = page.getByRole('dialog', { name: 'Déconnexion' });
  await screens.open('HistorizedWorks', { idVisit: MOVE_OUT });
  await screens.open('Home', {}, false);
  history.back();
  await expect.element(signOut).toBeVisible();
  history.back();
  await expect.element(signOut).not.toBeInTheDocument();
  await screens.open('MeetingDetail', { idVisit: MOVE_OUT }, false);
  history.back();
  await screens.arriveAt('Home');
  // The entry ahead is still there, and leaving the home screen towards it asks nothing.
  history.forward();
  await screens.arriveAt('MeetingDetail');
});

test('signing out settles what the inspector has begun to write, and nothing of anyone else', async () => {
  await openHome();
  // The other name begins with the same digits: were CLAIRE 7, the two would start with 7 and 70.
  // Matching on the bare leading digits would take both.
  const [own, other] = [CLAIRE, CLAIRE * 10].map((inspector) => `${inspector} visitRoom ${CELLAR.ID}`);
  for (const name of [own, other]) keepDraft(String(name), { text: 'Humide', isOpen: false });
  (getRuntime().viewManager.getView() as HomeView).emit('disconnect');
  await expect.poll(async () => [...(await readDrafts()).keys()]).toEqual([other]);
});

/*
 * Checks what `visit-info-service` loads around visits, rooms, trades and tenancy records,
 * depending on the flags it is given. Each test starts from `open`, which builds a device from
 * `inspectedHome` and adds the rows that the case needs. `outline` turns a loaded home into one
 * line of references, so that a whole tree is compared as a string. Some tests hold the result
 * against other services that show the same visit; others change, hide or count what the database
 * answers, and there `clearCaches` decides whether labels are read anew.
 */
import { expect, test, vi } from 'vitest';
import { clearCaches } from 'orvane/base/caches';
import { required } from 'orvane/db/MissingRowError';
import { leaseOf, ownLeaseOf, tenantOf } from 'rental/tenancy';
import INFO from 'visit/base/const/INFO';
import {
  childrenOf,
  elementsFrom,
  worksFrom,
  type Inspected,
  type VisitElement,
} from 'visit/estate/elements';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { openVisits } from 'visit/testing/openVisits';
import {
  CLAIRE,
  COMPONENT,
  HOME,
  MOVE_IN,
  MOVE_OUT,
  ROOM,
  TRADE,
  type Tables,
} from 'visit/testing/smallAgency';

/**
 * Joins the flags bit by bit, as 1, 2 and 4 would give 7, so a flag added to `INFO` is covered
 * here without a change.
 */
const EVERYTHING = Object.values(INFO).reduce<number>((all, flag) => all | flag, 0);

async function open(more: Tables = {}) {
  const device = await openVisits(inspectedHome(MOVE_IN));
  await device.add(more);
  const [loader, visits] = await device.services.get(['visit-info-service', 'visit-store']);
  // Every call starts from a new visit that knows only its id, so whatever a test finds on it was
  // put there by this load and not by an earlier one.
  const load = (flags?: number) => loader.getVisitInfo(visits.create().set('id', MOVE_IN), flags);
  const loadHome = async (flags = EVERYTHING) => required((await load(flags)).get('visitEstate'), 'Logement');
  return { ...device, loader, load, loadHome };
}

/** The elements by their names, each with its observations and works, and what it holds in brackets. */
function outline(parent: VisitElement): string {
  // Goes down recursively: a kitchen with a work of its own and one trade below reads "kitchen +
  // kitchen order (joinery (door))".
  const lines = childrenOf(parent).map((child) => {
    const element: Inspected = child;
    const details = [...(element.get('visitComments') ?? []), ...(element.get('visitWorks') ?? [])];
    const names = [element, ...details].map((row) => row.toArray().reference);
    // For an element that holds nothing the inner outline is an empty string, which `&&` passes on
    // as it is, so no empty brackets appear.
    return `${names.join(' + ')}${outline(child) && ` (${outline(child)})`}`;
  });
  return lines.join(', ');
}

// One flag brings the levels above it too: with `ROOM_COMPONENT` alone, rooms and trades are there
// as well. Works and observations appear only with their own flag, each behind the element it
// belongs to, as "new door" behind "door".
test.each([
  ['the home alone', INFO.NONE, ''],
  ['rooms', INFO.ROOM, 'hall, kitchen'],
  ['trades', INFO.ROOM_BUILDING_TRADE, 'hall (hall basins), kitchen (joinery, plumbing)'],
  [
    'components, with works',
    INFO.ROOM_COMPONENT | INFO.WORK,
    'hall (hall basins (hall sink, hall door, hall tap)), ' +
      'kitchen + kitchen order (joinery (door + new door), plumbing (sink, tap + new tap, pipe))',
  ],
  [
    'components, with observations',
    INFO.ROOM_COMPONENT | INFO.COMMENT,
    'hall (hall basins (hall sink, hall door, hall tap)), ' +
      'kitchen + on kitchen + old on kitchen (joinery + on joinery (door), plumbing (sink, tap + on tap, pipe))',
  ],
])('down to %s', async (_, flags, expected) => {
  const { loadHome } = await open();
  expect(outline(await loadHome(INFO.VISIT_ESTATE | flags))).toBe(expected);
});

test('everything is linked to the catalogue, and no link leads up', async () => {
  const { loadHome } = await open({
    QN_ROOMS: [{ ID: ROOM.kitchen, LABEL: 'Cuisine', ORDER: 2, ID_PICTOGRAM: 7 }],
    QNR_FICHIERS: [{ ID: 1, REFTABLE: 'QN_PICTOGRAMS', REFID: 7, REFSUBID: 1, DONNEES: 'four' }],
  });
  // The positions used from here on follow the order that the outlines above show: hall before
  // kitchen, joinery before plumbing, and the tap second among the plumbing.
  const home = await loadHome();
  const [hall, kitchen] = home.get('visitRooms') ?? [];
  const tap = kitchen?.get('visitRoomBuildingTrades')?.get(1)?.get('visitRoomComponents')?.get(1);
  const photo = tap?.get('visitComments')?.get(0)?.get('photo');
  const water = home.get('visitMeters')?.get(0);
  // The entries are evaluated in order, so `isAssigned` is asked before `fetch` runs. It shows
  // that the load leaves the content of a photo out, and the next entry that the content can still
  // be had on demand.
  expect([
    [home.get('estate.programEstate.libelle'), home.get('estate.addressEstate.address.rue1')],
    [kitchen?.get('room.pictogram.donnees'), kitchen?.get('generalState.label')],
    [tap?.get('component.buildingTrade')?.main.get('label'), tap?.get('component.measurementUnit.code')],
    [tap?.get('prevGeneralState.label'), tap?.get('localization.label')],
    [tap?.get('visitWorks')?.get(0)?.get('totalAmount'), home.get('visitKeys')?.get(0)?.get('totalPrice')],
    [water?.get('meterType.meterTypeNature.code'), water?.get('meter.meterLocation.label')],
    [photo?.isAssigned('donnees'), await photo?.fetch('donnees')],
  ]).toEqual([
    ['Les Tilleuls', '4 rue des Tilleuls'],
    ['four', 'État d’usage'],
    ['Plomberie', 'U'],
    ['Bon état', 'Mur'],
    [55, 12.5],
    ['O', 'Cave'],
    [false, btoa('photo 102')],
  ]);
  const basins = hall?.get('visitRoomBuildingTrades')?.get(0);
  const moved = basins?.get('visitRoomComponents')?.get(1);
  // `??` reaches the second link only when the first is empty, so a value in either one fails the
  // test. So does a hall or component that was not found, since that gives undefined and not null.
  expect(basins?.get('visitRoomBuildingTradeChildren') ?? moved?.get('visitRoomBuildingTrade')).toBeNull();
});

test('the tenancy has its signatories, and the lease when it is asked for', async () => {
  const { load } = await open({
    QNR_IDENTITES: [{ ID: 23, NOM: 'Nom 23' }],
    QN_COMPOSITION: [{ ID_CONTRAT: 1, ID_LOCATAIRE: 23, STATUT: 'S' }],
  });
  const agreement = async (flags?: number) => (await load(flags)).get('visitIF.agreement');
  // Without flags the loader uses its own default, which includes the signatories but not the
  // lease.
  const usual = await agreement();
  expect([
    usual?.get('mainSignatory.tenant.nom'),
    usual?.get('mainSignatory.tenant.civility.abbreviation'),
    usual?.get('cosigners')?.map((cosigner) => cosigner.get('tenant.nom')),
    usual?.get('lease'),
  ]).toEqual(['Lenoir', 'Mme', ['Nom 23'], null]);
  // Flags that are given replace the default instead of adding to it: asking for the home alone
  // leaves the tenancy out.
  expect(await agreement(INFO.VISIT_ESTATE)).toBeNull();
  expect((await agreement(INFO.LEASE | INFO.VISIT_ESTATE))?.get('lease.id')).toBe(1);
});

/**
 * A lease row of contract 1. With id 2 it stands beside the lease of the fixture; with id 1 it
 * takes the place of that one.
 */
const lease = (ID: number, ID_LOGEMENT: number) => ({ QN_BAUX: [{ ID, ID_CONTRAT: 1, ID_LOGEMENT }] });
const GARAGE = HOME + 1;
/**
 * Moves the visit to a contract of its own, signed by the given people on the given arrival dates.
 * Object keys are strings, hence `Number(id)`, and whole-number keys are listed in ascending order
 * however the case writes them. Only 22 and 23 are given a name here.
 */
const signed = (arrivals: Record<number, string | null>): Tables => ({
  QN_VISITS_IF: [{ ID: MOVE_IN, ID_CONTRAT: 2, LAST_NAME: 'Morin' }],
  QN_CONTRATS: [{ ID: 2 }],
  QN_BAUX: [{ ID: 1, ID_CONTRAT: 2 }],
  QNR_IDENTITES: [22, 23].map((ID) => ({ ID, NOM: `Nom ${ID}` })),
  QN_COMPOSITION: Object.entries(arrivals).map(([id, DATE_ARRIVEE]) => ({
    ID_CONTRAT: 2,
    ID_LOCATAIRE: Number(id),
    STATUT: 'P',
    DATE_ARRIVEE,
  })),
});

// `idOwn` is the lease of the visited home itself, `idCounting` the one that `leaseOf` settles on.
// They differ in the last case alone: lease 1 is for the garage, so the home has none, but lease 1
// still counts. After a renewal the newer lease, 2, is taken for both.
test.each<[string, Tables, idOwn: number | undefined, idCounting: number]>([
  ['a garage let with the flat', lease(2, GARAGE), 1, 1],
  ['a lease that was renewed', lease(2, HOME), 2, 2],
  ['a home without a lease of its own', lease(1, GARAGE), undefined, 1],
])('screens and paper name the same lease: %s', async (_, more, idOwn, idCounting) => {
  const { load, services } = await open(more);
  const graph = await services.get('visit/visit-info-service');
  const copy = await load(INFO.LEASE | INFO.VISIT_ESTATE);
  for (const visit of [await graph.retrieveVisit(MOVE_IN), copy])
    expect([ownLeaseOf(visit)?.get('id'), leaseOf(visit)?.get('id')]).toEqual([idOwn, idCounting]);
  // The link on the agreement holds the home's own lease, so it is empty where only the garage has
  // one.
  expect(copy.get('visitIF.agreement.lease')?.get('id')).toBe(idOwn);
});

// The latest arrival wins, so 2024 beats 2019 and no date at all. Null, a date of zeros and an
// empty text all count as no date, and then the last person, 23, is named. Person 99 arrived later
// than 21 but has no identity row, so 21 is taken. With no signatory the name written on the visit
// itself remains.
test.each<[string, Tables, name: string | null]>([
  ['who arrived last, listed first', signed({ 21: '2024-01-01', 22: '2019-01-01', 23: null }), 'Lenoir'],
  ['of several without date', signed({ 21: null, 22: '0000-00-00', 23: '' }), 'Nom 23'],
  ['whom the device does not know', signed({ 21: '2020-03-02', 99: '2024-01-01' }), 'Lenoir'],
  ['of a contract that nobody has signed', signed({}), 'Morin'],
])('screens, head bars and paper name the same tenant: %s', async (_, more, name) => {
  const { load, services } = await open(more);
  const [graph, headers] = await services.get([
    'visit/visit-info-service',
    'visitInventoryOfFixtures-service',
  ]);
  const { visitIf } = await headers.getVisitHeaderById(MOVE_IN);
  // Three routes to one tenant: the header record, the graph and the loaded copy must agree for
  // every case.
  const visits = [await graph.retrieveVisit(MOVE_IN), await load(INFO.TENANT)];
  for (const record of [visitIf?.visitIF, ...visits.map((visit) => visit?.get('visitIF'))])
    expect(tenantOf(record).lastName).toBe(name);
});

test('a missing row leaves its link empty and its id standing', async () => {
  const { loadHome, db } = await open();
  for (const table of ['QN_GENERAL_STATES', 'QN_PRICE_SCHEDULE_LINES'])
    await db.query(`DELETE FROM ${table}`);
  const home = await loadHome();
  const kitchen = home.get('visitRooms')?.get(1);
  const order = kitchen?.get('visitWorks')?.get(0);
  // The ids 2 and 3 are columns of the room and of the work, so they outlast the rows they point
  // to.
  expect([kitchen?.get('generalState'), kitchen?.get('idGeneralState')]).toEqual([null, 2]);
  expect([order?.get('priceScheduleLine'), order?.get('idPriceScheduleLine')]).toEqual([null, 3]);
});

test.each([
  'QN_VISITS_IF',
  'QN_COMPOSITION',
  'QN_BAUX',
  'QN_PATRIMOINES',
  'QN_VISIT_KEYS',
  'QN_METER_TYPES',
  'QN_VISIT_ROOM_BUILDING_TRADES',
  'QN_COMPONENTS',
  'QN_VISIT_COMMENTS',
  'QNR_FICHIERS',
  'QN_VAT',
])('a load fails while %s can’t be read, and is whole afterwards', async (table) => {
  const { loadHome, hide } = await open();
  const whole = outline(await loadHome());
  // Without this, tables whose rows are kept from the first load would not be queried again, and
  // hiding them would go unnoticed.
  clearCaches();
  const show = await hide(table);
  await expect(loadHome()).rejects.toThrow();
  await show();
  // The caches are deliberately not emptied here: a failed load must leave nothing behind that
  // would spoil the next one.
  expect(outline(await loadHome())).toBe(whole);
});

test('labels are kept until the caches are emptied, prices never', async () => {
  const { loadHome, db } = await open();
  const read = async () => {
    const kitchen = (await loadHome()).get('visitRooms')?.get(1);
    const price = kitchen?.get('visitWorks')?.get(0)?.get('priceScheduleLine.unitPrice');
    return [kitchen?.get('room.label'), Math.round(Number(price))];
  };
  // Fills the caches with the old label; otherwise the first comparison below would already read
  // the new one.
  await read();
  await db.query(`UPDATE QN_ROOMS SET LABEL = 'Office'`);
  await db.query('UPDATE QN_VAT SET RATE = 10');
  // Label and price come from the same load, yet only the price follows its table: the room is
  // still "Cuisine" while the new rate already counts.
  expect(await read()).toEqual(['Cuisine', 165]);
  clearCaches();
  expect(await read()).toEqual(['Office', 165]);
});

test('a home takes as many questions whatever its size', async () => {
  const { loadHome, add, db } = await open();
  const query = vi.spyOn(db, 'query');
  // Both measurements start with empty caches and a counter at zero, so neither gains from labels
  // read earlier, and the inserts between them are not counted.
  const measure = async () => {
    clearCaches();
    query.mockClear();
    return { elements: elementsFrom(await loadHome()).length, questions: query.mock.calls.length };
  };
  const small = await measure();
  const ids = Array.from({ length: 40 }, (_, rank) => 500 + rank);
  // Each of the 40 ids gives a room, a trade in it and a component, hence 3 × 40 = 120 more
  // elements. Observations and works are details of an element and do not raise that number, but
  // they too must not cost a question each.
  await add({
    QN_VISIT_ROOMS: ids.map((ID) => ({ ID, ID_VISIT_ESTATE: MOVE_IN, ID_ROOM: ROOM.cellar })),
    QN_VISIT_ROOM_BUILDING_TRADES: ids.map((ID) => ({ ID_VISIT_ROOM: ID, ID_BUILDING_TRADE: TRADE.joinery })),
    QN_VISIT_ROOM_COMPONENTS: ids.map((ID) => ({ ID, ID_VISIT_ROOM: ID, ID_COMPONENT: COMPONENT.window })),
    QN_VISIT_COMMENTS: ids.map((ID) => ({ ID_VISIT_ROOM_COMPONENT: ID })),
    QN_VISIT_WORKS: ids.map((ID) => ({ ID_VISIT_ROOM: ID, ID_PRICE_SCHEDULE_LINE: 1 })),
  });
  expect(await measure()).toEqual({ elements: small.elements + 120, questions: small.questions });
  query.mockRestore();
});

test('an element is loaded on its own, and again with fewer flags loses what they leave out', async () => {
  const { loader, services } = await open();
  const [rooms, trades] = await services.get(['visitRoom-store', 'visitRoomBuildingTrade-store']);
  const kitchen = await loader.getVisitRoomInfo(required(await rooms.get({ reference: 'kitchen' }), 'Pièce'));
  expect(outline(kitchen)).toBe('joinery (door), plumbing (sink, tap, pipe)');
  // The same kitchen object is loaded a second time. With no flags its trades must go, not linger
  // from the load before.
  expect(outline(await loader.getVisitRoomInfo(kitchen, INFO.NONE))).toBe('');

  // Started from a trade, the load goes down to its components and their works, and the label of
  // the main trade is still found through `main`.
  const taps = required(await trades.get({ reference: 'taps' }), 'Corps d’état');
  await loader.getVisitRoomBuildingTradeInfo(taps, INFO.ROOM_COMPONENT | INFO.WORK);
  expect([outline(taps), taps.get('buildingTrade')?.main.get('label')]).toEqual([
    'tap + new tap',
    'Plomberie',
  ]);
  // No catalogue row has the id 99; the trade then gets a label made from the number, so a screen
  // has something to show.
  await loader.getVisitRoomBuildingTradeInfo(taps.set('idBuildingTrade', 99));
  expect([taps.get('buildingTrade.label'), taps.get('idBuildingTrade')]).toEqual(['Corps d’état n° 99', 99]);
});

test.each(['E', 'V'])(
  'in a visit at "%s", a tap that was charged 55 and costs 60 today shows what is stored',
  async (status) => {
    const { loader, services } = await open();
    // The status is set on the visit handed to the loader, not in the table, and is all that
    // differs between the two runs. The amount must be 55 in both, not worked out again from
    // today's price.
    const visit = (await services.get('visit-store')).create().fromArray({ id: MOVE_IN, status });
    const home = required((await loader.getVisitInfo(visit, EVERYTHING)).get('visitEstate'), 'Logement');
    expect(
      worksFrom(home)
        .find((work) => work.get('reference') === 'new tap')
        ?.get('totalAmount'),
    ).toBe(55);
  },
);

test('the catalogue is offered with pictograms and, under a trade, the company’s components', async () => {
  // The defaults of the component rows are spread before each row's own values, so the shutter
  // keeps company 99 while the pipe falls to company 1.
  const { loader, services } = await open({
    QNR_FICHIERS: [{ ID: 1, REFTABLE: 'QN_PICTOGRAMS', REFID: 7, REFSUBID: 1, DONNEES: 'tuyau' }],
    QN_BUILDING_TRADES: [{ ID: TRADE.plumbing, LABEL: 'Plomberie', CODE: 'PLO', ID_PICTOGRAM: 7 }],
    QN_COMPONENTS: [
      { ID: 20, LABEL: 'Volet', CODE: 'VOL', ID_BUILDING_TRADE: TRADE.joinery, ID_SOCIETE: 99, ACTIVE: 1 },
      // Once in a room is enough.
      { ID: COMPONENT.pipe, LABEL: 'Tuyau', CODE: 'TUY', ID_BUILDING_TRADE: TRADE.plumbing, SEPARABLE: 0 },
    ].map((component) => ({ ID_SOCIETE: 1, ACTIVE: 1, IF_TYPE: 1, ID_MEASUREMENT_UNIT: 1, ...component })),
  });
  const [homes, rooms] = await services.get(['visitEstate-store', 'visitRoom-store']);
  const home = required(await homes.get({ id: MOVE_IN }), 'Logement');
  const [kitchen, hall] = [await rooms.get({ id: 101 }), await rooms.get({ id: 102 })].map((room) =>
    required(room, 'Pièce'),
  );
  // `required` has already thrown for an absent row; this check only tells the compiler that both
  // places of the array are filled.
  if (!kitchen || !hall) throw new Error('No rooms');
  const components = async (keywords?: string, room = hall) =>
    (await loader.listAvailableComponentInfo(room, 1, keywords)).map((trade) => [
      trade.get('label'),
      trade.get('components')?.map((each) => [each.get('label'), each.get('pictogram')?.get('donnees')]),
    ]);
  // Hall and kitchen are in the home already, which leaves the cellar. For the same reason "cuis"
  // finds nothing, although it fits the kitchen's label.
  expect((await loader.listAvailableRoomInfo(home)).map((room) => room.get('label'))).toEqual(['Cave']);
  expect(await loader.listAvailableRoomInfo(home, 'cuis')).toEqual([]);
  const [joinery, plumbing] = await loader.listAvailableBuildingTradeInfo(hall);
  expect([joinery?.get('pictogram'), plumbing?.get('pictogram')?.get('donnees')]).toEqual([null, 'tuyau']);
  // "u" finds the pipe, which has no pictogram of its own and shows its trade's. "volet" finds a
  // shutter of another company, so its trade comes with an empty list. In the kitchen the
  // inseparable pipe is already present, and nothing is offered.
  expect([await components('u'), await components('volet'), await components('tuyau', kitchen)]).toEqual([
    [['Plomberie', [['Tuyau', 'tuyau']]]],
    [['Menuiserie', []]],
    [],
  ]);
});

test('the visits around one are found, a record’s papers and a room’s measures', async () => {
  const { loader, services } = await open({
    QN_VISIT_FICHIERS: [{ ID: 5, ID_VISIT_IF: MOVE_IN, TYPE: 'CS' }],
    QN_VISIT_ROOM_METERS: [
      { ID: 101, ID_VISIT_ROOM: 101, QUANTITY: 22, ID_MEASUREMENT_UNIT: 1, ID_LOCALIZATION: 99 },
    ],
  });
  const records = await services.get('visitIF-store');
  const [moveIn, moveOut] = await loader.listCoworkerVisits(CLAIRE);
  if (!moveIn || !moveOut) throw new Error('No visits');
  // The move-out leads back to the move-in, but that neighbour comes without its own tenancy
  // record. At either end of the chain the answer is null, and for an unknown coworker an empty
  // list.
  expect([
    moveIn.get('previousVisit'),
    moveOut.get('previousVisit')?.get('id'),
    moveOut.get('previousVisit')?.get('visitIF'),
    moveOut.get('visitIF.agreement.mainSignatory.tenant')?.get('nom'),
    await loader.getPreviousVisitInfo(moveIn),
    (await loader.getNextVisitInfo(moveIn))?.get('visitEstate.id'),
    await loader.getNextVisitInfo(moveOut),
    await loader.listCoworkerVisits(999),
  ]).toEqual([null, MOVE_IN, null, 'Lenoir', null, MOVE_OUT, null, []]);

  const record = await loader.getVisitIFInfo(required(await records.get({ id: MOVE_IN }), 'État des lieux'));
  expect([record.get('agreement.cosigners'), record.get('visitFichiers')?.length]).toEqual([[], 1]);
  // Localization 99 has no row, so the link is null while the id stays, as with the other links.
  const [wall] = await loader.listVisitRoomMeter(101);
  expect([wall?.get('measurementUnit.code'), wall?.get('localization'), wall?.get('idLocalization')]).toEqual(
    ['U', null, 99],
  );
});

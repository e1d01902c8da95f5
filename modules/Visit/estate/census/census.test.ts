/*
 * Checks the census tree and the services that work on it, from a whole exchange with an office
 * down to single comparators. The first test starts an office, fills houses on a device and
 * compares both databases after a sync. Those that follow open a small agency with the rows of
 * `CENSUS`, mostly through `openCensus`, and look at the graph as well as at the writes it causes.
 * The last two need no database and build their entities by hand.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import { replaceData } from 'orvane/db/generation';
import { required } from 'orvane/db/MissingRowError';
import StaleEntityError from 'orvane/db/StaleEntityError';
import Address from 'estate/model/entity/Address';
import BuildingTrade from 'estate/model/entity/BuildingTrade';
import Estate from 'estate/model/entity/Estate';
import { openDevice } from 'synchro/testing/openDevice';
import VisitEstate from 'visit/estate/entity/VisitEstate';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import CountCommonAreaHelper from 'visit/estate/helper/CountCommonAreaHelper';
import CountHouseElementsHelper from 'visit/estate/helper/CountHouseElementsHelper';
import CountHousesHelper from 'visit/estate/helper/CountHousesHelper';
import HouseAreaHelper from 'visit/estate/helper/HouseAreaHelper';
import VisitElementLocalizationHelper from 'visit/estate/helper/VisitElementLocalizationHelper';
import { below, byTrade } from 'visit/estate/sort/censusOrders';
import visitEstateSort from 'visit/estate/sort/visitEstateSort';
import VisitElementStructure from 'visit/estate/struct/VisitElementStructure';
import { openServices } from 'visit/testing/openServices';
import { openVisits } from 'visit/testing/openVisits';
import { CLAIRE, COMPONENT, HOME, PROGRAM, ROOM, TRADE } from 'visit/testing/smallAgency';
import { nodesFrom } from './walk';

/**
 * Fixes the order of the figures that `countsOf` returns: [3, 3, 33, 0] reads as three rooms,
 * three equipments, 33 components and no meters.
 */
const KINDS = ['rooms', 'equipments', 'components', 'meters'] as const;
const countsOf = (house: VisitEstate) =>
  KINDS.map((kind) => new CountHouseElementsHelper().process(kind, house));
/** What this device has added. */
const FILLED = ['EQUIPMENTS', 'ROOMS', 'ROOM_BUILDING_TRADES', 'ROOM_COMPONENTS'].map(
  (table) =>
    `SELECT '${table}' KIND, COUNT(*) N, MAX(REFERENCE) LAST FROM QN_VISIT_${table} WHERE REFERENCE LIKE 'EDL|%'`,
);

// The steps build on each other: the counts show that the demonstration data is as expected, the
// houses are then filled twice, and the sync comes last so that the office can be compared with
// what the device holds.
test('empty houses of a census are filled from a model and from another house, and reach the office', async () => {
  const office = await commands.startOffice({ isDemonstration: true });
  // Registered right after the start, so that the office is stopped even if a later expectation
  // fails.
  onTestFinished(() => commands.stopOffice(office));
  const { db, session, sync, rows } = await openDevice(office, 'solene');
  // Set before anything is loaded, since the last line expects that no step has logged an error.
  const complaints = vi.spyOn(console, 'error');
  const [inventory, models] = await (
    await openServices(db)
  ).get(['visit/estate/InventoryService', 'visit/estate/HousingModelService']);

  const listed = await inventory.listVisitEstateHouses(String(session.get('id')));
  const census = required(
    listed.find((visit) => visit.get('label') === '5010'),
    'Recensement',
  );
  expect(new CountHousesHelper().process(census)).toEqual({ nbHouses: 6, nbHousesFinished: 2 });
  expect(new CountCommonAreaHelper().process(census.get('visitEstates') ?? [])).toEqual({
    nbCommonAreas: 11,
    nbCommonAreasFinished: 6,
  });
  // The helper counts the nodes it is given. The census itself is not one of them, so it yields 0
  // where its `visitEstates` gave 11.
  expect(new CountCommonAreaHelper().process([census]).nbCommonAreas).toBe(0);
  const nodes = nodesFrom(census);
  // The tree sorts each level by itself, while `visitEstateSort` compares any two nodes of a flat
  // list. Both must lead to the same sequence; `toSorted` works on a copy, so `nodes` keeps the
  // order of the walk.
  expect(nodes.toSorted(visitEstateSort)).toEqual(nodes);
  const houses = nodes.filter((node) => node.get('estate.type') === 'L');
  expect(houses.every((house) => house.get('estate.lease')?.get('composition.tenant'))).toBe(true);

  // Takes the first house as the one to copy from, skips two and keeps the rest as empty ones. The
  // cast tells the compiler that at least five exist, so that `empty[0]` and `empty[1]` count as
  // defined.
  const [surveyed, , , ...empty] = houses as [
    VisitEstate,
    VisitEstate,
    VisitEstate,
    VisitEstate,
    VisitEstate,
  ];
  const [studio] = await inventory.list('housingModel');
  // Both houses are filled at the same time, one from a model and one from a house, so that their
  // saves compete for the tree. It is a function because it has to run a second time.
  const apply = () =>
    Promise.all([
      models.applyModel(empty[0], required(studio, 'Modèle')),
      models.applyModel(empty[1], surveyed),
    ]);
  // Makes sure that the counts further down come from `apply` alone.
  expect(empty.slice(0, 2).map(countsOf)).toEqual([
    [0, 0, 0, 0],
    [0, 0, 0, 0],
  ]);
  await apply();
  expect(countsOf(empty[0])).toEqual([3, 3, 33, 0]);
  // The copy has as many rooms, equipments and components as its source, but no meters, whatever
  // the source has.
  expect(countsOf(empty[1])).toEqual([...countsOf(surveyed).slice(0, 3), 0]);
  const filled = await rows(FILLED.join(' UNION '));
  // Filling again must add nothing. The number of rows and the highest reference per table would
  // show any row inserted by the second run.
  await apply();
  expect(await rows(FILLED.join(' UNION '))).toEqual(filled);

  await sync.start();
  // Selecting the reason instead of a count makes a failure tell why the office has not accepted
  // an entry.
  expect(
    await commands.queryOffice(office, `SELECT REASON FROM OFFICE_JOURNAL WHERE STATE <> 'done'`),
  ).toEqual([]);
  expect(await commands.queryOffice(office, FILLED.join(' UNION '))).toEqual(filled);
  expect(complaints).not.toHaveBeenCalled();
});

/** Claire's census of the one home, from the programme down. */
const CENSUS = {
  QN_VISITS: [{ ID: 9, TYPE: 'IE', STATUS: 'E', ID_COWORKER: CLAIRE }],
  QN_VISITS_IE: [{ ID: 9, NUMBER: 3 }],
  QN_VISIT_ESTATES: [PROGRAM, 4, 5, 6, 7, HOME].map((node) => ({
    ID: 90 + node,
    ID_VISIT: 9,
    ID_PATRIMOINE: node,
  })),
  QN_VISIT_ROOMS: [
    { ID: 1, ID_VISIT_ESTATE: 90 + HOME, ID_ROOM: ROOM.kitchen, FLOOR_AREA: 10.5, FINISHED: 1 },
    { ID: 2, ID_VISIT_ESTATE: 90 + HOME, ID_ROOM: ROOM.hall, FLOOR_AREA: 0.2 },
  ],
  QN_VISIT_ROOM_BUILDING_TRADES: [{ ID: 1, ID_VISIT_ROOM: 1, ID_BUILDING_TRADE: TRADE.joinery }],
};

/**
 * Tables in `more` replace those of `CENSUS` as a whole; their rows are not merged. A census node
 * has the id of its estate plus 90, hence `90 + HOME` for the house, and `required` ends the test
 * at once if that house is not found.
 */
async function openCensus(more = {}) {
  const visits = await openVisits({ ...CENSUS, ...more });
  const [inventory, models, tree] = await visits.services.get([
    'visit/estate/InventoryService',
    'visit/estate/HousingModelService',
    'app/inventory-tree',
  ]);
  const house = required(await inventory.getVisitEstateHouseInfos(CLAIRE, 90 + HOME), 'Logement');
  return { ...visits, inventory, models, tree, house };
}

// Both files would fit the `photo` of the house: file 1 belongs to the census node, file 2 to the
// estate through its file row 5.
test('a place has its own photo before that of the estate, and its content when it is asked for', async () => {
  const photo = { TYPE: 'image/jpeg', DONNEES: 'eA==' };
  const { house } = await openCensus({
    QN_PATRIMOINES_FICHIERS: [{ ID: 5, ID_PATRIMOINE: HOME }],
    QNR_FICHIERS: [
      { ID: 1, REFTABLE: 'QN_VISIT_ESTATES', REFID: 90 + HOME, ...photo },
      { ID: 2, REFTABLE: 'QN_PATRIMOINES_FICHIERS', REFID: 5, ...photo },
    ],
  });
  const own = required(house.get('photo'), 'Photo');
  // The entries are evaluated from left to right, so `isAssigned` is asked before `fetch` loads
  // the content. The other way round it could no longer show that the listing left the content
  // out.
  expect([own.get('id'), own.isAssigned('donnees'), await own.fetch('donnees')]).toEqual([1, false, 'eA==']);
});

test('a house shows its main tenant, whoever else of the household was read later', async () => {
  // The one expected, 21, stands between a former main tenant and someone of another status.
  // Neither the first nor the last person read is right, so a cache that simply kept one of those
  // would fail.
  const people = [
    { ID_LOCATAIRE: 22, STATUT: 'P', DATE_DEPART: '2023-01-31' },
    { ID_LOCATAIRE: 21, STATUT: 'P', DATE_DEPART: '0000-00-00' },
    { ID_LOCATAIRE: 23, STATUT: 'S', DATE_DEPART: '0000-00-00' },
  ];
  // The second lease ended the day before the first began and has no people in its agreement. Were
  // it linked to the house, no tenant would be found.
  const { house } = await openCensus({
    QNR_IDENTITES: [21, 22, 23].map((ID) => ({ ID, NOM: `n° ${ID}` })),
    QN_BAUX: [
      { ID: 1, ID_CONTRAT: 1, ID_LOGEMENT: HOME, DATE_DEBUT: '2020-03-02', DATE_FIN: '0000-00-00' },
      { ID: 2, ID_CONTRAT: 2, ID_LOGEMENT: HOME, DATE_DEBUT: '2016-03-02', DATE_FIN: '2020-03-01' },
    ],
    QN_COMPOSITION: people.map((person) => ({ ID_CONTRAT: 1, DATE_ARRIVEE: '2020-03-02', ...person })),
  });
  expect(house.get('estate.lease')?.get('composition.tenant')?.get('nom')).toBe('n° 21');
});

test('what is added to a room stands in its place at once, and brings its trade only once', async () => {
  const { inventory, tree, house, writes } = await openCensus();
  // The hall comes first although its row has the higher id: the order is that of the rooms in the
  // catalogue, not that of the rows.
  const [hall, kitchen] = house.get('visitRooms') ?? [];
  expect([hall?.get('room.label'), kitchen?.get('room.label')]).toEqual(['Entrée', 'Cuisine']);
  expect(new HouseAreaHelper().process(house)).toBe(10.7);
  // The three saves start without waiting for each other. The two taps need the same trade, which
  // the room doesn't have yet, so both would create it if the tree didn't take them in turn.
  const added = [COMPONENT.window, COMPONENT.tap, COMPONENT.tap].map(async (idComponent) =>
    inventory.saveVisitRoomComponent(
      await tree.createElement('visitRoomComponent', { idVisitRoom: 1, idComponent }),
    ),
  );
  await Promise.all(added);
  // The window brings no trade, since the kitchen has joinery from `CENSUS`. The first tap has its
  // trade inserted before itself, because it refers to it, and the second tap finds that trade.
  expect(await writes()).toEqual([
    'INSERT QN_VISIT_ROOM_COMPONENTS',
    'INSERT QN_VISIT_ROOM_BUILDING_TRADES',
    'INSERT QN_VISIT_ROOM_COMPONENTS',
    'INSERT QN_VISIT_ROOM_COMPONENTS',
  ]);
  const joinery = required(kitchen?.get('visitRoomBuildingTrades')?.get(0), 'Menuiserie');
  const window = await tree.createElement('visitRoomComponent', {
    idVisitRoom: 1,
    idComponent: COMPONENT.window,
  });
  // The deletion is called first and so is first in the queue. The window then finds no joinery in
  // the room and gets a new one.
  await Promise.all([
    tree.deleteElement('visitRoomBuildingTrade', joinery),
    inventory.saveVisitRoomComponent(window),
  ]);
  const trades = [...(kitchen?.get('visitRoomBuildingTrades') ?? [])];
  // The new joinery holds one component, the window just saved; the earlier window hung on the
  // trade that was deleted.
  expect(
    trades.map((trade) => [trade.get('buildingTrade.label'), trade.get('visitRoomComponents')?.length]),
  ).toEqual([
    ['Menuiserie', 1],
    ['Robinetterie', 2],
  ]);
  const tap = required(trades[1]?.get('visitRoomComponents')?.get(0), 'Robinet');
  // Anchored at the end alone, so what stands above the floor is left open. The separators are
  // expected as `&gt;`, since the result is HTML.
  expect(String(new VisitElementLocalizationHelper().process(tap))).toMatch(
    /&gt; Etg. 3<sup>e<\/sup> &gt; Lot. 0231 &gt; Pie. KITCHEN &gt; Cmp. TAP$/,
  );
  const { floor, module, room, commonArea } = new VisitElementStructure(tap);
  // `commonArea` is empty because the tap is in a house: a place is reached through one or the
  // other.
  expect([floor, module, room, commonArea].map(String)).toEqual([
    '3<sup>e</sup>',
    '0231',
    '<span class="ov-code">KITCHEN</span> Cuisine',
    '',
  ]);
  // The kitchen is stored as finished in `CENSUS`. Saving it after components were added sets that
  // back to 0.
  await inventory.saveVisitRoom(required(kitchen, 'Cuisine'));
  expect(kitchen?.get('finished')).toBe(0);
});

test('a model fills what a house lacks; a line without component is left out with a warning', async () => {
  const warnings = vi.spyOn(console, 'warn').mockImplementation(() => {});
  // Component 404 is missing from the catalogue and comes first, so the door after it shows that
  // the remaining lines are still applied.
  const { inventory, models, house, refuse } = await openCensus({
    QN_HOUSING_MODELS: [{ ID: 1, LABEL: 'T3' }],
    QN_HOUSING_MODEL_ROOMS: [{ ID: 1, ID_HOUSING_MODEL: 1, ID_ROOM: ROOM.kitchen, FLOOR_AREA: 99 }],
    QN_ROOM_MODEL_COMPONENTS: [404, COMPONENT.door].map((ID_COMPONENT, ID) => ({
      ID: ID + 1,
      ID_COMPONENT,
      ID_HOUSING_MODEL_ROOM: 1,
      QUANTITY: 2,
    })),
  });
  const [model] = await inventory.list('housingModel');
  // Makes inserts of components fail until `mend` is called, which gives one failed and one
  // successful run on the same house.
  const mend = await refuse('INSERT', 'QN_VISIT_ROOM_COMPONENTS');
  const drawn = vi.fn(() => countsOf(house));
  house.on('update', drawn);
  await expect(models.applyModel(house, required(model, 'Modèle'))).rejects.toThrow();
  await mend();
  await models.applyModel(house, required(model, 'Modèle'));
  // The house announces an update after the failed run too, with its two rooms and no component.
  // The second run adds one door. The model's kitchen is not added as a third room, because the
  // house has one already.
  expect(drawn.mock.results.map(({ value }) => value as number[])).toEqual([
    [2, 0, 0, 0],
    [2, 0, 1, 0],
  ]);
  // Still 10.5 + 0.2: the model's 99 doesn't overwrite the area measured in the existing kitchen.
  expect(new HouseAreaHelper().process(house)).toBe(10.7);
  expect(warnings).toHaveBeenCalledWith(expect.stringContaining('component 404'));
});

test('a house keeps what it has, also what was not listed, and one from before an import gets nothing', async () => {
  // Opened without `openCensus`, which would load the content of the house. Here its rooms are
  // stored but not yet listed when the model is applied.
  const { services, writes } = await openVisits({
    ...CENSUS,
    QN_HOUSING_MODELS: [{ ID: 1, LABEL: 'T3' }],
    QN_HOUSING_MODEL_ROOMS: [{ ID: 1, ID_HOUSING_MODEL: 1, ID_ROOM: ROOM.kitchen }],
    QN_ROOM_MODEL_COMPONENTS: [{ ID: 1, ID_COMPONENT: COMPONENT.door, ID_HOUSING_MODEL_ROOM: 1 }],
  });
  const [inventory, models] = await services.get([
    'visit/estate/InventoryService',
    'visit/estate/HousingModelService',
  ]);
  // A node comes before what stands below it, and this census is a single line down to the home,
  // which is therefore last.
  const house = required(nodesFrom(await inventory.listVisitInfos(CLAIRE)).at(-1), 'Logement');
  const model = required((await inventory.list('housingModel'))[0], 'Modèle');
  await models.applyModel(house, model);
  // A single insert means that the stored kitchen and its joinery were found, though nobody had
  // listed them before.
  expect(await writes()).toEqual(['INSERT QN_VISIT_ROOM_COMPONENTS']);
  // The import changes no row, yet makes everything read before it outdated.
  await replaceData(async () => {});
  // Without its rooms the house seems to lack all that the model offers, so there would be
  // something to write if the outdated entity were accepted.
  house.get('visitRooms')?.splice(0);
  await expect(models.applyModel(house, model)).rejects.toThrow(StaleEntityError);
  // `writes` reports what was written since it was last asked, so the insert from before is not in
  // it.
  expect(await writes()).toEqual([]);
});

test('what the catalogue does not know leaves the others in their order', () => {
  // The trade without a catalogue entry is put in the middle, where a comparator that treats it as
  // equal to both neighbours could leave the others unsorted.
  const trades = ['Plomberie', null, 'Menuiserie'].map((label) =>
    new VisitRoomBuildingTrade().set('buildingTrade', label ? new BuildingTrade().set('label', label) : null),
  );
  expect(trades.toSorted(byTrade).map((trade) => trade.get('buildingTrade.label'))).toEqual([
    null,
    'Menuiserie',
    'Plomberie',
  ]);
  // Compared as plain text, '12 rue Haute' would come before '4 rue Haute'. The expected order
  // takes the leading number as a number.
  const doors = ['12 rue Haute', null, '4 rue Haute'].map((rue1) =>
    new VisitEstate().set(
      'estate',
      new Estate().set('address', rue1 ? new Address().set('rue1', rue1) : null),
    ),
  );
  expect(
    doors.toSorted(below(new Estate().set('type', 'B'))).map((door) => door.get('estate.address.rue1')),
  ).toEqual([null, '4 rue Haute', '12 rue Haute']);
});

// Each source knows just a part of the way. The house's estate has no parent, so the floor can
// come from the census alone; the census ends at the floor, so the building comes from
// `parentEstate` of the floor's estate. A node without an estate gives an empty text.
test('the way to an element is that of the census, then that of the estate', () => {
  const estate = (type: string, code: string) => new Estate().fromArray({ type, code });
  const above = new VisitEstate().set('estate', estate('E', '2').set('parentEstate', estate('B', 'A')));
  const house = new VisitEstate().fromArray({ estate: estate('L', 'A201'), visitEstateParent: above });
  const wayTo = (node: VisitEstate) => String(new VisitElementLocalizationHelper().process(node, '/'));
  expect(wayTo(house)).toBe('Ens. A / Etg. 2<sup>e</sup> / Lot. A201');
  expect(wayTo(new VisitEstate())).toBe('');
});

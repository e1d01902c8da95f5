/*
 * Checks what a visit's content looks like once loaded, and when it is read again, priced anew or
 * written. The tests start from the rows of `RECORDED`, a move-out with two rooms, and many
 * compare `outline`, which writes the tree of rooms, trades and components as nested ids. Others
 * look at what a load asks of the database or stores there, since loading an open visit may itself
 * write prices and trades.
 */
import { expect, test } from 'vitest';
import { worksFrom } from 'visit/estate/elements';
import { homeOf, idsOf, openGraph, outline } from 'visit/testing/openGraph';
import {
  CLAIRE,
  COMPONENT,
  LINE,
  MOVE_OUT,
  ROOM,
  SCHEDULE,
  STATE,
  TRADE,
  type Tables,
} from 'visit/testing/smallAgency';

const [KITCHEN, HALL] = [1, 2];

/**
 * The kitchen has both plumbing and its sub-trade taps; the hall has two sub-trades, basins and
 * taps, without their main trade. Row 104 names a component 99 that the catalogue lacks, and has
 * to be shown all the same.
 */
const RECORDED = {
  QN_VISIT_ROOMS: [
    { ID: KITCHEN, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.kitchen, ID_GENERAL_STATE: STATE.worn },
    { ID: HALL, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.hall },
  ],
  QN_VISIT_ROOM_BUILDING_TRADES: [
    [10, KITCHEN, TRADE.taps],
    [11, KITCHEN, TRADE.plumbing],
    [12, KITCHEN, TRADE.joinery],
    [20, HALL, TRADE.basins],
    [21, HALL, TRADE.taps],
  ].map(([ID, ID_VISIT_ROOM, ID_BUILDING_TRADE]) => ({ ID, ID_VISIT_ROOM, ID_BUILDING_TRADE })),
  QN_VISIT_ROOM_COMPONENTS: [
    [100, KITCHEN, COMPONENT.tap],
    [101, KITCHEN, COMPONENT.sink],
    [102, KITCHEN, COMPONENT.window],
    [103, KITCHEN, COMPONENT.door],
    [104, KITCHEN, 99],
    [200, HALL, COMPONENT.tap],
  ].map(([ID, ID_VISIT_ROOM, ID_COMPONENT]) => ({ ID, ID_VISIT_ROOM, ID_COMPONENT })),
  QN_VISIT_ROOM_METERS: [{ ID: 1, ID_VISIT_ROOM: HALL, ID_LOCALIZATION: 1, ID_MEASUREMENT_UNIT: 1 }],
  QN_VISIT_COMMENTS: [
    { ID: 1, ID_VISIT_ESTATE: MOVE_OUT },
    { ID: 2, ID_VISIT_ROOM_COMPONENT: 100 },
    { ID: 3, ID_VISIT_ROOM_COMPONENT: 100 },
    { ID: 4, ID_VISIT_ROOM_BUILDING_TRADE: 11 },
    { ID: 5, ID_VISIT_ROOM_BUILDING_TRADE: 20 },
    { ID: 6, ID_VISIT_ROOM_BUILDING_TRADE: 21 },
  ],
  QNR_FICHIERS: [{ ID: 1, REFTABLE: 'QN_VISIT_COMMENTS', REFID: 2, DONNEES: 'AAAA' }],
} satisfies Tables;

/**
 * Reads as room(trade(components)). Hall 2 shows basins (20), which stands in for the missing
 * plumbing and takes the tap; taps (21) is folded into it. Kitchen 1 shows joinery (12) and
 * plumbing (11), with taps (10) folded away. Within a trade the higher ids come first.
 */
const OUTLINE = '2(20(200)) 1(12(103 102) 11(104 101 100))';

/** Two doors, stored at 200 and half of it the tenant's. Today they cost 240. */
function withWork(work: object = {}, more: Tables = {}) {
  const stored = {
    ID_PRICE_SCHEDULE_LINE: LINE.door,
    QUANTITY: 2,
    TENANT_PART: 50,
    TOTAL_AMOUNT: 200,
    TENANT_AMOUNT: 100,
  };
  // A table in `more` replaces the one above it whole, since it is spread last.
  return openGraph({
    ...RECORDED,
    QN_VISIT_WORKS: [{ ID: 1, TYPE: 'T', ID_VISIT_ROOM_COMPONENT: 103, ...stored, ...work }],
    ...more,
  });
}

function amounts(home: Parameters<typeof worksFrom>[0]) {
  return worksFrom(home).map((work) => [work.get('totalAmount'), work.get('tenantAmount')]);
}

test('the sheet gets the rooms alone, and the content then fills those very rooms', async () => {
  const { graph, visit, home } = await openGraph(RECORDED);
  const sheet = homeOf(await graph.getVisitDetails(await visit()));
  const [hall, kitchen] = sheet.get('visitRooms') ?? [];
  // Only the observation on the home itself is there, and no room has trades yet.
  expect([outline(sheet), idsOf(sheet.get('visitComments'))]).toEqual(['2 1', [1]]);
  expect(kitchen?.get('generalState.id')).toBe(STATE.worn);

  graph.clearMetersCache();
  expect(outline(await home())).toBe(OUTLINE);
  // The same object, so a screen that already holds the room sees it filled.
  expect(await graph.retrieveVisitRoom(HALL)).toBe(hall);
  expect(hall?.get('visitRoomMeters')?.get(0)?.get('measurementUnit.code')).toBe('U');
});

test('observations come with their photo but not its content; a sub-trade has them where it stands in, as on paper', async () => {
  const { graph } = await openGraph(RECORDED);
  const comments = (await graph.retrieveVisitRoomComponent('100'))?.get('visitComments');
  const photo = comments?.get(0)?.get('photo');
  expect(idsOf(comments)).toEqual([2, 3]);
  expect(photo?.get('visitComment')).toBe(comments?.get(0));
  // The photo's content stays in the database until somebody asks for it.
  expect([photo?.isAssigned('donnees'), await photo?.fetch('donnees')]).toEqual([false, 'AAAA']);
  expect(idsOf((await graph.retrieveVisitRoomBuildingTrade(11))?.get('visitComments'))).toEqual([4]);
  expect(idsOf((await graph.retrieveVisitRoomBuildingTrade(20))?.get('visitComments'))).toEqual([5]);
  // Trade 21 is folded into 20, so its observation 6 isn't shown, while 20 keeps its own.
  expect(idsOf((await graph.retrieveVisitRoomBuildingTrade(21))?.get('visitComments'))).toEqual([]);
});

test('callers that overlap all wait for the one load', async () => {
  const { home, questions, writes } = await withWork();
  expect(await Promise.all([home().then(outline), home().then(outline)])).toEqual([OUTLINE, OUTLINE]);
  expect(questions().filter((sql) => sql.includes('QN_VISIT_ROOM_METERS'))).toHaveLength(1);
  await home();
  // `questions` gives what was asked since it was last called, so this third load must add
  // nothing.
  expect(questions()).toEqual([]);
  expect(await writes()).toEqual(['UPDATE QN_VISIT_WORKS']);
});

test.each(['QN_ROOMS', 'QN_COMPONENTS', 'QN_VISIT_ROOM_COMPONENTS', 'QN_VAT', 'QN_VISIT_COMMENTS'])(
  'a load that could not read %s is begun again, and doubles nothing',
  async (table) => {
    const { home, hide } = await withWork();
    // While a table is hidden, reading it fails; `show` brings it back for the second try. A work
    // listed twice, or a tree with doubled rows, would mean that the failed try had placed
    // something.
    const show = await hide(table);
    await expect(home()).rejects.toThrow();
    await show();
    expect([outline(await home()), amounts(await home())]).toEqual([OUTLINE, [[240, 120]]]);
  },
);

test('a visit from before a clear is loaded apart from the new one', async () => {
  const { graph, visit, home } = await openGraph(RECORDED);
  const before = await visit();
  graph.clearCache();
  const after = await visit();
  expect(outline(homeOf(await graph.getVisitContent(before)))).toBe(OUTLINE);
  expect(outline(homeOf(after))).toBe('');
  expect(outline(await home())).toBe(OUTLINE);
});

/**
 * The letter decides: "V" and "A" close the visit, while "E", which a later test passes, leaves it
 * open.
 */
const closed = (STATUS: string) => ({ QN_VISITS: [{ ID: MOVE_OUT, ID_COWORKER: CLAIRE, STATUS }] });

// Name, changes to the work, changes to the tables, expected total. The first row is the plain
// case, two doors at today's 240; the others each take away one condition for the new price and
// keep the stored 200.
test.each<[string, object, Tables, number]>([
  ['takes today’s price', {}, {}, 240],
  ['with a share set by hand stays', { CHANGED: 1 }, {}, 200],
  ['whose line is gone stays', { ID_PRICE_SCHEDULE_LINE: 99 }, {}, 200],
  ['on an inactive schedule stays', {}, { QN_PRICE_SCHEDULES: [{ ID: SCHEDULE.reports, ACTIVE: 0 }] }, 200],
  ['of a validated visit stays', {}, closed('V'), 200],
  ['of a cancelled visit stays', {}, closed('A'), 200],
])('a work %s', async (_, work, more, total) => {
  const { home, rows, writes } = await withWork(work, more);
  expect(amounts(await home())).toEqual([[total, total / 2]]);
  expect(await rows('SELECT TOTAL_AMOUNT FROM QN_VISIT_WORKS')).toEqual([{ TOTAL_AMOUNT: total }]);
  expect(await writes()).toHaveLength(total === 200 ? 0 : 1);
});

test('a work whose new amounts can’t be saved is shown with the stored ones', async () => {
  const { home, refuse } = await withWork();
  await refuse('UPDATE', 'QN_VISIT_WORKS');
  expect(amounts(await home())).toEqual([[200, 100]]);
});

test.each(['as it is shown', 'by its number', 'as it was before a clear'])(
  'the works of a visit that is taken up again take today’s prices at once: %s',
  async (way) => {
    const { graph, home, visit, writes, services } = await withWork({}, closed('V'));
    const [shown, taken] = [await home(), await visit()];
    if (way === 'as it was before a clear') graph.clearCache();
    const process = await services.get('visit/if/visit-process-service');
    await process.unfinishVisitProcess(way === 'by its number' ? MOVE_OUT : taken);
    // The home that was already shown changes without another load, even after the cache has been
    // cleared.
    expect(amounts(shown)).toEqual([[240, 120]]);
    expect(worksFrom(shown)[0]?.get('priceScheduleLine.article.label')).toBe('Changer la porte');
    await home();
    // The status is written before the works, as a closed visit takes no new prices. Loading once
    // more writes nothing further.
    expect(await writes()).toEqual(['UPDATE QN_VISITS', 'UPDATE QN_VISIT_WORKS']);
  },
);

test('a work stored on a folded sub-trade is shown on the trade that stands for it, whichever that becomes', async () => {
  // A work has the id of the trade that it is stored on, so the lists below can be read as trade
  // ids.
  const on = (ID: number) => ({
    ID,
    TYPE: 'T',
    ID_VISIT_ROOM_BUILDING_TRADE: ID,
    ID_PRICE_SCHEDULE_LINE: LINE.tap,
  });
  const { graph, home, services } = await withWork({}, { QN_VISIT_WORKS: [on(10), on(20), on(21)] });
  const worksOn = async (id: number | null) =>
    idsOf((await graph.retrieveVisitRoomBuildingTrade(id))?.get('visitWorks'));
  expect(idsOf(worksFrom(await home()))).toEqual([20, 21, 10]);
  expect([await worksOn(11), await worksOn(20)]).toEqual([[10], [20, 21]]);

  // Once the hall has plumbing itself, basins and taps both fold into it, and the works 20 and 21
  // move along.
  const plumbing = (await services.get('visitRoomBuildingTrade-store')).create();
  await graph.saveVisitRoomBuildingTrade(
    plumbing.fromArray({ idVisitRoom: HALL, idBuildingTrade: TRADE.plumbing }),
  );
  expect([await worksOn(plumbing.get('id')), await worksOn(20)]).toEqual([[20, 21], []]);
});

// The window (202) joins the hall's trade 20. Room 3 has no trades, so it gets plumbing, the main
// trade of its tap, and the door joins that. At "E" this trade gets a row, with the next id 22; at
// "V" it is shown without an id and nothing is written.
test.each([
  [
    'E',
    '2(20(202 200)) 1(12(103 102) 11(104 101 100)) 3(22(301 300))',
    ['INSERT QN_VISIT_ROOM_BUILDING_TRADES'],
  ],
  ['V', '2(20(202 200)) 1(12(103 102) 11(104 101 100)) 3(null(301 300))', []],
])(
  'a component whose trade its room lacks stands under the last one; in a room without any, under its own (visit at "%s")',
  async (status, expected, written) => {
    const fitting = (ID: number, ID_VISIT_ROOM: number, ID_COMPONENT: number) => ({
      ID,
      ID_VISIT_ROOM,
      ID_COMPONENT,
    });
    const { graph, visit, home, writes } = await openGraph({
      ...RECORDED,
      ...closed(status),
      QN_VISIT_ROOMS: [
        ...RECORDED.QN_VISIT_ROOMS,
        { ID: 3, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.cellar },
      ],
      QN_VISIT_ROOM_COMPONENTS: [
        ...RECORDED.QN_VISIT_ROOM_COMPONENTS,
        fitting(202, HALL, COMPONENT.window),
        fitting(300, 3, COMPONENT.tap),
        fitting(301, 3, COMPONENT.door),
      ],
    });
    // Two loads at once must still insert no more than one row.
    const [found] = await Promise.all([home(), home()]);
    expect([outline(found), await writes()]).toEqual([expected, written]);

    // Opening the visit makes the next load store the trade; in the open case it already has its
    // row. Either way it ends as 22 and is found under that id.
    (await visit()).set('status', 'E');
    const cellar = (await home()).get('visitRooms')?.get(2)?.get('visitRoomBuildingTrades')?.get(0);
    expect([cellar?.get('buildingTrade.label'), cellar?.get('id')]).toEqual(['Plomberie', 22]);
    expect(await graph.retrieveVisitRoomBuildingTrade(22)).toBe(cellar);
  },
);

test('a deleted element is not handed out, nor what it held', async () => {
  const { graph } = await openGraph(RECORDED);
  await (await graph.retrieveVisitRoomBuildingTrade(11))?.delete();
  const found = await Promise.all([
    graph.retrieveVisitRoomBuildingTrade(11),
    graph.retrieveVisitRoomBuildingTrade(10),
    graph.retrieveVisitRoomComponent(100),
    graph.retrieveVisitRoom(99),
    graph.retrieveVisitRoomComponent(103),
  ]);
  // Trade 11 takes along taps (10), which is folded into it, and tap 100. Room 99 never existed,
  // and door 103 is on joinery, which stays.
  expect(found.map(Boolean)).toEqual([false, false, false, false, true]);
});

test('the final statement has its lines in order, and meters with the prices of any estate', async () => {
  const line = (ID: number, ORDER: number) => ({ ID, ORDER, ID_VISIT_IF: MOVE_OUT });
  const { graph, visit, add } = await openGraph({
    ...RECORDED,
    QN_PATRIMOINES: [{ ID: 50, TYPE: 'P', PARENT_ID: 2, LIBELLE: 'Les Pins' }],
    QN_METER_PRICING: [{ ID: 1, ID_METER_TYPE: 1, ID_PATRIMOINE: 50 }],
    QN_VISIT_METERS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_METER: 1, ID_METER_TYPE: 1 }],
    QN_VISIT_FINAL_STATEMENTS: [line(1, 2), line(2, 1), line(3, 1)],
    QN_VISIT_TENANT_STATEMENTS: [line(7, 1)],
  });
  const found = await graph.getVisitFinalStatement(await visit());
  const [home, record] = [homeOf(found), found.get('visitIF')];
  const lists = ['visitFinalStatements', 'visitMeterStatements', 'visitTenantStatements'] as const;
  expect(lists.map((list) => idsOf(record?.get(list)))).toEqual([[2, 3, 1], [], [7]]);
  expect(outline(home)).toBe(OUTLINE);
  const meter = home.get('visitMeters')?.get(0)?.get('meter');
  expect([meter?.get('meterLocation.label'), meter?.get('meterType.meterTypeNature.code')]).toEqual([
    'Palier',
    'O',
  ]);
  expect(meter?.get('meterType.meterPricing')?.get(0)?.get('estate.libelle')).toBe('Les Pins');

  await add({
    QN_VISIT_METERS: [{ ID: 2, ID_VISIT_ESTATE: MOVE_OUT, ID_METER_TYPE: 2 }],
    QN_VISIT_KEYS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 1 }],
  });
  const keysAndMeters = async () => {
    await Promise.all([graph.getVisitKeys(found), graph.getVisitMeters(found)]);
    return [idsOf(home.get('visitKeys')), idsOf(home.get('visitMeters'))];
  };
  // The rows added meanwhile don't show until the caches are cleared.
  expect(await keysAndMeters()).toEqual([[], [1]]);
  graph.clearMetersCache();
  expect(await keysAndMeters()).toEqual([[1], [1, 2]]);
});

/*
 * Runs the work service against a seeded database and compares the works it returns with the rows
 * and UPDATE statements it leaves. `open` seeds one repair of a door and adds `print`, which sends
 * the visit through the service's refresh. Tables of cases vary share, price, wear and visit
 * status; the later tests check what the screens' graph, missing trades or a refused save make of
 * a work.
 */
import { expect, test } from 'vitest';
import { required } from 'orvane/db/MissingRowError';
import type { DataRecord } from 'orvane/db/record';
import { openVisits } from 'visit/testing/openVisits';
import { COMPONENT, LINE, MOVE_OUT, ROOM, SCHEDULE, TRADE, type Tables } from 'visit/testing/smallAgency';

const ROW = 'SELECT TOTAL_AMOUNT, TENANT_PART, TENANT_AMOUNT, ID_VISIT_ROOM FROM QN_VISIT_WORKS WHERE ID = 1';

/** A repair of a door at the price of 120. Its wear leaves the first tenant 60 %, and anybody else 10 %. */
async function open(repair: DataRecord, more: Tables = {}) {
  // `repair` replaces single columns of the work, while a table named in `more` replaces the whole
  // table given here. The starting amounts agree, as 60 % of 120 is 72, so an unchanged work needs
  // no write.
  const device = await openVisits({
    QN_COMPONENTS: [{ ID: COMPONENT.door, ID_BUILDING_TRADE: TRADE.joinery, ID_COMPONENT_CATEGORY: 1 }],
    QN_COMPONENT_CATEGORIES: [{ ID: 1, ID_DILAPIDATION: 1 }],
    QN_DILAPIDATION_SCALES: [
      { ID: 1, ID_DILAPIDATION: 1, TYPE: 'T', MIN_TENANT_RANK: 1, MAX_TENANT_RANK: 1 },
      { ID: 2, ID_DILAPIDATION: 1, TYPE: 'T', MIN_TENANT_RANK: 0 },
    ],
    QN_DILAPIDATION_SCALE_LINES: [60, 10].map((IMPUTATION_PERCENTAGE, rank) => ({
      ID_DILAPIDATION_SCALE: rank + 1,
      START_YEAR: 0,
      IMPUTATION_PERCENTAGE,
    })),
    QN_VISIT_ROOMS: [{ ID: 5, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.kitchen }],
    QN_VISIT_ROOM_BUILDING_TRADES: [{ ID: 6, ID_VISIT_ROOM: 5, ID_BUILDING_TRADE: TRADE.plumbing }],
    QN_VISIT_ROOM_COMPONENTS: [
      { ID: 7, ID_VISIT_ROOM: 5, ID_COMPONENT: COMPONENT.door, COMMISSIONING_DATE: '2015-01-01' },
    ],
    QN_VISIT_WORKS: [
      {
        ID: 1,
        TYPE: 'T',
        ID_VISIT_ROOM_COMPONENT: 7,
        ID_PRICE_SCHEDULE_LINE: LINE.door,
        QUANTITY: 1,
        TENANT_PART: 60,
        TOTAL_AMOUNT: 120,
        TENANT_AMOUNT: 72,
        ...repair,
      },
    ],
    ...more,
  });
  const [service, visits] = await device.services.get(['work-service', 'visit-store']);
  return {
    ...device,
    service,
    // The visit is given nothing but its id, so its status has to come from the row that the
    // service reads itself.
    print: () => service.getTenantWorkListInfo(visits.create().set('id', MOVE_OUT)),
  };
}

const OLD_PRICE = { TOTAL_AMOUNT: 100, TENANT_AMOUNT: 60 };
const WHOLE = { TENANT_PART: 100, TENANT_AMOUNT: 120 };

// An undecided share becomes the lower of itself and what wear leaves: 100 against 60 gives 60,
// and 60 % of 120 is 72, which differs from the stored 120 and is saved. A decided share skips
// wear and today's price, so 60 % of the old 100 stays 60. A closed visit or a line without a live
// price ends the refresh before anything is computed.
test.each<[string, DataRecord, Tables, [total: number, share: number, due: number], boolean]>([
  ['the share of the tenant’s own scale', {}, {}, [120, 60, 72], false],
  ['a smaller share', { TENANT_PART: 40, TENANT_AMOUNT: 48 }, {}, [120, 40, 48], false],
  ['a share that wear has overtaken', WHOLE, {}, [120, 60, 72], true],
  ['a price that has risen', OLD_PRICE, {}, [120, 60, 72], true],
  ['a share that the office has halved', { TENANT_PART: 30 }, {}, [120, 30, 36], true],
  ['another, which the inspector had set', { TENANT_PART: 30, CHANGED: 1 }, {}, [120, 30, 36], true],
  ['a damage', { ...WHOLE, DETERIORATION: 1 }, {}, [120, 100, 120], false],
  ['a share set by hand, at an old price', { ...OLD_PRICE, CHANGED: 1 }, {}, [100, 60, 60], false],
  [
    'a line that has lost its rate',
    OLD_PRICE,
    { QN_PRICE_SCHEDULE_LINES: [{ ID: LINE.door, ID_ARTICLE: 1 }] },
    [100, 60, 60],
    false,
  ],
  [
    'a validated visit',
    { ...OLD_PRICE, TENANT_PART: 100, TENANT_AMOUNT: 100 },
    { QN_VISITS: [{ ID: MOVE_OUT, STATUS: 'V' }] },
    [100, 100, 100],
    false,
  ],
  ['a cancelled visit', OLD_PRICE, { QN_VISITS: [{ ID: MOVE_OUT, STATUS: 'A' }] }, [100, 60, 60], false],
])('what is printed is what is stored: %s', async (_, repair, more, [total, share, due], isSaved) => {
  const { print, rows, writes } = await open(repair, more);
  const [work] = await print();
  expect(work?.toArray()).toMatchObject({ totalAmount: total, tenantPart: share, tenantAmount: due });
  // Linking the printed work to its room also sets its room id. The null shows that a saved work
  // was written before that link, so its row still names only the component.
  expect(await rows(ROW)).toEqual([
    { TOTAL_AMOUNT: total, TENANT_PART: share, TENANT_AMOUNT: due, ID_VISIT_ROOM: null },
  ]);
  expect(await writes()).toEqual(isSaved ? ['UPDATE QN_VISIT_WORKS'] : []);
});

/** Both with a tenth off. */
const dueAt = (share: number) => ({ TENANT_AMOUNT: 1.2 * share, COMMERCIAL_DISCOUNT: 0.12 * share });

// A share equal to the one that wear gave before the correction follows wear both ways, from 80 to
// 20 or from 20 to 80. One of 10 does not equal the earlier 20, so the lower of 10 and 80 keeps
// it. Type `W` keeps its share whatever the date.
test.each<[string, number, string, string, number, string?]>([
  ['what wear had left falls with it', 80, '2024-01-01', '2015-01-01', 20],
  ['and rises with it', 20, '2015-01-01', '2024-01-01', 80],
  ['a smaller share stays', 10, '2015-01-01', '2024-01-01', 10],
  ['another date of the same wear changes nothing', 20, '2015-01-01', '2016-01-01', 20],
  ['a works order is none of the tenant’s', 20, '2015-01-01', '2024-01-01', 20, 'W'],
])(
  'a component’s date is corrected under its repair: %s',
  async (_, TENANT_PART, COMMISSIONING_DATE, date, share, TYPE = 'T') => {
    // Two bands of one scale: the cases expect a date in 2024 to fall in the first, at 80 %, and
    // those in 2015 and 2016 in the second, at 20 %.
    const band = {
      ID_DILAPIDATION_SCALE: 1,
      END_YEAR: 5,
      IMPUTATION_PERCENTAGE: 80,
      END_IMPUTATION_PERCENTAGE: 80,
    };
    const { services, rows, writes } = await open(
      { TYPE, TENANT_PART, TENANT_AMOUNT: dueAt(TENANT_PART).TENANT_AMOUNT },
      {
        QN_DILAPIDATION_SCALE_LINES: [
          { ...band, START_YEAR: 0 },
          { ...band, START_YEAR: 5, END_YEAR: 0, IMPUTATION_PERCENTAGE: 20 },
        ],
        QN_VISIT_ROOM_BUILDING_TRADES: [{ ID: 6, ID_VISIT_ROOM: 5, ID_BUILDING_TRADE: TRADE.joinery }],
        QN_VISIT_ROOM_COMPONENTS: [
          { ID: 7, ID_VISIT_ROOM: 5, ID_COMPONENT: COMPONENT.door, COMMISSIONING_DATE },
        ],
        QN_VISITS_IF: [
          {
            ID: MOVE_OUT,
            TYPE: 'O',
            ID_CONTRAT: 1,
            COMMERCIAL_DISCOUNT: dueAt(TENANT_PART).COMMERCIAL_DISCOUNT,
          },
        ],
      },
    );
    const graph = await services.get('visit/visit-info-service');
    const door = required(await graph.retrieveVisitRoomComponent(7), 'Composant');
    await graph.saveVisitRoomComponent(door.set('commissioningDate', date));
    expect(
      await rows(
        `SELECT TENANT_PART, TENANT_AMOUNT, COMMERCIAL_DISCOUNT FROM QN_VISIT_WORKS, QN_VISITS_IF record WHERE record.ID = ${MOVE_OUT}`,
      ),
    ).toEqual([{ TENANT_PART: share, ...dueAt(share) }]);
    // An unchanged share leaves only the component's own UPDATE. Otherwise the work follows, then
    // the visit's discount, in that order.
    expect(await writes()).toEqual(
      ['ROOM_COMPONENTS', 'WORKS', 'S_IF']
        .slice(0, share === TENANT_PART ? 1 : 3)
        .map((table) => `UPDATE QN_VISIT${table.startsWith('S_') ? '' : '_'}${table}`),
    );
  },
);

test('the screens and the statement get the share that printing has lowered, and never write the old one back', async () => {
  const { print, rows, services } = await open(WHOLE, {
    QN_VISIT_ROOM_BUILDING_TRADES: [{ ID: 6, ID_VISIT_ROOM: 5, ID_BUILDING_TRADE: TRADE.joinery }],
  });
  const graph = await services.get('visit/visit-info-service');
  // Loaded before printing, so that the graph holds its own work at the old 100 % and 120 when the
  // printed copy is saved.
  const door = await graph.retrieveVisitRoomComponent(7);
  const shown = required(door?.get('visitWorks')?.get(0), 'Travaux');
  await print();
  expect([shown.get('tenantAmount'), shown.stored?.tenantAmount]).toEqual([72, 72]);
  await graph.saveVisitWork(shown.set('comments', 'Enfoncée'));
  expect(await rows(ROW)).toEqual([
    { TOTAL_AMOUNT: 120, TENANT_PART: 60, TENANT_AMOUNT: 72, ID_VISIT_ROOM: null },
  ]);
});

test('a repair is printed with its room and its main trade, be it withdrawn', async () => {
  const onTrade = {
    ID_VISIT_ROOM_COMPONENT: null,
    ID_VISIT_ROOM_BUILDING_TRADE: 6,
    ID_PRICE_SCHEDULE_LINE: LINE.tap,
  };
  const { print, db, services } = await open(onTrade);
  const [work] = await print();
  expect([
    work?.get('visitRoom.room.label'),
    work?.get('priceScheduleLine.article.buildingTrade')?.main.get('label'),
  ]).toEqual(['Cuisine', 'Plomberie']);
  // An object with a `get` is enough here: this one names only component 7, from which both room
  // and trade are found.
  const { room, buildingTrade } = await (
    await services.get('workLocation-service')
  ).getLocation({
    get: (name) => (name === 'idVisitRoomComponent' ? 7 : null),
  });
  expect([room?.get('label'), buildingTrade?.get('label')]).toEqual(['Cuisine', 'Menuiserie']);
  // The article's trade id now finds no row, so `withdrawnTrade` supplies a label made from that
  // id.
  await db.query('DELETE FROM QN_BUILDING_TRADES');
  const [again] = await print();
  expect(again?.get('priceScheduleLine.article.buildingTrade.label')).toBe('Corps d’état n° 3');
});

test.each([
  ['its schedule is switched off', '0'],
  ['its save is refused', null],
])('a work shows its stored amounts when %s', async (_, ACTIVE) => {
  const { service, services, refuse } = await open(OLD_PRICE, {
    QN_PRICE_SCHEDULES: [{ ID: SCHEDULE.reports, ACTIVE }],
  });
  const [works, lines] = await services.get(['visitWork-store', 'priceScheduleLine-store']);
  const [[work], [line]] = [await works.listAll(), await lines.list({ id: LINE.door })];
  if (!work || !line) throw new Error('No work');
  // Set in both cases: if a switched-off schedule still led to a save, the refusal would show as a
  // rejection.
  await refuse('UPDATE', 'QN_VISIT_WORKS');
  await service.getPriceScheduleLineInfo(line);
  const [refresh] = await Promise.allSettled([service.refreshVisitWorkAmounts(work, line)]);
  // The string '0' is truthy and marks the case that returns early without saving. With null the
  // schedule still counts, so the save is tried and refused.
  expect(refresh.status).toBe(ACTIVE ? 'fulfilled' : 'rejected');
  // The line stays linked either way, while the refused save has its new amounts, 120 and 72, put
  // back to 100 and 60.
  expect([work.get('priceScheduleLine'), work.get('totalAmount'), work.get('tenantAmount')]).toEqual([
    line,
    100,
    60,
  ]);
});

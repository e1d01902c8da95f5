/*
 * Checks that a visit's discount, stored as an amount, keeps its percentage as the tenant's
 * repairs come, change and go. Each test opens a visit of its own, where 30 off repairs of 300
 * makes 10 %. It then saves or deletes through the discount service, and looks at the stored
 * discount, at the order of the writes, or at both.
 */
import { expect, test } from 'vitest';
import { required } from 'orvane/db/MissingRowError';
import { worksFrom } from 'visit/estate/elements';
import { openVisits } from 'visit/testing/openVisits';
import { COMPONENT, MOVE_OUT, ROOM, SCHEDULE, TRADE } from 'visit/testing/smallAgency';

/** A unit costs one euro, so that a quantity is an amount. */
const EURO = 9;
/**
 * RECORD holds a whole write, verb included, while WORK is a bare table name, since works are both
 * updated and deleted here.
 */
const [WORK, RECORD] = ['QN_VISIT_WORKS', 'UPDATE QN_VISITS_IF'];

/** 30 off repairs of 100 in the hall and 200 on the kitchen's door, beside a works order. */
async function open() {
  const repair = (amount: number) => ({
    TYPE: 'T',
    ID_PRICE_SCHEDULE_LINE: EURO,
    TENANT_PART: 100,
    QUANTITY: amount,
    TOTAL_AMOUNT: amount,
    TENANT_AMOUNT: amount,
  });
  // The VAT rate of 0 keeps amounts equal to quantities. The works order of 999 sits on the same
  // door as the repair of 200, and its TYPE must come after the spread, which would otherwise make
  // it a repair.
  const device = await openVisits({
    QN_VAT: [{ ID: 2, RATE: 0 }],
    QN_PRICE_SCHEDULE_LINES: [
      { ID: EURO, ID_PRICE_SCHEDULE: SCHEDULE.reports, ID_ARTICLE: 1, ID_VAT: 2, SUPPLY_COST: 1 },
    ],
    QN_VISITS_IF: [{ ID: MOVE_OUT, TYPE: 'O', COMMERCIAL_DISCOUNT: 30 }],
    QN_VISIT_ROOMS: [ROOM.hall, ROOM.kitchen].map((ID) => ({ ID, ID_ROOM: ID, ID_VISIT_ESTATE: MOVE_OUT })),
    QN_VISIT_ROOM_BUILDING_TRADES: [TRADE.joinery, TRADE.taps].map((ID) => ({
      ID,
      ID_BUILDING_TRADE: ID,
      ID_VISIT_ROOM: ROOM.kitchen,
    })),
    QN_VISIT_ROOM_COMPONENTS: [{ ID: 1, ID_COMPONENT: COMPONENT.door, ID_VISIT_ROOM: ROOM.kitchen }],
    QN_VISIT_WORKS: [
      { ...repair(100), ID_VISIT_ROOM: ROOM.hall },
      { ...repair(200), ID_VISIT_ROOM_COMPONENT: 1 },
      { ...repair(999), ID_VISIT_ROOM_COMPONENT: 1, TYPE: 'W' },
    ],
  });
  const [discount, graph, store] = await device.services.get([
    'visit/invOfFix/CommercialDiscountService',
    'visit/visit-info-service',
    'visitWork-store',
  ]);
  // The works are taken from this visit's own content, and granted() reads the discount from the
  // same object, so the tests also see whether the loaded visit follows the database.
  const visit = await graph.getVisitContent(required(await graph.retrieveVisit(MOVE_OUT), 'Visite'));
  // The ranks rely on the order in which worksFrom lists the works: the hall's 100, the door's
  // 200, then the works order.
  const work = (rank: number) =>
    required(worksFrom(required(visit.get('visitEstate'), 'Logement'))[rank], 'Travaux');
  // No amounts are given, so the expected discounts hold only if saving works them out from the
  // quantity.
  const added = (quantity: number) =>
    store.create().fromArray({
      type: 'T',
      idPriceScheduleLine: EURO,
      tenantPart: 100,
      quantity,
      idVisitRoomBuildingTrade: TRADE.taps,
    });
  // Compares the loaded visit with its row before giving the figure, so a discount changed in just
  // one of the two fails whichever test asks for it.
  const granted = async () => {
    const [row] = await device.rows(`SELECT COMMERCIAL_DISCOUNT FROM QN_VISITS_IF WHERE ID = ${MOVE_OUT}`);
    expect(visit.get('visitIF.commercialDiscount')).toBe(row?.['COMMERCIAL_DISCOUNT']);
    return row?.['COMMERCIAL_DISCOUNT'];
  };
  return { ...device, discount, graph, small: work(0), large: work(1), order: work(2), added, granted };
}

/**
 * A function of the opened visit, because the works exist only once open() has run. It starts its
 * calls and returns their promises without waiting for them.
 */
type Change = (opened: Awaited<ReturnType<typeof open>>) => Promise<unknown>[];

// Each result is 10 % of the repairs left: 360 gives 36, 600 gives 60 and 100 gives 10. In the
// case of two changes, 50 and a quarter of 200 again make 100. A double deletion must take the 200
// away once only. When no repairs remain the discount falls to 0, and there is no percentage left
// to apply to the 80 that follows.
test.each<[string, Change, number]>([
  ['a repair is added, on a sub-trade', ({ discount, added }) => [discount.saveVisitWork(added(60))], 36],
  ['a repair is changed', ({ discount, large }) => [discount.saveVisitWork(large.set('quantity', 500))], 60],
  ['a repair is saved as it is', ({ discount, large }) => [discount.saveVisitWork(large)], 30],
  ['a repair is deleted', ({ discount, large }) => [discount.deleteVisitWork(large)], 10],
  [
    'a changed repair is deleted',
    ({ discount, large }) => [discount.deleteVisitWork(large.set('quantity', 1))],
    10,
  ],
  [
    'a deletion is tapped twice',
    ({ discount, large }) => [large, large].map((work) => discount.deleteVisitWork(work)),
    10,
  ],
  [
    'two repairs are changed before either is saved',
    ({ discount, small, large }) =>
      [small.set('quantity', 50), large.set('tenantPart', 25)].map((work) => discount.saveVisitWork(work)),
    10,
  ],
  [
    'the last repair has gone and another comes',
    ({ discount, small, large, added }) => [
      discount.deleteVisitWork(small),
      discount.deleteVisitWork(large),
      discount.saveVisitWork(added(80)),
    ],
    0,
  ],
])('the discount keeps its percentage when %s', async (_, change, expected) => {
  const opened = await open();
  // The calls have all begun before the first one ends, so the service must reach the right figure
  // even when changes overlap.
  await Promise.all(change(opened));
  expect(await opened.granted()).toBe(expected);
});

test('a works order leaves the record alone', async () => {
  const { discount, order, writes } = await open();
  await discount.saveVisitWork(order.set('quantity', 5));
  await discount.deleteVisitWork(order);
  // The list is compared whole, so a single write to the visit's record would fail the test, even
  // one that stored the same discount.
  expect(await writes()).toEqual([`UPDATE ${WORK}`, `DELETE ${WORK}`]);
});

test('a room’s works go first, each with its part of the discount', async () => {
  const { discount, graph, writes, granted } = await open();
  await discount.deleteVisitRoom(required(await graph.retrieveVisitRoom(ROOM.kitchen), 'Pièce'));
  // The first deletion is that of the repair of 200, with the record updated right after it; the
  // second is the works order, which moves no discount. The component can go only after both.
  // Later writes are left out of the comparison.
  expect((await writes()).slice(0, 4)).toEqual([
    `DELETE ${WORK}`,
    RECORD,
    `DELETE ${WORK}`,
    'DELETE QN_VISIT_ROOM_COMPONENTS',
  ]);
  // The hall's repair of 100 is what remains, hence 10.
  expect(await granted()).toBe(10);
});

// The two cases stop the work at different points: when the component's works are deleted, and
// when the discount that follows is stored.
test.each([
  ['DELETE', WORK],
  ['UPDATE', 'QN_VISITS_IF'],
] as const)(
  'a refused %s of %s keeps the component, and the discount as it is stored',
  async (write, table) => {
    const { discount, graph, refuse, granted } = await open();
    const door = required(await graph.retrieveVisitRoomComponent(1), 'Composant');
    // Set after the component has been loaded, so that only the deletion under test meets the
    // refusal.
    await refuse(write, table);
    await expect(discount.deleteVisitRoomComponent(door)).rejects.toThrow();
    // granted() also reads the loaded visit, so the 30 must be back, or still be there, in memory
    // as well as in the row.
    expect([await door.isStored(), await granted()]).toEqual([true, 30]);
  },
);

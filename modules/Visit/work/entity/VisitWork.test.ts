/*
 * Pins down what a work costs: amounts worked out from line, quantity and share, amounts kept from
 * the row, and what a save writes. Each test seeds its own rows through `open`, then changes works
 * in memory and reads them back with `toArray` or by SQL. The last test covers how the store lists
 * the works of a home.
 */
import { expect, test } from 'vitest';
import plainReason from 'orvane/tool/plainReason';
import { openVisits } from 'visit/testing/openVisits';
import { LINE, MOVE_IN, MOVE_OUT } from 'visit/testing/smallAgency';
import VisitWorkCalculationHelper from 'visit/view/helper/VisitWorkCalculationHelper';

/**
 * Work 1 is the one with stored money: 90 in total, 45 for the tenant at 50 per cent. The ids end
 * at 4, so the first work a test adds gets 5, which the SQL below relies on.
 */
async function open() {
  const device = await openVisits({
    QN_VISIT_ROOMS: [
      { ID: 1, ID_VISIT_ESTATE: MOVE_OUT },
      { ID: 2, ID_VISIT_ESTATE: MOVE_IN },
    ],
    QN_VISIT_ROOM_BUILDING_TRADES: [{ ID: 1, ID_VISIT_ROOM: 1 }],
    QN_VISIT_ROOM_COMPONENTS: [{ ID: 1, ID_VISIT_ROOM: 1 }],
    QN_VISIT_WORKS: [
      {
        ID: 1,
        TYPE: 'T',
        ID_VISIT_ROOM_COMPONENT: 1,
        ID_PRICE_SCHEDULE_LINE: LINE.door,
        QUANTITY: 1,
        TENANT_PART: 50,
        TOTAL_AMOUNT: 90,
        TENANT_AMOUNT: 45,
      },
      { ID: 2, TYPE: 'W', ID_VISIT_ROOM_BUILDING_TRADE: 1, WITHDRAWAL_ORDER: 1 },
      { ID: 3, TYPE: 'T', ID_VISIT_ROOM: 1, ID_VISIT_ROOM_COMPONENT: 1 },
      { ID: 4, TYPE: 'T', ID_VISIT_ROOM: 2, WITHDRAWAL_ORDER: 1 },
    ],
  });
  const [works, lines, rates] = await device.services.get([
    'visitWork-store',
    'priceScheduleLine-store',
    'vat-store',
  ]);
  // Built in memory under the id of work 1's own line, so linking it to that work does not count
  // as a change of line, whatever its price. A `null` rate makes a line that gives no price.
  const line = (supplyCost: number, rate: number | null = 0) =>
    lines
      .create()
      .fromArray({ id: LINE.door, supplyCost, vat: rate === null ? null : rates.create().set('rate', rate) });
  return { ...device, works, line };
}

// Half cents show the rounding: 0.125 becomes 0.13, but 1.005 becomes 1, as the nearest binary
// number lies just below it. A quantity may come as text, no share means 0, and a share of -1 is
// reckoned like any other: 10 gives -0.1.
test.each([
  [35.75, 3, 33, 107.25, 35.39],
  [0.25, 1, 50, 0.25, 0.13],
  [2.01, 1, 50, 2.01, 1],
  [10, '1.5', null, 15, 0],
  [10, 1, -1, 10, -0.1],
])(
  '%s × %s, charged at %s per cent, is %s, of which the tenant pays %s',
  async (price, quantity, tenantPart, totalAmount, tenantAmount) => {
    const { works, line } = await open();
    const work = works
      .create()
      .fromArray({ priceScheduleLine: line(price), quantity: quantity as number, tenantPart });
    expect(work.toArray()).toMatchObject({ totalAmount, tenantAmount });
    // The helper gets bare values instead of a work, and must agree with the entity to the cent.
    expect(new VisitWorkCalculationHelper().process(quantity, tenantPart, line(price))).toEqual({
      totalAmount,
      tenantAmount,
    });
  },
);

test('a save stores what line and quantity give, and leaves the rest to the table', async () => {
  const { works, line, rows } = await open();
  // One unit costs 25.5 + 1.5 × 40 + 10 = 95.5, and 114.6 with the rate of 20. The total of 0
  // assigned below gives way to it, since the work has a line and nothing stored.
  const hour = line(25.5, 20).fromArray({ executionTime: 1.5, hourlyCost: 40, laborPackageCost: 10 });
  await works.create().fromArray({ type: 'W', priceScheduleLine: hour, quantity: 1, totalAmount: 0 }).save();
  expect(
    await rows('SELECT TOTAL_AMOUNT, TENANT_AMOUNT, TENANT_PART, CHANGED FROM QN_VISIT_WORKS WHERE ID = 5'),
  ).toEqual([{ TOTAL_AMOUNT: 114.6, TENANT_AMOUNT: 0, TENANT_PART: null, CHANGED: null }]);
});

test('a line without a rate leaves stored amounts standing, and prices nothing anew', async () => {
  const { works, line, rows } = await open();
  const work = (await works.get({ id: 1 }))?.set('priceScheduleLine', line(100, null));
  await work?.set('comments', 'Rayée').save();
  // Quantity 2 is no longer the row's, so the total has to come from the line, which has no rate.
  // The comment saved before needed no price.
  const changed = work?.set('quantity', 2);
  const added = works.create().fromArray({ priceScheduleLine: line(100, null), quantity: 1 });
  for (const unpriced of [changed, added])
    expect(await unpriced?.save().catch(plainReason)).toContain('tarif est incomplet');
  expect(
    await rows(
      'SELECT COMMENTS, QUANTITY, TOTAL_AMOUNT, TENANT_AMOUNT FROM QN_VISIT_WORKS WHERE ID IN (1, 5)',
    ),
  ).toEqual([{ COMMENTS: 'Rayée', QUANTITY: 1, TOTAL_AMOUNT: 90, TENANT_AMOUNT: 45 }]);
});

test('a work costs what is stored until the inspector changes what that comes from', async () => {
  const { works, line } = await open();
  const [work] = await works.list({ id: 1 });
  work?.set('priceScheduleLine', line(120));
  expect(work?.toArray()).toMatchObject({ totalAmount: 90, tenantAmount: 45 });
  // The total depends on line and quantity alone, so a new share leaves it at 90 and only the
  // tenant's part is worked out again. The new quantity then brings in the linked price: 2 × 120 =
  // 240.
  expect(work?.set('tenantPart', 100).toArray()).toMatchObject({ totalAmount: 90, tenantAmount: 90 });
  expect(work?.set('quantity', 2).toArray()).toMatchObject({ totalAmount: 240, tenantAmount: 240 });
});

test('the works of a home come once each: on rooms, on trades, on components', async () => {
  const { works } = await open();
  const lists = await Promise.all([
    works.listByIdVisitEstate(MOVE_OUT),
    works.listTenantWorks(MOVE_OUT),
    works.listWithdrawalOrders(MOVE_OUT),
  ]);
  // Work 3 names both a room and a component, yet is listed once, with the rooms. Work 4 belongs
  // to the other home.
  expect(lists.map((list) => list.map((work) => work.get('id')))).toEqual([[3, 2, 1], [3, 1], [2]]);
});

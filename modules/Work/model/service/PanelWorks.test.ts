/*
 * Runs the work service against the database of a small sample agency. The first two tests write,
 * through `createVisitWork` and `updateVisitWork`, and compare the stored rows; the last two read,
 * and check how works are grouped and how articles and prices are sorted. The expected amounts
 * rest on the door's price with tax: 120 in the schedule for reports and 180 at the supplier's.
 */
import { expect, test, vi } from 'vitest';
import { openVisits } from 'visit/testing/openVisits';
import { HOME, LINE, MOVE_OUT, ROOM, SCHEDULE, type Tables } from 'visit/testing/smallAgency';

/**
 * The arrays in the expectations follow the order of these columns, and sorting by type puts a
 * repair, T, before an order, W.
 */
const ROWS = `SELECT ID_VISIT_ROOM_COMPONENT, TYPE, QUANTITY, TENANT_PART, TOTAL_AMOUNT, TENANT_AMOUNT, ID_PRICE_SCHEDULE_LINE
  FROM QN_VISIT_WORKS ORDER BY TYPE`;

async function open(more: Tables = {}) {
  const device = await openVisits({
    QN_VISIT_ROOMS: [{ ID: 5, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.kitchen }],
    QN_VISIT_ROOM_COMPONENTS: [{ ID: 7, ID_VISIT_ROOM: 5, ID_COMPONENT: 1 }],
    ...more,
  });
  const service = await device.services.get('work-service');
  const stored = async () => (await device.rows(ROWS)).map((row) => Object.values(row));
  return { ...device, service, stored };
}

test('a submitted record becomes a repair, an order or both, and a later one changes them', async () => {
  const { service, stored, rows } = await open({
    // The price that the door had until last year.
    QN_PRICE_SCHEDULE_LINES: [
      { ID: 9, ID_ARTICLE: 1, ID_PRICE_SCHEDULE: SCHEDULE.reports, SUPPLY_COST: 10, END_DATE: '2019-12-31' },
    ],
  });
  const saved = vi.fn();
  const repair = { idArticle: 1, quantity: 2, tenantPart: 0 };
  await service.createVisitWork(repair, 'idVisitRoomComponent', 7, 'EDL', saved);
  // With no work present yet, a share of 0 still asks for a repair: 2 × 120 is 240, of which the
  // tenant pays 0.
  expect(await stored()).toEqual([[7, 'T', 2, 0, 240, 0, LINE.door]]);

  const ids = async () => (await rows('SELECT ID FROM QN_VISIT_WORKS')).map((row) => Number(row['ID']));
  const setting = { ...repair, tenantPart: 50, idPriceScheduleLine: LINE.suppliersDoor };
  await service.updateVisitWork(await ids(), 'EDL', { setting }, saved);
  // The repair is changed in place, and the order is new on the same component. The tenant owes 50
  // percent of 240, and the order costs 2 × 180.
  const both = [
    [7, 'T', 2, 50, 240, 120, LINE.door],
    [7, 'W', 2, null, 360, 0, LINE.suppliersDoor],
  ];
  expect([await stored(), saved.mock.calls.length]).toEqual([both, 3]);

  // A share that has been taken back to nothing is one.
  await service.updateVisitWork(await ids(), 'EDL', { setting: { ...setting, tenantPart: 0 } });
  expect((await stored())[0]).toEqual([7, 'T', 2, 0, 240, 0, LINE.door]);
  await expect(service.createVisitWork(repair, 'idVisitRoom', 5, 'ROUX-2')).rejects.toThrow('Tarif');
});

test('a repair and its order are stored together or not at all, and an order alone gets no free repair', async () => {
  const { service, stored, rows } = await open({
    QN_PRICE_SCHEDULES: [{ ID: 9, LABEL: 'Sans référence' }],
    QN_PRICE_SCHEDULE_LINES: [
      { ID: 9, ID_ARTICLE: 1, ID_PRICE_SCHEDULE: 9, SUPPLY_COST: 999, ID_VAT: 1 },
      { ID: 10, ID_ARTICLE: 1, ID_PRICE_SCHEDULE: 9, SUPPLY_COST: 999 },
    ],
  });
  const both = { idArticle: 1, quantity: 1, tenantPart: 100, idPriceScheduleLine: LINE.suppliersDoor };
  // Null must not match schedule 9, which has no reference itself.
  for (const reference of ['UNKNOWN', null])
    await expect(service.createVisitWork(both, 'idVisitRoom', 5, reference)).rejects.toThrow('Tarif');
  const withoutRate = { ...both, idPriceScheduleLine: 10 };
  await expect(service.createVisitWork(withoutRate, 'idVisitRoom', 5, 'EDL')).rejects.toThrow();
  expect(await stored()).toEqual([]);

  const order = { ...both, tenantPart: null, comments: 'Vite' };
  await service.createVisitWork(order, 'idVisitRoom', 5, 'EDL');
  const [row] = await rows('SELECT ID, COMMENTS FROM QN_VISIT_WORKS');
  // Only an order is present, so a share of 0 makes no repair, while the quantity of 2 brings the
  // order to 360.
  await service.updateVisitWork([Number(row?.['ID'])], 'EDL', {
    setting: { ...both, quantity: 2, tenantPart: 0 },
  });
  expect([row?.['COMMENTS'], await stored()]).toEqual([
    'Vite',
    [[null, 'W', 2, null, 360, 0, LINE.suppliersDoor]],
  ]);
});

test('works are grouped by article and element, and no id finds no work', async () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  const works = [
    { ID: 1, TYPE: 'T', ID_VISIT_ROOM_COMPONENT: 7, ID_PRICE_SCHEDULE_LINE: LINE.door },
    { ID: 2, TYPE: 'W', ID_VISIT_ROOM_COMPONENT: 7, ID_PRICE_SCHEDULE_LINE: LINE.suppliersDoor },
    { ID: 3, TYPE: 'W', ID_VISIT_ROOM: 5, ID_PRICE_SCHEDULE_LINE: 99 },
  ];
  const { service } = await open({ QN_VISIT_WORKS: works });
  const grouped = await service.listVisitWorkByVisitEstate(MOVE_OUT);
  expect(warn).toHaveBeenCalledExactlyOnceWith(expect.stringContaining('ligne de bordereau inexistante'));
  warn.mockRestore();
  expect(Object.keys(grouped)).toEqual(['article1-idVisitRoomComponent7']);
  const { T, W } = grouped['article1-idVisitRoomComponent7'] ?? {};
  expect([
    T?.visitWork.get('id'),
    T?.location.room?.get('label'),
    T?.location.component?.get('label'),
    W?.priceSchedule?.get('label'),
    W?.priceScheduleLine.get('measurementUnit.code'),
  ]).toEqual([1, 'Cuisine', 'Porte', 'Menuiserie Roux', 'U']);
  // Ids may also come as a record of texts, and an empty list gives no groups rather than those of
  // all works.
  expect([
    Object.values(await service.getVisitWorkByIdArray({ order: '2' })).map(Object.keys),
    Object.values(await service.listVisitWork('idVisitRoomComponent', 7)).map(Object.keys),
    await service.getVisitWorkByIdArray([]),
  ]).toEqual([[['W']], [['T', 'W']], {}]);
});

test('articles are sorted by their trade, and their prices come with the reference schedule’s first', async () => {
  const { service, services } = await open();
  const articles = await (await services.get('article-store')).listAll();
  // The first article is given twice. The second time it joins its trade's existing entry, and the
  // trades keep the order in which their first articles came.
  const trades = await service.sortArticlesByBuildingTrade([...articles, ...articles.slice(0, 1)]);
  expect(Array.from(trades, (trade) => [trade.get('label'), trade.get('articles')?.length])).toEqual([
    ['Menuiserie', 2],
    ['Robinetterie', 1],
  ]);
  const lines = await service.getPriceScheduleLinesByArticle(1, HOME, 'ROUX', '2026-06-30');
  expect(Array.from(lines, (line) => line.get('priceSchedule.label'))).toEqual([
    'Menuiserie Roux',
    'Bordereau EDL',
  ]);
  const summaries = await service.listPriceScheduleLinesByArticle(1, HOME, 'EDL');
  expect(summaries?.map(({ cost }) => cost)).toEqual([120, 180]);
  expect(await service.listPriceScheduleLinesByArticle(99, HOME, 'EDL')).toBeNull();
});

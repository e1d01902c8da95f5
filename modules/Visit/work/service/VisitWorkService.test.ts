/*
 * Checks, against the database that one helper opens, how a company's schedule is found and what
 * the withdrawal orders of a visit show. Each test changes rows with plain SQL and then reads
 * through the services, so it sees the answers given after the change. The lookup is asked of two
 * services, which must agree on the same row.
 */
import { expect, test } from 'vitest';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { openVisits } from 'visit/testing/openVisits';
import { COMPANY, MOVE_OUT, ROOM, type Tables } from 'visit/testing/smallAgency';

async function open(more: Tables = {}) {
  const device = await openVisits(more);
  const [service, visits] = await device.services.get(['visit-work-service', 'visit-store']);
  return { ...device, service, visit: visits.create().set('id', MOVE_OUT) };
}

const NEIGHBOUR = 99;
const own = (REFERENCE: string, ACTIVE = 1) => ({ REFERENCE, ACTIVE, ID_SOCIETE: COMPANY });
const neighbours = (REFERENCE: string, ACTIVE = 1) => ({ REFERENCE, ACTIVE, ID_SOCIETE: NEIGHBOUR });

// The expected id follows from a row's place in the list, counted from 11. In the first case 12 is
// thus the second row, 'EDL_1', although its neighbours differ from it only by a hyphen or by
// letter case.
test.each([
  ['by its exact reference', 'EDL_1', [own('EDL-1'), own('EDL_1'), own('edl_1')], 12],
  ['nowhere when the device lacks it', 'EDL_1', [own('EDL-1')], undefined],
  ['nowhere when the company names none', '', [own('')], undefined],
  ['among its own before those of others', 'X', [own('X', 0), neighbours('X')], 11],
  ['this year’s before last year’s', 'X', [own('X'), own('X', 0), neighbours('X')], 11],
  ['with another company where it has none', 'X', [neighbours('X'), neighbours('X', 0)], 11],
])('a company finds its schedule for reports %s, on screens as on paper', async (_, named, rows, id) => {
  const { service, services, db } = await open({
    QN_PRICE_SCHEDULES: rows.map((row, rank) => ({ ID: 11 + rank, ...row })),
  });
  // Without a WHERE, each parameter row takes the reference, so it doesn't matter which one the
  // company reads.
  await db.query('UPDATE QNM_APPLICATION_PARAMS SET VALUE = ?', [named]);
  const [graph, estates] = await services.get(['visit/visit-info-service', 'estate-store']);
  const company = await estates.get({ id: COMPANY });
  // A null schedule becomes undefined through `?.`, which is what the cases that find nothing
  // expect.
  expect((await service.getPriceScheduleIF(COMPANY))?.get('id')).toBe(id);
  expect((await graph.getIFPriceSchedule(company))?.get('id')).toBe(id);
});

test('gives withdrawal orders their line and their room as they are now, and writes nothing', async () => {
  const { service, visit, db, writes } = await open(inspectedHome(MOVE_OUT));
  expect(await service.getWithdrawalOrderList(visit)).toEqual([]);
  await db.query(`UPDATE QN_VISIT_WORKS SET WITHDRAWAL_ORDER = 1 WHERE TYPE = 'W'`);
  const printed = async () =>
    (await service.getWithdrawalOrderList(visit)).map((order) => [
      order.get('visitRoom.room.label'),
      order.get('priceScheduleLine.article.buildingTrade.label'),
      order.get('priceScheduleLine.priceSchedule.label'),
      order.get('totalAmount'),
    ]);
  expect(await printed()).toEqual(Array(2).fill(['Cuisine', 'Menuiserie', 'Menuiserie Roux', 180]));

  await db.query(`UPDATE QN_VISIT_ROOMS SET ID_ROOM = ${ROOM.cellar}`);
  await db.query('UPDATE QN_PRICE_SCHEDULE_LINES SET SUPPLY_COST = 200');
  // The room is read afresh, while the amount stays at 180 although the supply cost of the lines
  // has changed.
  expect(await printed()).toEqual(Array(2).fill(['Cave', 'Menuiserie', 'Menuiserie Roux', 180]));
  visit.set('status', 'V');
  expect((await printed()).map((order) => order.at(-1))).toEqual([180, 180]);
  expect(await writes()).toEqual([]);

  // A null visit must be refused: an empty list would pass for a visit without orders.
  await expect(service.getWithdrawalOrderList(null)).rejects.toMatchObject({ code: 'NOT_FOUND' });
});

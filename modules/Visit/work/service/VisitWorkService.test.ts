import { expect, test } from 'vitest';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { openVisits } from 'visit/testing/openVisits';
import { COMPANY, MOVE_OUT, ROOM, type Tables } from 'visit/testing/smallAgency';

async function open(more: Tables = {}) {
  const device = await openVisits(more);
  const [service, visits] = await device.services.get(['visit-work-service', 'visit-store']);
  return { ...device, service, visit: visits.create().set('id', MOVE_OUT) };
}

/** The company names one reference, and has schedules numbered from 11 with the others. */
async function findSchedule(named: string, references: string[]) {
  const { service, db } = await open({
    QN_PRICE_SCHEDULES: references.map((REFERENCE, rank) => ({ ID: 11 + rank, REFERENCE })),
  });
  await db.query('UPDATE QNM_APPLICATION_PARAMS SET VALUE = ?', [named]);
  return (await service.getPriceScheduleIF(COMPANY))?.get('id');
}

test.each([
  ['EDL_1', ['EDL-1', 'EDL_1', 'edl_1'], 12],
  ['EDL_1', ['EDL-1'], undefined],
  ['', [''], undefined],
])('finds the schedule for reports by its exact reference: %j among %j', async (named, references, id) => {
  expect(await findSchedule(named, references)).toBe(id);
});

test('trusts neither of two schedules with the same reference', async () => {
  await expect(findSchedule('EDL', ['EDL'])).rejects.toMatchObject({ code: 'SEVERAL_SCHEDULES' });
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
  expect(await printed()).toEqual(Array(2).fill(['Cave', 'Menuiserie', 'Menuiserie Roux', 180]));
  visit.set('status', 'V');
  expect((await printed()).map((order) => order.at(-1))).toEqual([180, 180]);
  expect(await writes()).toEqual([]);

  await db.query('DELETE FROM QN_PRICE_SCHEDULE_LINES');
  await expect(printed()).rejects.toMatchObject({ code: 'NOT_FOUND' });
  await expect(service.getWithdrawalOrderList(null)).rejects.toMatchObject({ code: 'NOT_FOUND' });
});

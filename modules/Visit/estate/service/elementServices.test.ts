import { expect, test } from 'vitest';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { openVisits } from 'visit/testing/openVisits';
import { MOVE_IN, MOVE_OUT, TRADE, type Tables } from 'visit/testing/smallAgency';

const [KITCHEN, HALL] = [101, 102];
const PICTOGRAMS = {
  QNR_FICHIERS: [{ ID: 1, REFTABLE: 'QN_PICTOGRAMS', REFID: 7, REFSUBID: 1, DONNEES: 'tuyau' }],
  QN_BUILDING_TRADES: [{ ID: TRADE.plumbing, LABEL: 'Plomberie', CODE: 'PLO', ID_PICTOGRAM: 7 }],
};

async function open(more: Tables = {}) {
  const device = await openVisits(inspectedHome(MOVE_IN));
  await device.add(PICTOGRAMS);
  await device.add(more);
  return device;
}

test('the elements of a room come as plain records, main trades alone with what hangs under them', async () => {
  const { services } = await open();
  const [rooms, trades, components] = await services.get([
    'visitRoom-service',
    'visitBuildingTrade-service',
    'visitComponent-service',
  ]);
  const records = await rooms.listVisitRoomsByVisitEstate(MOVE_IN, true);
  expect(
    records?.map((record) => [
      record.room?.get('label'),
      record.prevGeneralState?.get('label'),
      record.buildingTrades?.map((trade) => [
        trade.buildingTrade.get('label'),
        trade.pictogram?.get('donnees'),
        trade.components?.map(({ component }) => component?.get('label')),
      ]),
    ]),
  ).toEqual([
    [
      'Cuisine',
      'Bon état',
      [
        ['Plomberie', 'tuyau', ['Tuyau', 'Robinet', 'Évier']],
        ['Menuiserie', undefined, ['Porte']],
      ],
    ],
    // Its trades are all sub-trades.
    ['Entrée', 'Bon état', undefined],
  ]);
  expect([
    await trades.listVisitBtByVisitRoom(HALL),
    await trades.listVisitBtByVisitRoom(999),
    await rooms.listVisitRoomsByVisitEstate(MOVE_OUT),
    (await rooms.getVisitRoom(KITCHEN)).buildingTrades,
    await rooms.getVisitRoomMetersByIdVisitRoom(HALL),
  ]).toEqual([[], null, null, null, []]);
  const tap = await components.getVisitComponent(102);
  const joinery = await trades.getVisitBuildingTrade(103);
  expect([
    [tap.localization?.get('label'), tap.visitRoomComponentComments.map((comment) => comment.get('comment'))],
    joinery.visitRoomBuildingTradeComments.map((comment) => comment.get('comment')),
  ]).toEqual([['Mur', ['Fuit']], ['Vernie']]);
  await expect(rooms.getVisitRoom(999)).rejects.toThrow();
});

test('what a home and a room lack is offered, also beside a room whose kind is unknown', async () => {
  const { services } = await open({
    QN_VISIT_ROOMS: [{ ID: 900, ID_VISIT_ESTATE: MOVE_IN, ID_ROOM: null }],
  });
  const [rooms, trades] = await services.get(['visitRoom-service', 'visitBuildingTrade-service']);
  const offered = async (text?: string) => [
    (await rooms.listAvailableRooms(MOVE_IN, text))?.map(({ room }) => room.get('label')),
    (await trades.listAvailableBuildingTrades(HALL, text))?.map((each) => each.buildingTrade.get('label')),
  ];
  expect([await offered(), await offered('MENUI')]).toEqual([
    [['Cave'], ['Menuiserie', 'Plomberie']],
    [undefined, ['Menuiserie']],
  ]);
});

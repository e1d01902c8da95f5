/*
 * Runs the estate service, the logo service and a number of stores on the data of the small
 * agency. Each test opens its own services through `openVisits`, passing the rows its case needs
 * by table name. Many expectations compare only ids, so they have to be read together with those
 * rows and the constants of `smallAgency`.
 */
import { expect, test } from 'vitest';
import { openVisits } from 'visit/testing/openVisits';
import {
  COMPANY,
  COMPONENT,
  ENTRANCE,
  HOME,
  LINE,
  PROGRAM,
  ROOM,
  SCHEDULE,
  TRADE,
} from 'visit/testing/smallAgency';

/**
 * Keeps the order of the result, so an expectation checks the sorting as well as the choice of
 * rows.
 */
const ids = async (rows: Promise<{ get(name: 'id'): number | null }[]>) =>
  (await rows).map((row) => row.get('id'));

test('a housing is completed with the levels that are asked for', async () => {
  const { services } = await openVisits();
  const [service, estates] = await services.get(['estate-service', 'estate-store']);
  // Reads the housing again on each call: a `programEstate` left by the first call would spoil the
  // second, where it has to be null.
  const complete = async (levels?: number) =>
    service.getHouseInfo((await estates.get({ id: HOME })) ?? estates.create(), levels);
  const usual = await complete();
  // Without levels the usual ones are linked. The slice is not among them, so it stays null
  // although the tree has one.
  expect([
    usual.get('programEstate.id'),
    usual.get('sliceEstate'),
    usual.get('addressEstate.address.ville'),
  ]).toEqual([PROGRAM, null, 'Sète']);
  expect([
    usual.houseDetail?.get('houseType.code'),
    usual.get('addressEstate')?.addressDetail?.get('digicode'),
  ]).toEqual(['T3', '12A4']);
  const slice = await complete(service.LEVEL.TRANCHE);
  expect([slice.get('programEstate'), slice.get('sliceEstate.code')]).toEqual([null, 'T1']);
});

// In the second tree the climb breaks at the entrance, whose parent 99 has no row. In the third
// the entrance hangs below its own housing, so a climb that did not notice would never end. Both
// must give no company instead of failing.
test.each([
  ['is whole', [], COMPANY, '012 Les Tilleuls'],
  ['has lost a node', [{ ID: ENTRANCE, TYPE: 'A', PARENT_ID: 99 }], undefined, ''],
  ['runs in a circle', [{ ID: ENTRANCE, TYPE: 'A', PARENT_ID: HOME }], undefined, expect.any(String)],
])('every question about a tree that %s is answered', async (_, QN_PATRIMOINES, company, label) => {
  const { services } = await openVisits({ QN_PATRIMOINES });
  const [service, estates] = await services.get(['estate-service', 'estate-store']);
  expect((await estates.getEstate(await estates.get({ id: HOME }), 'S'))?.get('id')).toBe(company);
  // The floor is the direct parent of the housing, below the damaged entrance, so its code is
  // found in all three trees.
  expect(await service.getHousingAddress(HOME)).toMatchObject({ label, floor: '03' });
});

// Files of two tables share the `REFID` 5, so only `REFTABLE` tells the logo from a pictogram. An
// estate without an attachment gives null, while no estate at all is an error.
test('a company’s logo is the file of its own first attachment', async () => {
  const { services } = await openVisits({
    QN_PATRIMOINES_FICHIERS: [5, 6].map((ID) => ({ ID, ID_PATRIMOINE: COMPANY })),
    QNR_FICHIERS: ['QN_PICTOGRAMS', 'QN_PATRIMOINES_FICHIERS'].map((REFTABLE) => ({
      REFTABLE,
      REFID: 5,
      NOM: REFTABLE,
    })),
  });
  const [logos, estates] = await services.get(['estate/logo-service', 'estate-store']);
  expect((await logos.getLogo(await estates.get({ id: COMPANY })))?.get('nom')).toBe(
    'QN_PATRIMOINES_FICHIERS',
  );
  expect(await logos.getLogoBase64(await estates.get({ id: PROGRAM }))).toBeNull();
  await expect(logos.getLogo(null)).rejects.toThrow();
});

test('what a visit already has is not offered again', async () => {
  const offered = { ID_SOCIETE: COMPANY, ACTIVE: 1, IF_TYPE: 1 };
  const { services } = await openVisits({
    QN_COMPONENTS: [
      { ...offered, ID: COMPONENT.pipe, LABEL: 'Tuyau', ID_BUILDING_TRADE: TRADE.plumbing, SEPARABLE: 0 },
      { ...offered, ID: 6, LABEL: 'Vanne', ID_BUILDING_TRADE: TRADE.taps, ID_SOCIETE: 99 },
    ],
    QN_ROOM_MODELS: [
      { ID: 1, ID_ROOM: ROOM.kitchen, LABEL: 'Petite' },
      { ID: 2, ID_ROOM: ROOM.hall, LABEL: 'Petite' },
    ],
    // A row without its kind must not hide all others.
    QN_VISIT_ROOMS: [ROOM.kitchen, null].map((ID_ROOM) => ({ ID_VISIT_ESTATE: 1, ID_ROOM })),
    QN_VISIT_ROOM_BUILDING_TRADES: [{ ID_VISIT_ROOM: 1, ID_BUILDING_TRADE: TRADE.joinery }],
    QN_VISIT_ROOM_COMPONENTS: [COMPONENT.pipe, COMPONENT.tap].map((ID_COMPONENT) => ({
      ID_VISIT_ROOM: 1,
      ID_COMPONENT,
    })),
    QN_VISIT_KEYS: [{ ID_VISIT_ESTATE: 1, ID_KEY: 2 }],
  });
  const [rooms, trades, components, keys, models] = await services.get([
    'room-store',
    'buildingTrade-store',
    'component-store',
    'key-store',
    'roomModel-store',
  ]);
  expect(await ids(rooms.listAvailableRooms(1, ''))).toEqual([ROOM.hall, ROOM.cellar]);
  expect(await ids(rooms.listAvailableRooms(1, 'cAv'))).toEqual([ROOM.cellar]);
  // The text "undefined" counts as no search; joinery is missing because room 1 already has it.
  expect(await ids(trades.listAvailableMainBuildingTrade(1, 'undefined'))).toEqual([TRADE.plumbing]);
  expect(await ids(trades.listBuildingTradeWithComponents(1))).toEqual([TRADE.joinery]);
  // Room 1 has both the pipe and the tap, yet only the pipe, with `SEPARABLE` 0, is no longer
  // offered. Component 6 is left out because it belongs to company 99.
  expect(await ids(components.listAvailableComponentByBuildingTrade(1, TRADE.plumbing, COMPANY))).toEqual([
    COMPONENT.tap,
    COMPONENT.sink,
  ]);
  expect(await ids(components.listComponentsByBuildingTrade(TRADE.plumbing, COMPANY, 'u'))).toEqual([
    COMPONENT.pipe,
  ]);
  expect([await ids(keys.listAvailableKeys(null, 1)), await ids(keys.orderedList())]).toEqual([[1], [2, 1]]);
  expect(await ids(models.searchRoomModelsByRoom('pet', rooms.create().set('id', ROOM.kitchen)))).toEqual([
    1,
  ]);
});

// Work in room 1 already uses the tap's line, which leaves joinery as the trade with something to
// offer. Schedules attached to the housing's programme count like those attached to nothing;
// attached to the company, they do not.
test.each([
  ['attached to nothing', null, undefined, [TRADE.joinery]],
  ['attached to the programme', PROGRAM, undefined, [TRADE.joinery]],
  ['attached to the company', COMPANY, undefined, []],
  ['left out by the filter', null, { noPriceScheduleIF: true, keywords: 'robinet' }, []],
  ['asked for by the filter', null, { priceScheduleIF: true, keywords: 'porte' }, [TRADE.joinery]],
])('trades with an unused article on schedules %s', async (_, ID_PATRIMOINE, filters, expected) => {
  const { services } = await openVisits({
    QN_ESTATE_PRICE_SCHEDULES: ID_PATRIMOINE
      ? Object.values(SCHEDULE).map((ID_PRICE_SCHEDULE) => ({ ID_PRICE_SCHEDULE, ID_PATRIMOINE }))
      : [],
    QN_VISIT_WORKS: [{ ID_VISIT_ROOM: 1, ID_PRICE_SCHEDULE_LINE: LINE.tap }],
  });
  const trades = await services.get('buildingTrade-store');
  expect(await ids(trades.listAvailableArticleBuildingTrades(1, HOME, SCHEDULE.reports, filters))).toEqual(
    expected,
  );
});

// Some later rows must not count: the tenant of 2025 has the status S, not P, and the reading of
// 2019-04-01 is not historized, as its rank 2 fails `rank < 2`.
test('the latest of tenants, readings and prices is found by its date', async () => {
  const { services } = await openVisits({
    QN_COMPOSITION: [
      ['P', '2023-01-01'],
      ['S', '2025-01-01'],
      ['P', '2021-01-01'],
    ].map(([STATUT, DATE_ARRIVEE], ID_LOCATAIRE) => ({ ID_CONTRAT: 1, ID_LOCATAIRE, STATUT, DATE_ARRIVEE })),
    QN_METER_DETAILS: ['2019-03-01', '2019-01-05', '2019-04-01'].map((DATE, rank) => ({
      ID_METER: 1,
      DATE,
      HISTORIZED: Number(rank < 2),
    })),
    QN_METER_PRICING: ['2030-01-01', '2020-01-01'].map((DATE) => ({
      ID_METER_TYPE: 1,
      ID_PATRIMOINE: PROGRAM,
      DATE,
    })),
  });
  const [tenants, readings, prices] = await services.get([
    'composition-store',
    'meterDetail-store',
    'meterPricing-store',
  ]);
  expect((await tenants.getLastMainTenant(1))?.get('ingoingDate')).toBe('2023-01-01');
  expect((await readings.getLastHistorized(1)).get('date')).toBe('2019-03-01');
  // A meter without readings gives an empty reading, not null, so `get` needs no check.
  expect((await readings.getLastHistorized(2)).get('date')).toBeNull();
  // The given date is included: the reading of that very day comes back with the later one.
  expect(await ids(readings.listNextMeterDetails(1, '2019-03-01'))).toEqual([1, 3]);
  expect((await prices.getCurrentPricing(1, PROGRAM)).get('date')).toBe('2030-01-01');
});

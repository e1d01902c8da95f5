/*
 * Runs the services for visit headers, keys and meters against a test database. The tests cover
 * the full header and the empty one, the days of an inspector, the price of missing keys, and
 * readings that point to meters or places the catalogue doesn't know. Several of them change the
 * tables halfway and ask the same service again, to see what is read anew and what is kept.
 */
import { expect, test } from 'vitest';
import { clearCaches } from 'orvane/base/caches';
import { openVisits } from 'visit/testing/openVisits';
import { CLAIRE, COMPANY, MOVE_IN, MOVE_OUT } from 'visit/testing/smallAgency';

test('the header says who lives where', async () => {
  const { services, add } = await openVisits();
  const service = await services.get('visitInventoryOfFixtures-service');
  const { housing, visitIf, idCompany } = await service.getVisitHeaderById(`${MOVE_OUT}`);
  expect(housing).toMatchObject({
    label: '012 Les Tilleuls',
    floor: '03',
    stairs: '2',
    building: 'B',
    digicode: '12A4',
  });
  expect([housing.address?.get('ville'), visitIf?.tenant?.get('nom'), idCompany]).toEqual([
    'Sète',
    'Lenoir',
    COMPANY,
  ]);

  // A second main tenant on the same contract, with a later arrival: the next header has to name
  // Roy, so the tenancy can't be kept from the first call.
  await add({
    QNR_IDENTITES: [{ ID: 22, NOM: 'Roy' }],
    QN_COMPOSITION: [{ ID_CONTRAT: 1, ID_LOCATAIRE: 22, STATUT: 'P', DATE_ARRIVEE: '2024-05-01' }],
  });
  expect((await service.getVisitHeaderByIdVisitEstate(MOVE_OUT)).visitIf?.tenant?.get('nom')).toBe('Roy');
});

test('a visit without home or record has an empty header, and is on no day’s list', async () => {
  const { services } = await openVisits({
    QN_VISITS: [{ ID: 3, ID_COWORKER: CLAIRE, VISIT_DATE: '2026-07-01' }],
  });
  const service = await services.get('visitInventoryOfFixtures-service');
  expect(await service.getVisitHeaderById(3)).toMatchObject({
    housing: { estate: null, label: '', floor: null },
    visitIf: null,
    idCompany: null,
  });
  await expect(service.getVisitHeaderById(4)).rejects.toThrow('Visite introuvable');
  // Visit 3 is Claire's too, but without home and record it yields no data. It was alone on
  // 2026-07-01, so that whole day is left out.
  expect((await service.listVisits(CLAIRE))?.map(({ date }) => date)).toEqual(['2020-03-02', '2026-06-30']);
  expect(await service.listVisits(12)).toBeNull();
  expect((await service.getVisitById(MOVE_IN))?.dateIn).toBe('2020-03-02');
});

test('missing keys cost what the last synchronisation has said', async () => {
  const { services, add } = await openVisits();
  const [service, store] = await services.get(['visitInventoryOfFixtures-service', 'visitKey-store']);
  const price = async (givenQuantity: number, returnedQuantity: number) =>
    (
      await service.getVisitKeyInfo(store.create().fromArray({ idKey: 2, givenQuantity, returnedQuantity }))
    ).get('totalPrice');
  // Two keys are missing of three, for 9 in total, so 4.5 each. Five returned of three given cost
  // 0, not a negative amount.
  expect([await price(3, 1), await price(3, 5)]).toEqual([9, 0]);
  await add({ QN_KEYS: [{ ID: 2, PRICE: 6 }] });
  // The service looks keys up through a cache, which still remembers that key 2 was not found.
  // Once it is emptied the new price counts: 2 × 6 = 12.
  clearCaches();
  expect(await price(3, 1)).toBe(12);
});

test('a reading keeps the ids of what the catalogue lacks, and is linked once a failed read works again', async () => {
  const { services, hide, rows } = await openVisits({
    QN_VISIT_METERS: [
      { ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_METER: 1, ID_METER_TYPE: 1, ID_METER_LOCATION: 2 },
      { ID: 2, ID_VISIT_ESTATE: MOVE_OUT, ID_METER: 77, ID_METER_TYPE: 2, ID_METER_LOCATION: 88 },
    ],
  });
  const meters = await services.get('VisitIFSpecific-service');
  // Types are linked to their natures as they load, so hiding this one table makes the whole
  // listing fail. The same service must succeed after `show`: a failed load may not be remembered.
  const show = await hide('QN_METER_TYPE_NATURES');
  await expect(meters.listVisitMeterByIdVisitEstate(MOVE_OUT)).rejects.toThrow();
  await show();
  const readings = await meters.listVisitMeterByIdVisitEstate(MOVE_OUT);
  expect(
    readings.map((one) => [
      one.get('meter.number'),
      one.get('meterType.meterTypeNature.code'),
      one.get('meterLocation.label'),
    ]),
  ).toEqual([
    ['EF-1', 'O', 'Cave'],
    [null, 'P', null],
  ]);

  const [moved, unknown] = readings;
  if (moved && unknown)
    await Promise.all([
      meters.saveVisitMeter(moved.set('idMeterLocation', 1)),
      meters.saveVisitMeter(unknown),
    ]);
  expect(moved?.get('meterLocation.label')).toBe('Palier');
  // Meter 77 and location 88 have nothing to link to, yet saving the reading must leave both ids
  // in its row.
  expect(await rows('SELECT ID_METER, ID_METER_LOCATION FROM QN_VISIT_METERS')).toEqual([
    { ID_METER: 1, ID_METER_LOCATION: 1 },
    { ID_METER: 77, ID_METER_LOCATION: 88 },
  ]);
});

import { expect, test } from 'vitest';
import { openVisits } from 'visit/testing/openVisits';
import { CLAIRE, HOME, MOVE_IN, MOVE_OUT } from 'visit/testing/smallAgency';

const OTHERS = [
  { ID: 3, VISIT_DATE: '2026-06-30', VISIT_TIME: '14:00', ID_COWORKER: 12, home: HOME },
  { ID: 4, VISIT_DATE: '2026-06-30', VISIT_TIME: '08:00', ID_COWORKER: CLAIRE, home: HOME },
  { ID: 5, VISIT_DATE: '2026-06-30', VISIT_TIME: '09:00', ID_COWORKER: CLAIRE, home: 9 },
];

async function open() {
  const device = await openVisits({
    QN_VISITS: OTHERS,
    QN_VISIT_ESTATES: OTHERS.map(({ ID, home }) => ({ ID, ID_VISIT: ID, ID_PATRIMOINE: home })),
  });
  return { ...device, store: await device.services.get('visit-store') };
}

test('the neighbours of a visit are the nearest of its home, whoever makes them', async () => {
  const { store } = await open();
  const neighbours = async (id: number) => {
    const visit = await store.get({ id });
    return [(await store.getPreviousVisit(visit))?.get('id'), (await store.getNextVisit(visit))?.get('id')];
  };
  expect(await neighbours(MOVE_OUT)).toEqual([4, 3]);
  expect(await neighbours(MOVE_IN)).toEqual([undefined, 4]);
  expect(await neighbours(5)).toEqual([undefined, undefined]);
});

test('an inspector’s visits come in the order of the day; a failed read is not a day off', async () => {
  const { store, hide } = await open();
  const visits = await store.listCoworkerVisits(CLAIRE);
  expect(visits.map((visit) => visit.get('id'))).toEqual([MOVE_IN, 4, 5, MOVE_OUT]);
  await hide('QN_VISITS');
  await expect(store.listCoworkerVisits(CLAIRE)).rejects.toThrow();
  await expect(store.getPreviousVisit(visits[1])).rejects.toThrow();
});

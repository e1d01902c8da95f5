/*
 * Checks how finishing and reopening the steps of a visit changes its status and its record.
 * Besides the resulting values, the tests compare the list of writes, so an update too many or in
 * another order fails them. They cover repeated and simultaneous calls, the parameters that decide
 * whether the status changes too, and a refused write.
 */
import { expect, test } from 'vitest';
import { openVisits } from 'visit/testing/openVisits';
import { COMPANY, MOVE_IN, MOVE_OUT } from 'visit/testing/smallAgency';

/**
 * Opens the database with the given parameters for the company, and a move-in record whose meters
 * are finished and whose e-mail is validated, so that there is something to undo.
 */
async function open(parameters: Record<string, string> = {}) {
  const device = await openVisits({
    QNM_APPLICATION_PARAMS: Object.entries(parameters).map(([KEY, VALUE]) => ({
      KEY,
      VALUE,
      ID_SOCIETE: COMPANY,
    })),
    QN_VISITS_IF: [{ ID: MOVE_IN, TYPE: 'I', METERS_FINISHED: 1, EMAIL_VALIDATED: 1 }],
  });
  const [process, visits, records] = await device.services.get([
    'visit/if/visit-process-service',
    'visit-store',
    'visitIF-store',
  ]);
  const [visit, record] = [await visits.get({ id: MOVE_IN }), await records.get({ id: MOVE_IN })];
  // The record is linked to the visit, so a test can watch on `record` what the service does
  // through `visit`.
  return { ...device, process, visit: visit?.set('visitIF', record), record };
}

test('a status is written once, however often it is tapped', async () => {
  const { process, writes, rows, services } = await open();
  const visit = await (await services.get('visit-store')).get({ id: MOVE_OUT });
  // Two taps at once on one object, then a third by the number as text: together they may cause
  // only one update.
  await Promise.all([process.finishVisitProcess(visit), process.finishVisitProcess(visit)]);
  await process.finishVisitProcess(`${MOVE_OUT}`);
  expect(await writes()).toEqual(['UPDATE QN_VISITS']);
  expect(await rows(`SELECT STATUS FROM QN_VISITS WHERE ID = ${MOVE_OUT}`)).toEqual([{ STATUS: 'V' }]);
});

test('two steps that are finished at once by the visit’s number are both kept', async () => {
  const { process, rows } = await open();
  // Each call gets only the number, not a shared object. If one wrote back a row read before the
  // other had saved, a step would be lost.
  await Promise.all([process.finishKeyProcess(MOVE_IN), process.finishWorkProcess(MOVE_IN)]);
  expect(await rows(`SELECT KEYS_FINISHED, WORKS_FINISHED FROM QN_VISITS_IF WHERE ID = ${MOVE_IN}`)).toEqual([
    { KEYS_FINISHED: 1, WORKS_FINISHED: 1 },
  ]);
});

// Each step moves the status to "E" only under its own parameter; the other one leaves it at "V".
test.each([
  ['unfinishMeterProcess', { MANDATORY_VALIDATION: '1' }, 'E'],
  ['unfinishMeterProcess', { MANDATORY_EMAIL: '1' }, 'V'],
  ['unfinishEmailValidationProcess', { MANDATORY_EMAIL: '1' }, 'E'],
  ['unfinishEmailValidationProcess', { MANDATORY_VALIDATION: '1' }, 'V'],
] as const)('%s with %o leaves the validated visit at "%s"', async (step, parameters, status) => {
  const { process, visit, writes } = await open(parameters);
  await process[step](visit);
  expect(visit?.get('status')).toBe(status);
  // The record is written first, and the visit only when its status has changed.
  expect(await writes()).toEqual(['UPDATE QN_VISITS_IF', ...(status === 'E' ? ['UPDATE QN_VISITS'] : [])]);
});

test('a step that could not be saved is put back, and the next try writes it', async () => {
  const { process, visit, record, refuse, writes } = await open({ MANDATORY_VALIDATION: '1' });
  const allow = await refuse('UPDATE', 'QN_VISITS_IF');
  await expect(process.unfinishMeterProcess(visit)).rejects.toThrow();
  // Both objects must match their rows again after the failure.
  expect([record?.get('metersFinished'), visit?.get('status')]).toEqual([1, 'V']);
  await allow();
  await process.unfinishMeterProcess(visit);
  // The refused update is not in the list.
  expect(await writes()).toEqual(['UPDATE QN_VISITS_IF', 'UPDATE QN_VISITS']);
});

test('a visit that the device does not have is an error', async () => {
  const { process } = await open();
  // 0 and null have to fail just like the unknown number 99, not pass silently.
  for (const visit of [99, 0, null])
    await expect(process.cancelVisitProcess(visit)).rejects.toThrow('Visite introuvable');
});

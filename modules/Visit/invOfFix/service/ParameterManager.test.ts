/*
 * Checks, against a test database, how texts in the parameter table turn into answers for one
 * visit. The first test runs the same series of values through questions that read them
 * differently, and compares the values that switch each one on. The second covers answers that are
 * not yes or no, and the failure for a visit that has no home.
 */
import { expect, test } from 'vitest';
import { openVisits } from 'visit/testing/openVisits';
import { COMPANY, MOVE_OUT } from 'visit/testing/smallAgency';

/**
 * `undefined` means no row at all, which is not the same as a row with an empty text.
 */
const VALUES = [undefined, '', '1', '0', '01', '1.5', 'true'];

test.each([
  ['isConsultationMode', 'CONSULTATION_MODE', ['1', '01', '1.5']],
  ['isConcatenedPrint', 'PRINT_MULTI_PARTS', [undefined, '', '1']],
  ['isFinalStatementEnabled', 'FINAL_STATEMENT', ['1']],
  ['isCommercialDiscountVisible', 'GLOBAL_DISCOUNT', [undefined, '1', '01', '1.5']],
] as const)('%s is on for some values of %s', async (question, KEY, expected) => {
  // Those of another company, and of none, don't count.
  const { services, add } = await openVisits({
    QNM_APPLICATION_PARAMS: [null, 99].map((ID_SOCIETE) => ({ KEY, ID_SOCIETE, VALUE: '1' })),
  });
  const [parameters, db] = await services.get(['visit/if/parameter-manager', 'db']);
  const on = [];
  for (const VALUE of VALUES) {
    // The row of the previous value has to go first, or two would compete; the rows of company 99
    // and of none stay throughout.
    await db.query(`DELETE FROM QNM_APPLICATION_PARAMS WHERE ID_SOCIETE = ${COMPANY}`);
    if (VALUE !== undefined) await add({ QNM_APPLICATION_PARAMS: [{ KEY, VALUE, ID_SOCIETE: COMPANY }] });
    if (await parameters[question](MOVE_OUT)) on.push(VALUE);
  }
  expect(on).toEqual(expected);
});

test('the mode of works and the default localization are the company’s; a visit without a home has none', async () => {
  const { services } = await openVisits({
    QNM_APPLICATION_PARAMS: [{ KEY: 'DEFAULT_LOCALIZATION', VALUE: 'MUR', ID_SOCIETE: COMPANY }],
    QN_LOCALIZATIONS: [{ ID: 2, CODE: 'MUR', LABEL: 'Mur nord' }],
    QN_VISITS: [{ ID: 3 }],
  });
  const parameters = await services.get('visit/if/parameter-manager');
  expect(await parameters.getTenantWorkMode(MOVE_OUT)).toBe('NORMAL');
  expect((await parameters.getDefaultLocalization(MOVE_OUT))?.get('label')).toBe('Mur');
  await expect(parameters.getTenantWorkMode(3)).rejects.toThrow('Logement introuvable');
});

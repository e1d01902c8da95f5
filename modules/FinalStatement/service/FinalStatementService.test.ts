/*
 * Runs the statement service on a small agency's tables and checks the lines that it stores and
 * the balance that follows from them. `open` builds a device from the move-out's tables,
 * `generate` draws the statement up, and `account` reads the stored rows back, so that the tables
 * are checked as well as the visit in memory. The later tests add rows or make a write fail
 * between two generations, to show which lines are replaced and which stay.
 */
import { describe, expect, test } from 'vitest';
import { clearCaches } from 'orvane/base/caches';
import type { DataRecord } from 'orvane/db/record';
import { statementOf, totalsOf } from 'statement/balance';
import { BILLED_WATER, FINISHED, movedOut } from 'statement/testing/movedOut';
import { openGraph } from 'visit/testing/openGraph';
import { CLAIRE, HOME, LINE, MOVE_OUT, PROGRAM, type Tables } from 'visit/testing/smallAgency';

async function open(more: Tables = {}) {
  // A table given in `more` replaces the whole table of that name; its rows are not merged with
  // those of the move-out.
  const device = await openGraph({ ...movedOut(), ...more });
  const service = await device.services.get('statement/final-statement-service');
  return {
    ...device,
    generate: async () => service.generateFinalStatement(await device.visit()),
    account: async () =>
      (await device.rows('SELECT * FROM QN_VISIT_TENANT_STATEMENTS ORDER BY ID')).map(
        (row) => `${String(row['TYPE'])} ${String(row['LABEL'])} ${String(row['TENANT_AMOUNT'])}`,
      ),
  };
}

/**
 * Half a tap, one missing key and the discount, in the order in which they are inserted. The
 * leading M marks them as the device's own.
 */
const ACCOUNT = [
  'M REPARATIONS LOCATIVES EDL 30',
  'M INDEMNISATIONS DES CLES EDL 12.5',
  'M REMISE COMMERCIALE -5',
];

test('the meters, the repairs, the missing keys and the discount join the office’s charges', async () => {
  const { generate, account } = await open();
  const visit = await generate();
  const statement = statementOf(visit, false);
  expect(await account()).toEqual(ACCOUNT);
  // 135 less 120 is 15, at 1.50 gives 22.50. The price of 2 starts on 2026-07-01, a day after the
  // lease ends, so it does not apply.
  expect(statement.visitMeterStatements.map((line) => line.toArray())).toMatchObject([
    {
      idVisitIF: MOVE_OUT,
      idMeter: 1,
      label: 'Eau froide EDL(A12)',
      startDate: '',
      endDate: '2026-06-30',
      startIndex: 120,
      endIndex: 135,
      consumption: 15,
      unitPrice: 1.5,
      tenantAmount: 22.5,
      type: 'M',
      order: '',
    },
  ]);
  expect(totalsOf(statement.visitFinalStatements)).toEqual({
    spendingTotal: 120,
    provisionTotal: -50,
    total: 70,
  });
  // 70 of charges, 22.50 of water, 30 of repairs and 12.50 for the key, less 5. With the flag set,
  // the key's 12.50 is left out: 117.50.
  expect(statement.balance).toBe(130);
  expect(statementOf(visit, true).balance).toBe(117.5);
});

/**
 * Without a residence, a price belongs to none of the home's levels and counts only where those
 * have no price of their own.
 */
const price = (ID: number, DATE: string, UNIT_PRICE: number, ID_PATRIMOINE: number | null = null) => ({
  ID,
  DATE,
  UNIT_PRICE,
  ID_PATRIMOINE,
  ID_METER_TYPE: 1,
});
const OTHER_PROGRAM = 99;
const reading = (row: DataRecord) => ({ QN_VISIT_METERS: [{ ...BILLED_WATER, ...row }] });
const leaseEnd = (DATE_FIN: string) => ({ QN_BAUX: [{ ...movedOut()['QN_BAUX']?.[0], DATE_FIN }] });

// Each row expects pairs of consumption and amount; an empty list means that no line is made. A
// reading of 0 is a real one: 0 less 120 is -120, at 1.50 gives -180. A missing previous index
// counts as 0, so all 135 are charged. Of two prices on the same day the first is kept: 15 at 3 is
// 45. A price of the home's own residence wins over a later one from elsewhere, but one that
// starts after the lease does not count, and then the other's 9 applies: 135.
test.each<[string, Tables, number[][]]>([
  ['that has not been read', reading({ CURRENT_VALUE: null }), []],
  ['read as 0', reading({ CURRENT_VALUE: 0 }), [[-120, -180]]],
  ['without a previous index', reading({ PREV_VALUE: null }), [[135, 202.5]]],
  ['with decimals', reading({ PREV_VALUE: 120.1, CURRENT_VALUE: 135.35 }), [[15.25, 22.875]]],
  ['of the tenant’s own', reading({ ID_METER_TYPE: 2 }), []],
  ['whose reading has no type', reading({ ID_METER_TYPE: null }), [[15, 22.5]]],
  ['that the office does not know', reading({ ID_METER: null }), []],
  ['under a lease without end', leaseEnd('0000-00-00'), []],
  ['priced only after the lease', leaseEnd('2024-12-31'), []],
  [
    'with two prices on the last day',
    { QN_METER_PRICING: [price(1, '2025-01-01', 1), price(2, '2026-06-30', 3), price(3, '2026-06-30', 4)] },
    [[15, 45]],
  ],
  [
    'that has risen in another residence',
    { QN_METER_PRICING: [price(1, '2024-01-01', 3, PROGRAM), price(2, '2026-01-01', 9, OTHER_PROGRAM)] },
    [[15, 45]],
  ],
  [
    'that its own residence has no price for yet',
    { QN_METER_PRICING: [price(1, '2026-07-01', 3, PROGRAM), price(2, '2026-01-01', 9, OTHER_PROGRAM)] },
    [[15, 135]],
  ],
  [
    'of a flat that is let with a garage',
    { QN_BAUX: [...(movedOut()['QN_BAUX'] ?? []), { ID: 2, ID_CONTRAT: 1, ID_LOGEMENT: HOME + 1 }] },
    [[15, 22.5]],
  ],
])('a meter %s', async (_, more, expected) => {
  const { generate } = await open(more);
  const lines = statementOf(await generate(), false).visitMeterStatements;
  expect(lines.map((line) => [line.get('consumption'), line.get('tenantAmount')])).toEqual(expected);
});

// One generation deletes one meter line and three account lines, then inserts as many. The two
// that start together must run one after the other: mixed, both would find the same old lines and
// each would add its own. The rent of type C is not the device's and stays.
test('generations replace the device’s lines alone, also when they overlap', async () => {
  const { generate, account, writes } = await open({
    QN_VISIT_TENANT_STATEMENTS: [
      { ID: 1, ID_VISIT_IF: MOVE_OUT, TYPE: 'C', LABEL: 'Loyer', TENANT_AMOUNT: 9 },
    ],
  });
  await generate();
  // Takes the first generation's writes out of the log, so that only the two overlapping ones are
  // compared below.
  await writes();
  await Promise.all([generate(), generate()]);
  const tables = ['METER', 'TENANT', 'TENANT', 'TENANT'].map((name) => `QN_VISIT_${name}_STATEMENTS`);
  const run = ['DELETE', 'INSERT'].flatMap((write) => tables.map((table) => `${write} ${table}`));
  expect(await writes()).toEqual([...run, ...run]);
  expect(await account()).toEqual(['C Loyer 9', ...ACCOUNT]);
});

// The line is still written, with 0, because the account has its three lines whatever their
// amounts.
test('a tenant who moves in owes nothing for the keys', async () => {
  const { generate, account } = await open({ QN_VISITS_IF: [{ ...FINISHED, TYPE: 'I' }] });
  await generate();
  expect(await account()).toContain('M INDEMNISATIONS DES CLES EDL 0');
});

const DEARER_KEY = { QN_KEYS: [{ ID: 1, LABEL: 'Badge', PRICE: 40 }] };

// A closed visit that already has lines of the device skips the replacement, so the dearer key
// changes neither the balance nor the table, and nothing is written.
test.each(['V', 'A'])('what was drawn up before a visit was closed at "%s" stays', async (STATUS) => {
  const { generate, account, add, writes } = await open();
  await generate();
  await writes();
  await add({ ...DEARER_KEY, QN_VISITS: [{ ID: MOVE_OUT, ID_COWORKER: CLAIRE, STATUS }] });
  // The new status and price were put straight into the tables; what was cached before must not
  // hide them.
  clearCaches();
  expect(statementOf(await generate(), false).balance).toBe(130);
  expect([await account(), await writes()]).toEqual([ACCOUNT, []]);
});

describe('finishing a visit', () => {
  /** With a repair that was added once the statement stood. */
  async function openLater(isDrawnUp = true) {
    const device = await open();
    const process = await device.services.get('visit/if/visit-process-service');
    // Drawn up before the repair of 120 is added, so the stored statement still says 30.
    if (isDrawnUp) await device.generate();
    const repair = { ID: 9, TYPE: 'T', ID_VISIT_ROOM: 201, ID_PRICE_SCHEDULE_LINE: LINE.door };
    const price = { QUANTITY: 1, TENANT_PART: 100, TOTAL_AMOUNT: 120, TENANT_AMOUNT: 120 };
    await device.add({ QN_VISIT_WORKS: [{ ...repair, ...price }] });
    const visit = await device.visit();
    return { ...device, visit, finish: () => process.finishVisitProcess(visit) };
  }

  test('draws its statement up anew, also when a step was taken up again', async () => {
    const { finish, visit, account } = await openLater();
    // An open step would refuse a generation asked for on the screen. Finishing does not check the
    // steps, so the statement is renewed all the same: 30 and 120 make 150.
    visit.get('visitIF')?.set('keysFinished', 0);
    await finish();
    expect(visit.get('status')).toBe('V');
    expect(await account()).toEqual(['M REPARATIONS LOCATIVES EDL 150', ...ACCOUNT.slice(1)]);
  });

  test('fails with the visit still open, and the old statement whole, when that can’t be stored', async () => {
    const { finish, visit, account, refuse } = await openLater();
    // The discount is the last line to be inserted, so the old lines are deleted and others are
    // already written when this fails. All of that has to be undone.
    await refuse('INSERT', 'QN_VISIT_TENANT_STATEMENTS', "NEW.LABEL LIKE 'REMISE%'");
    await expect(finish()).rejects.toThrow('Le décompte de sortie n’a pas pu être mis à jour.');
    expect([visit.get('status'), await account()]).toEqual(['E', ACCOUNT]);
    // The visit in memory must not keep half of the new statement either.
    expect(statementOf(visit, false).balance).toBe(130);
  });

  // Finishing renews a statement only if the device already has lines in it; here there are none,
  // so the table stays empty.
  test('draws up none that nobody has asked for', async () => {
    const { finish, account } = await openLater(false);
    await finish();
    expect(await account()).toEqual([]);
  });
});

test('a step that is not validated refuses the generation before anything is written', async () => {
  const { generate, writes } = await open({ QN_VISITS_IF: [{ ...FINISHED, METERS_FINISHED: 0 }] });
  await expect(generate()).rejects.toMatchObject({
    errorMessage: expect.stringContaining('clés, compteurs et travaux doivent être validées') as string,
  });
  expect(await writes()).toEqual([]);
});

// The deletions come first, so a refused one stops the run before an insertion. Otherwise the
// three lines would stand twice.
test('a line that can’t be deleted fails the generation, and nothing is charged twice', async () => {
  const { generate, account, refuse } = await open();
  await generate();
  await refuse('DELETE', 'QN_VISIT_TENANT_STATEMENTS');
  await expect(generate()).rejects.toMatchObject({ code: 'NOT_DELETED' });
  expect(await account()).toEqual(ACCOUNT);
});

// 145 less 120 is 25, at 1.50 gives 37.50. That is 15 more than before, which takes the balance
// from 130 to 145.
test('a reading taken since the last generation counts', async () => {
  const { generate, graph, add } = await open();
  await generate();
  await add(reading({ CURRENT_VALUE: 145 }));
  // The reading was changed in the table alone; the meters that the graph holds are dropped so
  // that it is read again.
  graph.clearMetersCache();
  expect(statementOf(await generate(), false).balance).toBe(145);
});

// The tap's 30, two doors at 120 each and the 7 stored with the repair that has no price line make
// 277.
test('every repair counts: on a folded sub-trade, on a component that no trade shows, without a price line', async () => {
  const repair = { TYPE: 'T', ID_PRICE_SCHEDULE_LINE: LINE.door, QUANTITY: 1, TENANT_PART: 100 };
  const { generate, account, add } = await open();
  await add({
    QN_VISIT_WORKS: [
      { ...repair, ID: 1, ID_VISIT_ROOM_BUILDING_TRADE: 201 },
      { ...repair, ID: 2, ID_VISIT_ROOM_COMPONENT: 207 },
      { ...repair, ID: 3, ID_VISIT_ROOM: 201, ID_PRICE_SCHEDULE_LINE: 99, TOTAL_AMOUNT: 7, TENANT_AMOUNT: 7 },
    ],
  });
  await generate();
  expect(await account()).toContain('M REPARATIONS LOCATIVES EDL 277');
});

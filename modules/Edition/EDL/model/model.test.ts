/*
 * Checks the two edition models on the tables of a tenant's move-out. The observations are
 * generated once and compared level by level, from the estates above the home down to the
 * component labels. The account is worked out through accountOf, which lays a test's own tables
 * over the common ones; key and readings build such tables for the cases at the end.
 */
import { expect, test } from 'vitest';
import type { DataRecord } from 'orvane/db/record';
import { switchedOn } from 'edition/testing/openReport';
import { BILLED_WATER, FINISHED, movedOut } from 'statement/testing/movedOut';
import { openGraph } from 'visit/testing/openGraph';
import { HOME, MOVE_OUT, type Tables } from 'visit/testing/smallAgency';

test('the observations come with the estate above the home, and with what each row names', async () => {
  const { services, visit } = await openGraph(movedOut());
  const model = await services.get('edition/EDL/model/ConstatEdition');
  const { estateInfo, visitEstateInfo } = await model.generate(await visit());
  // The entries are compared as a list, so the order counts too: the climb has to start at the
  // housing and end at the company.
  expect(Object.entries(estateInfo).map(([level, estate]) => [level, estate.get('type')])).toEqual([
    ['logement', 'L'],
    ['etage', 'E'],
    ['adresse', 'A'],
    ['ensemble', 'B'],
    ['tranche', 'T'],
    ['programme', 'P'],
    ['uniteDeGestion', 'U'],
    ['societe', 'S'],
  ]);
  const [kitchen, hall] = visitEstateInfo.visitRoomInfo;
  expect([kitchen, hall].map((each) => each?.room?.get('label'))).toEqual(['Cuisine', 'Entrée']);
  expect([kitchen?.generalState?.get('id'), kitchen?.prevGeneralState?.get('id')]).toEqual([2, 1]);
  // The sink of the hall has its sub-trade's entry, and the tap its own.
  const outline = [kitchen, hall].map((each) =>
    each?.visitRoomBuildingTradeInfo.map(({ buildingTrade, visitRoomComponentInfo }) => [
      buildingTrade?.get('label'),
      ...visitRoomComponentInfo.map(({ component }) => component?.get('label')),
    ]),
  );
  expect(outline).toEqual([
    [
      ['Robinetterie', 'Robinet'],
      ['Plomberie', 'Tuyau', 'Robinet', 'Évier'],
      ['Menuiserie', 'Porte'],
    ],
    [
      ['Sanitaires', 'Évier'],
      ['Robinetterie', 'Robinet'],
    ],
  ]);
});

/**
 * The spread replaces whole tables: rows given for one drop all that movedOut has there, and
 * tables not named keep theirs.
 */
async function accountOf(more: Tables = {}) {
  const { services, visit } = await openGraph({ ...movedOut(), ...more });
  const model = await services.get('edition/EDL/model/FinalStatementEdition');
  return model.getFinalStatementInfos(await visit());
}

// The first four lines stay at zero whatever the rows hold, and debit is 0 on all seven.
test('the account has seven lines', async () => {
  const none = [
    'Estimation loyer',
    'Solde compte locataire',
    'Remboursement dépot de garantie',
    'Décompte intermédiaire',
  ];
  const price = { ID: 1, ID_METER_TYPE: 1, ID_PATRIMOINE: HOME, DATE: '2025-01-01', UNIT_PRICE: 2 };
  expect(await accountOf({ QN_METER_PRICING: [price] })).toEqual([
    ...none.map((label) => ({ label, credit: 0, debit: 0 })),
    { label: 'Clés', credit: 12.5, debit: 0 },
    { label: 'Réparation locatives', credit: 27, debit: 0 },
    { label: 'Décompte fluides', credit: 270, debit: 0 },
  ]);
});

const key = (GIVEN_QUANTITY: number, RETURNED_QUANTITY: number | null) => ({
  QN_VISIT_KEYS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 1, GIVEN_QUANTITY, RETURNED_QUANTITY }],
});
/**
 * IDs follow the order of the arguments, so a case can store its readings in an order other than
 * that of their dates. Of the two prices, the expected sums use the later one, 3.
 */
const readings = (current: number | null, ...rows: DataRecord[]) => ({
  QN_VISIT_METERS: [{ ...BILLED_WATER, CURRENT_VALUE: current }],
  QN_METER_DETAILS: rows.map((row, rank) => ({ ID: rank + 1, ID_METER: 1, ...row })),
  QN_METER_PRICING: [
    { ID: 1, ID_METER_TYPE: 1, ID_PATRIMOINE: HOME, DATE: '2025-01-01', UNIT_PRICE: 9 },
    { ID: 2, ID_METER_TYPE: 1, ID_PATRIMOINE: HOME, DATE: '2026-01-01', UNIT_PRICE: 3 },
  ],
});
/**
 * This row only gives the starting index, 100; its own price of 7 enters none of the expected
 * sums.
 */
const HISTORIZED = { DATE: '2025-01-01', INDEX: 100, UNIT_PRICE: 7, HISTORIZED: 1 };
const [SPRING, SUMMER] = [
  { DATE: '2025-04-01', INDEX: 150, UNIT_PRICE: 1 },
  { DATE: '2025-07-01', INDEX: 170, UNIT_PRICE: 2 },
];

// The stretches add up as (150 - 100) × 1 + (170 - 150) × 2 + (200 - 170) × 3 = 50 + 40 + 90 =
// 180. Taken as stored, with summer before spring, they would give 140 - 20 + 150 = 270, so the
// second of these cases fails without the sort. With no history the index starts at 0, and 40 × 3
// = 120. An unread meter has to give 0, not (0 - 100) × 3 = -300.
test.each<[string, string, Tables, number]>([
  ['more keys returned than given', 'Clés', key(2, 3), -12.5],
  ['keys without a price', 'Clés', { ...key(3, 1), QN_KEYS: [{ ID: 1 }] }, 0],
  [
    'keys that a new tenant has received',
    'Clés',
    { ...key(3, null), QN_VISITS_IF: [{ ...FINISHED, TYPE: 'I' }] },
    0,
  ],
  ['keys charged among the repairs', 'Clés', { ...key(3, 1), ...switchedOn('KEY_TENANT_WORKS') }, 0],
  ['stretches at their own prices', 'Décompte fluides', readings(200, HISTORIZED, SPRING, SUMMER), 180],
  ['readings stored in another order', 'Décompte fluides', readings(200, SUMMER, SPRING, HISTORIZED), 180],
  ['no reading in the history', 'Décompte fluides', readings(40), 120],
  ['a meter that has not been read', 'Décompte fluides', readings(null, HISTORIZED), 0],
  ['a meter without a price', 'Décompte fluides', { ...readings(40), QN_METER_PRICING: [] }, 0],
])('%s', async (_, label, more, credit) => {
  // A label that matches no line gives undefined, which fails the comparison instead of passing as
  // 0.
  expect((await accountOf(more)).find((line) => line.label === label)?.credit).toBe(credit);
});

/*
 * Runs the whole path from table rows to the XML handed to the device. `openReport` takes a test's
 * own rows and gives `print`, which builds the chosen documents and returns a function that reads
 * values by selector; `choose` leads to the report itself, before it becomes XML. Several tests
 * also generate the statement through its service, on the visit of the screens, to prove that
 * paper and screen agree. The amounts hang together across tests: changing the common figures
 * shifts many expectations.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { clearCaches } from 'orvane/base/caches';
import { openReport, switchedOn } from 'edition/testing/openReport';
import { statementOf } from 'statement/balance';
import { BILLED_WATER, FINISHED } from 'statement/testing/movedOut';
import { elementsFrom, kindOf } from 'visit/estate/elements';
import VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { homeOf, outline } from 'visit/testing/openGraph';
import { COMPANY, COMPONENT, LINE, MOVE_OUT, ROOM, TRADE, type Tables } from 'visit/testing/smallAgency';

/**
 * A row of QN_VISIT_ROOMS, the kitchen as inspected. `ROOM.kitchen` is its entry in the catalogue
 * QN_ROOMS, so the two can't be swapped.
 */
const KITCHEN = 201;
/**
 * A base to spread into rows, which add an ID and the room, trade or component they hang on. A
 * share of 100 on a total of 120 leaves the tenant the full 120.
 */
const REPAIR = {
  TYPE: 'T',
  ID_PRICE_SCHEDULE_LINE: LINE.door,
  QUANTITY: 1,
  TENANT_PART: 100,
  TOTAL_AMOUNT: 120,
  TENANT_AMOUNT: 120,
};

test('the device is handed the whole report, with its name and its signatures', async () => {
  const { print, render } = await openReport({
    QN_VISITS: [{ ID: MOVE_OUT, ID_COWORKER: 11, LABEL: 'S-42', STATUS: 'E' }],
  });
  const read = await print(
    { tenantWorksKeys: true, finalStatement: true },
    { signed: true, tenant: 'data:image/png;base64,AA', coworker: 'data:image/png;base64,BB' },
  );
  // The name is the visit's label, an underscore and the document code. The XML declaration takes
  // 38 characters, the line break 1 and `<edition>` 9, which makes the 48 compared.
  const [filename, xsl, xml] = render.mock.lastCall ?? [];
  expect([filename, xml?.slice(0, 48)]).toEqual([
    'S-42_AL.pdf',
    '<?xml version="1.0" encoding="utf-8"?>\n<edition>',
  ]);
  expect(xsl).toContain('xsl:stylesheet');
  // Charges of 120 less provisions of 50 give the 70. Among the last amounts, repairs of 25 and
  // keys of 12.5 make 37.5, and the words repeat those two sums.
  const expected = {
    'company > libelle': ['Habitat du Sud'],
    'mainSignatory nom': ['Lenoir'],
    'agreement > lease > endDate': ['2026-06-30'],
    'agreement > leases > *': [],
    'visitMeter > meterType > meterTypeNature > code': ['O'],
    'meterPricing > *': [],
    'visitKey > totalPrice': ['12.5'],
    'tenantVisitWork > visitRoom > room > label': ['Cuisine'],
    'visitFinalStatement > label': ['DEPENSES', 'Chauffage', 'PROVISIONS', 'Provisions'],
    'totalvisitFinalStatements > *': ['120', '-50', '70'],
    'finalStatements > total': ['130'],
    finalStatement_totalTenantPartString: ['cent trente euros'],
    'signatures > tenant': ['data:image/png;base64,AA'],
    'choices > *': ['true', 'true'],
    'allAmount > *': [
      '30',
      '60',
      '12.5',
      '25',
      '37.5',
      'vingt-cinq euros',
      'trente-sept euros et cinquante centimes',
    ],
  };
  // The keys of `expected` double as the selectors, so one comparison shows every difference at
  // once.
  const readAll = (from: typeof read) =>
    Object.fromEntries(Object.keys(expected).map((path) => [path, from(path)]));
  expect(readAll(read)).toEqual(expected);
  // By now the screens' graph has hung its prices on the meters' types.
  expect((await print({ keysMeters: true }))('meterPricing > *')).toEqual([]);
});

// An outline reads rooms(trades(components)), by ID. Under PRINT_VALIDATED_ONLY, component 205 is
// the one finished element left, yet its unfinished trade 204 and room 202 stay to hold it. Two
// keys together give the union of what each lets through, not the overlap.
test.each<[string[], string]>([
  [[], '202(204(206 207 205)) 201(203(204) 202(203 202))'],
  [['PRINT_VALIDATED_ONLY'], '202(204(205))'],
  [['PRINT_WITH_NEW_GENERAL_STATE'], '202'],
  [['PRINT_WITH_NEW_VISIT_COMMENT'], '201(203 202(202))'],
  [['PRINT_VALIDATED_ONLY', 'PRINT_WITH_NEW_VISIT_COMMENT'], '202(204(205)) 201(203 202(202))'],
])('with %j on, the report holds %s', async (keys, printed) => {
  // Room 9 is finished but decommissioned, so it must be missing from every outline, even where
  // finished elements are asked for.
  const { choose, db } = await openReport({
    ...switchedOn(...keys),
    QN_VISIT_ROOMS: [
      { ID: 9, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: 3, FINISHED: 1, DECOMMISSIONING_DATE: '2025-01-01' },
    ],
  });
  // The order counts: the last change marks component 201 as finished again after the one before
  // has reset all components. The other way round, 201 would be unfinished, and its absence would
  // no longer prove that the decommissioning date decides. The date '0000/00/00' stands for none,
  // as rooms 201 and 202 are still printed.
  for (const change of [
    `QN_VISIT_ROOMS SET FINISHED = 0, DECOMMISSIONING_DATE = '0000/00/00' WHERE ID > 9`,
    `QN_VISIT_ROOMS SET ID_GENERAL_STATE = NULL WHERE ID = ${KITCHEN}`,
    `QN_VISIT_ROOM_BUILDING_TRADES SET FINISHED = 0, ID_GENERAL_STATE = NULL`,
    `QN_VISIT_ROOM_COMPONENTS SET FINISHED = (ID = 205), ID_GENERAL_STATE = NULL`,
    `QN_VISIT_ROOM_COMPONENTS SET DECOMMISSIONING_DATE = '2025-01-01', FINISHED = 1 WHERE ID = 201`,
  ])
    await db.query(`UPDATE ${change}`);
  const { json } = await choose({ observations: true }).generate();
  expect(outline(homeOf(json.visit))).toBe(printed);
});

test('what the office has withdrawn from its catalogue stays, on screens as on paper', async () => {
  const { choose, print, db, home } = await openReport();
  await db.query(`DELETE FROM QN_ROOMS WHERE ID = ${ROOM.kitchen}`);
  await db.query(`DELETE FROM QN_BUILDING_TRADES WHERE ID = ${TRADE.joinery}`);
  await db.query(`DELETE FROM QN_COMPONENTS WHERE ID = ${COMPONENT.sink}`);
  const { json } = await choose({ observations: true }).generate();
  // The report reads its own copy of the visit, the screens use another, so both have to survive
  // the deletions.
  for (const shown of [homeOf(json.visit), await home()]) {
    const elements = elementsFrom(shown);
    // Two rooms and three trades are left once components are taken out. The 12 elements in all
    // mean that seven components remain, the sink without a catalogue entry among them.
    expect(
      elements.filter((each) => !(each instanceof VisitRoomComponent)).map((each) => kindOf(each).label),
    ).toEqual(['Entrée', 'Plomberie', 'Pièce n° 2', 'Corps d’état n° 1', 'Plomberie']);
    expect(elements).toHaveLength(12);
  }
  // The kitchen's numbered label comes twice because the repair listed for the tenant repeats its
  // room.
  const read = await print({ observations: true, tenantWorks: true });
  expect(read('visitRoom > room > label')).toEqual(['Entrée', 'Pièce n° 2', 'Pièce n° 2']);
});

test('the annex holds each new photo once, under what leads to it; other documents read none', async () => {
  const { print, render, add } = await openReport({
    QNR_FICHIERS: [{ ID: 1, REFTABLE: 'QN_VISIT_COMMENTS', REFID: 207, DONNEES: btoa('old') }],
  });
  const read = await print({ observationAnnex: true });
  expect(read('visitPhoto label')).toEqual(['Observation générale', 'Cuisine', 'Plomberie', 'Robinet']);
  expect(read('visitPhoto comment')).toHaveLength(4);
  expect(read('visitPhoto text')).toEqual(['Propre', 'Fuit']);
  expect(read('visitPhoto photo')[1]).toBe(`data:image/jpeg;base64,${btoa('photo 202')}`);
  // Splitting on the photo's data gives two pieces only when it occurs exactly once.
  expect(render.mock.lastCall?.[2].split(btoa('photo 202'))).toHaveLength(2);

  // With its data emptied, the photo stops the annex, and the message gives the path to it, room
  // first.
  await add({ QNR_FICHIERS: [{ ID: 202, REFTABLE: 'QN_VISIT_COMMENTS', REFID: 202, DONNEES: '' }] });
  await expect(print({ observationAnnex: true })).rejects.toThrow('« Cuisine, Robinet » est illisible');
  // The same broken photo does no harm here: without the annex the element is printed empty.
  expect((await print({ observations: true }))('visitPhoto')).toEqual(['']);
});

test('works are listed by room, trade and article', async () => {
  const { print } = await openReport({
    QN_VISIT_WORKS: [
      { ...REPAIR, ID: 1, ID_VISIT_ROOM_COMPONENT: 204, WITHDRAWAL_ORDER: 1 },
      {
        ...REPAIR,
        ID: 2,
        ID_VISIT_ROOM_COMPONENT: 205,
        WITHDRAWAL_ORDER: 1,
        ID_PRICE_SCHEDULE_LINE: LINE.tap,
      },
      { ...REPAIR, ID: 3, ID_VISIT_ROOM_COMPONENT: 207 },
    ],
  });
  // Works 3 and 2 hang on components of trade 204 in room 202, which comes before the kitchen in
  // the outlines above, so they lead; 1 and 201 follow.
  const read = await print({ tenantWorks: true, withdrawalOrder: true });
  expect(read('tenantVisitWork > id')).toEqual(['3', '2', '1', '201']);
  // Only the works with WITHDRAWAL_ORDER set are listed, in the same order as among the repairs.
  expect(read('withdrawalOrders > * > id')).toEqual(['2', '1']);
  // Keys count in the amounts only when `tenantWorksKeys` is chosen; here they are 0.
  expect(read('keysAmount')).toEqual(['0']);
});

// Keys charged among the repairs leave the statement, or they would be asked for twice: 130 less
// 12.5 is 117.5. The other two cases share one balance, so the place where a repair hangs doesn't
// change what it costs.
test.each<[string, Tables, number]>([
  ['keys charged among the repairs', switchedOn('KEY_TENANT_WORKS'), 117.5],
  [
    'a repair on a folded sub-trade',
    { QN_VISIT_WORKS: [{ ...REPAIR, ID: 1, ID_VISIT_ROOM_BUILDING_TRADE: 201 }] },
    250.41,
  ],
  [
    'a repair that no trade shows',
    { QN_VISIT_WORKS: [{ ...REPAIR, ID: 1, ID_VISIT_ROOM_COMPONENT: 207 }] },
    250.41,
  ],
])(
  'with %s, the paper has one amount of repairs, and the balance of the screen',
  async (_, more, balance) => {
    const { print, services, visit } = await openReport(more);
    const [statement, parameters] = await Promise.all([
      services.get('statement/final-statement-service'),
      services.get('visit/if/parameter-manager'),
    ]);
    // The screen's balance is taken before anything is printed, so the build for paper can't have
    // influenced it.
    const shown = await statement.generateFinalStatement(await visit());
    expect(statementOf(shown, await parameters.isKeyTenantWorkManagement(shown)).balance).toBe(balance);
    const read = await print({ tenantWorks: true, finalStatement: true });
    expect(read('finalStatements > total')).toEqual([String(balance)]);
    // The first line of the statement is the sum of the repairs, and it must equal the total on
    // the repairs' own document.
    expect(read('visitTenantStatement > tenantAmount')[0]).toBe(read('allAmount > tenantAmount')[0]);
  },
);

test('a share that wear has overtaken is lowered on the screen already, and the discount with it', async () => {
  const { print, services, visit } = await openReport();
  const wear = await services.get('dilapidation/service/DilapidationService');
  // Has to be in place before the statement is generated, since the share is worked out there. A
  // share of 20 on 60 gives 12; with the discount lowered to 2, the repairs come to 10 instead of
  // 25, which takes the balance from 130 to 115.
  vi.spyOn(wear, 'getTenantPart').mockResolvedValue(20);
  const statement = await services.get('statement/final-statement-service');
  expect(statementOf(await statement.generateFinalStatement(await visit()), false).balance).toBe(115);
  const read = await print({ tenantWorks: true, finalStatement: true });
  expect(read('visitTenantStatement > tenantAmount')).toEqual(['12', '12.5', '-2']);
  expect(read('commercialDiscount, finalStatements > total, totalTenantPart_works')).toEqual([
    '2',
    '115',
    '10',
  ]);
});

const LETTER_BOX = { ID: 202, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 2, GIVEN_QUANTITY: 1 };

// One agreed amount covers all lost keys. With one kind it can be shown on that key's line; with
// several, 17 can't be divided between them, so each line stays blank and only the total is
// printed.
test.each<[string, Tables, each: string[], total: string]>([
  ['one kind of key', {}, ['12.5'], '12.5'],
  ['several', { QN_VISIT_KEYS: [LETTER_BOX] }, ['', ''], '17'],
])(
  'a closed visit asks for lost keys what was agreed, whatever they cost since: %s',
  async (_, more, each, total) => {
    const { print, services, visit, add } = await openReport(more);
    const statement = await services.get('statement/final-statement-service');
    // Fixes the agreed amount while the old price still holds. The visit is closed and the price
    // raised to 25 only afterwards.
    await statement.generateFinalStatement(await visit());
    await add({
      QN_VISITS: [{ ID: MOVE_OUT, ID_COWORKER: 11, STATUS: 'V' }],
      QN_KEYS: [{ ID: 1, LABEL: 'Porte palière', PRICE: 25 }],
    });
    // Without this, the old price might come from a cache, and the test would pass for the wrong
    // reason.
    clearCaches();
    const read = await print({ keysMeters: true, tenantWorksKeys: true, finalStatement: true });
    expect(read('visitKey > totalPrice')).toEqual(each);
    expect(read('visitKey > key > price')).toEqual(each);
    expect(read('agreedForKeys, keysAmount')).toEqual([total, total]);
    // Index 1 is the line of the keys, which comes after the repairs.
    expect(read('visitTenantStatement > tenantAmount')[1]).toBe(total);
  },
);

test('a kind of key that the office has withdrawn is printed under its number', async () => {
  // No catalogue entry has the ID 7, so the label falls back on the number held in ID_KEY.
  const { print } = await openReport({ QN_VISIT_KEYS: [{ ...LETTER_BOX, ID_KEY: 7 }] });
  expect((await print({ keysMeters: true }))('visitKey > key > label')).toEqual([
    'Porte palière',
    'Clé n° 7',
  ]);
});

test('a discount above the repairs takes off no more than they cost', async () => {
  const { print } = await openReport({ QN_VISITS_IF: [{ ...FINISHED, COMMERCIAL_DISCOUNT: 40 }] });
  // The first three amounts are skipped. The discount of 40 is cut to the repairs' 30, which
  // leaves 0 for them, and the surplus doesn't eat into the 12.5 of the keys.
  expect((await print({ tenantWorksKeys: true }))('allAmount > *').slice(3)).toEqual([
    '0',
    '12.5',
    'zéro euro',
    'douze euros et cinquante centimes',
  ]);
});

test('a meter whose reading names no type is printed among those of its own: it is billed, too', async () => {
  const { print } = await openReport({ QN_VISIT_METERS: [{ ...BILLED_WATER, ID_METER_TYPE: null }] });
  const read = await print({ keysMeters: true });
  // One label and one code mean that the meter is there and that its type was found; a meter left
  // out would give an empty list.
  expect(read('visitMeter > meterType > label, visitMeter > meterType > meterTypeNature > code')).toEqual([
    'Eau froide',
    'O',
  ]);
});

test('amounts that cancel out are nothing', async () => {
  const { print } = await openReport({
    QN_VISIT_FINAL_STATEMENTS: [10.1, 20.2, -30.3, -0.001].map((TENANT_AMOUNT, rank) => ({
      ID: rank + 1,
      ID_VISIT_IF: MOVE_OUT,
      TYPE: 'D',
      TENANT_AMOUNT,
    })),
  });
  // Only observations are asked for, so the lines are read as stored and not generated anew.
  const read = await print({ observations: true });
  expect(read('visitFinalStatement > tenantAmount')).toEqual(['10.1', '20.2', '-30.3', '0']);
  // The four lines add up to about -0.001, far less than a cent. Both the total and the last line
  // must come out as a plain 0, in figures as in words.
  expect(read('finalStatements > total, finalStatement_totalTenantPartString')).toEqual(['0', 'zéro euro']);
});

test('a repair without an amount stops the documents that show it, by name, and no other', async () => {
  const { print, render } = await openReport({
    QN_PRICE_SCHEDULE_LINES: [{ ID: LINE.tap, ID_ARTICLE: 2, ID_PRICE_SCHEDULE: 1, ID_VAT: 99 }],
    QN_VISIT_WORKS: [
      { ID: 201, TYPE: 'T', ID_VISIT_ROOM: KITCHEN, ID_PRICE_SCHEDULE_LINE: LINE.tap, QUANTITY: 1 },
    ],
  });
  await expect(print({ observations: true, tenantWorks: true })).rejects.toMatchObject({
    errorMessage: expect.stringContaining('« Changer le robinet »') as string,
  });
  // The failure comes before anything reaches the device, so no half-priced document is rendered.
  expect(render).not.toHaveBeenCalled();
  // Needs no assertion: a rejected print would fail the test.
  await print({ keysMeters: true, finalStatement: true });
});

test('a charge of another type is printed as the screen lists it', async () => {
  const { print } = await openReport({
    QN_VISIT_FINAL_STATEMENTS: [
      { ID: 3, ID_VISIT_IF: MOVE_OUT, TYPE: 'R', LABEL: 'Régularisation', TENANT_AMOUNT: 15 },
    ],
  });
  const read = await print({ finalStatement: true });
  expect(read('visitFinalStatement > label').slice(-2)).toEqual(['AUTRES', 'Régularisation']);
  // The third figure takes in charges that have no subtotal of their own: 120 - 50 + 15 = 85.
  expect(read('totalvisitFinalStatements > *')).toEqual(['120', '-50', '85']);
});

test.each([
  ['T', 'tenantWorks', 'withdrawalOrder', 'une réparation locative de « Cuisine »'],
  ['W', 'withdrawalOrder', 'tenantWorks', 'une commande de « Cuisine »'],
] as const)(
  'a work of type %s whose price is lost stops %s, and names its room',
  async (type, stopped, other, where) => {
    const { print, db } = await openReport({
      QN_VISIT_WORKS: [
        {
          ...REPAIR,
          ID: 1,
          ID_VISIT_ROOM: KITCHEN,
          ID_PRICE_SCHEDULE_LINE: 99,
          TYPE: type,
          WITHDRAWAL_ORDER: Number(type === 'W'),
        },
      ],
    });
    // Leaves the work under test as the only one, so that no other can cause the error or hide it.
    await db.query(`DELETE FROM QN_VISIT_WORKS WHERE TYPE <> '${type}'`);
    await expect(print({ [stopped]: true })).rejects.toMatchObject({
      errorMessage: expect.stringContaining(where) as string,
    });
    // Everything but the stopped document is chosen at once, the statement included.
    await print({ observations: true, keysMeters: true, finalStatement: true, [other]: true });
  },
);

test('unfinished steps refuse the statement alone', async () => {
  const { print } = await openReport({ QN_VISITS_IF: [{ ...FINISHED, KEYS_FINISHED: 0 }] });
  await expect(print({ finalStatement: true })).rejects.toMatchObject({ code: 'NOT_FINISHED' });
  // The refused statement has left no lines behind, and the next document prints.
  expect((await print({ keysMeters: true }))('visitTenantStatement')).toEqual([]);
});

test('a device without statement tables, print texts or logos prints all the same', async () => {
  const { print, hide, db, services } = await openReport();
  for (const table of ['QN_VISIT_METER_STATEMENTS', 'QN_PRINT_CONFIGS']) await hide(table);
  const catalogue = db.getTableInfo();
  // Bound before the spy replaces the method; looked up later, the name would lead back to the
  // mock and call itself without end.
  const exists = catalogue.tableExists.bind(catalogue);
  const spy = vi
    .spyOn(catalogue, 'tableExists')
    .mockImplementation((table) => table !== 'QN_VISIT_METER_STATEMENTS' && exists(table));
  // Runs even when an assertion fails, so the altered catalogue can't leak into the next test.
  onTestFinished(() => spy.mockRestore());
  vi.spyOn(await services.get('estate/logo-service'), 'getLogoBase64').mockRejectedValue(new Error('unread'));
  const read = await print({ observations: true });
  // Both headings are printed with nothing under them, and the balance is 0.
  expect(read('visitFinalStatement > label')).toEqual(['DEPENSES', 'PROVISIONS']);
  expect(read('logo, printConfig, finalStatements > total')).toEqual(['', '', '0']);
});

test('each document gets the texts of its company and type of report, in their order', async () => {
  // IDs follow the position from 1, so in the lists below 'RL' is 2 and '__proto__' is 4.
  const codes = (...names: string[]) => names.map((CODE, rank) => ({ ID: rank + 1, CODE }));
  const usual = {
    ID_PRINT_TYPE: 1,
    ID_PRINT_POSITION: 1,
    ID_PRINT_NATURE: 1,
    ID_PRINT_TEXT: 1,
    ID_COMPANY: COMPANY,
  };
  // Each configuration starts from `usual` and changes one or two fields. The first two rows are
  // stored against their ORDER to prove the sorting. The last four point to another type of
  // report, another company, or a text or position that doesn't exist, and must all be left out.
  // 'R & L' can't be the name of an XML element, yet mustn't break the print.
  const { print } = await openReport({
    QN_VISITS_IF_TYPES: [
      { ID: 1, REFERENCE: 'O' },
      { ID: 2, REFERENCE: 'I' },
    ],
    QN_PRINT_NATURES: [1, 2].map((ID) => ({ ID, ID_VISIT_IF_TYPE: ID })),
    QN_PRINT_TYPES: codes('CS', 'RL', 'R & L', '__proto__'),
    QN_PRINT_POSITIONS: codes('AVS', 'APS'),
    QN_PRINT_TEXTS: [
      { ID: 1, TEXT: 'Lu' },
      { ID: 2, TEXT: 'Approuvé' },
    ],
    QN_PRINT_CONFIGS: [
      { ID_PRINT_TEXT: 2, ORDER: 2 },
      { ORDER: 1 },
      { ID_PRINT_TYPE: 2, ID_PRINT_POSITION: 2 },
      { ID_PRINT_TYPE: 3 },
      { ID_PRINT_TYPE: 4 },
      { ID_PRINT_NATURE: 2 },
      { ID_COMPANY: 99 },
      { ID_PRINT_TEXT: 99 },
      { ID_PRINT_POSITION: 99 },
    ].map((row, rank) => ({ ID: rank + 1, ...usual, ...row })),
  });
  const read = await print({ observations: true });
  expect([read('CS text'), read('CS > AVS text'), read('RL > APS text')]).toEqual([
    ['Lu', 'Approuvé'],
    ['Lu', 'Approuvé'],
    ['Lu'],
  ]);
  // A code used carelessly as an object key would make '__proto__' write AVS onto the prototype
  // that all plain objects share.
  expect({}).not.toHaveProperty('AVS');
});

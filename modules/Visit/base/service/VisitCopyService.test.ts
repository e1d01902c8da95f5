/*
 * Runs the copying of visits against a seeded database and compares the rows that it leaves
 * behind. `open` seeds an inspected source and an almost empty destination, `openFilled` fills the
 * destination with the same home and then makes it differ, and `openPutOff` sets a third visit
 * between the two. A test changes rows by SQL, transfers, and reads the result back through
 * `content` or `lines`. Where the order or the kind of a write matters, it looks at `writes` or at
 * the sync journal instead.
 */
import { expect, test } from 'vitest';
import { clearCaches } from 'orvane/base/caches';
import { required } from 'orvane/db/MissingRowError';
import type { DataRecord } from 'orvane/db/record';
import INFO from 'visit/base/const/INFO';
import { contentOf } from 'visit/testing/contentOf';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { openVisits } from 'visit/testing/openVisits';
import {
  CLAIRE,
  COMPONENT,
  HOME,
  LINE,
  MOVE_IN,
  MOVE_OUT,
  ROOM,
  STATE,
  TRADE,
  type Tables,
} from 'visit/testing/smallAgency';

/**
 * Rows seeded for the source have IDs from 101 to below 200, and those of the destination begin at
 * 201. Later statements rely on this when they pick a side with `ID < 200` or `ID > 200`.
 */
const [SOURCE, DESTINATION] = [MOVE_IN, MOVE_OUT];

/** The office has put its water meter into the destination. */
async function open(from: string, into: string, more: Tables = {}) {
  const device = await openVisits(inspectedHome(SOURCE));
  await device.add({
    QN_VISITS_IF: [
      { ID: SOURCE, TYPE: from, NEW_TENANT_CITY: 'Agde', COMMERCIAL_DISCOUNT: 30 },
      { ID: DESTINATION, TYPE: into },
    ],
    QN_VISIT_METERS: [
      { ID: 201, ID_VISIT_ESTATE: DESTINATION, ID_METER: 1, ID_METER_TYPE: 1, NUMBER: 'own' },
    ],
  });
  // `more` comes after the basic rows and may name one of them again: tests below repeat the ID of
  // a visit to give it further values.
  await device.add(more);
  const [copy, visits] = await device.services.get(['visit-copy-service', 'visit-store']);
  // A visit object carries nothing but its ID, so the copying has to load the rest itself.
  // `transfer` makes two new objects at each call, and a second transfer therefore can't lean on
  // what the first has loaded into them.
  const visit = (id: number) => visits.create().set('id', id);
  return {
    ...device,
    copy,
    visit,
    transfer: () => copy.copyVisit(visit(SOURCE), visit(DESTINATION)),
    content: (home = DESTINATION) => contentOf(device.rows, home),
    /** Each row's values in a line. */
    lines: async (sql: string) =>
      (await device.rows(sql)).map((row) => Object.values(row).map(String).join(' ')),
  };
}

/**
 * Keys read as given and returned, meters as previous value, current value and number. Here the
 * office's meter keeps its number and gets no values.
 */
const NOTHING = { keys: [], meters: ['null null own'], comments: 0, works: [] };
const AS_THEY_ARE = { keys: ['3 2'], meters: ['10 40 null', '100 900 null'], comments: 5 };
/**
 * The source's current index of 40 becomes both the previous and the current one, and the office's
 * number stays. In `AS_THEY_ARE` the pair 10 and 40 is taken over whole together with the source's
 * missing number, hence the null.
 */
const READ_ON = { meters: ['40 40 own', '900 900 null'], comments: 5, works: [] };
/**
 * The present state comes first, then the one before. `AS_BEFORE` is the step from one visit to
 * the next: the source has worn now and good before, so the destination starts with none now and
 * worn before. A third figure after them is FINISHED.
 */
const [UNCHANGED, AS_BEFORE] = [`${STATE.worn} ${STATE.good}`, `null ${STATE.worn}`];
const FROM_MOVE_IN = { ...READ_ON, keys: ['3 2'], judged: [`${AS_BEFORE} 0`], city: 'Agde' };
const SAME_KIND = { ...AS_THEY_ARE, works: ['T', 'W', 'W'], judged: [`${UNCHANGED} 1`], city: 'Agde' };

// The pair of types decides what is carried. From "O" into "I", the 2 keys that were returned
// become 2 given and 0 returned, and the worn state stays the present one with none before it.
// From "O" into "O" the elements come without keys, comments or works, while the pairs with
// `SAME_KIND` take these too and even keep FINISHED at 1.
test.each([
  ['PO', 'O', { ...AS_THEY_ARE, works: ['T'], judged: [`${UNCHANGED} 0`], city: 'Agde' }],
  ['PI', 'I', { ...AS_THEY_ARE, works: ['W', 'W'], judged: [`${UNCHANGED} 0`], city: 'Agde' }],
  ['O', 'I', { ...READ_ON, keys: ['2 0'], judged: [`${STATE.worn} null 0`], city: 'null' }],
  ['I', 'PO', FROM_MOVE_IN],
  ['I', 'O', FROM_MOVE_IN],
  ['I', 'V', FROM_MOVE_IN],
  ['V', 'V', SAME_KIND],
  ['PI', 'PI', SAME_KIND],
  ['PO', 'PO', SAME_KIND],
  ['O', 'O', { ...NOTHING, judged: [`${UNCHANGED} 0`], city: 'Agde' }],
  ['O', 'PI', { ...NOTHING, judged: [`${UNCHANGED} 0`], city: 'null' }],
  ['GO', 'I', { ...NOTHING, judged: [`${UNCHANGED} 0`], city: 'null' }],
])('from "%s" into "%s"', async (from, into, { city, ...expected }) => {
  const { transfer, lines, content } = await open(from, into);
  const source = await content(SOURCE);
  await transfer();
  const ofHome = (columns: string, table: string) =>
    lines(`SELECT ${columns} FROM QN_VISIT_${table} WHERE ID_VISIT_ESTATE = ${DESTINATION}`);
  const { elements, comments, works } = await content();
  // `judged` holds the distinct states, so a single entry means that the transfer has treated
  // rooms, trades and components alike.
  expect({
    keys: await ofHome('GIVEN_QUANTITY, RETURNED_QUANTITY', 'KEYS'),
    meters: await ofHome('PREV_VALUE, CURRENT_VALUE, NUMBER', 'METERS'),
    comments: comments.length,
    works: works.map(({ TYPE }) => String(TYPE)).toSorted(),
    judged: [...new Set(elements.map(({ STATES }) => STATES))],
  }).toEqual(expected);
  // The discount of 30 on the source must not arrive, whatever the types. The mark is set to 1
  // even where hardly anything is carried.
  expect(
    await lines(
      `SELECT NEW_TENANT_CITY, COMMERCIAL_DISCOUNT, TRANSFER_FINISHED FROM QN_VISITS_IF WHERE ID = 2`,
    ),
  ).toEqual([`${city} null 1`]);
  // Compared with the content read before the transfer: copying must leave the source's own rows
  // alone.
  expect(await content(SOURCE)).toEqual(source);
});

test('rows are written from the top down, under main trades, and the mark of a finished transfer last', async () => {
  const { transfer, writes, content, rows } = await open('PO', 'O');
  await transfer();
  // The replacement cuts out INSERT and the common table prefix, so a bare name is an insertion.
  // `QN_VISITS_IF` doesn't match the prefix and stays in full. It is updated before all other
  // writes and again after them. Parents come before children because a child's row needs the ID
  // of its parent.
  expect((await writes()).join(', ').replace(/INSERT |QN_VISIT_(ROOM_)?/g, '')).toBe(
    [
      'UPDATE QN_VISITS_IF, KEYS, UPDATE METERS, METERS, COMMENTS, COMMENTS',
      'ROOMS, BUILDING_TRADES, COMPONENTS, COMPONENTS, COMPONENTS',
      'ROOMS, COMMENTS, BUILDING_TRADES, COMMENTS, COMPONENTS',
      'BUILDING_TRADES, COMPONENTS, COMPONENTS, COMMENTS, WORKS, COMPONENTS',
      'UPDATE QN_VISITS_IF',
    ].join(', '),
  );
  const { elements, comments } = await content();
  // The hall ends up with one trade row, the main one. The rows for taps and basins that an
  // inspected home has there are not carried, but the components are.
  expect(elements.map(({ PLACE }) => PLACE).filter((place) => String(place).startsWith('HALL'))).toEqual([
    'HALL',
    'HALL component DOOR',
    'HALL component SINK',
    'HALL component TAP',
    'HALL trade PLUMBING',
  ]);
  expect(comments.map((row) => Object.values(row).join(' '))).toEqual([
    'KITCHEN O Repeinte ',
    'KITCHEN component TAP O Fuit ',
    'KITCHEN trade JOINERY O Vernie ',
    'home O Neuf ',
    'home O Propre ',
  ]);
  expect(await rows('SELECT ID FROM QNR_FICHIERS')).toHaveLength(2);
});

/** The destination as the source, then made to differ in every way that a transfer has to mend. */
async function openFilled(from: string, into: string) {
  // The destination first gets a complete inspected home; what is added next has no counterpart in
  // the source, such as the cellar, the window, the letter box and the own repair. The two
  // comments try the comparison of texts: one equals the source's "Repeinte", the other differs
  // from "Propre" in its capital alone.
  const device = await open(from, into, inspectedHome(DESTINATION));
  await device.add({
    QN_VISITS_IF: [{ ID: DESTINATION, TYPE: into, KEYS_FINISHED: 1, WORKS_FINISHED: 1 }],
    QN_VISIT_ROOMS: [{ ID: 210, ID_VISIT_ESTATE: DESTINATION, ID_ROOM: ROOM.cellar, REFERENCE: 'cellar' }],
    QN_VISIT_ROOM_BUILDING_TRADES: [TRADE.plumbing, TRADE.taps].map((ID_BUILDING_TRADE) => ({
      ID_VISIT_ROOM: 210,
      ID_BUILDING_TRADE,
    })),
    QN_VISIT_ROOM_COMPONENTS: [{ ID_VISIT_ROOM: 201, ID_COMPONENT: COMPONENT.window, REFERENCE: 'window' }],
    QN_VISIT_KEYS: [{ ID_VISIT_ESTATE: DESTINATION, ID_KEY: 2, REFERENCE: 'letter box' }],
    QN_VISIT_METERS: [{ ID_VISIT_ESTATE: DESTINATION, ID_METER: 9, ID_METER_TYPE: 1, REFERENCE: 'office’s' }],
    QN_VISIT_COMMENTS: [
      { ID_VISIT_ROOM: 201, TYPE: 'O', COMMENT: 'Repeinte', REFERENCE: 'same text' },
      { ID_VISIT_ESTATE: DESTINATION, TYPE: 'O', COMMENT: 'propre', REFERENCE: 'other case' },
    ],
    QN_VISIT_WORKS: [
      { ID_VISIT_ROOM: 201, TYPE: 'T', ID_PRICE_SCHEDULE_LINE: LINE.door, REFERENCE: 'own repair' },
    ],
  });
  // The journal still names a row by its reference when the row itself is gone. Rows without a
  // reference are left out, so they have to be checked in their own table.
  const journalled = (nature: string) =>
    device.lines(`SELECT REFERENCE FROM JOURNALSYNC WHERE NATURE = '${nature}' AND REFERENCE NOT NULL`);
  return { ...device, journalled };
}

test('counterparts keep their rows, and what the source lacks goes with all that hangs on it', async () => {
  const { transfer, journalled, lines } = await openFilled('PO', 'O');
  await transfer();
  // The office's meter and the comment with the same text are not in this list and so survive,
  // while the comment in another case goes. The cellar comes last, after its contents.
  expect((await journalled('DELETE')).join(', ')).toBe(
    'letter box, power, on home, other case, hall sink, hall door, hall tap, hall taps, ' +
      'hall basins, on kitchen, old on kitchen, own repair, on joinery, window, on tap, cellar',
  );
  expect((await journalled('UPDATE')).join(', ')).toBe(
    'key, water, hall, kitchen, joinery, door, plumbing, sink, tap, new tap, pipe',
  );
  // The cellar's trades were added without a reference, so the list above can't show that they
  // went with their room.
  expect(await lines('SELECT ID FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ID_VISIT_ROOM = 210')).toEqual([]);
  // Row 201 is the kitchen. Of its comments the one with the same text is left, and the transfer
  // has not put a second "Repeinte" beside it.
  expect(await lines(`SELECT count(*) FROM QN_VISIT_COMMENTS WHERE ID_VISIT_ROOM = 201`)).toEqual(['1']);
  // Both ticks were at 1 before. The later visit has still to look at its keys and works, whatever
  // had been ticked there.
  expect(await lines('SELECT KEYS_FINISHED, WORKS_FINISHED FROM QN_VISITS_IF WHERE ID = 2')).toEqual(['0 0']);
});

test('what the rule does not carry stays as it is on the counterparts', async () => {
  const { transfer, journalled } = await openFilled('I', 'I');
  await transfer();
  // The home is the same as in the test before, but "I" into "I" carries elements alone. Keys,
  // meters, comments and repairs are therefore missing from the list, while surplus elements still
  // go.
  expect((await journalled('DELETE')).join(', ')).toBe(
    'hall sink, hall door, hall tap, hall taps, hall basins, window, cellar',
  );
});

test('a state that the move-in has not judged passes on the one before', async () => {
  const { transfer, db, content } = await open('I', 'O');
  // The hall had worn now and good before. With the present state gone, good is the last one known
  // and becomes the state before in the destination, where worn would stand otherwise.
  await db.query(`UPDATE QN_VISIT_ROOMS SET ID_GENERAL_STATE = NULL WHERE REFERENCE = 'hall'`);
  await transfer();
  expect((await content()).elements[0]).toMatchObject({ PLACE: 'HALL', STATES: `null ${STATE.good} 0` });
});

test('a meter that the move-in has not read goes on from the last index that is known', async () => {
  const { transfer, db, lines } = await open('I', 'O', {
    QN_METERS: [{ ID: 2 }],
    QN_VISIT_METERS: [
      { ID: 103, ID_VISIT_ESTATE: SOURCE, ID_METER: 2, ID_METER_TYPE: 1, PREV_VALUE: 7000 },
      { ID: 203, ID_VISIT_ESTATE: DESTINATION, ID_METER: 2, ID_METER_TYPE: 1, PREV_VALUE: 8000 },
    ],
  });
  // Without a WHERE, this takes the current values from both visits. Row 201 has no index of its
  // own and takes the source's previous 10; row 203 keeps its own 8000 against the source's 7000;
  // row 204 is new, for a meter that the destination lacked, and starts at 100.
  await db.query('UPDATE QN_VISIT_METERS SET CURRENT_VALUE = NULL');
  await transfer();
  expect(
    await lines(
      `SELECT ID, PREV_VALUE, CURRENT_VALUE FROM QN_VISIT_METERS WHERE ID_VISIT_ESTATE = ${DESTINATION} ORDER BY ID`,
    ),
  ).toEqual(['201 10 null', '203 8000 null', '204 100 null']);
});

test.each([
  ['does not stay in a visit that it has reached already', '10', '10 null'],
  ['stays there when no other is known', 'NULL', '99999 null'],
])('an index that was taken back %s', async (_, before, left) => {
  const { transfer, db, lines } = await open('I', 'O');
  await db.query(`UPDATE QN_VISIT_METERS SET PREV_VALUE = ${before} WHERE ID_VISIT_ESTATE = ${SOURCE}`);
  const water = () => lines('SELECT PREV_VALUE, CURRENT_VALUE FROM QN_VISIT_METERS WHERE ID = 201');
  // The second round builds on the first, which has left 99999 in the destination. Once the
  // source's reading is gone, its previous 10 replaces that figure; with no previous index either,
  // 99999 stays as the previous one, and the current one is emptied in both cases.
  for (const [typed, expected] of [
    ['99999', '99999 99999'],
    ['NULL', left],
  ] as const) {
    await db.query(
      `UPDATE QN_VISIT_METERS SET CURRENT_VALUE = ${typed} WHERE ID_VISIT_ESTATE = ${SOURCE} AND ID_METER = 1`,
    );
    await transfer();
    expect(await water()).toEqual([expected]);
  }
});

type Values = Readonly<Record<string, string | number | null>>;
/**
 * `map` gives a plain `string[]`, which doesn't promise four entries; the cast lets the names
 * serve as computed keys below.
 */
const [STREET, CITY, MAIL, PHONE] = ['ADDRESS1', 'CITY', 'EMAIL', 'PHONE'].map(
  (name) => `NEW_TENANT_${name}`,
) as [string, string, string, string];
const [NAME, CLAIMS] = ['LAST_NAME', 'ESTATE_SINISTER_QUANTITY'];

// The address counts as one whole: from "I" into "O" a known street keeps the source's city out,
// and from "PO" into "O" the source's city clears the known street. Mail and phone are filled one
// by one. A mail that replaces another sets EMAIL_VALIDATED back to 0. Under different contracts,
// 2 against 3, mail and name don't pass. A claims figure of 0 counts as known and is not
// overwritten by 2.
test.each<[string, string, Values, Values, Values]>([
  ['I', 'O', { [CITY]: 'Agde' }, { [STREET]: '3 quai Vauban' }, { [STREET]: '3 quai Vauban', [CITY]: null }],
  ['I', 'O', { [MAIL]: 'old', [PHONE]: '04' }, { [MAIL]: 'new' }, { [MAIL]: 'new', [PHONE]: '04' }],
  ['PO', 'O', { [CITY]: 'Agde' }, { [STREET]: '3 quai Vauban' }, { [STREET]: null, [CITY]: 'Agde' }],
  [
    'PO',
    'O',
    { [MAIL]: 'old' },
    { [MAIL]: 'new', EMAIL_VALIDATED: 1 },
    { [MAIL]: 'old', EMAIL_VALIDATED: 0 },
  ],
  [
    'PO',
    'O',
    { [MAIL]: '' },
    { [STREET]: '3 quai Vauban', [MAIL]: 'new' },
    { [STREET]: '3 quai Vauban', [MAIL]: 'new' },
  ],
  [
    'PI',
    'I',
    { ID_CONTRAT: 2, [MAIL]: 'withdrawn', [NAME]: 'Roux' },
    { ID_CONTRAT: 3 },
    { [MAIL]: null, [NAME]: null },
  ],
  [
    'PO',
    'O',
    { [NAME]: 'Lenoire', [CLAIMS]: 2 },
    { [NAME]: 'Lenoir', [CLAIMS]: 0 },
    { [NAME]: 'Lenoir', [CLAIMS]: 0 },
  ],
  ['PO', 'O', { [NAME]: 'Lenoir', [CLAIMS]: 2 }, {}, { [NAME]: 'Lenoir', [CLAIMS]: 2 }],
])('from "%s" into "%s", who is told %j and knows %j keeps %j', async (from, into, told, known, expected) => {
  const { transfer, rows } = await open(from, into, {
    QN_VISITS_IF: [
      { ID: SOURCE, TYPE: from, ...told },
      { ID: DESTINATION, TYPE: into, ...known },
    ],
  });
  await transfer();
  // One row must come back, and the columns named in `expected` are compared; the others may hold
  // anything.
  expect(await rows(`SELECT * FROM QN_VISITS_IF WHERE ID = ${DESTINATION}`)).toMatchObject([expected]);
});

test.each([
  ['rooms', 'QN_VISIT_ROOMS'],
  ['building trades', 'QN_VISIT_ROOM_BUILDING_TRADES'],
  ['components', 'QN_VISIT_ROOM_COMPONENTS'],
  ['keys', 'QN_VISIT_KEYS'],
  ['private meters', 'QN_VISIT_METERS'],
])(
  'a visit without %s has not looked at any: those that the office has prepared stay',
  async (_what, table) => {
    const { transfer, db, journalled } = await openFilled('PO', 'O');
    // Takes the rows of one kind from the source alone, as the destination's begin at 201.
    await db.query(`DELETE FROM ${table} WHERE ID < 200`);
    // The doubles in the hall are left out because a transfer into a filled home deletes them in
    // the other tests as well, whether or not the source has such rows.
    const names = (await db.query(`SELECT REFERENCE FROM ${table} WHERE REFERENCE NOT LIKE 'hall %'`)).rows;
    // Guards the last expectation, which would hold for an empty list of names without proving
    // anything.
    expect(names.length).toBeGreaterThan(1);
    await transfer();
    const deleted = await journalled('DELETE');
    expect(names.filter(({ REFERENCE }) => deleted.includes(String(REFERENCE)))).toEqual([]);
  },
);

test.each([
  ['key', 'QN_VISIT_KEYS', 'KEYS_FINISHED', { ID_KEY: 2 }],
  ['private meter', 'QN_VISIT_METERS', 'METERS_FINISHED', { ID_METER: 8, ID_METER_TYPE: 2 }],
])(
  'the last %s that a correction has deleted goes from the next visit too, but nothing that the office has prepared',
  async (_what, table, tick, values) => {
    const { transfer, db, add, lines } = await openFilled('PO', 'O');
    const left = () => lines(`SELECT REFERENCE FROM ${table} WHERE ID_VISIT_ESTATE = ${DESTINATION}`);
    // Read before row 299 is added. Equality at the end thus proves two things at once: row 299
    // has gone, and the office's rows have stayed.
    const prepared = await left();
    await add({
      [table]: [{ ID: 299, ID_VISIT_ESTATE: DESTINATION, REFERENCE: 'EDL|M|brought|1|1', ...values }],
    });
    await db.query(`DELETE FROM ${table} WHERE ID < 200`);
    // An empty table alone would mean that nobody has looked, as in the test before. The tick on
    // the source says that the list is finished, so its emptiness counts and what was brought
    // earlier has to go.
    await db.query(`UPDATE QN_VISITS_IF SET ${tick} = 1 WHERE ID = ${SOURCE}`);
    await transfer();
    expect(await left()).toEqual(prepared);
  },
);

/**
 * Components dated `BEFORE` count as present at the earlier visit, those dated `SINCE` as put in
 * after it.
 */
const [BEFORE, SINCE] = ['2001-02-03', '2024-05-01'];
/**
 * What the kitchen shows for the four components of the source once they are carried: code, date,
 * and the source's worn state as the state before.
 */
const SEEN = ['DOOR', 'PIPE', 'SINK', 'TAP'].map((code) => `${code} ${BEFORE} ${STATE.worn}`);
const prepared = (code: string, day = SINCE) => `${code} ${day} ${STATE.good}`;
type Prepared = [name: keyof typeof COMPONENT, reference: string, day?: string];

// A tap dated `SINCE` takes the place of the old one, so three entries of `SEEN` remain beside it.
// If the old tap stands there too, dated `BEFORE` and with its old reference, it receives the worn
// state and all four appear. In the cellar, which the source lacks, the older door goes and the
// new window stays. A kitchen that is itself dated `SINCE` receives nothing, and even its older
// sink keeps what was prepared.
test.each<[string, DataRecord, Prepared[], string[]]>([
  ['a tap, known as the old one was', {}, [['tap', 'tap kitchen']], [...SEEN.slice(0, 3), prepared('TAP')]],
  ['a tap in the place of the old', {}, [['tap', 'new']], [...SEEN.slice(0, 3), prepared('TAP')]],
  [
    'a tap beside the old',
    {},
    [
      ['tap', 'new'],
      ['tap', 'tap kitchen', BEFORE],
    ],
    [...SEEN, prepared('TAP')],
  ],
  [
    'a window in a room that the visit has not seen, and that room',
    { ID_ROOM: ROOM.cellar },
    [
      ['window', 'new'],
      ['door', 'cellar', BEFORE],
    ],
    [prepared('WINDOW')],
  ],
  [
    'a room with all that it holds',
    { COMMISSIONING_DATE: SINCE },
    [['sink', 'sink kitchen', BEFORE]],
    [prepared('SINK', BEFORE)],
  ],
])(
  'put in since the earlier visit, it stays as it is prepared: %s',
  async (_what, room, fittings, expected) => {
    // Good as the state before is what tells the rows apart: a transfer would write worn there, so
    // good afterwards means that the row was left as prepared.
    const judged = { FINISHED: 0, ID_PREV_GENERAL_STATE: STATE.good };
    const { transfer, db, lines } = await open('I', 'O', {
      QN_VISIT_ROOMS: [{ ID: 201, ID_VISIT_ESTATE: DESTINATION, ID_ROOM: ROOM.kitchen, ...judged, ...room }],
      QN_VISIT_ROOM_BUILDING_TRADES: [TRADE.joinery, TRADE.plumbing].map((ID_BUILDING_TRADE, rank) => ({
        ID: 201 + rank,
        ID_VISIT_ROOM: 201,
        ID_BUILDING_TRADE,
        ...judged,
      })),
      QN_VISIT_ROOM_COMPONENTS: fittings.map(([name, REFERENCE_ESTATE_COMPONENT, day = SINCE], rank) => ({
        ID: 201 + rank,
        ID_VISIT_ROOM: 201,
        ID_COMPONENT: COMPONENT[name],
        REFERENCE_ESTATE_COMPONENT,
        COMMISSIONING_DATE: day,
        ...judged,
      })),
    });
    // Dates the source's components, so that they count as older than those the office has put in
    // and show the date that `SEEN` expects.
    await db.query(`UPDATE QN_VISIT_ROOM_COMPONENTS SET COMMISSIONING_DATE = '${BEFORE}' WHERE ID < 200`);
    await transfer();
    expect(
      await lines(
        `SELECT CODE, found.COMMISSIONING_DATE, found.ID_PREV_GENERAL_STATE FROM QN_VISIT_ROOM_COMPONENTS found
       JOIN QN_VISIT_ROOMS room ON room.ID = ID_VISIT_ROOM JOIN QN_COMPONENTS kind ON kind.ID = ID_COMPONENT
       WHERE room.ID = 201 ORDER BY CODE, found.COMMISSIONING_DATE`,
      ),
    ).toEqual(expected);
  },
);

test('a home that was put in service after its move-in is carried over like any other', async () => {
  const { transfer, db, content } = await open('I', 'O', inspectedHome(DESTINATION));
  // Both visits get the late date. It must not count as newly put in when the earlier visit has
  // seen the element with that very date.
  for (const table of ['QN_VISIT_ROOMS', 'QN_VISIT_ROOM_COMPONENTS'])
    await db.query(`UPDATE ${table} SET COMMISSIONING_DATE = '${SINCE}'`);
  await transfer();
  // Picks the kitchen itself and its components but not its trades: one room and four components,
  // hence the five equal states below.
  const inKitchen = (await content()).elements.filter(({ PLACE }) =>
    /^KITCHEN( component|$)/.test(String(PLACE)),
  );
  expect(inKitchen.map(({ STATES }) => STATES)).toEqual(Array(5).fill(`${AS_BEFORE} 0`));
});

/**
 * The ID of a trade that is added to the catalogue for this test, so that the doors can be moved
 * to it.
 */
const GLAZING = 9;

test.each([
  ['neither visit', []],
  ['the later visit alone', [DESTINATION]],
  ['the earlier visit alone', [SOURCE]],
])('doors that the office has filed under a trade of %s pass on their state', async (_, known) => {
  const { transfer, db, lines } = await open('I', 'O', inspectedHome(DESTINATION));
  await db.query(`UPDATE QN_COMPONENTS SET ID_BUILDING_TRADE = ${GLAZING} WHERE ID = ${COMPONENT.door}`);
  await db.query(`INSERT INTO QN_BUILDING_TRADES (ID, LABEL) VALUES (${GLAZING}, 'Vitrerie')`);
  // Row 103 or 203 is the joinery of the kitchen in the respective visit. Changing it in one
  // visit, or in none, leaves the trades of the two visits at odds with each other or with the
  // catalogue.
  for (const home of known)
    await db.query(
      `UPDATE QN_VISIT_ROOM_BUILDING_TRADES SET ID_BUILDING_TRADE = ${GLAZING} WHERE ID = ${home}03`,
    );
  const doors = () =>
    lines(
      `SELECT ID_GENERAL_STATE, ID_PREV_GENERAL_STATE FROM QN_VISIT_ROOM_COMPONENTS
       WHERE ID_COMPONENT = ${COMPONENT.door} AND ID > 200`,
    );
  // The doors of the hall and the kitchen start unshifted, so the change seen after the transfer
  // is the transfer's doing.
  expect(await doors()).toEqual([UNCHANGED, UNCHANGED]);
  await transfer();
  expect(await doors()).toEqual([AS_BEFORE, AS_BEFORE]);
});

test('components whose reference is an empty text are not one and the same', async () => {
  const { transfer, db, content } = await open('I', 'O', inspectedHome(DESTINATION));
  await db.query(`UPDATE QN_VISIT_ROOM_COMPONENTS SET REFERENCE_ESTATE_COMPONENT = ''`);
  const places = async (home: number) =>
    (await content(home)).elements
      .map(({ PLACE }) => String(PLACE))
      .filter((place) => place.includes('component'));
  // Kept as a list with repeats, so that a component that is dropped or written twice shows in the
  // comparison.
  const seen = await places(SOURCE);
  await transfer();
  expect(await places(DESTINATION)).toEqual(seen);
});

test.each([
  ['is there', 'SELECT 1', { TOTAL_AMOUNT: 60, TENANT_AMOUNT: 30 }],
  ['is gone', 'DELETE FROM QN_PRICE_SCHEDULE_LINES', { TOTAL_AMOUNT: 55, TENANT_AMOUNT: 27 }],
  ['has no rate', 'DELETE FROM QN_VAT', { TOTAL_AMOUNT: 55, TENANT_AMOUNT: 27 }],
])('a repair whose line %s, written anew and onto its counterpart', async (_, change, amounts) => {
  const { transfer, db, content } = await open('PO', 'O');
  await db.query(change);
  // The first run has no repair to meet and inserts one; the second finds that row and must update
  // it. Both have to arrive at the same amounts.
  for (const _run of ['insert', 'update']) {
    await transfer();
    expect((await content()).works).toMatchObject([{ ...amounts, ID_PRICE_SCHEDULE_LINE: LINE.tap }]);
    // Spoils the carried repair, whose ID lies above the source's 103, so that the second run
    // can't pass by leaving the row untouched.
    await db.query('UPDATE QN_VISIT_WORKS SET TOTAL_AMOUNT = 1, TENANT_AMOUNT = 1 WHERE ID > 103');
  }
});

const switchedOff = (schedule: number) => `UPDATE QN_PRICE_SCHEDULES SET ACTIVE = 0 WHERE ID = ${schedule}`;
/**
 * The order matters: the UPDATE has no WHERE and would overwrite the mode as well if that were
 * inserted first.
 */
const atSuppliersPrice = [
  `UPDATE QNM_APPLICATION_PARAMS SET VALUE = 'ROUX'`,
  `INSERT INTO QNM_APPLICATION_PARAMS (KEY, ID_SOCIETE, VALUE) VALUES ('TENANT_WORK_MODE', 1, 'SUPPLIER_PRICE')`,
];

/** The new schedule has taps at 84 with tax, of which wear leaves 30 %. The first transfer comes before it. */
test.each<[string, string[], string]>([
  [
    'the old lines have ended',
    [`UPDATE QN_PRICE_SCHEDULE_LINES SET END_DATE = '2025-12-31' WHERE ID = 2`],
    '21 84 25.2',
  ],
  ['the old schedule stays beside it', [], '21 84 25.2'],
  ['the old schedule is switched off', [switchedOff(1)], '21 84 25.2'],
  [
    'it has another name',
    [
      `UPDATE QN_PRICE_SCHEDULES SET REFERENCE = 'EDL 26' WHERE ID = 3`,
      `UPDATE QNM_APPLICATION_PARAMS SET VALUE = 'EDL 26'`,
    ],
    '21 84 25.2',
  ],
  ['the inspector has decided the share', ['UPDATE QN_VISIT_WORKS SET CHANGED = 1'], '21 84 42'],
  ['it is that of a supplier, whose price is charged', [switchedOff(1), ...atSuppliersPrice], '21 84 25.2'],
  [
    'it has no such article, and the old one has',
    ['DELETE FROM QN_PRICE_SCHEDULE_LINES WHERE ID = 21'],
    '2 60 18',
  ],
  [
    'nothing has such an article any more',
    [switchedOff(1), 'DELETE FROM QN_PRICE_SCHEDULE_LINES WHERE ID = 21'],
    '2 55 27',
  ],
])(
  'a repair costs what a new one would on the day of the later visit, and keeps its row there: %s',
  async (_, changes, expected) => {
    // The scale gives the tenant 30 %. A supply cost of 70 becomes 84 with tax, and 84 × 30 % =
    // 25.2. A share that the inspector has decided stays at one half, 42. The old line gives 60 ×
    // 30 % = 18, and when no line is left the repair keeps its stored 55 and 27.
    const { transfer, add, db, lines } = await open('PO', 'O', {
      QN_COMPONENTS: [{ ID: COMPONENT.tap, ID_BUILDING_TRADE: TRADE.taps, ID_COMPONENT_CATEGORY: 1 }],
      QN_COMPONENT_CATEGORIES: [{ ID: 1, ID_DILAPIDATION: 1 }],
      QN_DILAPIDATION_SCALES: [{ ID: 1, ID_DILAPIDATION: 1, TYPE: 'T' }],
      QN_DILAPIDATION_SCALE_LINES: [{ ID_DILAPIDATION_SCALE: 1, START_YEAR: 0, IMPUTATION_PERCENTAGE: 30 }],
    });
    await db.query(`UPDATE QN_VISIT_ROOM_COMPONENTS SET COMMISSIONING_DATE = '${BEFORE}'`);
    const carried = () =>
      lines(
        'SELECT ID, ID_PRICE_SCHEDULE_LINE, TOTAL_AMOUNT, TENANT_AMOUNT FROM QN_VISIT_WORKS WHERE ID > 103',
      );
    await transfer();
    // Remembers which row the first transfer has written; the second must change its price without
    // replacing the row.
    const [id] = (await carried()).map((row) => row.split(' ')[0]);
    await add({
      QN_PRICE_SCHEDULES: [{ ID: 3, ID_SOCIETE: 1, REFERENCE: 'EDL', ACTIVE: 1 }],
      QN_PRICE_SCHEDULE_LINES: [
        { ID: 21, ID_ARTICLE: 2, ID_VAT: 1, ID_PRICE_SCHEDULE: 3, SUPPLY_COST: 70, START_DATE: '2026-01-01' },
      ],
    });
    for (const change of changes) await db.query(change);
    // The schedules and parameters were changed behind the back of the services, so what the first
    // transfer has cached must go before the second one reads.
    clearCaches();
    await transfer();
    expect(await carried()).toEqual([`${id} ${expected}`]);
  },
);

test.each([
  ['UPDATE', 'QN_VISITS_IF', 'TRUE'],
  ['DELETE', 'QN_VISIT_ROOM_BUILDING_TRADES', `OLD.REFERENCE = 'hall basins'`],
  ['INSERT', 'QN_VISIT_ROOM_COMPONENTS', `NEW.ID_COMPONENT = ${COMPONENT.tap}`],
  ['UPDATE', 'QN_VISITS_IF', 'NEW.TRANSFER_FINISHED'],
] as const)(
  'cut off at %s %s when %s, and run again, it gives what one run gives',
  async (write, table, when) => {
    // An undisturbed run on a database of its own gives the content to compare with.
    const whole = await openFilled('I', 'O');
    await whole.transfer();
    const expected = await whole.content();

    const { transfer, refuse, content, lines } = await openFilled('I', 'O');
    // The condition on the mark itself makes this an empty list until the transfer has finished,
    // whether the mark is 0 or null.
    const finished = () =>
      lines('SELECT TRANSFER_FINISHED FROM QN_VISITS_IF WHERE ID = 2 AND TRANSFER_FINISHED');
    // The four refusals fall at the first write, among the deletions, among the insertions and at
    // the final mark. `allow` lifts the refusal again.
    const allow = await refuse(write, table, when);
    await expect(transfer()).rejects.toThrow();
    expect(await finished()).toEqual([]);
    await allow();
    await transfer();
    expect([await content(), await finished()]).toEqual([expected, ['1']]);
  },
);

test.each(['QN_VISIT_COMMENTS', 'QN_COMPONENTS', 'QN_METER_TYPE_NATURES', 'QN_PRICE_SCHEDULE_LINES'])(
  'nothing is written while %s can’t be read',
  async (table) => {
    const { transfer, hide, writes } = await openFilled('PO', 'O');
    await hide(table);
    await expect(transfer()).rejects.toThrow();
    // All reading has to come before the first write: a table that fails late would otherwise
    // leave the destination half changed.
    expect(await writes()).toEqual([]);
  },
);

test.each([
  ['QN_VISITS_IF', 'État des lieux introuvable'],
  ['QN_VISIT_ESTATES', 'Logement introuvable'],
])('nor when the source has no row in %s', async (table, message) => {
  const { transfer, db, writes } = await openFilled('PO', 'O');
  // The rest of the source is still there; the missing row alone must stop the transfer, with a
  // message of its own and before any write.
  await db.query(`DELETE FROM ${table} WHERE ID = ${SOURCE}`);
  await expect(transfer()).rejects.toThrow(message);
  expect(await writes()).toEqual([]);
});

/** A visit before departure that was put off, between the move-in and the next of its kind. */
const PUT_OFF = 3;

async function openPutOff() {
  const device = await open('I', 'PO', {
    QN_VISITS: [{ ID: PUT_OFF, STATUS: 'C', VISIT_DATE: '2026-06-01', ID_COWORKER: CLAIRE }],
    QN_VISITS_IF: [{ ID: PUT_OFF, TYPE: 'PO' }],
    QN_VISIT_ESTATES: [{ ID: PUT_OFF, ID_VISIT: PUT_OFF, ID_PATRIMOINE: HOME }],
    QN_VISIT_METERS: [{ ID: 301, ID_VISIT_ESTATE: PUT_OFF, ID_METER: 1, ID_METER_TYPE: 1, PREV_VALUE: 5 }],
  });
  const { copy, visit, db, add, rows } = device;
  return {
    ...device,
    // Copies from the visit that was put off, and yet the move-in is expected to arrive too,
    // because that visit alone doesn't hold all that is known.
    goOn: () => copy.copyVisit(visit(PUT_OFF), visit(DESTINATION)),
    fill: () => copy.copyVisit(visit(SOURCE), visit(PUT_OFF)),
    /** On the kitchen, which the office has prepared where no transfer has brought it. */
    find: async () => {
      const ofHome = `ID_VISIT_ESTATE = ${PUT_OFF}`;
      const [known] = await rows(
        `SELECT ID FROM QN_VISIT_ROOMS WHERE ${ofHome} AND ID_ROOM = ${ROOM.kitchen}`,
      );
      // After `fill` the kitchen is there under an ID that the transfer has given it. Without it
      // there is no such room yet, and 301 is created.
      const room = Number(known?.['ID'] ?? 301);
      if (!known)
        await add({ QN_VISIT_ROOMS: [{ ID: room, ID_VISIT_ESTATE: PUT_OFF, ID_ROOM: ROOM.kitchen }] });
      await db.query(
        `UPDATE QN_VISIT_ROOMS SET ID_GENERAL_STATE = ${STATE.bad}, FINISHED = 1 WHERE ID = ${room}`,
      );
      // The visit's own meter began with a previous index of 5. This reading of 90 is what was
      // found there, while the previous index should come from the move-in.
      await db.query(`UPDATE QN_VISIT_METERS SET CURRENT_VALUE = 90 WHERE ${ofHome} AND ID_METER = 1`);
      await add({
        QN_VISIT_COMMENTS: [{ ID: 901, ID_VISIT_ROOM: room, TYPE: 'N', COMMENT: 'Brûlée' }],
        QN_VISIT_WORKS: [
          { ID: 901, ID_VISIT_ROOM: room, TYPE: 'T', ID_PRICE_SCHEDULE_LINE: LINE.tap, QUANTITY: 1 },
        ],
      });
    },
  };
}

/** What was found there, and what the move-in has to say. */
async function expectBoth({ content, lines }: Awaited<ReturnType<typeof openPutOff>>) {
  const { elements, comments, works, keys, meters } = await content();
  // The kitchen joins both sources: bad and finished from the visit that was put off, worn as the
  // state before from the move-in.
  expect(elements.find(({ PLACE }) => PLACE === 'KITCHEN')?.['STATES']).toBe(`${STATE.bad} ${STATE.worn} 1`);
  const places = elements.map(({ PLACE }) => PLACE);
  // Two rooms, three trades and seven components. As many distinct places as rows means that no
  // element was written once for each of the two sources.
  expect([places.length, new Set(places).size]).toEqual([12, 12]);
  // All but the kitchen were not judged at the visit that was put off, so they stand as the
  // move-in alone would have left them.
  expect(elements.filter(({ STATES }) => STATES === `${AS_BEFORE} 0`)).toHaveLength(11);
  expect(comments.map(({ PLACE, TYPE, COMMENT }) => `${PLACE} ${TYPE} ${COMMENT}`)).toEqual([
    'KITCHEN N Brûlée',
    'KITCHEN O Repeinte',
    'KITCHEN component TAP O Fuit',
    'KITCHEN trade JOINERY O Vernie',
    'home O Neuf',
    'home O Propre',
  ]);
  expect(works.map(({ PLACE, TYPE }) => `${PLACE} ${TYPE}`)).toEqual(['KITCHEN T']);
  expect(keys).toMatchObject([{ GIVEN_QUANTITY: 3 }]);
  // 40 is the reading at the move-in and replaces the prepared 5; 90 is the reading of the visit
  // that was put off.
  expect(meters.find(({ ID_METER }) => ID_METER === 1)).toMatchObject({ PREV_VALUE: 40, CURRENT_VALUE: 90 });
  expect(await lines(`SELECT TRANSFER_FINISHED FROM QN_VISITS_IF WHERE ID = ${DESTINATION}`)).toEqual(['1']);
}

test.each(['after its own transfer', 'without one'])(
  'a visit that was put off %s hands on what was found there, and what the move-in has to say',
  async (when) => {
    const device = await openPutOff();
    if (when !== 'without one') await device.fill();
    await device.find();
    await device.goOn();
    await expectBoth(device);
    // The second time meets its own rows, and neither source may undo or double what the other has
    // brought.
    await device.goOn();
    await expectBoth(device);
  },
);

test('an inquiry without rooms leaves the word to the move-in before it', async () => {
  const { copy, visit, content, transfer } = await open('I', 'O', {
    QN_VISITS: [{ ID: 3, STATUS: 'V', VISIT_DATE: '2026-06-01', ID_COWORKER: CLAIRE }],
    QN_VISITS_IF: [{ ID: 3, TYPE: 'MI' }],
    QN_VISIT_ESTATES: [{ ID: 3, ID_VISIT: 3, ID_PATRIMOINE: HOME }],
  });
  await copy.copyVisit(visit(3), visit(DESTINATION));
  const carried = await content();
  // The inquiry holds no comments of its own; these five are those of the move-in, reached through
  // it.
  expect(carried.comments).toHaveLength(5);
  await transfer();
  // A direct transfer from the move-in adds nothing more, so the way through the inquiry has
  // already given all of it.
  expect(await content()).toEqual(carried);
});

test.each([
  ['between the two', 'UPDATE', 'QN_VISITS_IF', 'OLD.KEYS_FINISHED = 0'],
  ['in the second', 'INSERT', 'QN_VISIT_WORKS', 'TRUE'],
] as const)('cut off %s, both come at the next try', async (_when, write, table, condition) => {
  const device = await openPutOff();
  await device.find();
  // An update that finds KEYS_FINISHED null gets through, as `NULL = 0` isn't true in SQL; one
  // that finds it at 0 already is refused. In the other case the refusal falls in the second part,
  // since a move-in passes on no repairs and the visit that was put off has one.
  const allow = await device.refuse(write, table, condition);
  await expect(device.goOn()).rejects.toThrow();
  // Rooms in the destination prove that the first part had gone through before the refusal, so the
  // next try starts from a half-filled visit.
  expect(
    await device.rows(`SELECT ID FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = ${DESTINATION}`),
  ).not.toEqual([]);
  await allow();
  await device.goOn();
  await expectBoth(device);
});

test('what has been corrected since reaches a visit that has taken over before, twin repairs included', async () => {
  const { transfer, db, content } = await open('PO', 'O');
  // Both new repairs hang on the kitchen and use the same line as the one on the tap. They differ
  // in quantity alone, 1 and 2, and so cost 60 and 120.
  const order = `INSERT INTO QN_VISIT_WORKS (ID, ID_VISIT_ROOM, TYPE, ID_PRICE_SCHEDULE_LINE, QUANTITY) VALUES`;
  await db.query(`${order} (801, 101, 'T', ${LINE.tap}, 1), (802, 101, 'T', ${LINE.tap}, 2)`);
  await transfer();
  const charged = async () => (await content()).works.map(({ TOTAL_AMOUNT }) => TOTAL_AMOUNT);
  expect(await charged()).toEqual([60, 120, 60]);
  await transfer();
  expect(await charged()).toEqual([60, 120, 60]);
  // One twin goes. The other must keep its 120 and not be taken for the one that was deleted.
  await db.query('DELETE FROM QN_VISIT_WORKS WHERE ID = 801');
  await transfer();
  expect(await charged()).toEqual([120, 60]);
  // With no repair left to carry in the source, those brought earlier have to leave the
  // destination as well.
  await db.query('DELETE FROM QN_VISIT_WORKS WHERE ID = 802 OR ID = 101');
  await transfer();
  expect(await charged()).toEqual([]);
});

/**
 * Turns work 103 into a repair and moves it to the kitchen's joinery. The room's ID is emptied so
 * that the work hangs on one element and isn't charged twice.
 */
const ON_JOINERY = `UPDATE QN_VISIT_WORKS SET TYPE = 'T', ID_VISIT_ROOM = NULL, ID_VISIT_ROOM_BUILDING_TRADE = 103 WHERE ID = 103`;

// In the second case the joinery has become a sub-trade of plumbing. As main trades alone are
// written, its repair is expected on PLUMBING. In the third there are no trades to hold it, and
// the repair on the tap is the one that must come through.
test.each<[string, changes: string[], charged: string[]]>([
  [
    'a room with two rows of one trade',
    [
      ON_JOINERY,
      `INSERT INTO QN_VISIT_ROOM_BUILDING_TRADES (ID_VISIT_ROOM, ID_BUILDING_TRADE) VALUES (101, ${TRADE.plumbing})`,
    ],
    ['component TAP', 'trade JOINERY'],
  ],
  [
    'a trade that the office has filed under another one of the room',
    [
      ON_JOINERY,
      `UPDATE QN_BUILDING_TRADES SET ID_BUILDING_TRADE_PARENT = ${TRADE.plumbing} WHERE ID = ${TRADE.joinery}`,
    ],
    ['component TAP', 'trade PLUMBING'],
  ],
  [
    'rooms without a trade, whose components have no reference',
    [
      'DELETE FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ID < 200',
      'UPDATE QN_VISIT_ROOM_COMPONENTS SET REFERENCE_ESTATE_COMPONENT = NULL',
    ],
    ['component TAP'],
  ],
])(
  'however often it is handed on, each component and repair is there once: %s',
  async (_, changes, charged) => {
    const { transfer, db, content } = await openFilled('PO', 'O');
    for (const change of changes) await db.query(change);
    const components = async (home: number) =>
      (await content(home)).elements.flatMap(({ PLACE }) =>
        String(PLACE).includes('component') ? PLACE : [],
      );
    const found = await components(SOURCE);
    // The first run meets rows that the office has prepared, the later ones meet rows that a
    // transfer has written. Matching has to work for both, or components would pile up.
    for (const _time of ['first', 'second', 'third']) {
      await transfer();
      expect(await components(DESTINATION)).toEqual(found);
      const repairs = (await content()).works.filter(({ TYPE }) => TYPE === 'T');
      expect(repairs.map(({ PLACE }) => PLACE)).toEqual(charged.map((place) => `KITCHEN ${place}`));
    }
  },
);

test('of the home’s observations, the last one stays the one that is shown, however often they are handed on', async () => {
  const { transfer, db, lines } = await open('I', 'O');
  const passedOn = () =>
    lines(`SELECT TYPE, COMMENT FROM QN_VISIT_COMMENTS WHERE ID_VISIT_ESTATE = ${DESTINATION} ORDER BY ID`);
  await transfer();
  expect(await passedOn()).toEqual(['O Neuf', 'O Propre']);
  await transfer();
  expect(await passedOn()).toEqual(['O Neuf', 'O Propre']);
  // The type limits the change to the source, because the observations handed on have type "O".
  // The new text has no counterpart in the destination, yet has to end up after "Neuf" there.
  await db.query(`UPDATE QN_VISIT_COMMENTS SET COMMENT = 'Repeint' WHERE COMMENT = 'Propre' AND TYPE = 'N'`);
  await transfer();
  expect(await passedOn()).toEqual(['O Neuf', 'O Repeint']);
});

test('two taps fill the visit once, and the objects that were given stay as they were', async () => {
  const { copy, visit, lines } = await open('I', 'O');
  const [source, destination] = [visit(SOURCE), visit(DESTINATION)];
  // Both calls start before either has written. If they ran through side by side, each would find
  // no rooms and write its own two, giving four.
  await Promise.all([copy.copyVisit(source, destination), copy.copyVisit(source, destination)]);
  expect(await lines(`SELECT count(*) FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = ${DESTINATION}`)).toEqual([
    '2',
  ]);
  // What the copying loads must not end up on the caller's objects, which still have neither home
  // nor visit details.
  expect([source.get('visitEstate'), destination.get('visitIF')]).toEqual([null, null]);
});

test('a room copied on its own knows nothing of the last transfer, and takes details only when asked', async () => {
  const { copy, transfer, services, visit, writes } = await open('I', 'O');
  await transfer();
  const loader = await services.get('visit-info-service');
  const loaded = await loader.getVisitInfo(visit(SOURCE));
  const home = required(loaded.get('visitEstate'), 'Logement');
  const kitchen = required(home.get('visitRooms')?.get(1), 'Pièce');
  // Reading the writes empties the list, so those of the transfer don't count in the figures
  // below.
  await writes();
  const room = await copy.copyVisitRoom(kitchen, home);
  // The worn state arrives as the present one. The transfer just before has moved it to the state
  // before, and that rule must not cling to the service.
  expect(room.toArray()).toMatchObject({ idGeneralState: STATE.worn, floorArea: 9.5, finished: 0 });
  // One room, two trades and four components make seven insertions.
  expect(await writes()).toHaveLength(7);
  await copy.copyVisitRoom(kitchen, home, INFO.COMMENT);
  // The same seven, and the three observations on the room, its joinery and its tap.
  expect(await writes()).toHaveLength(10);
});

test('an observation takes the photo of another in the place of its own, or loses its own', async () => {
  const { copy, services, lines } = await open('I', 'O');
  const [store, files] = await services.get(['visitComment-store', 'visit-file-service']);
  const comments = await store.list({ id: [101, 102, 103] });
  // Links the photos to the observations first, since the copying takes the photo from the object
  // that it is given.
  await files.linkPhotos(comments);
  const comment = (rank: number) => required(comments[rank], 'Observation');
  const photos = () => lines('SELECT REFID, DONNEES FROM QNR_FICHIERS');
  await copy.copyVisitCommentPhoto(comment(0), comment(1));
  // Observation 102 now holds the same data as 101, with one file row for each, so its former
  // photo isn't left beside the new one.
  expect(await photos()).toEqual([101, 102].map((id) => `${id} ${btoa('photo 101')}`));
  // Observation 103 has no photo. Copying from it clears that of 102, in the table and on the
  // object, while 101 keeps its own.
  await copy.copyVisitCommentPhoto(comment(2), comment(1));
  expect([await photos(), comment(1).get('photo')]).toEqual([[`101 ${btoa('photo 101')}`], null]);
});

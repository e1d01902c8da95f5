/*
 * Tests the visit store on a database that `open` sets up anew for each test. The neighbours and
 * the predecessors are checked against small histories of homes, the latter all in one query. The
 * last tests keep the digest of a visit as it stands after a transfer, change rows by plain SQL,
 * and ask whether the store takes the change for an inspector's work.
 */
import { expect, onTestFinished, test } from 'vitest';
import { CUT_OFF, keepSum } from 'visit/base/sums';
import { openVisits } from 'visit/testing/openVisits';
import { CLAIRE, COMPONENT, HOME, MOVE_IN, MOVE_OUT, ROOM } from 'visit/testing/smallAgency';

/**
 * With the move-out between them, 4 and 3 belong to one home on one day; 5 is alone in home 9.
 * Visit 3 is a colleague's, so it is missing from Claire's list but still a neighbour.
 */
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

/**
 * What a visit leaves out is filled in below: Claire makes it, it is validated, and it takes place
 * at 10:00 on the day of its rank.
 */
interface Made {
  /** Of the report; a technical visit has none. */
  readonly type?: string;
  /**
   * Becomes ID_CONTRAT, the agreement by which the store tells whether two visits belong together.
   */
  readonly tenant?: number | null;
  readonly by?: number;
  readonly at?: string;
  readonly status?: string;
  readonly hasRooms?: boolean;
  /** Has had its own transfer. */
  readonly isFilled?: boolean;
  /** The keys have been counted. */
  readonly isBegun?: boolean;
}

const [MIRA, NOEL, COLLEAGUE] = [1, 2, 12];
const [moveIn, moveOut] = [
  { type: 'I', tenant: MIRA },
  { type: 'O', tenant: MIRA },
];
/**
 * Has no status of its own and is therefore validated, which makes it count without any recorded
 * work. The two below are open and count only once begun.
 */
const early = { ...moveOut, type: 'PO' };
const [planned, putOff] = [
  { ...early, status: 'E' },
  { ...early, status: 'C' },
];

/** The visits of a home, one a day unless they say when, and which of them the last takes over from. */
const HOMES: Record<string, [found: number | null, ...visits: Made[]]> = {
  'the move-in': [0, moveIn, moveOut],
  'the visit before departure': [1, moveIn, { ...moveOut, type: 'PO' }, moveOut],
  'not one that was cancelled': [0, moveIn, { ...moveOut, type: 'PO', status: 'A' }, moveOut],
  'not one that was left alone': [0, moveIn, planned, planned, moveOut],
  'one that has been begun': [1, moveIn, { ...planned, isBegun: true }, moveOut],
  'not one that has only taken over': [0, moveIn, { ...planned, isFilled: true }, moveOut],
  'not one that was put off': [0, moveIn, { ...putOff, isFilled: true, isBegun: true }, moveOut],
  'one that was put off, for its own kind': [1, moveIn, { ...putOff, isBegun: true }, putOff, planned],
  'one that was validated without a transfer': [1, moveIn, early, moveOut],
  'nor a technical visit': [0, moveIn, {}, moveOut],
  'nor that of whoever comes next': [0, moveIn, { type: 'PI', tenant: NOEL }, moveOut],
  'a colleague’s': [1, moveIn, { ...moveIn, by: COLLEAGUE, hasRooms: true }, moveOut],
  'not a colleague’s without its rooms': [0, moveIn, { ...moveIn, by: COLLEAGUE }, moveOut],
  'no former tenant’s': [null, moveIn, { type: 'O', tenant: NOEL }],
  'whoever’s, for an arrival': [1, moveIn, moveOut, { type: 'I', tenant: NOEL }],
  'of vacant homes': [0, { type: 'V' }, { type: 'V' }],
  'not once someone has lived there': [null, { type: 'V' }, moveIn, { type: 'V' }],
  'out before in, at one hour': [
    1,
    moveIn,
    { ...moveOut, at: '2026-01-09 10:00:00' },
    { type: 'I', tenant: NOEL, at: '2026-01-09 10:00' },
  ],
  'in after out, at one hour': [
    0,
    moveIn,
    { type: 'I', tenant: NOEL, at: '2026-01-09 10:00' },
    { ...moveOut, at: '2026-01-09 10:00:00' },
  ],
  'without hours': [0, { ...moveIn, at: '2026-01-08' }, { ...moveOut, at: '2026-01-09' }],
};

test('a transfer takes over from the last visit that belongs to the same story', async () => {
  const { store, add } = await open();
  // Leaves ten numbers to a home, so the rank can be read back from an id: home 2 has 1020, 1021
  // and so on, and 1021 - 1020 is rank 1.
  const idOf = (home: number, rank: number) => 1000 + 10 * home + rank;
  const made = Object.values(HOMES).flatMap(([, ...visits], home) =>
    visits.map((visit, rank) => ({
      ...visit,
      home,
      ID: idOf(home, rank),
      day: `2026-01-0${rank + 1} 10:00`,
    })),
  );
  await add({
    QN_VISITS: made.map(({ ID, by = CLAIRE, status = 'V', day, at = day }) => {
      // A day without an hour gives a null VISIT_TIME, which the store orders as an empty text. It
      // compares only five characters of an hour, so '10:00:00' and '10:00' are the same and the
      // type decides.
      const [VISIT_DATE = null, VISIT_TIME = null] = at.split(' ');
      return { ID, ID_COWORKER: by, STATUS: status, VISIT_DATE, VISIT_TIME };
    }),
    QN_VISITS_IF: made
      .filter(({ type }) => type)
      .map(({ ID, type = null, tenant = null, isFilled, isBegun }) => ({
        ID,
        TYPE: type,
        ID_CONTRAT: tenant,
        TRANSFER_FINISHED: Number(isFilled ?? false),
        KEYS_FINISHED: Number(isBegun ?? false),
      })),
    QN_VISIT_ESTATES: made.map(({ ID, home }) => ({ ID, ID_VISIT: ID, ID_PATRIMOINE: 1000 + home })),
    QN_VISIT_ROOMS: made.filter(({ hasRooms }) => hasRooms).map(({ ID }) => ({ ID, ID_VISIT_ESTATE: ID })),
  });
  // Only the last visit of each home is looked up in the result. In the story of the visit put off
  // for its own kind, rank 2 is open without work and is skipped, so rank 1 with its finished keys
  // remains. In the one where someone has lived there, the first vacant visit is found, then
  // dropped again at the move-in, because the last visit has no agreement; null is left.
  const predecessors = await store.findPredecessors(CLAIRE);
  const found = Object.entries(HOMES).map(([story, [, ...visits]], home) => {
    const id = predecessors.get(idOf(home, visits.length - 1))?.get('id');
    return [story, id ? id - idOf(home, 0) : null];
  });
  // Compared by story, so that a failure names the homes that went wrong.
  expect(Object.fromEntries(found)).toEqual(
    Object.fromEntries(Object.entries(HOMES).map(([story, [expected]]) => [story, expected])),
  );
});

test('an inspector’s visits come in the order of the day; a failed read is not a day off', async () => {
  const { store, hide } = await open();
  const visits = await store.listCoworkerVisits(CLAIRE);
  expect(visits.map((visit) => visit.get('id'))).toEqual([MOVE_IN, 4, 5, MOVE_OUT]);
  // The store answers with an empty list when the table info does not know the table. The
  // rejections show that a hidden table does not pass for that case.
  await hide('QN_VISITS');
  await expect(store.listCoworkerVisits(CLAIRE)).rejects.toThrow();
  await expect(store.getPreviousVisit(visits[1])).rejects.toThrow();
});

/**
 * The row of the home in QN_VISIT_ESTATES bears the same number as its visit.
 */
const OWN = `WHERE ID_VISIT_ESTATE = ${MOVE_OUT}`;
/**
 * Carries its own quotes because it is pasted into the SQL. A trade with this reference, no state
 * and no tick is left out of the digest.
 */
const MADE = `'EDL|M|made|1|1'`;

/** What has happened since a transfer has filled a move-out. */
test.each([
  ['a state', true, `UPDATE QN_VISIT_ROOMS SET ID_GENERAL_STATE = 2 ${OWN}`],
  ['a surface', true, `UPDATE QN_VISIT_ROOMS SET LIVING_AREA = 12 ${OWN}`],
  ['a deleted component', true, 'DELETE FROM QN_VISIT_ROOM_COMPONENTS WHERE ID = 1'],
  ['the place of a component', true, 'UPDATE QN_VISIT_ROOM_COMPONENTS SET ID_LOCALIZATION = 2'],
  ['an index as the last one', true, `UPDATE QN_VISIT_METERS SET CURRENT_VALUE = 8 ${OWN}`],
  [
    'an observation',
    true,
    `INSERT INTO QN_VISIT_COMMENTS (ID_VISIT_ROOM_COMPONENT, COMMENT) VALUES (1, 'Usé')`,
  ],
  [
    'the photo of an old one',
    true,
    `INSERT INTO QNR_FICHIERS (REFTABLE, REFID, DATE) VALUES ('QN_VISIT_COMMENTS', 1, '2026-06-30')`,
  ],
  ['a share that was decided', true, 'UPDATE QN_VISIT_WORKS SET CHANGED = 1, TENANT_PART = 40'],
  [
    'what the office has learnt of the tenant',
    false,
    `UPDATE QN_VISITS_IF SET NEW_TENANT_PHONE = '04', LOCALITY = 'Sète', EMAIL_VALIDATED = 1 WHERE ID = ${MOVE_OUT}`,
  ],
  ['today’s price and wear', false, 'UPDATE QN_VISIT_WORKS SET TENANT_PART = 40, TOTAL_AMOUNT = 9'],
  [
    'a trade for a room that has none',
    false,
    `INSERT INTO QN_VISIT_ROOM_BUILDING_TRADES (ID_VISIT_ROOM, REFERENCE) VALUES (1, ${MADE})`,
  ],
  [
    'other numbers',
    false,
    'UPDATE QN_VISIT_ROOM_COMPONENTS SET ID = 70; UPDATE QN_VISIT_WORKS SET ID_VISIT_ROOM_COMPONENT = 70',
  ],
  ['work elsewhere', false, `UPDATE QN_VISITS_IF SET KEYS_FINISHED = 1 WHERE ID = ${MOVE_IN}`],
])('after %s, a visit is worked on: %s', async (_what, isWork, change) => {
  // The digest covers entered columns only, by name. An index of 8 after a previous 8 changes it,
  // although the query for recorded work would not count that. TENANT_PART is left out unless
  // CHANGED is set, so 40 counts in one case and not in the other. Numbers of rows are left out
  // too, but the work must follow its component to 70, or the join would lose it.
  const { store, add, db } = await open();
  await add({
    QN_VISIT_ROOMS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.hall }],
    QN_VISIT_ROOM_COMPONENTS: [{ ID: 1, ID_VISIT_ROOM: 1, ID_COMPONENT: COMPONENT.door, ID_LOCALIZATION: 1 }],
    QN_VISIT_METERS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_METER: 1, PREV_VALUE: 8 }],
    QN_VISIT_COMMENTS: [{ ID: 1, ID_VISIT_ROOM: 1, TYPE: 'O', COMMENT: 'Humide' }],
    QN_VISIT_WORKS: [{ ID: 1, ID_VISIT_ROOM_COMPONENT: 1, TYPE: 'T', TENANT_PART: 50, TOTAL_AMOUNT: 8 }],
  });
  // The repair among these rows counts as recorded work as long as no sum is kept, and
  // `keepUntouched` would then keep none. The cut-off mark makes the visit count as untouched, so
  // its digest is stored.
  keepSum(MOVE_OUT, CUT_OFF);
  await store.keepUntouched(MOVE_OUT);
  expect(await store.findWorkedOn([MOVE_OUT])).toEqual(new Set());
  // Statements run one at a time, split at a semicolon and a space; no text inside a change may
  // contain these two together.
  for (const sql of change.split('; ')) await db.query(sql);
  expect(await store.findWorkedOn([MOVE_OUT])).toEqual(new Set(isWork ? [MOVE_OUT] : []));
});

test('a column that the office adds is nobody’s work until something stands there', async () => {
  const { store, add, db } = await open();
  await add({ QN_VISIT_ROOMS: [{ ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_ROOM: ROOM.hall }] });
  keepSum(MOVE_OUT, CUT_OFF);
  await store.keepUntouched(MOVE_OUT);
  const columns = db.getTableInfo().getSpecialFields('QN_VISIT_ROOMS') as Map<string, unknown>;
  await db.query('ALTER TABLE QN_VISIT_ROOMS ADD COLUMN CEILING TEXT');
  // Takes back both the column and its entry in the table info, even when an expectation below
  // fails.
  onTestFinished(async () => {
    columns.delete('CEILING');
    await db.query('ALTER TABLE QN_VISIT_ROOMS DROP COLUMN CEILING');
  });
  // The digest takes its columns from this map, so the new one is read from here on. It is null in
  // the room, and a null is skipped when the text is joined: the digest stays as it was.
  columns.set('CEILING', {});
  expect(await store.findWorkedOn([MOVE_OUT])).toEqual(new Set());
  // Now the room's text gains the column's name and value, so the digest differs from the one
  // kept.
  await db.query(`UPDATE QN_VISIT_ROOMS SET CEILING = 'Plâtre' ${OWN}`);
  expect(await store.findWorkedOn([MOVE_OUT])).toEqual(new Set([MOVE_OUT]));
});

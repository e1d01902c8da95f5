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

interface Made {
  /** Of the report; a technical visit has none. */
  readonly type?: string;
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
  'one that has taken over': [1, moveIn, { ...planned, isFilled: true }, moveOut],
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
  const predecessors = await store.findPredecessors(CLAIRE);
  const found = Object.entries(HOMES).map(([story, [, ...visits]], home) => {
    const id = predecessors.get(idOf(home, visits.length - 1))?.get('id');
    return [story, id ? id - idOf(home, 0) : null];
  });
  expect(Object.fromEntries(found)).toEqual(
    Object.fromEntries(Object.entries(HOMES).map(([story, [expected]]) => [story, expected])),
  );
});

test('an inspector’s visits come in the order of the day; a failed read is not a day off', async () => {
  const { store, hide } = await open();
  const visits = await store.listCoworkerVisits(CLAIRE);
  expect(visits.map((visit) => visit.get('id'))).toEqual([MOVE_IN, 4, 5, MOVE_OUT]);
  await hide('QN_VISITS');
  await expect(store.listCoworkerVisits(CLAIRE)).rejects.toThrow();
  await expect(store.getPreviousVisit(visits[1])).rejects.toThrow();
});

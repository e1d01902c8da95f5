/*
 * Checks the share of a repair that falls to the tenant, from table rows to the final percentage.
 * `open` fills the tables, builds a component and a visit around them and returns `share`, which
 * asks the service. Some cases vary the age within fixed bands, others vary the scales to see
 * which one is chosen. The last test puts the choice of a scale to the store directly.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import type { DataRecord } from 'orvane/db/record';
import { openVisits } from 'visit/testing/openVisits';

/**
 * Ages are counted back from this day: `aged(1)` is 2026-06-30 itself and `aged(365)` is
 * 2025-07-01.
 */
const NOON = Date.parse('2026-06-30T12:00Z');
/** A day that has begun counts. */
const aged = (days: number) => new Date(NOON - (days - 1) * 86_400_000).toISOString().slice(0, 10);

const DEFAULT = { TYPE: 'D', MAX_OCCUPATION: 0, MIN_TENANT_RANK: 0, MAX_TENANT_RANK: 0 };
const occupation = (MAX_OCCUPATION: number) => ({ TYPE: 'O', MAX_OCCUPATION });
const rank = (MIN_TENANT_RANK: number, MAX_TENANT_RANK: number | null) => ({
  TYPE: 'T',
  MIN_TENANT_RANK,
  MAX_TENANT_RANK,
});

/**
 * The start year belongs to the band, the end year doesn't; null or 0 there means no end.
 */
type Band = [startYear: number, endYear: number | null, atStart: number | null, atEnd: number | null];

interface Case {
  scales: DataRecord[];
  bands: Band[][];
  commissioned: string | null;
  lease?: { startDate: string | null; tenantRank: number };
  visitDate?: string;
}

/**
 * The clock is set before anything is built, and only `Date` is faked, so that database calls can
 * still finish.
 */
async function open({ scales, bands, commissioned, lease, visitDate }: Case, now = NOON) {
  vi.useFakeTimers({ now, toFake: ['Date'] });
  onTestFinished(() => void vi.useRealTimers());
  // Category 1 points to group 7. Scale 99 belongs to group 8 and must never be chosen. The given
  // scales get the numbers 1, 2, 3 and so on in their order, and each list of bands goes to the
  // scale at the same place.
  const device = await openVisits({
    QN_COMPONENT_CATEGORIES: [{ ID: 1, ID_DILAPIDATION: 7 }],
    QN_DILAPIDATION_SCALES: [
      { ...DEFAULT, ID: 99, ID_DILAPIDATION: 8 },
      ...scales.map((scale, index) => ({ ...scale, ID: index + 1, ID_DILAPIDATION: 7 })),
    ],
    QN_DILAPIDATION_SCALE_LINES: bands.flatMap((ofScale, index) =>
      ofScale.map(([START_YEAR, END_YEAR, IMPUTATION_PERCENTAGE, END_IMPUTATION_PERCENTAGE]) => ({
        ID_DILAPIDATION_SCALE: index + 1,
        START_YEAR,
        END_YEAR,
        IMPUTATION_PERCENTAGE,
        END_IMPUTATION_PERCENTAGE,
      })),
    ),
  });
  const [wear, visited, components, visits, records, agreements, leases] = await device.services.get([
    'dilapidation/service/DilapidationService',
    'visitRoomComponent-store',
    'component-store',
    'visit-store',
    'visitIF-store',
    'agreement-store',
    'lease-store',
  ]);
  const component = components.create().set('idComponentCategory', 1);
  const door = visited.create().fromArray({ component, commissioningDate: commissioned });
  const agreement = agreements.create().set('leases', lease ? [leases.create().fromArray(lease)] : []);
  const visit = visits
    .create()
    .fromArray({ visitDate, visitIF: records.create().set('agreement', agreement) });
  // Nothing is computed until `share` is called, which lets a test hide a table first.
  return { ...device, share: () => wear.getTenantPart(door, visit) };
}

/**
 * Leaves a gap from year 8 to year 10, and has one band whose share rises, from 20 to 60.
 */
const BANDS: Band[] = [
  [0, 2, 100, 0],
  [2, 4, 40, 40],
  [4, 8, 20, 60],
  [10, null, 5, 0],
];

// The first band lasts 730 days: after 500 of them the share is 100 - 100 × 500 / 730 = 31.5,
// rounded to 32. Five years is a quarter of the way through the third band, whose difference of 40
// is taken off: 20 - 10 = 10. Without a usable date or a band, the tenant pays 100.
test.each([
  ['no date', null, 100],
  ['the office’s empty date', '0000-00-00', 100],
  ['a date that is none', 'hier', 100],
  ['the middle of a band', aged(365), 50],
  ['a share to round', aged(500), 32],
  ['the last day of a band', aged(729), 0],
  ['the first day of the next', aged(730), 40],
  ['a rising band, which falls all the same', aged(5 * 365), 10],
  ['a gap between bands', aged(9 * 365), 100],
  ['a band without end', aged(40 * 365), 5],
])('the share for %s', async (_, commissioned, expected) => {
  const { share } = await open({ scales: [DEFAULT], bands: [BANDS], commissioned });
  expect(await share()).toBe(expected);
});

test.each([
  ['a clock that an empty battery has set back', Date.parse('1970-01-01T00:10Z')],
  ['the day of the visit', NOON],
  ['a visit looked at years later', Date.parse('2036-01-01T00:10Z')],
])('wear counts up to the day of the visit: %s', async (_, now) => {
  // The lease has run 1460 days, 4 years of 365, so the scale for 3 years, which has no bands,
  // must not be taken. Counted up to the clock of 2036, the component would be over 10 years old
  // and the share 5, not 32.
  const worn = { scales: [occupation(3), DEFAULT], bands: [[], BANDS], commissioned: aged(500) };
  const lease = { startDate: aged(4 * 365), tenantRank: 1 };
  const { share } = await open({ ...worn, lease, visitDate: aged(1) }, now);
  expect(await share()).toBe(32);
});

/**
 * 1105 days make 3 whole years, so the ten days over don't rule out a scale for 3.
 */
const threeYears = { startDate: aged(3 * 365 + 10), tenantRank: 2 };

// The last column is the number of the chosen scale, counted from 1. Between two equal limits the
// earlier wins; among defaults, the last. A limit of 0 or null on the rank means none. In the last
// case nothing fits: one default lacks its other columns, one has a small "d", and rank 2 lies
// below 3.
test.each<[string, DataRecord[], Case['lease'], number | undefined]>([
  [
    'the narrowest that covers the occupation',
    [occupation(9), occupation(2), occupation(3), occupation(3)],
    threeYears,
    3,
  ],
  ['the narrowest of all without a lease', [occupation(9), occupation(2), DEFAULT], undefined, 2],
  [
    'the rank where no occupation fits',
    [occupation(2), rank(1, 1), rank(2, null), rank(2, 2), DEFAULT],
    threeYears,
    3,
  ],
  ['the rank when it comes first', [rank(1, 0), occupation(5)], threeYears, 1],
  ['the occupation when that comes first', [occupation(5), rank(1, 0)], threeYears, 1],
  [
    'the rank for a lease without start',
    [occupation(99), rank(2, 2)],
    { startDate: '0000-00-00', tenantRank: 2 },
    2,
  ],
  ['the last default', [DEFAULT, occupation(1), DEFAULT], threeYears, 3],
  ['none', [{ TYPE: 'D' }, { ...DEFAULT, TYPE: 'd' }, rank(3, 4)], threeYears, undefined],
])('the scale is %s', async (_, scales, lease, chosen) => {
  // Each scale gives its own number as the share.
  const bands = scales.map((_scale, index): Band[] => [[0, 0, index + 1, null]]);
  // With an end year of 0 the band never ends and its share stays at the start value, so the
  // result names the scale.
  const { share } = await open({ scales, bands, commissioned: aged(100), lease });
  expect(await share()).toBe(chosen ?? 100);
});

test('scales that can’t be read don’t charge the whole repair', async () => {
  const { share, hide } = await open({ scales: [DEFAULT], bands: [BANDS], commissioned: aged(365) });
  // Hidden only after opening. The share must then be refused, as falling back to 100 would look
  // like a real result.
  await hide('QN_DILAPIDATION_SCALE_LINES');
  await expect(share()).rejects.toThrow();
});

test('a scale is also found by one question', async () => {
  const { services } = await open({
    scales: [occupation(9), occupation(4), rank(1, 2), rank(2, null), DEFAULT],
    bands: [],
    commissioned: null,
  });
  const store = await services.get('dilapidationScale-store');
  const found = await Promise.all([
    store.getScale(7, 3),
    store.getScale(7, 0, 2),
    store.getScale(7),
    store.getScale(7, 10),
  ]);
  // Three years take the limit of 4 rather than 9. Both rank scales cover rank 2, and the one
  // starting at 2 is found. With neither figure the default comes back, but 10 years, beyond every
  // limit, give nothing at all.
  expect(found.map((scale) => scale?.get('id'))).toEqual([2, 4, 5, undefined]);
});

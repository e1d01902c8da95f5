import { daysBetween } from './Calendar.ts';
import type Register from './Register.ts';

interface Band {
  from: number;
  to: number;
  start: number;
  end: number;
}

/** Paint wears faster in a home that has been lived in for long; everything else by its age alone. */
const PAINT = 9;
const PAINT_AFTER_LONG_STAY = 7;
const LONG_STAY = 3;
const CARPET = 7;

const lifetimes = [CARPET, PAINT, 10, 12, 15, 20];

/** Adds the wear scales and gives the key of each lifetime's scales. */
export function addWearScales(register: Register): Record<number, number> {
  return Object.fromEntries(
    lifetimes.map((years, rank) => {
      const group = rank + 1;
      if (years === PAINT) {
        addScale(register, group, { TYPE: 'O', MAX_OCCUPATION: LONG_STAY }, bands(PAINT));
        addScale(register, group, { TYPE: 'D' }, bands(PAINT_AFTER_LONG_STAY));
      } else {
        if (years === CARPET) {
          const first = { TYPE: 'T', MIN_TENANT_RANK: 1, MAX_TENANT_RANK: 1 };
          addScale(register, group, first, bands(years + 1));
        }
        addScale(register, group, { TYPE: 'D' }, bands(years));
      }
      return [years, group];
    }),
  );
}

/** The tenant's share, in percent, of a repair on something of a given lifetime and age, on the day of a visit. */
export function tenantShare(lifetime: number, installed: string, movedIn: string, day: string): number {
  if (!lifetimes.includes(lifetime)) return 100;
  const stay = Math.floor(dayCount(movedIn, day) / 365);
  const years = lifetime === PAINT && stay > LONG_STAY ? PAINT_AFTER_LONG_STAY : lifetime;
  const age = dayCount(installed, day);
  const band = bands(years).find(({ from, to }) => age >= from * 365 && (to === 0 || age < to * 365));
  if (!band) return 100;
  if (band.to === 0 || band.start === band.end) return band.start;
  const slope = (band.start - band.end) / ((band.to - band.from) * 365);
  return Math.round(band.start - slope * (age - band.from * 365));
}

/** The whole price in the first year, then less each day until a tenth remains. */
function bands(years: number): Band[] {
  return [
    { from: 0, to: 1, start: 100, end: 100 },
    { from: 1, to: years, start: 100, end: 10 },
    { from: years, to: 0, start: 10, end: 10 },
  ];
}

function addScale(
  register: Register,
  group: number,
  choice: { TYPE: string; MAX_OCCUPATION?: number; MIN_TENANT_RANK?: number; MAX_TENANT_RANK?: number },
  lines: Band[],
): void {
  const scale = register.add('QN_DILAPIDATION_SCALES', {
    ID_DILAPIDATION: group,
    MAX_OCCUPATION: 0,
    MIN_TENANT_RANK: 0,
    MAX_TENANT_RANK: 0,
    ...choice,
  });
  for (const { from, to, start, end } of lines) {
    register.add('QN_DILAPIDATION_SCALE_LINES', {
      ID_DILAPIDATION_SCALE: scale,
      START_YEAR: from,
      END_YEAR: to,
      IMPUTATION_PERCENTAGE: start,
      END_IMPUTATION_PERCENTAGE: end,
    });
  }
}

/** The day that has begun counts. */
function dayCount(from: string, to: string): number {
  return Math.max(0, daysBetween(from, to)) + 1;
}

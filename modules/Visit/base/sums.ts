import { setState } from 'platform/database/deviceState';
import type { Id } from 'orvane/db/Index';

/** The name of the list in the page's storage. */
export const SUMS = 'enteredSums';

/** In the place of the sum of a visit whose transfer has written something, and is not known to be whole. */
export const CUT_OFF = '';

/** Those of half a year or more: an inspector has far fewer visits ahead. */
const MOST_KEPT = 1000;

/**
 * The sum over what an inspector can enter in a visit, as the office or a transfer has left it: another sum is that of
 * somebody's work.
 */
export function keptSum(idVisit: Id): string | undefined {
  return readSums()[String(idVisit)];
}

/** Without a sum, the rows alone tell whether somebody has worked there. */
export function keepSum(idVisit: Id, sum: string | undefined): void {
  if (keptSum(idVisit) === sum) return;
  // By their numbers, so the oldest visits come first.
  const sums = Object.entries({ ...readSums(), [String(idVisit)]: sum });
  setState(SUMS, JSON.stringify(Object.fromEntries(sums.slice(-MOST_KEPT))));
}

function readSums(): Readonly<Record<string, string>> {
  return JSON.parse(localStorage.getItem(SUMS) ?? '{}') as Record<string, string>;
}

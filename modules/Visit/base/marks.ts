import { setState } from 'platform/database/deviceState';
import type { Id } from 'orvane/db/Index';

/**
 * What the rows of a visit don't tell, and the device remembers: how it has last been touched. These are the names of the
 * lists in the page's storage, each of visits by their ids and the latest last. A visit is in one of them at most.
 */
export const MARKS = {
  /** Opened by the inspector, who may have changed it since. */
  OPENED: 'visitsOpenedUnfilled',
  /** Of a transfer that has written something, and is not known to be whole. */
  BEGUN: 'visitsHalfTransferred',
  /** As its last transfer has left it. */
  FILLED: 'visitsFilled',
} as const;

type Mark = (typeof MARKS)[keyof typeof MARKS];

/** Those of half a year or more: an inspector has far fewer visits ahead. */
const MOST_MARKED = 1000;

export function isMarked(mark: Mark, idVisit: Id): boolean {
  return listMarked(mark).includes(String(idVisit));
}

export function markAs(mark: Mark, idVisit: Id): void {
  for (const name of Object.values(MARKS)) {
    if (isMarked(name, idVisit) === (name === mark)) continue;
    const others = listMarked(name).filter((id) => id !== String(idVisit));
    const marked = name === mark ? [...others, String(idVisit)].slice(-MOST_MARKED) : others;
    setState(name, marked.join(' ') || null);
  }
}

function listMarked(mark: Mark): string[] {
  return localStorage.getItem(mark)?.split(' ') ?? [];
}

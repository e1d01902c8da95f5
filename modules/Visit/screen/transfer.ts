import { setState, stateOnDisk } from 'platform/database/deviceState';
import type Visit from 'visit/base/entity/Visit';
import type AbstractVisitController from './AbstractVisitController';

const FAILED = 'Le transfert n’a pas abouti ; il reste à refaire.';

/** The lists of marked visits, by their ids and the latest last, under their names in the page's storage. */
export const MARKS = {
  /** Opened without the content of the one before. */
  OPENED: 'visitsOpenedUnfilled',
  /** Of a transfer that has written something, and is not known to be whole. */
  BEGUN: 'visitsHalfTransferred',
} as const;
/** Those of a year or more: an inspector has far fewer visits ahead. */
const MOST_MARKED = 1000;

/** The visit whose transfer has failed last, for as long as the page stands. */
const LAST_FAILED = 'transferFailed';

/** Whether the visit still waits for the content of the one before. Nothing is ever carried into a closed visit. */
export function awaitsTransfer(visit: Visit | null | undefined): visit is Visit {
  const record = visit?.get('visitIF');
  return Boolean(record && !record.get('transferFinished') && !visit?.isClosed);
}

/**
 * Marks a visit that is opened without the content of the one before. A room that is deleted there, or a surface that is
 * corrected, leaves no trace in the rows, and none in the journal once that has been sent.
 */
export function markOpened(visit: Visit): void {
  if (visit.get('visitIF.transferFinished')) return;
  mark(MARKS.OPENED, visit);
  unmark(MARKS.BEGUN, visit);
}

/** Whether a transfer into the visit would replace what an inspector has recorded, or may have. */
export async function holdsWork(screen: AbstractVisitController, visit: Visit): Promise<boolean> {
  if (wasCutOff(visit)) return false;
  if (isMarked(MARKS.OPENED, visit)) return true;
  return screen.get('visit-copy-service', (copies) => copies.holdsWork(visit));
}

/** Whether a transfer into the visit has left it half filled. The inspector has agreed to it, and need not be asked again. */
export function wasCutOff(visit: Visit): boolean {
  return isMarked(MARKS.BEGUN, visit);
}

/** Whether the last try has come to nothing: the next may too, and must not be the only way into the visit. */
export function hasFailed(screen: AbstractVisitController, visit: Visit): boolean {
  return screen.getContext(LAST_FAILED) === idOf(visit);
}

export function markFailed(screen: AbstractVisitController, visit: Visit): void {
  screen.setContext(LAST_FAILED, idOf(visit));
}

/**
 * Behind the progress indicator, which the caller hides; a failure is told. However it ends, the graph is
 * read anew afterwards: the screen's entities are then no longer the graph's.
 */
export async function transfer(
  screen: AbstractVisitController,
  from: Visit,
  into: Visit,
  message: string,
): Promise<boolean> {
  const isSecondTry = wasCutOff(into);
  const begin = () => {
    mark(MARKS.BEGUN, into);
    return stateOnDisk();
  };
  const copy = async () => {
    await screen.showProgressIndicator(message);
    const [copies, graph] = await screen.get(['visit-copy-service', 'visit/visit-info-service']);
    await copies.copyVisit(from, into, begin).finally(() => graph.clearCache());
    unmark(MARKS.BEGUN, into);
  };
  screen.removeContext(LAST_FAILED);
  const isWhole = await screen.attemptAlone(copy, { failure: FAILED });
  if (!isWhole && (isSecondTry || !wasCutOff(into))) markFailed(screen, into);
  return isWhole;
}

function idOf(visit: Visit): string {
  return String(visit.get('id'));
}

function listMarked(name: string): string[] {
  return localStorage.getItem(name)?.split(' ') ?? [];
}

function isMarked(name: string, visit: Visit): boolean {
  return listMarked(name).includes(idOf(visit));
}

function mark(name: string, visit: Visit): void {
  if (!isMarked(name, visit))
    setState(name, [...listMarked(name), idOf(visit)].slice(-MOST_MARKED).join(' '));
}

function unmark(name: string, visit: Visit): void {
  if (!isMarked(name, visit)) return;
  const others = listMarked(name).filter((id) => id !== idOf(visit));
  setState(name, others.join(' ') || null);
}

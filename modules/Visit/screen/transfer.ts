import { stateOnDisk } from 'platform/database/deviceState';
import type Visit from 'visit/base/entity/Visit';
import { isMarked, markAs, MARKS } from 'visit/base/marks';
import type AbstractVisitController from './AbstractVisitController';

const FAILED = 'Le transfert n’a pas abouti ; il reste à refaire.';

/** The visit whose transfer has failed last, for as long as the page stands. */
const LAST_FAILED = 'transferFailed';

/** What a transfer into a visit may cost. */
export interface Stakes {
  /** It would replace what an inspector has recorded there, or may have. */
  readonly replacesWork: boolean;
  /** The last try has come to nothing: the next may too, and must not be the only way into the visit. */
  readonly failedBefore: boolean;
}

/** Nothing is ever carried into a closed visit. */
export function canTakeOver(visit: Visit | null | undefined): visit is Visit {
  return Boolean(visit?.get('visitIF') && !visit.isClosed);
}

/** Whether the visit still waits for the content of the one before. */
export function awaitsTransfer(visit: Visit): boolean {
  return canTakeOver(visit) && !visit.get('visitIF.transferFinished');
}

/**
 * Marks a visit that the inspector works on. A room that is deleted there, or a surface that is corrected, leaves no trace
 * in the rows, and none in the journal once that has been sent.
 */
export function markOpened(visit: Visit): void {
  markAs(MARKS.OPENED, visit.get('id'));
}

/**
 * Whether to carry the visit before into this one. `ask` puts the question, unless it has been answered: a transfer that
 * was cut off is taken up again. « Sans transfert » is false; a question that was closed instead fails.
 */
export async function isTransferWanted(
  screen: AbstractVisitController,
  into: Visit,
  ask: (stakes: Stakes) => Promise<boolean> | boolean,
): Promise<boolean> {
  const failedBefore = screen.getContext(LAST_FAILED) === idOf(into);
  if (wasCutOff(into) && !failedBefore) return true;
  const replacesWork = await holdsWork(screen, into).catch((error: unknown) => {
    if (failedBefore) return true;
    markFailed(screen, into);
    throw error;
  });
  return ask({ replacesWork, failedBefore });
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
  // Not every transfer replaces every kind of work.
  const outcome = isMarked(MARKS.OPENED, into.get('id')) ? MARKS.OPENED : MARKS.FILLED;
  const begin = () => {
    markAs(MARKS.BEGUN, into.get('id'));
    return stateOnDisk();
  };
  const copy = async () => {
    await screen.showProgressIndicator(message);
    const [copies, graph] = await screen.get(['visit-copy-service', 'visit/visit-info-service']);
    await copies.copyVisit(from, into, begin).finally(() => graph.clearCache());
    markAs(outcome, into.get('id'));
  };
  screen.removeContext(LAST_FAILED);
  const isWhole = await screen.attemptAlone(copy, { failure: FAILED });
  if (!isWhole && (isSecondTry || !wasCutOff(into))) markFailed(screen, into);
  return isWhole;
}

/** One that was cut off replaces nothing more: the inspector has agreed to it. */
async function holdsWork(screen: AbstractVisitController, visit: Visit): Promise<boolean> {
  const id = visit.get('id');
  if (isMarked(MARKS.BEGUN, id) || isMarked(MARKS.FILLED, id)) return false;
  return isMarked(MARKS.OPENED, id) || screen.get('visit-copy-service', (copies) => copies.holdsWork(visit));
}

function wasCutOff(visit: Visit): boolean {
  return isMarked(MARKS.BEGUN, visit.get('id'));
}

function markFailed(screen: AbstractVisitController, visit: Visit): void {
  screen.setContext(LAST_FAILED, idOf(visit));
}

function idOf(visit: Visit): string {
  return String(visit.get('id'));
}

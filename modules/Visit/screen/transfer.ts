import type Visit from 'visit/base/entity/Visit';
import { CUT_OFF, keepSum, keptSum } from 'visit/base/sums';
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
  const looking = screen.get('visit-copy-service', (copies) => copies.holdsWork(into));
  const replacesWork = await looking.catch((error: unknown) => {
    if (failedBefore) return true;
    markFailed(screen, into);
    throw error;
  });
  const isWanted = await ask({ replacesWork, failedBefore });
  // What half a transfer has left may hold work, and is not taken up again unasked.
  if (!isWanted && wasCutOff(into)) keepSum(into.get('id'), undefined);
  return isWanted;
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
  const copy = async () => {
    await screen.showProgressIndicator(message);
    const [copies, graph] = await screen.get(['visit-copy-service', 'visit/visit-info-service']);
    await copies.copyVisit(from, into).finally(() => graph.clearCache());
  };
  screen.removeContext(LAST_FAILED);
  const isWhole = await screen.attemptAlone(copy, { failure: FAILED });
  if (!isWhole && (isSecondTry || !wasCutOff(into))) markFailed(screen, into);
  return isWhole;
}

function wasCutOff(visit: Visit): boolean {
  return keptSum(visit.get('id')) === CUT_OFF;
}

function markFailed(screen: AbstractVisitController, visit: Visit): void {
  screen.setContext(LAST_FAILED, idOf(visit));
}

function idOf(visit: Visit): string {
  return String(visit.get('id'));
}

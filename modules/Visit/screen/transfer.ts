import type Visit from 'visit/base/entity/Visit';
import type AbstractVisitController from './AbstractVisitController';

const FAILED = 'Le transfert n’a pas abouti ; il reste à refaire.';

/** Whether the visit still waits for the content of the one before. Nothing is ever carried into a closed visit. */
export function awaitsTransfer(visit: Visit | null | undefined): visit is Visit {
  const record = visit?.get('visitIF');
  return Boolean(record && !record.get('transferFinished') && !visit?.isClosed);
}

/** Whether a transfer into the visit would replace what an inspector has recorded. */
export function holdsWork(screen: AbstractVisitController, visit: Visit): Promise<boolean> {
  return screen.get('visit-copy-service', (copies) => copies.holdsWork(visit));
}

/**
 * Behind the progress indicator, which the caller hides; a failure is told. However it ends, the graph is
 * read anew afterwards: the screen's entities are then no longer the graph's.
 */
export function transfer(
  screen: AbstractVisitController,
  from: Visit,
  into: Visit,
  message: string,
): Promise<boolean> {
  const copy = async () => {
    await screen.showProgressIndicator(message);
    const [copies, graph] = await screen.get(['visit-copy-service', 'visit/visit-info-service']);
    await copies.copyVisit(from, into).finally(() => graph.clearCache());
  };
  return screen.attemptAlone(copy, { failure: FAILED });
}

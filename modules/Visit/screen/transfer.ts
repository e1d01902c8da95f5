import { setState } from 'platform/database/deviceState';
import type Visit from 'visit/base/entity/Visit';
import type AbstractVisitController from './AbstractVisitController';

const FAILED = 'Le transfert n’a pas abouti ; il reste à refaire.';

/** The page's storage keeps the ids of marked visits under this name, the latest last. */
export const OPENED = 'visitsOpenedUnfilled';
/** Those of a year or more: an inspector has far fewer visits ahead. */
const MOST_OPENED = 1000;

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
  const id = String(visit.get('id'));
  if (visit.get('visitIF.transferFinished') || openedVisits().includes(id)) return;
  setState(OPENED, [...openedVisits(), id].slice(-MOST_OPENED).join(' '));
}

/** Whether a transfer into the visit would replace what an inspector has recorded, or may have. */
export async function holdsWork(screen: AbstractVisitController, visit: Visit): Promise<boolean> {
  if (openedVisits().includes(String(visit.get('id')))) return true;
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

function openedVisits(): string[] {
  return localStorage.getItem(OPENED)?.split(' ') ?? [];
}

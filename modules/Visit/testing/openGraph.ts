import { onTestFinished, vi } from 'vitest';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import { required } from 'orvane/db/MissingRowError';
import type Visit from 'visit/base/entity/Visit';
import { childrenOf, type Inspected, type VisitElement } from 'visit/estate/elements';
import { openVisits } from './openVisits';
import { MOVE_OUT, type Tables } from './smallAgency';

/** For tests: the small agency with the graph over it. */
export async function openGraph(more: Tables = {}) {
  const device = await openVisits(more);
  const graph = await device.services.get('visit/visit-info-service');
  const [warn, query] = [
    vi.spyOn(console, 'warn').mockImplementation(() => {}),
    vi.spyOn(device.db, 'query'),
  ];
  onTestFinished(() => [warn, query].forEach((spy) => spy.mockRestore()));
  const visit = async (id: number = MOVE_OUT) => required(await graph.retrieveVisit(id), 'Visite');
  return {
    ...device,
    graph,
    visit,
    /** The visited home with all that it holds. */
    home: async (id?: number) => homeOf(await graph.getVisitContent(await visit(id))),
    warnings: () => warn.mock.calls.map(([text]) => String(text)),
    /** The statements that have been read since the last time. */
    questions: () => query.mock.calls.splice(0).map(([sql]) => sql),
  };
}

export function homeOf(visit: Visit) {
  return required(visit.get('visitEstate'), 'Logement');
}

export function idsOf(rows: Iterable<AbstractEntity> | null | undefined): unknown[] | undefined {
  return rows ? Array.from(rows, (row): unknown => row.get('id')) : undefined;
}

/** What a screen would show under an element, by ids: "1(10(100 101) 11) 2". */
export function outline(element: VisitElement): string {
  return childrenOf(element)
    .map(
      (child) => `${(child as Inspected).get('id')}${childrenOf(child).length ? `(${outline(child)})` : ''}`,
    )
    .join(' ');
}

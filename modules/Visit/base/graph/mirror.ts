import VisitWork from 'visit/work/entity/VisitWork';
import type { Listed } from './lists';

/**
 * When a row has been saved through another object than the graph's, such as one from before a clear, the graph's
 * takes its values: it would show the old ones otherwise, and write them back at its next save.
 */
export function mirror<E extends Listed>(
  saved: E,
  shown: E | null | undefined,
  hydrate?: (row: E) => unknown,
): void {
  if (!shown || shown === saved) return;
  shown.fromArray(
    Object.fromEntries(Object.entries(saved.toArray()).filter(([name]) => saved.isAssigned(name))),
  );
  if (shown instanceof VisitWork && saved instanceof VisitWork) shown.stored = saved.stored;
  hydrate?.(shown);
  shown.refresh();
}

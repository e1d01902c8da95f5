import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { ShortPath } from 'orvane/db/schema';
import type { Comparator } from 'observer/ObservableList';

export type SortKey<E extends AbstractEntity> = ShortPath<E['schema']> | Comparator<E>;

/** Compares two elements by one key after another, until one tells them apart. A missing element comes first. */
export default function sortFactory<E extends AbstractEntity>(
  keys: SortKey<E> | readonly SortKey<E>[],
): Comparator<E | null | undefined> {
  const comparators = [keys].flat().map((key) => (typeof key === 'function' ? key : byAttribute<E>(key)));
  return (a, b) => {
    if (!a || !b) return a ? 1 : -1;
    for (const compare of comparators) {
      const order = compare(a, b);
      if (order !== 0) return order;
    }
    return 0;
  };
}

/** Texts compare by their characters' codes, as the database and the back office do. */
function byAttribute<E extends AbstractEntity>(path: string): Comparator<E> {
  return (a, b) => {
    const [first, second] = [a.get(path as never) as number, b.get(path as never) as number];
    if (first < second) return -1;
    return first > second ? 1 : 0;
  };
}

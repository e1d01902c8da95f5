import type AbstractEntity from './AbstractEntity';
import type { ColumnOf } from './schema';

/** An id comes as a number from a column, and as text from an address. */
export type Id = number | string | null | undefined;

/** Rows by their id, or by another of their columns. An empty id finds nothing. */
export default class Index<E extends AbstractEntity> {
  readonly #rows = new Map<string, E[]>();

  constructor(rows: Iterable<E>, by = 'id' as ColumnOf<E['schema']>) {
    for (const row of rows) {
      const id = row.get(by) as Id;
      if (!id) continue;
      const others = this.#rows.get(String(id));
      if (others) others.push(row);
      else this.#rows.set(String(id), [row]);
    }
  }

  /** Of several, the last. */
  get(id: Id): E | undefined {
    return this.all(id).at(-1);
  }

  /** In the order in which they were given. */
  all(id: Id): readonly E[] {
    return (id && this.#rows.get(String(id))) || [];
  }

  values(): E[] {
    return [...this.#rows.values()].flat();
  }
}

import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { Id } from 'orvane/db/Index';

/**
 * Those rows of a large table that have been needed so far. A row is one object, however often and by whichever
 * question it is read, and it is known only once its links are set.
 */
export default class KnownRows<E extends AbstractEntity> {
  readonly #rows = new Map<string, E>();
  readonly #read: (ids: Id[]) => Promise<E[]>;
  readonly #link: (rows: E[]) => Promise<unknown>;

  constructor(read: (ids: Id[]) => Promise<E[]>, link: (rows: E[]) => Promise<unknown>) {
    this.#read = read;
    this.#link = link;
  }

  get(id: Id): E | undefined {
    return this.#rows.get(String(id));
  }

  async load(ids: readonly Id[]): Promise<void> {
    const missing = ids.filter((id) => id && !this.get(id));
    if (missing.length) await this.keep(await this.#read(missing));
  }

  /** Takes in rows that have just been read, and gives the objects that stand for them. */
  async keep(rows: readonly E[]): Promise<E[]> {
    const unknown = rows.filter((row) => !this.#rows.has(keyOf(row)));
    if (unknown.length) await this.#link(unknown);
    return rows.map((row) => {
      const kept = this.#rows.get(keyOf(row)) ?? row;
      this.#rows.set(keyOf(row), kept);
      return kept;
    });
  }
}

function keyOf(row: AbstractEntity): string {
  return String(row.get('id'));
}

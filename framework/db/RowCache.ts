import { registerCache } from 'orvane/base/caches';
import type AbstractEntity from './AbstractEntity';
import Index, { type Id } from './Index';
import type { ColumnOf } from './schema';

/**
 * Keeps rows by their id, or by another of their columns, and reads all that it lacks in one question. Callers that
 * overlap share it. An id that has found no row, or whose read has failed, is asked for again.
 */
export default class RowCache<E extends AbstractEntity> {
  readonly #read: (ids: readonly Id[]) => Promise<Index<E>>;
  readonly #by: ColumnOf<E['schema']> | undefined;
  /** For each id, the read that answers for it. */
  #reads = new Map<string, Promise<Index<E>>>();

  constructor(source: { find(ids: readonly Id[]): Promise<Index<E>> }, by?: ColumnOf<E['schema']>) {
    this.#read = (ids) => source.find(ids);
    this.#by = by;
    registerCache(this, (cache) => cache.clear());
  }

  async find(ids: Iterable<Id>): Promise<Index<E>> {
    const reads = this.#reads;
    const wanted = [...new Set(ids)].filter(Boolean);
    const lacking = wanted.filter((id) => !reads.has(String(id)));
    if (lacking.length) {
      const read = this.#readOnce(lacking, reads);
      for (const id of lacking) reads.set(String(id), read);
    }
    const rows = await Promise.all(wanted.map(async (id) => (await reads.get(String(id)))?.get(id) ?? []));
    return new Index(rows.flat() as E[], this.#by);
  }

  clear(): void {
    this.#reads = new Map();
  }

  async #readOnce(ids: readonly Id[], reads: Map<string, unknown>): Promise<Index<E>> {
    let found: Index<E> | undefined;
    try {
      return (found = await this.#read(ids));
    } finally {
      for (const id of ids) if (!found?.get(id)) reads.delete(String(id));
    }
  }
}

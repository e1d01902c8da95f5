import SharedLoad from 'orvane/base/SharedLoad';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import Index, { type Id } from 'orvane/db/Index';

/** A small table that is read once, with its links. From then on it answers inside the call. */
export default class WholeTable<E extends AbstractEntity> {
  readonly #rows: SharedLoad<readonly E[]>;
  #index: Index<E> | undefined;

  constructor(read: () => Promise<E[]>) {
    this.#rows = new SharedLoad(async () => {
      const rows = await read();
      this.#index = new Index(rows);
      return Object.freeze(rows);
    });
  }

  load(): Promise<readonly E[]> {
    return this.#rows.get();
  }

  /** Only once the table is loaded: before, every link to it would be left empty, and nobody would hear of it. */
  get(id: Id): E | undefined {
    if (!this.#index) throw new Error('A table was asked for a row before it was loaded');
    return this.#index.get(id);
  }

  async find(id: Id): Promise<E | undefined> {
    await this.load();
    return this.get(id);
  }
}

import SharedLoad from 'orvane/base/SharedLoad';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import Index, { type Id } from 'orvane/db/Index';

/** A small table that is read once, with its links. From then on it answers inside the call. */
export default class WholeTable<E extends AbstractEntity> {
  readonly #rows: SharedLoad<readonly E[]>;
  #index = new Index<E>([]);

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

  /** Nothing before the table is loaded. */
  get(id: Id): E | undefined {
    return this.#index.get(id);
  }

  async find(id: Id): Promise<E | undefined> {
    await this.load();
    return this.get(id);
  }
}

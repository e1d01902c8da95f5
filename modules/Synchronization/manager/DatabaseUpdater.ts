/*
 * Gathers database updates and applies them to the device's own database. Updates are registered
 * first through `addUpdate`, which can be chained; `check` then runs them. The last installed
 * version comes from the store, apart from that run.
 */
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type AbstractUpdate from 'orvane/db/manager/observer/sql/update/AbstractUpdate';
import UpdaterObserver from 'orvane/db/manager/observer/sql/UpdaterObserver';
import type SynchroManagerUpdateStore from 'synchro/store/SynchroManagerUpdateStore';

/** Brings the application's own tables up to date before a synchronisation, which can't do without that. */
export default class DatabaseUpdater {
  readonly #db: SqlDataManager;
  readonly #store: SynchroManagerUpdateStore;
  readonly #updates = new UpdaterObserver();

  constructor(db: SqlDataManager, store: SynchroManagerUpdateStore) {
    this.#db = db;
    this.#store = store;
  }

  addUpdate(update: AbstractUpdate): this {
    this.#updates.addUpdate(update);
    return this;
  }

  getLastVersionInstalled(): Promise<number> {
    return this.#store.getLastVersionInstalled();
  }

  check(): Promise<void> {
    return this.#db.transaction(async (transaction) => {
      // Both calls get the same transaction, and `install` starts only once `init` has resolved.
      await this.#updates.init(transaction);
      await this.#updates.install(transaction);
    });
  }
}

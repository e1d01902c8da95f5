import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type AbstractUpdate from 'orvane/db/manager/observer/sql/update/AbstractUpdate';
import UpdaterObserver from 'orvane/db/manager/observer/sql/UpdaterObserver';
import type SynchroManagerUpdateStore from 'synchro/store/SynchroManagerUpdateStore';

/** Brings the application's own tables up to date before a synchronisation, which can't do without that. */
export default class DatabaseUpdater {
  readonly #db: SqlDataManager;
  readonly #store: SynchroManagerUpdateStore;
  readonly #observer = new UpdaterObserver();
  readonly #updates: AbstractUpdate[] = [];

  constructor(db: SqlDataManager, store: SynchroManagerUpdateStore) {
    this.#db = db;
    this.#store = store;
  }

  addUpdate(update: AbstractUpdate): this {
    this.#observer.addUpdate(update);
    this.#updates.push(update);
    return this;
  }

  getLastVersionInstalled(): Promise<number> {
    return this.#store.getLastVersionInstalled();
  }

  async check(): Promise<void> {
    await this.#db.transaction(async (transaction) => {
      await this.#observer.init(transaction);
      await this.#observer.postInit(transaction);
    });
    const installed = await this.getLastVersionInstalled();
    const failed = this.#updates.find((update) => update.getVersion() > installed);
    if (failed) throw new Error(`Could not install update ${failed.getName()}`);
  }
}

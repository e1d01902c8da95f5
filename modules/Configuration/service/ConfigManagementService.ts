import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import { replaceData } from 'orvane/db/generation';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import { quote } from 'orvane/db/sql';
import type AuthSession from 'orvane/security/AuthSession';

/** What the page's storage holds of past synchronisations. */
const SYNCHRONISATION = ['lastSynchronizationDate', 'TABLESYNC', 'synchronization'];

/** Tables of the database engine itself. */
const OF_ENGINE = /__.*__|sqlite_/i;

/** Empties the device, and unties it from its back office. */
export default class ConfigManagementService {
  readonly #db: SqlDataManager;
  readonly #session: AuthSession;
  readonly #tableInfo: TableInfoAdapter;

  constructor(db: SqlDataManager, session: AuthSession, tableInfo: TableInfoAdapter) {
    this.#db = db;
    this.#session = session;
    this.#tableInfo = tableInfo;
  }

  /** Forgets the back office and the inspector. */
  deleteApplicationInfo(): void {
    localStorage.removeItem('host');
    this.#session.resetCredentials();
  }

  /**
   * Drops every table, and makes the application's own anew. A failure leaves all of them as they were. True keeps
   * what the page's storage holds of past synchronisations.
   */
  deleteDatabase(noDeleteInfo = false): Promise<void> {
    return replaceData(async () => {
      await this.#dropTables();
      if (!noDeleteInfo) for (const key of SYNCHRONISATION) localStorage.removeItem(key);
      await this.#db.init();
      this.#tableInfo.load();
    });
  }

  /** The database goes first: should that fail, the device still belongs to its inspector and its back office. */
  async deleteAll(): Promise<void> {
    await this.deleteDatabase();
    this.deleteApplicationInfo();
  }

  #dropTables(): Promise<void> {
    return this.#db.transaction(async (transaction) => {
      const { rows } = await transaction.run("SELECT name FROM sqlite_master WHERE type = 'table'");
      const names = rows.map(({ name }) => String(name)).filter((name) => !OF_ENGINE.test(name));
      // The counters of the row ids go with their tables.
      for (const name of names) await transaction.run(`DROP TABLE ${quote(name)}`);
    });
  }
}

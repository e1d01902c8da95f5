import { setState, stateOnDisk, stateOnDiskIfRoom } from 'platform/database/deviceState';
import { dropDrafts } from 'platform/database/drafts';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import { replaceData } from 'orvane/db/generation';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import { quote } from 'orvane/db/sql';
import type AuthSession from 'orvane/security/AuthSession';
import { UNFINISHED } from 'synchro/manager/SyncManager';

/** What the page's storage holds of past synchronisations. */
const SYNCHRONISATION = [
  'lastSynchronizationDate',
  'lastSuccessfulSynchronizationDate',
  'TABLESYNC',
  'synchronization',
  'pid',
  'sentLine',
  'enteredSums',
];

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
    setState('host', null);
    this.#session.resetCredentials();
  }

  /**
   * Drops every table, and makes the application's own anew. A failure leaves all of them as they were, unless only
   * their traces could not be wiped. True keeps what the page's storage holds of past synchronisations.
   */
  deleteDatabase(noDeleteInfo = false): Promise<void> {
    return replaceData(async () => {
      await asUnfinished(async () => {
        await this.#dropTables();
        if (noDeleteInfo) return;
        for (const key of SYNCHRONISATION) setState(key, null);
        this.#session.forgetOwner();
      });
      try {
        await this.#wipeTraces();
      } finally {
        await this.#db.init();
        this.#tableInfo.load();
        await stateOnDisk();
      }
    });
  }

  /** The database goes first: should that fail, the device still belongs to its inspector and its back office. */
  async deleteAll(): Promise<void> {
    await this.deleteDatabase();
    this.deleteApplicationInfo();
    await stateOnDisk();
  }

  /** Dropped rows stay in the bytes of the files until these are written anew, and cut. A full device gets room by it. */
  async #wipeTraces(): Promise<void> {
    await this.#db.query('VACUUM');
    await this.#db.query('PRAGMA wal_checkpoint(TRUNCATE)');
    await dropDrafts();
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

/** A device that dies meanwhile may have a catalogue and no tables: as after half an import, it must synchronise. */
async function asUnfinished(work: () => Promise<void>): Promise<void> {
  const before = localStorage.getItem(UNFINISHED);
  setState(UNFINISHED, '1');
  try {
    await stateOnDiskIfRoom();
    await work();
  } finally {
    setState(UNFINISHED, before);
  }
}

/*
 * Lets a sync manager import the rows of a dump as if they had been fetched. The rows must be set
 * before the import starts; the manager then gets the table names from list and the rows of one
 * table at a time from getData. Setting nothing afterwards lets go of the rows.
 */
import type { Row } from 'platform/database/statement';
import type { Dump } from 'dump/service/Dump';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type { Delta } from 'synchro/manager/exchange';
import SyncProvider from 'synchro/manager/provider/SyncProvider';

/** Answers an import from a dump, in the place of the back office. */
export default class DumpSyncProvider extends SyncProvider {
  readonly #db: SqlDataManager;
  #database: NonNullable<Dump['database']> = {};

  constructor(db: SqlDataManager) {
    super();
    this.#db = db;
  }

  setDatabase(database: Dump['database'] = {}): void {
    this.#database = database;
  }

  override list(): Promise<readonly string[]> {
    return Promise.resolve(Object.keys(this.#database));
  }

  override async getData(_signatures: unknown, table: string): Promise<Delta> {
    const rows = await this.#withKnownColumns(table, this.#database[table] ?? []);
    return { items: [{ items: [] }, { tablename: table, items: rows }] };
  }

  /** A dump may name columns that the table doesn't have. */
  async #withKnownColumns(table: string, rows: readonly Row[]): Promise<readonly Row[]> {
    const { rows: columns } = await this.#db.query('SELECT name FROM pragma_table_info(?)', [table]);
    const known = new Set(columns.map(({ name }) => name));
    // With the columns ID and LABEL, { ID: 1, COLOUR: 'red' } becomes { ID: 1 }. A row that fits
    // is passed on without a copy.
    return rows.map((row) =>
      Object.keys(row).every((name) => known.has(name))
        ? row
        : Object.fromEntries(Object.entries(row).filter(([name]) => known.has(name))),
    );
  }
}

/*
 * Copies the rows of the exported tables into the dump, under the names of the tables. The names
 * come from SQLite's own catalogue, so a new table is taken along as soon as the pattern accepts
 * its name.
 */
import type { Row } from 'platform/database/statement';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import { quote } from 'orvane/db/sql';
import ExportAdapterInterface from './ExportAdapterInterface';

/** The tables of the back office, and the application's own. */
const EXPORTED = /^(?:QN|JOURNALSYNC)/;

export default class SqlExportAdapter extends ExportAdapterInterface {
  readonly #db: SqlDataManager;

  constructor(db: SqlDataManager) {
    super();
    this.#db = db;
  }

  override async execute() {
    const { rows: tables } = await this.#db.query("SELECT name FROM sqlite_master WHERE type = 'table'");
    const database: Record<string, readonly Row[]> = {};
    for (const name of tables.map((table) => String(table['name']))) {
      // A table's name can't be bound as a parameter, so it goes into the SQL text, quoted.
      if (EXPORTED.test(name)) database[name] = (await this.#db.query(`SELECT * FROM ${quote(name)}`)).rows;
    }
    return { database };
  }
}

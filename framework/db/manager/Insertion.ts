import type { SqlValue } from 'platform/database/statement';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import { formatValue, type DataRecord } from 'orvane/db/record';
import { quote } from 'orvane/db/sql';

/** The INSERT of all records that have the same keys: those that are columns of the table are written. */
export default class Insertion {
  readonly query: string;
  readonly #keys: readonly string[];

  constructor(tableInfo: TableInfoAdapter, table: string, keys: readonly string[]) {
    this.#keys = keys.filter((key) => tableInfo.hasColumn(table, key.toUpperCase()));
    const columns = this.#keys.map((key) => quote(key.toUpperCase())).join(', ');
    const marks = this.#keys.map(() => '?').join(', ');
    this.query = `INSERT INTO ${quote(table.toUpperCase())} (${columns}) VALUES (${marks})`;
  }

  valuesOf(record: DataRecord): SqlValue[] {
    return this.#keys.map((key) => written(formatValue(record[key])));
  }
}

/** Fractions are written by the page, so that a column of text holds what the page would show. */
function written(value: SqlValue | undefined): SqlValue {
  return typeof value === 'number' && !Number.isInteger(value) ? String(value) : (value ?? null);
}

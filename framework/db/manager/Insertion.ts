import type { SqlValue } from 'platform/database/statement';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import { formatValue, type DataRecord } from 'orvane/db/record';
import { quote } from 'orvane/db/sql';

/** Records at hand, or records that are read while they are written. */
export type Records = Iterable<DataRecord> | AsyncIterable<DataRecord>;

/** Rows that travel to the database in one message, and the characters that fill it before: photos are long. */
const MOST_ROWS = 500;
const MOST_CHARACTERS = 1_000_000;

/** The INSERT of records that have the same keys. Of those, the columns of the table are written. */
export default class Insertion {
  readonly query: string;
  readonly columns: readonly string[];
  /** Of all rows, one after another. */
  readonly values: SqlValue[] = [];
  rows = 0;
  readonly #keys: readonly string[];
  #characters = 0;

  constructor(tableInfo: TableInfoAdapter, table: string, first: DataRecord) {
    const keys = Object.keys(first);
    this.#keys = keys;
    this.columns = keys.filter((key) => tableInfo.hasColumn(table, key.toUpperCase()));
    const columns = this.columns.map((column) => quote(column.toUpperCase())).join(', ');
    const marks = this.columns.map(() => '?').join(', ');
    this.query = `INSERT INTO ${quote(table.toUpperCase())} (${columns}) VALUES (${marks})`;
    this.add(first);
  }

  takes(record: DataRecord): boolean {
    const isFull = this.rows === MOST_ROWS || this.#characters > MOST_CHARACTERS;
    const keys = Object.keys(record);
    return (
      !isFull && keys.length === this.#keys.length && keys.every((key, index) => key === this.#keys[index])
    );
  }

  add(record: DataRecord): void {
    for (const column of this.columns) {
      const value = written(formatValue(record[column]));
      if (typeof value === 'string') this.#characters += value.length;
      this.values.push(value);
    }
    this.rows++;
  }
}

/** Neighbouring records with the same keys are inserted together. */
export async function* inBatches(
  tableInfo: TableInfoAdapter,
  table: string,
  records: Records,
): AsyncGenerator<Insertion> {
  let batch: Insertion | undefined;
  for await (const record of records) {
    if (batch?.takes(record)) {
      batch.add(record);
    } else {
      if (batch) yield batch;
      batch = new Insertion(tableInfo, table, record);
    }
  }
  if (batch) yield batch;
}

/** Fractions are written by the page, so that a column of text holds what the page would show. */
function written(value: SqlValue | undefined): SqlValue {
  return typeof value === 'number' && !Number.isInteger(value) ? String(value) : (value ?? null);
}

import type { SqlValue } from 'platform/database/statement';
import { quoteKey } from './sql';

export type DataValue = SqlValue | Date | undefined;

/** The values of a row by column, written in the order of its keys. */
export type DataRecord = Readonly<Record<string, DataValue>>;

export type FormattedRecord = Record<string, SqlValue | undefined>;

/** The rows that an update or delete is for. */
export interface Where {
  /** The conditions as the back office reads them, values included. */
  readonly terms: readonly string[];
  /** The conditions as this device runs them: " WHERE …", or nothing. */
  readonly clause: string;
  readonly values: readonly SqlValue[];
}

interface Term {
  readonly text: string;
  readonly condition: string;
  readonly values: readonly SqlValue[];
}

/** Columns are upper case, date-times are French text to the minute. */
export function formatRecord(record: DataRecord): FormattedRecord {
  return Object.fromEntries(
    Object.entries(record).map(([column, value]) => [
      column.toUpperCase(),
      value instanceof Date ? frenchMinute(value) : value,
    ]),
  );
}

/** An empty value matches no row. */
export function updateWhere(record: DataRecord): Where {
  return where(record, (column, value) => equals(column, value ?? null));
}

/** An empty value matches the rows without one. */
export function deleteWhere(record: DataRecord): Where {
  return where(record, (column, value) => {
    const text = String(value ?? '');
    if (text) return equals(column, text);
    return { text: `${journalName(column)} IS NULL`, condition: `${quoteKey(column)} IS NULL`, values: [] };
  });
}

function where(record: DataRecord, term: (column: string, value: SqlValue | undefined) => Term): Where {
  const terms = Object.entries(formatRecord(record)).map(([column, value]) => term(column, value));
  return {
    terms: terms.map(({ text }) => text),
    clause: terms.length ? ` WHERE ${terms.map(({ condition }) => condition).join(' AND ')}` : '',
    values: terms.flatMap(({ values }) => values),
  };
}

function equals(column: string, value: SqlValue): Term {
  return {
    text: `${journalName(column)} = "${String(value).replaceAll('"', '""')}"`,
    condition: `${quoteKey(column)} = ?`,
    values: [value === null ? null : String(value)],
  };
}

/** The back office reads every column bare but this one. */
function journalName(column: string): string {
  return column === 'ORDER' ? '`ORDER`' : column;
}

function frenchMinute(date: Date): string {
  const two = (value: number) => String(value).padStart(2, '0');
  const day = [two(date.getDate()), two(date.getMonth() + 1), date.getFullYear()].join('/');
  return `${day} ${two(date.getHours())}:${two(date.getMinutes())}:00`;
}

import type { SqlValue } from 'platform/database/statement';
import { formatDate } from 'platform/toolkit/date';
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

/** A statement as this device runs it. */
export interface Statement {
  readonly query: string;
  readonly values: readonly SqlValue[];
}

interface Term {
  readonly text: string;
  readonly condition: string;
  readonly values: readonly SqlValue[];
}

/** Columns are upper case, date-times are French text to the minute. */
export function formatRecord(record: DataRecord): FormattedRecord {
  const formatted: FormattedRecord = {};
  for (const column of Object.keys(record)) {
    formatted[column.toUpperCase()] = withoutNul(formatValue(record[column]));
  }
  return formatted;
}

/** Nobody sees the character, and many a back office takes it for the end of the text. */
function withoutNul<T>(value: T): T | string {
  return typeof value === 'string' ? value.replaceAll('\0', '') : value;
}

/** A number that is not finite is no value: the journal could not carry it to the back office. */
export function formatValue(value: DataValue): SqlValue | undefined {
  return typeof value === 'number' && !Number.isFinite(value) ? null : dateAsText(value);
}

function dateAsText(value: DataValue): SqlValue | undefined {
  return value instanceof Date ? formatDate(value, 'dd/MM/yyyy HH:mm:00') : value;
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
  const terms = Object.entries(record).map(([column, value]) =>
    term(column.toUpperCase(), dateAsText(value)),
  );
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

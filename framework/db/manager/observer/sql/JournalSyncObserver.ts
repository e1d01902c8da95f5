/*
 * Turns inserts, updates and deletes into lines of the JOURNALSYNC table, each with the SQL text,
 * its values as JSON and the reference of the row concerned. The hooks build a `Change` and hand
 * it to `write`, which stamps it with the local time. An insert finds the reference in its own
 * record; updates and deletes have to query the table for it. `init` creates the journal, so it
 * has to run before the first change.
 */
import type { SqlValue, Transaction } from 'platform/database/statement';
import type { WriteOptions } from 'orvane/db/AbstractEntity';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import type { FormattedRecord, Where } from 'orvane/db/record';
import { quote } from 'orvane/db/sql';
import AbstractObserver from '../AbstractObserver';

/** A change as the back office replays it. The text of its statement is part of the exchange. */
interface Change {
  readonly table: string;
  readonly nature: 'INSERT' | 'UPDATE' | 'DELETE';
  readonly statement: string;
  /**
   * Holds what the question marks in the statement stand for. The conditions of an update or
   * delete carry their values in the text, so a delete has none here.
   */
  readonly values: readonly SqlValue[];
  readonly reference: SqlValue;
}

/**
 * PID is not among these columns: JournalsyncPIDUpdate adds it where it is missing.
 */
const CREATE = `CREATE TABLE IF NOT EXISTS JOURNALSYNC (
  JOURNALSYNCID INTEGER PRIMARY KEY AUTOINCREMENT,
  HORODATAGE DATE NOT NULL,
  NOMTABLE VARCHAR(64) NOT NULL,
  NATURE VARCHAR(30) NOT NULL,
  REQUETE VARCHAR(1024) NOT NULL,
  VALEURS BLOB,
  REFERENCE VARCHAR(255)
)`;

/**
 * Naming the columns keeps this valid when the table gains another one, which then stays null in
 * new lines.
 */
const INSERT =
  'INSERT INTO JOURNALSYNC (HORODATAGE, NOMTABLE, NATURE, REQUETE, VALEURS, REFERENCE) VALUES (?, ?, ?, ?, ?, ?)';

/** Half an emoji, as a text that was cut may end. The row holds "\ufffd" in its place; servers refuse to read the half. */
const HALF_CHARACTER = /\p{Surrogate}/gu;

const MINUTE = 60_000;

/** The back office knows the rows of attached files by their owner. */
const WITHOUT_REFERENCE = 'QNR_FICHIERS';

/** Writes a line for every change on the device, in the transaction of that change: neither stays without the other. */
export default class JournalSyncObserver extends AbstractObserver {
  readonly #tableInfo: TableInfoAdapter;

  constructor(tableInfo: TableInfoAdapter) {
    super();
    this.#tableInfo = tableInfo;
  }

  override async init(transaction: Transaction): Promise<void> {
    await transaction.run(CREATE);
  }

  override postInsert(
    transaction: Transaction,
    table: string,
    record: FormattedRecord,
    options: WriteOptions,
  ): void {
    if (isOff(options)) return;
    const columns = this.#journalled(table, record);
    const marks = columns.map(() => '?').join(', ');
    write(transaction, {
      table,
      nature: 'INSERT',
      statement: `INSERT INTO ${table} (${columns.join(', ')}) VALUES(${marks})`,
      values: valuesOf(record, columns),
      reference: record['REFERENCE'] ?? null,
    });
  }

  override async postUpdate(
    transaction: Transaction,
    table: string,
    record: FormattedRecord,
    where: Where,
    options: WriteOptions,
  ): Promise<void> {
    if (isOff(options)) return;
    const columns = this.#journalled(table, record);
    // An update that touches no known column would give a SET with nothing after it, so it leaves
    // no line.
    if (!columns.length) return;
    const changes = columns.map((column) => `${column} = ?`).join(', ');
    write(transaction, {
      table,
      nature: 'UPDATE',
      statement: `UPDATE ${table} SET ${changes}${conditions(where)}`,
      values: valuesOf(record, columns),
      reference: await findReference(transaction, table, where),
    });
  }

  override async preDelete(
    transaction: Transaction,
    table: string,
    where: Where,
    options: WriteOptions,
  ): Promise<void> {
    if (isOff(options)) return;
    // The reference is awaited before `write` is called, and the row must still exist at that
    // point: once it is deleted, the query would find nothing and throw.
    write(transaction, {
      table,
      nature: 'DELETE',
      statement: `DELETE FROM ${table}${conditions(where)}`,
      values: [],
      reference: await findReference(transaction, table, where),
    });
  }

  #journalled(table: string, record: FormattedRecord): string[] {
    // The order of the record's keys is kept, and the statement and its values both follow it.
    return Object.keys(record).filter((column) => this.#tableInfo.hasField(table, column));
  }
}

function isOff({ journalSync }: WriteOptions): boolean {
  return Boolean(journalSync?.disabled);
}

function valuesOf(record: FormattedRecord, columns: readonly string[]): SqlValue[] {
  return columns.map((column) => {
    const value = record[column] ?? null;
    // With the `u` flag a whole emoji counts as one character and is left alone; only a lone half
    // matches.
    return typeof value === 'string' ? value.replace(HALF_CHARACTER, '\ufffd') : value;
  });
}

function conditions({ terms }: Where): string {
  return terms.length ? ` WHERE ${terms.join(' AND ')}` : '';
}

async function findReference(transaction: Transaction, table: string, where: Where): Promise<SqlValue> {
  // Returns before the query, so these rows are also exempt from the error below.
  if (table === WITHOUT_REFERENCE) return null;
  const { rows } = await transaction.run(
    `SELECT REFERENCE FROM ${quote(table)}${where.clause}`,
    where.values,
  );
  // Conditions that match no row make the hook fail, while a row whose REFERENCE is empty is
  // accepted and gives null. If several rows match, the first one returned supplies the reference.
  if (!rows[0]) throw new Error(`Reference not found in table ${table} (WHERE ${where.terms.join(' AND ')})`);
  return rows[0]['REFERENCE'] ?? null;
}

function write(transaction: Transaction, change: Change): void {
  const { table, nature, statement, values, reference } = change;
  // The order must be that of the columns in INSERT.
  const line = [timestamp(new Date()), table, nature, statement, JSON.stringify(values), reference];
  transaction.write(INSERT, line);
}

/** "2016-08-22T14:05:09+02:00" */
function timestamp(date: Date): string {
  // `getTimezoneOffset` counts from local time to UTC: two hours ahead of UTC it returns -120, so
  // the sign is turned to get 120.
  const offset = -date.getTimezoneOffset();
  // `toISOString` writes UTC, so the moment is shifted first: 12:05:09 UTC plus 120 minutes reads
  // 14:05:09.
  const local = new Date(date.getTime() + offset * MINUTE).toISOString().slice(0, 19);
  // The offset is read as a time of day just after the epoch: 120 minutes give "02:00". The
  // absolute value keeps this right west of UTC, where the sign is added separately.
  const distance = new Date(Math.abs(offset) * MINUTE).toISOString().slice(11, 16);
  return `${local}${offset < 0 ? '-' : '+'}${distance}`;
}

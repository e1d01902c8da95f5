import { createHash } from 'node:crypto';
import { type Table, signedColumns } from './catalogue.ts';
import type Database from './Database.ts';
import type { Row, Value } from './Database.ts';
import { heldBy } from './visits.ts';

export interface Signature {
  KEYVAL: string;
  HASHVAL: string;
}

interface SignedRow extends Signature {
  number: number;
}

/** What a device must do to hold the office's rows of one table. */
export interface Delta {
  /** Keys of the rows to delete: gone, or replaced by a row below. */
  deleted: string[];
  /** Numbers of the rows to send whole. */
  missing: number[];
}

/**
 * Compares what a device holds with what its inspector should have. Each row is digested once and remembered
 * while the back office runs; triggers in the database tell which rows have changed since.
 */
export default class Signatures {
  readonly #database: Database;
  readonly #known = new Map<string, Map<number, SignedRow>>();

  constructor(database: Database) {
    this.#database = database;
  }

  compare(table: Table, inspector: number, held: Signature[]): Delta {
    const due = this.#read(table, inspector);
    // Most tables have not changed since the last run, and both sides list their rows in the same order.
    const isSame = held.length === due.length && due.every((row, rank) => sameSignature(row, held[rank]));
    return isSame ? { deleted: [], missing: [] } : difference(held, due);
  }

  #read(table: Table, inspector: number): SignedRow[] {
    const known = this.#forgetChanged(table.name);
    const sign = signerOf(table);
    // One text of all numbers crosses from the database ten times as fast as a row for each.
    const rows = this.#database.get(
      `SELECT json_group_array(rowid) AS NUMBERS FROM ${table.name} WHERE ${heldBy(table.name)}`,
      inspector,
    );
    const numbers = JSON.parse(String(rows?.['NUMBERS'])) as number[];
    return numbers
      .sort((a, b) => a - b)
      .map((number) => {
        let signed = known.get(number);
        if (!signed) {
          const row = this.#database.get(`SELECT * FROM ${table.name} WHERE rowid = ?`, number);
          signed = { number, ...sign(row ?? {}) };
          known.set(number, signed);
        }
        return signed;
      });
  }

  #forgetChanged(table: string): Map<number, SignedRow> {
    const known = this.#known.get(table) ?? new Map<number, SignedRow>();
    this.#known.set(table, known);
    const changed = this.#database.all('SELECT ROW FROM OFFICE_CHANGES WHERE NAME = ?', table);
    if (changed.length === 0) return known;
    for (const { ROW: row } of changed) known.delete(Number(row));
    this.#database.run('DELETE FROM OFFICE_CHANGES WHERE NAME = ?', table);
    return known;
  }

  /** After a change of the table itself. */
  forget(table: string): void {
    this.#known.delete(table);
  }
}

function sameSignature(one: Signature, other: Signature | undefined): boolean {
  return one.KEYVAL === other?.KEYVAL && one.HASHVAL === other.HASHVAL;
}

function difference(held: Signature[], due: SignedRow[]): Delta {
  const onDevice = new Map<string, Group>();
  for (const { KEYVAL, HASHVAL } of held) addToGroup(onDevice, String(KEYVAL), String(HASHVAL), 0);
  const inOffice = new Map<string, Group>();
  for (const { KEYVAL, HASHVAL, number } of due) addToGroup(inOffice, KEYVAL, HASHVAL, number);
  const delta: Delta = { deleted: [], missing: [] };
  for (const [key, group] of inOffice) {
    const other = onDevice.get(key);
    if (other && sameTexts(other.hashes, group.hashes)) continue;
    if (other) delta.deleted.push(key);
    delta.missing.push(...group.rows);
  }
  for (const key of onDevice.keys()) if (!inOffice.has(key)) delta.deleted.push(key);
  return delta;
}

/** Pairs of keys are told without a separator: 1 and 23 read like 12 and 3. Such rows go and come together. */
interface Group {
  hashes: string[];
  rows: number[];
}

function addToGroup(groups: Map<string, Group>, key: string, hash: string, row: number): void {
  const group = groups.get(key);
  if (group) {
    group.hashes.push(hash);
    group.rows.push(row);
  } else groups.set(key, { hashes: [hash], rows: [row] });
}

function sameTexts(some: string[], others: string[]): boolean {
  if (some.length !== others.length) return false;
  if (some.length === 1) return some[0] === others[0];
  return some.toSorted().join() === others.toSorted().join();
}

/** Signs rows as devices do. */
export function signerOf(table: Table): (row: Row) => Signature {
  const columns = signedColumns(table).map((column): [string, number] => [
    column,
    Number(/^FLOAT\(\d+,(\d+)\)/.exec(table.columns.get(column) ?? '')?.[1] ?? 0),
  ]);
  return (row) => ({
    KEYVAL: table.key.map((column) => row[column] ?? '').join(''),
    HASHVAL: createHash('md5')
      .update(columns.map(([column, decimals]) => signedText(row[column] ?? null, decimals)).join(''))
      .digest('hex'),
  });
}

/** Numbers with declared decimals are written with that many, so that a rounding on one side changes nothing. */
function signedText(value: Value, decimals: number): string {
  if (value === null) return '';
  return decimals > 0 ? Number.parseFloat(String(value)).toFixed(decimals) : String(value);
}

import { createHash } from 'node:crypto';
import { type Table, signedColumns } from './catalogue.ts';
import type Database from './Database.ts';
import type { Row, Value } from './Database.ts';
import { heldBy } from './visits.ts';

export interface Signature {
  KEYVAL: string;
  HASHVAL: string;
}

/** What a device must do to hold the office's rows of one table. */
export interface Delta {
  /** Keys of the rows to delete: gone, or replaced by a row below. */
  deleted: string[];
  /** Numbers of the rows to send whole. */
  missing: number[];
}

/** Compares what a device holds with what its inspector should have. */
export function compare(database: Database, table: Table, inspector: number, held: Signature[]): Delta {
  const onDevice = groupByKey(held.map(({ KEYVAL, HASHVAL }) => [String(KEYVAL), String(HASHVAL), 0]));
  const inOffice = groupByKey(readSignatures(database, table, inspector));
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

type Signed = [key: string, hash: string, row: number];

function groupByKey(signatures: Signed[]): Map<string, Group> {
  const groups = new Map<string, Group>();
  for (const [key, hash, row] of signatures) {
    const group = groups.get(key);
    if (group) {
      group.hashes.push(hash);
      group.rows.push(row);
    } else groups.set(key, { hashes: [hash], rows: [row] });
  }
  return groups;
}

function sameTexts(some: string[], others: string[]): boolean {
  if (some.length !== others.length) return false;
  if (some.length === 1) return some[0] === others[0];
  return some.toSorted().join() === others.toSorted().join();
}

/** Each row is digested once; a trigger forgets its signature when the row changes. */
function readSignatures(database: Database, table: Table, inspector: number): Signed[] {
  const rows = database.all(
    `SELECT ${table.name}.rowid AS NUMBER, KEYVAL, HASHVAL FROM ${table.name}
     LEFT JOIN OFFICE_SIGNATURES ON NAME = '${table.name}' AND ROW = ${table.name}.rowid
     WHERE ${heldBy(table.name)}`,
    inspector,
  );
  const unsigned = rows.filter((row) => row['HASHVAL'] === null);
  if (unsigned.length > 0) {
    database.transaction(() => signRows(database, table, unsigned));
    return readSignatures(database, table, inspector);
  }
  return rows.map((row) => [String(row['KEYVAL']), String(row['HASHVAL']), Number(row['NUMBER'])]);
}

function signRows(database: Database, table: Table, rows: Row[]): void {
  const sign = signerOf(table);
  for (const { NUMBER: number = null } of rows) {
    const row = database.get(`SELECT * FROM ${table.name} WHERE rowid = ?`, number) ?? {};
    const { KEYVAL, HASHVAL } = sign(row);
    database.insert('OFFICE_SIGNATURES', { NAME: table.name, ROW: number, KEYVAL, HASHVAL });
  }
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

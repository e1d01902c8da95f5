import { quote } from 'orvane/db/sql';

export interface ColumnMark {
  /** For a float column: the decimals that its values are signed with; 0 means as they are. */
  readonly decimals?: number;
}

const HEAD = /^\s*CREATE\s+TABLE\s+(?:IF\s+(?:NOT\s+)?EXISTS\s+)?["'`]?\w+["'`]?\s*\(?\s*\(?\s*/i;
const TAIL = /\s*\)\s*;?\s*$/;
const COLUMN = /["'`]?(\w+)["'`]?\s+(\w+(?:\([\d,\s]*\))?)[^,]*/g;

/**
 * The statement that creates the table unless it is there. Scripts come from outside: one that does anything else is
 * refused.
 */
export function creationOf(table: string, script: string): string {
  const head = /^\s*CREATE\s+TABLE\s+(?:IF\s+NOT\s+EXISTS\s+)?["'`]?(\w+)["'`]?\s*(?=\()/i.exec(script);
  const isSingle = !/;\s*\S/.test(script);
  if (head?.[1]?.toUpperCase() !== table || !isSingle)
    throw new Error(`Not the creation of ${table}: ${script.slice(0, 100)}`);
  return `CREATE TABLE IF NOT EXISTS ${quote(table)} ${script.slice(head[0].length)}`;
}

/** The columns that a CREATE TABLE statement declares. */
export function readColumns(script: string): Map<string, ColumnMark> {
  const columns = script.replace(HEAD, '').replace(TAIL, '').matchAll(COLUMN);
  return new Map(Array.from(columns, ([, name = '', type = '']) => [name, mark(type)]));
}

function mark(type: string): ColumnMark {
  const float = /^(?:FLOAT|NUMBER|DOUBLE)/.exec(type);
  if (!float) return {};
  const [, decimals, ...more] = type.match(/\d+(?=[,\s)])/g) ?? [];
  if (decimals !== undefined && !more.length) return { decimals: Number(decimals) };
  return { decimals: float[0] === 'DOUBLE' ? 0 : 5 };
}

import type { SqlValue } from 'platform/database/statement';
import type { Id } from './Index';
import InSqlObject from './InSqlObject';
import { quote } from './sql';

/**
 * What a column is compared with: a value, any value of a list, or null for a column without value. In a text, "%"
 * stands for any characters and "_" for one; the case of A to Z doesn't matter.
 */
export type Criterion =
  string | number | null | undefined | InSqlObject | readonly (string | number | null)[];

export interface Condition {
  /** " WHERE …", or an empty text. */
  readonly clause: string;
  readonly values: readonly SqlValue[];
}

type Term = readonly [text: string, ...values: SqlValue[]];

/** Any of these ids, however many they are. Unlike a plain list, none at all finds no row. */
export function among(ids: Iterable<Id>): InSqlObject {
  const distinct = [...new Set(ids)].filter(Boolean);
  // With its sign, the value is compared as the column's own type: 12 finds "12".
  return new InSqlObject(true, 'SELECT +value FROM json_each(?)', [JSON.stringify(distinct)]);
}

export function condition(criteria: readonly (readonly [column: string, criterion: Criterion])[]): Condition {
  const terms = criteria.flatMap(([column, criterion]) => term(quote(column), criterion));
  return {
    clause: terms.length ? ` WHERE ${terms.map(([text]) => text).join(' AND ')}` : '',
    values: terms.flatMap(([, ...values]) => values),
  };
}

function term(column: string, criterion: Criterion): Term[] {
  if (criterion instanceof InSqlObject) {
    return [[`${column} ${criterion.getQuery()}`, ...criterion.getParams()]];
  }
  if (!isList(criterion)) return [comparison(column, criterion ?? null)];
  if (!criterion.length) return [];
  const terms = alternatives(column, criterion);
  return [[`(${terms.map(([text]) => text).join(' OR ')})`, ...terms.flatMap(([, ...values]) => values)]];
}

/** Whole numbers share one term: a long list of ids would be too deep an expression otherwise. */
function alternatives(column: string, list: readonly (string | number | null)[]): Term[] {
  const numbers = list.map(wholeNumber).filter((number) => number !== undefined);
  const others = list.filter((value) => wholeNumber(value) === undefined);
  const terms = others.map((value) => comparison(column, value));
  if (!numbers.length) return terms;
  return [[`${column} IN (${numbers.map(() => '?').join(', ')})`, ...numbers], ...terms];
}

function comparison(column: string, value: string | number | null): Term {
  if (value === null) return [`${column} IS NULL`];
  const number = wholeNumber(value);
  return number === undefined ? [`${column} LIKE ?`, String(value)] : [`${column} = ?`, number];
}

/** A whole number has no wildcards: compared as such, it finds a row by its id without reading the whole table. */
function wholeNumber(value: string | number | null): number | undefined {
  return /^(?:0|-?[1-9]\d{0,14})$/.test(String(value)) ? Number(value) : undefined;
}

function isList(criterion: Criterion): criterion is readonly (string | number | null)[] {
  return Array.isArray(criterion);
}

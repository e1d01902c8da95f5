import type { Table } from './catalogue.ts';
import type { Row, Value } from './Database.ts';

export interface Statement {
  kind: 'INSERT' | 'UPDATE' | 'DELETE';
  table: Table;
  /** The columns that an insert or an update writes, with their values. */
  values: Row;
  /** The columns by which an update or a delete finds its row, with the values that they must have. */
  where: Row;
}

/** The text is none of those that devices write, or speaks of what they may not write. */
export class UnreadableStatement extends Error {}

const INSERT = /^INSERT INTO (\S+) \(([^()]+)\) VALUES ?\(([?, ]+)\)$/;
const UPDATE = /^UPDATE (\S+) SET (.+?) WHERE (.+)$/s;
const DELETE = /^DELETE FROM (\S+) WHERE (.+)$/s;
const TERM = /^(`?)(\w+)\1 (?:IS NULL|= "((?:[^"]|"")*)")(?: AND |$)/;

/**
 * Reads a line of a device's journal into a table, columns and values. The text itself never reaches the
 * database: whatever is not one of the three known forms, over known tables and columns, is refused.
 */
export function readStatement(
  text: string,
  valuesText: string | null,
  catalogue: Map<string, Table>,
): Statement {
  const insert = INSERT.exec(text);
  if (insert) {
    const table = findTable(insert[1], catalogue);
    const marks = insert[3]?.split(', ') ?? [];
    const columns = insert[2]?.split(', ') ?? [];
    if (marks.length !== columns.length || marks.some((mark) => mark !== '?')) throw refusal(text);
    return { kind: 'INSERT', table, values: pair(table, columns, valuesText), where: {} };
  }
  const update = UPDATE.exec(text);
  if (update) {
    const table = findTable(update[1], catalogue);
    const columns = update[2]?.split(', ').map((item) => /^(\S+) = \?$/.exec(item)?.[1] ?? '') ?? [];
    return {
      kind: 'UPDATE',
      table,
      values: pair(table, columns, valuesText),
      where: readTerms(table, update[3]),
    };
  }
  const removal = DELETE.exec(text);
  if (removal) {
    const table = findTable(removal[1], catalogue);
    return { kind: 'DELETE', table, values: {}, where: readTerms(table, removal[2]) };
  }
  throw refusal(text);
}

function refusal(text: string): UnreadableStatement {
  return new UnreadableStatement(`Not a statement that devices write: ${text.slice(0, 200)}`);
}

function findTable(name = '', catalogue: Map<string, Table>): Table {
  const table = catalogue.get(withoutQuotes(name).toUpperCase());
  if (!table?.writtenOnDevices)
    throw new UnreadableStatement(`Devices don't write a table ${name.slice(0, 64)}`);
  return table;
}

function findColumn(table: Table, name: string): string {
  const column = withoutQuotes(name).toUpperCase();
  if (!table.columns.has(column)) {
    throw new UnreadableStatement(`${table.name} has no column ${name.slice(0, 64)}`);
  }
  return column;
}

function withoutQuotes(name: string): string {
  return /^`(\w+)`$/.exec(name)?.[1] ?? name;
}

function pair(table: Table, columns: string[], valuesText: string | null): Row {
  const values = readValues(valuesText);
  if (values.length !== columns.length) {
    throw new UnreadableStatement(`${columns.length} columns of ${table.name} with ${values.length} values`);
  }
  return Object.fromEntries(columns.map((name, index) => [findColumn(table, name), values[index] ?? null]));
}

function readValues(text: string | null): Value[] {
  let values: unknown;
  try {
    values = JSON.parse(text ?? '[]');
  } catch {
    throw new UnreadableStatement('The values are not a JSON list');
  }
  if (!Array.isArray(values)) throw new UnreadableStatement('The values are not a JSON list');
  return values.map((value: unknown) => {
    if (typeof value === 'boolean') return Number(value);
    if (value === null || typeof value === 'string' || typeof value === 'number') return value;
    throw new UnreadableStatement('A value is neither a text nor a number');
  });
}

function readTerms(table: Table, text = ''): Row {
  const terms: Row = {};
  let rest = text;
  while (rest) {
    const term = TERM.exec(rest);
    const isLast = term?.[0].length === rest.length;
    if (!term || isLast === term[0].endsWith(' AND ')) throw refusal(`WHERE ${text}`);
    terms[findColumn(table, term[2] ?? '')] = term[3]?.replaceAll('""', '"') ?? null;
    rest = rest.slice(term[0].length);
  }
  return terms;
}

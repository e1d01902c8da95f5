import { readCatalogue } from '../catalogue.ts';
import type { Row } from '../Database.ts';

/** A row with a number of its own. */
export type Numbered = Row & { ID: number };

/** The rows of an agency by table, to which more are added under the numbers that follow. */
export default class Rows {
  readonly tables: Record<string, Row[]>;
  readonly #catalogue = readCatalogue();
  readonly #lastNumbers = new Map<string, number>();

  constructor(tables: Record<string, Row[]>) {
    this.tables = tables;
  }

  count(table: string): number {
    return this.#rowsOf(table).length;
  }

  /** The rows that have these values. */
  all(table: string, values: Row = {}): Numbered[] {
    const wanted = Object.entries(values);
    const rows = this.#rowsOf(table) as Numbered[];
    return rows.filter((row) => wanted.every(([column, value]) => row[column] === value));
  }

  first(table: string, values: Row = {}): Numbered {
    const [row] = this.all(table, values);
    if (!row) throw new Error(`${table} has no row with ${JSON.stringify(values)}`);
    return row;
  }

  /** Gives the new row's number. Where the table knows its rows by a reference, it gets one of its own. */
  add(table: string, row: Row): number {
    const rows = this.#rowsOf(table);
    const last = this.#lastNumbers.get(table) ?? Math.max(0, ...rows.map(({ ID }) => Number(ID)));
    const id = last + 1;
    this.#lastNumbers.set(table, id);
    const hasReference = this.#catalogue.get(table)?.columns.has('REFERENCE');
    rows.push({ ...row, ID: id, ...(hasReference && { REFERENCE: reference(table, id) }) });
    return id;
  }

  /** Adds a row that has no number of its own, such as a link between two others. */
  link(table: string, row: Row): void {
    this.#rowsOf(table).push(row);
  }

  #rowsOf(table: string): Row[] {
    return (this.tables[table] ??= []);
  }
}

export function reference(table: string, id: number): string {
  return `GES|${table}|${id}`;
}

/** Takes the choices one after the other, and begins again after the last. */
export function inTurn<Choice>(choices: readonly Choice[], turn: number): Choice {
  const choice = choices[turn % choices.length];
  if (choice === undefined) throw new Error('There is nothing to choose from');
  return choice;
}

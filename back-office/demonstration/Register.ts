type Value = string | number | null;
export type Row = Record<string, Value>;

/** Holds the agency's rows and numbers them, table by table. */
export default class Register {
  readonly tables: Record<string, Row[]> = {};

  /** Adds a row that has no number of its own, such as a link between two others. */
  link(table: string, row: Row): void {
    this.#rows(table).push(row);
  }

  /** Adds a row under the next number of its table and gives that number. */
  add(table: string, row: Row): number {
    const rows = this.#rows(table);
    const id = rows.length + 1;
    rows.push({ ID: id, ...row });
    return id;
  }

  /** The same, for the tables in which the back office also knows each row by a text. */
  addReferenced(table: string, row: Row): number {
    return this.add(table, { ...row, REFERENCE: reference(table, this.#rows(table).length + 1) });
  }

  /** The row that was added under a number. */
  get(table: string, id: unknown): Row {
    const row = this.#rows(table)[Number(id) - 1];
    if (!row) throw new Error(`${table} has no row ${String(id)}.`);
    return row;
  }

  /** The rows of a table that have these values. */
  where(table: string, values: Row): Row[] {
    const wanted = Object.entries(values);
    return this.#rows(table).filter((row) => wanted.every(([column, value]) => row[column] === value));
  }

  #rows(table: string): Row[] {
    return (this.tables[table] ??= []);
  }
}

/** Such as "GES|VRC|12" for the twelfth of the QN_VISIT_ROOM_COMPONENTS. */
export function reference(table: string, id: number): string {
  const initials = table
    .split('_')
    .slice(1)
    .map((word) => word.charAt(0));
  return `GES|${initials.join('')}|${id}`;
}

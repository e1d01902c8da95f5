import { createHash } from 'node:crypto';
import type { Table } from './catalogue.ts';
import type Database from './Database.ts';
import type { Row } from './Database.ts';
import type RowNumbers from './RowNumbers.ts';
import { type Statement, UnreadableStatement, readStatement } from './statement.ts';
import { inspectorOf } from './visits.ts';

/** Visits are planned in the office: devices fill them in, and of the visit's own row change the status alone. */
const PLANNED_IN_THE_OFFICE = new Set(['QN_VISITS', 'QN_VISITS_IF']);

/**
 * The lines in which devices tell what inspectors changed. They are first stored, then executed in the order
 * in which they were written. The same line may come again, in the same window or in another, whenever an
 * answer was lost: it is known by its number, its time and its text, and counts once.
 */
export default class Journal {
  readonly #database: Database;
  readonly #catalogue: Map<string, Table>;
  readonly #numbers: RowNumbers;
  readonly #warn: (message: string) => void;

  constructor(
    database: Database,
    catalogue: Map<string, Table>,
    numbers: RowNumbers,
    warn: (message: string) => void,
  ) {
    this.#database = database;
    this.#catalogue = catalogue;
    this.#numbers = numbers;
    this.#warn = warn;
  }

  /** Stores a window of lines, or none of it when one can't be read: the device then keeps them all. */
  store(device: string, lines: unknown): void {
    if (!Array.isArray(lines)) throw new UnreadableStatement('The window has no list of lines');
    this.#database.transaction(() => {
      for (const line of lines as Row[]) this.#storeLine(device, line);
    });
  }

  /**
   * Executes what a device has sent so far. A line waits, and is tried again each time, while its row or the one
   * that it hangs on is unknown (an upload that was cut off may bring them in another order) or not this device's.
   */
  execute(device: string): void {
    this.#database.transaction(() => {
      const lines = this.#database.all(
        `SELECT SEQ FROM OFFICE_JOURNAL WHERE DEVICE = ? AND STATE = 'new' ORDER BY LINE, SEQ`,
        device,
      );
      for (const { SEQ: seq } of lines) this.#executeLine(device, Number(seq));
    });
  }

  #storeLine(device: string, line: Row): void {
    const text = String(line['REQUETE']);
    const values = line['VALEURS'] == null ? null : String(line['VALEURS']);
    const { kind, table, values: written, where } = readStatement(text, values, this.#catalogue);
    if (kind !== 'UPDATE' && PLANNED_IN_THE_OFFICE.has(table.name)) {
      throw new UnreadableStatement(`Devices neither add nor remove rows of ${table.name}`);
    }
    if (!(Number((kind === 'INSERT' ? written : where)['ID']) > 0)) {
      throw new UnreadableStatement(`A line of ${table.name} does not name its row`);
    }
    const reference = line['REFERENCE'] ?? null;
    const identity = JSON.stringify([line['HORODATAGE'], text, values, reference]);
    this.#database.run(
      `INSERT OR IGNORE INTO OFFICE_JOURNAL (DEVICE, LINE, DIGEST, REQUETE, VALEURS, REFERENCE)
       VALUES (?, ?, ?, ?, ?, ?)`,
      device,
      Number(line['JOURNALSYNCID']),
      createHash('sha1').update(identity).digest('hex'),
      text,
      values,
      reference,
    );
  }

  #executeLine(device: string, seq: number): void {
    const line = this.#database.get('SELECT * FROM OFFICE_JOURNAL WHERE SEQ = ?', seq) ?? {};
    const text = String(line['REQUETE']);
    const reference = line['REFERENCE'] ?? null;
    try {
      const statement = readStatement(text, line['VALEURS'] as string | null, this.#catalogue);
      const done = this.#database.transaction(() => this.#replay(device, statement, reference));
      if (done) this.#settle(seq);
      else if (line['REASON'] === null) this.#wait(seq, text);
    } catch (error) {
      this.#setAside(seq, text, error instanceof Error ? error.message : String(error));
    }
  }

  /** Gives false when the row, or the one that it hangs on, is not there or not this device's. */
  #replay(device: string, { kind, table, values, where }: Statement, reference: Row[string]): boolean {
    if (kind === 'INSERT') return this.#insert(device, table, this.#numbers.translate(device, values));
    const row = this.#findRow(device, table, Number(where['ID']), reference);
    if (!row || !this.#isHeldBy(device, table, row)) return false;
    if (kind === 'UPDATE')
      return this.#update(device, table, row, this.#numbers.translate(device, values, row));
    this.#database.run(`DELETE FROM ${table.name} WHERE ID = ?`, row['ID'] ?? null);
    return true;
  }

  #insert(device: string, table: Table, row: Row): boolean {
    if (!this.#isHeldBy(device, table, row)) return false;
    this.#database.insert(table.name, {
      ...row,
      ID: this.#numbers.give(device, table.name, Number(row['ID'])),
    });
    return true;
  }

  #update(device: string, table: Table, row: Row, values: Row): boolean {
    const mayChange = (column: string) =>
      column !== 'ID' && (table.name !== 'QN_VISITS' || column === 'STATUS');
    const changes = Object.fromEntries(Object.entries(values).filter(([column]) => mayChange(column)));
    if (!this.#isHeldBy(device, table, { ...row, ...changes })) return false;
    this.#database.update(table.name, Number(row['ID']), changes);
    return true;
  }

  /** The number and the reference of the line must mean the same row. When they differ, the reference is right. */
  #findRow(device: string, table: Table, deviceNumber: number, reference: Row[string]): Row | undefined {
    const number = this.#numbers.find(device, table.name, deviceNumber);
    const row = this.#database.get(`SELECT * FROM ${table.name} WHERE ID = ?`, number);
    if (reference == null || !table.columns.has('REFERENCE')) return row;
    if (row && (row['REFERENCE'] === null || row['REFERENCE'] === reference)) return row;
    const named = this.#database.all(`SELECT * FROM ${table.name} WHERE REFERENCE = ? LIMIT 2`, reference);
    return named.length === 1 ? named[0] : undefined;
  }

  /** Whoever signs in on a tablet also sends what the person before had not sent yet. */
  #isHeldBy(device: string, table: Table, row: Row): boolean {
    const inspector = inspectorOf(this.#database, table.name, row);
    if (inspector === undefined) return false;
    const signedIn = 'SELECT 1 FROM OFFICE_DEVICES WHERE DEVICE = ? AND INSPECTOR = ?';
    return this.#database.get(signedIn, device, inspector) !== undefined;
  }

  #wait(seq: number, text: string): void {
    this.#warn(
      `Line ${seq} waits for a row that is not there or not its inspector's (${text.slice(0, 200)})`,
    );
    this.#database.run(`UPDATE OFFICE_JOURNAL SET REASON = 'waits' WHERE SEQ = ?`, seq);
  }

  /** What can't be executed stays in the office's journal with all its values. */
  #setAside(seq: number, text: string, reason: string): void {
    this.#warn(`Set aside line ${seq}: ${reason} (${text.slice(0, 200)})`);
    this.#database.run(`UPDATE OFFICE_JOURNAL SET STATE = 'aside', REASON = ? WHERE SEQ = ?`, reason, seq);
  }

  /** The line itself stays, since it may come again; its values, photos among them, are now in the row. */
  #settle(seq: number): void {
    this.#database.run(`UPDATE OFFICE_JOURNAL SET STATE = 'done', VALEURS = NULL WHERE SEQ = ?`, seq);
  }
}

import type { Table } from './catalogue.ts';
import type Database from './Database.ts';
import type { Row } from './Database.ts';
import { columnsThatName, heldBy, isLink, linkedTable } from './visits.ts';

/** Stands for every device that did not give the number to a row of its own. */
const ANY_DEVICE = '';

/** The office's number of a row that it has not taken. No row has it, and it is not read as an empty link. */
const NO_ROW = -1;

/** No device creates so many rows between two runs: such a number is a mistake, and would use up all the others. */
const FAR_AHEAD = 1_000_000;

/**
 * Devices number the rows that they create, so two of them give the same number to different rows. After an
 * import a device holds the office's numbers; but the import may have been cut off, and lines written before
 * it may come after it. The office therefore never has to guess which numbers a line speaks of:
 *
 * 1. A number that a device once gave to a row of its own means that row, for this device, for good.
 * 2. Any other number is the office's.
 * 3. A device is never sent an office row whose number it has given to another row. Such a row gets a new
 *    number first, and its old one goes on meaning it for all the other devices.
 *
 * The office keeps the device's number whenever it is still free: nothing then travels back after an upload.
 *
 * A strict office promises none of this. It numbers rows as it likes, and each upload counts as a device of its own.
 */
export default class RowNumbers {
  readonly #database: Database;
  readonly #catalogue: Map<string, Table>;
  readonly #isStrict: boolean;

  constructor(database: Database, catalogue: Map<string, Table>, isStrict: boolean) {
    this.#database = database;
    this.#catalogue = catalogue;
    this.#isStrict = isStrict;
  }

  /** The office's number of the row that a device calls by its own. */
  find(device: string, table: string, number: number): number {
    const known = this.#database.get(
      `SELECT NUMBER FROM OFFICE_NUMBERS WHERE NAME = ? AND DEVICE_NUMBER = ? AND DEVICE IN (?, '${ANY_DEVICE}')
       ORDER BY DEVICE DESC LIMIT 1`,
      table,
      number,
      device,
    );
    return Number(known?.['NUMBER'] ?? number);
  }

  /** The values with the office's numbers in the columns that name other rows; the row's own values may say where. */
  translate(device: string, values: Row, row: Row = {}): Row {
    const whole = { ...row, ...values };
    return Object.fromEntries(
      Object.entries(values).map(([column, value]) => {
        const table = isLink(value) ? linkedTable(column, whole) : undefined;
        return [column, table ? this.find(device, table, Number(value)) : value];
      }),
    );
  }

  /** The office's number for a row that a device has created. */
  give(device: string, table: string, deviceNumber: number): number {
    const last = this.#lastNumber(table);
    const isFree = !this.#isStrict && deviceNumber > last && deviceNumber < last + FAR_AHEAD;
    // A strict office leaves one out: it would hide faults if both sides counted alike.
    const number = isFree ? deviceNumber : last + (this.#isStrict ? 2 : 1);
    this.#remember(device, table, deviceNumber, number);
    return number;
  }

  /** The row that one calls by a number of its own is known to the other by the same. */
  share(from: string, to: string, table: string, deviceNumber: number): void {
    if (from !== to) this.#remember(to, table, deviceNumber, this.find(from, table, deviceNumber));
  }

  /** For a row that a device has created and the office can't take: its number must not mean another one. */
  withhold(device: string, table: string, deviceNumber: number): void {
    this.#remember(device, table, deviceNumber, NO_ROW);
  }

  /** Before an import: no row may come under a number that the device has given to another. */
  clearTheWay(device: string, inspector: number): void {
    for (const { name } of [...this.#catalogue.values()].filter((table) => table.writtenOnDevices)) {
      const taken = this.#database.all(
        `SELECT ID FROM ${name} WHERE ${heldBy(name)} AND ID IN
         (SELECT DEVICE_NUMBER FROM OFFICE_NUMBERS WHERE DEVICE = ?2 AND NAME = ?3 AND NUMBER <> DEVICE_NUMBER)`,
        inspector,
        device,
        name,
      );
      for (const row of taken) this.#change(name, Number(row['ID']));
    }
  }

  #change(table: string, old: number): void {
    const number = this.#lastNumber(table) + 1;
    this.#database.run(`UPDATE ${table} SET ID = ? WHERE ID = ?`, number, old);
    this.#database.run(`UPDATE sqlite_sequence SET seq = ? WHERE name = ?`, number, table);
    for (const other of this.#catalogue.values()) {
      for (const column of columnsThatName(table).filter((name) => other.columns.has(name))) {
        this.#database.run(`UPDATE ${other.name} SET ${column} = ? WHERE ${column} = ?`, number, old);
      }
    }
    this.#database.run(
      'UPDATE QNR_FICHIERS SET REFID = ? WHERE REFTABLE = ? AND REFID = ?',
      number,
      table,
      old,
    );
    this.#database.run(
      'UPDATE OFFICE_NUMBERS SET NUMBER = ? WHERE NAME = ? AND NUMBER = ?',
      number,
      table,
      old,
    );
    this.#remember(ANY_DEVICE, table, old, number);
  }

  #remember(device: string, table: string, deviceNumber: number, number: number): void {
    this.#database.run(
      'INSERT OR REPLACE INTO OFFICE_NUMBERS (DEVICE, NAME, DEVICE_NUMBER, NUMBER) VALUES (?, ?, ?, ?)',
      device,
      table,
      deviceNumber,
      number,
    );
  }

  #lastNumber(table: string): number {
    return Number(this.#database.get('SELECT seq FROM sqlite_sequence WHERE name = ?', table)?.['seq'] ?? 0);
  }
}

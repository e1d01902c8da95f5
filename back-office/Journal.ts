import { createHash } from 'node:crypto';
import type { Table } from './catalogue.ts';
import type Database from './Database.ts';
import type { Row } from './Database.ts';
import type RowNumbers from './RowNumbers.ts';
import { type Statement, UnreadableStatement, readStatement } from './statement.ts';
import { inspectorOf } from './visits.ts';

/** Visits are planned in the office: devices fill them in, and of the visit's own row change the status alone. */
const PLANNED_IN_THE_OFFICE = new Set(['QN_VISITS', 'QN_VISITS_IF']);

const STRAY_LINKS = 'Its links do not all lead to the visits of one inspector of this device';
const UNTRIED = `STATE IN ('new', 'left')`;

/**
 * The lines in which devices tell what inspectors changed. Those of one upload are first stored, then executed in
 * the order in which they were written. The same line may come again, in the same upload or in another, whenever
 * an answer was lost: it is known by its number, its time and its text, and counts once. A strict office only knows
 * a whole request again, by all of its lines.
 *
 * A device that has been emptied numbers its rows from the start, so a line means nothing outside its upload. It
 * is 'new' until it has had its one try, then 'done' or 'aside'. It is 'left' when its device has gone on to another
 * upload without it, and gets its try only if the device comes back to it.
 *
 * The numbers that a device gives to its new rows belong to the device, in a strict office to the upload alone.
 */
export default class Journal {
  readonly #database: Database;
  readonly #catalogue: Map<string, Table>;
  readonly #numbers: RowNumbers;
  readonly #warn: (message: string) => void;
  readonly #isStrict: boolean;

  constructor(
    database: Database,
    catalogue: Map<string, Table>,
    numbers: RowNumbers,
    warn: (message: string) => void,
    isStrict: boolean,
  ) {
    this.#database = database;
    this.#catalogue = catalogue;
    this.#numbers = numbers;
    this.#warn = warn;
    this.#isStrict = isStrict;
  }

  /** Stores a window of lines, or none of it when one can't be read: the device then keeps them all. */
  store(device: string, upload: number, lines: unknown): void {
    if (!Array.isArray(lines)) throw new UnreadableStatement('The window has no list of lines');
    const digests = (lines as Row[]).map(digestOf);
    const request = this.#isStrict ? digest(digests.join()) : '';
    this.#database.transaction(() => {
      for (const [index, line] of (lines as Row[]).entries())
        this.#storeLine(device, upload, line, digests[index] + request);
    });
  }

  /** Executes the lines of an upload that have not been tried yet: all of them, or so many. */
  execute(device: string, upload: number, most = -1): void {
    this.#database.transaction(() => {
      this.#leaveEarlierUploads(device, upload);
      const lines = this.#database.all(
        `SELECT SEQ FROM OFFICE_JOURNAL WHERE DEVICE = ? AND ${UNTRIED} AND UPLOAD = ? ORDER BY LINE, SEQ LIMIT ?`,
        device,
        upload,
        most,
      );
      for (const { SEQ: seq } of lines) this.#executeLine(device, this.#owner(device, upload), Number(seq));
    });
  }

  /** By the first protocol, an answer may tell which numbers the new rows have got. */
  reportNumbers(device: string, upload: number, lines: unknown[]): Record<string, Record<string, object>> {
    const report: Record<string, Record<string, object>> = {};
    for (const line of lines as Row[]) {
      const { kind, table, values } = readLine(line, this.#catalogue);
      const reference = line['REFERENCE'];
      if (kind !== 'INSERT' || reference == null) continue;
      const number = this.#numbers.find(this.#owner(device, upload), table.name, Number(values['ID']));
      (report[table.name] ??= {})[String(reference)] = { params: [{ column: 'ID', value: number }] };
    }
    return report;
  }

  #owner(device: string, upload: number): string {
    return this.#isStrict ? `${device}/${upload}` : device;
  }

  #storeLine(device: string, upload: number, line: Row, digest: string): void {
    const { text, valuesText, kind, table, values: written, where } = readLine(line, this.#catalogue);
    if (kind !== 'UPDATE' && PLANNED_IN_THE_OFFICE.has(table.name)) {
      throw new UnreadableStatement(`Devices neither add nor remove rows of ${table.name}`);
    }
    if (!(Number((kind === 'INSERT' ? written : where)['ID']) > 0)) {
      throw new UnreadableStatement(`A line of ${table.name} does not name its row`);
    }
    const reference = line['REFERENCE'] ?? null;
    const number = Number(line['JOURNALSYNCID']);
    const known = 'SELECT UPLOAD FROM OFFICE_JOURNAL WHERE DEVICE = ? AND LINE = ? AND DIGEST = ?';
    const earlier = this.#database.get(known, device, number, digest);
    if (earlier && kind === 'INSERT') {
      const before = this.#owner(device, Number(earlier['UPLOAD']));
      this.#numbers.share(before, this.#owner(device, upload), table.name, Number(written['ID']));
    }
    this.#database.run(
      `INSERT INTO OFFICE_JOURNAL (DEVICE, UPLOAD, LINE, DIGEST, REQUETE, VALEURS, REFERENCE)
       VALUES (?, ?, ?, ?, ?, ?, ?)
       ON CONFLICT DO UPDATE SET UPLOAD = excluded.UPLOAD, STATE = IIF(${UNTRIED}, 'new', STATE)`,
      device,
      upload,
      number,
      digest,
      text,
      valuesText,
      reference,
    );
  }

  #leaveEarlierUploads(device: string, upload: number): void {
    const left = this.#database.all(
      `UPDATE OFFICE_JOURNAL SET STATE = 'left' WHERE DEVICE = ? AND STATE = 'new' AND UPLOAD < ? RETURNING SEQ`,
      device,
      upload,
    );
    if (left.length === 0) return;
    this.#warn(`Set aside ${left.length} lines of an upload that device ${device} has given up`);
  }

  #executeLine(device: string, owner: string, seq: number): void {
    const line = this.#database.get('SELECT * FROM OFFICE_JOURNAL WHERE SEQ = ?', seq) ?? {};
    const text = String(line['REQUETE']);
    try {
      const statement = readStatement(text, line['VALEURS'] as string | null, this.#catalogue);
      this.#replay(device, owner, statement, line['REFERENCE'] ?? null);
      this.#settle(seq);
    } catch (error) {
      this.#setAside(seq, text, error instanceof Error ? error.message : String(error));
    }
  }

  #replay(
    device: string,
    owner: string,
    { kind, table, values, where }: Statement,
    reference: Row[string],
  ): void {
    if (kind === 'INSERT') return this.#insert(device, owner, table, this.#numbers.translate(owner, values));
    const row = this.#findRow(owner, table, Number(where['ID']), reference);
    if (!row) throw new Error('Its row is not there');
    const inspector = inspectorOf(this.#database, table.name, row, row);
    if (!this.#worksFor(device, inspector)) throw new Error('Its row is in no visit of this device');
    if (kind === 'UPDATE') this.#update(table, row, this.#numbers.translate(owner, values, row), inspector);
    else this.#database.run(`DELETE FROM ${table.name} WHERE ID = ?`, row['ID'] ?? null);
  }

  #insert(device: string, owner: string, table: Table, row: Row): void {
    const deviceNumber = Number(row['ID']);
    try {
      if (!this.#worksFor(device, inspectorOf(this.#database, table.name, row))) throw new Error(STRAY_LINKS);
      this.#database.insert(table.name, { ...row, ID: this.#numbers.give(owner, table.name, deviceNumber) });
    } catch (error) {
      this.#numbers.withhold(owner, table.name, deviceNumber);
      throw error;
    }
  }

  #update(table: Table, row: Row, values: Row, inspector: number): void {
    const mayChange = (column: string) =>
      column !== 'ID' && (table.name !== 'QN_VISITS' || column === 'STATUS');
    const changes = Object.fromEntries(Object.entries(values).filter(([column]) => mayChange(column)));
    if (inspectorOf(this.#database, table.name, { ...row, ...changes }, row) !== inspector) {
      throw new Error(STRAY_LINKS);
    }
    this.#database.update(table.name, Number(row['ID']), changes);
  }

  /** The number and the reference of the line must mean the same row. When they differ, the reference is right. */
  #findRow(owner: string, table: Table, deviceNumber: number, reference: Row[string]): Row | undefined {
    const number = this.#numbers.find(owner, table.name, deviceNumber);
    const row = this.#database.get(`SELECT * FROM ${table.name} WHERE ID = ?`, number);
    if (reference == null || !table.columns.has('REFERENCE')) return row;
    if (row && (row['REFERENCE'] === null || row['REFERENCE'] === reference)) return row;
    const named = this.#database.all(`SELECT * FROM ${table.name} WHERE REFERENCE = ? LIMIT 2`, reference);
    return named.length === 1 ? named[0] : undefined;
  }

  /** Whoever signs in on a tablet also sends what the person before had not sent yet. */
  #worksFor(device: string, inspector: number | undefined): inspector is number {
    if (inspector === undefined) return false;
    const signedIn = 'SELECT 1 FROM OFFICE_DEVICES WHERE DEVICE = ? AND INSPECTOR = ?';
    return this.#database.get(signedIn, device, inspector) !== undefined;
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

function digestOf({ HORODATAGE, REQUETE, VALEURS, REFERENCE }: Row): string {
  return digest(JSON.stringify([HORODATAGE, REQUETE, VALEURS, REFERENCE]));
}

function digest(text: string): string {
  return createHash('sha1').update(text).digest('hex');
}

function readLine(
  line: Row,
  catalogue: Map<string, Table>,
): Statement & { text: string; valuesText: string | null } {
  const text = String(line['REQUETE']);
  const valuesText = line['VALEURS'] == null ? null : String(line['VALEURS']);
  return { ...readStatement(text, valuesText, catalogue), text, valuesText };
}

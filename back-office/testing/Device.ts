/*
 * Plays a tablet over HTTP for tests. Local changes go into a database of its own and, as SQL
 * text, into JOURNALSYNC; export sends those lines and import then brings the local rows in line
 * with the office by comparing signatures. Signing in comes first, since its answer gives the
 * mobile id sent with later requests and the version that decides how lines are sent. An upload
 * that fails midway is remembered, and the next export resumes it.
 */
import { rmSync } from 'node:fs';
import { type Description, readCatalogue, signatureName } from '../catalogue.ts';
import Database, { type Row, type Value } from '../Database.ts';
import { signerOf } from '../Signatures.ts';

interface Answer {
  /**
   * Steps are answered with the boolean true, chunks with the text "true".
   */
  result?: boolean | string;
  version?: string;
  mobileid?: string;
  pid?: number | string;
  error_number?: number;
  items?: unknown[];
}

interface Upload {
  pid: number;
  /** The last window that was answered, in the step under way. */
  window: number;
  /**
   * Set when every window has been answered; a resumed export then goes straight to execution.
   */
  isStored: boolean;
}

/**
 * Line numbers go on rising after lines are deleted; only dropping the table starts them from 1
 * again. PID stays null until a line's window has been answered.
 */
const JOURNAL = `CREATE TABLE JOURNALSYNC (JOURNALSYNCID INTEGER PRIMARY KEY AUTOINCREMENT, HORODATAGE TEXT,
  NOMTABLE TEXT, NATURE TEXT, REQUETE TEXT, VALEURS TEXT, REFERENCE TEXT, PID INTEGER)`;

/** Speaks to the back office as a tablet does, with a database of its own. */
export default class Device {
  readonly #url: string;
  readonly #database: Database;
  readonly #username: string;
  readonly #password: string;
  #mobileId: string | undefined;
  #version: string | undefined;
  #upload: Upload | undefined;
  #tables: Description[] = [];
  /** Journal lines in one window. */
  windowSize = 3;

  constructor(url: string, file: string, username: string, password: string) {
    this.#url = url;
    rmSync(file, { force: true });
    this.#database = new Database(file);
    this.#username = username;
    this.#password = password;
    this.#database.define(`PRAGMA synchronous = OFF; ${JOURNAL}`);
  }

  async post(
    action: string,
    fields: Record<string, string> = {},
    synchronization: object = {},
  ): Promise<Answer> {
    const auth = { username: this.#username, password: this.#password };
    const all = {
      ...fields,
      header: JSON.stringify({ auth, synchronization }),
      mobileid: this.#mobileId ?? '',
    };
    const response = await fetch(`${this.#url}/datasyncsvc/data/${action}`, {
      method: 'POST',
      headers: { 'Content-Type': 'application/x-www-form-urlencoded' },
      body: Object.entries(all)
        .map((field) => field.map(encodeURIComponent).join('='))
        .join('&'),
    });
    // Only the HTTP status is checked here; a refusal in the answer's result is left to the
    // caller.
    if (!response.ok) throw new Error(`${action}: ${response.status}`);
    return (await response.json()) as Answer;
  }

  async synchronise(): Promise<void> {
    await this.signIn();
    await this.export();
    // Lines written after a cut-off upload was fully stored have no PID and outlive the first
    // export, so a second one sends them. With an empty journal it returns at once.
    await this.export();
    // Comes after the exports, because import deletes local rows that the office doesn't know.
    await this.import();
    await this.post('logoff', { data: 'synchronisation', dureesynchro: '1' });
  }

  async signIn(): Promise<Answer> {
    const answer = await this.post('login', { user: this.#username, pass: this.#password });
    this.#mobileId = answer.mobileid ?? this.#mobileId;
    this.#version = answer.version;
    return answer;
  }

  /** Takes an upload that was cut off up again where it stood. */
  async export(): Promise<void> {
    const lines = this.rows('JOURNALSYNC');
    if (lines.length === 0) return;
    if (this.#version === '1') return this.#sendChunks(lines);
    this.#upload ??= {
      pid: Number((await this.#step('create-import-process')).pid),
      window: -1,
      isStored: false,
    };
    const upload = this.#upload;
    for (let first = 0, window = 0; first < lines.length; first += this.windowSize, window++) {
      if (upload.isStored || window <= upload.window) continue;
      const items = lines.slice(first, first + this.windowSize);
      await this.#step('set-journal-sync', { data: JSON.stringify({ tablename: 'JOURNALSYNC', items }) });
      for (const line of items) {
        this.#database.run(
          'UPDATE JOURNALSYNC SET PID = ? WHERE JOURNALSYNCID = ?',
          upload.pid,
          line['JOURNALSYNCID'] ?? null,
        );
      }
      // Noted only after the answer, so a window that failed is sent again.
      upload.window = window;
    }
    upload.isStored = true;
    // Asks once more than there are windows: 7 lines by 3 give 4 requests.
    for (let window = 0; window <= Math.ceil(lines.length / this.windowSize); window++) {
      await this.#step('execute-journal-sync');
    }
    this.#database.run('DELETE FROM JOURNALSYNC WHERE PID IS NOT NULL');
    this.#upload = undefined;
  }

  /** The next export begins anew, with all the lines that are still here. */
  forgetUpload(): void {
    this.#upload = undefined;
  }

  /** As an administrator does: the device stays the same, but its rows and lines are numbered from the start. */
  deleteDatabase(): void {
    const tables = ['JOURNALSYNC', ...this.#tables.map(({ NOM }) => NOM)];
    // IF EXISTS is needed because an import limited to some tables lists them all but creates only
    // those.
    this.#database.define([...tables.map((name) => `DROP TABLE IF EXISTS ${name}`), JOURNAL].join(';'));
    this.forgetUpload();
  }

  /** Gives the number of rows that came. */
  async import(only: (table: string) => boolean = () => true): Promise<number> {
    this.#tables = (await this.post('get-liste-tables')).items as Description[];
    let count = 0;
    for (const { NOM: name, SCRIPT: script } of this.#tables.filter((table) => only(table.NOM))) {
      this.#database.define(script.replace('CREATE TABLE', 'CREATE TABLE IF NOT EXISTS'));
      const table = readCatalogue().get(name);
      if (!table) throw new Error(name);
      const items = this.#database.all(`SELECT * FROM ${name}`).map(signerOf(table));
      const data = JSON.stringify({ tablename: signatureName(name), items });
      const [marks, delta] = (await this.post('set-table-hash', { data, tableName: name })).items as [
        { items: Row[] },
        { items: Row[] },
      ];
      // Builds in SQL the same text as KEYVAL in signerOf. The leading empty text turns even a
      // single numeric key into text; without it, 12 would not equal "12".
      const key = ["''", ...table.key.map((column) => `ifnull(\`${column}\`, '')`)].join(' || ');
      // Deletions come first, or they would remove the new rows that replace old ones under the
      // same key. Keys (1, 23) and (12, 3) both read 123, so one mark deletes both rows.
      for (const mark of marks.items)
        this.#database.run(`DELETE FROM ${name} WHERE ${key} = ?`, mark['KEYVAL'] ?? null);
      for (const row of delta.items) this.#database.insert(name, row);
      count += delta.items.length;
    }
    return count;
  }

  rows(table: string): Row[] {
    return this.#database.all(`SELECT * FROM ${table}`);
  }

  /** Adds a row as a store does, and gives its local number. */
  add(table: string, values: Row): number {
    const id = this.#database.insert(table, values);
    const row: Row = { ...values, ID: id };
    const columns = Object.keys(row);
    // The spacing matters, as the office accepts only this form. A REFERENCE of "a" stored as row
    // 1 gives "(REFERENCE, ID) VALUES(?, ?)" with ["a",1].
    const text = `INSERT INTO ${table} (${columns.join(', ')}) VALUES(${columns.map(() => '?').join(', ')})`;
    this.write(table, 'INSERT', text, Object.values(row), values['REFERENCE'] ?? null);
    return id;
  }

  change(table: string, id: number, values: Row): void {
    this.#database.update(table, id, values);
    const set = Object.keys(values).map((column) => `${column} = ?`);
    const text = `UPDATE ${table} SET ${set.join(', ')} WHERE ID = "${id}"`;
    this.write(table, 'UPDATE', text, Object.values(values), this.#referenceOf(table, id));
  }

  remove(table: string, id: number): void {
    // Written before the row is deleted, since its reference is read from it.
    this.write(table, 'DELETE', `DELETE FROM ${table} WHERE ID = "${id}"`, [], this.#referenceOf(table, id));
    this.#database.run(`DELETE FROM ${table} WHERE ID = ?`, id);
  }

  /**
   * Touches only the journal, so a test can also send text that matches no local change.
   */
  write(table: string, kind: string, text: string, values: Value[], reference: Value): void {
    this.#database.insert('JOURNALSYNC', {
      HORODATAGE: '2026-03-02T14:05:09+01:00',
      NOMTABLE: table,
      NATURE: kind,
      REQUETE: text,
      VALEURS: JSON.stringify(values),
      REFERENCE: reference,
    });
  }

  close(): void {
    this.#database.close();
  }

  #referenceOf(table: string, id: number): Value {
    // Selects all columns because naming REFERENCE would fail in a table without it; here that
    // gives null.
    return this.#database.get(`SELECT * FROM ${table} WHERE ID = ?`, id)?.['REFERENCE'] ?? null;
  }

  async #sendChunks(lines: Row[]): Promise<void> {
    // Empty for the first chunk; each answer gives the number to send with the next. Nothing is
    // deleted until all chunks are accepted, so after a refusal the next export starts from the
    // first line.
    let pid = '';
    for (let first = 0; first < lines.length; first += this.windowSize) {
      const data = JSON.stringify({ items: lines.slice(first, first + this.windowSize) });
      const answer = await this.post('set-journal-sync', { data, pid });
      if (answer.result !== 'true') throw new Error(`A chunk was refused: ${JSON.stringify(answer)}`);
      pid = String(answer.pid);
    }
    this.#database.run('DELETE FROM JOURNALSYNC');
  }

  async #step(action: string, fields: Record<string, string> = {}): Promise<Answer> {
    // While the upload is being created there is no pid yet, and JSON.stringify leaves the field
    // out.
    const answer = await this.post('set-journal-sync', fields, { action, pid: this.#upload?.pid });
    if (answer.result !== true) throw new Error(`${action} was refused: ${JSON.stringify(answer)}`);
    return answer;
  }
}

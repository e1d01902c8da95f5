import type { IHasher } from 'hash-wasm';
import type { Storage } from 'platform/database/storage';
import { COLUMNS, makeValues, TABLE, type Values } from './rows';

export interface Outcome {
  /** In milliseconds. */
  readonly time: number;
  /** Of the rows signed: they show that both sides have done the same work. */
  readonly digests?: readonly string[];
}

type Functions = Record<
  | `sqlite3_bind_${'int' | 'double' | 'null' | 'text'}`
  | `sqlite3_column_${'type' | 'int' | 'double' | 'text' | 'bytes'}`
  | `sqlite3_${'step' | 'reset'}`,
  (...values: number[]) => number
>;

const ROWS_IN_A_STATEMENT = 50;
/** Bytes for the texts of one statement. */
const ROOM = 100_000;
const TYPES = Object.values(COLUMNS);
const ROW = `(${TYPES.map(() => '?').join(', ')})`;
const INSERT = `INSERT INTO ${TABLE} VALUES ${ROW}`;

/**
 * The work with nothing around it, in the same kind of database, by the fastest way that we know: the C interface
 * without the library's conversions, many rows in a statement, no text made that need not be, no message but the order.
 * It knows its one table, and borrows no code from the application, whose slowness it would then share.
 */
export default class BareDatabase {
  readonly #storage: Storage;
  readonly #hasher: IHasher;
  readonly #c: Functions;
  readonly #texts: number;
  /** The statements of a single write. */
  readonly #writing: readonly [begin: number, row: number, line: number, commit: number];

  constructor(storage: Storage, hasher: IHasher) {
    this.#storage = storage;
    this.#hasher = hasher;
    this.#c = storage.sqlite.wasm.exports as Functions;
    this.#texts = Number(storage.sqlite.wasm.alloc(ROOM));
    const columns = Object.entries(COLUMNS).map((column) => column.join(' '));
    storage.database.exec(`
      CREATE TABLE ${TABLE} (${columns.join(', ')});
      CREATE TABLE JOURNAL (ID INTEGER PRIMARY KEY AUTOINCREMENT, REQUETE, VALEURS)`);
    this.#writing = [
      this.#prepare('BEGIN'),
      this.#prepare(INSERT),
      this.#prepare('INSERT INTO JOURNAL (REQUETE, VALEURS) VALUES (?, ?)'),
      this.#prepare('COMMIT'),
    ];
  }

  /**
   * A transaction of one row and its line in a journal. A screen waits for each save, so the page asks for them one by
   * one, and pays for the way here and back as the application does.
   */
  write(id: number): Outcome {
    const values = makeValues(id);
    const start = performance.now();
    const [begin, row, line, commit] = this.#writing;
    this.#run(begin, []);
    this.#run(row, [values]);
    this.#run(line, [[INSERT, JSON.stringify(values)]]);
    this.#run(commit, []);
    return { time: performance.now() - start };
  }

  /** Empties the table. */
  clear(): Outcome {
    this.#storage.database.exec(`DELETE FROM ${TABLE}`);
    return { time: 0 };
  }

  /** One transaction. */
  insert(count: number): Outcome {
    this.clear();
    const rows = Array.from({ length: count }, (_, index) => makeValues(index + 1));
    const many = this.#prepare(`INSERT INTO ${TABLE} VALUES ${Array(ROWS_IN_A_STATEMENT).fill(ROW).join()}`);
    const start = performance.now();
    this.#storage.database.exec('BEGIN');
    for (let first = 0; first < count; first += ROWS_IN_A_STATEMENT) {
      this.#run(many, rows.slice(first, first + ROWS_IN_A_STATEMENT));
    }
    this.#storage.database.exec('COMMIT');
    return { time: performance.now() - start };
  }

  /** Reads all rows and digests them. */
  sign(): Outcome {
    const rows = this.#prepare(`SELECT * FROM ${TABLE}`);
    const text = new Uint8Array(ROOM);
    const digests: string[] = [];
    const start = performance.now();
    while (this.#c.sqlite3_step(rows) === this.#storage.sqlite.capi.SQLITE_ROW) {
      this.#hasher.init().update(text.subarray(0, this.#writeRow(rows, text)));
      digests.push(this.#hasher.digest());
    }
    return { time: performance.now() - start, digests };
  }

  /** Statements end with the worker. */
  #prepare(sql: string): number {
    return Number(this.#storage.database.prepare(sql).pointer);
  }

  #run(statement: number, rows: readonly Values[]): void {
    const c = this.#c;
    const heap = this.#storage.sqlite.wasm.heap8u();
    let [place, end] = [0, this.#texts];
    for (const values of rows) {
      for (const value of values) {
        place++;
        if (value === null) c.sqlite3_bind_null(statement, place);
        else if (typeof value === 'string') {
          const start = end;
          end = writeText(heap, start, value);
          c.sqlite3_bind_text(statement, place, start, end - start, 0);
        } else if (Number.isInteger(value)) c.sqlite3_bind_int(statement, place, value);
        else c.sqlite3_bind_double(statement, place, value);
      }
    }
    const code = c.sqlite3_step(statement);
    if (code !== this.#storage.sqlite.capi.SQLITE_DONE) this.#storage.database.checkRc(code);
    c.sqlite3_reset(statement);
  }

  /** The text that is signed; gives its length. */
  #writeRow(rows: number, text: Uint8Array): number {
    const c = this.#c;
    const { capi, wasm } = this.#storage.sqlite;
    const heap = wasm.heap8u();
    let end = 0;
    for (let column = 0; column < TYPES.length; column++) {
      if (TYPES[column] === 'TEXT') {
        const start = c.sqlite3_column_text(rows, column);
        const stop = start + c.sqlite3_column_bytes(rows, column);
        for (let at = start; at < stop; at++) text[end++] = heap[at] as number;
      } else if (TYPES[column] !== 'FLOAT(10,2)') {
        end = writeDigits(text, end, c.sqlite3_column_int(rows, column));
      } else if (c.sqlite3_column_type(rows, column) !== capi.SQLITE_NULL) {
        const cents = Math.round(c.sqlite3_column_double(rows, column) * 100);
        end = writeDigits(text, end, Math.floor(cents / 100));
        // The digit before the two decimals gives way to the point.
        const point = end;
        end = writeDigits(text, end, 100 + (cents % 100));
        text[point] = '.'.charCodeAt(0);
      }
    }
    return end;
  }
}

/** In UTF-8, for characters of one code unit; gives the end. */
function writeText(bytes: Uint8Array, start: number, text: string): number {
  let end = start;
  for (let index = 0; index < text.length; index++) {
    const code = text.charCodeAt(index);
    if (code < 0x80) {
      bytes[end++] = code;
      continue;
    }
    if (code >= 0x800) bytes[end++] = 0xe0 | (code >> 12);
    bytes[end++] = code < 0x800 ? 0xc0 | (code >> 6) : 0x80 | ((code >> 6) & 0x3f);
    bytes[end++] = 0x80 | (code & 0x3f);
  }
  return end;
}

/** Of a whole number that is not negative; gives the end. */
function writeDigits(bytes: Uint8Array, start: number, number: number): number {
  const end = number < 10 ? start : writeDigits(bytes, start, (number / 10) | 0);
  bytes[end] = 0x30 + (number % 10);
  return end + 1;
}

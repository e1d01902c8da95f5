import type { Database, PreparedStatement as Handle, Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import type { SqlValue } from './statement';
import { readText, writeText } from './utf8';

/** The functions of the database's C interface, as its module exports them. */
interface Functions {
  sqlite3_bind_int(statement: number, index: number, value: number): number;
  sqlite3_bind_double(statement: number, index: number, value: number): number;
  sqlite3_bind_int64(statement: number, index: number, value: bigint): number;
  sqlite3_bind_null(statement: number, index: number): number;
  sqlite3_bind_text(statement: number, index: number, text: number, bytes: number, owner: 0): number;
  sqlite3_clear_bindings(statement: number): number;
  sqlite3_column_bytes(statement: number, index: number): number;
  sqlite3_column_count(statement: number): number;
  sqlite3_column_double(statement: number, index: number): number;
  sqlite3_column_text(statement: number, index: number): number;
  sqlite3_column_type(statement: number, index: number): number;
  sqlite3_reset(statement: number): number;
  sqlite3_step(statement: number): number;
}

/** The kinds of values, as `sqlite3_column_type` tells them. */
const [INTEGER, FLOAT, NULL] = [1, 2, 5];

/** The texts of bound values, kept in the database's memory while a statement runs: one at a time. */
export class BoundTexts {
  readonly #wasm: Sqlite3Static['wasm'];
  #start = 0;
  #size = 0;

  constructor(wasm: Sqlite3Static['wasm']) {
    this.#wasm = wasm;
  }

  /** Where texts of that many characters together find room. */
  reserve(characters: number): number {
    const bytes = characters * 3 + 1;
    if (bytes > this.#size) {
      this.#wasm.dealloc(this.#start);
      this.#size = 0; // should there be no room for more
      this.#start = Number(this.#wasm.alloc(bytes));
      this.#size = bytes;
    }
    return this.#start;
  }
}

/**
 * Hands values to the database and takes them from it without the library's own conversions, which take ten times as
 * long as the database itself.
 */
export default class PreparedStatement {
  readonly #database: Database;
  readonly #sqlite: Sqlite3Static;
  readonly #functions: Functions;
  readonly #texts: BoundTexts;
  readonly #handle: Handle;
  readonly #pointer: number;
  #heap: Uint8Array = new Uint8Array();

  constructor(sqlite: Sqlite3Static, database: Database, texts: BoundTexts, sql: string) {
    this.#sqlite = sqlite;
    this.#functions = sqlite.wasm.exports as Functions;
    this.#database = database;
    this.#texts = texts;
    this.#handle = database.prepare(sql);
    this.#pointer = Number(this.#handle.pointer);
  }

  /** Known from the first step on: the table may have changed since the statement was prepared. */
  getColumns(): string[] {
    return this.#functions.sqlite3_column_count(this.#pointer) ? this.#handle.getColumnNames() : [];
  }

  /** Binds all values, or those from `first` up to `last`, which is left out. */
  bind(values: readonly SqlValue[], first = 0, last = values.length): void {
    let characters = 0;
    for (let index = first; index < last; index++) {
      const value = values[index];
      if (typeof value === 'string') characters += value.length;
    }
    let end = this.#texts.reserve(characters);
    // Binding takes no memory, so the heap stays where it is.
    const heap = this.#sqlite.wasm.heap8u();
    for (let index = first; index < last; index++) {
      const value = values[index] as SqlValue;
      const place = index - first + 1;
      let code;
      if (typeof value === 'string') {
        const start = end;
        end = writeText(heap, start, value);
        code = this.#functions.sqlite3_bind_text(this.#pointer, place, start, end - start, 0);
      } else {
        code = this.#bindNumber(place, value);
      }
      if (code) this.#database.checkRc(code);
    }
  }

  /** Runs up to the next row; false when there is none. */
  step(): boolean {
    const code = this.#functions.sqlite3_step(this.#pointer);
    if (code === this.#sqlite.capi.SQLITE_ROW) return true;
    if (code !== this.#sqlite.capi.SQLITE_DONE) this.#database.checkRc(code);
    return false;
  }

  /** The value of a column in the row at hand. */
  get(index: number): SqlValue {
    return this.#read(index, readText);
  }

  /** The same, but a text as its UTF-8 bytes, which last until the next call. */
  getUndecoded(index: number): number | Uint8Array | null {
    return this.#read(index, bytesBetween);
  }

  reset(): void {
    this.#functions.sqlite3_reset(this.#pointer);
    this.#functions.sqlite3_clear_bindings(this.#pointer);
  }

  finalize(): void {
    this.#handle.finalize();
  }

  #read<T>(index: number, asText: (heap: Uint8Array, start: number, end: number) => T): T | number | null {
    const type = this.#functions.sqlite3_column_type(this.#pointer, index);
    if (type === NULL) return null;
    if (type === INTEGER || type === FLOAT)
      return this.#functions.sqlite3_column_double(this.#pointer, index);
    const start = this.#functions.sqlite3_column_text(this.#pointer, index);
    const end = start + this.#functions.sqlite3_column_bytes(this.#pointer, index);
    // A heap that has grown is another array, and leaves the old one empty.
    if (this.#heap.length === 0) this.#heap = this.#sqlite.wasm.heap8u();
    return asText(this.#heap, start, end);
  }

  #bindNumber(index: number, value: number | null): number {
    if (value === null) return this.#functions.sqlite3_bind_null(this.#pointer, index);
    // Whole numbers are bound as such: a text column would make "12.0" of a float.
    if ((value | 0) === value) return this.#functions.sqlite3_bind_int(this.#pointer, index, value);
    if (Number.isSafeInteger(value)) {
      return this.#functions.sqlite3_bind_int64(this.#pointer, index, BigInt(value));
    }
    return this.#functions.sqlite3_bind_double(this.#pointer, index, value);
  }
}

function bytesBetween(heap: Uint8Array, start: number, end: number): Uint8Array {
  return heap.subarray(start, end);
}

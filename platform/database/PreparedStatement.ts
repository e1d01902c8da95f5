import type { Database, PreparedStatement as Handle, Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import type { SqlValue } from './statement';

/** The functions of the database's C interface, as its module exports them. */
interface Functions {
  sqlite3_bind_int(statement: number, index: number, value: number): number;
  sqlite3_bind_double(statement: number, index: number, value: number): number;
  sqlite3_bind_int64(statement: number, index: number, value: bigint): number;
  sqlite3_bind_null(statement: number, index: number): number;
  sqlite3_bind_text(statement: number, index: number, text: number, bytes: number, owner: 0): number;
  sqlite3_clear_bindings(statement: number): number;
  sqlite3_column_bytes(statement: number, index: number): number;
  sqlite3_column_double(statement: number, index: number): number;
  sqlite3_column_text(statement: number, index: number): number;
  sqlite3_column_type(statement: number, index: number): number;
  sqlite3_reset(statement: number): number;
  sqlite3_step(statement: number): number;
}

/** In bytes. */
const LONG = 10_000;

const encoder = new TextEncoder();
/** A text may begin with the mark that decoders take for a part of the encoding. */
const decoder = new TextDecoder('utf-8', { ignoreBOM: true });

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
    return this.#handle.columnCount ? this.#handle.getColumnNames() : [];
  }

  bind(values: readonly SqlValue[]): void {
    let characters = 0;
    for (const value of values) if (typeof value === 'string') characters += value.length;
    let end = this.#texts.reserve(characters);
    for (const [index, value] of values.entries()) {
      let code;
      if (typeof value === 'string') {
        const { written } = encoder.encodeInto(value, this.#sqlite.wasm.heap8u().subarray(end));
        code = this.#functions.sqlite3_bind_text(this.#pointer, index + 1, end, written, 0);
        end += written;
      } else {
        code = this.#bindNumber(index + 1, value);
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
    const { capi } = this.#sqlite;
    const type = this.#functions.sqlite3_column_type(this.#pointer, index);
    if (type === capi.SQLITE_NULL) return null;
    if (type === capi.SQLITE_INTEGER || type === capi.SQLITE_FLOAT) {
      return this.#functions.sqlite3_column_double(this.#pointer, index);
    }
    return decoder.decode(this.#bytes(index));
  }

  /** The UTF-8 bytes of a long text, such as a photo, which last until the next step; nothing for other values. */
  getLongText(index: number): Uint8Array | undefined {
    const isText =
      this.#functions.sqlite3_column_type(this.#pointer, index) === this.#sqlite.capi.SQLITE_TEXT;
    const bytes = isText ? this.#bytes(index) : undefined;
    return bytes && bytes.length > LONG ? bytes : undefined;
  }

  reset(): void {
    this.#functions.sqlite3_reset(this.#pointer);
    this.#functions.sqlite3_clear_bindings(this.#pointer);
  }

  finalize(): void {
    this.#handle.finalize();
  }

  #bytes(index: number): Uint8Array {
    const start = this.#functions.sqlite3_column_text(this.#pointer, index);
    const end = start + this.#functions.sqlite3_column_bytes(this.#pointer, index);
    return this.#sqlite.wasm.heap8u().subarray(start, end);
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

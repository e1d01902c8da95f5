import type { Database } from '@sqlite.org/sqlite-wasm';
import { createMD5, type IHasher } from 'hash-wasm';
import DatabaseError from './DatabaseError';
import PreparedStatement, { BoundTexts } from './PreparedStatement';
import type { Operations, PackedResult } from './protocol';
import RowDigest from './RowDigest';
import { signedText } from './sign';
import type { RefusedRow, Signatures, SqlValue } from './statement';
import { openStorage, ranOutOfSpace, type Storage } from './storage';

/** Prepared statements kept for the next call with the same text. */
const KEPT_STATEMENTS = 100;

/** Of a bulk insert: beginning and ending a statement costs the database more than a small row. */
const ROWS_IN_A_STATEMENT = 50;
/** The most that the database binds in one statement. */
const MOST_VALUES = 32_766;

const WRITE = /^\s*(?:(INSERT|REPLACE)|UPDATE|DELETE)\b/i;

/** Asked around every statement, so without the library's conversions. */
interface Functions {
  sqlite3_changes(database: number): number;
  sqlite3_get_autocommit(database: number): number;
  sqlite3_last_insert_rowid(database: number): bigint;
}

/** Runs the page's requests on the database, inside the worker that holds it. */
export default class Engine implements Operations {
  readonly #storage: Storage;
  readonly #database: Database;
  readonly #functions: Functions;
  readonly #pointer: number;
  readonly #digest: RowDigest;
  readonly #texts: BoundTexts;
  readonly #statements = new Map<string, PreparedStatement>();
  #inTransaction = false;
  /** Of a statement that nobody waited for; it keeps the transaction from being committed. */
  #failure: unknown;

  static async open(name: string): Promise<Engine> {
    const [storage, hasher] = await Promise.all([openStorage(name), createMD5()]);
    return new Engine(storage, hasher);
  }

  private constructor(storage: Storage, hasher: IHasher) {
    this.#storage = storage;
    this.#digest = new RowDigest(hasher);
    this.#database = storage.database;
    this.#functions = storage.sqlite.wasm.exports as Functions;
    this.#pointer = Number(storage.database.pointer);
    this.#texts = new BoundTexts(storage.sqlite.wasm);
  }

  begin(): void {
    this.#execute('BEGIN', (statement) => statement.step());
    this.#inTransaction = true;
  }

  /** Should it fail, nothing stays: the next transaction may already be waiting. */
  commit(): void {
    try {
      if (this.#failure) throw this.#failure;
      this.#execute('COMMIT', (statement) => statement.step());
      this.#inTransaction = false;
    } catch (error) {
      this.rollback();
      throw error;
    }
  }

  rollback(): void {
    if (!this.#isUndone()) this.#execute('ROLLBACK', (statement) => statement.step());
    this.#inTransaction = false;
    this.#failure = undefined;
  }

  run(sql: string, values: readonly SqlValue[]): PackedResult {
    return this.#execute(sql, (statement) => {
      statement.bind(values);
      const packed: SqlValue[] = [];
      let hasRow = statement.step();
      const columns = statement.getColumns();
      for (; hasRow; hasRow = statement.step()) {
        for (const index of columns.keys()) packed.push(statement.get(index));
      }
      return { columns, values: packed, ...this.#written(sql) };
    });
  }

  write(sql: string, values: readonly SqlValue[]): void {
    try {
      this.run(sql, values);
    } catch (error) {
      this.#failure ??= error;
    }
  }

  insertMany(sql: string, columns: number, values: readonly SqlValue[]): RefusedRow[] {
    const rows = Math.min(ROWS_IN_A_STATEMENT, Math.floor(MOST_VALUES / columns));
    const many = sql + `, ${sql.slice(sql.lastIndexOf('('))}`.repeat(rows - 1);
    const refused: RefusedRow[] = [];
    for (let first = 0; first < values.length; first += rows * columns) {
      const last = first + rows * columns;
      if (last <= values.length && !this.#insert(many, values, first, last)) continue;
      // The last few rows, or some of which one was refused: that has undone them all.
      for (let start = first; start < Math.min(last, values.length); start += columns) {
        const refusal = this.#insert(sql, values, start, start + columns);
        if (refusal) refused.push({ index: start / columns, message: refusal.message });
      }
    }
    return refused;
  }

  sign(sql: string, decimals: readonly (number | undefined)[], values: readonly SqlValue[]): Signatures {
    const keys: string[] = [];
    const digests: string[] = [];
    this.#execute(sql, (statement) => {
      statement.bind(values);
      while (statement.step()) {
        keys.push(signedText(statement.get(0)));
        digests.push(this.#digest.of(statement, decimals));
      }
    });
    return { keys, digests: digests.join('') };
  }

  /** Lets go of the files as well: whoever opens them next need not wait for the end of this worker. */
  close(): void {
    this.#closeDatabase();
    this.#storage.files.pauseVfs();
  }

  async drop(): Promise<void> {
    this.#closeDatabase();
    await this.#storage.files.removeVfs();
  }

  /** Why an operation has failed, in the terms of the page. */
  explain(error: unknown): DatabaseError {
    if (error instanceof DatabaseError) return error;
    const { capi } = this.#storage.sqlite;
    const code = this.#resultCode(error);
    const full = code === capi.SQLITE_FULL || (code === capi.SQLITE_IOERR && ranOutOfSpace());
    return new DatabaseError(full ? 'FULL' : 'SQL', error instanceof Error ? error.message : String(error));
  }

  #closeDatabase(): void {
    for (const statement of this.#statements.values()) statement.finalize();
    this.#statements.clear();
    this.#database.close();
  }

  /** Gives the table's refusal, if any. */
  #insert(sql: string, values: readonly SqlValue[], first: number, last: number): Error | undefined {
    return this.#execute(sql, (statement) => {
      try {
        statement.bind(values, first, last);
        statement.step();
        return undefined;
      } catch (error) {
        if (this.#isRefusal(error)) return error as Error;
        throw error;
      }
    });
  }

  #execute<T>(sql: string, work: (statement: PreparedStatement) => T): T {
    if (this.#inTransaction) this.#requireTransaction();
    const statement = this.#prepare(sql);
    try {
      return work(statement);
    } finally {
      statement.reset();
    }
  }

  #prepare(sql: string): PreparedStatement {
    const statement =
      this.#statements.get(sql) ??
      new PreparedStatement(this.#storage.sqlite, this.#database, this.#texts, sql);
    // Set anew, so that the statement used longest ago comes first.
    this.#statements.delete(sql);
    this.#statements.set(sql, statement);
    const [oldest] = this.#statements.keys();
    if (this.#statements.size > KEPT_STATEMENTS && oldest !== undefined) {
      this.#statements.get(oldest)?.finalize();
      this.#statements.delete(oldest);
    }
    return statement;
  }

  #written(sql: string): Pick<PackedResult, 'insertId' | 'rowsAffected'> {
    const write = WRITE.exec(sql);
    return {
      insertId: write?.[1] ? Number(this.#functions.sqlite3_last_insert_rowid(this.#pointer)) : null,
      rowsAffected: write ? this.#functions.sqlite3_changes(this.#pointer) : 0,
    };
  }

  /** A full device, among others, makes the database undo the whole transaction by itself. */
  #isUndone(): boolean {
    return this.#functions.sqlite3_get_autocommit(this.#pointer) !== 0;
  }

  #requireTransaction(): void {
    if (this.#isUndone()) throw new DatabaseError('SQL', 'The transaction has been undone');
  }

  /** Whether the table refuses the row, and the others may still be written. */
  #isRefusal(error: unknown): boolean {
    const { capi } = this.#storage.sqlite;
    const refusals: unknown[] = [capi.SQLITE_CONSTRAINT, capi.SQLITE_MISMATCH, capi.SQLITE_TOOBIG];
    return refusals.includes(this.#resultCode(error)) && !this.#isUndone();
  }

  #resultCode(error: unknown): number | undefined {
    // The lowest byte is the kind of failure, the others its details.
    return error instanceof this.#storage.sqlite.SQLite3Error ? error.resultCode & 0xff : undefined;
  }
}

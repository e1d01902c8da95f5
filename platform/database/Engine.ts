import type {
  Database as SqliteDatabase,
  PreparedStatement,
  SqlValue as SqliteValue,
} from '@sqlite.org/sqlite-wasm';
import { createMD5 } from 'hash-wasm';
import DatabaseError from './DatabaseError';
import type { Operations, PackedResult } from './protocol';
import { signedText } from './sign';
import type { RefusedRow, Signatures, SqlValue } from './statement';
import { openStorage, takeFileError, type Storage } from './storage';

/** Prepared statements kept for the next call with the same text. */
const KEPT_STATEMENTS = 100;

/** A commit is on disk when it is told; the cache is in KiB. */
const SETTINGS = `
  PRAGMA page_size = 32768;
  PRAGMA locking_mode = exclusive;
  PRAGMA journal_mode = wal;
  PRAGMA synchronous = full;
  PRAGMA cache_size = -65536;
  PRAGMA temp_store = memory;
`;

const WRITE = /^\s*(?:(INSERT|REPLACE)|UPDATE|DELETE)\b/i;

type Hasher = Awaited<ReturnType<typeof createMD5>>;

/** Runs the page's requests on the database, inside the worker that holds it. */
export default class Engine implements Operations {
  readonly #storage: Storage;
  readonly #database: SqliteDatabase;
  readonly #hasher: Hasher;
  readonly #statements = new Map<string, PreparedStatement>();
  #inTransaction = false;

  static async open(name: string): Promise<Engine> {
    const [storage, hasher] = await Promise.all([openStorage(name), createMD5()]);
    return new Engine(storage, hasher);
  }

  private constructor(storage: Storage, hasher: Hasher) {
    this.#storage = storage;
    this.#hasher = hasher;
    this.#database = storage.database;
    this.#database.exec(SETTINGS);
  }

  begin(): void {
    this.#database.exec('BEGIN');
    this.#inTransaction = true;
  }

  commit(): void {
    this.#requireTransaction();
    this.#database.exec('COMMIT');
    this.#inTransaction = false;
  }

  rollback(): void {
    if (!this.#isUndone()) this.#database.exec('ROLLBACK');
    this.#inTransaction = false;
  }

  run(sql: string, values: readonly SqlValue[]): PackedResult {
    return this.#execute(sql, (statement) => {
      if (values.length) statement.bind(values);
      const columns = statement.columnCount ? statement.getColumnNames() : [];
      const packed: SqlValue[] = [];
      while (statement.step() && columns.length) {
        for (const value of statement.get([])) packed.push(plain(value));
      }
      return { columns, values: packed, ...this.#written(sql) };
    });
  }

  insertMany(sql: string, rows: readonly (readonly SqlValue[])[]): RefusedRow[] {
    const refused: RefusedRow[] = [];
    this.#execute(sql, (statement) => {
      for (const [index, values] of rows.entries()) {
        try {
          statement.bind(values).stepReset();
        } catch (error) {
          if (!this.#isRefusal(error)) throw error;
          statement.reset();
          refused.push({ index, message: (error as Error).message });
        }
      }
    });
    return refused;
  }

  sign(sql: string, decimals: readonly (number | undefined)[], values: readonly SqlValue[]): Signatures {
    const keys: string[] = [];
    const digests: string[] = [];
    this.#execute(sql, (statement) => {
      if (values.length) statement.bind(values);
      while (statement.step()) {
        const [key = null, ...columns] = statement.get([]).map(plain);
        const texts = columns.map((value, index) => signedText(value, decimals[index]));
        keys.push(signedText(key));
        digests.push(this.#hasher.init().update(texts.join('')).digest());
      }
    });
    return { keys, digests };
  }

  close(): void {
    for (const statement of this.#statements.values()) statement.finalize();
    this.#statements.clear();
    this.#database.close();
  }

  async drop(): Promise<void> {
    this.close();
    await this.#storage.files.removeVfs();
  }

  /** Why an operation has failed, in the terms of the page. */
  explain(error: unknown): DatabaseError {
    if (error instanceof DatabaseError) return error;
    const { capi } = this.#storage.sqlite;
    const code = this.#resultCode(error);
    const full =
      code === capi.SQLITE_FULL || (code === capi.SQLITE_IOERR && takeFileError() === 'QuotaExceededError');
    return new DatabaseError(full ? 'FULL' : 'SQL', error instanceof Error ? error.message : String(error));
  }

  #execute<T>(sql: string, work: (statement: PreparedStatement) => T): T {
    if (this.#inTransaction) this.#requireTransaction();
    const statement = this.#prepare(sql);
    try {
      return work(statement);
    } finally {
      statement.reset(true);
    }
  }

  #prepare(sql: string): PreparedStatement {
    const statement = this.#statements.get(sql) ?? this.#database.prepare(sql);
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
    const { capi } = this.#storage.sqlite;
    return {
      insertId: write?.[1] ? Number(capi.sqlite3_last_insert_rowid(this.#database)) : null,
      rowsAffected: write ? this.#database.changes() : 0,
    };
  }

  /** A full device, among others, makes the database undo the whole transaction by itself. */
  #isUndone(): boolean {
    return this.#storage.sqlite.capi.sqlite3_get_autocommit(this.#database) !== 0;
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

/** Row ids are far below the numbers that the page can't hold. */
function plain(value: SqliteValue): SqlValue {
  return typeof value === 'bigint' ? Number(value) : (value as SqlValue);
}

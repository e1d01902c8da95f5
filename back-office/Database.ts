import sqlite from 'node-sqlite3-wasm';

export type Value = string | number | null;
export type Row = Record<string, Value>;

type Statement = ReturnType<InstanceType<typeof sqlite.Database>['prepare']>;

/** The office's SQL file. SQLite runs as WebAssembly, so that no machine has to compile it. */
export default class Database {
  readonly #file: InstanceType<typeof sqlite.Database>;
  readonly #statements = new Map<string, Statement>();

  constructor(path: string) {
    this.#file = new sqlite.Database(path);
    this.#file.exec(
      'PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = TRUNCATE; PRAGMA cache_size = -65536',
    );
  }

  all(sql: string, ...values: Value[]): Row[] {
    return this.#use(sql, (statement) => statement.all(values)) as Row[];
  }

  get(sql: string, ...values: Value[]): Row | undefined {
    return this.all(sql, ...values)[0];
  }

  /** Gives the number of the inserted row. */
  run(sql: string, ...values: Value[]): number {
    return Number(this.#use(sql, (statement) => statement.run(values)).lastInsertRowid);
  }

  /** Statements that change the tables themselves: those prepared before are forgotten. */
  define(sql: string): void {
    this.#forgetStatements();
    this.#file.exec(sql);
  }

  insert(table: string, row: Row): number {
    const columns = Object.keys(row);
    const names = columns.map((column) => `\`${column}\``).join(', ');
    return this.run(
      `INSERT INTO \`${table}\` (${names}) VALUES (${columns.map(() => '?').join(', ')})`,
      ...Object.values(row),
    );
  }

  update(table: string, id: number, values: Row): void {
    const columns = Object.keys(values);
    if (columns.length === 0) return;
    const changes = columns.map((column) => `\`${column}\` = ?`).join(', ');
    this.run(`UPDATE \`${table}\` SET ${changes} WHERE ID = ?`, ...Object.values(values), id);
  }

  /** All of the work or nothing of it; a transaction inside another one is undone alone. */
  transaction<Result>(work: () => Result): Result {
    const outermost = !this.#file.inTransaction;
    this.#file.exec(outermost ? 'BEGIN' : 'SAVEPOINT part');
    try {
      const result = work();
      this.#file.exec(outermost ? 'COMMIT' : 'RELEASE part');
      return result;
    } catch (error) {
      if (this.#file.inTransaction)
        this.#file.exec(outermost ? 'ROLLBACK' : 'ROLLBACK TO part; RELEASE part');
      throw error;
    }
  }

  close(): void {
    this.#forgetStatements();
    this.#file.close();
  }

  /** Statements are kept for the next time, but for one that failed: it could not be run again. */
  #use<Result>(sql: string, work: (statement: Statement) => Result): Result {
    let statement = this.#statements.get(sql);
    if (!statement) {
      statement = this.#file.prepare(sql);
      this.#statements.set(sql, statement);
    }
    try {
      return work(statement);
    } catch (error) {
      this.#statements.delete(sql);
      release(statement);
      throw error;
    }
  }

  #forgetStatements(): void {
    for (const statement of this.#statements.values()) statement.finalize();
    this.#statements.clear();
  }
}

function release(failed: Statement): void {
  try {
    failed.finalize();
  } catch {
    // It is released all the same; SQLite only tells its failure again.
  }
}

import Database from 'platform/database/Database';
import DatabaseError from 'platform/database/DatabaseError';
import type { RefusedRow, ResultSet, SqlValue, Transaction } from 'platform/database/statement';
import Config from 'orvane/Config';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { WriteOptions } from 'orvane/db/AbstractEntity';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import {
  deleteWhere,
  formatRecord,
  updateWhere,
  type DataRecord,
  type FormattedRecord,
  type Statement,
  type Where,
} from 'orvane/db/record';
import { quote } from 'orvane/db/sql';
import type AuthSession from 'orvane/security/AuthSession';
import type AbstractObserver from './observer/AbstractObserver';
import Insertion, { inBatches, type Records } from './Insertion';
import WriteError from './WriteError';

export interface DeleteStatement extends Statement {
  readonly where: Where;
}

/** The first field of the reference that a new row receives. */
export type ReferenceGenerator = (entity: AbstractEntity) => string;

/** Batches of rows that may wait for the database. */
const BATCHES_AHEAD = 16;

const NOTHING_WRITTEN: ResultSet = { rows: [], insertId: null, rowsAffected: 0 };

/**
 * The one way to the device's database. Every write is a transaction in which the observers take part (the change
 * journal is one of them): it resolves once all of it is on disk, and fails with nothing written.
 */
export default class SqlDataManager {
  readonly #observers: readonly AbstractObserver[];
  readonly #tableInfo: TableInfoAdapter;
  readonly #authSession: AuthSession;
  readonly #referenceGenerator: ReferenceGenerator;
  readonly #database: Promise<Database>;
  readonly #prepared: Promise<void>;

  constructor(
    config: Config,
    observers: readonly AbstractObserver[],
    tableInfo: TableInfoAdapter,
    authSession: AuthSession,
    referenceGenerator: ReferenceGenerator,
  ) {
    this.#observers = observers;
    this.#tableInfo = tableInfo;
    this.#authSession = authSession;
    this.#referenceGenerator = referenceGenerator;
    this.#database = Database.open(config.get('name') ?? '');
    this.#prepared = this.init();
  }

  /** The service is handed out once the database is ready, or fails with the reason why it can't be. */
  _deferred(): Promise<void> {
    return this.#prepared;
  }

  /** Prepares the database's own tables; also after all tables have been dropped. */
  async init(): Promise<void> {
    await this.transaction((transaction) => this.#notify((observer) => observer.init(transaction)));
    await this.postInit();
  }

  async postInit(): Promise<void> {
    await this.transaction((transaction) => this.#notify((observer) => observer.postInit(transaction)));
  }

  async insertData(table: string, record: DataRecord, options: WriteOptions = {}): Promise<ResultSet> {
    const name = table.toUpperCase();
    const formatted = formatRecord(record);
    const statement = this.createInsertQuery(name, formatted);
    const written = this.#written(name, formatted);
    return this.#write('post-insert failed', options, async (transaction) => {
      await step('pre-insert failed', () =>
        this.#notify((observer) => observer.preInsert(transaction, name, written, options, statement)),
      );
      const result = await step('insert failed', () => run(transaction, statement));
      if (result.insertId !== null && !written['ID']) written['ID'] = result.insertId;
      await this.#notify((observer) => observer.postInsert(transaction, name, written, options, statement));
      return result;
    });
  }

  async updateData(
    table: string,
    record: DataRecord,
    whereRecord: DataRecord,
    options: WriteOptions = {},
  ): Promise<ResultSet> {
    const name = table.toUpperCase();
    const formatted = formatRecord(record);
    const where = updateWhere(whereRecord);
    const written = this.#written(name, formatted);
    const columns = Object.keys(written);
    if (!columns.length) return NOTHING_WRITTEN;
    const changes = columns.map((column) => `${quote(column)} = ?`).join(', ');
    const statement: Statement = {
      query: `UPDATE ${quote(name)} SET ${changes}${where.clause}`,
      values: [...columns.map((column) => written[column] ?? null), ...where.values],
    };
    return this.#write('post-update failed', options, async (transaction) => {
      await step('pre-update failed', () =>
        this.#notify((observer) =>
          observer.preUpdate(transaction, name, formatted, where, options, statement),
        ),
      );
      const result = await step('update failed', () => run(transaction, statement));
      if (result.rowsAffected === 0) return result;
      await this.#notify((observer) =>
        observer.postUpdate(transaction, name, formatted, where, options, statement),
      );
      return result;
    });
  }

  async deleteData(table: string, whereRecord: DataRecord, options: WriteOptions = {}): Promise<ResultSet> {
    const { where, ...statement } = this.createDeleteQuery(table, whereRecord);
    return this.#write('pre-delete failed', options, async (transaction) => {
      await this.#notify((observer) => observer.preDelete(transaction, table, where, options, statement));
      const result = await step('delete failed', () => run(transaction, statement));
      await step('post-delete failed', () =>
        this.#notify((observer) => observer.postDelete(transaction, table, where, options, statement)),
      );
      return result;
    });
  }

  /**
   * Writes many rows at once, without journal. A row that the table refuses is logged and left out. Now and then,
   * `progress` receives the number of rows written so far.
   */
  async insertBatch(
    table: string,
    records: Records,
    progress?: (inserted: number) => void,
    within?: Transaction,
  ): Promise<void> {
    if (!within) return this.transaction((open) => this.insertBatch(table, records, progress, open));
    let inserted = 0;
    const insert = async ({ query, columns, values, rows }: Insertion) => {
      const refused = await within.insertMany(query, columns.length, values);
      for (const row of refused) logRefused(table, row);
      inserted += rows - refused.length;
      progress?.(inserted);
    };
    // The next rows are made ready and sent while the database writes the last ones: it never waits for the page.
    const writing: Promise<void>[] = [];
    for await (const batch of inBatches(this.#tableInfo, table, records)) {
      const written = insert(batch);
      written.catch(() => undefined); // heard of in its turn
      if (writing.push(written) > BATCHES_AHEAD) await writing.shift();
    }
    await Promise.all(writing);
  }

  /** Deletes the rows of every record at once, without journal: all of them or none. */
  async deleteBatch(table: string, records: readonly DataRecord[]): Promise<void> {
    await this.transaction(async (transaction) => {
      for (const record of records) {
        const { query, values } = this.createDeleteQuery(table, record);
        await transaction.run(query, values);
      }
    });
  }

  createInsertQuery(table: string, record: DataRecord): Statement {
    return new Insertion(this.#tableInfo, table, record);
  }

  createDeleteQuery(table: string, whereRecord: DataRecord): DeleteStatement {
    const where = deleteWhere(whereRecord);
    return { where, query: `DELETE FROM ${quote(table)}${where.clause}`, values: where.values };
  }

  /** Runs one statement; what it writes is not journalled. */
  async query(sql: string, values: readonly SqlValue[] = []): Promise<ResultSet> {
    const called = new Error('Called here');
    try {
      const database = await this.#database;
      return await database.run(sql, values);
    } catch (error) {
      console.group('Database error');
      console.error(error instanceof Error ? error.message : error);
      console.groupCollapsed('Infos');
      console.log(sql, values, called.stack ?? 'No stack trace avaiable on this plateform.');
      console.groupEnd();
      console.groupEnd();
      throw error;
    }
  }

  /**
   * Runs the work in a transaction: what it resolves with once that is on disk. A failure undoes all of it. The work
   * uses the transaction that it is given; anything else that it waited for in the database would wait for it.
   */
  async transaction<T>(work: (transaction: Transaction) => Promise<T>): Promise<T> {
    return this.#database.then((database) => database.transaction(work)).catch(logFailure);
  }

  /** For work that only reads, and asks for all of it before it waits: it holds up nobody longer than the database does. */
  async read<T>(work: (transaction: Transaction) => Promise<T>): Promise<T> {
    return this.#database.then((database) => database.read(work)).catch(logFailure);
  }

  /** The highest row id that the table has given by itself; 0 when there is none. */
  async getSequence(table: string): Promise<number> {
    try {
      const { rows } = await this.query('SELECT seq FROM sqlite_sequence WHERE name = ?;', [table]);
      return Number(rows[0]?.['seq'] ?? 0);
    } catch {
      return 0; // logged by the query; a database without such a table has no counters
    }
  }

  getTableInfo(): TableInfoAdapter {
    return this.#tableInfo;
  }

  getAuthSession(): AuthSession {
    return this.#authSession;
  }

  getReferenceGenerator(): ReferenceGenerator {
    return this.#referenceGenerator;
  }

  /** `failure` stands for all that the work doesn't name itself, up to the end of the transaction. */
  #write(
    failure: string,
    { within }: WriteOptions,
    work: (transaction: Transaction) => Promise<ResultSet>,
  ): Promise<ResultSet> {
    return step(failure, () => (within ? work(within) : this.transaction(work)));
  }

  /** Every observer's hook is called at once, in order; all of them have ended when this does. */
  async #notify(hook: (observer: AbstractObserver) => void | Promise<void>): Promise<void> {
    const outcomes = await Promise.allSettled(this.#observers.map(async (observer) => hook(observer)));
    for (const outcome of outcomes) if (outcome.status === 'rejected') throw outcome.reason;
  }

  /** The columns that the table has; the others are named in the console. */
  #written(table: string, record: FormattedRecord): FormattedRecord {
    const known: FormattedRecord = {};
    for (const column of Object.keys(record)) {
      if (this.#tableInfo.hasColumn(table, column)) known[column] = record[column];
      else console.log(`${column} skipped`);
    }
    return known;
  }
}

async function step<T>(failure: string, work: () => Promise<T>): Promise<T> {
  try {
    return await work();
  } catch (error) {
    // What the inspector can help, such as a full device, is told as it stands.
    const isClear = error instanceof WriteError || (error instanceof DatabaseError && error.code !== 'SQL');
    if (isClear) throw error;
    throw new WriteError(failure, { cause: error });
  }
}

/** The statement itself is for developers. */
async function run(transaction: Transaction, { query, values }: Statement): Promise<ResultSet> {
  try {
    return await transaction.run(query, values);
  } catch (error) {
    console.error(error, query, values);
    throw error;
  }
}

function logRefused(table: string, { index, message }: RefusedRow): void {
  console.log(`${table}: row ${index} skipped`, message);
}

function logFailure(error: unknown): never {
  console.error('Unsuccessful transaction', error);
  throw error;
}

import DatabaseError from './DatabaseError';
import type { Answer, OperationName, Operations, PackedResult, Request, Step } from './protocol';
import type { ResultSet, Row, SqlValue, Transaction } from './statement';

interface Call {
  resolve(result: unknown): void;
  reject(error: unknown): void;
}

const ENDED = 'The transaction has ended';

/** The databases that this page has open. */
const held = new Map<string, Database>();

/**
 * An SQL database on the device, in a worker of its own. Transactions run one at a time, in the order in which they
 * were asked for. One page at a time can hold a database.
 */
export default class Database {
  readonly #worker = new Worker(new URL('./worker.ts', import.meta.url), { type: 'module' });
  readonly #calls = new Map<number, Call>();
  readonly #name: string;
  readonly #opened: Promise<Database>;
  /** What nobody waits for travels with the next request: a message costs more than most statements. */
  readonly #postponed: Step[] = [];
  #lastCall = 0;
  #lastTurn: Promise<unknown> = Promise.resolve();
  #lost: DatabaseError | undefined;

  /**
   * Opens the database of that name, made at its first use; everyone in the page shares it. Fails with a
   * `DatabaseError`.
   */
  static open(name: string): Promise<Database> {
    const known = held.get(name);
    if (known) return known.#opened;
    const database = new Database(name);
    held.set(name, database);
    return database.#opened;
  }

  private constructor(name: string) {
    this.#name = name;
    this.#worker.addEventListener('message', ({ data }: MessageEvent<Answer>) => this.#settle(data));
    this.#worker.addEventListener('error', (event) => this.#end(event.message));
    this.#opened = this.#start();
  }

  /** Runs one statement in a transaction of its own. */
  run(sql: string, values: readonly SqlValue[] = []): Promise<ResultSet> {
    return this.#inTurn(async () => ({ answer: this.#call('run', sql, values).then(unpack) }));
  }

  /**
   * Runs the work in a transaction, and resolves with its result once all that it wrote is on disk. When the work
   * fails, nothing of it stays. The work must only wait for its own transaction: other calls wait for its end.
   */
  transaction<T>(work: (transaction: Transaction) => Promise<T>): Promise<T> {
    return this.#inTurn(async () => {
      const { transaction, end } = this.#open();
      try {
        this.#postponed.push({ operation: 'begin', values: [] });
        const result = await work(transaction);
        end();
        return { answer: this.#call('commit').then(() => result) };
      } catch (error) {
        end();
        await this.#call('rollback');
        throw error;
      }
    });
  }

  /**
   * For work that only reads, and asks for all of it at once: whoever comes next need not wait for the answers, and so
   * the database goes on while the page is busy.
   */
  read<T>(work: (transaction: Transaction) => Promise<T>): Promise<T> {
    return this.#inTurn(async () => {
      const { transaction, end } = this.#open();
      try {
        return { answer: work(transaction) };
      } finally {
        end();
      }
    });
  }

  async close(): Promise<void> {
    await this.#inTurn(async () => ({ answer: this.#call('close') }));
    this.#end();
  }

  /** Closes the database and deletes its files. */
  async drop(): Promise<void> {
    await this.#inTurn(async () => ({ answer: this.#call('drop') }));
    this.#end();
  }

  async #start(): Promise<Database> {
    try {
      await this.#post('open', [this.#name]);
    } catch (error) {
      this.#end();
      throw error;
    }
    // The browser may clear what it isn't asked to keep; it decides by itself whether it agrees.
    void navigator.storage.persist();
    return this;
  }

  #open(): { transaction: Transaction; end: () => void } {
    let open = true;
    const call = <K extends OperationName>(operation: K, ...values: Parameters<Operations[K]>) => {
      if (open) return this.#call(operation, ...values);
      return Promise.reject(new DatabaseError('SQL', ENDED));
    };
    const transaction: Transaction = {
      run: async (sql, values = []) => unpack(await call('run', sql, values)),
      write: (sql, values) => {
        if (!open) throw new DatabaseError('SQL', ENDED);
        this.#postponed.push({ operation: 'write', values: [sql, [...values]] });
      },
      insertMany: (sql, columns, values) => call('insertMany', sql, columns, values),
      sign: (sql, decimals, values = []) => call('sign', sql, decimals, values),
    };
    return { transaction, end: () => (open = false) };
  }

  /** The next turn begins as soon as the last request of this one is on its way: the worker keeps the order. */
  async #inTurn<T>(ask: () => Promise<{ readonly answer: Promise<T> }>): Promise<T> {
    const turn = this.#lastTurn.then(ask);
    this.#lastTurn = turn.catch(() => undefined); // whoever asked hears of the failure
    const { answer } = await turn;
    return answer;
  }

  #call<K extends OperationName>(
    operation: K,
    ...values: Parameters<Operations[K]>
  ): Promise<Awaited<ReturnType<Operations[K]>>> {
    return this.#post(operation, values) as Promise<Awaited<ReturnType<Operations[K]>>>;
  }

  #post(operation: Request['operation'], values: readonly unknown[]): Promise<unknown> {
    const before = this.#postponed.splice(0);
    if (this.#lost) return Promise.reject(this.#lost);
    return new Promise((resolve, reject) => {
      const id = ++this.#lastCall;
      this.#calls.set(id, { resolve, reject });
      this.#worker.postMessage({ id, before, operation, values } satisfies Request);
    });
  }

  /** Ends the worker; whoever still waits, or comes later, hears that the database is gone. */
  #end(detail = 'The database is closed'): void {
    this.#worker.terminate();
    held.delete(this.#name);
    this.#lost = new DatabaseError('LOST', detail);
    for (const call of this.#calls.values()) call.reject(this.#lost);
    this.#calls.clear();
  }

  #settle({ id, result, failure }: Answer): void {
    const call = this.#calls.get(id);
    this.#calls.delete(id);
    if (failure) call?.reject(new DatabaseError(failure.code, failure.detail));
    else call?.resolve(result);
  }
}

/** Each row as an object. */
function unpack({ columns, values, insertId, rowsAffected }: PackedResult): ResultSet {
  const rows: Row[] = [];
  for (let start = 0; start < values.length; start += columns.length) {
    const row: Record<string, SqlValue> = {};
    for (const [index, column] of columns.entries()) row[column] = values[start + index] ?? null;
    rows.push(row);
  }
  return { rows, insertId, rowsAffected };
}

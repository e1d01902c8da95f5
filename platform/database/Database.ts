import type { ResultSet, SqlValue, Transaction } from './statement';

export default class Database {
  static open(_name: string): Promise<Database> {
    throw new Error('Not built yet');
  }

  /** Runs one statement in a transaction of its own. */
  run(_sql: string, _values?: readonly SqlValue[]): Promise<ResultSet> {
    throw new Error('Not built yet');
  }

  transaction<T>(_work: (transaction: Transaction) => Promise<T>): Promise<T> {
    throw new Error('Not built yet');
  }
}

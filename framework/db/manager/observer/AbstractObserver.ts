import type { Transaction } from 'platform/database/statement';
import type { WriteOptions } from 'orvane/db/AbstractEntity';
import type { FormattedRecord, Statement, Where } from 'orvane/db/record';

type Outcome = void | Promise<void>;

/**
 * Takes part in every write of the data manager, inside its transaction. A hook that fails undoes the write. Each is
 * told the statement that writes.
 */
export default abstract class AbstractObserver {
  /** The first transaction at the start of the database. */
  init(_transaction: Transaction): Outcome {}

  /** The second one, when the first has ended. */
  postInit(_transaction: Transaction): Outcome {}

  preInsert(
    _transaction: Transaction,
    _table: string,
    _record: FormattedRecord,
    _options: WriteOptions,
    _statement: Statement,
  ): Outcome {}

  /** The record holds its `ID` by now. */
  postInsert(
    _transaction: Transaction,
    _table: string,
    _record: FormattedRecord,
    _options: WriteOptions,
    _statement: Statement,
  ): Outcome {}

  preUpdate(
    _transaction: Transaction,
    _table: string,
    _record: FormattedRecord,
    _where: Where,
    _options: WriteOptions,
    _statement: Statement,
  ): Outcome {}

  /** Only when at least one row has changed. */
  postUpdate(
    _transaction: Transaction,
    _table: string,
    _record: FormattedRecord,
    _where: Where,
    _options: WriteOptions,
    _statement: Statement,
  ): Outcome {}

  preDelete(
    _transaction: Transaction,
    _table: string,
    _where: Where,
    _options: WriteOptions,
    _statement: Statement,
  ): Outcome {}

  postDelete(
    _transaction: Transaction,
    _table: string,
    _where: Where,
    _options: WriteOptions,
    _statement: Statement,
  ): Outcome {}
}

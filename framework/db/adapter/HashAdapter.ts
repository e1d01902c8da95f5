import { DIGEST_LENGTH, type Transaction } from 'platform/database/statement';
import SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type { Where } from 'orvane/db/record';
import { keyExpression, quote } from 'orvane/db/sql';
import TableNotFoundError from 'orvane/db/TableNotFoundError';
import type TableInfoAdapter from './TableInfoAdapter';

/** Tells the back office whether the device has a row, and in the same state. */
export interface RowSignature {
  readonly KEYVAL: string;
  readonly HASHVAL: string;
}

export default class HashAdapter {
  readonly #tableInfo: TableInfoAdapter;

  constructor(tableInfo: TableInfoAdapter) {
    this.#tableInfo = tableInfo;
  }

  /** The signatures of all rows of the table. */
  getTableHashes(transaction: Transaction, table: string): Promise<RowSignature[]> {
    return this.#sign(transaction, table);
  }

  /** The signature of the first row that matches. */
  async get(
    source: Transaction | SqlDataManager,
    table: string,
    where: Where,
  ): Promise<{ keyval: string; hashval: string } | undefined> {
    if (source instanceof SqlDataManager) {
      return source.transaction((transaction) => this.get(transaction, table, where));
    }
    const [signature] = await this.#sign(source, table, where);
    return signature && { keyval: signature.KEYVAL, hashval: signature.HASHVAL };
  }

  /** The SQL expression of a row's `KEYVAL`; it may stand in the place of a column in a delete. */
  concatFields(columns: readonly string[]): string {
    return keyExpression(columns);
  }

  async #sign(transaction: Transaction, table: string, where?: Where): Promise<RowSignature[]> {
    const info = this.#tableInfo.get(table);
    if (!info) throw new TableNotFoundError(`Table '${table}' not found.`);
    const columns = [`${this.concatFields(info.hashKeyFields)} AS KEYVAL`, ...info.hashFields.map(quote)];
    const decimals = info.hashFields.map((column) => info.specialFields.get(column)?.decimals);
    const query = `SELECT ${columns.join(', ')} FROM ${quote(table)}${where?.clause ?? ''}`;
    const { keys, digests } = await transaction.sign(query, decimals, where?.values);
    return keys.map((key, index) => ({
      KEYVAL: key,
      HASHVAL: digests.slice(index * DIGEST_LENGTH, (index + 1) * DIGEST_LENGTH),
    }));
  }
}

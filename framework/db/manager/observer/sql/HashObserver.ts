/*
 * Keeps one line of KEYVAL and HASHVAL in a companion table for a row of data, within the
 * transaction that changes the row. The three hooks share one path: unless the options switch
 * hashing off, they ask the hash adapter for the row's signature, stop if there is none, and
 * otherwise write to the table that `hashTable` names.
 */
import type { Transaction } from 'platform/database/statement';
import type { WriteOptions } from 'orvane/db/AbstractEntity';
import type HashAdapter from 'orvane/db/adapter/HashAdapter';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import { updateWhere, type FormattedRecord, type Where } from 'orvane/db/record';
import { quote } from 'orvane/db/sql';
import AbstractObserver from '../AbstractObserver';

/** Keeps a table of signatures current beside each table of data, on a device that has such tables. */
export default class HashObserver extends AbstractObserver {
  readonly #tableInfo: TableInfoAdapter;
  readonly #hashes: HashAdapter;

  constructor(tableInfo: TableInfoAdapter, hashes: HashAdapter) {
    super();
    this.#tableInfo = tableInfo;
    this.#hashes = hashes;
  }

  override async postInsert(
    transaction: Transaction,
    table: string,
    record: FormattedRecord,
    options: WriteOptions,
  ): Promise<void> {
    if (isOff(options)) return;
    const keys = this.#tableInfo.getKeyFields(table) ?? [];
    // The record holds values but no conditions, so they are built from the key columns. A key
    // column that the record lacks is compared with null, which matches no row.
    const where = updateWhere(Object.fromEntries(keys.map((key) => [key, record[key]])));
    const signature = await this.#hashes.get(transaction, table, where);
    if (!signature) return;
    const { keyval, hashval } = signature;
    await transaction.run(`INSERT INTO ${hashTable(table)} (KEYVAL, HASHVAL) VALUES (?, ?)`, [
      keyval,
      hashval,
    ]);
  }

  override async postUpdate(
    transaction: Transaction,
    table: string,
    _record: FormattedRecord,
    where: Where,
    options: WriteOptions,
  ): Promise<void> {
    const signature = isOff(options) ? undefined : await this.#hashes.get(transaction, table, where);
    if (!signature) return;
    const { keyval, hashval } = signature;
    await transaction.run(`UPDATE ${hashTable(table)} SET HASHVAL = ? WHERE KEYVAL = ?`, [hashval, keyval]);
  }

  override async preDelete(
    transaction: Transaction,
    table: string,
    where: Where,
    options: WriteOptions,
  ): Promise<void> {
    const signature = isOff(options) ? undefined : await this.#hashes.get(transaction, table, where);
    if (!signature) return;
    // The signature is fetched only for its KEYVAL here, the one link between a row and its line.
    await transaction.run(`DELETE FROM ${hashTable(table)} WHERE KEYVAL = ?`, [signature.keyval]);
  }
}

function isOff({ hash }: WriteOptions): boolean {
  return Boolean(hash?.disabled);
}

function hashTable(table: string): string {
  // QN_VISIT_KEYS gives QNM_VISIT_KEYS_HASH, and QNR_CIVILITES gives QNM_CIVILITES_HASH.
  return quote(`QNM_${table.replace(/^QN[RM]?_/, '')}_HASH`);
}

/*
 * Carries both halves of a synchronisation between the server and the local tables. On the way out
 * the journal is listed, its lines are read in ranges, those the server took are marked with a
 * PID, and cleanExport deletes them. On the way in importInit prepares a table, getSignatures
 * describes what it holds, and importIntegration applies the delta in one transaction. Lines whose
 * PID is null stand for work not yet sent: the rebuild of a table and the integration both spare
 * the rows they name, so the marking has to come before the import.
 */
import type { Row, SqlValue, Transaction } from 'platform/database/statement';
import CodedError, { messageOf } from 'orvane/base/CodedError';
import type { RowSignature } from 'orvane/db/adapter/HashAdapter';
import type HashAdapter from 'orvane/db/adapter/HashAdapter';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import { withoutView } from 'orvane/db/adapter/TableInfoAdapter';
import { replaceData } from 'orvane/db/generation';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import { quote } from 'orvane/db/sql';
import {
  isAccepted,
  type Delta,
  type Journal,
  type JournalLine,
  type ReportedRow,
  type Rows,
  type TableSignatures,
  type UploadResult,
} from 'synchro/manager/exchange';
import { forgetUpload } from 'synchro/manager/provider/upload';
import type { Progress } from './DataAdapter';
import type DataAdapter from './DataAdapter';
import { indexOf } from './indexes';
import readUnsentRows from './unsentRows';

const JOURNAL = 'JOURNALSYNC';
const WITHOUT_JOURNAL = { journalSync: { disabled: true } };
const TO_DELETE = '-';

/** Reads and writes the device's database for a synchronisation. */
export default class SqlDataAdapter implements DataAdapter {
  readonly #db: SqlDataManager;
  readonly #tableInfo: TableInfoAdapter;
  readonly #hashes: HashAdapter;

  constructor(db: SqlDataManager, tableInfo: TableInfoAdapter, hashes: HashAdapter) {
    this.#db = db;
    this.#tableInfo = tableInfo;
    this.#hashes = hashes;
  }

  async getJournal(): Promise<Journal> {
    const { rows } = await this.#db
      .query('SELECT JOURNALSYNCID, NOMTABLE, PID FROM JOURNALSYNC ORDER BY JOURNALSYNCID')
      .catch(failWith('DATA_ADAPTER-DATABASE_ERROR'));
    return {
      data: { tablename: JOURNAL, items: rows as readonly JournalLine[] },
      tableName: JOURNAL,
      read: async (lines) => {
        const select = 'SELECT * FROM JOURNALSYNC WHERE JOURNALSYNCID BETWEEN ? AND ? ORDER BY JOURNALSYNCID';
        return (await this.#db.query(select, ends(lines))).rows;
      },
    };
  }

  getTableInfoAdapter(): TableInfoAdapter {
    return this.#tableInfo;
  }

  /**
   * A table whose description has changed since its creation is made anew, and filled by its import. What the inspector
   * has written there since the journal was sent stays.
   */
  async importInit(table: string): Promise<void> {
    try {
      const creation = this.#tableInfo.getCreation(table);
      if (!creation) return;
      // The rebuild runs the creation statement itself, and it runs once more below, so that
      // statement has to tolerate a table that already exists.
      if (this.#tableInfo.needCreateTableList(table)) await this.#recreate(table, creation);
      const statements = [creation, indexOf(this.#tableInfo, table) ?? []].flat();
      await Promise.all(statements.map((sql) => this.#db.query(sql)));
    } catch (error) {
      failWith('DATA_ADAPTER-TABLE_CREATION')(error);
    }
  }

  async getSignatures(table: string): Promise<TableSignatures> {
    // A table that is not held has no signatures to compute: the answer is an empty list under the
    // plain table name instead of the name of its hash table.
    if (!this.#tableInfo.isHeld(table)) {
      return { data: { tablename: table, items: [] }, tableName: table };
    }
    const items = await this.#db.read((transaction) => this.#hashes.getTableHashes(transaction, table));
    return { data: { tablename: this.#tableInfo.getHashTableName(table), items }, tableName: table };
  }

  /** All of the delta or nothing of it. What the inspector has changed meanwhile stays as it is. */
  async importIntegration(delta: Delta, progressed?: (progress: Progress) => void): Promise<void> {
    if (!Array.isArray(delta?.items) || delta.items.length !== 2) {
      throw formatError();
    }
    const [marks, { tablename, items }] = delta.items;
    // Checked before the transaction opens, so a malformed list of rows fails without a write.
    const rows = listOf(items);
    const table = withoutView(tablename.toUpperCase());
    // A delta for a hash table or for a table unknown here is passed over without an error.
    if (table.endsWith('_HASH') || !this.#tableInfo.tableExists(table)) return;
    const deleted = await markedKeys(listOf(marks.items));
    if (!deleted.length && !rows.length) return;
    await this.#db.transaction(async (transaction) => {
      // Read inside the transaction and before any change: the changed rows are spared by the
      // deletion, the deleted ones are needed after the insertion.
      const unsent = await readUnsentRows(transaction, table);
      if (deleted.length) await this.#deleteRows(transaction, table, deleted, unsent.changed);
      const progress = (current: number) => progressed?.({ current, total: rows.length });
      await this.#db.insertBatch(table, rows, progress, transaction);
      // The server may send again a row that was deleted here and not yet reported. If row 7 is in
      // the delta and its last unsent line is a DELETE, it is inserted above and removed here.
      if (unsent.deleted.length) {
        await transaction.run(`DELETE FROM ${quote(table)} WHERE ${isOneOf('ID')}`, [
          JSON.stringify(unsent.deleted),
        ]);
      }
    });
  }

  async processJournalResult(result: UploadResult): Promise<{ insertedLines: readonly number[] }> {
    // Taken out before the check, because a refused upload may still name lines that were
    // accepted; the error below carries them to the caller.
    const insertedLines = result?.insertedLines ?? [];
    if (!isAccepted(result)) {
      const message = result?.message ?? "Server didn't return true and gave no message";
      throw Object.assign(new CodedError('DATA_ADAPTER-RESULT_FORMAT', message), { insertedLines });
    }
    const report = Object.entries(result.TableProviderReport ?? {});
    if (report.length) await replaceData(() => this.#writeReport(report));
    return { insertedLines };
  }

  async attachChunckToProcess(lines: readonly JournalLine[], pid: number): Promise<void> {
    const update = 'UPDATE JOURNALSYNC SET PID = ? WHERE JOURNALSYNCID BETWEEN ? AND ?';
    // With a PID these lines no longer count as unsent in readUnsentRows, and cleanExport will
    // delete them.
    await this.#db.query(update, [pid, ...ends(lines)]);
  }

  async cleanExport(): Promise<void> {
    // Lines written since the upload have no PID yet and stay for the next one.
    await this.#db.query('DELETE FROM JOURNALSYNC WHERE PID IS NOT NULL');
    if (await forgetUpload()) return;
    // The log of the database takes megabytes that it can do without: room for the import to begin.
    await this.#db.query('PRAGMA wal_checkpoint(TRUNCATE)').catch(() => undefined);
  }

  /** A table under way is finished first. */
  cancelImport(): void {}

  /** All at once: the table is read once, whatever the number of keys. */
  async #deleteRows(
    transaction: Transaction,
    table: string,
    keys: readonly string[],
    kept: readonly string[],
  ): Promise<void> {
    // A mark names its row by the key fields joined into one text, so the table's own key fields
    // are joined by the same adapter for the comparison.
    const key = this.#hashes.concatFields(this.#tableInfo.getHashKeyFields(table) ?? []);
    const query = `DELETE FROM ${quote(table)} WHERE ${isOneOf(key)}`;
    // The lists are bound in the order of the placeholders: first the keys to delete, then the IDs
    // to keep.
    await (
      kept.length
        ? transaction.run(`${query} AND NOT ${isOneOf('ID')}`, [JSON.stringify(keys), JSON.stringify(kept)])
        : transaction.run(query, [JSON.stringify(keys)])
    ).catch(failWith('DATA_ADAPTER-INTEGRATION', 'Error while processing hash: '));
  }

  async #recreate(table: string, creation: string): Promise<void> {
    await this.#db.transaction(async (transaction) => {
      // Makes the table if it is missing, as the SELECT and the DROP below would otherwise fail.
      await transaction.run(creation);
      const written = await selectUnsentRows(transaction, table);
      await transaction.run(`DROP TABLE ${quote(table)}`);
      await transaction.run(creation);
      await this.#db.insertBatch(table, written, undefined, transaction);
    });
    // Comes after the transaction, so a rebuild that failed is not noted as done.
    this.#tableInfo.tableCreated(table);
  }

  async #writeReport(
    report: readonly [table: string, rows: Readonly<Record<string, ReportedRow>>][],
  ): Promise<void> {
    const written = report.flatMap(([table, rows]) =>
      Object.entries(rows).map(([reference, row]) => this.#writeBack(table.toUpperCase(), reference, row)),
    );
    // Waits for the end of all writes, failed ones included, so that none is still running when
    // the callback of replaceData ends. The next line then throws the first failure, if there is
    // one.
    await Promise.allSettled(written);
    await Promise.all(written);
  }

  async #writeBack(
    table: string,
    reference: string,
    { params, referenceColumn }: ReportedRow,
  ): Promise<void> {
    const key = referenceColumn ?? 'REFERENCE';
    const isKnown = (column: string) =>
      this.#tableInfo.tableExists(table) && this.#tableInfo.hasColumn(table, column.toUpperCase());
    const known = params.filter(({ column }) => isKnown(column));
    if (!isKnown(key) || known.length < params.length) {
      console.warn(`The server reports columns of ${table} that this device does not have`);
    }
    // Without the reference column the row cannot be found, and without a known column there is
    // nothing to write.
    if (!isKnown(key) || !known.length) return;
    const values = Object.fromEntries(known.map(({ column, value }) => [column.toUpperCase(), value]));
    if (await this.#isTaken(table, values['ID'], key, reference)) return;
    await this.#db.updateData(table, values, { [key]: reference }, WITHOUT_JOURNAL);
  }

  /** Another row of the device may still have the new number: the import that follows gives each its own. */
  async #isTaken(
    table: string,
    number: SqlValue | undefined,
    key: string,
    reference: string,
  ): Promise<boolean> {
    if (number === undefined) return false;
    // IS NOT also matches a row whose reference is null, where <> would give null and miss it. If
    // number 12 is reported for reference A and row 12 has no reference, the number counts as
    // taken and the report of that row is not written.
    const others = `SELECT 1 FROM ${quote(table)} WHERE ID = ? AND ${quote(key)} IS NOT ?`;
    return (await this.#db.query(others, [number, reference])).rows.length > 0;
  }
}

/** Some offices write an empty list as null, or as a record without entries. */
function listOf<T>(items: Rows<T> | null | undefined): Rows<T> {
  // Arrays and long lists both have a length, even when it is 0. Below, null and {} become an
  // empty list, while undefined or a record with entries is a format error.
  if (items?.length !== undefined) return items;
  if (items === undefined || (items && Object.keys(items).length)) throw formatError();
  return [];
}

function formatError(): CodedError {
  return new CodedError('DATA_ADAPTER-RESULT_FORMAT', 'Server result format is incorrect');
}

async function markedKeys(marks: Rows<RowSignature>): Promise<string[]> {
  const keys: string[] = [];
  // Marks with another signature or an empty key are skipped: of {KEYVAL: 8, HASHVAL: '-'} and
  // {KEYVAL: 9, HASHVAL: 'x'} just "8" is kept.
  for await (const { KEYVAL, HASHVAL } of marks)
    if (HASHVAL === TO_DELETE && KEYVAL) keys.push(String(KEYVAL));
  return keys;
}

async function selectUnsentRows(transaction: Transaction, table: string): Promise<readonly Row[]> {
  const { changed } = await readUnsentRows(transaction, table);
  if (!changed.length) return [];
  const select = `SELECT * FROM ${quote(table)} WHERE ${isOneOf('ID')}`;
  return (await transaction.run(select, [JSON.stringify(changed)])).rows;
}

/** The values to compare with are bound as one JSON list. */
function isOneOf(expression: string): string {
  // One placeholder serves a list of any length, so the number of values never meets the limit on
  // bound parameters.
  return `${expression} IN (SELECT value FROM json_each(?))`;
}

function ends(lines: readonly JournalLine[]): SqlValue[] {
  // An empty list gives two nulls, and BETWEEN with null matches no line, so nothing is read or
  // marked.
  return [lines.at(0)?.JOURNALSYNCID ?? null, lines.at(-1)?.JOURNALSYNCID ?? null];
}

function failWith(code: string, prefix = ''): (cause: unknown) => never {
  // Throws in every case, so it serves as a catch handler and can also be called directly with an
  // error, as importInit does.
  return (cause) => {
    throw new CodedError(code, prefix + messageOf(cause), { cause });
  };
}

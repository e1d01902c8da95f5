import type { SqlValue, Transaction } from 'platform/database/statement';
import CodedError, { messageOf } from 'orvane/base/CodedError';
import type { RowSignature } from 'orvane/db/adapter/HashAdapter';
import type HashAdapter from 'orvane/db/adapter/HashAdapter';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type { DataRecord } from 'orvane/db/record';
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

  /** A table whose description has changed since its creation is made anew, and filled by its import. */
  async importInit(table: string): Promise<void> {
    if (this.#isLeftAlone(table)) return;
    const script = this.#tableInfo.getScript(table);
    if (!script) return;
    const isChanged = this.#tableInfo.needCreateTableList(table);
    await this.#db
      .transaction(async (transaction) => {
        if (isChanged) await transaction.run(`DROP TABLE IF EXISTS ${quote(table)}`);
        await transaction.run(creationOf(table, script));
      })
      .catch(failWith('DATA_ADAPTER-TABLE_CREATION'));
    if (isChanged) this.#tableInfo.tableCreated(table);
  }

  async getSignatures(table: string): Promise<TableSignatures> {
    if (this.#isLeftAlone(table) || !this.#tableInfo.tableExists(table)) {
      return { data: { tablename: table, items: [] }, tableName: table };
    }
    const items = await this.#db.transaction((transaction) =>
      this.#hashes.getTableHashes(transaction, table),
    );
    return { data: { tablename: this.#tableInfo.getHashTableName(table), items }, tableName: table };
  }

  /** All of the delta or nothing of it. What the inspector has changed meanwhile stays as it is. */
  async importIntegration(delta: Delta, progressed?: (progress: Progress) => void): Promise<void> {
    if (!Array.isArray(delta?.items) || delta.items.length !== 2) {
      throw new CodedError('DATA_ADAPTER-RESULT_FORMAT', 'Server result format is incorrect');
    }
    const [marks, { tablename, items: rows }] = delta.items;
    const table = withoutView(tablename.toUpperCase());
    if (table.endsWith('_HASH') || !this.#tableInfo.tableExists(table)) return;
    const deleted = await markedKeys(marks.items);
    if (!deleted.length && !rows.length) return;
    await this.#db.transaction(async (transaction) => {
      const unsent = await readUnsentRows(transaction, table);
      const free = deleted.filter((key) => !unsent.has(key));
      if (free.length) await this.#deleteRows(transaction, table, free);
      const progress = (current: number) => progressed?.({ current, total: rows.length });
      await this.#db.insertBatch(table, withoutDeleted(rows, unsent), progress, transaction);
    });
  }

  async processJournalResult(result: UploadResult): Promise<{ insertedLines: readonly number[] }> {
    const insertedLines = result?.insertedLines ?? [];
    if (!isAccepted(result)) {
      const message = result?.message ?? "Server didn't return true and gave no message";
      throw Object.assign(new CodedError('DATA_ADAPTER-RESULT_FORMAT', message), { insertedLines });
    }
    const reported = Object.entries(result.TableProviderReport ?? {}).flatMap(([table, rows]) =>
      Object.entries(rows).map(([reference, row]) => this.#writeBack(table.toUpperCase(), reference, row)),
    );
    await Promise.allSettled(reported);
    await Promise.all(reported);
    return { insertedLines };
  }

  async attachChunckToProcess(lines: readonly JournalLine[], pid: number): Promise<void> {
    const update = 'UPDATE JOURNALSYNC SET PID = ? WHERE JOURNALSYNCID BETWEEN ? AND ?';
    await this.#db.query(update, [pid, ...ends(lines)]);
  }

  async cleanExport(): Promise<void> {
    await this.#db.query('DELETE FROM JOURNALSYNC WHERE PID IS NOT NULL');
    forgetUpload();
  }

  /** A table under way is finished first. */
  cancelImport(): void {}

  /** The application's own tables, and the signatures that the back office keeps of its rows. */
  #isLeftAlone(table: string): boolean {
    return this.#tableInfo.isIgnoredTable(table) || table.endsWith('_HASH');
  }

  /** All at once: the table is read once, whatever the number of keys. */
  async #deleteRows(transaction: Transaction, table: string, keys: readonly string[]): Promise<void> {
    const key = this.#hashes.concatFields(this.#tableInfo.getHashKeyFields(table) ?? []);
    await transaction
      .run(`DELETE FROM ${quote(table)} WHERE ${key} IN (SELECT value FROM json_each(?))`, [
        JSON.stringify(keys),
      ])
      .catch(failWith('DATA_ADAPTER-INTEGRATION', 'Error while processing hash: '));
  }

  async #writeBack(
    table: string,
    reference: string,
    { params, referenceColumn }: ReportedRow,
  ): Promise<void> {
    const key = referenceColumn ?? 'REFERENCE';
    const isKnown = (column: string) =>
      this.#tableInfo.tableExists(table) && this.#tableInfo.hasColumn(table, column);
    const known = params.filter(({ column }) => isKnown(column));
    if (!isKnown(key) || known.length < params.length) {
      console.warn(`The server reports columns of ${table} that this device does not have`);
    }
    if (!isKnown(key) || !known.length) return;
    const values = Object.fromEntries(known.map(({ column, value }) => [column, value]));
    await this.#db.updateData(table, values, { [key]: reference }, WITHOUT_JOURNAL);
  }
}

async function markedKeys(marks: Rows<RowSignature>): Promise<string[]> {
  const keys: string[] = [];
  for await (const { KEYVAL, HASHVAL } of marks)
    if (HASHVAL === TO_DELETE && KEYVAL) keys.push(String(KEYVAL));
  return keys;
}

async function* withoutDeleted(
  rows: Rows<DataRecord>,
  unsent: ReadonlyMap<string, boolean>,
): AsyncGenerator<DataRecord> {
  for await (const row of rows) if (unsent.get(String(row['ID'])) !== false) yield row;
}

function ends(lines: readonly JournalLine[]): SqlValue[] {
  return [lines.at(0)?.JOURNALSYNCID ?? null, lines.at(-1)?.JOURNALSYNCID ?? null];
}

/** Scripts come from outside: one that does anything but create its table is refused. */
function creationOf(table: string, script: string): string {
  const head = /^\s*CREATE\s+TABLE\s+(?:IF\s+NOT\s+EXISTS\s+)?["'`]?(\w+)["'`]?\s*(?=\()/i.exec(script);
  const isSingle = !/;\s*\S/.test(script);
  if (head?.[1]?.toUpperCase() !== table || !isSingle)
    throw new Error(`Not the creation of ${table}: ${script.slice(0, 100)}`);
  return `CREATE TABLE IF NOT EXISTS ${quote(table)} ${script.slice(head[0].length)}`;
}

/** The server may send the rows of a table under the name of its view. */
function withoutView(name: string): string {
  return name.replace(/^QN([A-Z]?)V_/, 'QN$1_');
}

function failWith(code: string, prefix = ''): (cause: unknown) => never {
  return (cause) => {
    throw new CodedError(code, prefix + messageOf(cause), { cause });
  };
}

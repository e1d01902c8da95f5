/*
 * Stands in for the device's tables with empty answers and timed pauses, and writes nothing to a
 * database. `SyncManager` can thus go through its steps and publish progress as in a real import.
 */
import TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import type { Delta, Journal, TableSignatures } from 'synchro/manager/exchange';
import type { Progress } from './DataAdapter';
import type DataAdapter from './DataAdapter';

/** Rows that every table seems to receive. */
const ROWS = 100;

/** The device's side of a synchronisation that only takes its time: for trying out what shows its progress. */
export default class DummyDataAdapter implements DataAdapter {
  readonly #tableInfo = new TableInfoAdapter({});

  getJournal(): Promise<Journal> {
    const data = { tablename: 'JOURNALSYNC', items: [] };
    return Promise.resolve({ data, tableName: data.tablename, read: () => Promise.resolve([]) });
  }

  getTableInfoAdapter(): TableInfoAdapter {
    return this.#tableInfo;
  }

  async importInit(): Promise<void> {}

  getSignatures(table: string): Promise<TableSignatures> {
    return Promise.resolve({ data: { tablename: table, items: [] }, tableName: table });
  }

  importIntegration(_delta: Delta, progressed?: (progress: Progress) => void): Promise<void> {
    return this.import(progressed);
  }

  /**
   * Each table takes at least a second: 100 rows with 10 ms before each. Progress runs from 1 to
   * 100, so the last report has `current` equal to `total`.
   */
  async import(progressed?: (progress: Progress) => void): Promise<void> {
    for (let current = 1; current <= ROWS; current++) {
      await pause(10);
      progressed?.({ current, total: ROWS });
    }
  }

  /**
   * Takes at least 2.5 seconds, 50 turns of 50 ms, while the logged dots go from one to three and
   * start again.
   */
  async processJournalResult(): Promise<{ insertedLines: readonly number[] }> {
    for (let turn = 0; turn < 50; turn++) {
      console.log(`exporting${'.'.repeat((turn % 3) + 1)}`);
      await pause(50);
    }
    return { insertedLines: [] };
  }

  async attachChunckToProcess(): Promise<void> {}

  async cleanExport(): Promise<void> {}

  /**
   * Has no effect on the loop: a table under way still counts to 100.
   */
  cancelImport(): void {}
}

function pause(duration: number): Promise<void> {
  return new Promise((resolve) => setTimeout(resolve, duration));
}

import type { Delta, Journal, JournalLine, TableSignatures, UploadResult } from 'synchro/manager/exchange';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';

/** So many rows of a table have been written, out of so many that came. */
export interface Progress {
  readonly current: number;
  readonly total: number;
}

/** The device's side of a synchronisation. Nothing that it writes enters the change journal. */
export default interface DataAdapter {
  getJournal(): Promise<Journal>;
  getTableInfoAdapter(): TableInfoAdapter;
  /** Makes the table ready for its import. */
  importInit(table: string): Promise<void>;
  getSignatures(table: string): Promise<TableSignatures>;
  importIntegration(delta: Delta, progressed?: (progress: Progress) => void): Promise<void>;
  /** Writes back what the back office says of rows that it received. */
  processJournalResult(result: UploadResult): Promise<{ insertedLines: readonly number[] }>;
  /** Marks lines as sent by an upload. */
  attachChunckToProcess(lines: readonly JournalLine[], pid: number): Promise<void>;
  /** Forgets the lines that were sent, and the upload that carried them. */
  cleanExport(): Promise<void>;
  cancelImport(): void;
}

import type { ConfigRecord } from 'orvane/Config';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import type { Turn } from 'orvane/request/turn';
import {
  refusalOf,
  type Delta,
  type Journal,
  type JournalLine,
  type TableSignatures,
  type UploadResult,
} from 'synchro/manager/exchange';

/** Remembers that an upload has carried these lines: neighbours in the journal. */
export type LineMarker = (lines: readonly JournalLine[], pid: number) => Promise<void>;

/** The way to the other side of a synchronisation. */
export default abstract class SyncProvider {
  /** Called for the lines that the other side has accepted; the run sets it. */
  attachChunckToProcess: LineMarker = () => Promise.resolve();
  /** Called before the other side is asked to execute lines, after which rows may have other numbers; the run sets it. */
  beforeExecution: () => void = () => {};
  /** By this the run gives up the request that sends its lines; it sets this too. */
  signal: AbortSignal | undefined;

  /** Sends what the inspector has changed. */
  sendJournal(_journal: Journal, _version: number): Promise<UploadResult> {
    return Promise.resolve({ result: true });
  }

  /** Fetches the table catalogue into the adapter, and gives the names of the tables to import. */
  abstract list(tableInfo: TableInfoAdapter): Promise<readonly string[]>;

  /** What a table lacks, by the signatures of the rows that it has. The other side is asked when it is its turn. */
  abstract getData(signatures: TableSignatures, table: string, turn?: Turn): Promise<Delta>;

  /** For `list`: an answer without a catalogue is a refusal. */
  protected takeCatalogue(answer: ConfigRecord, tableInfo: TableInfoAdapter): readonly string[] {
    if (!Array.isArray(answer['items'])) throw refusalOf(answer);
    tableInfo.set(answer);
    return tableInfo.getTableNames();
  }
}

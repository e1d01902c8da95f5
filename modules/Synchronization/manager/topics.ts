import type { Delta, Journal, TableSignatures, UploadResult } from './exchange';
import type RunError from './RunError';

/** What a step says of itself: a step that has ended has a result. */
export interface StepInfo {
  readonly result?: boolean;
}

export interface JournalInfo extends StepInfo {
  readonly journal?: Journal;
}

export interface ExportInfo extends StepInfo {
  readonly data?: UploadResult;
}

export interface ListInfo extends StepInfo {
  readonly length?: number;
  readonly tables?: readonly string[];
}

export interface TableInfo extends StepInfo {
  readonly table?: string;
}

export interface SignaturesInfo extends TableInfo {
  readonly signatures?: TableSignatures;
}

export interface DeltaInfo extends TableInfo {
  readonly data?: Delta;
}

/** Not one notice a row: `current` rows of `total` are in the table by now. */
export interface LineInfo {
  readonly table: string;
  readonly current: number;
  readonly total: number;
}

/** The steps of a synchronisation, in the order in which they come. */
export interface SynchronisationTopics {
  'sync-service/init': [];
  'sync-service/login': [info?: StepInfo];
  'sync-service/export': [info?: StepInfo];
  'sync-service/export-journal': [info?: JournalInfo];
  'sync-service/export-connection': [info?: StepInfo];
  'sync-service/export-data': [info?: ExportInfo];
  'sync-service/import': [info?: StepInfo];
  'sync-service/import-list': [info?: ListInfo];
  'sync-service/import-init': [info?: TableInfo];
  'sync-service/import-signatures': [info?: SignaturesInfo];
  'sync-service/import-table': [info?: TableInfo];
  'sync-service/import-data': [info?: DeltaInfo];
  'sync-service/import-data-line': [info: LineInfo];
  'sync-service/logout': [info?: StepInfo];
  /** With the duration in seconds. */
  'sync-service/finished': [duration: number];
  'sync-service/cancel': [];
  /** A failure of the schema updates comes as it is, all others as a `RunError`. */
  'sync-service/error': [error: RunError | Error];
}

declare module 'platform/toolkit/hub' {
  interface Topics extends SynchronisationTopics {}
}

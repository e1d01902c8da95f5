import type RunError from 'synchro/manager/RunError';
import type {
  DeltaInfo,
  ExportInfo,
  JournalInfo,
  LineInfo,
  ListInfo,
  SignaturesInfo,
  StepInfo,
  TableInfo,
} from 'synchro/manager/topics';

/** From 0 to 100 for the whole run, or null when a step leaves it where it was. */
export type Percent = number | null;

/**
 * What shows the progress of a synchronisation: it has the operations that it needs, and the notifier calls them as
 * the steps begin and end. A step that has ended has a `result`.
 */
export default interface SynchroProgressionAware {
  initialization?(percent: Percent, info: null): void;
  login?(percent: Percent, info?: StepInfo): void;
  startExport?(percent: Percent, info?: StepInfo): void;
  exportJournal?(percent: Percent, info?: JournalInfo): void;
  exportConnection?(percent: Percent, info?: StepInfo): void;
  exportData?(percent: Percent, info?: ExportInfo): void;
  startImport?(percent: Percent, info?: StepInfo): void;
  importList?(percent: Percent, info?: ListInfo): void;
  importInit?(percent: Percent, info?: TableInfo): void;
  importSignatures?(percent: Percent, info?: SignaturesInfo): void;
  importTable?(percent: Percent, info?: TableInfo): void;
  importData?(percent: Percent, info?: DeltaInfo): void;
  importDataLine?(percent: Percent, info: LineInfo): void;
  logout?(percent: Percent, info?: StepInfo): void;
  /** With the run's duration in seconds. */
  finished?(duration: number): void;
  cancel?(): void;
  error?(percent: Percent, error: RunError | Error): void;
}

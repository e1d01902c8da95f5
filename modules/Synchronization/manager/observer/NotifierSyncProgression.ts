import { subscribe } from 'platform/toolkit/hub';
import type SynchroProgressionAware from 'synchro/interface/SynchroProgressionAware';
import type { StepInfo } from 'synchro/manager/topics';

/** Where the first table begins and the last one ends, in percent of the run. */
const FIRST_TABLE = 18.8;
const LAST_TABLE = 98;

type Notice = (display: SynchroProgressionAware) => void;

/**
 * Tells every display how far a synchronisation is. The percentages go by the usual length of the steps: most of a
 * run is the import, in which every table counts the same.
 */
export default class NotifierSyncProgression {
  #displays: SynchroProgressionAware[] = [];
  /** Of the present run: which part is under way, and what was told last. */
  #part: Notice | undefined;
  #last: Notice | undefined;
  /** The tables whose rows have been asked for, out of those that the run imports. */
  #tables = 0;
  #tableLength = 0;

  /** Listens as long as the application lives. */
  constructor() {
    subscribe('sync-service/init', () => this.#tell((one) => one.initialization?.(0, null), true));
    subscribe('sync-service/login', (info) => this.#tell((one) => one.login?.(ended(info) ? 2 : 1, info)));
    subscribe('sync-service/export', (info) =>
      this.#tell((one) => one.startExport?.(ended(info) ? 10 : 2.8, info), !info),
    );
    subscribe('sync-service/export-journal', (info) =>
      this.#tell((one) => one.exportJournal?.(ended(info) ? 4.4 : 3.6, info)),
    );
    subscribe('sync-service/export-connection', (info) =>
      this.#tell((one) => one.exportConnection?.(ended(info) ? 6 : 5.2, info)),
    );
    subscribe('sync-service/export-data', (info) =>
      this.#tell((one) => one.exportData?.(ended(info) ? 9.2 : 6.8, info)),
    );
    subscribe('sync-service/import', (info) => {
      const end = info?.result ? LAST_TABLE : null;
      this.#tell((one) => one.startImport?.(ended(info) ? end : 14.4, info), !info);
    });
    subscribe('sync-service/import-list', (info) => {
      this.#tables = 0;
      this.#tableLength = info?.length ?? 0;
      this.#tell((one) => one.importList?.(ended(info) ? FIRST_TABLE : 14.4, info));
    });
    subscribe('sync-service/import-init', (info) => this.#tell((one) => one.importInit?.(null, info)));
    subscribe('sync-service/import-signatures', (info) =>
      this.#tell((one) => one.importSignatures?.(null, info)),
    );
    subscribe('sync-service/import-table', (info) => {
      const percent = this.#within(this.#tables, ended(info) ? 10 : 5);
      if (ended(info)) this.#tables++;
      this.#tell((one) => one.importTable?.(percent, info));
    });
    subscribe('sync-service/import-data', (info) => {
      const percent = this.#within(this.#tables - 1, ended(info) ? 100 : 15);
      this.#tell((one) => one.importData?.(percent, info));
    });
    subscribe('sync-service/import-data-line', (info) => {
      const percent = this.#within(this.#tables - 1, 20 + (80 * info.current) / info.total);
      this.#tell((one) => one.importDataLine?.(percent, info));
    });
    subscribe('sync-service/logout', (info) =>
      this.#tell((one) => one.logout?.(ended(info) ? 100 : 99, info)),
    );
    subscribe('sync-service/finished', (duration) => this.#tell((one) => one.finished?.(duration)));
    subscribe('sync-service/cancel', () => this.#tell((one) => one.cancel?.()));
    subscribe('sync-service/error', (error) => {
      console.warn('Synchronization not finished', error);
      this.#tell((one) => one.error?.(null, error));
    });
  }

  /** Displays are told in the order in which they were added. */
  add(display: SynchroProgressionAware): void {
    this.#displays.push(display);
  }

  clear(): void {
    this.#displays = [];
  }

  /** For displays that have come in the middle of a run: it may be long until something new is told. */
  catchUp(): void {
    for (const notice of [this.#part, this.#last]) if (notice) this.#tell(notice);
  }

  #tell(notice: Notice, beginsPart = false): void {
    if (beginsPart) this.#part = notice;
    this.#last = notice;
    for (const display of this.#displays) notice(display);
  }

  /** A percentage of one table's part, in percent of the run. */
  #within(table: number, percent: number): number {
    return FIRST_TABLE + ((LAST_TABLE - FIRST_TABLE) * (table + percent / 100)) / this.#tableLength;
  }
}

function ended(info: StepInfo | undefined): boolean {
  return info?.result !== undefined;
}

import { setState, stateOnDisk, stateOnDiskIfRoom } from 'platform/database/deviceState';
import type { Arguments } from 'platform/toolkit/Evented';
import { publish, type Topics } from 'platform/toolkit/hub';
import type { ConfigRecord } from 'orvane/Config';
import { OvertakenError } from 'orvane/base/OvertakenError';
import PlainError from 'orvane/base/PlainError';
import Queue from 'orvane/base/Queue';
import { isReplacingData, replaceData } from 'orvane/db/generation';
import type { Turn } from 'orvane/request/turn';
import type Authentication from 'orvane/security/Authentication';
import type { Progress } from './adapter/DataAdapter';
import type DataAdapter from './adapter/DataAdapter';
import type DatabaseUpdater from './DatabaseUpdater';
import type { Delta, TableSignatures, UploadResult } from './exchange';
import type SyncProvider from './provider/SyncProvider';
import RunError, { ERROR, type StepCode } from './RunError';
import type { StepInfo, SynchronisationTopics } from './topics';

const LAST_DATE = 'lastSynchronizationDate';
/** Empty as long as no run has ended well; earlier versions did not keep it. */
const LAST_SUCCESS = 'lastSuccessfulSynchronizationDate';
/** "1" from the first table of an import, or the first number that an upload reports, until all tables are in. */
export const UNFINISHED = 'errorOnImportData';
/** Tables that wait for the database: it is never idle, and whoever writes meanwhile need not wait long. */
const SIGNED_AT_ONCE = 6;

const BEING_REPLACED =
  'Les données de l’appareil sont en train d’être remplacées. Attendez la fin, puis touchez le cercle.';

type StepTopic = {
  [K in keyof SynchronisationTopics]: SynchronisationTopics[K] extends [info?: StepInfo] ? K : never;
}[keyof SynchronisationTopics];

type InfoOf<K extends StepTopic> = SynchronisationTopics[K][0];

/** What is done for a table before its turn has come. */
interface PreparedTable {
  readonly table: string;
  readonly created: Promise<void>;
  readonly signatures: Promise<TableSignatures>;
  readonly delta: Promise<Delta>;
}

/** What a step tells besides its result. */
interface Telling<K extends StepTopic, T> {
  readonly start?: InfoOf<K>;
  readonly success?: (outcome: T) => InfoOf<K>;
  readonly failure?: InfoOf<K>;
}

/**
 * Runs a synchronisation: sends the inspector's work to the back office, then brings the device's tables up to the
 * office's. A run may be cut off at any moment; the next one takes up what it left.
 */
export default class SyncManager {
  /** For whoever would empty the device or replace its data: the run would go on writing into it. */
  static readonly UNDER_WAY =
    'Une synchronisation est en cours. Attendez qu’elle se termine, puis recommencez.';
  static readonly ERROR = ERROR;
  static readonly CANCEL = new RunError(ERROR.CANCELLED, {
    code: 'SYNC_MANAGER-CANCEL',
    message: 'Synchronization cancelled',
  });
  readonly ERROR = ERROR;
  readonly #provider: SyncProvider;
  readonly #adapter: DataAdapter;
  readonly #authentication: Authentication;
  readonly #updater: DatabaseUpdater | undefined;
  #run: Promise<ConfigRecord> | undefined;
  #cancelled = false;
  /** Where the run stands with the device's rows, which it can't share with the inspector. */
  #rows: 'free' | 'wanted' | 'given up' | 'changing' = 'free';
  /** Ends the request under way when the rows are given up: it may wait for a network that is not there. */
  #requests = new AbortController();
  /** Whose rows an import brings: those of two inspectors don't fit together. */
  #inspector: string | null = null;
  /** On the clock that no one can set. */
  #startedAt: number | undefined;

  constructor(
    provider: SyncProvider,
    adapter: DataAdapter,
    authentication: Authentication,
    updater?: DatabaseUpdater,
  ) {
    this.#provider = provider;
    this.#adapter = adapter;
    this.#authentication = authentication;
    this.#updater = updater;
    provider.attachChunckToProcess = (lines, pid) => adapter.attachChunckToProcess(lines, pid);
    provider.beforeExecution = () => this.#takeRows();
  }

  /** Resolves with the answer to the sign-off, or fails with a `RunError`. Who asks during a run shares it. */
  start(): Promise<ConfigRecord> {
    this.#run ??= isReplacingData() ? undefined : this.#synchronise();
    return this.#run ?? this.#refuse();
  }

  isStarted(): boolean {
    return this.#run !== undefined;
  }

  /** Whether the office has been asked to execute what was sent: until the import is through, nobody works beside it. */
  isChangingRows(): boolean {
    return this.#rows === 'changing';
  }

  /** For whoever opens a visit before that: the run ends at once, as cancelled. Tells whether it does so by this. */
  giveWay(): boolean {
    if (this.#rows !== 'wanted') return false;
    this.#rows = 'given up';
    this.#requests.abort();
    return true;
  }

  /** The run ends before its next step; a table under way is finished first. */
  cancel(): void {
    this.#cancelled = true;
  }

  /** When the last run ended, well or not. */
  getLastSynchronizationDate(): Date | null {
    return readDate(LAST_DATE);
  }

  /** When the last run ended that went well: so old are the device's data. */
  getLastSuccessDate(): Date | null {
    return localStorage.getItem(LAST_SUCCESS) === null
      ? this.getLastSynchronizationDate()
      : readDate(LAST_SUCCESS);
  }

  /** Whether the device's tables may contradict each other, since an import has not reached its end. */
  isErrorOnImportData(): boolean {
    return localStorage.getItem(UNFINISHED) === '1';
  }

  async checkUpdates(): Promise<void> {
    await this.#updater?.check();
  }

  async login(): Promise<ConfigRecord> {
    publish('sync-service/init');
    this.#stopIfCancelled();
    return this.#step('sync-service/login', ERROR.LOGIN, () =>
      this.#authentication.relogin(this.#requests.signal),
    );
  }

  async exportData(signIn: ConfigRecord): Promise<void> {
    this.#stopIfCancelled();
    await this.#step('sync-service/export', ERROR.EXPORT_DATA, async () => {
      const journal = await this.#step(
        'sync-service/export-journal',
        ERROR.EXPORT_JOURNAL,
        () => this.#adapter.getJournal(),
        { success: (found) => ({ journal: found }) },
      );
      const result = await this.#step('sync-service/export-connection', ERROR.EXPORT_JOURNAL, () =>
        this.#provider.sendJournal(journal, protocolOf(signIn)),
      );
      const integrate = async () => {
        await this.#takeResult(result);
        await this._completeExport(signIn);
      };
      await this.#step('sync-service/export-data', ERROR.EXPORT_DATA, integrate, { start: { data: result } });
    });
    // What stays of an upload that has ended is removed by the next run as well.
    await this.cleanExport().catch((error: unknown) => console.warn('Sent lines are still there', error));
  }

  cleanExport(): Promise<void> {
    return this.#adapter.cleanExport();
  }

  /** The first pass may have ended an upload of an earlier run: this one sends what was written since. */
  async _completeExport(signIn: ConfigRecord): Promise<void> {
    await this.cleanExport();
    const journal = await this.#adapter.getJournal();
    await this.#takeResult(await this.#provider.sendJournal(journal, protocolOf(signIn)));
  }

  async importData(): Promise<void> {
    this.#stopIfCancelled();
    this.#inspector = this.#authentication.getAuthSession().getUsername();
    await this.#step('sync-service/import', ERROR.IMPORT_DATA, () => replaceData(() => this.#importTables()));
    // A copy of a device that is restored says itself whose rows it holds.
    if (this.isStarted()) this.#authentication.getAuthSession().forgetOwner();
    await markImport('0');
  }

  async logout(): Promise<ConfigRecord> {
    this.#stopIfCancelled();
    return this.#step('sync-service/logout', ERROR.LOGOUT, () => {
      console.log(`Synchronization: ${this._getSynchroDuration()}s`);
      return this.#authentication.onlineLogout(this._getSynchroDuration());
    });
  }

  /** Whole seconds since the run began; -1 before the first one. */
  _getSynchroDuration(): number {
    return this.#startedAt === undefined ? -1 : Math.round((performance.now() - this.#startedAt) / 1000);
  }

  /** The device is being emptied, or restored from a copy: a run would send the one half and receive into the other. */
  #refuse(): Promise<never> {
    const reason = new PlainError('DATA_REPLACED', BEING_REPLACED);
    publish('sync-service/error', reason);
    return Promise.reject(reason);
  }

  async #synchronise(): Promise<ConfigRecord> {
    this.#cancelled = false;
    this.#rows = 'wanted';
    this.#requests = new AbortController();
    this.#provider.signal = this.#requests.signal;
    this.#startedAt = performance.now();
    // Should this run fail, its end is no longer that of a success.
    setState(LAST_SUCCESS, localStorage.getItem(LAST_SUCCESS) ?? localStorage.getItem(LAST_DATE) ?? '');
    try {
      await this.checkUpdates();
      const signIn = await this.login();
      await this.exportData(signIn);
      this.#takeRows();
      await this.importData();
      this.#rows = 'free';
      const answer = await this.logout();
      setState(LAST_SUCCESS, String(new Date()));
      publish('sync-service/finished', this._getSynchroDuration());
      return answer;
    } catch (error) {
      publish('sync-service/error', error as Error);
      throw error;
    } finally {
      this.#run = undefined;
      this.#rows = 'free';
      setState(LAST_DATE, String(new Date()));
    }
  }

  /** Some rows may have new numbers from here on, while others still name them by the old: an import mends that. */
  async #takeResult(result: UploadResult): Promise<void> {
    if (Object.keys(result?.TableProviderReport ?? {}).length) await markImport('1');
    await this.#adapter.processJournalResult(result);
  }

  /** New rows get other numbers in the office. What was written meanwhile by the old ones would land on other rows. */
  #takeRows(): void {
    this.#stopIfCancelled(this.#rows === 'given up');
    this.#rows = 'changing';
  }

  async #importTables(): Promise<void> {
    const tables = await this.#step(
      'sync-service/import-list',
      ERROR.IMPORT_LIST,
      () => this.#provider.list(this.#adapter.getTableInfoAdapter()),
      { success: (names) => ({ length: names.length, tables: names }) },
    );
    this.#stopIfCancelled();
    if (tables.length) await markImport('1');
    const end = new AbortController();
    const prepared = this.#prepare(tables, end);
    const answered = Promise.allSettled(prepared.map(({ delta }) => delta));
    try {
      for (const table of prepared) await this.#importTable(table);
    } finally {
      end.abort();
      // The office takes one request at a time: the next run must not ask beside the last one of this.
      await answered;
    }
  }

  /**
   * Goes ahead of the import, which would mostly wait for the back office: that is asked for one table after another, up
   * to the first that fails. A failure is told when the table's turn has come.
   */
  #prepare(tables: readonly string[], end: AbortController): PreparedTable[] {
    /** Each stands for its table and all before it. */
    const signed: Promise<unknown>[] = [];
    const exchanges = new Queue();
    const turn: Turn = (exchange) =>
      exchanges.run(() => {
        end.signal.throwIfAborted();
        return exchange();
      });
    let last: Promise<unknown> = Promise.resolve();
    return tables.map((table, index) => {
      // One after another: tables are made in the catalogue's order, which a copy of the device keeps.
      const created = Promise.resolve(signed[index - SIGNED_AT_ONCE]).then(() => {
        end.signal.throwIfAborted();
        return this.#adapter.importInit(table);
      });
      const signatures = created.then(() => this.#adapter.getSignatures(table));
      const ready = Promise.all([signatures, last]);
      const delta = ready.then(([held]) => this.#provider.getData(held, table, turn));
      delta.catch(() => end.abort());
      signed.push(Promise.allSettled([signed.at(-1), signatures]));
      last = ready;
      return { table, created, signatures, delta };
    });
  }

  async #importTable({ table, created, signatures, delta: answer }: PreparedTable): Promise<void> {
    const named = { start: { table }, success: () => ({ table }) };
    this.#stopIfCancelled();
    await this.#step('sync-service/import-init', ERROR.IMPORT_INIT, () => created, named);
    await this.#step('sync-service/import-signatures', ERROR.IMPORT_SIGNATURES, () => signatures, {
      start: { table },
      success: (found) => ({ table, signatures: found }),
    });
    this.#stopIfCancelled();
    const delta = await this.#step('sync-service/import-table', ERROR.IMPORT_SIGNATURES, () => answer, {
      ...named,
      failure: { table },
    });
    this.#stopIfCancelled();
    await this.#step(
      'sync-service/import-data',
      ERROR.IMPORT_DATA,
      () => this.#adapter.importIntegration(delta, (progress) => this.#tellProgress(table, progress)),
      { ...named, start: { table, data: delta }, failure: { table } },
    );
    const isOvertaken = this.#inspector !== this.#authentication.getAuthSession().getUsername();
    if (isOvertaken) this.#stopIfCancelled(true);
  }

  #tellProgress(table: string, progress: Progress): void {
    publish('sync-service/import-data-line', { ...progress, table });
    if (this.#cancelled) this.#adapter.cancelImport();
  }

  /** Tells the start and the end of a step; a failure gets the code of the innermost step that it passes. */
  async #step<K extends StepTopic, T>(
    topic: K,
    code: StepCode,
    work: () => Promise<T>,
    { start, success, failure }: Telling<K, T> = {},
  ): Promise<T> {
    // What the topic carries has been checked where the step is described.
    const tell = (info: object | undefined) => publish(topic, ...([info] as unknown as Arguments<Topics, K>));
    tell(start);
    try {
      const outcome = await work();
      tell({ ...success?.(outcome), result: true });
      return outcome;
    } catch (error) {
      if (error === SyncManager.CANCEL) throw error;
      if (this.#rows === 'given up' || error instanceof OvertakenError) this.#stopIfCancelled(true);
      tell({ ...failure, result: false });
      throw error instanceof RunError ? error : new RunError(code, error);
    }
  }

  #stopIfCancelled(isUnwanted = false): void {
    if (!this.#cancelled && !isUnwanted) return;
    publish('sync-service/cancel');
    throw SyncManager.CANCEL;
  }
}

/**
 * On disk, with the catalogue: before the first table is touched, and before the run is called a success. A device
 * without room may forget that an import has ended, but never that one has begun.
 */
async function markImport(unfinished: '0' | '1'): Promise<void> {
  setState(UNFINISHED, unfinished);
  const stored = unfinished === '1' ? stateOnDisk() : stateOnDiskIfRoom();
  await stored.catch((error: unknown) => {
    throw new RunError(ERROR.IMPORT_DATA, error);
  });
}

function readDate(name: string): Date | null {
  const date = new Date(localStorage.getItem(name) ?? Number.NaN);
  return Number.isNaN(date.getTime()) ? null : date;
}

function protocolOf(signIn: ConfigRecord): number {
  return Number.parseInt(String(signIn['version']), 10) || 1;
}

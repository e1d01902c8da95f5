/*
 * Sends the journal to the back office, and fetches the table catalogue and what each table lacks.
 * `sendJournal` carries an `Upload` through its actions: `#begin` creates it, `#store` sends the
 * windows and `#execute` has them executed. Progress is kept with `storeUpload`, where `n` is the
 * last window acknowledged within the present action and null means none yet. A later call reads
 * it back through `#resume` and skips what is done.
 */
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import actionAddress from 'orvane/request/actionAddress';
import type { Answer, RequestFields } from 'orvane/request/FlexXHRProvider';
import type FlexXHRProvider from 'orvane/request/FlexXHRProvider';
import type { Turn } from 'orvane/request/turn';
import type AuthSession from 'orvane/security/AuthSession';
import type ApplicationVersion from 'synchro/ApplicationVersion';
import {
  isAccepted,
  isForgotten,
  refusalOf,
  type Delta,
  type Journal,
  type TableSignatures,
  type UploadResult,
} from 'synchro/manager/exchange';
import cutWindows from './cutWindows';
import readDelta from './readDelta';
import SyncProvider from './SyncProvider';
import { ACTION, beginUpload, extendUpload, readUpload, storeUpload, type Upload } from './upload';
import type XhrSyncProvider from './XhrSyncProvider';

/**
 * The way to the back office. The journal travels as an upload in numbered windows, which are first stored there and
 * then executed. Each acknowledged step is remembered, so that an upload which was cut off goes on where it stood.
 */
export default class NewXhrSyncProvider extends SyncProvider {
  readonly #session: AuthSession;
  readonly #applicationVersion: ApplicationVersion;
  readonly #firstVersion: XhrSyncProvider;
  readonly #requests: FlexXHRProvider;

  constructor(
    session: AuthSession,
    applicationVersion: ApplicationVersion,
    firstVersion: XhrSyncProvider,
    requests: FlexXHRProvider,
  ) {
    super();
    this.#session = session;
    this.#applicationVersion = applicationVersion;
    this.#firstVersion = firstVersion;
    this.#requests = requests;
  }

  override async sendJournal(journal: Journal, version: number): Promise<UploadResult> {
    if (version < 2) {
      const { attachChunckToProcess, beforeExecution, signal } = this;
      // The other provider has its own members for what the run sets; without this its lines would
      // not be marked, and the run could not give up its request.
      Object.assign(this.#firstVersion, { attachChunckToProcess, beforeExecution, signal });
      return this.#firstVersion.sendJournal(journal);
    }
    const { items } = journal.data;
    if (!items.length) return { result: true, message: 'No resource, skipping export' };
    const stored = (await this.#resume(journal)) ?? (await this.#store(await this.#begin(), journal));
    // Runs also for a resumed upload whose execution had already begun, since `#store` then
    // returns it untouched.
    this.beforeExecution();
    const executed = await this.#execute(stored, journal);
    const finished = await storeUpload({ ...executed, action: ACTION.SYNCHRO_FINISHED, n: null });
    return { ...finished, result: true };
  }

  override async list(tableInfo: TableInfoAdapter): Promise<readonly string[]> {
    return this.takeCatalogue(await this.#post('get-liste-tables'), tableInfo);
  }

  override getData({ data, tableName }: TableSignatures, _table?: string, turn?: Turn): Promise<Delta> {
    // An unknown version counts as 1, and then the name in the signatures' data is sent.
    const knowsTables = (this.#requests.getVersion() ?? 1) >= 3;
    const fields = { data: JSON.stringify(data), tableName: knowsTables ? tableName : data.tablename };
    return this.#requests.post(this.#address('set-table-hash'), fields, { read: readDelta, turn });
  }

  /**
   * Goes on with the upload of an earlier run. Gives nothing when there is none, or when the back office no longer takes
   * its lines: then none of them has been executed, and all can be sent anew.
   */
  async #resume(journal: Journal): Promise<Upload | undefined> {
    const upload = readUpload();
    try {
      // Awaited here, since a promise returned as it is would reject outside this `try`.
      return upload && (await this.#store(upload, journal));
    } catch (error) {
      if (!isForgotten(error)) throw error;
      console.warn('The back office has given up an upload: it begins anew', error);
      return undefined;
    }
  }

  async #begin(): Promise<Upload> {
    this.#applicationVersion.set('synchronization/action', ACTION.CREATE_IMPORT_PROCESS);
    const answer = await this.#post('set-journal-sync');
    const upload = isAccepted(answer) ? beginUpload(answer) : undefined;
    // An accepted answer from which no upload can be made counts as a refusal too.
    if (!upload) throw refusalOf(answer);
    return storeUpload(upload);
  }

  async #store(begun: Upload, journal: Journal): Promise<Upload> {
    const { items } = journal.data;
    let upload = begun;
    if (upload.action === ACTION.CREATE_IMPORT_PROCESS) {
      upload = { ...upload, action: ACTION.IMPORT_JOURNAL_SYNC, n: null };
    }
    // An upload that is further on has its windows stored, so none is sent again.
    if (upload.action !== ACTION.IMPORT_JOURNAL_SYNC) return upload;
    upload = await storeUpload(extendUpload(upload, items));
    // The windows are cut anew from the first line, with the size and the ends kept in the upload,
    // so that each gets the number it had before an interruption.
    for (const [n, window] of cutWindows(items, upload.windowSize, upload.ends).entries()) {
      // With `n` at 1, windows 0 and 1 are skipped. The test for null is needed because null
      // compares like 0, which would skip window 0.
      if (upload.n !== null && n <= upload.n) continue;
      const data = JSON.stringify({ tablename: journal.tableName, items: await journal.read(window) });
      await this.#takeStep({ ...upload, n }, { data, tableName: journal.tableName });
      await this.attachChunckToProcess(window, upload.pid);
      // Comes last of the three steps: after a cut before it, the next run sends this window again
      // under the same number, rather than leave its lines unsent or unmarked.
      upload = await storeUpload({ ...upload, n });
    }
    return upload;
  }

  async #execute(stored: Upload, journal: Journal): Promise<Upload> {
    let upload = stored;
    if (upload.action === ACTION.IMPORT_JOURNAL_SYNC) {
      upload = await storeUpload({ ...upload, action: ACTION.EXECUTE_JOURNAL_SYNC, n: null });
    }
    if (upload.action !== ACTION.EXECUTE_JOURNAL_SYNC) return upload;
    // The back office counts one window more than the lines fill.
    const last = Math.ceil(countLines(upload, journal) / upload.windowSize);
    // Includes `last`: 250 lines in windows of 100 give 3, so steps 0 to 3 are asked for. An
    // upload with `n` at 1 goes on with 2.
    for (let n = (upload.n ?? -1) + 1; n <= last; n++) {
      await this.#takeStep({ ...upload, n });
      upload = await storeUpload({ ...upload, n });
    }
    return upload;
  }

  async #takeStep({ action, pid, n, windowSize }: Upload, fields?: RequestFields): Promise<void> {
    // Must be set before the request, whose own fields do not carry them.
    for (const [name, value] of Object.entries({ action, pid, n, windowSize })) {
      this.#applicationVersion.set(`synchronization/${name}`, value);
    }
    const answer = await this.#post('set-journal-sync', fields);
    if (!isAccepted(answer)) throw refusalOf(answer);
  }

  #post(action: string, fields?: RequestFields): Promise<Answer> {
    return this.#requests.post(this.#address(action), fields, { signal: this.signal });
  }

  #address(action: string): string {
    return actionAddress(this.#session.getHost() ?? '', action);
  }
}

/** What was written since its execution began belongs to the next upload. */
function countLines({ ends }: Upload, { data }: Journal): number {
  const last = ends.at(-1) ?? Infinity;
  return data.items.filter(({ JOURNALSYNCID: line }) => line <= last).length;
}

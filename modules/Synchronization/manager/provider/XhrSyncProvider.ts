import { setState, stateOnDiskIfRoom } from 'platform/database/deviceState';
import post, { type FormFields } from 'platform/http/post';
import readJson from 'platform/http/readJson';
import CodedError, { messageOf } from 'orvane/base/CodedError';
import type { ConfigRecord } from 'orvane/Config';
import { addressAsStored } from 'orvane/request/actionAddress';
import persist from 'orvane/request/persist';
import requestHeader from 'orvane/request/requestHeader';
import { atOnce, type Turn } from 'orvane/request/turn';
import type AuthSession from 'orvane/security/AuthSession';
import type ApplicationVersion from 'synchro/ApplicationVersion';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import {
  refusalOf,
  type Delta,
  type Journal,
  type JournalLine,
  type TableSignatures,
  type UploadResult,
} from 'synchro/manager/exchange';
import readDelta from './readDelta';
import SyncProvider from './SyncProvider';
import { readUpload } from './upload';

/** The page's storage keeps the last answer's upload under this name, for the next chunk, perhaps of another run. */
const PID = 'pid';
/** And under this one the last line of the chunk that was sent last: it may have arrived. */
const SENT = 'sentLine';

/** Stands for an upload that the server gave no number. */
const UNNUMBERED = 1;

interface ChunkAnswer extends UploadResult {
  readonly pid?: number | string;
}

/**
 * The way to a back office that speaks the first version of the exchange. The application itself only sends the journal
 * by it.
 */
export default class XhrSyncProvider extends SyncProvider {
  /** Lines sent together, photos included. */
  static readonly CHUNK_SIZE: number = 250;
  readonly #session: AuthSession;
  readonly #applicationVersion: ApplicationVersion;

  constructor(session: AuthSession, applicationVersion: ApplicationVersion) {
    super();
    this.#session = session;
    this.#applicationVersion = applicationVersion;
  }

  /**
   * Gives the answer to the last chunk; it names the lines that were accepted, and so does a failure. Those are not sent
   * again.
   */
  override async sendJournal(journal: Journal): Promise<UploadResult> {
    // An upload of a later version that was cut off marks lines as stored: they may not have been executed.
    const isMarkFinal = readUpload() === undefined;
    const lines = journal.data.items.filter((line) => line.PID === null || !isMarkFinal);
    if (!lines.length) return this.#sendNothing(journal);
    this.beforeExecution();
    const insertedLines: number[] = [];
    let answer: ChunkAnswer = {};
    try {
      for (const chunk of cutChunks(lines)) {
        answer = await this.#sendChunk(journal, chunk);
        insertedLines.push(...chunk.map(({ JOURNALSYNCID }) => JOURNALSYNCID));
        await this.attachChunckToProcess(chunk, Number(answer.pid) || UNNUMBERED);
      }
    } catch (error) {
      throw Object.assign(error as Error, { insertedLines });
    }
    forgetUpload();
    return { ...answer, insertedLines };
  }

  override async list(tableInfo: TableInfoAdapter): Promise<readonly string[]> {
    return this.takeCatalogue(await this.#post('get-liste-tables', { header: this.#header() }), tableInfo);
  }

  override getData({ data, tableName }: TableSignatures, _table?: string, turn?: Turn): Promise<Delta> {
    const fields = { data: JSON.stringify(data), tableName, header: this.#header() };
    return this.#post('set-table-hash', fields, readDelta, turn);
  }

  /** The back office wants to hear that there is no news. */
  #sendNothing({ tableName }: Journal): Promise<ChunkAnswer> {
    // All chunks of an upload that was cut off have been accepted.
    forgetUpload();
    return this.#post('set-journal-sync', {
      data: JSON.stringify({ tablename: tableName, items: [] }),
      tableName,
    });
  }

  async #sendChunk(journal: Journal, chunk: readonly JournalLine[]): Promise<ChunkAnswer> {
    setState(SENT, String(chunk.at(-1)?.JOURNALSYNCID));
    await stateOnDiskIfRoom();
    const answer: ChunkAnswer = await this.#post('set-journal-sync', {
      data: JSON.stringify({ tablename: journal.tableName, items: await journal.read(chunk) }),
      tableName: journal.tableName,
      pid: localStorage.getItem(PID),
      header: this.#header(),
    });
    if (answer.result !== 'true') throw refusalOf(answer);
    if (answer.pid) setState(PID, String(answer.pid));
    await stateOnDiskIfRoom();
    return answer;
  }

  #header(): string {
    this.#applicationVersion.set('synchronization/version', 1);
    return requestHeader(this.#applicationVersion, this.#session);
  }

  #post<A extends object = ConfigRecord>(
    action: string,
    fields: FormFields,
    read = readJson as (answer: Blob) => Promise<A>,
    turn = atOnce,
  ): Promise<A> {
    const address = addressAsStored(this.#session.getHost() ?? '', action);
    const options = { withCredentials: true, headers: { 'X-Requested-With': '' }, signal: this.signal };
    return persist(async () => {
      const form = { ...fields, mobileid: this.#session.getMobileId() };
      return read(await turn(() => post(address, form, options)));
    }).catch((error: unknown) => {
      throw new CodedError('SYNC_PROVIDER-XHR_ERROR', messageOf(error), { cause: error });
    });
  }
}

function forgetUpload(): void {
  for (const name of [PID, SENT]) setState(name, null);
}

/** A chunk that may have arrived is sent again as it was, whatever has been written since. */
function cutChunks(lines: readonly JournalLine[]): JournalLine[][] {
  const { CHUNK_SIZE: size } = XhrSyncProvider;
  const sent = Number(localStorage.getItem(SENT));
  const parts = [
    lines.filter(({ JOURNALSYNCID: line }) => line <= sent),
    lines.filter(({ JOURNALSYNCID: line }) => line > sent),
  ];
  return parts.flatMap((part) =>
    Array.from({ length: Math.ceil(part.length / size) }, (_, n) => part.slice(n * size, (n + 1) * size)),
  );
}

import { setState, stateOnDiskIfRoom } from 'platform/database/deviceState';
import { isRecord, type ConfigRecord } from 'orvane/Config';
import { storedRecord } from 'orvane/base/storedRecord';
import type { JournalLine } from 'synchro/manager/exchange';

/** The steps of an upload, as the back office names them; the last is known on the device alone. */
export const ACTION = {
  CREATE_IMPORT_PROCESS: 'create-import-process',
  IMPORT_JOURNAL_SYNC: 'set-journal-sync',
  EXECUTE_JOURNAL_SYNC: 'execute-journal-sync',
  SYNCHRO_FINISHED: 'synchro-finished',
} as const;

export interface Upload {
  /** The back office's number of the upload. */
  readonly pid: number;
  readonly windowSize: number;
  /** The last window that was acknowledged in the present step. */
  readonly n: number | null;
  readonly action: string;
  /**
   * The last line of the journal whenever a run has begun to send it: a window ends there. One that may have arrived is
   * sent again as it was, whatever has been written since.
   */
  readonly ends: readonly number[];
}

/** The most lines in one window. */
const WINDOW_SIZE = 1000;

/** The page's storage keeps the upload under this name until its lines have left the journal. */
const UPLOAD = 'synchronization';

/** The upload that is under way, perhaps since an earlier run. */
export function readUpload(): Upload | undefined {
  const upload = storedRecord(UPLOAD)?.['process'];
  return isRecord(upload) && upload['windowSize'] && upload['action'] ? parse(upload) : undefined;
}

/** The upload that the back office has opened; nothing when it gave no number. */
export function beginUpload(answer: ConfigRecord): Upload | undefined {
  return parse({ ...answer, ends: [] });
}

/** The whole journal travels in the upload: what was written since it was cut off joins it. */
export function extendUpload(upload: Upload, lines: readonly JournalLine[]): Upload {
  const numberOf = (line: JournalLine | undefined) => line?.JOURNALSYNCID ?? 0;
  const stored = lines.findLast(({ PID: pid }) => pid === upload.pid);
  const ends = upload.ends.length ? upload.ends : [numberOf(stored)];
  return { ...upload, ends: [...new Set([...ends, numberOf(lines.at(-1))])] };
}

/** Resolves once it is on disk, unless that is full: only then may the back office be asked for the next step. */
export async function storeUpload(upload: Upload): Promise<Upload> {
  setState(UPLOAD, JSON.stringify({ process: upload }));
  await stateOnDiskIfRoom();
  return upload;
}

/** Tells whether the disk had room for this. */
export function forgetUpload(): Promise<boolean> {
  // Most runs have none, and need not wait for the disk.
  if (localStorage.getItem(UPLOAD) !== null) setState(UPLOAD, null);
  return stateOnDiskIfRoom();
}

function parse({ pid, windowSize, n, action, ends, last }: ConfigRecord): Upload | undefined {
  const number = wholeNumber(pid);
  const size = wholeNumber(windowSize) ?? 0;
  if (!number) return undefined;
  return {
    pid: number,
    windowSize: size > 0 ? Math.min(size, WINDOW_SIZE) : WINDOW_SIZE,
    n: wholeNumber(n) ?? null,
    action: typeof action === 'string' && action ? action : ACTION.CREATE_IMPORT_PROCESS,
    // Earlier versions sent the lines of one run alone, and kept the last one, or nothing.
    ends: (Array.isArray(ends) ? ends : [last]).map(wholeNumber).filter((end) => end !== undefined),
  };
}

function wholeNumber(value: unknown): number | undefined {
  const number = Number.parseInt(String(value), 10);
  return Number.isNaN(number) ? undefined : number;
}

import initialize, { type Database, type SAHPoolUtil, type Sqlite3Static } from '@sqlite.org/sqlite-wasm';
import DatabaseError from './DatabaseError';

/** How long a page that has just ended may need to let go of the database, in milliseconds. */
const PATIENCE = 2000;

/** What browsers say of files that another page still has open. */
const IN_USE = ['NoModificationAllowedError', 'InvalidStateError'];

/** A commit is on disk when it is told; the cache is in KiB. */
const SETTINGS = `
  PRAGMA locking_mode = exclusive;
  PRAGMA page_size = 32768;
  PRAGMA journal_mode = wal;
  PRAGMA synchronous = full;
  PRAGMA cache_size = -65536;
  PRAGMA temp_store = memory;
`;

type FileOptions = NonNullable<Parameters<Sqlite3Static['installOpfsSAHPoolVfs']>[0]> & {
  forceReinitIfPreviouslyFailed: boolean;
};

/** A database on the browser's private file system, held by this worker alone. */
export interface Storage {
  readonly sqlite: Sqlite3Static;
  readonly files: SAHPoolUtil;
  readonly database: Database;
}

/** The last failure of the files; the database itself only hears that there was one. */
let fileError: unknown;

export async function openStorage(name: string): Promise<Storage> {
  if (!isSecureContext) throw new DatabaseError('INSECURE');
  if (!('getDirectory' in navigator.storage)) throw new DatabaseError('NO_STORAGE');
  const [sqlite] = await Promise.all([loadSqlite(), takeLock(name)]);
  const files = await openFiles(sqlite, name);
  return { sqlite, files, database: openDatabase(files, name) };
}

/** Whether the files have last failed for want of space. */
export function ranOutOfSpace(): boolean {
  if (!(fileError instanceof Error)) return false;
  // The second is a write that the device has only begun.
  return fileError.name === 'QuotaExceededError' || fileError.message.includes('write() failure');
}

function loadSqlite(): Promise<Sqlite3Static> {
  Object.assign(globalThis, {
    sqlite3ApiConfig: {
      // The other ways to store files need headers that our servers don't send.
      disable: { vfs: { kvvfs: true, opfs: true, 'opfs-vfs': true, 'opfs-wl': true } },
      error: (...details: unknown[]) => {
        fileError = details.at(-1);
        console.error(...details);
      },
    },
  });
  return initialize();
}

/** The lock is held until this worker ends, and with it the page: the next page gets it then. */
function takeLock(name: string): Promise<void> {
  return new Promise((resolve, reject) => {
    const untilTheEnd = new Promise<never>(() => {});
    navigator.locks
      .request(`database:${name}`, { signal: AbortSignal.timeout(PATIENCE) }, () => {
        resolve();
        return untilTheEnd;
      })
      .catch(() => reject(new DatabaseError('IN_USE')));
  });
}

async function openFiles(sqlite: Sqlite3Static, name: string): Promise<SAHPoolUtil> {
  const deadline = Date.now() + PATIENCE;
  const options: FileOptions = {
    name: `files-of-${name}`,
    directory: `/databases/${name}`,
    // Otherwise files that can't be opened at once are deleted.
    preserveOnInitFailure: true,
    forceReinitIfPreviouslyFailed: true,
  };
  for (;;) {
    try {
      return await sqlite.installOpfsSAHPoolVfs(options);
    } catch (error) {
      const reason = error instanceof DOMException ? error.name : '';
      if (reason === 'QuotaExceededError') throw new DatabaseError('FULL');
      if (!IN_USE.includes(reason)) throw new DatabaseError('NO_STORAGE', String(error));
      if (Date.now() > deadline) throw new DatabaseError('IN_USE');
    }
    // The page before has ended, but its files are still being closed.
    await new Promise((resolve) => setTimeout(resolve, 50));
  }
}

function openDatabase(files: SAHPoolUtil, name: string): Database {
  let database: Database | undefined;
  try {
    database = new files.OpfsSAHPoolDb(`/${name}`);
    database.exec(SETTINGS);
    return database;
  } catch (error) {
    database?.close();
    files.pauseVfs();
    throw new DatabaseError(ranOutOfSpace() ? 'FULL' : 'DAMAGED', String(error));
  }
}

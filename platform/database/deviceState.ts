/*
 * The texts that must agree with the database: address, credentials, catalogue, how far an upload or an import has come.
 * They are read from local storage, which answers at once but reaches the disk up to a minute late. So each change is
 * also written where the browser says when it is on disk, and that copy is right when the browser has died.
 */
import DatabaseError from './DatabaseError';
import onDisk from './onDisk';

/** Of the copy, of its one table, and of the lock that every open window holds. */
const NAME = 'device-state';

/** Null stands for a text that was removed: local storage may still have it. */
type Entry = readonly [name: string, text: string | null];

/** The names whose last change is not on its way to the disk yet. */
const unsaved = new Set<string>();
let lastSave: Promise<void> = Promise.resolve();

/**
 * Stores a text, or removes it. Local storage has it at once, the disk a moment later: a step that counts on it waits
 * for `stateOnDisk`. Changes made in one go reach the disk together or not at all.
 */
export function setState(name: string, text: string | null): void {
  putInStorage([name, text]);
  unsaved.add(name);
  stateOnDisk().catch((error: unknown) => console.error('The state of the device is not on disk', error));
}

/** Resolves once every change so far is on disk. Fails with a `DatabaseError`; the next call tries again. */
export function stateOnDisk(): Promise<void> {
  lastSave = lastSave.then(save, save);
  return lastSave;
}

/**
 * The same for work that must not wait for room, since its end makes some: sending what the inspector has written, above
 * all. Tells whether there was room; a device that dies without remembers an earlier state.
 */
export async function stateOnDiskIfRoom(): Promise<boolean> {
  try {
    await stateOnDisk();
    return true;
  } catch (error) {
    if (error instanceof DatabaseError && error.code === 'FULL') return false;
    throw error;
  }
}

/** To be awaited by a window that opens, before it reads any of these texts. */
export async function openState(): Promise<void> {
  if (!isSecureContext) return; // no locks here, and no database to agree with
  // While another window is open the browser has not died, and local storage may be ahead of the copy.
  await navigator.locks.request(NAME, { ifAvailable: true }, (isAlone) => isAlone && recoverState());
  await new Promise<void>((resolve, reject) => {
    const holdUntilTheEnd = () => new Promise<never>(() => resolve());
    navigator.locks.request(NAME, { mode: 'shared' }, holdUntilTheEnd).catch(reject);
  });
}

/** Gives local storage what it has missed. A text that the copy has never heard of is older than it, and stays. */
export async function recoverState(): Promise<void> {
  const { result } = await onDisk(NAME, 'readonly', (copy) => copy.getAll() as IDBRequest<Entry[]>);
  const missed = result.filter(([name, text]) => localStorage.getItem(name) !== text);
  // What is outdated goes first, and makes room.
  for (const [name] of missed) localStorage.removeItem(name);
  for (const entry of missed) putInStorage(entry);
}

async function save(): Promise<void> {
  if (!unsaved.size) return;
  let names: string[] = [];
  try {
    await onDisk(NAME, 'readwrite', (copy) => {
      names = [...unsaved];
      unsaved.clear();
      for (const name of names) copy.put([name, localStorage.getItem(name)] satisfies Entry, name);
    });
  } catch (error) {
    for (const name of names) unsaved.add(name);
    const isFull = error instanceof DOMException && error.name === 'QuotaExceededError';
    throw new DatabaseError(isFull ? 'FULL' : 'LOST', String(error));
  }
}

function putInStorage([name, text]: Entry): void {
  if (text === null) localStorage.removeItem(name);
  else localStorage.setItem(name, text);
}

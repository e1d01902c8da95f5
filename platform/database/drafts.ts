/*
 * What is being written and belongs to no row yet, pictures included. It must outlive a page that is reloaded, as tablets
 * do while their camera is in front. So each change is on disk a moment later.
 */
import onDisk from './onDisk';

const NAME = 'drafts';

/** The latest change of each that is not on disk yet; nothing stands for a removal. */
const unsaved = new Map<string, unknown>();
let lastSave: Promise<void> = Promise.resolve();

/** All that are kept, by their names. */
export async function readDrafts(): Promise<Map<string, unknown>> {
  await lastSave;
  const { names, values } = await onDisk(NAME, 'readonly', (store) => ({
    names: store.getAllKeys(),
    values: store.getAll(),
  }));
  return new Map(names.result.map((name, position) => [name as string, values.result[position]]));
}

/** Keeps a draft, or removes it when it is undefined. One that can't be stored holds nobody up. */
export function keepDraft(name: string, draft: unknown): void {
  unsaved.set(name, draft);
  lastSave = lastSave.then(save).catch((error: unknown) => console.error('A draft is not on disk', error));
}

/** Whether a page that is reloaded now finds all that was kept. */
export function areDraftsOnDisk(): boolean {
  return unsaved.size === 0;
}

/** For a device that is emptied. */
export async function dropDrafts(): Promise<void> {
  unsaved.clear();
  await lastSave;
  await onDisk(NAME, 'readwrite', (store) => store.clear());
}

/** Whoever types faster than the disk writes has only the latest written. What a full disk refuses goes with the next. */
async function save(): Promise<void> {
  if (!unsaved.size) return;
  const changes = new Map(unsaved);
  await onDisk(NAME, 'readwrite', (store) => {
    for (const [name, draft] of changes) {
      if (draft === undefined) store.delete(name);
      else store.put(draft, name);
    }
  });
  for (const [name, draft] of changes) if (unsaved.get(name) === draft) unsaved.delete(name);
}

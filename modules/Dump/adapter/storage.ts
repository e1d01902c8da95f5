import type { StoredTexts } from 'dump/service/Dump';
import { isDeviceKey } from 'orvane/security/deviceKey';

/** The texts of a storage, without the keys that this device alone deciphers its credentials with. */
export function readStorage(storage: Storage): StoredTexts {
  return Object.fromEntries(names(storage).map((name) => [name, storage.getItem(name) ?? '']));
}

/** Puts other texts in the place of those. Should the storage refuse them, it stays as it was. */
export function replaceStorage(storage: Storage, texts: StoredTexts = {}): void {
  const previous = readStorage(storage);
  try {
    fill(storage, texts);
  } catch (error) {
    fill(storage, previous);
    throw error;
  }
}

function fill(storage: Storage, texts: StoredTexts): void {
  for (const name of names(storage)) storage.removeItem(name);
  for (const [name, text] of Object.entries(texts)) if (!isDeviceKey(name)) storage.setItem(name, text);
}

function names(storage: Storage): string[] {
  return Object.keys(storage).filter((name) => !isDeviceKey(name));
}

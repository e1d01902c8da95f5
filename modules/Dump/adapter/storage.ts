import { setState } from 'platform/database/deviceState';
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

/** Fails when the storage would refuse these texts in the place of its own, and leaves it as it was. */
export function requireRoom(storage: Storage, texts: StoredTexts = {}): void {
  const previous = readStorage(storage);
  replaceStorage(storage, texts);
  fill(storage, previous);
}

function fill(storage: Storage, texts: StoredTexts): void {
  for (const name of names(storage)) put(storage, name, null);
  for (const [name, text] of Object.entries(texts)) if (!isDeviceKey(name)) put(storage, name, text);
}

function put(storage: Storage, name: string, text: string | null): void {
  if (storage === localStorage) setState(name, text);
  else if (text === null) storage.removeItem(name);
  else storage.setItem(name, text);
}

function names(storage: Storage): string[] {
  return Object.keys(storage).filter((name) => !isDeviceKey(name));
}

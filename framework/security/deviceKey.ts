import { toHex } from 'platform/cipher/bytes';
import { setState } from 'platform/database/deviceState';

const PREFIX = 'key:';

/**
 * The cipher key of a deployment that supplies none: random, made at its first use on this device and kept there. It
 * lies beside what it enciphers, so it keeps credentials from being read in passing (a backup, a look at the storage),
 * not from someone who holds the unlocked device.
 */
export function deviceKey(name: string): string {
  const entry = PREFIX + name;
  const known = localStorage.getItem(entry);
  if (known) return known;
  const key = toHex(crypto.getRandomValues(new Uint8Array(16)));
  setState(entry, key);
  return key;
}

/** Whether an entry of the page's storage is such a key. It never leaves the device. */
export function isDeviceKey(entry: string): boolean {
  return entry.startsWith(PREFIX);
}

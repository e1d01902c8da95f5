import { isRecord, type ConfigRecord } from 'orvane/Config';

/** A record kept as JSON in the page's storage. An entry that can't be read counts as absent. */
export function storedRecord(key: string): ConfigRecord | undefined {
  return parseRecord(localStorage.getItem(key), key);
}

/** What can't be read may hold secrets: only its name is logged. */
export function parseRecord(text: string | null, name: string): ConfigRecord | undefined {
  if (text === null) return undefined;
  try {
    const value: unknown = JSON.parse(text);
    if (isRecord(value)) return value;
  } catch {
    // told below
  }
  console.warn(`The stored entry "${name}" is unreadable`);
  return undefined;
}

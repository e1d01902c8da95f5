/*
 * Sums up a dump without changing it. The user name is read from the first entry of the stored
 * `infoUser` items, the host from local storage, and tables are counted by key, empty ones
 * included; `{}` gives two empty strings and 0.
 */
import { parseRecord } from 'orvane/base/storedRecord';
import { isRecord } from 'orvane/Config';
import type { Dump } from './Dump';

/** Whose dump it is, and how much it holds. */
export interface DumpInformation {
  readonly host: string;
  readonly username: string;
  readonly nbTables: number;
}

export default function describeDump({ localStorage = {}, database = {} }: Dump): DumpInformation {
  const items = parseRecord(localStorage['infoUser'] ?? null, 'infoUser')?.['items'];
  const user: unknown = Array.isArray(items) ? items[0] : undefined;
  const username = isRecord(user) ? user['USERNAME'] : undefined;
  return {
    host: localStorage['host'] ?? '',
    username: typeof username === 'string' ? username : '',
    nbTables: Object.keys(database).length,
  };
}

/*
 * Serves one BareDatabase: each order waits until it is open, calls the method that `work` names
 * and posts its outcome.
 */
import { createMD5 } from 'hash-wasm';
import { openStorage } from 'platform/database/storage';
import BareDatabase, { type Outcome } from './BareDatabase';

export interface Order {
  readonly work: 'clear' | 'write' | 'insert' | 'sign';
  /** Of rows; for a single write, the row's id. */
  readonly count: number;
}

const opened = Promise.all([openStorage('bare'), createMD5()]).then(
  ([storage, hasher]) => new BareDatabase(storage, hasher),
);

addEventListener('message', ({ data: { work, count } }: MessageEvent<Order>) => {
  // A rejected promise alone would not reach the page's `onerror`.
  opened.then((database) => postMessage(database[work](count) satisfies Outcome)).catch(reportError);
});

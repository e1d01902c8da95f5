/*
 * Sets the application's data layer beside a worker that does the same work with less around it:
 * single writes, an import and row signatures. The comparisons run one after the other, and
 * signing reads what the import has left in the tables. Both sides must end with the same digests,
 * row by row, or no figure is given.
 */
import HashAdapter, { type RowSignature } from 'orvane/db/adapter/HashAdapter';
import { openLocalData } from 'orvane/db/testing/openLocalData';
import type { Order } from './bare.worker';
import type { Outcome } from './BareDatabase';
import { compare, time, type Figure } from './measure';
import { COLUMNS, makeRecord, TABLE } from './rows';

const WRITES = 100;
const ROWS = 100_000;
/** Per cent of the bare speed. */
const atLeast = 50;

export default async function measureDatabase(): Promise<Figure[]> {
  const { db, tableInfo, drop } = await openLocalData({ [TABLE]: COLUMNS });
  const bare = new Worker(new URL('./bare.worker.ts', import.meta.url), { type: 'module' });
  let bareOutcome: Outcome | undefined;
  // The worker's own time counts, without the messages. `bareOutcome` keeps only the last answer,
  // so signing must come last for its digests to be there at the check.
  const order = (work: Order['work'], count: number) => async () => {
    bareOutcome = await ask(bare, { work, count });
    return bareOutcome.time;
  };
  const clear = () => db.query(`DELETE FROM ${TABLE}`);
  const records = Array.from({ length: ROWS }, (_, index) => makeRecord(index + 1));

  const writes = async () => {
    await clear();
    return time(async () => {
      for (let id = 0; id < WRITES; id++) await db.insertData(TABLE, records[id] ?? {});
    });
  };
  const bareWrites = async () => {
    await ask(bare, { work: 'clear', count: 0 });
    return time(async () => {
      // `records[0]` was made for id 1, hence `id + 1`. The messages there and back are within the
      // time.
      for (let id = 0; id < WRITES; id++) await ask(bare, { work: 'write', count: id + 1 });
    });
  };
  const rows = async () => {
    await clear();
    return time(() => db.insertBatch(TABLE, records));
  };
  const hashes = new HashAdapter(tableInfo);
  let signed: RowSignature[] = [];
  const signatures = () =>
    time(async () => (signed = await db.read((open) => hashes.getTableHashes(open, TABLE))));

  const figures = [
    await compare('journalled writes', { count: WRITES, atLeast }, writes, bareWrites),
    await compare('imported rows', { count: ROWS, atLeast }, rows, order('insert', ROWS)),
    await compare('signed rows', { count: ROWS, atLeast }, signatures, order('sign', ROWS)),
  ];
  // Compared by position: both sides must read their rows in the same order too.
  if (signed.length !== ROWS || signed.some(({ HASHVAL }, row) => HASHVAL !== bareOutcome?.digests?.[row])) {
    throw new Error('The two sides have not written and signed the same rows');
  }
  bare.terminate();
  await drop();
  return figures;
}

/**
 * Each call replaces the handlers of the one before, so an order must be answered before the next
 * is sent.
 */
function ask(worker: Worker, order: Order): Promise<Outcome> {
  return new Promise((resolve, reject) => {
    worker.onmessage = ({ data }: MessageEvent<Outcome>) => resolve(data);
    worker.onerror = ({ message }) => reject(new Error(`The bare work has failed: ${message}`));
    worker.postMessage(order);
  });
}

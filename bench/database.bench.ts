import HashAdapter from 'orvane/db/adapter/HashAdapter';
import { openLocalData } from 'orvane/db/testing/openLocalData';
import type { Order, Work } from './bare.worker';
import { compare, time, type Measure } from './measure';
import { COLUMNS, makeRecord, TABLE } from './rows';

const WRITES = 100;
const ROWS = 100_000;

export default async function measureDatabase(): Promise<Measure[]> {
  const { db, tableInfo, drop } = await openLocalData({ [TABLE]: COLUMNS });
  const bare = new Worker(new URL('./bare.worker.ts', import.meta.url), { type: 'module' });
  const order = (work: Work, count: number) =>
    new Promise<number>((resolve) => {
      bare.onmessage = ({ data }: MessageEvent<number>) => resolve(data);
      bare.postMessage({ work, count } satisfies Order);
    });
  const clear = () => db.query(`DELETE FROM ${TABLE}`);
  const records = Array.from({ length: ROWS }, (_, index) => makeRecord(index + 1));

  const writes = async () => {
    await clear();
    return time(async () => {
      for (let id = 0; id < WRITES; id++) await db.insertData(TABLE, records[id] ?? {});
    });
  };
  const rows = async () => {
    await clear();
    return time(() => db.insertBatch(TABLE, records));
  };
  const hashes = new HashAdapter(tableInfo);
  const signatures = () => time(() => db.transaction((open) => hashes.getTableHashes(open, TABLE)));

  const measures = [
    await compare('journalled writes', { count: WRITES, rounds: 20 }, writes, () => order('write', WRITES)),
    await compare('imported rows', { count: ROWS, rounds: 3 }, rows, () => order('insert', ROWS)),
    await compare('signed rows', { count: ROWS, rounds: 3 }, signatures, () => order('sign', ROWS)),
  ];
  bare.terminate();
  await drop();
  return measures;
}

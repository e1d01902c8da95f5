/*
 * Plays the events of a run through the hub and checks the percentages that the notifier's
 * displays receive, then what a display that joins late is told.
 */
import { expect, test, vi } from 'vitest';
import { publish } from 'platform/toolkit/hub';
import type { Delta } from 'synchro/manager/exchange';
import NotifierSyncProgression from './NotifierSyncProgression';

test('tells how far a run is, each table counting the same', () => {
  const notifier = new NotifierSyncProgression();
  const percents: (number | null)[] = [];
  const note = (percent: number | null) => percents.push(percent && Number(percent.toFixed(2)));
  notifier.add({ login: note, startImport: note, importList: note, importTable: note, importData: note });
  notifier.add({ importDataLine: note });
  const data = {} as Delta;

  publish('sync-service/login');
  publish('sync-service/login', { result: true });
  publish('sync-service/import-list', { result: true, length: 4, tables: [] });
  for (const table of ['A', 'B']) {
    publish('sync-service/import-table', { table });
    publish('sync-service/import-table', { table, result: true });
    publish('sync-service/import-data', { table, data });
    publish('sync-service/import-data-line', { table, current: 50, total: 100 });
    publish('sync-service/import-data', { table, result: true });
  }
  publish('sync-service/import', { result: true });
  publish('sync-service/import', { result: false });
  const first = [19.79, 20.78, 21.77, 30.68, 38.6];
  expect(percents).toEqual([
    1,
    2,
    18.8,
    ...first,
    ...first.map((p) => Number((p + 19.8).toFixed(2))),
    98,
    null,
  ]);

  const late = vi.fn<(percent: number | null) => void>();
  publish('sync-service/import');
  publish('sync-service/import-list');
  // The import has replaced the export as the part under way, and `late` has no `importList` to
  // hear the last notice, so one call remains.
  notifier.add({ startExport: late, startImport: late });
  notifier.catchUp();
  expect(late.mock.calls).toEqual([[14.4, undefined]]);

  const finished = vi.fn();
  notifier.clear();
  notifier.add({ finished });
  publish('sync-service/finished', 37);
  expect(finished.mock.calls).toEqual([[37]]);
});

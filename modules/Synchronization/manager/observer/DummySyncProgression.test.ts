/*
 * Feeds the console observer the events of one whole run, from import to logout, and checks what
 * it prints. The console is replaced by functions that collect the lines and indent them by the
 * number of open groups, so the nesting can be compared as text. An event without a result
 * announces a stage, and one with a result ends it.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { publish } from 'platform/toolkit/hub';
import DummySyncProgression from './DummySyncProgression';

afterEach(() => vi.restoreAllMocks());

test('a run is written to the console, and every group that it opens is closed', () => {
  const lines: string[] = [];
  let depth = 0;
  const write = (...values: unknown[]) => lines.push('  '.repeat(depth) + values.map(String).join(' '));
  const open = (title: string) => {
    write(title);
    depth++;
  };
  vi.spyOn(console, 'log').mockImplementation(write);
  vi.spyOn(console, 'group').mockImplementation(open);
  vi.spyOn(console, 'groupCollapsed').mockImplementation(open);
  vi.spyOn(console, 'groupEnd').mockImplementation(() => depth--);

  // Nothing keeps the instance: creating it is enough for it to hear the events published below.
  new DummySyncProgression();
  const table = 'QN_ROOMS';
  const data = { items: [{ items: [] }, { tablename: table, items: [{ ID: 1 }, { ID: 2 }] }] } as const;
  publish('sync-service/import');
  publish('sync-service/import-list');
  publish('sync-service/import-list', { result: true, length: 1, tables: [table] });
  publish('sync-service/import-init', { table });
  publish('sync-service/import-init', { table, result: true });
  publish('sync-service/import-table', { table });
  publish('sync-service/import-table', { table, result: true });
  publish('sync-service/import-data', { table, data });
  publish('sync-service/import-data-line', { table, current: 2, total: 2 });
  publish('sync-service/import-data', { table, result: true });
  publish('sync-service/import', { result: true });
  publish('sync-service/logout');
  publish('sync-service/logout', { result: true });

  expect(depth).toBe(0);
  // Just the last nine lines are compared; the indentation shows that the groups of the table and
  // of the import were closed in turn.
  expect(lines.slice(-9)).toEqual([
    '    IMPORT DATA INTEGRATION (2 lines)',
    '      17 Table [QN_ROOMS] data integration...',
    '      97 Line integration',
    '      97 Successful table integration',
    '  98 Successful import',
    'LOGOUT',
    '  99 Starting disconnection...',
    '  100 Successful disconnection',
    'Integration of 2 lines.',
  ]);
});

/*
 * Reads a document with lists of records at depth 4 and compares it with the original, then cuts
 * it short.
 */
import { expect, test } from 'vitest';
import readLongLists, { type LongList } from './longLists';
import HttpError from './HttpError';

/**
 * Depth 4 is the list in a record of `items`: object 1, list 2, record 3, list 4. The lists
 * without records at that depth must come back as plain values. The 5000 rows exceed one stretch,
 * so texts full of brackets are cut between two reads.
 */
const answer = {
  version: '3',
  warnings: [[[0]], [['none']]],
  items: [
    { items: [], '0': [0, [0]] },
    {
      tablename: 'QN_"[{,"\\',
      columns: ['ID', 'LABEL'],
      items: Array.from({ length: 5000 }, (_, id) => ({
        ID: id,
        LABEL: `é "${id}" \\`,
        NESTED: { list: [1, [2]] },
        DONNEES: '}],[{ €'.repeat(60),
      })),
    },
  ],
};

test('hands out the lists of a long document bit by bit, whatever their texts hold', async () => {
  const document = new Blob([JSON.stringify(answer, null, 1)]);
  const read = (await readLongLists(document, 4)) as { items: [object, { items: LongList<unknown> }] };
  const [first, { items, ...second }] = read.items;
  expect(items).toHaveLength(5000);
  const rows: unknown[] = [];
  for await (const row of items) rows.push(row);
  expect({ ...read, items: [first, { ...second, items: rows }] }).toEqual(answer);
});

test('refuses a document that breaks off', async () => {
  const text = JSON.stringify(answer);
  // Cut before the last brace, amid the long list, and in a name ahead of all lists: the outline
  // fails to parse each time.
  for (const length of [text.length - 1, text.length / 2, 20]) {
    await expect(readLongLists(new Blob([text.slice(0, length)]), 4)).rejects.toBeInstanceOf(HttpError);
  }
});

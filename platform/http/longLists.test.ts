import { expect, test } from 'vitest';
import readLongLists from './longLists';
import HttpError from './HttpError';

const answer = {
  version: '3',
  items: [
    { items: [] },
    {
      tablename: 'QN_"[{,"\\',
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
  const { outline, lists } = await readLongLists(new Blob([JSON.stringify(answer, null, 1)]), 4);
  expect(outline).toEqual({ version: '3', items: [{ items: [] }, { tablename: 'QN_"[{,"\\', items: [] }] });
  expect(lists.map(({ length }) => length)).toEqual([0, 5000]);
  const rows: unknown[] = [];
  for await (const row of lists[1] ?? []) rows.push(row);
  expect(rows).toEqual(answer.items[1]?.items);
});

test('refuses a document that breaks off', async () => {
  const text = JSON.stringify(answer);
  for (const length of [text.length - 1, text.length / 2, 20]) {
    await expect(readLongLists(new Blob([text.slice(0, length)]), 4)).rejects.toBeInstanceOf(HttpError);
  }
});

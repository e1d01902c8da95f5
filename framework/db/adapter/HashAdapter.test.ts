/*
 * Checks row signatures on a local database that is opened for each test and dropped after it. The
 * first test compares them with texts written out by hand and hashed here. The second calls the
 * steps of `HashObserver` by hand and compares the table it keeps with what `HashAdapter` computes
 * afresh.
 */
import { md5 } from 'hash-wasm';
import { afterEach, beforeEach, expect, test } from 'vitest';
import HashObserver from 'orvane/db/manager/observer/sql/HashObserver';
import { updateWhere } from 'orvane/db/record';
import { openLocalData, type LocalData } from 'orvane/db/testing/openLocalData';
import HashAdapter from './HashAdapter';

const TABLE = 'QN_AMOUNTS';

let data: LocalData;
let hashes: HashAdapter;
beforeEach(async () => {
  data = await openLocalData({
    [TABLE]: { A: 'INTEGER KEY', B: 'INTEGER KEY', LABEL: 'TEXT', RATE: 'FLOAT(10,2)', SIZE: 'DOUBLE' },
  });
  hashes = new HashAdapter(data.tableInfo);
});
afterEach(() => data.drop());

test('a row is signed by the texts of its columns', async () => {
  // Texts are joined without a separator, and null adds nothing. RATE is written with two
  // decimals, SIZE as it stands: 12, 3, 'Cuisine', 12.5, 12.5 gives 123Cuisine12.5012.5. Keys are
  // joined likewise, so 12 and 3 give the same 123 as 1 and 23. 1.005 is held as slightly less and
  // becomes 1.00, while 0.125 is exact and becomes 0.13.
  const rows: [row: (string | number | null)[], key: string, text: string][] = [
    [[12, 3, 'Cuisine', 12.5, 12.5], '123', '123Cuisine12.5012.5'],
    [[1, 23, 'é’', 0.125, 1e21], '123', '123é’0.131e+21'],
    [[1, null, null, 1.005, 1e-7], '1', '11.001e-7'],
    [[1, 2, '', -0.125, 12], '12', '12-0.1312'],
    [[1, 2, 'é'.repeat(6000), null, 1], '12', `12${'é'.repeat(6000)}1`],
    [[1, 2, '', '', null], '12', '12NaN'],
  ];
  const records = rows.map(([[A, B, LABEL, RATE, SIZE]]) => ({ A, B, LABEL, RATE, SIZE }));
  await data.db.insertBatch(TABLE, records);
  const signatures = await data.db.transaction((open) => hashes.getTableHashes(open, TABLE));
  const expected = rows.map(async ([, key, text]) => ({ KEYVAL: key, HASHVAL: await md5(text) }));
  expect(signatures).toEqual(await Promise.all(expected));
});

test('a table of signatures can be kept beside the data', async () => {
  const { db, tableInfo } = data;
  await db.query('CREATE TABLE QNM_AMOUNTS_HASH (KEYVAL, HASHVAL)');
  const observer = new HashObserver(tableInfo, hashes);
  const row = { A: 1, B: 2 };
  const where = updateWhere(row);
  const kept = async () => (await db.query('SELECT * FROM QNM_AMOUNTS_HASH')).rows;
  const current = async () => db.transaction((open) => hashes.getTableHashes(open, TABLE));
  await db.insertBatch(TABLE, [row]);
  await db.transaction((open) => observer.postInsert(open, TABLE, row, {}));
  expect(await kept()).toEqual(await current());
  // Without a real change here, the signature from the insert would still match, and `postUpdate`
  // could do nothing unnoticed.
  await db.query(`UPDATE ${TABLE} SET LABEL = 'a'`);
  await db.transaction((open) => observer.postUpdate(open, TABLE, {}, where, {}));
  expect(await kept()).toEqual(await current());
  // The row itself stays in the table throughout; only its signature goes, and not even that while
  // `hash.disabled` is set.
  await db.transaction((open) => observer.preDelete(open, TABLE, where, { hash: { disabled: true } }));
  expect(await kept()).toHaveLength(1);
  await db.transaction((open) => observer.preDelete(open, TABLE, where, {}));
  expect(await kept()).toEqual([]);
});

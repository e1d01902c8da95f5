import { afterEach, beforeEach, expect, test } from 'vitest';
import { openLocalData, type LocalData } from 'orvane/db/testing/openLocalData';

const KEY = 'INTEGER PRIMARY KEY AUTOINCREMENT';

let data: LocalData;
beforeEach(async () => {
  data = await openLocalData({
    QN_VISIT_KEYS: { ID: KEY, ID_KEY: 'INTEGER', LABEL: 'TEXT UNIQUE', ORDER: 'INTEGER', REFERENCE: 'TEXT' },
  });
});
afterEach(() => data.drop());

test('each write leaves the line that the back office replays', async () => {
  const { db, journal } = data;
  await db.insertData('qn_visit_keys', { id_key: 3, label: 'a "b"', order: 1, reference: 'R1', unknown: 1 });
  await db.updateData('QN_VISIT_KEYS', { ID_KEY: null, REFERENCE: 'é' }, { LABEL: 'a "b"', ORDER: 1 });
  await db.updateData('QN_VISIT_KEYS', { LABEL: 'nobody' }, { ID: 7 });
  await db.deleteData('QN_VISIT_KEYS', { ORDER: 1, ID_KEY: null });
  const lines = await journal();
  expect(lines.map((line) => [line['NATURE'], line['REQUETE'], line['VALEURS'], line['REFERENCE']])).toEqual([
    [
      'INSERT',
      'INSERT INTO QN_VISIT_KEYS (ID_KEY, LABEL, ORDER, REFERENCE, ID) VALUES(?, ?, ?, ?, ?)',
      '[3,"a \\"b\\"",1,"R1",1]',
      'R1',
    ],
    [
      'UPDATE',
      'UPDATE QN_VISIT_KEYS SET ID_KEY = ?, REFERENCE = ? WHERE LABEL = "a ""b""" AND `ORDER` = "1"',
      '[null,"é"]',
      'é',
    ],
    ['DELETE', 'DELETE FROM QN_VISIT_KEYS WHERE `ORDER` = "1" AND ID_KEY IS NULL', '[]', 'é'],
  ]);
});

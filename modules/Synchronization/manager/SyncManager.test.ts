import { afterEach, expect, test } from 'vitest';
import { commands } from 'vitest/browser';
import Database from 'platform/database/Database';
import type { DataRecord } from 'orvane/db/record';
import { openTablet, type Tablet } from 'synchro/testing/openTablet';

const ROOMS = 'QN_VISIT_ROOMS';
const COMMENTS = 'QN_VISIT_COMMENTS';
const FILES = 'QNR_FICHIERS';
const TABLES = ['QN_KEYS', 'QN_ARTICLE_COMPONENTS', 'QN_VISITS', 'QN_VISIT_ESTATES', ROOMS, COMMENTS, FILES];
const PASSWORD = 'clé d’or';

let office: string;
let database: string;

afterEach(async () => {
  localStorage.clear();
  await (await Database.open(database)).drop();
  await commands.stopOffice(office);
});

/** A tablet of Claire's, on which nothing has been synchronised yet. */
async function open(version: 1 | 2 | 3 = 3): Promise<Tablet> {
  office = await commands.startOffice({ version, tables: TABLES });
  database = `test-${crypto.randomUUID()}`;
  const tablet = await openTablet(database);
  tablet.session.setHost(location.origin + office);
  await tablet.authentication.authenticate('claire', PASSWORD);
  return tablet;
}

/** A room with a comment and a photo. */
async function inspect({ db }: Tablet, name: string): Promise<void> {
  const add = async (table: string, values: DataRecord) => (await db.insertData(table, values)).insertId;
  const room = await add(ROOMS, { ID_VISIT_ESTATE: 1, ID_ROOM: 4, REFERENCE: name });
  const comment = await add(COMMENTS, {
    ID_VISIT_ROOM: room,
    COMMENT: `${name} "é"`,
    REFERENCE: `c ${name}`,
  });
  await add(FILES, { REFTABLE: COMMENTS, REFID: comment, REFSUBID: 1, DONNEES: `photo de ${name}` });
}

/** What Claire sees, and what the office would show her: room, comment, photo. */
const INSPECTED = `SELECT r.REFERENCE, r.FINISHED, c.COMMENT, f.DONNEES FROM ${ROOMS} r
  LEFT JOIN ${COMMENTS} c ON c.ID_VISIT_ROOM = r.ID LEFT JOIN ${FILES} f ON f.REFTABLE = '${COMMENTS}' AND f.REFID = c.ID
  WHERE r.ID_VISIT_ESTATE = 1 ORDER BY r.REFERENCE, c.COMMENT`;

/** Both sides hold the same rows, with these rooms, and nothing is left to send. */
async function expectSameRows({ rows }: Tablet, ...rooms: string[]): Promise<void> {
  const onTablet = await rows(INSPECTED);
  expect(onTablet.map((row) => row['REFERENCE'])).toEqual([...rooms, 'séjour de Claire'].toSorted());
  expect(onTablet).toEqual(await commands.queryOffice(office, INSPECTED));
  expect(await rows('SELECT * FROM JOURNALSYNC')).toEqual([]);
}

test.each([3, 2, 1] as const)('sends and receives by version %d of the exchange', async (version) => {
  const tablet = await open(version);
  await tablet.sync.start();
  await inspect(tablet, 'cuisine');
  await tablet.db.updateData(ROOMS, { FINISHED: 1 }, { ID: 1 });
  await tablet.sync.start();
  await expectSameRows(tablet, 'cuisine');
  // The office may have given the room another number.
  const [kitchen] = await tablet.rows(`SELECT ID FROM ${ROOMS} WHERE REFERENCE = 'cuisine'`);
  await tablet.db.deleteData(ROOMS, kitchen ?? {});
  await commands.queryOffice(office, `UPDATE QN_KEYS SET LABEL = 'Cave'`);
  await tablet.sync.start();
  await expectSameRows(tablet);
  expect(await tablet.rows('SELECT LABEL FROM QN_KEYS')).toEqual([{ LABEL: 'Cave' }]);
});

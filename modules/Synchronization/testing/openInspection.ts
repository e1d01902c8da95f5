import { expect } from 'vitest';
import { commands } from 'vitest/browser';
import Database from 'platform/database/Database';
import type { DataRecord } from 'orvane/db/record';
import { openTablet, type Tablet } from './openTablet';

/** A tablet of Claire's and the back office that it speaks to. */
export interface Inspection extends Tablet {
  readonly database: string;
  readonly office: string;
  readonly close: () => Promise<void>;
}

export const ROOMS = 'QN_VISIT_ROOMS';
export const FILES = 'QNR_FICHIERS';
export const COMMENTS = 'QN_VISIT_COMMENTS';
const TABLES = ['QN_KEYS', 'QN_ARTICLE_COMPONENTS', 'QN_VISITS', 'QN_VISIT_ESTATES', ROOMS, COMMENTS, FILES];

export const PASSWORD = 'clé d’or';

/** For tests: Claire has signed in, and synchronised once with an office that does her no favours. */
export async function openInspection(version: 1 | 2 | 3 = 3, strict = true): Promise<Inspection> {
  const office = await commands.startOffice({ version, strict, tables: TABLES });
  const database = `test-${crypto.randomUUID()}`;
  const tablet = await openTablet(database);
  tablet.session.setHost(location.origin + office);
  await tablet.authentication.authenticate('claire', PASSWORD);
  await tablet.sync.start();
  const close = async () => {
    localStorage.clear();
    await (await Database.open(database)).drop();
    await commands.stopOffice(office);
  };
  return { ...tablet, database, office, close };
}

/** Adds a room with a comment and a photo. */
export async function inspect({ db }: Tablet, name: string): Promise<void> {
  const add = async (table: string, values: DataRecord) => (await db.insertData(table, values)).insertId;
  const room = await add(ROOMS, { ID_VISIT_ESTATE: 1, ID_ROOM: 4, REFERENCE: name });
  const comment = await add(COMMENTS, {
    ID_VISIT_ROOM: room,
    COMMENT: `${name} "é"`,
    REFERENCE: `c ${name}`,
  });
  await add(FILES, { REFTABLE: COMMENTS, REFID: comment, REFSUBID: 1, DONNEES: `photo de ${name}` });
}

/** The same rooms with their comments and photos are on both sides, and nothing is left to send. */
export async function expectSameRows({ rows, office }: Inspection, ...rooms: string[]): Promise<void> {
  const inspected = `SELECT r.REFERENCE, r.FINISHED, c.COMMENT, f.DONNEES FROM ${ROOMS} r
    LEFT JOIN ${COMMENTS} c ON c.ID_VISIT_ROOM = r.ID
    LEFT JOIN ${FILES} f ON f.REFTABLE = '${COMMENTS}' AND f.REFID = c.ID
    WHERE r.ID_VISIT_ESTATE = 1 ORDER BY r.REFERENCE, c.COMMENT`;
  const onTablet = await rows(inspected);
  expect(onTablet.map((row) => row['REFERENCE'])).toEqual([...rooms, 'séjour de Claire'].toSorted());
  expect(onTablet).toEqual(await commands.queryOffice(office, inspected));
  expect(await rows('SELECT * FROM JOURNALSYNC')).toEqual([]);
}

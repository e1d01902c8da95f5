import { expect } from 'vitest';
import { commands } from 'vitest/browser';
import Database from 'platform/database/Database';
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
export async function openInspection(
  version: 1 | 2 | 3 = 3,
  strict = true,
  windowSize?: number,
): Promise<Inspection> {
  const office = await commands.startOffice({ version, strict, windowSize, tables: TABLES });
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
export async function inspect(tablet: Tablet, name: string): Promise<void> {
  const room = { ID_VISIT_ESTATE: 1, ID_ROOM: 4, REFERENCE: name };
  const { insertId } = await tablet.db.insertData(ROOMS, room);
  await observe(tablet, insertId, `${name} "é"`, name);
}

/** Adds a comment with a photo to a room. */
export async function observe(
  { db }: Tablet,
  room: number | null,
  comment: string,
  name = comment,
): Promise<void> {
  const columns = { ID_VISIT_ROOM: room, COMMENT: comment, REFERENCE: `c ${name}` };
  const { insertId } = await db.insertData(COMMENTS, columns);
  const photo = { REFTABLE: COMMENTS, REFID: insertId, REFSUBID: 1, DONNEES: `photo de ${name}` };
  await db.insertData(FILES, photo);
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

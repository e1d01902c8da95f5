/*
 * Measures two pieces of work on the large home, each against the database work it comes down to.
 * The deep load is set beside the plain queries that find the same rows, which `rowsOfVisit`
 * derives by following ids from table to table. The transfer is run once to record its writes,
 * then takes turns with a replay of them. Every run adds real rows to the shared database, so an
 * undo must follow each one before the next starts.
 */
import type { Row } from 'platform/database/statement';
import { clearCaches } from 'orvane/base/caches';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import { settingsFor } from 'visit/base/service/transfer/rules';
import { besideBareQueries, EARLIER, FOLLOWING, type Device } from './largeDevice';
import { inTurn, time, type Figure } from './measure';

/** Those into which the transfer of the large home adds rows. */
const FILLED = [
  'KEYS',
  'METERS',
  'COMMENTS',
  'WORKS',
  'ROOMS',
  'ROOM_BUILDING_TRADES',
  'ROOM_COMPONENTS',
].map((kind) => `QN_VISIT_${kind}`);

/** The large home, read with all that a transfer carries and then transferred. Both start with empty caches. */
export async function measureTransfer(device: Device): Promise<Figure[]> {
  const [loader, copy, visits] = await device.services.get([
    'visit-info-service',
    'visit-copy-service',
    'visit-store',
  ]);
  const visit = (id: number) => visits.create().set('id', id);
  const loaded = await besideBareQueries('large home, deep loader', device, {
    forget: clearCaches,
    // `besideBareQueries` throws unless this load reads exactly as many rows as the bare
    // statements, so a table added to the loader also needs its `read` in `rowsOfVisit`.
    load: () => loader.getVisitInfo(visit(EARLIER), settingsFor('PO', 'O').selection),
    bare: await rowsOfVisit(device.db, EARLIER),
  });
  const transfer = () => copy.copyVisit(visit(EARLIER), visit(FOLLOWING));
  return [loaded, await besideSingleWrites(device.db, transfer)];
}

/** The bare side hands the database the very same records, ready made, one after another. */
async function besideSingleWrites(db: SqlDataManager, transfer: () => Promise<void>): Promise<Figure> {
  // Must come before the first transfer, since it notes the highest ids that are there already.
  const undo = await prepareUndo(db);
  const writes = await recordWrites(db, transfer);
  // Takes back the recording run and empties the journal, so that the count in the first round
  // covers that round alone.
  await undo();
  const round = (work: () => Promise<void>) => async () => {
    clearCaches();
    const spent = await time(work);
    const lines = await undo();
    // Each recorded write must have left one line in the journal; otherwise the two sides have not
    // done the same work and their ratio means nothing.
    if (lines !== writes.length)
      throw new Error(`${lines} lines were journalled for ${writes.length} writes`);
    return spent;
  };
  const replay = async () => {
    for (const write of writes) await write();
  };
  const { ours, bare } = await inTurn(7, round(transfer), round(replay));
  return {
    name: 'large home, transfer',
    value: ours / bare,
    unit: '×',
    target: { atMost: 1.5 },
    detail: `${Math.round(ours)} ms, its ${writes.length} writes alone ${Math.round(bare)} ms`,
  };
}

async function recordWrites(
  db: SqlDataManager,
  work: () => Promise<void>,
): Promise<(() => Promise<unknown>)[]> {
  const writes: (() => Promise<unknown>)[] = [];
  const recorded =
    <V extends unknown[], R>(write: (...values: V) => Promise<R>) =>
    (...values: V) => {
      // Noted before it is made, so the list keeps the order in which the calls began. The
      // arguments are held, not copied.
      writes.push(() => write(...values));
      return write(...values);
    };
  // Bound, because they are called without their object from here on. The replay goes through
  // these too, so it records nothing.
  const [insertData, updateData] = [db.insertData.bind(db), db.updateData.bind(db)];
  Object.assign(db, { insertData: recorded(insertData), updateData: recorded(updateData) });
  await work().finally(() => Object.assign(db, { insertData, updateData }));
  return writes;
}

/** What it gives removes the rows that have been added since, and empties the journal, whose length it tells. */
async function prepareUndo(db: SqlDataManager): Promise<() => Promise<number>> {
  // An empty table gives null here, which becomes 0 below, and then all its rows go.
  const lasts = await Promise.all(FILLED.map((table) => db.query(`SELECT max(ID) AS ID FROM ${table}`)));
  return async () => {
    for (const [rank, table] of FILLED.entries())
      await db.query(`DELETE FROM ${table} WHERE ID > ?`, [lasts[rank]?.rows[0]?.['ID'] ?? 0]);
    return (await db.query('DELETE FROM JOURNALSYNC')).rowsAffected;
  };
}

/** The ids that one table gives for the next are looked up beforehand: the bare side is spared even that. */
async function rowsOfVisit(db: SqlDataManager, idVisit: number): Promise<string[]> {
  const statements: string[] = [];
  // Runs each statement as well as noting it, because the rows found supply the ids for the
  // statements that follow.
  const read = async (table: string, where = 'TRUE', columns = '*') => {
    const sql = `SELECT ${columns} FROM ${table} WHERE ${where}`;
    statements.push(sql);
    return (await db.query(sql)).rows;
  };
  await read('QN_VISITS_IF', `ID = ${idVisit}`);
  const ofHome = `ID_VISIT_ESTATE IN ${ids(await read('QN_VISIT_ESTATES', `ID_VISIT = ${idVisit}`))}`;
  await read('QN_VISIT_KEYS', ofHome);
  await read('QN_METERS', `ID IN ${ids(await read('QN_VISIT_METERS', ofHome), 'ID_METER')}`);
  for (const table of ['QN_METER_TYPES', 'QN_METER_TYPE_NATURES', 'QN_METER_LOCATIONS']) await read(table);

  const rooms = await read('QN_VISIT_ROOMS', ofHome);
  const inRooms = `ID_VISIT_ROOM IN ${ids(rooms)}`;
  const trades = await read('QN_VISIT_ROOM_BUILDING_TRADES', inRooms);
  const components = await read('QN_VISIT_ROOM_COMPONENTS', inRooms);
  // Its ORs stand without brackets, so it may be joined to another condition by OR, but not by
  // AND.
  const onElements = `${inRooms} OR ID_VISIT_ROOM_BUILDING_TRADE IN ${ids(trades)} OR ID_VISIT_ROOM_COMPONENT IN ${ids(components)}`;
  const comments = await read('QN_VISIT_COMMENTS', `${ofHome} OR ${onElements}`);
  const ofComments = `REFTABLE = 'QN_VISIT_COMMENTS' AND REFID IN ${ids(comments)}`;
  // Names its columns to leave out DONNEES, the content of the files.
  await read('QNR_FICHIERS', ofComments, 'ID, NOM, TYPE, TAILLE, REFTABLE, REFID, REFSUBID, DATE');
  const works = await read('QN_VISIT_WORKS', onElements);

  const named = (table: string, rows: readonly Row[], ...columns: string[]) =>
    read(table, `ID IN ${ids(rows, ...columns)}`);
  const lines = await named('QN_PRICE_SCHEDULE_LINES', works, 'ID_PRICE_SCHEDULE_LINE');
  await named('QN_VAT', lines, 'ID_VAT');
  await named('QN_PRICE_SCHEDULES', lines, 'ID_PRICE_SCHEDULE');
  await named('QN_ROOMS', rooms, 'ID_ROOM');
  const fittings = await named('QN_COMPONENTS', components, 'ID_COMPONENT');
  await named('QN_BUILDING_TRADES', [...trades, ...fittings], 'ID_BUILDING_TRADE');
  await named('QN_MEASUREMENT_UNITS', fittings, 'ID_MEASUREMENT_UNIT');
  await named('QN_LOCALIZATIONS', components, 'ID_LOCALIZATION');
  // The states of all three kinds are pooled, present and previous, so that one shared by several
  // rows is read once.
  await named(
    'QN_GENERAL_STATES',
    [...rooms, ...trades, ...components],
    'ID_GENERAL_STATE',
    'ID_PREV_GENERAL_STATE',
  );
  return statements;
}

/** As a list for SQL: the rows' own, or those in the given columns. */
function ids(rows: readonly Row[], ...columns: string[]): string {
  const values = rows.flatMap((row) =>
    (columns.length ? columns : ['ID']).map((column) => Number(row[column])),
  );
  // Null and missing ids have become 0 or NaN and are dropped, as are repeats: 3, null, 3 and 5
  // give `(3,5)`. No ids at all give `()`, which SQLite accepts as a list that matches nothing.
  return `(${[...new Set(values)].filter(Boolean).join()})`;
}

import type Database from './Database.ts';
import type { Row, Value } from './Database.ts';

interface Link {
  column: string;
  table: string;
}

const ofVisit = (column: string): Link[] => [{ column, table: 'QN_VISITS' }];
const ofHome: Link[] = [{ column: 'ID_VISIT_ESTATE', table: 'QN_VISIT_ESTATES' }];
const ofRoom: Link[] = [{ column: 'ID_VISIT_ROOM', table: 'QN_VISIT_ROOMS' }];
const ofRoomOrBelow: Link[] = [
  { column: 'ID_VISIT_ROOM_COMPONENT', table: 'QN_VISIT_ROOM_COMPONENTS' },
  { column: 'ID_VISIT_ROOM_BUILDING_TRADE', table: 'QN_VISIT_ROOM_BUILDING_TRADES' },
  ...ofRoom,
];

/** What each row of a visit hangs on. An observation names one of four places. */
const PARENTS: Record<string, Link[]> = {
  QN_VISITS_IF: ofVisit('ID'),
  QN_VISITS_IE: ofVisit('ID'),
  QN_VISIT_ESTATES: ofVisit('ID_VISIT'),
  QN_VISIT_FICHIERS: ofVisit('ID_VISIT_IF'),
  QN_VISIT_FINAL_STATEMENTS: ofVisit('ID_VISIT_IF'),
  QN_VISIT_METER_STATEMENTS: ofVisit('ID_VISIT_IF'),
  QN_VISIT_TENANT_STATEMENTS: ofVisit('ID_VISIT_IF'),
  QN_VISIT_ROOMS: ofHome,
  QN_VISIT_KEYS: ofHome,
  QN_VISIT_METERS: ofHome,
  QN_VISIT_EQUIPMENTS: ofHome,
  QN_VISIT_HISTORIZED_WORKS: ofHome,
  QN_VISIT_ROOM_BUILDING_TRADES: ofRoom,
  QN_VISIT_ROOM_COMPONENTS: ofRoom,
  QN_VISIT_ROOM_METERS: ofRoom,
  QN_VISIT_WORKS: ofRoomOrBelow,
  QN_VISIT_COMMENTS: [...ofRoomOrBelow, ...ofHome],
};

const VISIT_TABLES = ['QN_VISITS', ...Object.keys(PARENTS)];

/** The columns, the same in every table, that name a row which a device may have created. */
const LINKS: Record<string, string> = {
  ID_VISIT_ESTATE: 'QN_VISIT_ESTATES',
  ID_VISIT_ESTATE_ORIGIN: 'QN_VISIT_ESTATES',
  ID_VISIT_ROOM: 'QN_VISIT_ROOMS',
  ID_VISIT_ROOM_ORIGIN: 'QN_VISIT_ROOMS',
  ID_VISIT_ROOM_BUILDING_TRADE: 'QN_VISIT_ROOM_BUILDING_TRADES',
  ID_VISIT_ROOM_COMPONENT: 'QN_VISIT_ROOM_COMPONENTS',
};

/** The table whose row a column names, when devices create rows there. A file says it beside the number. */
export function linkedTable(column: string, row: Row): string | undefined {
  if (column !== 'REFID') return LINKS[column];
  return VISIT_TABLES.find((table) => table === row['REFTABLE']);
}

/** The columns of all tables that may name a row of this one. */
export function columnsThatName(table: string): string[] {
  return Object.keys(LINKS).filter((column) => LINKS[column] === table);
}

/** The condition, with the inspector as ?1, for the rows that an inspector's devices hold. */
export function heldBy(table: string): string {
  if (table === 'QN_VISITS') return 'ID_COWORKER = ?1';
  if (table === 'QNR_FICHIERS') return filesHeld();
  const links = PARENTS[table];
  return links
    ? `(${links.map((link) => `${link.column} IN (${rowsHeld(link.table)})`).join(' OR ')})`
    : '?1 IS NOT NULL';
}

/** The application writes 0 or an empty text as well as null where a row names no other. */
export function isLink(value: Value | undefined): boolean {
  return Number(value ?? 0) !== 0;
}

/**
 * The inspector to whose visits every link of a row leads; undefined when it has none, or one leads elsewhere or
 * nowhere. A link that the row as stored already has may have lost its end since, and is then passed over.
 */
export function inspectorOf(
  database: Database,
  table: string,
  row: Row,
  stored: Row = {},
): number | undefined {
  if (table === 'QN_VISITS') return Number(row['ID_COWORKER']);
  const inspectors = new Set<number | undefined>();
  for (const link of linksOf(table, row)) {
    const parent = database.get(`SELECT * FROM ${link.table} WHERE ID = ?`, row[link.column] ?? null);
    const inspector = parent && inspectorOf(database, link.table, parent, parent);
    if (inspector !== undefined || row[link.column] !== stored[link.column]) inspectors.add(inspector);
  }
  return inspectors.size === 1 ? [...inspectors][0] : undefined;
}

function linksOf(table: string, row: Row): Link[] {
  const fileOwner = table === 'QNR_FICHIERS' ? linkedTable('REFID', row) : undefined;
  const links = fileOwner ? [{ column: 'REFID', table: fileOwner }] : (PARENTS[table] ?? []);
  return links.filter(({ column }) => isLink(row[column]));
}

function rowsHeld(table: string): string {
  return `SELECT ID FROM ${table} WHERE ${heldBy(table)}`;
}

/**
 * The office's own files, and those of the inspector's visits. The application knows one picture or document
 * per row: when two devices have each sent one, devices get the last and the office keeps both.
 */
function filesHeld(): string {
  const ofVisits = VISIT_TABLES.map((table) => {
    const files = `FROM QNR_FICHIERS WHERE REFTABLE = '${table}'`;
    // Most tables have no files: asked first, that spares the search for their rows.
    return `SELECT MAX(ID) ${files} AND EXISTS (SELECT 1 ${files}) AND REFID IN (${rowsHeld(table)}) GROUP BY REFID`;
  });
  const names = VISIT_TABLES.map((table) => `'${table}'`).join(', ');
  return `(REFTABLE IS NULL OR REFTABLE NOT IN (${names}) OR ID IN (${ofVisits.join(' UNION ALL ')}))`;
}

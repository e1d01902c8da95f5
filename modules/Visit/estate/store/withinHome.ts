import type { SqlValue } from 'platform/database/statement';
import { quote } from 'orvane/db/sql';
import { levelOf, LEVELS, type Level, type Observed, type VisitChildElement } from 'visit/estate/elements';

/** A statement with its values. */
export type Query = readonly [sql: string, values: readonly SqlValue[]];

const ROOMS_OF = {
  visitEstate: 'SELECT ID FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = ?',
  visit:
    'SELECT ID FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE IN (SELECT ID FROM QN_VISIT_ESTATES WHERE ID_VISIT = ?)',
} as const;

const LEVEL_COLUMNS = [
  [LEVELS.visitRoom, 'ID_VISIT_ROOM'],
  [LEVELS.visitRoomBuildingTrade, 'ID_VISIT_ROOM_BUILDING_TRADE'],
  [LEVELS.visitRoomComponent, 'ID_VISIT_ROOM_COMPONENT'],
] as const;

/** The rows of a table that hang on the rooms of a visited home. */
export function inRooms(table: string, idVisitEstate: number | null): Query {
  return [`SELECT * FROM ${quote(table)} WHERE ID_VISIT_ROOM IN (${ROOMS_OF.visitEstate})`, [idVisitEstate]];
}

/** The rows of a table that hang on any of these elements, in the order in which they were made. */
export function onAny(table: string, elements: readonly VisitChildElement[]): Query {
  const ids = (level: Level) =>
    JSON.stringify(
      elements.filter((each) => levelOf(each) === level).map((each: Observed) => each.get('id')),
    );
  const terms = LEVEL_COLUMNS.map(([, column]) => `${column} IN (SELECT +value FROM json_each(?))`);
  return [
    `SELECT * FROM ${quote(table)} WHERE ${terms.join(' OR ')} ORDER BY ID`,
    LEVEL_COLUMNS.map(([level]) => ids(level)),
  ];
}

/** The rows of a table that hang on a home's rooms, then those on its building trades, then those on its components. */
export function onElements(
  table: string,
  of: keyof typeof ROOMS_OF,
  id: number | null,
  condition = 'TRUE',
): Query {
  const rooms = ROOMS_OF[of];
  const levels = [
    `ID_VISIT_ROOM IN (${rooms})`,
    `ID_VISIT_ROOM_BUILDING_TRADE IN (SELECT ID FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ID_VISIT_ROOM IN (${rooms}))`,
    `ID_VISIT_ROOM_COMPONENT IN (SELECT ID FROM QN_VISIT_ROOM_COMPONENTS WHERE ID_VISIT_ROOM IN (${rooms}))`,
  ];
  // A row that names two levels comes once, with the first.
  const selections = levels.map((level, rank) => {
    const notBefore = levels.slice(0, rank).map((earlier) => ` AND (${earlier}) IS NOT TRUE`);
    return `SELECT * FROM ${quote(table)} WHERE ${condition} AND ${level}${notBefore.join('')}`;
  });
  return [selections.join(' UNION ALL ').replaceAll('?', '?1'), [id]];
}

/*
 * Reads back what a visit has recorded in one home, in a form that can be compared between two
 * homes. A first query part names each room, trade and component by its place, and comments and
 * works are then joined to those places; keys and meters hang on the home itself and are read
 * directly.
 */
import type { Row } from 'platform/database/statement';

/**
 * A missing state is spelled "null", so that it shows in the text: worn, formerly good and
 * finished gives "2 1 1".
 */
const STATES = (row: string) =>
  `format('%s %s %s', ifnull(${row}.ID_GENERAL_STATE, 'null'), ifnull(${row}.ID_PREV_GENERAL_STATE, 'null'), ${row}.FINISHED)`;

/** For tests: all that is recorded in a visited home, told by the catalogue's codes, since rows' numbers differ. */
export async function contentOf(rows: (sql: string) => Promise<readonly Row[]>, home: number) {
  // Rows are sorted by the very columns that are selected, so neither their numbers nor the order
  // of insertion shows in a comparison.
  const read = (columns: string, from: string) =>
    rows(`
      WITH rooms AS (
        SELECT v.ID, k.CODE AS PLACE, ${STATES('v')} AS STATES FROM QN_VISIT_ROOMS v JOIN QN_ROOMS k ON k.ID = v.ID_ROOM
        WHERE v.ID_VISIT_ESTATE = ${home}
      ), elements AS (
        SELECT 'room' AS LEVEL, * FROM rooms
        UNION ALL SELECT 'trade', v.ID, r.PLACE || ' trade ' || k.CODE, ${STATES('v')}
          FROM QN_VISIT_ROOM_BUILDING_TRADES v JOIN rooms r ON r.ID = v.ID_VISIT_ROOM
          JOIN QN_BUILDING_TRADES k ON k.ID = v.ID_BUILDING_TRADE
        UNION ALL SELECT 'component', v.ID, r.PLACE || ' component ' || k.CODE, ${STATES('v')}
          FROM QN_VISIT_ROOM_COMPONENTS v JOIN rooms r ON r.ID = v.ID_VISIT_ROOM
          JOIN QN_COMPONENTS k ON k.ID = v.ID_COMPONENT
      ), places AS (SELECT * FROM elements UNION ALL SELECT 'home', ${home}, 'home', NULL)
      SELECT ${columns} FROM ${from} ORDER BY ${columns}`);
  // Numbers repeat from table to table, so the level decides which column must match. A level
  // without a branch gives NULL and joins nothing: works are thus never looked up on the home,
  // while comments add that branch.
  const placed = (table: string, more = '') =>
    `${table} d JOIN places p ON p.ID = CASE LEVEL WHEN 'room' THEN ID_VISIT_ROOM ${more}
       WHEN 'trade' THEN ID_VISIT_ROOM_BUILDING_TRADE WHEN 'component' THEN ID_VISIT_ROOM_COMPONENT END`;
  const ofHome = `WHERE ID_VISIT_ESTATE = ${home}`;
  return {
    elements: await read('PLACE, STATES', 'elements'),
    comments: await read(
      'PLACE, d.TYPE, COMMENT, DONNEES',
      `${placed('QN_VISIT_COMMENTS', `WHEN 'home' THEN ID_VISIT_ESTATE`)}
       LEFT JOIN QNR_FICHIERS ON REFTABLE = 'QN_VISIT_COMMENTS' AND REFID = d.ID`,
    ),
    works: await read(
      'PLACE, TYPE, ID_PRICE_SCHEDULE_LINE, TOTAL_AMOUNT, TENANT_AMOUNT',
      placed('QN_VISIT_WORKS'),
    ),
    keys: await read('ID_KEY, GIVEN_QUANTITY, RETURNED_QUANTITY', `QN_VISIT_KEYS ${ofHome}`),
    meters: await read('ID_METER, ID_METER_TYPE, PREV_VALUE, CURRENT_VALUE', `QN_VISIT_METERS ${ofHome}`),
  };
}

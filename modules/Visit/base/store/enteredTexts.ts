import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import { MADE_ON_DEVICE } from 'orvane/db/AbstractSqlStore';
import { quote } from 'orvane/db/sql';

/**
 * What no inspector enters, or what changes by itself: ids with an import, amounts and shares with prices and wear,
 * earlier states and indexes with a transfer. The tenant's contact details come from the office as well.
 */
const NOT_ENTERED =
  /^ID(?!_GENERAL_STATE|_LOCALIZATION|_METER_LOCATION|_LEAVING_REASON)|PREV|AMOUNT|DISCOUNT|TENANT_PART|SINISTER|^(TRANSFER|FIRST_NAME|LAST_NAME|NEW_TENANT|LOCALITY|HOST|EMAIL)/;

const DECIDED_SHARE = `iif(CHANGED, TENANT_PART, '')`;
const PHOTO = `(SELECT max(DATE) FROM QNR_FICHIERS WHERE REFTABLE = 'QN_VISIT_COMMENTS' AND REFID = entry.ID)`;

/** A room without any trade gets one as soon as it is looked at. */
const BEARS_SOMETHING = `(ID_GENERAL_STATE OR FINISHED OR NOT ${MADE_ON_DEVICE})`;

/** The parts of the query that name elements, and how the rows of other tables name these. */
const PLACES = {
  homes: 'ID_VISIT_ESTATE',
  rooms: 'ID_VISIT_ROOM',
  trades: 'ID_VISIT_ROOM_BUILDING_TRADE',
  components: 'ID_VISIT_ROOM_COMPONENT',
} as const;

type Place = keyof typeof PLACES;

/** The query for the ids of the chosen visits, each with all that an inspector can enter there as one text. */
export default function enteredTexts(choice: string, tableInfo: TableInfoAdapter): string {
  // By name and without the empty ones, so that a column which the office adds changes nothing.
  const text = (table: string, more: string[] = []) => {
    const columns = [...tableInfo.getSpecialFields(table).keys()].filter((name) => !NOT_ENTERED.test(name));
    const entered = columns.map((name) => `'${name} ' || nullif(${quote(name)}, '')`);
    return `concat_ws('|', ${[...entered, ...more].join()})`;
  };
  const on = (place: Place, table: string) =>
    `FROM ${table} entry JOIN ${place} place ON place.ID = entry.${PLACES[place]}`;
  const entries = (table: string, places: readonly Place[], ...more: string[]) =>
    places.map((place) => `SELECT ID_VISIT, ${text(table, more)} ENTRY ${on(place, table)}`);
  const [all, inside] = [Object.keys(PLACES) as Place[], ['rooms', 'trades', 'components'] as const];
  return `
    WITH homes AS (SELECT ID, ID_VISIT FROM QN_VISIT_ESTATES WHERE ID_VISIT ${choice}),
      rooms AS (SELECT entry.ID, ID_VISIT ${on('homes', 'QN_VISIT_ROOMS')}),
      trades AS (SELECT entry.ID, ID_VISIT ${on('rooms', 'QN_VISIT_ROOM_BUILDING_TRADES')}),
      components AS (SELECT entry.ID, ID_VISIT ${on('rooms', 'QN_VISIT_ROOM_COMPONENTS')})
    SELECT ID_VISIT, group_concat(ENTRY, char(10) ORDER BY ENTRY) FROM (
      SELECT ID ID_VISIT, ${text('QN_VISITS_IF')} ENTRY FROM QN_VISITS_IF WHERE ID IN (SELECT ID_VISIT FROM homes)
      UNION ALL ${[
        ...entries('QN_VISIT_KEYS', ['homes']),
        ...entries('QN_VISIT_METERS', ['homes']),
        ...entries('QN_VISIT_ROOMS', ['homes']),
        ...entries('QN_VISIT_ROOM_COMPONENTS', ['rooms']),
        ...entries('QN_VISIT_COMMENTS', all, PHOTO),
        ...entries('QN_VISIT_WORKS', inside, DECIDED_SHARE),
        ...entries('QN_VISIT_ROOM_BUILDING_TRADES', ['rooms']).map(
          (sql) => `${sql} WHERE ${BEARS_SOMETHING}`,
        ),
      ].join(' UNION ALL ')}
    ) GROUP BY ID_VISIT`;
}

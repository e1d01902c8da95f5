/*
 * Measures how long the visit graph takes to load, beside plain SQL for the rows it is made of,
 * and how the listing's time grows with the number of estates. For the first two figures,
 * besideBareQueries gets a way to forget, the load itself and the texts of the bare queries. For
 * the growth, a second device has its estates multiplied, and the same timed listing is made for
 * both devices. The service keeps a cache, which has to be cleared before a load or there would be
 * little left to measure.
 */
import { quote } from 'orvane/db/sql';
import { besideBareQueries, EARLIER, openLargeDevice, timesAsLong, type Device } from './largeDevice';
import { time, type Figure } from './measure';

/** The tables that grow with the estates, each with its columns that hold a number of one of them. */
const GROWING = {
  QN_PATRIMOINES: ['ID', 'PARENT_ID', 'ADRESSE'],
  QNR_ADRESSES: ['ID'],
  QN_DETAILPAT_TYPE_A: ['ID', 'ID_GARDIEN'],
  QN_DETAILPAT_TYPE_L: ['ID'],
  QN_CONTRATS: ['ID'],
  QN_BAUX: ['ID', 'ID_CONTRAT', 'ID_LOGEMENT'],
  QN_COMPOSITION: ['ID_CONTRAT', 'ID_LOCATAIRE'],
  QNR_IDENTITES: ['ID', 'ADRESSE'],
};

/** The graph as the home screen and the visit sheet find it: empty. */
export async function measureGraph(device: Device): Promise<Figure[]> {
  const graph = await device.services.get('visit/visit-info-service');
  const listed = await besideBareQueries('visits listed', device, {
    forget: () => graph.clearCache(),
    load: () => graph.listCoworkerVisits(device.idCoworker),
    bare: rowsOfListing(device.idCoworker),
  });
  const loaded = await besideBareQueries('large home, graph', device, {
    // The visits are listed again here and not in `load`, so that the load is that of one visit's
    // content, starting from what a listing leaves behind.
    forget: () => {
      graph.clearCache();
      return graph.listCoworkerVisits(device.idCoworker);
    },
    load: async () => graph.getVisitContent(await graph.retrieveVisit(EARLIER)),
    bare: rowsOfContent(EARLIER),
  });
  const tenfold = await timesAsLong(
    'ten times the estates',
    { atMost: 1.5, beside: 'with a tenth of them' },
    await listing(await multiplyEstates(await openLargeDevice('tenfold'), 10)),
    await listing(device),
  );
  return [listed, tenfold, loaded];
}

/**
 * Gives a function that can be timed again and again: the service is fetched once, and the cache
 * is cleared before the clock starts.
 */
async function listing({ services, idCoworker }: Device) {
  const graph = await services.get('visit/visit-info-service');
  return () => {
    graph.clearCache();
    return time(() => graph.listCoworkerVisits(idCoworker));
  };
}

/** Copies the estates and their tenancies under other numbers. The inspector's visits stay as they are. */
async function multiplyEstates(device: Device, times: number): Promise<Device> {
  // The amounts added to the numbers: for 10 times, nine of them, from 10,000,000 to 90,000,000.
  // Estate 42 under parent 7 is copied as 10,000,042 under 10,000,007, and so on, so each copy
  // refers to its own kind. The numbers already there must stay below 10,000,000, or copies would
  // run into one another.
  const copies = JSON.stringify(Array.from({ length: times - 1 }, (_, rank) => (rank + 1) * 1e7));
  for (const [table, numbers] of Object.entries(GROWING)) {
    const columns = [...device.db.getTableInfo().getSpecialFields(table).keys()];
    // A null reference stays null, as null plus a number is null in SQL. Columns that are not
    // listed in GROWING keep their value, so copies share what those point to.
    const values = columns.map(
      (column) => `t.${quote(column)}${numbers.includes(column) ? ' + copy.value' : ''}`,
    );
    await device.db.query(
      `INSERT INTO ${table} (${columns.map(quote).join()}) SELECT ${values.join()} FROM json_each(?) copy CROSS JOIN ${table} t`,
      [copies],
    );
  }
  return device;
}

function rowsOfListing(idCoworker: number): string[] {
  const visits = `SELECT ID FROM QN_VISITS WHERE ID_COWORKER = ${idCoworker}`;
  const visited = `FROM QN_VISIT_ESTATES WHERE ID_VISIT IN (${visits})`;
  const agreements = `SELECT ID_CONTRAT FROM QN_VISITS_IF WHERE ID IN (${visits})`;
  // The visited estates and all that stand above them. UNION, unlike UNION ALL, drops numbers
  // already found, so a parent shared by many estates is followed once. A null parent matches no
  // row and ends its branch.
  const estates = `WITH RECURSIVE chain (ID) AS (
    SELECT ID_PATRIMOINE ${visited} UNION SELECT PARENT_ID FROM QN_PATRIMOINES JOIN chain USING (ID)) SELECT ID FROM chain`;
  // The query with `lag` gives, for each visit to an estate, the one before it there, whoever made
  // it; `WHERE PREVIOUS` drops first visits, which have none.
  return [
    `SELECT * FROM QN_VISITS WHERE ID_COWORKER = ${idCoworker} ORDER BY VISIT_DATE, VISIT_TIME`,
    `SELECT * FROM QN_VISITS_IF WHERE ID IN (${visits})`,
    `SELECT * ${visited}`,
    `SELECT * FROM (SELECT v.ID, lag(v.ID) OVER (PARTITION BY ID_PATRIMOINE ORDER BY VISIT_DATE, VISIT_TIME) PREVIOUS
      FROM QN_VISITS v JOIN QN_VISIT_ESTATES ON ID_VISIT = v.ID) WHERE PREVIOUS`,
    `SELECT * FROM QN_VISIT_KEYS WHERE ID_VISIT_ESTATE IN (SELECT ID ${visited})`,
    `SELECT * FROM QN_CONTRATS WHERE ID IN (${agreements})`,
    `SELECT * FROM QN_BAUX WHERE ID_CONTRAT IN (${agreements})`,
    `SELECT * FROM QN_COMPOSITION WHERE ID_CONTRAT IN (${agreements})`,
    `SELECT * FROM QNR_IDENTITES WHERE ID IN (SELECT ID_LOCATAIRE FROM QN_COMPOSITION WHERE ID_CONTRAT IN (${agreements})
      UNION SELECT ID_GARDIEN FROM QN_DETAILPAT_TYPE_A WHERE ID IN (${estates}))`,
    `SELECT * FROM QN_PATRIMOINES WHERE ID IN (${estates})`,
    `SELECT * FROM QNR_ADRESSES WHERE ID IN (SELECT ADRESSE FROM QN_PATRIMOINES WHERE ID IN (${estates}))`,
    `SELECT * FROM QN_DETAILPAT_TYPE_A WHERE ID IN (${estates})`,
    `SELECT * FROM QN_DETAILPAT_TYPE_L WHERE ID IN (SELECT ID_PATRIMOINE ${visited})`,
    ...whole('QNR_CIVILITES', 'QN_LEAVING_REASONS', 'QN_TYPES_LOGEMENTS', 'QN_KEYS'),
  ];
}

function rowsOfContent(idVisit: number): string[] {
  // The `=` takes a single estate: if a visit had several, only the rooms of one would be read.
  const rooms = `FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = (SELECT ID FROM QN_VISIT_ESTATES WHERE ID_VISIT = ${idVisit})`;
  const inRooms = `ID_VISIT_ROOM IN (SELECT ID ${rooms})`;
  // A work or a comment may hang on a room, on a trade in it or on a component in it. The ORs
  // stand bare, so this has to be the whole of a WHERE; beside an AND it would need parentheses.
  const onElements = `${inRooms}
    OR ID_VISIT_ROOM_BUILDING_TRADE IN (SELECT ID FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ${inRooms})
    OR ID_VISIT_ROOM_COMPONENT IN (SELECT ID FROM QN_VISIT_ROOM_COMPONENTS WHERE ${inRooms})`;
  const lines = `FROM QN_PRICE_SCHEDULE_LINES WHERE ID IN (SELECT ID_PRICE_SCHEDULE_LINE FROM QN_VISIT_WORKS WHERE ${onElements})`;
  return [
    `SELECT * ${rooms}`,
    ...['METERS', 'BUILDING_TRADES', 'COMPONENTS'].map(
      (kind) => `SELECT * FROM QN_VISIT_ROOM_${kind} WHERE ${inRooms}`,
    ),
    ...['WORKS', 'COMMENTS'].map((kind) => `SELECT * FROM QN_VISIT_${kind} WHERE ${onElements}`),
    `SELECT ID, NOM, TYPE, TAILLE, REFTABLE, REFID, REFSUBID, DATE FROM QNR_FICHIERS
      WHERE REFTABLE = 'QN_VISIT_COMMENTS' AND REFID IN (SELECT ID FROM QN_VISIT_COMMENTS WHERE ${onElements})`,
    ...['QN_ROOMS', 'QN_BUILDING_TRADES'].map(
      (table) =>
        `SELECT * FROM QNR_FICHIERS WHERE REFTABLE = 'QN_PICTOGRAMS' AND REFID IN (SELECT ID_PICTOGRAM FROM ${table})`,
    ),
    `SELECT * ${lines}`,
    `SELECT * FROM QN_ARTICLES WHERE ID IN (SELECT ID_ARTICLE ${lines})`,
    `SELECT * FROM QN_ARTICLE_COMPONENTS WHERE ID_ARTICLE IN (SELECT ID_ARTICLE ${lines})`,
    ...whole('QN_ROOMS', 'QN_ROOM_MODELS', 'QN_ROOM_MODEL_COMPONENTS', 'QN_BUILDING_TRADES', 'QN_COMPONENTS'),
    ...whole('QN_GENERAL_STATES', 'QN_LOCALIZATIONS', 'QN_MEASUREMENT_UNITS', 'QN_VAT', 'QN_PRICE_SCHEDULES'),
  ];
}

function whole(...tables: string[]): string[] {
  return tables.map((table) => `SELECT * FROM ${table}`);
}

/*
 * Builds the demonstration agency as plain rows by table and checks it as one would a database:
 * columns against the schema, keys, links between rows, then the sums, files and stories that the
 * rows should tell. The helpers climb the links, from a work up to its visit, from there to the
 * home and on to the company. They take the data set as a last argument, which falls back to the
 * agency of one Saturday. The second suite makes an agency for each of several awkward days and
 * has to hand it to each helper, or the Saturday one is read instead. The data sets are shared
 * between tests, so the helpers only read them.
 */
import { describe, expect, it } from 'vitest';
import schema from '../schema.json' with { type: 'json' };
import { accounts, demonstration } from './index.ts';
import type { Row } from './Register.ts';
import { CLAIRE } from './staff.ts';
import { transferPairs, visitNumbers } from './visitNumbers.ts';

/**
 * The cast lets any table name serve as an index. `key` is a list of column names parted by a
 * comma and a space.
 */
const tables = schema as unknown as Record<string, { key: string; columns: Record<string, string> }>;
const SATURDAY = '2026-12-26';
/**
 * Without a zone the text is read as local time, so the day is the same wherever the tests run.
 */
const agency = demonstration(new Date(`${SATURDAY}T09:30`));

/** The table whose row each column names. Where tables differ, the table's own name comes before the column. */
const targets: Record<string, string> = {
  ADRESSE: 'QNR_ADRESSES',
  ID_ARTICLE: 'QN_ARTICLES',
  ID_BUILDING_TRADE: 'QN_BUILDING_TRADES',
  ID_BUILDING_TRADE_PARENT: 'QN_BUILDING_TRADES',
  ID_CIVILITE: 'QNR_CIVILITES',
  ID_COMPANY: 'QN_PATRIMOINES',
  ID_COMPONENT: 'QN_COMPONENTS',
  ID_COMPONENT_CATEGORY: 'QN_COMPONENT_CATEGORIES',
  ID_CONTRAT: 'QN_CONTRATS',
  ID_COWORKER: 'QNR_IDENTITES',
  ID_DILAPIDATION_SCALE: 'QN_DILAPIDATION_SCALES',
  ID_EQUIPMENT: 'QN_EQUIPMENTS',
  ID_ESTATE: 'QN_PATRIMOINES',
  ID_ESTATE_ROOM: 'QN_ESTATE_ROOMS',
  ID_ESTATE_ROOM_COMPONENT: 'QN_ESTATE_ROOM_COMPONENTS',
  ID_FOURNISSEUR: 'QNR_IDENTITES',
  ID_GARDIEN: 'QNR_IDENTITES',
  ID_GENERAL_STATE: 'QN_GENERAL_STATES',
  ID_HOUSING_MODEL: 'QN_HOUSING_MODELS',
  ID_HOUSING_MODEL_ROOM: 'QN_HOUSING_MODEL_ROOMS',
  ID_KEY: 'QN_KEYS',
  ID_LEAVING_REASON: 'QN_LEAVING_REASONS',
  ID_LOCALIZATION: 'QN_LOCALIZATIONS',
  ID_LOCATAIRE: 'QNR_IDENTITES',
  ID_LOGEMENT: 'QN_PATRIMOINES',
  ID_MEASUREMENT_UNIT: 'QN_MEASUREMENT_UNITS',
  ID_METER: 'QN_METERS',
  ID_METER_LOCATION: 'QN_METER_LOCATIONS',
  ID_METER_TYPE: 'QN_METER_TYPES',
  ID_METER_TYPE_NATURE: 'QN_METER_TYPE_NATURES',
  ID_PATRIMOINE: 'QN_PATRIMOINES',
  ID_PREV_GENERAL_STATE: 'QN_GENERAL_STATES',
  ID_PRICE_SCHEDULE: 'QN_PRICE_SCHEDULES',
  ID_PRICE_SCHEDULE_LINE: 'QN_PRICE_SCHEDULE_LINES',
  ID_PRINT_NATURE: 'QN_PRINT_NATURES',
  ID_PRINT_POSITION: 'QN_PRINT_POSITIONS',
  ID_PRINT_TEXT: 'QN_PRINT_TEXTS',
  ID_PRINT_TYPE: 'QN_PRINT_TYPES',
  ID_ROOM: 'QN_ROOMS',
  ID_ROOM_MODEL: 'QN_ROOM_MODELS',
  ID_SOCIETE: 'QN_PATRIMOINES',
  ID_STATUS: 'QN_VISITS_STATUS',
  ID_TYPE: 'QN_VISITS_TYPES',
  ID_TYPE_LOGEMENT: 'QN_TYPES_LOGEMENTS',
  ID_VAT: 'QN_VAT',
  ID_VISIT: 'QN_VISITS',
  ID_VISIT_ESTATE: 'QN_VISIT_ESTATES',
  ID_VISIT_ESTATE_ORIGIN: 'QN_VISIT_ESTATES',
  ID_VISIT_IE_TYPE: 'QN_VISIT_IE_TYPES',
  ID_VISIT_IF: 'QN_VISITS_IF',
  ID_VISIT_IF_TYPE: 'QN_VISITS_IF_TYPES',
  ID_VISIT_ROOM: 'QN_VISIT_ROOMS',
  ID_VISIT_ROOM_BUILDING_TRADE: 'QN_VISIT_ROOM_BUILDING_TRADES',
  ID_VISIT_ROOM_COMPONENT: 'QN_VISIT_ROOM_COMPONENTS',
  ID_VISIT_ROOM_ORIGIN: 'QN_VISIT_ROOMS',
  PARENT_ID: 'QN_PATRIMOINES',
  'QN_DETAILPAT_TYPE_A.ID': 'QN_PATRIMOINES',
  'QN_DETAILPAT_TYPE_L.ID': 'QN_PATRIMOINES',
  'QN_VISITS_IE.ID': 'QN_VISITS',
  'QN_VISITS_IF.ID': 'QN_VISITS',
};

/** Numbers that name no row of a shared table. */
const free = ['ID', 'ID_CATEGORIE_LOGEMENT', 'ID_DILAPIDATION', 'ID_PRINT_APPLICATION', 'ID_UTILISATEUR'];

/**
 * Yields the whole row beside each value, since some columns can only be judged by a neighbour:
 * `REFTABLE` says what `REFID` points to.
 */
function* values(): Generator<{ table: string; column: string; value: Row[string] | undefined; row: Row }> {
  for (const [table, rows] of Object.entries(agency)) {
    for (const row of rows) {
      for (const [column, value] of Object.entries(row)) yield { table, column, value, row };
    }
  }
}

/**
 * Compares strictly, so 1 does not find '1'. Without wanted values it gives the whole table, and
 * for an unknown table an empty list; use `only` where a row has to exist.
 */
function rowsOf(table: string, values: Partial<Row> = {}, made = agency): Row[] {
  const wanted = Object.entries(values);
  return (made[table] ?? []).filter((row) => wanted.every(([column, value]) => row[column] === value));
}

/**
 * Throws on two rows as well as on none, so a filter that is too loose is noticed. Several tests
 * call it for that check alone.
 */
function only(table: string, values: Partial<Row>, made = agency): Row {
  const [row, ...others] = rowsOf(table, values, made);
  if (!row || others.length > 0) throw new Error(`Not one row of ${table} has ${JSON.stringify(values)}.`);
  return row;
}

/** The row that a column names. */
function follow(row: Row, column: string, made = agency): Row {
  // A column missing from `targets` leads to an empty table name, and so to the error of `only`.
  const table = targets[column] ?? '';
  // Rows stand in the order of their numbers, which spares a search.
  const guess = made[table]?.[Number(row[column]) - 1];
  // Number 7 is looked for at index 6. The number is compared because the place is just a guess:
  // where a table has gaps, the search takes over. An empty link finds nothing and throws.
  return guess && guess['ID'] === row[column] ? guess : only(table, { ID: row[column] }, made);
}

/** A visit with the columns of its record. */
function numbered(number: string, made = agency): Row {
  // The record is spread last, so its `TYPE` (such as PO or I) replaces the one of `QN_VISITS`,
  // which is IF for these visits. A visit without such a record keeps its own columns alone.
  const visit = only('QN_VISITS', { LABEL: number }, made);
  return { ...visit, ...rowsOf('QN_VISITS_IF', { ID: visit['ID'] }, made)[0] };
}

/** The visit that an observation, a work or a component is part of. */
function visitOf(row: Row, made = agency): Row {
  // From the innermost level to the outermost. The first link that is filled wins, so a work on a
  // component climbs by way of that component.
  const links = [
    'ID_VISIT_ROOM_COMPONENT',
    'ID_VISIT_ROOM_BUILDING_TRADE',
    'ID_VISIT_ROOM',
    'ID_VISIT_ESTATE',
  ];
  const link = links.find((column) => row[column]);
  // Climbs one level per call, until a row has none of the links and names its visit itself.
  return link ? visitOf(follow(row, link, made), made) : follow(row, 'ID_VISIT', made);
}

/**
 * Looks in the Saturday agency alone; tests of another day have to call `visitOf` with their own
 * data.
 */
function partsOf(number: string, table: string, values: Partial<Row> = {}): Row[] {
  return rowsOf(table, values).filter((row) => visitOf(row)['LABEL'] === number);
}

function companyOf(visit: Row, made = agency): Row {
  return levelOf(visit, 'S', made);
}

/** The company, the programme or whatever else the visited home is part of. */
function levelOf(visit: Row, type: string, made = agency): Row {
  let estate = follow(visit, 'ID_ESTATE', made);
  // Starts with the visited estate itself, which may already be of the wanted type. If no level
  // is, the climb ends at the top, where there is no parent to follow and `only` throws.
  while (estate['TYPE'] !== type) estate = follow(estate, 'PARENT_ID', made);
  return estate;
}

/**
 * Throws when the company lacks the key, so a missing parameter is never taken for an empty one.
 */
function parameter(company: Row, key: string, made = agency): Row[string] | undefined {
  return only('QNM_APPLICATION_PARAMS', { ID_SOCIETE: company['ID'], KEY: key }, made)['VALUE'];
}

/** Of the visited home, whatever else the agreement covers. */
function leaseOf(visit: Row, made = agency): Row {
  const { ID_CONTRAT, ID_ESTATE } = visit;
  return only('QN_BAUX', { ID_CONTRAT, ID_LOGEMENT: ID_ESTATE }, made);
}

/**
 * Amounts carry a sign: one below zero is money owed to the tenant. Null counts as 0.
 */
function sum(rows: Row[]): number {
  return rows.reduce((total, row) => total + Number(row['TENANT_AMOUNT']), 0);
}

/** The tenant's share on the day of a visit, as a tablet reads it from the scales. */
function wearShare(component: Row, lease: Row, day: string): number {
  // Counts both the first and the last day: from 1 January to 31 December 2026 makes 364 + 1 = 365
  // days. Dates without a time are read as UTC, so a change of the clocks cannot add or take an
  // hour.
  const days = (since: unknown) => (Date.parse(day) - Date.parse(String(since))) / 86_400_000 + 1;
  const group = follow(follow(component, 'ID_COMPONENT'), 'ID_COMPONENT_CATEGORY')['ID_DILAPIDATION'];
  // A component whose category has no wear group does not lose value, so the tenant bears all.
  if (!group) return 100;
  // Whole years of 365 days, leap days not allowed for.
  const stay = Math.floor(days(lease['DATE_DEBUT']) / 365);
  // The first scale that fits is taken, so their order counts. One of type O fits up to and
  // including its longest stay: with a maximum of 2, a stay of 2 years fits and one of 3 moves on
  // to the next scale.
  const scale = rowsOf('QN_DILAPIDATION_SCALES', { ID_DILAPIDATION: group }).find(
    ({ TYPE, MAX_OCCUPATION }) => TYPE !== 'O' || stay <= Number(MAX_OCCUPATION),
  );
  const years = days(component['COMMISSIONING_DATE']) / 365;
  // The last line already begun, which needs the lines in rising order of `START_YEAR`. An age
  // equal to a start belongs to the line that starts there.
  const line = rowsOf('QN_DILAPIDATION_SCALE_LINES', { ID_DILAPIDATION_SCALE: scale?.['ID'] }).findLast(
    ({ START_YEAR }) => Number(START_YEAR) <= years,
  );
  // Gives NaN when no line was found, so the share cannot pass for a real 0.
  const value = (column: string) => Number(line?.[column]);
  // How far the age has got through the line, from 0 to 1. A line from year 2 at 80 % to year 6 at
  // 40 % gives 0.75 after 5 years, hence 80 × 0.25 + 40 × 0.75 = 50 %. A line without an end year
  // stays at its first percentage.
  const gone = value('END_YEAR') && (years - value('START_YEAR')) / (value('END_YEAR') - value('START_YEAR'));
  return Math.round(value('IMPUTATION_PERCENTAGE') * (1 - gone) + value('END_IMPUTATION_PERCENTAGE') * gone);
}

describe('the demonstration agency', () => {
  it('fills every column of tables that exist, and no other', () => {
    for (const [table, rows] of Object.entries(agency)) {
      // An unknown table has no columns here, so its rows all count as odd.
      const columns = Object.keys(tables[table]?.columns ?? {}).sort();
      const odd = rows.find((row) => Object.keys(row).sort().join() !== columns.join());
      // Shows the columns of the first odd row when it fails, and the table as the message.
      expect(odd && Object.keys(odd).sort(), table).toBeUndefined();
    }
  });

  it('gives each row a key of its own', () => {
    for (const [table, rows] of Object.entries(agency)) {
      // A key may span several columns, whose values are then compared together.
      const key = tables[table]?.key.split(', ') ?? [];
      const keys = new Set(rows.map((row) => key.map((column) => row[column]).join('|')));
      expect(keys.size, table).toBe(rows.length);
    }
  });

  it('links only to rows that exist', () => {
    const known = new Map(
      Object.entries(agency).map(([table, rows]) => [table, new Set(rows.map((row) => row['ID']))]),
    );
    // A pictogram is known by its file alone: the `REFID` of that file is the number that
    // `ID_PICTOGRAM` has to name.
    const pictograms = new Set(
      rowsOf('QNR_FICHIERS').flatMap((file) => (file['REFTABLE'] === 'QN_PICTOGRAMS' ? [file['REFID']] : [])),
    );
    // A set, so that a link broken in a hundred rows is reported once.
    const broken = new Set<string>();
    for (const { table, column, value, row } of values()) {
      if (value === null || value === undefined) continue;
      const isFile = table === 'QNR_FICHIERS' && column === 'REFID' && row['REFTABLE'] !== 'QN_PICTOGRAMS';
      // A file names its table in the row itself. For the rest, an entry for this very table goes
      // before the general one: that is how `ID` can be a link in `QN_VISITS_IF` and a plain
      // number elsewhere.
      const target = isFile ? String(row['REFTABLE']) : (targets[`${table}.${column}`] ?? targets[column]);
      if (column === 'ID_PICTOGRAM' ? pictograms.has(value) : target && known.get(target)?.has(value))
        continue;
      // Also reports a column that starts with ID and is listed nowhere, so a new one has to be
      // entered in `targets` or in `free`.
      if (target || (column.startsWith('ID') && !free.includes(column)))
        broken.add(`${table}.${column}: ${value}`);
    }
    expect([...broken]).toEqual([]);
  });

  it('has one new and one old observation at most in each place', () => {
    // A place is the type together with all links. The row's own `ID` has no underscore and stays
    // out; with it, no two rows could ever be equal.
    const places = rowsOf('QN_VISIT_COMMENTS').map((comment) =>
      Object.keys(comment)
        .filter((column) => column === 'TYPE' || column.startsWith('ID_'))
        .map((column) => comment[column])
        .join('|'),
    );
    expect(new Set(places).size).toBe(places.length);
  });

  it('writes days and times as the application reads them', () => {
    // An engine may read 30 February as a day in March, so the date has to come back as it went
    // in. The Z keeps the local zone from shifting it.
    const isDay = (text: string) => {
      const date = new Date(`${text}T00:00:00Z`);
      return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(text);
    };
    const wrong = [...values()].filter(({ column, value }) => {
      // Both null and the zero date stand for no date.
      if (value === null || value === '0000-00-00') return false;
      if (column === 'VISIT_TIME') return !/^([01]\d|2[0-3]):[0-5]\d$/.test(String(value));
      // Takes DATE as a whole word of the name, as in `DATE_DEBUT`, and names such as `DATEMES`.
      return /(^|_)DATE(_|$)|^DATEM/.test(column) && !isDay(String(value));
    });
    expect(wrong).toEqual([]);
  });

  it('is the same whenever it is made on one day', () => {
    // Months count from 0, so this is 26 December, at another hour. Anything drawn from the clock
    // or from chance would differ.
    expect(demonstration(new Date(2026, 11, 26, 18))).toEqual(agency);
  });

  it('gives the accounts the persons of their names', () => {
    for (const { user } of accounts) {
      expect(rowsOf('QNR_IDENTITES')).toContainEqual(expect.objectContaining(user));
    }
  });

  it('has two companies that agree on nothing but the name of their schedule for reports', () => {
    const [first = {}, second = {}] = rowsOf('QN_PATRIMOINES', { TYPE: 'S' });
    const keys = new Set(rowsOf('QNM_APPLICATION_PARAMS').map((row) => String(row['KEY'])));
    expect(keys.size).toBeGreaterThan(20);
    // `parameter` throws if either company lacks a key, so this also proves that both have the
    // same keys.
    expect([...keys].filter((key) => parameter(first, key) === parameter(second, key))).toEqual([
      'BORDEREAU_EDL',
    ]);
  });

  it('fits homes and models from the catalogue of their own company', () => {
    const owner = (row: Row) => follow(row, 'ID_COMPONENT')['ID_SOCIETE'];
    const inHomes = rowsOf('QN_VISIT_ROOM_COMPONENTS').filter(
      (row) => owner(row) !== companyOf(visitOf(row))['ID'],
    );
    const inModels = rowsOf('QN_ROOM_MODEL_COMPONENTS').filter((row) => {
      // A component of a model hangs either on a room model or on a room of a housing model, and
      // the company is found by whichever link is filled.
      const model = row['ID_ROOM_MODEL']
        ? follow(row, 'ID_ROOM_MODEL')
        : follow(follow(row, 'ID_HOUSING_MODEL_ROOM'), 'ID_HOUSING_MODEL');
      return owner(row) !== model['ID_SOCIETE'];
    });
    expect([...inHomes, ...inModels]).toEqual([]);
  });

  it('prices each work by its line, and charges the share that the wear scales give', () => {
    for (const work of rowsOf('QN_VISIT_WORKS')) {
      const line = follow(work, 'ID_PRICE_SCHEDULE_LINE');
      // Half an hour at 40 with supplies of 10 makes 30 net; with a VAT rate of 10 that is 33, and
      // for a quantity of 2 it is 66.
      const net = Number(line['EXECUTION_TIME']) * Number(line['HOURLY_COST']) + Number(line['SUPPLY_COST']);
      const gross = net * (1 + Number(follow(line, 'ID_VAT')['RATE']) / 100);
      // Rounded once, after the quantity; rounding the unit price first could shift the total by
      // some cents.
      const total = Number((gross * Number(work['QUANTITY'])).toFixed(2));
      const visit = numbered(String(visitOf(work)['LABEL']));
      // Wear lowers the share only for a work on a component that is not marked as a
      // deterioration. Works on a room or a trade are charged in full.
      const share =
        work['ID_VISIT_ROOM_COMPONENT'] && !work['DETERIORATION']
          ? wearShare(follow(work, 'ID_VISIT_ROOM_COMPONENT'), leaseOf(visit), String(visit['VISIT_DATE']))
          : 100;
      // The share is taken from the rounded total. A work of another type than T has no share, and
      // an amount of 0 rather than null.
      expect(work).toMatchObject({
        TOTAL_AMOUNT: total,
        TENANT_PART: work['TYPE'] === 'T' ? share : null,
        TENANT_AMOUNT: work['TYPE'] === 'T' ? Number(((total * share) / 100).toFixed(2)) : 0,
      });
    }
  });

  it('shows works at every level with a discount of a tenth, and sub-trades with and without their trade', () => {
    const repairs = partsOf(visitNumbers.repairs, 'QN_VISIT_WORKS', { TYPE: 'T' });
    for (const level of ['ID_VISIT_ROOM', 'ID_VISIT_ROOM_BUILDING_TRADE', 'ID_VISIT_ROOM_COMPONENT']) {
      expect(
        repairs.some((work) => work[level]),
        level,
      ).toBe(true);
    }
    // One decimal means a difference below 0.05, which leaves room for rounding.
    expect(numbered(visitNumbers.repairs)['COMMERCIAL_DISCOUNT']).toBeCloseTo(sum(repairs) / 10, 1);

    const trades = partsOf(visitNumbers.repairs, 'QN_VISIT_ROOM_BUILDING_TRADES');
    // For each sub-trade, whether its parent trade has a row in the same room. Both answers have
    // to occur.
    const besideTheirTrade = trades.flatMap((row) => {
      const parent = follow(row, 'ID_BUILDING_TRADE')['ID_BUILDING_TRADE_PARENT'];
      const isParent = (other: Row) =>
        other['ID_VISIT_ROOM'] === row['ID_VISIT_ROOM'] && other['ID_BUILDING_TRADE'] === parent;
      return parent ? [trades.some(isParent)] : [];
    });
    expect(new Set(besideTheirTrade)).toEqual(new Set([true, false]));
  });

  it('has whole JPEG files for photos: in the move-in, and of the surveyed programme and its addresses', () => {
    const photos = ['QN_VISIT_COMMENTS', 'QN_PATRIMOINES_FICHIERS'].flatMap((REFTABLE) =>
      rowsOf('QNR_FICHIERS', { REFTABLE }),
    );
    for (const { TYPE, DONNEES } of photos) {
      expect(TYPE).toBe('image/jpeg');
      // A JPEG starts with ffd8ff and ends with ffd9, so a file cut short fails.
      expect(Buffer.from(String(DONNEES), 'base64').toString('hex')).toMatch(/^ffd8ff.*ffd9$/);
    }
    const hasPhoto = (table: string, row: Row) =>
      photos.some(({ REFTABLE, REFID }) => REFTABLE === table && REFID === row['ID']);
    const observations = partsOf(visitNumbers.moveIn, 'QN_VISIT_COMMENTS');
    expect(observations.filter((row) => hasPhoto('QN_VISIT_COMMENTS', row)).length).toBeGreaterThan(4);

    const placed = rowsOf('QN_VISIT_ESTATES', { ID_VISIT: numbered(visitNumbers.census)['ID'] }).filter(
      (row) => row['LATITUDE'] && row['LONGITUDE'],
    );
    // In the order in which the census walks the tree, a parent before its children.
    expect(placed.map((row) => follow(row, 'ID_PATRIMOINE')['TYPE'])).toEqual(['P', 'A', 'A']);
    for (const { ID_PATRIMOINE } of placed) {
      expect(hasPhoto('QN_PATRIMOINES_FICHIERS', only('QN_PATRIMOINES_FICHIERS', { ID_PATRIMOINE }))).toBe(
        true,
      );
    }
  });

  it('has for each printed document a PDF of its visit, whose index finds its objects', () => {
    const printed = rowsOf('QN_VISIT_FICHIERS');
    // The set splits the text into its letters: each of the three statuses has to occur, and no
    // other.
    expect(new Set(printed.map((document) => document['STATUS']))).toEqual(new Set('SRP'));
    for (const { ID, ID_VISIT_IF } of printed) {
      const file = only('QNR_FICHIERS', {
        REFTABLE: 'QN_VISIT_FICHIERS',
        REFID: ID,
        TYPE: 'application/pdf',
      });
      // Latin-1 makes one character of each byte, so places in this text equal the byte offsets
      // that a PDF index holds.
      const content = Buffer.from(String(file['DONNEES']), 'base64').toString('latin1');
      expect(content).toContain(`(EDL n° ${only('QN_VISITS', { ID: ID_VISIT_IF })['LABEL']})`);
      // Holds for the whole file, so a genuine question mark in a text would fail too.
      expect(content, 'a letter that the fonts lack').not.toContain('?');
      // The number after `startxref` is where the index begins. Without one the slice is the whole
      // file, which fails the next check.
      const index = content.slice(Number(/startxref\n(\d+)\n%%EOF\n$/.exec(content)?.[1]));
      expect(index).toMatch(/^xref\n/);
      // Entries ending in n are objects in use; the free ones end in f and are left out.
      const places = [...index.matchAll(/^(\d{10}) 00000 n/gm)].map(([, place]) => Number(place));
      // Compares in order too, so the objects have to stand in the file in the order of their
      // numbers.
      expect(places).toEqual([...content.matchAll(/^\d+ 0 obj$/gm)].map((object) => object.index));
    }
  });

  it('gives the surveyor a census in which every component finds the row of its own trade', () => {
    const census = numbered(visitNumbers.census);
    expect(accounts.find(({ user }) => user.ID === census['ID_COWORKER'])?.mobile).toBe(true);
    const components = partsOf(visitNumbers.census, 'QN_VISIT_ROOM_COMPONENTS');
    const levels = components.map((component) => {
      const { ID_BUILDING_TRADE } = follow(component, 'ID_COMPONENT');
      // Called for its error: the room needs exactly one row for the component's own trade, even
      // if that is a sub-trade.
      only('QN_VISIT_ROOM_BUILDING_TRADES', { ID_BUILDING_TRADE, ID_VISIT_ROOM: component['ID_VISIT_ROOM'] });
      return follow(follow(follow(component, 'ID_VISIT_ROOM'), 'ID_VISIT_ESTATE'), 'ID_PATRIMOINE')['TYPE'];
    });
    // Five letters, five levels: components have to turn up at each of them.
    expect(new Set(levels)).toEqual(new Set('PBAEL'));
  });
});

// Visits are dated from the day of making, so the same stories have to hold across a change of
// year, on days off and on a leap day.
describe.each([
  ['a Wednesday', '2026-07-15', '12:00'],
  ['a Sunday', '2027-01-03', '12:00'],
  ['a holiday', '2026-07-14', '12:00'],
  ['the last minute of a year', '2026-12-31', '23:59'],
  ['the first minute of a year', '2027-01-01', '00:00'],
  ['the day on which new prices come into use', '2027-02-01', '08:00'],
  ['a leap day', '2028-02-29', '12:00'],
])('the agency made on %s', (_, today, time) => {
  // Made while the tests are being collected, once for each day, and shared by the tests below.
  const made = demonstration(new Date(`${today}T${time}`));
  // Days run from year to day and hours have two digits, so comparing the texts puts the moments
  // in order.
  const moment = (visit: Row) => `${visit['VISIT_DATE']} ${visit['VISIT_TIME']}`;
  const inOrder = (values: Partial<Row>) =>
    rowsOf('QN_VISITS', values, made).sort((one, other) => moment(one).localeCompare(moment(other)));

  it('gives both inspectors visits today, of which one has begun', () => {
    // Relies on the inspectors being the first two accounts.
    for (const { user } of accounts.slice(0, 2)) {
      const visits = inOrder({ VISIT_DATE: today, ID_COWORKER: user.ID, STATUS: 'E' });
      expect(visits.length).toBeGreaterThan(1);
      // `only` throws for a visit without a record in `QN_VISITS_IF`, so these two may have no
      // other kind of visit under way today.
      expect(visits.filter(({ ID }) => only('QN_VISITS_IF', { ID }, made)['TRANSFER_FINISHED'])).toHaveLength(
        1,
      );
    }
  });

  it('begins Claire’s day, in which she works for both companies, with a move-out that can be settled', () => {
    const day = inOrder({ VISIT_DATE: today, ID_COWORKER: CLAIRE });
    expect(day[0]?.['LABEL']).toBe(visitNumbers.moveOut);
    // Rows are told apart by identity, which works because `follow` hands out the stored row and
    // not a copy.
    expect(new Set(day.map((visit) => companyOf(visit, made))).size).toBe(2);

    const moveOut = numbered(visitNumbers.moveOut, made);
    const { ID } = moveOut;
    const moveIn = numbered(visitNumbers.moveIn, made);
    expect(moveIn['ID_CONTRAT']).toBe(moveOut['ID_CONTRAT']);
    expect(leaseOf(moveOut, made)).toMatchObject({
      DATE_DEBUT: moveIn['VISIT_DATE'],
      DATE_FIN: today,
    });
    expect(rowsOf('QN_VISIT_FINAL_STATEMENTS', { ID_VISIT_IF: ID }, made)).not.toEqual([]);
    const lines = rowsOf('QN_VISIT_METER_STATEMENTS', { ID_VISIT_IF: ID }, made);
    expect(lines).not.toEqual([]);
    for (const line of lines) {
      const prices = rowsOf(
        'QN_METER_PRICING',
        { ID_METER_TYPE: follow(line, 'ID_METER', made)['ID_METER_TYPE'] },
        made,
      );
      // The meters of the move-out need a price in force by today and another still to come.
      expect(new Set(prices.map((price) => String(price['DATE']) <= today))).toEqual(new Set([true, false]));
    }
  });

  it('has a validated visit just before a waiting one for every rule of the transfer', () => {
    const rules = ['PO-O', 'PI-I', 'O-I', 'I-PO', 'I-O', 'I-V', 'V-V', 'PI-PI', 'PO-PO', 'B-HR'] as const;
    for (const rule of rules) {
      const [source = {}, destination = {}] = transferPairs[rule].map((number) => numbered(number, made));
      expect(`${source['TYPE']}-${destination['TYPE']}`).toBe(rule);
      expect(source, rule).toMatchObject({ STATUS: 'V', ID_COWORKER: CLAIRE });
      expect(destination, rule).toMatchObject({ STATUS: 'E', ID_COWORKER: CLAIRE, TRANSFER_FINISHED: 0 });
      // IF is the type in `QN_VISITS`; the finer type used in the rule comes from the record.
      const ofHome = inOrder({ ID_ESTATE: destination['ID_ESTATE'], TYPE: 'IF' }).map(
        (visit) => visit['LABEL'],
      );
      // The pair has to be the last two visits of the home, so adding a later visit there breaks
      // the rule's example.
      expect(ofHome.slice(-2), rule).toEqual(transferPairs[rule]);
    }
  });

  it('has put off a visit before a departure about which the office has learnt more since', () => {
    const [putOff, moveOut] = [visitNumbers.putOff, visitNumbers.afterPutOff].map((number) =>
      numbered(number, made),
    );
    const { ID_ESTATE, ID_CONTRAT } = moveOut ?? {};
    // The earliest visit of the home has to be the move-in, followed by just the two others.
    const [moveIn = {}, ...others] = inOrder({ ID_ESTATE });
    expect(putOff).toMatchObject({ TYPE: 'PO', STATUS: 'C', TRANSFER_FINISHED: 0, ID_CONTRAT });
    expect([others.map(({ LABEL }) => LABEL), moveIn['STATUS']]).toEqual([
      [putOff?.['LABEL'], moveOut?.['LABEL']],
      'V',
    ]);
    const before = only('QN_VISITS_IF', { ID: moveIn['ID'] }, made);
    // Each of these columns has to be filled at the departure and to differ from what the move-in
    // recorded.
    for (const column of ['ESTATE_SINISTER_QUANTITY', 'NEW_TENANT_CITY'])
      expect([null, before[column]], column).not.toContain(moveOut?.[column]);
  });

  it('has next year’s prices beside this year’s, for the company that charges its own', () => {
    const days = rowsOf('QN_VISITS', {}, made).map((visit) => String(visit['VISIT_DATE']));
    const [last = ''] = days.toSorted().toReversed();
    const schedules = rowsOf('QN_PRICE_SCHEDULES', { ACTIVE: 1, REFERENCE: 'BPU-EDL' }, made);
    // A schedule counts as in use if at least one of its lines starts by the day of the last
    // visit; next year's prices all start later.
    const pricesVisits = ({ ID }: Row) =>
      rowsOf('QN_PRICE_SCHEDULE_LINES', { ID_PRICE_SCHEDULE: ID }, made).some(
        (line) => String(line['START_DATE']) <= last,
      );
    expect(
      schedules.map((schedule) => [follow(schedule, 'ID_SOCIETE', made)['CODE'], pricesVisits(schedule)]),
    ).toEqual([
      ['RH', true],
      ['RH', false],
      ['LE', true],
    ]);
  });

  it('has one work alone whose price a tablet refuses', () => {
    const wrong = rowsOf('QN_VISIT_WORKS', {}, made).filter((work) => {
      const visit = visitOf(work, made);
      const company = companyOf(visit, made);
      const line = follow(work, 'ID_PRICE_SCHEDULE_LINE', made);
      const schedule = follow(line, 'ID_PRICE_SCHEDULE', made);
      const isReference = schedule['REFERENCE'] === parameter(company, 'BORDEREAU_EDL', made);
      const isNormal = parameter(company, 'TENANT_WORK_MODE', made) === 'NORMAL';
      const day = String(visit['VISIT_DATE']);
      // Refused are a schedule of another company or out of use, a day outside the line's dates,
      // and the wrong schedule for the company's mode. In NORMAL mode the tenant's works have to
      // come from the reference schedule; in any other mode no work may. A zero end date leaves
      // the line open.
      return (
        schedule['ID_SOCIETE'] !== company['ID'] ||
        !schedule['ACTIVE'] ||
        (isNormal ? work['TYPE'] === 'T' && !isReference : isReference) ||
        day < String(line['START_DATE']) ||
        (line['END_DATE'] !== '0000-00-00' && day > String(line['END_DATE']))
      );
    });
    expect(wrong.map((work) => visitOf(work, made)['LABEL'])).toEqual([visitNumbers.obsolete]);
  });

  it('has a garage without a lease, and a record that names who has left', () => {
    const garage = numbered(visitNumbers.garage, made);
    expect(rowsOf('QN_BAUX', { ID_LOGEMENT: garage['ID_ESTATE'] }, made)).toEqual([]);
    // The agreement exists but has no lease for the garage, so `leaseOf` would throw for this
    // visit.
    expect(rowsOf('QN_BAUX', { ID_CONTRAT: garage['ID_CONTRAT'] }, made)).not.toEqual([]);
    const { ID_CONTRAT, LAST_NAME, FIRST_NAME } = numbered(visitNumbers.refund, made);
    // The order of the rows counts: the present signatory comes first, the one who left second.
    const [last, former] = rowsOf('QN_COMPOSITION', { ID_CONTRAT, STATUT: 'P' }, made).map((signatory) =>
      follow(signatory, 'ID_LOCATAIRE', made),
    );
    expect(former).toMatchObject({ NOM: LAST_NAME, PRENOM: FIRST_NAME });
    expect(last).not.toMatchObject({ NOM: LAST_NAME, PRENOM: FIRST_NAME });
  });

  it('owes the tenant of the refund more than the meters add', () => {
    const visit = numbered(visitNumbers.refund, made);
    const { ID } = visit;
    const statements = ['FINAL', 'METER', 'TENANT'].map((kind) => `QN_VISIT_${kind}_STATEMENTS`);
    const byOffice = sum(statements.flatMap((table) => rowsOf(table, { ID_VISIT_IF: ID }, made)));
    const home = only('QN_VISIT_ESTATES', { ID_VISIT: ID }, made);
    const used = rowsOf('QN_VISIT_METERS', { ID_VISIT_ESTATE: home['ID'] }, made)
      .filter(
        (meter) => follow(follow(meter, 'ID_METER_TYPE', made), 'ID_METER_TYPE_NATURE', made)['CODE'] === 'O',
      )
      .map(({ ID_METER_TYPE, PREV_VALUE, CURRENT_VALUE }) => {
        const ofProgramme = { ID_METER_TYPE, ID_PATRIMOINE: levelOf(visit, 'P', made)['ID'] };
        // The latest price dated before today, given prices in order of date. One that starts
        // today is not yet used.
        const price = rowsOf('QN_METER_PRICING', ofProgramme, made).findLast(
          ({ DATE }) => String(DATE) < today,
        );
        // From 120 to 150 at a price of 4 makes 120. A missing price gives NaN, which fails the
        // check that follows.
        return {
          TENANT_AMOUNT: (Number(CURRENT_VALUE) - Number(PREV_VALUE)) * Number(price?.['UNIT_PRICE']),
        };
      });
    expect(sum(used)).toBeGreaterThan(0);
    // With -200 from the office and 120 from the meters, -80 remains: the tenant still gets money
    // back.
    expect(byOffice + sum(used)).toBeLessThan(0);
  });
});

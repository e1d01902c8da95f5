import { describe, expect, it } from 'vitest';
import schema from '../schema.json' with { type: 'json' };
import { accounts, demonstration } from './index.ts';
import type { Row } from './Register.ts';

const tables = schema as unknown as Record<string, { key: string; columns: Record<string, string> }>;
const agency = demonstration(new Date(2026, 11, 26, 9, 30));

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

function* values(): Generator<{ table: string; column: string; value: Row[string] | undefined; row: Row }> {
  for (const [table, rows] of Object.entries(agency)) {
    for (const row of rows) {
      for (const [column, value] of Object.entries(row)) yield { table, column, value, row };
    }
  }
}

function rowsOf(table: string): Row[] {
  return agency[table] ?? [];
}

describe('the demonstration agency', () => {
  it('fills every column of tables that exist, and no other', () => {
    for (const [table, rows] of Object.entries(agency)) {
      const columns = Object.keys(tables[table]?.columns ?? {}).sort();
      const odd = rows.find((row) => Object.keys(row).sort().join() !== columns.join());
      expect(odd && Object.keys(odd).sort(), table).toBeUndefined();
    }
  });

  it('gives each row a key of its own', () => {
    for (const [table, rows] of Object.entries(agency)) {
      const key = tables[table]?.key.split(', ') ?? [];
      const keys = new Set(rows.map((row) => key.map((column) => row[column]).join('|')));
      expect(keys.size, table).toBe(rows.length);
    }
  });

  it('links only to rows that exist', () => {
    const known = new Map(
      Object.entries(agency).map(([table, rows]) => [table, new Set(rows.map((row) => row['ID']))]),
    );
    const pictograms = new Set(
      rowsOf('QNR_FICHIERS').flatMap((file) => (file['REFTABLE'] === 'QN_PICTOGRAMS' ? [file['REFID']] : [])),
    );
    const broken = new Set<string>();
    for (const { table, column, value, row } of values()) {
      if (value === null || value === undefined) continue;
      const isFile = table === 'QNR_FICHIERS' && column === 'REFID' && row['REFTABLE'] !== 'QN_PICTOGRAMS';
      const target = isFile ? String(row['REFTABLE']) : (targets[`${table}.${column}`] ?? targets[column]);
      if (column === 'ID_PICTOGRAM' ? pictograms.has(value) : target && known.get(target)?.has(value))
        continue;
      if (target || (column.startsWith('ID') && !free.includes(column)))
        broken.add(`${table}.${column}: ${value}`);
    }
    expect([...broken]).toEqual([]);
  });

  it('has one new and one old observation at most in each place', () => {
    const places = rowsOf('QN_VISIT_COMMENTS').map((comment) =>
      Object.keys(comment)
        .filter((column) => column === 'TYPE' || column.startsWith('ID_'))
        .map((column) => comment[column])
        .join('|'),
    );
    expect(new Set(places).size).toBe(places.length);
  });

  it('writes days and times as the application reads them', () => {
    const isDay = (text: string) => {
      const date = new Date(`${text}T00:00:00Z`);
      return !Number.isNaN(date.getTime()) && date.toISOString().startsWith(text);
    };
    const wrong = [...values()].filter(({ column, value }) => {
      if (value === null || value === '0000-00-00') return false;
      if (column === 'VISIT_TIME') return !/^([01]\d|2[0-3]):[0-5]\d$/.test(String(value));
      return /(^|_)DATE(_|$)|^DATEM/.test(column) && !isDay(String(value));
    });
    expect(wrong).toEqual([]);
  });

  it('is the same whenever it is made on one day', () => {
    expect(demonstration(new Date(2026, 11, 26, 18))).toEqual(agency);
  });

  it.each([
    ['a Wednesday', new Date(2026, 6, 15)],
    ['a Sunday', new Date(2027, 0, 3)],
    ['a leap day', new Date(2028, 1, 29)],
  ])('gives both inspectors visits on %s, of which one has begun', (_, today) => {
    const made = demonstration(today);
    const day = new Intl.DateTimeFormat('fr-CA').format(today);
    const begun = new Set(
      (made['QN_VISITS_IF'] ?? []).filter((report) => report['TRANSFER_FINISHED']).map(({ ID }) => ID),
    );
    for (const { user } of accounts.slice(0, 2)) {
      const visits = (made['QN_VISITS'] ?? []).filter(
        (visit) => visit['VISIT_DATE'] === day && visit['ID_COWORKER'] === user.ID,
      );
      expect(visits.length).toBeGreaterThan(1);
      expect(
        visits.filter((visit) => visit['STATUS'] === 'E' && begun.has(visit['ID'] ?? null)),
      ).toHaveLength(1);
    }
  });

  it('gives the accounts the persons of their names', () => {
    for (const { user } of accounts) {
      expect(rowsOf('QNR_IDENTITES')).toContainEqual(expect.objectContaining(user));
    }
  });
});

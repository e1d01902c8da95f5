/** A price schedule's line, as wide as most tables. */
export const TABLE = 'QN_PRICE_SCHEDULE_LINES';

/**
 * The order of these keys is a rule: `makeValues` fills them by position, so a column added or
 * moved here must be added or moved there too.
 */
export const COLUMNS = {
  ID: 'INTEGER PRIMARY KEY AUTOINCREMENT',
  ID_PRICE_SCHEDULE: 'INTEGER',
  ID_ARTICLE: 'INTEGER',
  ID_VAT: 'INTEGER',
  CODE: 'TEXT',
  LABEL: 'TEXT',
  EXECUTION_TIME: 'FLOAT(10,2)',
  HOURLY_COST: 'FLOAT(10,2)',
  LABOR_PACKAGE_COST: 'FLOAT(10,2)',
  SUPPLY_COST: 'FLOAT(10,2)',
  ACTIVE: 'INTEGER',
  REFERENCE: 'TEXT',
};

export type Values = readonly (string | number | null)[];

/** In the order of the columns. */
export function makeValues(id: number): Values {
  const label = `Remplacement d’un élément de menuiserie n° ${id}`;
  // Id 1000 gives price schedule 0, article 100 and a supply cost of 10.
  return [id, id % 40, id % 900, 2, `A${id}`, label, 1.5, 42.35, null, id / 100, 1, `EDL|M|lines|0|${id}`];
}

export function makeRecord(id: number): Record<string, string | number | null> {
  const values = makeValues(id);
  // Pairs by position; a column without a value becomes null.
  return Object.fromEntries(Object.keys(COLUMNS).map((column, index) => [column, values[index] ?? null]));
}

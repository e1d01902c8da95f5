import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import { quote } from 'orvane/db/sql';

/**
 * The office's scripts index nothing but ids. These are the columns by which a few rows are looked for in a table that
 * grows with the estates, or among files, whose content a search would pass through where a script puts it first.
 */
const SEARCHED_BY: Readonly<Record<string, readonly string[]>> = {
  QN_BAUX: ['ID_CONTRAT'],
  QN_COMPOSITION: ['ID_CONTRAT'],
  QNR_FICHIERS: ['REFID', 'REFTABLE'],
};

/** The statement that gives a table its index unless it has it; nothing for a table that needs none. */
export function indexOf(tableInfo: TableInfoAdapter, table: string): string | undefined {
  const columns = SEARCHED_BY[table];
  if (!columns?.every((column) => tableInfo.hasColumn(table, column))) return undefined;
  return `CREATE INDEX IF NOT EXISTS ${quote(`${table}_SEARCH`)} ON ${quote(table)} (${columns.map(quote).join(', ')})`;
}

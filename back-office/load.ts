import { randomBytes } from 'node:crypto';
import { type Table, readCatalogue } from './catalogue.ts';
import type Database from './Database.ts';
import type { Row, Value } from './Database.ts';
import { linkedTable } from './visits.ts';

export interface Load {
  /** Rows over all the tables, the files aside. */
  rows: number;
  files: number;
  /** Size of a file before it is written as text; a photo of the application has some 300 KB. */
  fileBytes?: number;
}

/** Rows of the load have higher numbers than any that an agency begins with. */
const FIRST_NUMBER = 1_000_000;

/** Gives an inspector as much to carry as a large manager would, spread over the whole catalogue. */
export function addLoad(
  database: Database,
  inspector: number,
  { rows, files, fileBytes = 300 * 1024 }: Load,
): void {
  const tables = [...readCatalogue().values()].filter((table) => table.name !== 'QNR_FICHIERS');
  const places = Math.max(1, Math.floor(rows / tables.length));
  tables.forEach((table, rank) => {
    const share = Math.floor(rows / tables.length) + (rank < rows % tables.length ? 1 : 0);
    for (let index = 0; index < share; index++) database.insert(table.name, makeRow(table, index, inspector));
  });
  for (let index = 0; index < files; index++) {
    database.insert('QNR_FICHIERS', {
      ID: FIRST_NUMBER + index,
      NOM: `photo-${index}.jpeg`,
      TYPE: 'image/jpeg',
      REFTABLE: index < places ? 'QN_VISIT_COMMENTS' : 'QN_PATRIMOINES_FICHIERS',
      REFID: FIRST_NUMBER + index,
      REFSUBID: 1,
      DATE: '2026-01-05',
      DONNEES: randomBytes(fileBytes).toString('base64'),
    });
  }
}

/** The row hangs on the one of the same rank in each table that it names. */
function makeRow(table: Table, index: number, inspector: number): Row {
  return Object.fromEntries(
    [...table.columns].map(([column, type]): [string, Value] => {
      if (column === 'ID_COWORKER') return [column, inspector];
      const isLink = table.key.includes(column) || /^ID_VISIT(_IF)?$/.test(column) || linkedTable(column, {});
      if (isLink && type === 'INTEGER') return [column, FIRST_NUMBER + index];
      if (column.includes('DATE')) return [column, '2026-01-05'];
      if (type === 'TEXT') return [column, `${column.toLowerCase()} n° ${index}`];
      return [column, type === 'INTEGER' ? index % 7 : index / 7];
    }),
  );
}

import type { Transaction } from 'platform/database/statement';

/** Numbers of rows of one table. */
export interface UnsentRows {
  readonly changed: readonly string[];
  readonly deleted: readonly string[];
}

/** The statements of the journal, from which a row's number is read. */
const COLUMNS = /\(([^)]*)\)/;
const ROW = /WHERE `?ID`? = "([^"]*)"/;

/**
 * What the inspector has changed in a table since the journal was sent. The back office will only hear of it at the
 * next synchronisation.
 */
export default async function readUnsentRows(transaction: Transaction, table: string): Promise<UnsentRows> {
  const { rows } = await transaction.run(
    'SELECT JOURNALSYNCID, NATURE, REQUETE FROM JOURNALSYNC WHERE NOMTABLE = ? AND PID IS NULL ORDER BY JOURNALSYNCID',
    [table],
  );
  const isThere = new Map<string, boolean>();
  for (const { JOURNALSYNCID: line, NATURE: nature, REQUETE: text } of rows) {
    const row =
      nature === 'INSERT'
        ? await readNumber(transaction, Number(line), String(text))
        : ROW.exec(String(text))?.[1];
    if (row) isThere.set(row, nature !== 'DELETE');
  }
  const numbers = [...isThere.keys()];
  return {
    changed: numbers.filter((row) => isThere.get(row)),
    deleted: numbers.filter((row) => !isThere.get(row)),
  };
}

/** The other values of a new row may be a photo: they stay where they are. */
async function readNumber(transaction: Transaction, line: number, text: string): Promise<string | undefined> {
  const place = COLUMNS.exec(text)?.[1]?.split(', ').indexOf('ID') ?? -1;
  if (place < 0) return undefined;
  const select = 'SELECT json_extract(VALEURS, ?) AS ID FROM JOURNALSYNC WHERE JOURNALSYNCID = ?';
  const { rows } = await transaction.run(select, [`$[${place}]`, line]);
  return String(rows[0]?.['ID']);
}

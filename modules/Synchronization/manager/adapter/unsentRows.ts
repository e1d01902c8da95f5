import type { Transaction } from 'platform/database/statement';

/** The statements of the journal, from which a row's number is read. */
const COLUMNS = /\(([^)]*)\)/;
const ROW = /WHERE `?ID`? = "([^"]*)"/;

/**
 * The rows of a table that the inspector has changed since the journal was sent, by number; for each, whether it is
 * still there. The back office will only hear of them at the next synchronisation.
 */
export default async function readUnsentRows(
  transaction: Transaction,
  table: string,
): Promise<Map<string, boolean>> {
  const { rows } = await transaction.run(
    'SELECT JOURNALSYNCID, NATURE, REQUETE FROM JOURNALSYNC WHERE NOMTABLE = ? AND PID IS NULL ORDER BY JOURNALSYNCID',
    [table],
  );
  const changed = new Map<string, boolean>();
  for (const { JOURNALSYNCID: line = null, NATURE: nature, REQUETE: text } of rows) {
    const columns = nature === 'INSERT' ? COLUMNS.exec(String(text))?.[1]?.split(', ') : undefined;
    // The other values of a new row may be a photo: they stay where they are.
    const id = columns
      ? (
          await transaction.run(
            'SELECT json_extract(VALEURS, ?) AS ID FROM JOURNALSYNC WHERE JOURNALSYNCID = ?',
            [`$[${columns.indexOf('ID')}]`, line],
          )
        ).rows[0]?.['ID']
      : ROW.exec(String(text))?.[1];
    changed.set(String(id), nature !== 'DELETE');
  }
  return changed;
}

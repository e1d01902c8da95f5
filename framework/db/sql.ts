/** Concatenates columns as text; the only expression that may stand in the place of a column. */
const KEY_EXPRESSION = /^''(?: \|\| ifnull\(`\w+`, ''\))+$/i;

/** The name of a table or column as it stands in a statement. Names come from outside as well: only plain ones pass. */
export function quote(name: string): string {
  if (!/^\w+$/.test(name)) throw new Error(`"${name}" is not the name of a table or column`);
  return `\`${name}\``;
}

/** The text that identifies a row by several columns; an empty column adds nothing. */
export function keyExpression(columns: readonly string[]): string {
  return ["''", ...columns.map((column) => `ifnull(${quote(column)}, '')`)].join(' || ');
}

/** A column of a condition: a name, or a key expression. */
export function quoteKey(column: string): string {
  return KEY_EXPRESSION.test(column) ? column : quote(column);
}

/** The condition that one of the columns holds a text, whatever the case of A to Z; `containing` makes its values. */
export function anyContains(...columns: readonly string[]): string {
  return `(${columns.map((column) => `${column} LIKE ?`).join(' OR ')})`;
}

export function containing(text: string | null | undefined, columns = 2): string[] {
  return Array.from({ length: columns }, () => `%${text ?? ''}%`);
}

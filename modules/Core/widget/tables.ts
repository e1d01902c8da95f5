/** The value itself when the table holds it. */
export function valueIn<T extends string>(
  table: Readonly<Record<string, T | undefined>>,
  value: string | null | undefined,
): T | undefined {
  return Object.values(table).find((each) => each === value);
}

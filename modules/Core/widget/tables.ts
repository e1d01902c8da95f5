/** The value itself when the table holds it, else the fallback. */
export function valueIn<T extends string>(
  table: Readonly<Record<string, T | undefined>>,
  value: string | null | undefined,
  fallback?: T,
): T | undefined {
  if (value === null || value === undefined) return undefined;
  return Object.values(table).find((each) => each === value) ?? fallback;
}

/** Reads an entry that must be there: a misspelt code in the agency's data stops at once, by name. */
export function named<T>(entries: Record<string, T>, code: string): T {
  const entry = entries[code];
  if (entry === undefined) throw new Error(`The agency knows no "${code}".`);
  return entry;
}

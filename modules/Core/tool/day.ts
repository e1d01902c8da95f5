/** The day of a stored date, as "yyyy-MM-dd": such texts compare as days do. The office writes "0000-00-00" for none. */
export function getDate(stored: string | null | undefined): string | null {
  const day = stored?.slice(0, 10);
  return day && day !== '0000-00-00' ? day : null;
}

/** Both ends count, and a missing one leaves its side open. An unknown day comes before all others. */
export function isBetween(day: string | null, start: string | null, end: string | null): boolean {
  return (day ?? '') >= (start ?? '') && (!end || (day ?? '') <= end);
}

/** What the office writes for an end that has not come. */
export const NO_DATE = '0000-00-00';

/** The local day, so many days after a moment; before it for a negative number. */
export function dayAfter(moment: Date, days: number): string {
  const day = Date.UTC(moment.getFullYear(), moment.getMonth(), moment.getDate() + days);
  return new Date(day).toISOString().slice(0, 10);
}

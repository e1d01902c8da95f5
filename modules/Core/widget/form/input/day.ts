/**
 * The day that a text says, written "yyyy-MM-dd": day, month and year with "/" or "-" between them, or in eight digits;
 * the year may also come first. Whether there is such a day in the calendar is for the caller to see.
 */
export function readDay(text: string): string | undefined {
  const parts = /^\d{8}$/.test(text)
    ? [text.slice(0, 2), text.slice(2, 4), text.slice(4)]
    : text.split(/[/-]/);
  const [year = '', month = '', day = ''] = parts[0]?.length === 4 ? parts : parts.toReversed();
  if (parts.length !== 3 || !/^\d{4}$/.test(year) || ![month, day].every((part) => /^\d\d?$/.test(part))) {
    return undefined;
  }
  return [year, month.padStart(2, '0'), day.padStart(2, '0')].join('-');
}

/** "2015-03-07" as the French read it: "07/03/2015". */
export function writeDay(day: string): string {
  return day.split('-').toReversed().join('/');
}

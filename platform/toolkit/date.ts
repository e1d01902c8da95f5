const MINUTE = 60_000;
const DAY = 86_400_000;

/** Written out: the browser's own formats take a slow tablet a tenth of a second to load. */
const shortDays = ['dim.', 'lun.', 'mar.', 'mer.', 'jeu.', 'ven.', 'sam.'];
const longDays = ['dimanche', 'lundi', 'mardi', 'mercredi', 'jeudi', 'vendredi', 'samedi'];
const shortMonths = 'janv. févr. mars avr. mai juin juil. août sept. oct. nov. déc.'.split(' ');
const longMonths =
  'janvier février mars avril mai juin juillet août septembre octobre novembre décembre'.split(' ');

/** What each letter of a pattern writes; how often it is repeated says how long. */
const fields: Readonly<Record<string, (date: Date, length: number) => string>> = {
  y: (date, length) => (length === 2 ? pad(date.getFullYear() % 100, 2) : pad(date.getFullYear(), length)),
  M: (date, length) => {
    if (length < 3) return pad(date.getMonth() + 1, length);
    return (length === 3 ? shortMonths : longMonths)[date.getMonth()] ?? '';
  },
  d: (date, length) => pad(date.getDate(), length),
  E: (date, length) => (length < 4 ? shortDays : longDays)[date.getDay()] ?? '',
  H: (date, length) => pad(date.getHours(), length),
  m: (date, length) => pad(date.getMinutes(), length),
  s: (date, length) => pad(date.getSeconds(), length),
  S: (date, length) => pad(date.getMilliseconds(), 3).slice(0, length),
};

/**
 * Writes a date in French and in local time. The letters of the pattern are those of Unicode's date patterns:
 * `formatDate(date, 'EEE dd/MM/yyyy')` gives "jeu. 12/03/2015". Text of one's own stands between single quotes.
 */
export function formatDate(date: Date, pattern: string): string {
  return pattern.replace(/'([^']*)'|([A-Za-z])\2*/g, (part, quoted?: string, letter?: string) => {
    if (quoted !== undefined) return quoted || "'";
    const field = letter && fields[letter];
    if (!field) throw new RangeError(`The date pattern "${pattern}" has an unknown letter "${letter}"`);
    return field(date, part.length);
  });
}

/** Midnight, local time, of a day written "yyyy-MM-dd"; a time behind it is left out. Nothing for another text. */
export function parseDay(text: string): Date | undefined {
  const [, year, month, day] = /^(\d{4})-(\d\d)-(\d\d)(?!\d)/.exec(text.trim()) ?? [];
  if (!year) return undefined;
  const date = new Date(Number(year), Number(month) - 1, Number(day));
  return date.getDate() === Number(day) ? date : undefined;
}

/** The number of a day since 1970. It begins at midnight where the device is. */
export function dayNumber(date: Date): number {
  return Math.floor((date.getTime() - date.getTimezoneOffset() * MINUTE) / DAY);
}

function pad(value: number, length: number): string {
  return String(value).padStart(length, '0');
}

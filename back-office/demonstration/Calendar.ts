export const NO_DATE = '0000-00-00';

/** Turns "three years ago" and "next Tuesday" into the texts that the tables hold. */
export default class Calendar {
  readonly today: string;
  readonly year: number;
  readonly #noon: Date;

  constructor(today: Date) {
    this.#noon = new Date(today.getFullYear(), today.getMonth(), today.getDate(), 12);
    this.year = this.#noon.getFullYear();
    this.today = asText(this.#noon);
  }

  /** The day that lies so many days after today, or before it. */
  day(offset: number): string {
    return this.#shifted(offset);
  }

  /** The same day some years and days earlier. */
  yearsAgo(years: number, days = 0): string {
    return this.#shifted(-Math.round(years * 365.25) - days);
  }

  /**
   * The days on which inspectors work in a week: 0 for this one, -1 for the last, 1 for the next. At the
   * weekend today counts too, so that whoever tries the application always finds visits to make.
   */
  workingDays(week: number): string[] {
    const weekday = (this.#noon.getDay() + 6) % 7;
    const monday = week * 7 - weekday;
    const days = [0, 1, 2, 3, 4].map((offset) => this.#shifted(monday + offset));
    return week === 0 && weekday > 4 ? [...days, this.today] : days;
  }

  /** The first of January or July on which today's prices came into force, never within the visits' weeks. */
  priceChange(halfYearsBack = 0): string {
    const month = this.#noon.getMonth() - 1;
    const halves = Math.floor((this.year * 12 + month) / 6) - halfYearsBack;
    return `${Math.floor(halves / 2)}-${halves % 2 === 0 ? '01' : '07'}-01`;
  }

  #shifted(days: number): string {
    const date = new Date(this.#noon);
    date.setDate(date.getDate() + days);
    return asText(date);
  }
}

/** The day before a given one. */
export function eve(day: string): string {
  const date = new Date(`${day}T12:00:00`);
  date.setDate(date.getDate() - 1);
  return asText(date);
}

function asText(date: Date): string {
  const month = String(date.getMonth() + 1).padStart(2, '0');
  return `${date.getFullYear()}-${month}-${String(date.getDate()).padStart(2, '0')}`;
}

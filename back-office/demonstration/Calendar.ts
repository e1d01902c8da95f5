export const NO_DATE = '0000-00-00';

/** French holidays that keep their date. */
const holidays = ['01-01', '05-01', '05-08', '07-14', '08-15', '11-01', '11-11', '12-25'];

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

  /** The day that lies so many working days after today, or before it; 0 is today, whatever day that is. */
  workingDay(count: number): string {
    let offset = 0;
    for (let left = Math.abs(count); left > 0;) {
      offset += Math.sign(count);
      if (isWorked(this.#shifted(offset))) left -= 1;
    }
    return this.#shifted(offset);
  }

  /**
   * The days on which inspectors work in a week: 0 for this one, -1 for the last, 1 for the next. Today always
   * counts, so that whoever tries the application finds visits to make, at the weekend too.
   */
  workingDays(week: number): string[] {
    const weekday = (this.#noon.getDay() + 6) % 7;
    const monday = week * 7 - weekday;
    return [0, 1, 2, 3, 4, 5, 6]
      .map((offset) => this.#shifted(monday + offset))
      .filter((day) => isWorked(day) || day === this.today);
  }

  /** The first of January or July on which today's prices came into force, never within the visits' weeks. -2 is next year's. */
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

export function earliest(one: string, other: string): string {
  return one < other ? one : other;
}

export function latest(one: string, other: string): string {
  return one > other ? one : other;
}

export function daysBetween(from: string, to: string): number {
  return (Date.parse(to) - Date.parse(from)) / 86_400_000;
}

function isWorked(day: string): boolean {
  return new Date(day).getUTCDay() % 6 !== 0 && !holidays.includes(day.slice(5));
}

function asText(date: Date): string {
  const month = String(date.getMonth() + 1).padStart(2, '0');
  return `${date.getFullYear()}-${month}-${String(date.getDate()).padStart(2, '0')}`;
}

import { formatDate, parseDay } from 'platform/toolkit/date';
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    date: HelperFunction<DateHelper>;
  }
}

/** Writes a day in French: "jeu. 12/03/2015". A text is read as "yyyy-MM-dd"; what is no date gives "NC". */
export default class DateHelper extends AbstractHelper {
  override process(
    date: Date | string | null | undefined,
    pattern = 'EEE dd/MM/yyyy',
    textForNone = 'NC',
  ): string {
    const day = typeof date === 'string' ? parseDay(date) : date;
    return day && !Number.isNaN(day.getTime()) ? formatDate(day, pattern) : textForNone;
  }
}

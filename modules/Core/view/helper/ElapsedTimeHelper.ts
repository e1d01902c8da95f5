import { dayNumber } from 'platform/toolkit/date';
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'elapsed-time': HelperFunction<ElapsedTimeHelper>;
  }
}

/** Says how long ago a day was: "aujourd'hui", "hier", "il y a 5 jours". */
export default class ElapsedTimeHelper extends AbstractHelper {
  override process(date: Date | null | undefined, reference: Date = new Date()): string {
    const days = date ? dayNumber(reference) - dayNumber(date) : -1;
    // The device's clock has been set back: how long ago it was, nobody knows.
    if (days < 0) return 'inconnue';
    if (days === 0) return "aujourd'hui";
    return days === 1 ? 'hier' : `il y a ${days} jours`;
  }
}

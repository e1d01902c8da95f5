import { formatDate } from 'platform/toolkit/date';
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    time: HelperFunction<TimeHelper>;
  }
}

/** Writes a time of day: "09:05". A text may hold the time anywhere; one without a time gives an empty text. */
export default class TimeHelper extends AbstractHelper {
  override process(time: Date | string | null | undefined, pattern = 'HH:mm'): string {
    const date = time instanceof Date ? time : timeOfToday(time ?? '');
    return date ? formatDate(date, pattern) : '';
  }
}

function timeOfToday(text: string): Date | undefined {
  const [, hours, minutes, seconds] = /(\d\d?):(\d\d?)(?::(\d\d?))?/.exec(text) ?? [];
  if (!hours) return undefined;
  const date = new Date();
  date.setHours(Number(hours), Number(minutes), seconds ? Number(seconds) : date.getSeconds());
  return date;
}

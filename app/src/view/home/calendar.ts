import { formatDate } from 'platform/toolkit/date';
import type Visit from 'visit/base/entity/Visit';

/** The visits of each day by their times, the days in the order in which they come. */
export type Calendar = ReadonlyMap<string, readonly Visit[]>;

export function calendarOf(visits: readonly Visit[]): Calendar {
  const days = new Map<string, Visit[]>();
  for (const visit of visits) {
    const date = visit.get('visitDate') ?? '';
    days.set(date, [...(days.get(date) ?? []), visit]);
  }
  for (const day of days.values()) day.sort((a, b) => secondsOf(a) - secondsOf(b));
  return days;
}

/** The first day from the device's own today on; the last one when all are past. */
export function defaultDay(calendar: Calendar, now = new Date()): string | undefined {
  const today = formatDate(now, 'yyyy-MM-dd');
  const days = [...calendar.keys()].sort();
  return days.find((day) => day >= today) ?? days.at(-1);
}

/** Since midnight; "9:30" comes before "14:00". */
function secondsOf(visit: Visit): number {
  const [hours = 0, minutes = 0, seconds = 0] = (visit.get('visitTime') ?? '').split(':').map(Number);
  return (hours * 60 + minutes) * 60 + seconds || 0;
}

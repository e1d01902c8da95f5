/*
 * Checks the grouping of visits by day and the choice of the day shown first, on visits that have
 * only a date and a time.
 */
import { expect, test } from 'vitest';
import Visit from 'visit/base/entity/Visit';
import { calendarOf, defaultDay } from './calendar';

const visit = (visitDate: string | null, visitTime: string | null = null) =>
  new Visit().fromArray({ visitDate, visitTime });

// The 12th has a visit and holds from hour 0 to 23; the 13th has none and moves on to the 15th;
// the 16th is past them all and falls back to the last.
test.each([
  [9, 12, '2026-03-10'],
  [12, 0, '2026-03-12'],
  [12, 23, '2026-03-12'],
  [13, 0, '2026-03-15'],
  [16, 12, '2026-03-15'],
])('on the %ith at %i o’clock by the device’s own clock, the day shown is %s', (day, hour, shown) => {
  const calendar = calendarOf([null, '2026-03-10', '2026-03-12', '2026-03-15'].map((date) => visit(date)));
  expect(defaultDay(calendar, new Date(2026, 2, day, hour))).toBe(shown);
});

test('the visits of a day come by their times, however those are written', () => {
  const calendar = calendarOf(['14:00', '9:30', null, '11:00:00'].map((time) => visit('2026-03-10', time)));
  expect(calendar.get('2026-03-10')?.map((each) => each.get('visitTime'))).toEqual([
    null,
    '9:30',
    '11:00:00',
    '14:00',
  ]);
});

/*
 * Gives a visited home a few finished orders, dated back from the visit so that they precede it.
 */
import { daysBetween } from './Calendar.ts';
import type Office from './Office.ts';

/** Orders that contractors have carried out in the home in past years. */
export function addPastWorks(
  { register, chance, calendar, works, catalogue }: Office,
  visitEstate: number,
  date: string,
): void {
  const places = [null, catalogue.rooms['CUI'] ?? null, catalogue.rooms['ENT'] ?? null];
  for (let order = chance.whole(1, 3); order > 0; order -= 1) {
    // With 30 days between the visit and today and a draw of 300, the order starts 330 days ago
    // and ends two days later.
    const daysAgo = daysBetween(date, calendar.today) + chance.whole(200, 1400);
    const start = calendar.day(-daysAgo);
    register.add('QN_VISIT_HISTORIZED_WORKS', {
      YEAR: start.slice(0, 4),
      NUMBER: String(chance.whole(100, 999)),
      START_DATE: start,
      END_DATE: calendar.day(2 - daysAgo),
      ISSUE_DATE: calendar.day(2 - daysAgo),
      ID_VISIT_ESTATE: visitEstate,
      ID_ROOM: chance.pick(places),
      ID_ARTICLE: chance.pick(Object.values(works.articles)),
    });
  }
}

/*
 * Supplies the papers that go with a visit: works done earlier, documents, and the tenant's final
 * accounts. The functions only write rows, share no state and can be called in any order, but the
 * visit they are given must already have its id.
 */
import type { Home } from './estate.ts';
import type Office from './Office.ts';

/** Orders that contractors have carried out in the home in past years. */
export function addPastWorks(
  { register, chance, calendar, works, catalogue }: Office,
  visitEstate: number,
): void {
  const places = [null, catalogue.rooms['CUI'] ?? null, catalogue.rooms['ENT'] ?? null];
  // A draw of 0 leaves the home without past works.
  for (let order = chance.whole(0, 2); order > 0; order -= 1) {
    const daysAgo = chance.whole(200, 1400);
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

export function addDocuments({ register, chance }: Office, visit: number, departure: boolean): void {
  // Drawn once, before the loop, so that all documents of a visit share one status; S comes up
  // four times in six.
  const status = chance.pick(['S', 'S', 'S', 'S', 'R', 'P']);
  for (const type of departure ? ['CS', 'CC', 'RL'] : ['CS', 'CC']) {
    register.addReferenced('QN_VISIT_FICHIERS', {
      ID_VISIT_IF: visit,
      TYPE: type,
      STATUS: status,
      NEW_FILE: '0',
    });
  }
}

/** What the tenant owes of the building's charges for the running half-year, less the advances already paid. */
export function addCharges(
  { register, calendar }: Office,
  visit: number,
  leaving: string,
  home: Home,
  debt: number,
): void {
  const start = calendar.priceChange();
  // Both the first and the last day count, hence the added one: 1 to 31 March makes 31 days.
  const days = Math.round((Date.parse(leaving) - Date.parse(start)) / 86_400_000) + 1;
  const total = 1840;
  const charges = [
    { label: 'Entretien des parties communes', amount: 9650, type: 'D' },
    { label: 'Ordures ménagères', amount: 6120, type: 'D' },
    { label: 'Provisions sur charges versées', amount: -14200, type: 'P' },
  ];
  charges.forEach(({ label, amount, type }, rank) => {
    // The home's part by area, then by time. For an area of 60 and 91 days, 9650 gives 9650 × 60 ×
    // 91 / (1840 × 182), or 157.34. Advances are negative, so they lower the sum.
    const share = (amount * home.area * days) / (total * 182);
    register.addReferenced('QN_VISIT_FINAL_STATEMENTS', {
      ID_VISIT_IF: visit,
      ORDER: rank + 1,
      LABEL: label,
      TOTAL_AMOUNT: amount,
      TOTAL_KEY: total,
      ESTATE_KEY: home.area,
      START_DATE: start,
      END_DATE: leaving,
      TOTAL_DURATION: 182,
      REAL_DURATION: days,
      TENANT_AMOUNT: Number(share.toFixed(2)),
      TYPE: type,
    });
  });
  // A settled account gets no line.
  if (debt === 0) return;
  const line = {
    ID_VISIT_IF: visit,
    ORDER: 2,
    LABEL: 'SOLDE DU COMPTE LOCATAIRE',
    TENANT_AMOUNT: debt,
    TYPE: 'S',
  };
  register.addReferenced('QN_VISIT_TENANT_STATEMENTS', line);
}

import { daysBetween } from './Calendar.ts';
import type { Home } from './estate.ts';
import { formerPrice, type Meter } from './metering.ts';
import { cents } from './money.ts';
import type Office from './Office.ts';
import type { Tenancy } from './rental.ts';

export interface Departure {
  visit: number;
  home: Home;
  meters: Meter[];
  tenancy: Tenancy;
  /** The day of the indexes from which the tablet will count. */
  countedFrom: string;
}

/** Square metres among which a programme's charges are shared. */
const TOTAL_AREA = 1840;
const HALF_YEAR_DAYS = 182;

/** Tenants pay ahead a little more than they use. */
const ADVANCE = 1.08;

const charges = [
  { label: 'Entretien des parties communes', amount: 9650, type: 'D' },
  { label: 'Ordures ménagères', amount: 6120, type: 'D' },
  { label: 'Provisions sur charges versées', amount: -14200, type: 'P' },
];

/** The office's share of a final statement; the tablet adds what the inspector finds. */
export function addStatement(office: Office, departure: Departure): void {
  addCharges(office, departure);
  addMeterLines(office, departure);
  addAccount(office, departure);
}

/** The building's charges for the running half-year, less the advances already paid. */
function addCharges({ register, calendar }: Office, { visit, home, tenancy }: Departure): void {
  const start = calendar.priceChange();
  const days = daysBetween(start, tenancy.end) + 1;
  charges.forEach(({ label, amount, type }, rank) => {
    register.addReferenced('QN_VISIT_FINAL_STATEMENTS', {
      ID_VISIT_IF: visit,
      ORDER: rank + 1,
      LABEL: label,
      TOTAL_AMOUNT: amount,
      TOTAL_KEY: TOTAL_AREA,
      ESTATE_KEY: home.area,
      START_DATE: start,
      END_DATE: tenancy.end,
      TOTAL_DURATION: HALF_YEAR_DAYS,
      REAL_DURATION: days,
      TENANT_AMOUNT: cents((amount * home.area * days) / (TOTAL_AREA * HALF_YEAR_DAYS)),
      TYPE: type,
    });
  });
}

/** The half-year that ends where the tablet starts to count, unless that is the move-in; and the advances on both. */
function addMeterLines({ register, calendar }: Office, departure: Departure): void {
  const { visit, meters, tenancy, countedFrom } = departure;
  const since = countedFrom === tenancy.movedIn ? countedFrom : calendar.priceChange(1);
  const lines = meters.flatMap(({ id, label, price, indexOn }) => {
    if (price === undefined) return [];
    const used = indexOn(countedFrom) - indexOn(since);
    const read = {
      ID_METER: id,
      LABEL: `${label}, dernier semestre relevé`,
      END_DATE: countedFrom,
      START_INDEX: indexOn(since),
      END_INDEX: indexOn(countedFrom),
      CONSUMPTION: used,
      UNIT_PRICE: formerPrice(price),
      TENANT_AMOUNT: cents(used * formerPrice(price)),
      TYPE: 'D',
    };
    const advances = {
      ID_METER: id,
      LABEL: `${label}, provisions versées`,
      END_DATE: tenancy.end,
      START_INDEX: null,
      END_INDEX: null,
      CONSUMPTION: null,
      UNIT_PRICE: null,
      TENANT_AMOUNT: -Math.round((indexOn(tenancy.end) - indexOn(since)) * price * ADVANCE),
      TYPE: 'P',
    };
    return since === countedFrom ? [advances] : [read, advances];
  });
  lines.forEach((line, rank) => {
    const place = { ID_VISIT_IF: visit, ORDER: rank + 1, START_DATE: since };
    register.addReferenced('QN_VISIT_METER_STATEMENTS', { ...place, ...line });
  });
}

/** Ranked after the tablet's own lines, which take 0 and 1. */
function addAccount({ register }: Office, { visit, tenancy }: Departure): void {
  const lines = [
    { ORDER: 2, LABEL: 'SOLDE DU COMPTE LOCATAIRE', TENANT_AMOUNT: tenancy.balance },
    { ORDER: 3, LABEL: 'DEPOT DE GARANTIE', TENANT_AMOUNT: -tenancy.deposit },
  ];
  for (const line of lines.filter((entry) => entry.TENANT_AMOUNT !== 0)) {
    register.addReferenced('QN_VISIT_TENANT_STATEMENTS', { ID_VISIT_IF: visit, ...line, TYPE: 'S' });
  }
}

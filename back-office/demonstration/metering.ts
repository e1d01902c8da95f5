/*
 * Writes the kinds of key and meter with their prices in each programme, then gives single homes
 * their meters and key rings. The tables below are the shared ground: addMeasures writes them row
 * by row in their own order, while addMeters and keyRings work out ids as position plus one
 * instead of asking the register. The two sides must therefore keep reading the same tables in the
 * same order. All prices pass through priceAt, so what is billed agrees with the price list to the
 * last decimal.
 */
import { daysBetween } from './Calendar.ts';
import type Calendar from './Calendar.ts';
import type { Home } from './estate.ts';
import { listed } from './fittings.ts';
import type Pictograms from './Pictograms.ts';
import { named } from './lookup.ts';
import { cents } from './money.ts';
import type Office from './Office.ts';
import type Register from './Register.ts';
import type { Tenancy } from './rental.ts';

export interface Meter {
  id: number;
  type: number;
  location: number;
  number: string;
  label: string;
  /** Today's price of a unit, when it is the landlord who charges it. */
  price: number | undefined;
  /** What the dial shows on a day. */
  indexOn: (day: string) => number;
}

interface KeyRing {
  key: number;
  code: string;
  count: number;
}

interface MeterType {
  code: string;
  label: string;
  unit: string;
  /** O for the landlord's meters, whose use is charged at departure; P for those of a supplier. */
  nature: 'O' | 'P';
  price: number;
  /**
   * Units used in thirty days by a home with an area of 60; addMeters scales this to the real
   * area.
   */
  monthly: number;
  location: string;
}

const meterTypes: MeterType[] = [
  {
    code: 'EF',
    label: 'Eau froide',
    unit: 'm³',
    nature: 'O',
    price: 4.12,
    monthly: 4,
    location: 'Gaine palière',
  },
  {
    code: 'EC',
    label: 'Eau chaude',
    unit: 'm³',
    nature: 'O',
    price: 9.85,
    monthly: 2,
    location: 'Gaine palière',
  },
  {
    code: 'CHA',
    label: 'Chauffage',
    unit: 'kWh',
    nature: 'O',
    price: 0.112,
    monthly: 260,
    location: 'Placard technique',
  },
  {
    code: 'ELE',
    label: 'Électricité',
    unit: 'kWh',
    nature: 'P',
    price: 0.201,
    monthly: 180,
    location: 'Entrée',
  },
  {
    code: 'GAZ',
    label: 'Gaz',
    unit: 'm³',
    nature: 'P',
    price: 1.08,
    monthly: 60,
    location: 'Coffret extérieur',
  },
];

/**
 * A meter type's location must be spelt as it is here, since addMeters finds it with indexOf: a
 * stranger would give -1, and so the id 0.
 */
const locations = [
  'Gaine palière',
  'Entrée',
  'Placard technique',
  'Coffret extérieur',
  'Cuisine',
  'Cellier',
  'Cave',
];

const keys: [code: string, label: string, price: number][] = [
  ['ENT', "Clé de porte d'entrée", 18.5],
  ['BAD', "Badge d'immeuble", 15],
  ['BAL', 'Clé de boîte aux lettres', 8],
  ['CAV', 'Clé de cave', 12],
  ['GAR', 'Clé de garage', 14],
  ['TEL', 'Télécommande de portail', 45],
  ['VEL', 'Clé du local à vélos', 9.5],
  ['PAS', 'Passe des parties communes', 22],
];

/**
 * Code and count of each key. A code must also stand in the table of keys, or keyRings gives it
 * the id 0.
 */
const rings: Record<string, string> = {
  flat: 'ENT*3 BAD*2 BAL*2 VEL*1',
  house: 'ENT*3 BAL*2 GAR*2 TEL*1',
  garage: 'GAR*2 TEL*1',
};

/**
 * Share of today's price that held before the last change. The price list and the bills both use
 * it, so they move together.
 */
const FORMER_LEVEL = 0.96;

/** What a unit costs in each programme, beside the prices above. */
const levels: Record<string, number> = { QV: 1, CV: 1.12, RP: 1.35, SA: 1.2, TR: 1.07 };
/** The programme whose new prices come two weeks after those of the others. */
const LATE = 'RP';

/**
 * These numbers must follow the order of the keys, because addMeasures writes the natures in that
 * order and links meter types to them by number.
 */
const natures = { O: 1, P: 2 };

/** Kinds of key and meter, and what a unit of water or heat has cost since when, and will next year. */
export function addMeasures(register: Register, calendar: Calendar, pictograms: Pictograms): void {
  // The programmes must be in the register by now: with none found, the meter types would be left
  // without prices.
  const programmes = register.where('QN_PATRIMOINES', { TYPE: 'P' });
  for (const [code, label, price] of keys) {
    const id = register.addReferenced('QN_KEYS', { CODE: code, LABEL: label, PRICE: price });
    pictograms.attach('key', code, 'QN_KEYS', id);
  }
  for (const nature of Object.keys(natures)) register.add('QN_METER_TYPE_NATURES', { CODE: nature });
  for (const label of locations) register.add('QN_METER_LOCATIONS', { LABEL: label });
  for (const { code, label, unit, nature, price } of meterTypes) {
    const id = register.add('QN_METER_TYPES', {
      CODE: code,
      LABEL: label,
      UNIT: unit,
      ID_METER_TYPE_NATURE: natures[nature],
    });
    pictograms.attach('meter', code, 'QN_METER_TYPES', id);
    for (const { ID, CODE } of programmes) {
      // From here on this is the programme's code and hides the meter type's. It must have an
      // entry in the levels, or priceIn throws.
      const code = String(CODE);
      // Four prices, a year apart: ranks 0 to 3 ask for the changes 4, 2, 0 and -2 half-years
      // back, the last being still to come. Cold water at 4.12 in CV is 4.614 today, so the list
      // reads 4.199, 4.429, 4.614 and 4.799.
      [0.91, FORMER_LEVEL, 1, 1.04].forEach((level, rank) => {
        const day = calendar.priceChange(4 - 2 * rank);
        register.add('QN_METER_PRICING', {
          ID_METER_TYPE: id,
          ID_PATRIMOINE: ID ?? null,
          DATE: code === LATE ? day.replace(/01$/, '15') : day,
          UNIT_PRICE: priceAt(priceIn(code, price), level),
        });
      });
    }
  }
}

/** The meters of a home, which the office reads at each change of prices. */
export function addMeters({ register, calendar, chance }: Office, home: Home, tenancy: Tenancy): Meter[] {
  const house = home.type.startsWith('M');
  const codes = home.type === 'GAR' ? ['ELE'] : house ? ['EF', 'ELE', 'GAZ'] : ['EF', 'EC', 'CHA', 'ELE'];
  // The whole table is walked and unwanted types give an empty list, so that rank stays the place
  // in the full table. Filtering first would shift the type ids.
  return meterTypes.flatMap(({ code, label, nature, monthly, price: usual, location }, rank) => {
    if (!codes.includes(code)) return [];
    const price = priceIn(home.programme, usual);
    // Drawn once for each meter, so that indexOn gives the same reading whenever it is asked about
    // the same day. With a draw of 100, cold water in a home of 75 runs at 4 / 30 × 75 / 60, about
    // 0.167 a day, or 30 after 180 days.
    const daily = (monthly / 30) * (home.area / 60) * (chance.whole(85, 115) / 100);
    const indexOn = (day: string) => Math.round(daily * daysBetween(home.commissioned, day));
    const number = `${chance.digits(2)}${code.charAt(0)}${chance.digits(6)}`;
    const place = locations.indexOf(house && code === 'EF' ? 'Coffret extérieur' : location) + 1;
    const id = register.addReferenced('QN_METERS', {
      ID_METER_TYPE: rank + 1,
      ID_METER_LOCATION: place,
      NUMBER: number,
      INTERNAL_NUMBER: `${code}-${home.code}`,
    });
    // The older half-year comes first. Both end no later than the last change of prices, which is
    // why they are billed at the former price.
    for (const halfYearsBack of nature === 'O' ? [1, 0] : []) {
      const [from, date] = [calendar.priceChange(halfYearsBack + 1), calendar.priceChange(halfYearsBack)];
      // Only half-years that the tenant has lived through from their first day are billed; one who
      // moved in on that very day counts.
      if (from < tenancy.movedIn) continue;
      // The difference of two rounded readings, so that the consumption agrees with the dial.
      const used = indexOn(date) - indexOn(from);
      register.add('QN_METER_DETAILS', {
        ID_CONTRAT: tenancy.agreement,
        ID_METER: id,
        DATE: date,
        INDEX: indexOn(date),
        UPDATED_INDEX: null,
        CONSUMPTION: used,
        UNIT_PRICE: formerPrice(price),
        AMOUNT: cents(used * formerPrice(price)),
        STATUS: 'V',
        HISTORIZED: 1,
      });
    }
    const charged = nature === 'O' ? price : undefined;
    return [{ id, type: rank + 1, location: place, number, label, price: charged, indexOn }];
  });
}

/** What a unit cost in the year before the last change of prices. */
export function formerPrice(price: number): number {
  return priceAt(price, FORMER_LEVEL);
}

/** The keys that go with a home. */
export function keyRings(home: Home): KeyRing[] {
  const kind = home.type === 'GAR' ? 'garage' : home.type.startsWith('M') ? 'house' : 'flat';
  return listed(named(rings, kind)).map(({ code, count }) => ({
    key: keys.findIndex(([known]) => known === code) + 1,
    code,
    count,
  }));
}

function priceIn(programme: string, price: number): number {
  return priceAt(price, named(levels, programme));
}

/**
 * Three decimals, because two would blur the small prices: heating at 0.112 in RP gives 0.1512,
 * kept as 0.151.
 */
function priceAt(price: number, level: number): number {
  return Number((price * level).toFixed(3));
}

import type Calendar from './Calendar.ts';
import type Chance from './Chance.ts';
import type { Home } from './estate.ts';
import { listed } from './fittings.ts';
import type Pictograms from './Pictograms.ts';
import { named } from './lookup.ts';
import type Register from './Register.ts';

export interface Meter {
  id: number;
  type: number;
  location: number;
  number: string;
  /** The last reading, and what a household uses in a month. */
  index: number;
  monthly: number;
}

interface KeyRing {
  key: number;
  count: number;
}

interface MeterType {
  code: string;
  label: string;
  unit: string;
  /** O for the landlord's meters, whose use is charged at departure; P for those of a supplier. */
  nature: 'O' | 'P';
  price: number;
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

const rings: Record<string, string> = {
  flat: 'ENT*3 BAD*2 BAL*2 VEL*1',
  house: 'ENT*3 BAL*2 GAR*2 TEL*1',
  garage: 'GAR*2 TEL*1',
};

const natures = { O: 1, P: 2 };

/** Kinds of key and meter, and what a unit of water or heat has cost since when. */
export function addMeasures(
  register: Register,
  calendar: Calendar,
  pictograms: Pictograms,
  programmes: number[],
): void {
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
    for (const programme of programmes) {
      [0.91, 0.96, 1].forEach((level, rank) => {
        register.add('QN_METER_PRICING', {
          ID_METER_TYPE: id,
          ID_PATRIMOINE: programme,
          DATE: calendar.priceChange(4 - 2 * rank),
          UNIT_PRICE: Number((price * level).toFixed(3)),
        });
      });
    }
  }
}

/** The meters of a home, each read twice by the office since the tenant moved in. */
export function addMeters(
  register: Register,
  calendar: Calendar,
  chance: Chance,
  home: Home,
  agreement: number,
): Meter[] {
  const house = home.type.startsWith('M');
  const codes = home.type === 'GAR' ? ['ELE'] : house ? ['EF', 'ELE', 'GAZ'] : ['EF', 'EC', 'CHA', 'ELE'];
  return meterTypes.flatMap(({ code, nature, monthly, price, location }, rank) => {
    if (!codes.includes(code)) return [];
    const use = Math.max(1, Math.round((monthly * home.area) / 60));
    const number = `${chance.digits(2)}${code.charAt(0)}${chance.digits(6)}`;
    const place = locations.indexOf(house && code === 'EF' ? 'Coffret extérieur' : location) + 1;
    const id = register.addReferenced('QN_METERS', {
      ID_METER_TYPE: rank + 1,
      ID_METER_LOCATION: place,
      NUMBER: number,
      INTERNAL_NUMBER: `${code}-${home.code}`,
    });
    const start = chance.whole(20, 60) * use;
    if (nature === 'O') {
      [0, 1].forEach((reading) => {
        const used = use * 6;
        register.add('QN_METER_DETAILS', {
          ID_CONTRAT: agreement,
          ID_METER: id,
          DATE: calendar.priceChange(1 - reading),
          INDEX: start + reading * used,
          UPDATED_INDEX: null,
          CONSUMPTION: used,
          UNIT_PRICE: price,
          AMOUNT: Number((used * price).toFixed(2)),
          STATUS: 'V',
          HISTORIZED: 1,
        });
      });
    }
    return [{ id, type: rank + 1, location: place, number, index: start + use * 6, monthly: use }];
  });
}

/** The keys that go with a home. */
export function keyRings(home: Home): KeyRing[] {
  const kind = home.type === 'GAR' ? 'garage' : home.type.startsWith('M') ? 'house' : 'flat';
  return listed(named(rings, kind)).map(({ code, count }) => ({
    key: keys.findIndex(([known]) => known === code) + 1,
    count,
  }));
}

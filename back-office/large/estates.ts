/*
 * Grows a tree of estates under a company and gives the homes their type, areas and address.
 * addBelow finishes one branch down to its homes before it starts the next, and adds nothing more
 * once the table holds the wanted total. The lists it returns fill up on the way, in order of
 * creation, and the street of an entrance depends on how many programmes are listed by then.
 */
import { NO_DATE } from './days.ts';
import type Rows from './Rows.ts';
import { inTurn } from './Rows.ts';

export interface Home {
  id: number;
  address: number;
  /** Code of the housing type. */
  type: string;
  area: number;
}

export interface Estates {
  units: number[];
  programmes: number[];
  homes: Home[];
}

export const BUILT = '2004-06-01';

/** The levels below a company, each with the number of its estates in one of the level above. */
const LEVELS = [
  { type: 'U', label: 'Agence', each: Infinity },
  { type: 'P', label: 'Résidence', each: 12 },
  { type: 'T', label: 'Tranche', each: 2 },
  { type: 'B', label: 'Bâtiment', each: 2 },
  { type: 'A', label: 'Entrée', each: 2 },
  { type: 'E', label: 'Étage', each: 4 },
  { type: 'L', label: 'Appartement', each: 4 },
] as const;

const AREAS = { T1: 27, T2: 44, T3: 62, T4: 79 };
const STREETS = [
  'rue des Tilleuls',
  'avenue Jean Jaurès',
  'boulevard de la Liberté',
  'allée des Mimosas',
  'rue Pasteur',
];
const TOWNS = [
  { CODE_POSTAL: '44300', VILLE: 'Nantes' },
  { CODE_POSTAL: '44400', VILLE: 'Rezé' },
  { CODE_POSTAL: '44800', VILLE: 'Saint-Herblain' },
];

/** Builds on under a company, down to the homes, until the agency has so many estates. */
export function addEstates(rows: Rows, company: number, total: number): Estates {
  const estates: Estates = { units: [], programmes: [], homes: [] };
  const homeTypes = Object.entries(AREAS).map(([type, area]) => ({
    type,
    area,
    number: rows.first('QN_TYPES_LOGEMENTS', { CODE: type }).ID,
  }));

  function addHome(id: number, address: number): void {
    // The row number picks the type: 6 % 4 = 2 gives T3, with 62 m² to live in and a corrected
    // area of 99, rounded from 99.2.
    const { type, area, number } = inTurn(homeTypes, id);
    rows.link('QN_DETAILPAT_TYPE_L', {
      ID: id,
      ID_TYPE_LOGEMENT: number,
      ID_CATEGORIE_LOGEMENT: 1,
      SURF_REEL: area + 2,
      SURF_HABI: area,
      SURF_REGIME: area,
      SURF_UTILE: area + 3,
      SURF_CORRIGE: Math.round(area * 1.6),
      SUITABLE_FOR_DISABLED: 0,
    });
    estates.homes.push({ id, address, type, area });
  }

  function addBelow(parent: { id: number; code: string; address: number }, depth: number): void {
    const level = LEVELS[depth];
    if (!level) return;
    const { type, label, each } = level;
    // The count takes in all levels and the rows that were there before. Only the total ends the
    // loop over units; a full unit makes 2101 estates with itself, 1536 of them homes. The last
    // branch may stop short of any home.
    for (let rank = 1; rank <= each && rows.count('QN_PATRIMOINES') < total; rank++) {
      const code = `${parent.code}${type}${rank}`;
      // An entrance makes the address, and what lies below inherits its number. Above it the
      // number is 0, which is not stored.
      const address = type === 'A' ? addAddress(rows, estates.programmes.length) : parent.address;
      const id = rows.add('QN_PATRIMOINES', {
        CODE: code,
        LIBELLE: `${label} ${rank}`,
        PARENT_ID: parent.id,
        ADRESSE: type === 'A' || type === 'L' ? address : null,
        TYPE: type,
        DATEMES: BUILT,
        DATEMHS: NO_DATE,
      });
      if (type === 'U') estates.units.push(id);
      // Must precede the descent, because addAddress goes by the length of this list; the first
      // programme therefore counts as 1.
      if (type === 'P') estates.programmes.push(id);
      if (type === 'A') rows.link('QN_DETAILPAT_TYPE_A', { ID: id, DIGICODE: `${1000 + (id % 9000)}A` });
      if (type === 'L') addHome(id, address);
      addBelow({ id, code, address }, depth + 1);
    }
  }

  addBelow({ id: company, code: '', address: 0 }, 0);
  return estates;
}

/** The entrances of one programme stand in one street. */
function addAddress(rows: Rows, programme: number): number {
  // Runs on over the whole table and returns to 1 after 120. With four addresses there, the next
  // is number 5, at longitude -1.5505.
  const number = 1 + (rows.count('QNR_ADRESSES') % 120);
  return rows.add('QNR_ADRESSES', {
    RUE1: `${number} ${inTurn(STREETS, programme)}`,
    ...inTurn(TOWNS, programme),
    PAYS: 'France',
    LATITUDE_GPS: (47_200 + programme) / 1000,
    LONGITUDE_GPS: -(15_500 + number) / 10_000,
  });
}

/*
 * Builds the tree of estates of one company from a fixed list of programmes, and returns its homes
 * as a flat list. addEstate walks down from the agency through programme, slice, building,
 * entrance and floor to the home; addNode stores each level and gives back the id that the next
 * one takes as its parent, so parents are written first. Homes come out in the order of the list
 * and take their draws from the shared Chance as they are reached, so moving an entry changes the
 * areas and door codes drawn after it.
 */
import type Chance from './Chance.ts';
import type { Company, CompanyCode } from './companies.ts';
import { named } from './lookup.ts';
import type People from './People.ts';
import type { References } from './references.ts';
import type Register from './Register.ts';

export interface Home {
  /**
   * Id of the home's own node in QN_PATRIMOINES, at level L.
   */
  id: number;
  code: string;
  /** Code of the housing type: T1 to T5, M4 and M5 for houses, GAR for a garage. */
  type: string;
  /**
   * Id of the entrance's row in QNR_ADRESSES, shared by the homes behind that door.
   */
  address: number;
  /**
   * Living area in square metres: the usual one for the type, shifted by a draw.
   */
  area: number;
  commissioned: string;
  programme: string;
}

interface Entrance {
  /**
   * A name that starts with M marks a house, any other a block of flats.
   */
  building: string;
  street: string;
  position: [latitude: number, longitude: number];
  /**
   * The place of a housing type in its list gives the end of the home's number and, outside
   * houses, the side of its door.
   */
  floors: [code: string, homes: string[]][];
}

interface Programme {
  owner: CompanyCode;
  code: string;
  label: string;
  town: [postcode: string, name: string];
  built: string;
  /**
   * The rank in this list, counted from 1, becomes the code of the entrance's node.
   */
  entrances: Entrance[];
}

/**
 * The houses of the Clos des Vignes are computed from their rank: 0 gives M1 at number 3 of the
 * street, 1 gives M2 at number 5, and 4 gives M5 at number 11.
 */
const programmes: Programme[] = [
  {
    owner: 'RH',
    code: 'QV',
    label: "Les Quais de l'Erdre",
    town: ['44000', 'Nantes'],
    built: '2008-09-15',
    entrances: [
      {
        building: 'A',
        street: '14 quai de Versailles',
        position: [47.2253, -1.5543],
        floors: [
          ['RDC', ['T1', 'T2']],
          ['1', ['T2', 'T3']],
          ['2', ['T3', 'T4']],
          ['3', ['T2', 'T2']],
          // After the flats, with one of which they are let.
          ['-1', ['GAR', 'GAR']],
        ],
      },
      {
        building: 'B',
        street: '18 quai de Versailles',
        position: [47.2257, -1.5541],
        floors: [
          ['RDC', ['T2', 'T3']],
          ['1', ['T3', 'T4']],
          ['2', ['T1', 'T3']],
          ['3', ['T5', 'T2']],
        ],
      },
    ],
  },
  {
    owner: 'RH',
    code: 'CV',
    label: 'Le Clos des Vignes',
    town: ['44120', 'Vertou'],
    built: '2014-05-02',
    entrances: ['M4', 'M4', 'M5', 'M4', 'M5'].map((house, rank) => ({
      building: `M${rank + 1}`,
      street: `${3 + 2 * rank} rue de la Garenne`,
      position: [47.1689 + rank * 0.0002, -1.4712],
      floors: [['RDC', [house]]],
    })),
  },
  {
    owner: 'RH',
    code: 'RP',
    label: 'Résidence du Phare',
    town: ['44600', 'Saint-Nazaire'],
    built: '1998-03-20',
    entrances: [
      {
        building: 'A',
        street: '22 avenue de la République',
        position: [47.2751, -2.2118],
        floors: [
          ['RDC', ['T2']],
          ['1', ['T2', 'T3']],
          ['2', ['T3', 'T4']],
          ['3', ['T1', 'T2']],
        ],
      },
      {
        building: 'B',
        street: '24 avenue de la République',
        position: [47.2753, -2.2117],
        floors: [
          ['RDC', ['T3']],
          ['1', ['T3']],
          ['2', ['T4']],
        ],
      },
    ],
  },
  {
    owner: 'RH',
    code: 'SA',
    label: 'Les Salines',
    town: ['44350', 'Guérande'],
    built: '2019-11-04',
    entrances: [
      {
        building: 'A',
        street: '8 rue des Saulniers',
        position: [47.3281, -2.4297],
        floors: [
          ['RDC', ['T2', 'T3']],
          ['1', ['T2', 'T3']],
        ],
      },
      {
        building: 'B',
        street: '10 rue des Saulniers',
        position: [47.3284, -2.4292],
        floors: [
          ['RDC', ['T2']],
          ['1', ['T3']],
        ],
      },
    ],
  },
  {
    owner: 'LE',
    code: 'TR',
    label: 'Les Cap-Horniers',
    town: ['44400', 'Rezé'],
    built: '2003-06-16',
    entrances: [
      {
        building: 'A',
        street: '6 rue de la Californie',
        position: [47.1934, -1.5791],
        floors: [
          ['RDC', ['T2', 'T1']],
          ['1', ['T2', 'T3']],
        ],
      },
    ],
  },
];

/**
 * Usual living areas in square metres. A new housing type needs an entry here, in the layouts of
 * fittings.ts and among the homeTypes of the references, as it is looked up in all three.
 */
const areas: Record<string, number> = { T1: 27, T2: 44, T3: 62, T4: 79, T5: 95, M4: 88, M5: 104, GAR: 14 };
const doors = ['gauche', 'droite', 'face'];

/** Everything below the company, down to the homes. */
export function addEstate(
  register: Register,
  chance: Chance,
  people: People,
  references: References,
  company: Company,
): Home[] {
  const unit = addNode(register, company.id, 'U', ...company.agency, '1995-01-01', null);
  const own = programmes.filter(({ owner }) => owner === company.code);
  return own.flatMap((programme) => {
    const { code, label, built } = programme;
    // Addresses come before the nodes because the programme itself takes that of its first
    // entrance.
    const addresses = programme.entrances.map(({ street, position }) =>
      register.addReferenced('QNR_ADRESSES', addressLines(street, ...programme.town, position)),
    );
    const top = addNode(register, unit, 'P', code, label, built, addresses[0] ?? null);
    const slice = addNode(register, top, 'T', `${code}1`, 'Tranche 1', built, null);
    // One caretaker is shared by the buildings of a programme; the entrance of a house names none.
    const caretaker = people.tenant(null);

    return programme.entrances.flatMap((entrance, rank) => {
      // The addresses were made from these same entrances, so each rank has one and the 0 only
      // satisfies the type.
      const address = addresses[rank] ?? 0;
      const house = entrance.building.startsWith('M');
      // M3 gives "Maison 3" and A gives "Bâtiment A".
      const group = `${house ? 'Maison' : 'Bâtiment'} ${entrance.building.replace('M', '')}`;
      const building = addNode(register, slice, 'B', entrance.building, group, built, null);
      const door = addNode(register, building, 'A', String(rank + 1), entrance.street, built, address);
      register.link('QN_DETAILPAT_TYPE_A', {
        ID: door,
        DIGICODE: house ? null : `${chance.digits(4)}${entrance.building}`,
        ID_GARDIEN: house ? null : caretaker.id,
      });
      return entrance.floors.flatMap(([floorCode, types]) => {
        const floor = addNode(register, door, 'E', floorCode, floorLabel(floorCode), built, null);
        return types.map((type, place) => {
          // Building, floor, then the place in two digits: the second home on floor 1 of building
          // A is A102, and on its ground floor A002.
          const number = `${entrance.building}${floorNumber(floorCode)}${String(place + 1).padStart(2, '0')}`;
          // G1 names neither building nor floor, so a second garage floor in one programme would
          // repeat a code such as QV-G1, and index.ts keeps its households by that code.
          const short = type === 'GAR' ? `G${place + 1}` : house ? entrance.building : number;
          const home = { code: `${code}-${short}`, type, address, programme: code, commissioned: built };
          const name = house ? group : `${type === 'GAR' ? 'Garage' : 'Appartement'} ${short}`;
          const id = addNode(register, floor, 'L', home.code, name, built, address);
          // A T2 starts from 44, so a draw of -1 makes it 43.
          const area = named(areas, type) + chance.whole(-2, 3);
          // Houses count as accessible too, since their single floor is RDC.
          const accessible = floorCode === 'RDC' && type !== 'GAR';
          addHomeDetail(register, references, { id, type, area, accessible }, house ? null : doors[place]);
          return { ...home, id, area };
        });
      });
    });
  });
}

/**
 * Returns the id of the new node, to be passed as the parent of those below it. A phone or fax
 * that is left out is stored as null.
 */
export function addNode(
  register: Register,
  parent: number | null,
  level: string,
  code: string,
  label: string,
  commissioned: string,
  address: number | null,
  [phone, fax]: string[] = [],
): number {
  return register.addReferenced('QN_PATRIMOINES', {
    CODE: code,
    LIBELLE: label,
    PARENT_ID: parent,
    ADRESSE: address,
    TYPE: level,
    TELEPHONE: phone ?? null,
    TELEPHONE_FAX: fax ?? null,
    DATEMES: commissioned,
    DATEMHS: '0000-00-00',
    COMMENTAIRE: null,
    NIVEAU: null,
    PHOTO: null,
  });
}

/**
 * The other surfaces follow from the living area: 43 gives 45 for SURF_REEL, 46 for SURF_UTILE and
 * 69 for SURF_CORRIGE, rounded from 68.8. A house has no door side, so its LOCATION is null.
 */
function addHomeDetail(
  register: Register,
  references: References,
  home: { id: number; type: string; area: number; accessible: boolean },
  door: string | null | undefined,
): void {
  register.link('QN_DETAILPAT_TYPE_L', {
    ID: home.id,
    ID_TYPE_LOGEMENT: named(references.homeTypes, home.type),
    ID_CATEGORIE_LOGEMENT: 1,
    SURF_REEL: home.area + 2,
    SURF_HABI: home.area,
    SURF_REGIME: home.area,
    SURF_UTILE: home.area + 3,
    SURF_CORRIGE: Math.round(home.area * 1.6),
    LOCATION: door ?? null,
    SUITABLE_FOR_DISABLED: home.accessible ? 1 : 0,
  });
}

/**
 * Rounding to five decimals drops the floating-point noise that computed positions can carry: the
 * third house, at 47.1689 + 2 * 0.0002, is stored as 47.1693.
 */
export function addressLines(street: string, postcode: string, town: string, position: [number, number]) {
  return {
    RUE1: street,
    RUE2: null,
    RUE3: null,
    CODE_POSTAL: postcode,
    VILLE: town,
    PAYS: 'France',
    LATITUDE_GPS: Number(position[0].toFixed(5)),
    LONGITUDE_GPS: Number(position[1].toFixed(5)),
  };
}

function floorLabel(code: string): string {
  if (code === 'RDC') return 'Rez-de-chaussée';
  return code.startsWith('-') ? 'Sous-sol' : `Étage ${code}`;
}

/**
 * RDC becomes 0 and -1 becomes S1, so that no minus sign gets into a home's number.
 */
function floorNumber(code: string): string {
  return code === 'RDC' ? '0' : code.replace('-', 'S');
}

import type Calendar from './Calendar.ts';
import type { Catalogue } from './catalogue.ts';
import type Chance from './Chance.ts';
import type { Home } from './estate.ts';
import { named } from './lookup.ts';
import type { References } from './references.ts';
import { reference } from './Register.ts';
import type Register from './Register.ts';

export interface Fitting {
  /** Number of the component as installed in the home, and the text that names it across visits. */
  id: number;
  reference: string;
  code: string;
  component: number;
  trade: string;
  place: number;
  quantity: number;
  installed: string;
  /** Ranks among the general states, 0 for the best: when the tenant moved in, and now. */
  entry: number;
  now: number;
}

export interface FittedRoom {
  kind: number;
  code: string;
  area: number;
  installed: string;
  fittings: Fitting[];
}

/** Rooms by housing type. */
export const layouts: Record<string, string> = {
  T1: 'ENT PDV SDE',
  T2: 'ENT SEJ CUI CH1 SDE WC',
  T3: 'ENT SEJ CUI CH1 CH2 SDB WC BAL',
  T4: 'ENT SEJ CUI CH1 CH2 CH3 SDB WC CEL BAL',
  T5: 'ENT SEJ CUI DEG CH1 CH2 CH3 CH4 SDB SDE WC BAL',
  M4: 'ENT SEJ CUI CH1 CH2 CH3 SDB WC GAR JAR',
  M5: 'ENT SEJ CUI CH1 CH2 CH3 CH4 SDB SDE WC GAR JAR',
  GAR: 'GAR',
};

const bedroom = { area: 11, components: 'PAR PEM PEP POI INT PRI*3 LUM FEN VOL RAD' };

/** What stands in each kind of room, and its usual size. */
export const contents: Record<string, { area: number; components: string }> = {
  ENT: { area: 4, components: 'CAR PEM PEP PAL INT LUM IPH DAF TAB' },
  SEJ: { area: 20, components: 'PAR PEM PEP INT PRI*5 PTV LUM PTF VOL RAD' },
  PDV: { area: 19, components: 'PAR PEM PEP EVI MIT MEU PRI*6 INT LUM FEN VOL RAD PLC' },
  CUI: { area: 9, components: 'CAR PEM FAI PEP EVI MIT MEU PRI*5 INT LUM FEN VMC' },
  DEG: { area: 5, components: 'PAR PEM PEP INT LUM PLC' },
  CH1: { ...bedroom, area: 12 },
  CH2: bedroom,
  CH3: { ...bedroom, area: 10 },
  CH4: { ...bedroom, area: 9 },
  SDB: { area: 5, components: 'CAR FAI PEP POI BAI LAV MIT*2 MIR SSE VMC LUM' },
  SDE: { area: 4, components: 'CAR FAI PEP POI DOU LAV MIT*2 MIR SSE VMC LUM' },
  WC: { area: 1.5, components: 'CAR PEM PEP POI CUV LUM' },
  CEL: { area: 3, components: 'CAR PEM ETA LUM' },
  BAL: { area: 5, components: 'BET GAC' },
  GAR: { area: 14, components: 'BET PDG PRI LUM' },
  JAR: { area: 85, components: 'PEL CLO*32 PRL' },
};

const places: Record<string, string> = {
  SOL: 'SOL',
  PLF: 'PLAFOND',
  MEX: 'FENETRE',
  CHA: 'FENETRE',
  LUM: 'PLAFOND',
  DAF: 'PLAFOND',
  INT: 'PORTE',
  POI: 'PORTE',
  PAL: 'PORTE',
  EVI: 'PLAN',
  PRI: 'GAUCHE',
  PTV: 'DROITE',
  PLC: 'FOND',
};

/** Installs the rooms of a home and what they hold, worn by the years that each thing has served. */
export function fitHome(
  register: Register,
  calendar: Calendar,
  chance: Chance,
  references: References,
  catalogue: Catalogue,
  home: Home,
): FittedRoom[] {
  const stateNumber = (rank: number) => references.states[rank] ?? null;
  return named(layouts, home.type)
    .split(' ')
    .map((code) => {
      const { area, components } = named(contents, code);
      const kind = named(catalogue.rooms, code);
      const room = register.addReferenced('QN_ESTATE_ROOMS', {
        ID_ESTATE: home.id,
        ID_ROOM: kind,
        FLOOR_AREA: area,
        LIVING_AREA: isOutside(code) ? 0 : area,
        VALUATION_POINTS: 0,
        ID_GENERAL_STATE: stateNumber(1),
        COMMISSIONING_DATE: home.commissioned,
        DECOMMISSIONING_DATE: '0000-00-00',
      });
      const fittings = listed(components).map(({ code: component, count }): Fitting => {
        const known = named(catalogue.components, component);
        const { installed, now } = aged(calendar, chance, home.commissioned, known.lifetime);
        const entry = Math.max(0, now - chance.pick([0, 0, 0, 1, 1, 2]));
        const place = named(references.places, places[component] ?? places[known.trade] ?? 'ENS');
        const quantity = amount(known.trade, component, area, count);
        const id = register.addReferenced('QN_ESTATE_ROOM_COMPONENTS', {
          ID_ESTATE_ROOM: room,
          ID_COMPONENT: known.id,
          ID_LOCALIZATION: place,
          ID_GENERAL_STATE: stateNumber(entry),
          COMMISSIONING_DATE: installed,
          DECOMMISSIONING_DATE: '0000-00-00',
          QUANTITY: quantity,
        });
        return {
          id,
          reference: reference('QN_ESTATE_ROOM_COMPONENTS', id),
          code: component,
          component: known.id,
          trade: known.trade,
          place,
          quantity,
          installed,
          entry,
          now,
        };
      });
      return { kind, code, area, installed: home.commissioned, fittings };
    });
}

/** Reads a list such as "PRI*3 INT": three sockets and a switch. */
export function listed(components: string): { code: string; count: number }[] {
  return components.split(' ').map((entry) => {
    const [code = '', count = '1'] = entry.split('*');
    return { code, count: Number(count) };
  });
}

/** Floors, walls and ceilings are counted in square metres, the rest one by one. */
export function amount(trade: string, component: string, area: number, count: number): number {
  if (trade === 'MUR') return Math.min(99, Math.round(area * 2.6));
  return ['SOL', 'PLF'].includes(trade) || component === 'PEL' ? area : count;
}

function isOutside(room: string): boolean {
  return ['BAL', 'JAR', 'GAR'].includes(room);
}

/** Things are replaced when worn out, so most are younger than the building. */
function aged(calendar: Calendar, chance: Chance, built: string, lifetime: number) {
  const years = (lifetime || 15) * (chance.whole(5, 110) / 100);
  const replaced = calendar.yearsAgo(years);
  const worn = years / (lifetime || 15);
  const now = Math.min(4, Math.floor(worn * 2.6 + (chance.happens(0.12) ? 1.5 : 0.3)));
  return { installed: replaced > built ? replaced : built, now };
}

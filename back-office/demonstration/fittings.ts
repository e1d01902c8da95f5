import { earliest, eve, latest } from './Calendar.ts';
import type Calendar from './Calendar.ts';
import type { Catalogue } from './catalogue.ts';
import type Chance from './Chance.ts';
import type { Home } from './estate.ts';
import { named } from './lookup.ts';
import type Office from './Office.ts';
import { reference } from './Register.ts';
import type { Past } from './showcase.ts';

export interface Fitting {
  /** Number of the component as installed in the home, and the text that names it across visits. */
  id: number;
  reference: string;
  code: string;
  component: number;
  /** Its main trade, and the one that it belongs to. */
  trade: string;
  ownTrade: string;
  place: number;
  quantity: number;
  installed: string;
  /** The day on which it takes the place of a worn one. */
  replaced?: string;
  /** Ranks among the general states, 0 for the best: when the tenant moved in, and now. */
  entry: number;
  now: number;
  /** A flaw that is noted at every arrival, or damage that is there on purpose: both are photographed. */
  mark?: 'flaw' | 'damage';
}

export interface FittedRoom {
  kind: number;
  code: string;
  area: number;
  installed: string;
  fittings: Fitting[];
}

/** From this rank on, a state calls for an observation and a repair. */
export const DAMAGED = 3;
const WORN = 2;
const GOOD = 1;
const NEW = 0;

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
  HAL: { area: 18, components: 'CAR PEM PEP BAL*4 IPH LUM*2' },
  ESC: { area: 12, components: 'BET PEM GAC*9 LUM*3' },
  PAL: { area: 6, components: 'PVC PEM PEP INT LUM' },
  VEL: { area: 15, components: 'BET SRR LUM' },
  ESV: { area: 90, components: 'PEL CLO*64 PRL' },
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

/**
 * Installs the rooms of a home and what they hold, worn by the years that each thing has served. Nothing is
 * younger than the first report on the home.
 */
export function fitHome(office: Office, home: Home, past: Past, firstReport: string): FittedRoom[] {
  return fitRooms(office, home, named(layouts, home.type), past, firstReport);
}

/** The same for any estate, given the codes of its rooms. */
export function fitRooms(
  office: Office,
  home: Pick<Home, 'id' | 'commissioned'>,
  layout: string,
  past: Past,
  firstReport: string,
): FittedRoom[] {
  const { register, calendar, chance, references, catalogue } = office;
  const stateNumber = (rank: number) => references.states[rank] ?? null;
  return layout.split(' ').map((code) => {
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
    const fittings = fitted(catalogue, components).map(({ code: component, count, ...known }): Fitting => {
      const { replaced, wear } = aged(calendar, chance, known.lifetime);
      const installed = latest(home.commissioned, earliest(replaced, eve(firstReport)));
      const name = `${code} ${component}`;
      const states = statesOf(chance, past, name, wear);
      const daysBack = past.replaced?.[name];
      const renewal = daysBack === undefined ? {} : { replaced: calendar.workingDay(-daysBack) };
      const place = named(references.places, places[component] ?? places[known.trade] ?? 'ENS');
      const quantity = amount(known.trade, component, area, count);
      const id = register.addReferenced('QN_ESTATE_ROOM_COMPONENTS', {
        ID_ESTATE_ROOM: room,
        ID_COMPONENT: known.id,
        ID_LOCALIZATION: place,
        ID_GENERAL_STATE: stateNumber(states.entry),
        COMMISSIONING_DATE: renewal.replaced ?? installed,
        DECOMMISSIONING_DATE: '0000-00-00',
        QUANTITY: quantity,
      });
      return {
        id,
        reference: reference('QN_ESTATE_ROOM_COMPONENTS', id),
        code: component,
        component: known.id,
        trade: known.trade,
        ownTrade: known.ownTrade,
        place,
        quantity,
        installed,
        ...renewal,
        ...states,
      };
    });
    return { kind, code, area, installed: home.commissioned, fittings };
  });
}

/** A new tenant finds the damage of the last one repaired. */
export function renew(fitting: Fitting): void {
  if (fitting.now >= DAMAGED) fitting.now = GOOD;
  fitting.entry = fitting.now;
}

/** From its day on, a replacement is what an inspector finds. */
export function renewReplaced(rooms: FittedRoom[], day: string): void {
  for (const fitting of rooms.flatMap((room) => room.fittings)) {
    if (!fitting.replaced || fitting.replaced > day) continue;
    Object.assign(fitting, { installed: fitting.replaced, entry: NEW, now: NEW });
    delete fitting.mark;
  }
}

/** The company's own components for a list of the usual ones. */
export function fitted(catalogue: Catalogue, components: string) {
  return listed(components).map(({ code: usual, count }) => {
    const code = catalogue.instead[usual] ?? usual;
    return { code, count, ...named(catalogue.components, code) };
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
  return ['BAL', 'JAR', 'GAR', 'ESV'].includes(room);
}

/** Things are replaced when worn out, so most are younger than the building. */
function aged(calendar: Calendar, chance: Chance, lifetime: number) {
  const worn = chance.whole(5, 110) / 100;
  return {
    replaced: calendar.yearsAgo((lifetime || 15) * worn),
    wear: Math.min(4, Math.floor(worn * 2.6 + (chance.happens(0.12) ? 1.5 : 0.3))),
  };
}

function statesOf(
  chance: Chance,
  { flaws, damage }: Past,
  name: string,
  wear: number,
): Pick<Fitting, 'entry' | 'now' | 'mark'> {
  if (flaws?.includes(name)) return { entry: WORN, now: WORN, mark: 'flaw' };
  if (damage?.includes(name)) return { entry: GOOD, now: DAMAGED, mark: 'damage' };
  const now = damage ? Math.min(wear, WORN) : wear;
  return { entry: Math.min(WORN, Math.max(0, now - chance.pick([0, 0, 0, 1, 1, 2]))), now };
}

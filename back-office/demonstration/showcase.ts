import type { Appointment } from './agenda.ts';
import type Calendar from './Calendar.ts';
import type { Home } from './estate.ts';
import { CLAIRE, KARIM } from './staff.ts';
import { transferPairs as pairs, visitNumbers as numbers } from './visitNumbers.ts';

/** A work on a whole room, or on one of its trades. */
export interface Order {
  room: string;
  trade?: string;
  article: string;
  /** T for a tenant's repair, W for the landlord's order. */
  type: 'T' | 'W';
  quantity: number;
  comment: string;
  withdrawal?: true;
  /** Priced on the line that ran out at the last change of prices. */
  obsolete?: true;
}

/** What a visit is there to show. */
export interface Plot {
  number?: string;
  note?: string;
  /** The office's note gives the meters' indexes: whoever tries the visit has no meter to read. */
  tellsIndexes?: true;
  /** The office has prepared no rooms: all come by the transfer. */
  bare?: true;
  /** The rooms name sub-trades, some beside their main trade and some without it. */
  subTrades?: true;
  orders?: Order[];
  /** Percent of the tenant's repairs. */
  discount?: number;
  /** Code of the key of which one is not given back. */
  lostKey?: string;
  /** The tenant has not signed. */
  refused?: true;
  representative?: { firstName: string; lastName: string };
  /** Label of the meter that could not be read. */
  unread?: string;
  /** The tenant was the one before the present one. */
  ofFormerTenant?: true;
  /** The office has learnt the tenant's new address since the visit before, and of this many insurance claims. */
  claims?: number;
}

/** What has happened to a home. Things are named by room and component, such as "SEJ PAR". */
export interface Past {
  /** Noted when the tenant moved in. */
  flaws?: string[];
  /** Damaged since; when it is given, nothing else is. */
  damage?: string[];
  /** Of the tenant's account, in euros: below zero when the landlord owes. */
  balance?: number;
  /** What the office has had replaced since the last visit, and how many working days ago. */
  replaced?: Record<string, number>;
  /** The one who signed has left the agreement to the present tenant. */
  isTakenOver?: true;
  /** Code of the flat under whose agreement this garage is let. */
  flat?: string;
  /** The agreement covers the garage, but nobody has drawn up a lease for it. */
  hasNoLease?: true;
}

interface Step extends Plot {
  /** Of the report, or T for a technical visit, which has none. */
  type: string;
  /** Working days from today. */
  day: number;
  time: string;
  /** Past visits are validated and the others prepared, unless this says otherwise. */
  state?: 'begun' | 'unvalidated' | 'cancelled' | 'postponed';
  /** Claire, unless this says otherwise. */
  inspector?: number;
}

/** In working days. */
const YEAR = 255;

const cleaning: Order[] = [
  { room: 'CUI', article: 'EQU04', type: 'T', quantity: 1, comment: 'Graisse sur les murs et les meubles.' },
  { room: 'ENT', trade: 'SOL', article: 'SOL05', type: 'T', quantity: 4, comment: 'Taches incrustées.' },
];

const refreshing: Order[] = [
  { room: 'ENT', article: 'EQU03', type: 'W', quantity: 1, comment: 'La veille de la remise des clés.' },
  {
    room: 'ENT',
    trade: 'MUR',
    article: 'MUR03',
    type: 'W',
    quantity: 4,
    comment: 'Enduit à retirer au magasin.',
    withdrawal: true,
  },
];

/** Claire's homes, by their code. Nothing in them is left to chance that a test or the README counts on. */
const cases: Record<string, Past & { visits: Step[] }> = {
  'QV-A102': {
    flaws: ['SEJ PAR', 'CUI CAR', 'CUI MIT', 'CH1 PEM', 'CH2 PEP', 'SDB BAI'],
    damage: [],
    balance: 0,
    replaced: { 'CUI MIT': 40 },
    visits: [
      {
        type: 'I',
        day: -YEAR,
        time: '10:30',
        number: numbers.moveIn,
        note: 'Compteur d’eau chaude illisible ce jour, cadran embué.',
        unread: 'Eau chaude',
      },
      { type: 'O', day: 0, time: '08:30', number: numbers.moveOut, tellsIndexes: true },
    ],
  },
  'QV-A201': {
    damage: ['SEJ PRI', 'CUI MIT', 'CH2 PEM'],
    visits: [
      { type: 'PO', day: -4, time: '08:30' },
      { type: 'O', day: 0, time: '10:30', number: numbers.begun, state: 'begun' },
      { type: 'I', day: 5, time: '10:30' },
    ],
  },
  'QV-B102': {
    damage: ['SEJ PAR', 'SEJ PRI', 'CUI MIT', 'CH1 PEM', 'CH2 FEN', 'CH3 PEP', 'SDB BAI'],
    balance: 212.5,
    visits: [
      { type: 'PO', day: -6, time: '14:00', orders: cleaning, refused: true },
      {
        type: 'O',
        day: -1,
        time: '08:30',
        number: numbers.repairs,
        state: 'unvalidated',
        note: 'Le locataire sera représenté par sa fille, munie d’une procuration.',
        representative: { firstName: 'Maëlle', lastName: 'Kerjean' },
        subTrades: true,
        orders: [...cleaning, ...refreshing],
        discount: 10,
        lostKey: 'BAD',
      },
      { type: 'I', day: 4, time: '14:00' },
    ],
  },
  'QV-A302': {
    damage: [],
    balance: -186.4,
    isTakenOver: true,
    visits: [{ type: 'O', day: -1, time: '10:30', number: numbers.refund, state: 'unvalidated' }],
  },
  'QV-A002': {
    damage: ['SEJ PRI'],
    visits: [
      {
        type: 'O',
        day: -1,
        time: '14:00',
        number: numbers.obsolete,
        state: 'unvalidated',
        orders: [
          {
            room: 'SEJ',
            article: 'EQU02',
            type: 'T',
            quantity: 1,
            comment: 'Un canapé laissé sur place.',
            obsolete: true,
          },
        ],
      },
    ],
  },
  'QV-B101': {
    damage: ['SEJ PAR', 'CUI MIT', 'CH1 FEN'],
    visits: [
      { type: 'PO', day: -2, time: '08:30', number: pairs['PO-O'][0], orders: [...cleaning, ...refreshing] },
      { type: 'T', day: -2, time: '16:00', note: 'Diagnostic électrique avant la remise en location.' },
      { type: 'O', day: 1, time: '08:30', number: pairs['PO-O'][1], bare: true },
    ],
  },
  'QV-B001': {
    flaws: ['CUI CAR'],
    visits: [
      { type: 'O', day: -6, time: '08:30' },
      { type: 'PI', day: -2, time: '10:30', number: pairs['PI-I'][0], orders: refreshing },
      { type: 'I', day: 1, time: '10:30', number: pairs['PI-I'][1] },
    ],
  },
  'QV-A101': {
    damage: ['CH1 PEM', 'SDE MIT'],
    visits: [
      { type: 'O', day: -3, time: '08:30', number: pairs['O-I'][0], orders: cleaning, lostKey: 'BAL' },
      { type: 'I', day: 0, time: '14:00', number: pairs['O-I'][1] },
    ],
  },
  'QV-A202': {
    flaws: ['SEJ PEM', 'SDB BAI'],
    visits: [
      { type: 'I', day: -3 * YEAR, time: '14:00', number: pairs['I-PO'][0] },
      { type: 'PO', day: 2, time: '08:30', number: pairs['I-PO'][1] },
    ],
  },
  'QV-A301': {
    flaws: ['CH1 PAR'],
    damage: [],
    visits: [
      { type: 'I', day: -YEAR - 40, time: '16:00', number: pairs['I-V'][0] },
      {
        type: 'V',
        day: 2,
        time: '10:30',
        number: pairs['I-V'][1],
        note: 'Visite de courtoisie après un an.',
      },
    ],
  },
  'QV-B002': {
    damage: ['CH1 PEP'],
    visits: [
      {
        type: 'V',
        day: -5,
        time: '08:30',
        number: pairs['V-V'][0],
        subTrades: true,
        orders: refreshing.slice(1),
      },
      {
        type: 'V',
        day: 3,
        time: '08:30',
        number: pairs['V-V'][1],
        note: 'Contrôle après le dégât des eaux.',
        bare: true,
      },
    ],
  },
  'QV-B201': {
    flaws: ['PDV PAR'],
    visits: [
      { type: 'O', day: -5, time: '10:30' },
      { type: 'PI', day: -3, time: '10:30', number: pairs['PI-PI'][0], orders: refreshing },
      { type: 'PI', day: 3, time: '10:30', number: pairs['PI-PI'][1] },
    ],
  },
  'QV-B202': {
    damage: ['SEJ PEM', 'CUI PRI'],
    visits: [
      { type: 'PO', day: -4, time: '10:30', number: pairs['PO-PO'][0], orders: cleaning },
      { type: 'PO', day: 4, time: '08:30', number: pairs['PO-PO'][1] },
    ],
  },
  'QV-A001': {
    damage: ['PDV PEM', 'PDV FEN'],
    visits: [
      { type: 'B', day: -5, time: '14:00', number: pairs['B-HR'][0], note: 'Logement abandonné.' },
      { type: 'HR', day: 1, time: '14:00', number: pairs['B-HR'][1], note: 'Serrurier attendu sur place.' },
    ],
  },
  'QV-B301': {
    visits: [
      { type: 'MI', day: -2, time: '14:00' },
      { type: 'SI', day: 2, time: '14:00', state: 'postponed' },
    ],
  },
  'QV-G1': {
    flat: 'QV-A102',
    visits: [
      { type: 'V', day: -3, time: '14:00', state: 'cancelled' },
      { type: 'GO', day: 3, time: '14:00' },
    ],
  },
  'QV-G2': {
    flat: 'QV-A102',
    hasNoLease: true,
    visits: [{ type: 'GO', day: 4, time: '14:00', number: numbers.garage }],
  },
  'RP-A201': {
    flaws: ['SEJ PAR', 'CUI CAR'],
    damage: [],
    visits: [
      { type: 'I', day: -4 * YEAR, time: '14:00', ofFormerTenant: true },
      { type: 'O', day: -YEAR - 20, time: '08:30', inspector: KARIM, ofFormerTenant: true },
      { type: 'I', day: -YEAR - 5, time: '08:30', inspector: KARIM },
      { type: 'O', day: 3, time: '16:00', number: numbers.shared, note: 'Karim a fait l’entrée.' },
    ],
  },
  'RP-A202': {
    flaws: ['SEJ PAR', 'CUI MIT'],
    damage: [],
    visits: [
      { type: 'I', day: -2 * YEAR, time: '10:30' },
      {
        type: 'PO',
        day: -3,
        time: '16:00',
        number: numbers.putOff,
        state: 'postponed',
        note: 'Locataire absent, à replanifier.',
      },
      { type: 'O', day: 4, time: '10:30', number: numbers.afterPutOff, claims: 3 },
    ],
  },
  'TR-A101': {
    flaws: ['CUI CAR', 'CH1 PEM'],
    visits: [
      { type: 'I', day: -2 * YEAR, time: '08:30' },
      { type: 'O', day: 0, time: '16:00', number: numbers.supplierMoveOut, tellsIndexes: true },
    ],
  },
  'TR-A102': {
    damage: ['SEJ PRI', 'CUI MIT', 'CH1 PEM'],
    visits: [
      { type: 'PO', day: -6, time: '16:00' },
      {
        type: 'O',
        day: -1,
        time: '16:00',
        number: numbers.supplierRepairs,
        state: 'unvalidated',
        orders: cleaning,
        lostKey: 'ENT',
      },
    ],
  },
  'TR-A001': {
    visits: [
      { type: 'O', day: -4, time: '16:00' },
      { type: 'I', day: 2, time: '16:00' },
    ],
  },
  'TR-A002': { visits: [{ type: 'V', day: 4, time: '16:00' }] },
  'QV-B302': { visits: [{ type: 'PO', day: 1, time: '16:00', number: numbers.first }] },
};

const states = {
  validated: { status: 'V', progress: 'done' },
  unvalidated: { status: 'E', progress: 'done' },
  begun: { status: 'E', progress: 'half' },
  prepared: { status: 'E', progress: 'prepared' },
  cancelled: { status: 'A', progress: 'prepared' },
  postponed: { status: 'C', progress: 'prepared' },
} as const;

export function isShowcase(home: Home): boolean {
  return home.code in cases;
}

export function pastOf(home: Home): Past {
  return cases[home.code] ?? {};
}

/** The visits to one of Claire's homes, in order of time. */
export function showcaseAppointments(calendar: Calendar, home: Home): Appointment[] {
  return (cases[home.code]?.visits ?? []).map(({ type, day, time, state, inspector = CLAIRE, ...plot }) => ({
    home,
    inspector,
    type,
    date: calendar.workingDay(day),
    time,
    ...states[state ?? (day < 0 ? 'validated' : 'prepared')],
    plot,
  }));
}

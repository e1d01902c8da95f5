/*
 * Holds the catalogue, the estate, the tenant's contract and the two visits that tests start from,
 * as plain rows by table. The constants are the numbers of those rows, and other test data links
 * to them by these names. Catalogue rows are made from the constants themselves, whereas the
 * estate's numbers come from the order of its levels and have to agree with the constants by hand.
 */
import type { DataRecord } from 'orvane/db/record';

/**
 * Rows by the name of their table. The same shape serves for the base data and for what a test
 * adds to it.
 */
export type Tables = Readonly<Record<string, readonly DataRecord[]>>;

/**
 * The coworker to whom both visits belong, and whose number the session is given at sign-in.
 */
export const CLAIRE = 11;
/**
 * Except for the company's, which is also used as such in other tables, these matter as positions
 * in LEVELS, counted from 1: the entrance is the sixth level and the home the eighth.
 */
export const [COMPANY, PROGRAM, ENTRANCE, HOME] = [1, 3, 6, 8];
/** Both are of the one home, and each has a visited home of its own number. */
export const [MOVE_IN, MOVE_OUT] = [1, 2];
/**
 * The numbers also serve as the order of the states, from best to worst.
 */
export const STATE = { good: 1, worn: 2, bad: 3 } as const;
/**
 * The cellar is in the catalogue only: an inspected home has a kitchen and a hall.
 */
export const ROOM = { hall: 1, kitchen: 2, cellar: 3 } as const;
/** Taps and basins are sub-trades of plumbing. */
export const TRADE = { joinery: 1, plumbing: 2, taps: 3, basins: 4 } as const;
/**
 * The trade is worked out from the number, as one less but at least 1: door and window go to
 * joinery (1), pipe to plumbing (2), tap to taps (3), sink to basins (4). A new component or
 * another order changes these links.
 */
export const COMPONENT = { door: 1, window: 2, pipe: 3, tap: 4, sink: 5 } as const;
/**
 * The schedule for reports bears the reference "EDL", the same as the value of the company's
 * parameter BORDEREAU_EDL; the supplier's bears another.
 */
export const SCHEDULE = { reports: 1, supplier: 2 } as const;
/** With tax, a door costs 120 and a tap 60 on the schedule for reports; the supplier's door costs 180. */
export const LINE = { door: 1, tap: 2, suppliersDoor: 3 } as const;

/**
 * From the company down to the home, each level being the parent of the next. A row's number is
 * its position from 1, and its parent's is one less: the first has none, the home is 8 under 7. A
 * level put in between would shift ENTRANCE and HOME.
 */
const LEVELS = [
  ['S', 'HS', 'Habitat du Sud'],
  ['U', 'U1', 'Agence du port'],
  ['P', '012', 'Les Tilleuls'],
  ['T', 'T1', 'Première tranche'],
  ['B', 'B', 'Bâtiment B'],
  ['A', '2', 'Escalier 2'],
  ['E', '03', 'Troisième étage'],
  ['L', '0231', 'Logement 231'],
];

/** For tests: the least that an agency needs, with two visits in which nothing has been recorded. */
export const SMALL_AGENCY: Tables = {
  QN_PATRIMOINES: LEVELS.map(([TYPE, CODE, LIBELLE], rank) => ({
    ID: rank + 1,
    PARENT_ID: rank || null,
    TYPE,
    CODE,
    LIBELLE,
    ADRESSE: TYPE === 'A' ? 1 : null,
  })),
  QNR_ADRESSES: [{ ID: 1, RUE1: '4 rue des Tilleuls', CODE_POSTAL: '34200', VILLE: 'Sète' }],
  QN_DETAILPAT_TYPE_A: [{ ID: ENTRANCE, DIGICODE: '12A4' }],
  QN_DETAILPAT_TYPE_L: [{ ID: HOME, ID_TYPE_LOGEMENT: 1, SURF_HABI: 61.5 }],
  QN_TYPES_LOGEMENTS: [{ ID: 1, CODE: 'T3', LIBELLE: 'Trois pièces' }],
  QNR_CIVILITES: [{ ID: 1, ABREVIATION: 'Mme' }],
  QNR_IDENTITES: [{ ID: 21, ID_CIVILITE: 1, NOM: 'Lenoir', PRENOM: 'Inès' }],
  QN_CONTRATS: [{ ID: 1, NUMERO: 'C-1' }],
  QN_COMPOSITION: [{ ID_CONTRAT: 1, ID_LOCATAIRE: 21, STATUT: 'P', DATE_ARRIVEE: '2020-03-02' }],
  QN_BAUX: [{ ID: 1, ID_CONTRAT: 1, ID_LOGEMENT: HOME, DATE_DEBUT: '2020-03-02', TENANT_RANK: 1 }],
  QNM_APPLICATION_PARAMS: [{ KEY: 'BORDEREAU_EDL', ID_SOCIETE: COMPANY, VALUE: 'EDL' }],

  QN_GENERAL_STATES: named(STATE, ['Bon état', 'État d’usage', 'Mauvais état'], (ID) => ({
    ORDER: ID,
    ACTIVE: 1,
  })),
  QN_ROOMS: named(ROOM, ['Entrée', 'Cuisine', 'Cave'], (ID) => ({ ORDER: ID, TYPE: 'H' })),
  QN_BUILDING_TRADES: named(TRADE, ['Menuiserie', 'Plomberie', 'Robinetterie', 'Sanitaires'], (ID) => ({
    ID_BUILDING_TRADE_PARENT: ID > TRADE.plumbing ? TRADE.plumbing : null,
  })),
  QN_COMPONENTS: named(COMPONENT, ['Porte', 'Fenêtre', 'Tuyau', 'Robinet', 'Évier'], (ID) => ({
    ID_BUILDING_TRADE: Math.max(TRADE.joinery, ID - 1),
    ID_SOCIETE: COMPANY,
    ID_MEASUREMENT_UNIT: 1,
    ACTIVE: 1,
    IF_TYPE: 1,
  })),
  QN_MEASUREMENT_UNITS: [{ ID: 1, CODE: 'U', LABEL: 'Unité' }],
  QN_LOCALIZATIONS: [{ ID: 1, CODE: 'MUR', LABEL: 'Mur' }],
  QN_KEYS: [
    { ID: 1, CODE: 'P', LABEL: 'Porte palière', PRICE: 12.5 },
    { ID: 2, CODE: 'B', LABEL: 'Boîte aux lettres', PRICE: 4.5 },
  ],
  QN_METER_TYPE_NATURES: [
    { ID: 1, CODE: 'O' },
    { ID: 2, CODE: 'P' },
  ],
  QN_METER_TYPES: [
    { ID: 1, CODE: 'EF', LABEL: 'Eau froide', ID_METER_TYPE_NATURE: 1 },
    { ID: 2, CODE: 'EL', LABEL: 'Électricité', ID_METER_TYPE_NATURE: 2 },
  ],
  QN_METER_LOCATIONS: [
    { ID: 1, LABEL: 'Palier' },
    { ID: 2, LABEL: 'Cave' },
  ],
  QN_METERS: [{ ID: 1, ID_METER_TYPE: 1, ID_METER_LOCATION: 1, NUMBER: 'EF-1' }],

  QN_VAT: [{ ID: 1, RATE: 20 }],
  QN_ARTICLES: [
    { ID: 1, CODE: 'A1', LABEL: 'Changer la porte', ID_BUILDING_TRADE: TRADE.joinery, ID_SOCIETE: COMPANY },
    { ID: 2, CODE: 'A2', LABEL: 'Changer le robinet', ID_BUILDING_TRADE: TRADE.taps, ID_SOCIETE: COMPANY },
  ],
  QN_PRICE_SCHEDULES: [
    { ID: SCHEDULE.reports, ID_SOCIETE: COMPANY, LABEL: 'Bordereau EDL', REFERENCE: 'EDL', ACTIVE: 1 },
    { ID: SCHEDULE.supplier, ID_SOCIETE: COMPANY, LABEL: 'Menuiserie Roux', REFERENCE: 'ROUX', ACTIVE: 1 },
  ],
  QN_PRICE_SCHEDULE_LINES: [
    { ID: LINE.door, ID_ARTICLE: 1, ID_PRICE_SCHEDULE: SCHEDULE.reports, SUPPLY_COST: 100 },
    { ID: LINE.tap, ID_ARTICLE: 2, ID_PRICE_SCHEDULE: SCHEDULE.reports, SUPPLY_COST: 50 },
    { ID: LINE.suppliersDoor, ID_ARTICLE: 1, ID_PRICE_SCHEDULE: SCHEDULE.supplier, SUPPLY_COST: 150 },
  ].map((line) => ({ ...line, ID_VAT: 1, ID_MEASUREMENT_UNIT: 1, START_DATE: '2020-01-01' })),

  QN_VISITS: [
    { ID: MOVE_IN, VISIT_DATE: '2020-03-02', STATUS: 'V' },
    { ID: MOVE_OUT, VISIT_DATE: '2026-06-30', STATUS: 'E' },
  ].map((visit) => ({ ...visit, TYPE: 'IF', ID_COWORKER: CLAIRE, VISIT_TIME: '10:00' })),
  QN_VISITS_IF: [
    { ID: MOVE_IN, TYPE: 'I', ID_CONTRAT: 1 },
    { ID: MOVE_OUT, TYPE: 'O', ID_CONTRAT: 1 },
  ],
  QN_VISIT_ESTATES: [MOVE_IN, MOVE_OUT].map((ID) => ({ ID, ID_VISIT: ID, ID_PATRIMOINE: HOME })),
};

/**
 * Makes catalogue rows out of a set of constants. Labels are matched by position, so they must
 * stand in the order of the constants, with one for each. For the taps this gives number 3, code
 * "TAPS", label "Robinetterie" and plumbing as the parent.
 */
function named(
  ids: Readonly<Record<string, number>>,
  labels: string[],
  more: (id: number) => DataRecord,
): DataRecord[] {
  // What `more` gives is spread last and would replace a number, code or label of the same name.
  return Object.entries(ids).map(([code, ID], rank) => ({
    ID,
    CODE: code.toUpperCase(),
    LABEL: labels[rank],
    ...more(ID),
  }));
}

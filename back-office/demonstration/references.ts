/*
 * Writes the short lists of reference rows and returns the numbers that the register gives them,
 * for other rows to point to. Lists with codes come back as objects keyed by code, states and
 * leaving reasons as arrays in order. Titles, the unverified state and the reasons of absent
 * tenants are written but not returned.
 */
import type Register from './Register.ts';

export interface References {
  /** Numbers by code. */
  units: Record<string, number>;
  places: Record<string, number>;
  /**
   * Keyed by the rate as text: '5.5', '10' and '20'. Whole-number keys are enumerated first, so
   * 5.5 comes last when looping.
   */
  vat: Record<string, number>;
  homeTypes: Record<string, number>;
  /** Numbers of the states that inspectors may give, from the best to the worst. */
  states: number[];
  /** Those that a tenant gives in person, at the visit. */
  leavingReasons: number[];
}

const units = {
  U: 'Unité',
  'm²': 'Mètre carré',
  ml: 'Mètre linéaire',
  Ens: 'Ensemble',
  Fft: 'Forfait',
};

const places = {
  ENS: 'Ensemble de la pièce',
  PORTE: 'Près de la porte',
  GAUCHE: 'Mur de gauche',
  DROITE: 'Mur de droite',
  FOND: 'Mur du fond',
  FENETRE: 'Côté fenêtre',
  PLAN: 'Au-dessus du plan de travail',
  PLAFOND: 'Au plafond',
  SOL: 'Au sol',
};

const homeTypes = {
  T1: 'Studio',
  T2: 'T2',
  T3: 'T3',
  T4: 'T4',
  T5: 'T5',
  M4: 'Maison T4',
  M5: 'Maison T5',
  GAR: 'Garage',
};

/**
 * The order is meaningful: it sets ORDER, from 1 to 5, and the positions in the returned `states`.
 */
const states = [
  { code: 'N', label: 'Neuf' },
  { code: 'BE', label: 'Bon état' },
  { code: 'EU', label: "État d'usage" },
  { code: 'ME', label: 'Mauvais état' },
  { code: 'HS', label: 'Hors service' },
];

const leavingReasons = [
  'Mutation professionnelle',
  'Accession à la propriété',
  'Logement trop petit',
  'Logement trop grand',
  'Rapprochement familial',
  'Mutation vers un autre logement du bailleur',
  'Loyer trop élevé',
];
const reasonsOfTheAbsent = ['Santé ou entrée en établissement', 'Décès du titulaire'];

/** The short lists that everything else points to. */
export function addReferences(register: Register): References {
  // The last parameter names the column that holds the text, since the home types use LIBELLE
  // instead of LABEL.
  const numbered = (table: string, entries: Record<string, string>, label = 'LABEL') =>
    Object.fromEntries(
      Object.entries(entries).map(([code, text]) => [
        code,
        register.addReferenced(table, { CODE: code, [label]: text }),
      ]),
    );

  for (const title of ['M.', 'Mme']) register.add('QNR_CIVILITES', { ABREVIATION: title });

  const stateNumbers = states.map(({ code, label }, rank) =>
    register.add('QN_GENERAL_STATES', { CODE: code, LABEL: label, ORDER: rank + 1, ACTIVE: 1 }),
  );
  // Takes the order after the last state, 6, and is inactive. It stays out of `stateNumbers`, so
  // nobody who picks from the returned states gets it.
  register.add('QN_GENERAL_STATES', {
    CODE: 'NV',
    LABEL: 'Non vérifié',
    ORDER: states.length + 1,
    ACTIVE: 0,
  });

  // The reasons of the absent have to come last: the slice below keeps the first seven of the nine
  // numbers, those a tenant can give in person.
  const reasons = [...leavingReasons, ...reasonsOfTheAbsent].map((label) =>
    register.add('QN_LEAVING_REASONS', { LABEL: label }),
  );

  return {
    units: numbered('QN_MEASUREMENT_UNITS', units),
    places: numbered('QN_LOCALIZATIONS', places),
    homeTypes: numbered('QN_TYPES_LOGEMENTS', homeTypes, 'LIBELLE'),
    vat: Object.fromEntries(
      [5.5, 10, 20].map((rate) => [String(rate), register.add('QN_VAT', { RATE: rate })]),
    ),
    states: stateNumbers,
    leavingReasons: reasons.slice(0, leavingReasons.length),
  };
}

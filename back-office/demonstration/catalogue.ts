/*
 * Turns the lists of rooms, trades, equipment and components into register rows, and keeps their
 * numbers by code for whoever writes visits later. The common part is added first, because each
 * company's components point to its trades and categories. A company's catalogue then combines
 * those common numbers with its own components, adapted by its habits. Row numbers follow the
 * order of insertion, so moving an entry in a list renumbers the rows after it.
 */
import type { Company, CompanyCode } from './companies.ts';
import type Pictograms from './Pictograms.ts';
import { named } from './lookup.ts';
import type { References } from './references.ts';
import type Register from './Register.ts';

interface Trade {
  id: number;
  /** The main trade: the trade itself, or the one that it belongs to. */
  main: string;
}

interface Component {
  id: number;
  /** Code of the main trade under which an inspector finds it. */
  trade: string;
  /** Code of the trade that it belongs to, which may be a sub-trade. */
  ownTrade: string;
  /** Years after which it counts as worn out. */
  lifetime: number;
}

/** What all companies have in common. */
export interface Nomenclature {
  rooms: Record<string, number>;
  trades: Record<string, Trade>;
  /** Numbers of the components' categories, in the order of their list. */
  categories: number[];
}

/**
 * Keyed by the plain code, without the company's prefix, so that one code finds the matching
 * component in either company's catalogue.
 */
export interface Catalogue extends Nomenclature {
  components: Record<string, Component>;
  /** What the company fits where the usual lists name something that it does not have. */
  instead: Record<string, string>;
}

const colors = {
  living: '#2a7a80',
  cooking: '#a35430',
  sleeping: '#4f63a6',
  washing: '#2b6f9e',
  passing: '#5b6879',
  storing: '#85603a',
  outdoors: '#497a3a',
};

/**
 * The position in this list also becomes the ORDER column, starting at 1. A room without a fourth
 * entry gets type H.
 */
const rooms: [code: string, label: string, color: keyof typeof colors, type?: string][] = [
  ['ENT', 'Entrée', 'passing'],
  ['SEJ', 'Séjour', 'living'],
  ['PDV', 'Pièce de vie', 'living'],
  ['CUI', 'Cuisine', 'cooking'],
  ['DEG', 'Dégagement', 'passing'],
  ['CH1', 'Chambre 1', 'sleeping'],
  ['CH2', 'Chambre 2', 'sleeping'],
  ['CH3', 'Chambre 3', 'sleeping'],
  ['CH4', 'Chambre 4', 'sleeping'],
  ['SDB', 'Salle de bains', 'washing'],
  ['SDE', "Salle d'eau", 'washing'],
  ['WC', 'Toilettes', 'washing'],
  ['CEL', 'Cellier', 'storing'],
  ['BAL', 'Balcon', 'outdoors'],
  ['TER', 'Terrasse', 'outdoors'],
  ['JAR', 'Jardin', 'outdoors'],
  ['GAR', 'Garage', 'storing'],
  ['CAV', 'Cave', 'storing'],
  ['HAL', "Hall d'immeuble", 'passing', 'C'],
  ['ESC', "Cage d'escalier", 'passing', 'C'],
  ['VEL', 'Local à vélos', 'storing', 'C'],
  ['PAL', 'Palier', 'passing', 'C'],
  ['ESV', 'Espaces verts', 'outdoors', 'C'],
];

/** Rooms that take the pictogram of another. */
const lookalikes: Record<string, string> = { PAL: 'DEG', ESV: 'JAR' };

/**
 * A parent must stand before its sub-trades, since its number is looked up among the trades
 * already added. Only one level works: the main trade of a sub-trade is taken to be its direct
 * parent.
 */
const trades: [code: string, label: string, parent?: string][] = [
  ['SOL', 'Sols'],
  ['MUR', 'Murs'],
  ['PLF', 'Plafonds'],
  ['MIN', 'Menuiseries intérieures'],
  ['MEX', 'Menuiseries extérieures'],
  ['ELE', 'Électricité'],
  ['PLO', 'Plomberie'],
  ['CHA', 'Chauffage'],
  ['VEN', 'Ventilation'],
  ['SER', 'Serrurerie'],
  ['EQU', 'Équipements'],
  ['EXT', 'Aménagements extérieurs'],
  ['OCC', 'Volets et stores', 'MEX'],
  ['ECL', 'Éclairage', 'ELE'],
  ['COM', 'Communication et sécurité', 'ELE'],
  ['ROB', 'Robinetterie', 'PLO'],
  ['SAN', 'Appareils sanitaires', 'PLO'],
];

/**
 * What wears alike is charged alike. The years give the wear scale; the trade's components follow, and those
 * marked + may stand several times in one room.
 */
const components: { years: number; trade: string; unit: string; list: Record<string, string> }[] = [
  { years: 20, trade: 'SOL', unit: 'm²', list: { CAR: 'Carrelage', BET: 'Dalle béton' } },
  { years: 10, trade: 'SOL', unit: 'm²', list: { PAR: 'Parquet stratifié', PVC: 'Sol PVC' } },
  { years: 7, trade: 'SOL', unit: 'm²', list: { MOQ: 'Moquette' } },
  { years: 15, trade: 'SOL', unit: 'ml', list: { PLI: 'Plinthes' } },
  { years: 9, trade: 'MUR', unit: 'm²', list: { 'PEM+': 'Peinture murale', 'PAP+': 'Papier peint' } },
  { years: 20, trade: 'MUR', unit: 'm²', list: { 'FAI+': 'Faïence murale' } },
  { years: 9, trade: 'PLF', unit: 'm²', list: { PEP: 'Peinture de plafond' } },
  {
    years: 15,
    trade: 'MIN',
    unit: 'U',
    list: { 'POI+': 'Porte intérieure', 'PLC+': 'Placard', 'POG+': 'Poignée de porte', 'ETA+': 'Étagères' },
  },
  { years: 20, trade: 'MEX', unit: 'U', list: { 'FEN+': 'Fenêtre', 'PTF+': 'Porte-fenêtre' } },
  { years: 15, trade: 'OCC', unit: 'U', list: { 'VOL+': 'Volet roulant', 'STO+': 'Store' } },
  {
    years: 15,
    trade: 'ELE',
    unit: 'U',
    list: { 'PRI+': 'Prise de courant', 'INT+': 'Interrupteur', TAB: 'Tableau électrique' },
  },
  { years: 10, trade: 'ECL', unit: 'U', list: { 'LUM+': 'Point lumineux' } },
  {
    years: 10,
    trade: 'COM',
    unit: 'U',
    list: {
      'PTV+': 'Prise télévision',
      'RJ4+': 'Prise réseau',
      IPH: 'Interphone',
      DAF: 'Détecteur de fumée',
    },
  },
  { years: 10, trade: 'ROB', unit: 'U', list: { 'MIT+': 'Robinet mitigeur', 'RAR+': "Robinet d'arrêt" } },
  {
    years: 15,
    trade: 'SAN',
    unit: 'U',
    list: { EVI: 'Évier', 'LAV+': 'Lavabo', BAI: 'Baignoire', DOU: 'Receveur de douche', CUV: 'WC' },
  },
  { years: 12, trade: 'PLO', unit: 'U', list: { CHE: 'Chauffe-eau' } },
  {
    years: 15,
    trade: 'CHA',
    unit: 'U',
    list: { 'RAD+': 'Radiateur', SSE: 'Sèche-serviettes', THE: 'Thermostat', CHD: 'Chaudière' },
  },
  { years: 10, trade: 'VEN', unit: 'U', list: { 'VMC+': 'Bouche de ventilation', HOT: 'Hotte' } },
  {
    years: 15,
    trade: 'SER',
    unit: 'U',
    list: { PAL: "Porte d'entrée", SRR: 'Serrure', BAL: 'Boîte aux lettres', PDG: 'Porte de garage' },
  },
  {
    years: 10,
    trade: 'EQU',
    unit: 'U',
    list: { MEU: 'Meuble sous évier', 'MIR+': 'Miroir', PLQ: 'Plaque de cuisson' },
  },
  { years: 20, trade: 'EXT', unit: 'ml', list: { GAC: 'Garde-corps', CLO: 'Clôture' } },
  { years: 0, trade: 'EXT', unit: 'm²', list: { PEL: 'Pelouse' } },
  { years: 20, trade: 'EXT', unit: 'U', list: { PRL: 'Portail' } },
];

interface Habits {
  /** Put before the codes of its components. */
  prefix: string;
  /**
   * Plain codes, without + or prefix; these components get no row for the company.
   */
  lacks: string[];
  /**
   * From a lacking code to the one fitted in its place. The target must not be lacking itself; a
   * lacking code without an entry here, such as MOQ, has no replacement.
   */
  instead: Record<string, string>;
  /**
   * Labels that replace the usual ones, by plain code; the others keep the label of the common
   * list.
   */
  wording: Record<string, string>;
}

/** The second company has only flats, lays no parquet, and calls things by its own names. */
const habits: Record<CompanyCode, Habits> = {
  RH: { prefix: '', lacks: [], instead: {}, wording: {} },
  LE: {
    prefix: 'E-',
    lacks: ['PAR', 'MOQ', 'PDG', 'PEL', 'CLO', 'PRL'],
    instead: { PAR: 'PVC' },
    wording: {
      CAR: 'Grès cérame',
      PVC: 'Revêtement souple',
      PEM: 'Toile de verre peinte',
      PEP: 'Plafond peint',
      POI: 'Bloc-porte',
      PAL: 'Porte palière',
      PRI: 'Prise 16 A',
      LUM: 'Douille DCL',
      MIT: 'Mitigeur',
      CUV: 'Cuvette et réservoir',
      RAD: 'Radiateur acier',
      VMC: "Bouche d'extraction",
    },
  },
};

/**
 * These codes also occur among the components, but the rows go to a table of their own and serve
 * all companies.
 */
const equipments = {
  DAF: 'Détecteur de fumée',
  CHE: 'Chauffe-eau électrique',
  CHD: 'Chaudière individuelle',
  HOT: 'Hotte aspirante',
  IPH: 'Interphone',
};

/** What an inspection is recorded against in every company: kinds of room, building trades and equipment. */
export function addNomenclature(
  register: Register,
  pictograms: Pictograms,
  wearGroups: Record<number, number>,
): Nomenclature {
  // One category for each entry of the components list, even where years repeat: the two 9-year
  // entries get two rows with the same wear group. The resulting array runs parallel to that list,
  // which lets a component find its category by rank. Years without a wear group give null.
  const categories = components.map(({ years }) =>
    register.add('QN_COMPONENT_CATEGORIES', { ID_DILAPIDATION: wearGroups[years] ?? null }),
  );
  const catalogue: Nomenclature = { rooms: {}, trades: {}, categories };

  rooms.forEach(([code, label, color, type = 'H'], rank) => {
    // A lookalike borrows only the drawing: PAL has the picture of DEG filed again under a new
    // pictogram number, while its own code, label and colour stay.
    catalogue.rooms[code] = register.addReferenced('QN_ROOMS', {
      CODE: code,
      TYPE: type,
      LABEL: label,
      TENANT_LABEL: null,
      ID_PICTOGRAM: pictograms.number('room', lookalikes[code] ?? code),
      COLOR1: colors[color],
      COLOR2: null,
      ORDER: rank + 1,
    });
  });

  // The record of trades fills up as the loop runs, and sub-trades read it: OCC finds MEX there
  // because MEX was added earlier.
  for (const [code, label, parent] of trades) {
    const id = register.addReferenced('QN_BUILDING_TRADES', {
      ID_BUILDING_TRADE_PARENT: parent ? named(catalogue.trades, parent).id : null,
      ID_PICTOGRAM: pictograms.number('trade', code),
      CODE: code,
      LABEL: label,
    });
    // A main trade names itself, so SOL has main SOL and ROB has main PLO. Readers need no
    // separate case for trades without a parent.
    catalogue.trades[code] = { id, main: parent ?? code };
  }

  for (const [code, label] of Object.entries(equipments)) {
    const picture = pictograms.number('equipment', code);
    register.addReferenced('QN_EQUIPMENTS', { CODE: code, LABEL: label, ID_PICTOGRAM: picture });
  }
  return catalogue;
}

/** The components of one company. */
export function addCatalogue(
  register: Register,
  references: References,
  nomenclature: Nomenclature,
  company: Company,
): Catalogue {
  const { prefix, lacks, instead, wording } = habits[company.code];
  // The copy is shallow: all companies share the same room and trade records and the same
  // categories, so a change to one of those shows in every catalogue. The components record is new
  // for each company.
  const catalogue: Catalogue = { ...nomenclature, components: {}, instead };
  components.forEach(({ years, trade, unit, list }, rank) => {
    // For a sub-trade the two differ: ROB gives its own number, which goes into the component's
    // row, and PLO as main, which goes into the catalogue.
    const { id: tradeId, main } = named(catalogue.trades, trade);
    for (const [mark, label] of Object.entries(list)) {
      // The + is only a mark in the list and must go before any lookup, because habits and
      // catalogue use the bare code: 'MIT+' becomes MIT.
      const code = mark.replace('+', '');
      // Skipping leaves the rank of the entry untouched, so the components that follow still get
      // the right category.
      if (lacks.includes(code)) continue;
      // The row carries the prefix and the company's wording: MIT becomes E-MIT, labelled
      // Mitigeur, for LE, and stays MIT, Robinet mitigeur, for RH. Both companies' components lie
      // in one table, so numbers run on from one company to the next. SEPARABLE is 1 exactly when
      // the + was there, since only then do mark and code differ.
      const id = register.addReferenced('QN_COMPONENTS', {
        CODE: prefix + code,
        LABEL: wording[code] ?? label,
        TENANT_LABEL: null,
        ID_MEASUREMENT_UNIT: named(references.units, unit),
        ID_BUILDING_TRADE: tradeId,
        ID_SOCIETE: company.id,
        ESTATE_TYPE: 'L',
        INTERNAL_WORK_TYPE: null,
        ACTIVE: 1,
        ID_COMPONENT_CATEGORY: nomenclature.categories[rank] ?? null,
        IF_TYPE: 1,
        SEPARABLE: mark === code ? 0 : 1,
      });
      // Codes must be unique across the whole components list, not just within a trade: a second
      // use would overwrite the first here, though both rows would stay in the register.
      catalogue.components[code] = { id, trade: main, ownTrade: trade, lifetime: years };
    }
  });
  return catalogue;
}

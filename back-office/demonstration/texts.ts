/*
 * Holds ready-made French remarks and writes them to the register as rows of QN_COMMENT_MODELS.
 * The lists are keyed by the codes of rooms, trades and components, and each code is turned into
 * the number of its row before anything is written. Both exported functions end in addModels,
 * which writes one row per text and ties it to one scope or to none. They are separate because
 * rooms and trades come from the nomenclature, while components come from a catalogue.
 */
import type { Catalogue, Nomenclature } from './catalogue.ts';
import { named } from './lookup.ts';
import type Register from './Register.ts';

/** Ready-made observations on a whole home. */
const onHomes = [
  'Logement propre et vide de tout meuble.',
  'Logement rendu sale, nettoyage complet à prévoir.',
  'Odeur de tabac dans tout le logement.',
  'Encombrants laissés sur place.',
  'Visite faite en présence du locataire sortant.',
];

/** By room; departures quote the first. */
export const onRooms: Record<string, string[]> = {
  CUI: ['Traces de graisse sur les murs et la hotte.', 'Cuisine propre, sans équipement laissé.'],
  SDB: ["Traces d'humidité autour de la baignoire.", 'Joints noircis, à refaire.'],
  SDE: ['Joints de douche noircis, à refaire.'],
  BAL: ['Fientes sur le sol du balcon.'],
  JAR: ['Jardin non entretenu.', 'Haie à tailler.'],
};

/**
 * Keyed by the trade's code, as the nomenclature names it: addCommentModels looks up each key
 * here, so a new one needs a trade of that code.
 */
const onTrades: Record<string, string[]> = {
  SOL: ['Sol sale, à décaper.', 'Taches incrustées.'],
  MUR: ['Nombreux trous de chevilles.', "Auréole d'humidité en partie basse."],
  PLF: ['Peinture jaunie par le tabac.'],
  MIN: ['Portes à nettoyer.'],
  MEX: ['Vitres sales.'],
  ELE: ['Installation conforme à la date de la visite.', 'Appareillage à refixer.'],
  PLO: ['Traces de calcaire.', 'Pas de fuite apparente.'],
  CHA: ['Chauffage en service, non testé.'],
  VEN: ['Ventilation encrassée, à nettoyer.'],
  SER: ['Serrure dure, à graisser.'],
  EQU: ['Meubles propres et vides.'],
  EXT: ['Extérieurs à entretenir.'],
};

/** By component; the inspections of the agency quote them too. */
export const onComponents: Record<string, string[]> = {
  PAR: ['Rayures au centre de la pièce.', "Lames gonflées par l'humidité."],
  PVC: ['Brûlure de cigarette près de la fenêtre.', 'Lé décollé au seuil de la porte.'],
  CAR: ['Carreau fêlé.', 'Joints noircis.'],
  BET: ["Taches d'huile."],
  PEM: ['Trous de chevilles non rebouchés.', 'Traces noires à hauteur de meuble.'],
  FAI: ['Carreau fêlé.', 'Trous de fixation apparents.'],
  PEP: ["Auréole d'un ancien dégât des eaux.", 'Peinture écaillée autour du point lumineux.'],
  POI: ['Porte qui frotte au sol.', 'Impact sur le panneau, côté couloir.'],
  PLC: ['Porte sortie de son rail.'],
  ETA: ['Une étagère manque.'],
  FEN: ['Vitrage fêlé.', 'Poignée desserrée.'],
  PTF: ['Poignée desserrée.', 'Joint décollé.'],
  VOL: ['Sangle usée, le volet ne remonte plus entièrement.', 'Lame cassée.'],
  PRI: ['Prise descellée.', 'Plaque cassée.'],
  INT: ['Plaque cassée, fils non apparents.', 'Ne fonctionne pas.'],
  TAB: ['Capot manquant.'],
  LUM: ['Douille cassée.'],
  PTV: ['Plaque descellée.'],
  IPH: ['Combiné muet.'],
  DAF: ['Absent.', 'Pile à remplacer.'],
  MIT: ['Dépôt de calcaire important.', 'Fuite au goutte-à-goutte.'],
  EVI: ['Bonde manquante.', 'Rayures profondes dans la cuve.'],
  LAV: ['Émail écaillé.', 'Fêlure sur le bord.'],
  BAI: ['Émail écaillé.', 'Joint noirci.'],
  DOU: ['Joint noirci.', 'Fissure près de la bonde.'],
  CUV: ['Abattant cassé.', "Chasse d'eau qui coule."],
  RAD: ['Robinet thermostatique bloqué.', 'Peinture écaillée, traces de rouille.'],
  SSE: ['Fixation desserrée.'],
  VMC: ['Bouche encrassée.'],
  PAL: ['Serrure dure, à graisser.', 'Judas cassé.'],
  PDG: ['Porte voilée, ferme mal.'],
  MEU: ['Charnière arrachée.', "Fond gonflé par l'humidité."],
  MIR: ['Miroir fêlé.'],
  GAC: ['Fixation desserrée.'],
  PEL: ['Herbes hautes, à tondre.'],
  CLO: ['Lattes manquantes.'],
  PRL: ['Portail qui ne ferme plus.'],
};

export function addCommentModels(register: Register, { rooms, trades }: Nomenclature): void {
  // The empty scope leaves the three links null, which is what makes these five texts apply to a
  // home as a whole.
  addModels(register, onHomes, {});
  for (const [code, texts] of Object.entries(onRooms))
    addModels(register, texts, { ID_ROOM: named(rooms, code) });
  for (const [code, texts] of Object.entries(onTrades)) {
    // A trade is looked up as an object, of which the row needs the id; a room's lookup above
    // already gives the number.
    addModels(register, texts, { ID_BUILDING_TRADE: named(trades, code).id });
  }
}

/** Each company has its own components, and so its own models for them. */
export function addComponentCommentModels(register: Register, catalogue: Catalogue): void {
  // Goes through the catalogue's components and not through the texts, the reverse of rooms and
  // trades. A text whose code this catalogue lacks is thus left out, and a component without texts
  // gets an empty list and no row.
  for (const [code, { id }] of Object.entries(catalogue.components)) {
    addModels(register, onComponents[code] ?? [], { ID_COMPONENT: id });
  }
}

function addModels(register: Register, texts: string[], scope: Record<string, number>): void {
  for (const text of texts) {
    // The scope is spread after these nulls so that its one link replaces the null of the same
    // name. For SDE, the single text gives one row with ID_ROOM set and the component and trade
    // null; spread the other way round, the nulls would wipe out the link.
    const anywhere = { ID_ROOM: null, ID_COMPONENT: null, ID_BUILDING_TRADE: null };
    register.add('QN_COMMENT_MODELS', { ...anywhere, ...scope, COMMENT: text });
  }
}

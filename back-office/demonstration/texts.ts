import type { Catalogue } from './catalogue.ts';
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

const onRooms: Record<string, string[]> = {
  CUI: ['Traces de graisse sur les murs et la hotte.', 'Cuisine propre, sans équipement laissé.'],
  SDB: ["Traces d'humidité autour de la baignoire.", 'Joints noircis, à refaire.'],
  SDE: ['Joints de douche noircis, à refaire.'],
  BAL: ['Fientes sur le sol du balcon.'],
  JAR: ['Jardin non entretenu.', 'Haie à tailler.'],
};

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
  PAR: ['Rayures profondes au centre de la pièce.', "Lames gonflées par l'humidité."],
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

export function addCommentModels(register: Register, catalogue: Catalogue): void {
  const add = (texts: string[], scope: Record<string, number>) => {
    for (const text of texts) {
      const anywhere = { ID_ROOM: null, ID_COMPONENT: null, ID_BUILDING_TRADE: null };
      register.add('QN_COMMENT_MODELS', { ...anywhere, ...scope, COMMENT: text });
    }
  };
  add(onHomes, {});
  for (const [code, texts] of Object.entries(onRooms)) add(texts, { ID_ROOM: named(catalogue.rooms, code) });
  for (const [code, texts] of Object.entries(onTrades)) {
    add(texts, { ID_BUILDING_TRADE: named(catalogue.trades, code).id });
  }
  for (const [code, texts] of Object.entries(onComponents)) {
    add(texts, { ID_COMPONENT: named(catalogue.components, code).id });
  }
}

/** Kinds of condition report. */
const reportTypes: Record<string, string> = {
  I: 'Entrée',
  O: 'Sortie',
  PI: 'Pré-entrée',
  PO: 'Pré-sortie',
  V: 'Visite',
  GO: 'Sortie garage',
  HR: 'Récupération logement',
  B: 'Huissier',
  MI: 'Enquête mutation',
  SI: 'Contre-enquête',
};

const documents = {
  CS: "Constat d'état des lieux",
  AN: 'Annexe photographique',
  CC: 'Clés et compteurs',
  RL: 'Réparations locatives',
  RC: 'Réparations locatives et clés',
  BR: 'Bons de retrait',
  DD: 'Décompte de sortie',
  AL: 'Dossier complet',
};

const positions = { AVS: 'Avant la signature', APS: 'Après la signature' };

interface PrintText {
  code: string;
  document: keyof typeof documents;
  position: keyof typeof positions;
  /** Kinds of report that carry it; all when empty. */
  types: string[];
  text: string;
}

const printTexts: PrintText[] = [
  {
    code: 'CS-ACCORD',
    document: 'CS',
    position: 'AVS',
    types: [],
    text:
      'Les soussignés reconnaissent exactes les constatations ci-dessus sur l’état du logement.\n' +
      'Le présent état des lieux, établi contradictoirement, fait partie intégrante du contrat de location.',
  },
  {
    code: 'CS-ENTREE',
    document: 'CS',
    position: 'APS',
    types: ['I', 'PI'],
    text:
      'Le locataire peut demander à compléter cet état des lieux dans les dix jours qui suivent son entrée, ' +
      'et pendant le premier mois de la période de chauffe pour les éléments de chauffage.',
  },
  {
    code: 'CS-SORTIE',
    document: 'CS',
    position: 'APS',
    types: ['O', 'PO', 'GO'],
    text:
      'Les dégradations constatées par rapport à l’état des lieux d’entrée peuvent être mises à la charge du ' +
      'locataire, déduction faite de la vétusté.',
  },
  {
    code: 'CC-CLES',
    document: 'CC',
    position: 'AVS',
    types: [],
    text: 'Les clés et les index ci-dessus ont été relevés en présence des deux parties.',
  },
  {
    code: 'RL-VETUSTE',
    document: 'RL',
    position: 'AVS',
    types: ['O', 'PO', 'GO'],
    text:
      'Montants calculés sur le bordereau de prix du bailleur, toutes taxes comprises, après application de la ' +
      'grille de vétusté annexée au bail.',
  },
  {
    code: 'RC-VETUSTE',
    document: 'RC',
    position: 'AVS',
    types: ['O', 'PO', 'GO'],
    text: 'Les clés non rendues sont facturées au tarif en vigueur le jour de la sortie.',
  },
  {
    code: 'BR-RETRAIT',
    document: 'BR',
    position: 'AVS',
    types: [],
    text: 'Bon à présenter au magasin de l’agence dans les quinze jours.',
  },
  {
    code: 'DD-PROVISOIRE',
    document: 'DD',
    position: 'APS',
    types: ['O'],
    text:
      'Décompte provisoire. Le solde définitif vous sera adressé avec la restitution du dépôt de garantie, ' +
      'au plus tard deux mois après la remise des clés.',
  },
];

/** The sentences that the printed documents carry around the signatures. */
export function addPrintTexts(register: Register, company: number): void {
  const numbered = (table: string, entries: Record<string, string>, more = {}) =>
    Object.fromEntries(
      Object.entries(entries).map(([code, label]) => [
        code,
        register.addReferenced(table, { CODE: code, LABEL: label, ...more }),
      ]),
    );
  const documentNumbers = numbered('QN_PRINT_TYPES', documents, { ID_PRINT_APPLICATION: 1 });
  const positionNumbers = numbered('QN_PRINT_POSITIONS', positions);
  const natureNumbers = Object.entries(reportTypes).map(([type, label]) => {
    const reportType = register.add('QN_VISITS_IF_TYPES', { REFERENCE: type });
    const nature = { ID_VISIT_IF_TYPE: reportType, CODE: `EDL-${type}`, LABEL: label };
    return [type, register.addReferenced('QN_PRINT_NATURES', nature)] as const;
  });

  printTexts.forEach(({ code, document, position, types, text }, rank) => {
    const printType = named(documentNumbers, document);
    const label = `${documents[document]}, ${positions[position].toLowerCase()}`;
    const entry = { ID_PRINT_TYPE: printType, CODE: code, LABEL: label, TEXT: text };
    const printText = register.addReferenced('QN_PRINT_TEXTS', entry);
    for (const [type, nature] of natureNumbers) {
      if (types.length > 0 && !types.includes(type)) continue;
      register.addReferenced('QN_PRINT_CONFIGS', {
        ID_PRINT_TYPE: printType,
        ID_PRINT_POSITION: named(positionNumbers, position),
        ID_PRINT_TEXT: printText,
        ID_PRINT_NATURE: nature,
        ORDER: rank + 1,
        ID_COMPANY: company,
      });
    }
  });
}

/*
 * Registers the French sentences printed before or after the signatures of each company's
 * documents, with the rows that say where each one appears. The document kinds, positions and
 * report kinds go in first, because the later rows refer to them by the numbers that the register
 * gives back. Each text is then written once and tied to its report kinds by one configuration row
 * per kind.
 */
import type { Company, CompanyCode } from './companies.ts';
import { named } from './lookup.ts';
import type Register from './Register.ts';

/** Kinds of condition report. */
export const reportTypes: Record<string, string> = {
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

/**
 * The keys also type `PrintText.document`, so a text for an unlisted document does not compile. AL
 * has no text below but still gets its row among the print types.
 */
export const documents = {
  CS: "Constat d'état des lieux",
  AN: 'Annexe photographique',
  CC: 'Clés et compteurs',
  RL: 'Réparations locatives',
  RC: 'Réparations locatives et clés',
  BR: 'Bons de retrait',
  DD: 'Décompte de sortie',
  AL: 'Dossier complet',
};

/**
 * Written to the register as they stand, and in lower case at the end of each text's label.
 */
const positions = { AVS: 'Avant la signature', APS: 'Après la signature' };

/**
 * Document and position are checked by the compiler, but the report kinds are plain strings: they
 * have to match the keys of `reportTypes` exactly, or the text gets no row for that kind.
 */
interface PrintText {
  code: string;
  document: keyof typeof documents;
  position: keyof typeof positions;
  /** Kinds of report that carry it; all when empty. */
  types: string[];
  /**
   * May hold line feeds, which are passed to the register unchanged.
   */
  text: string;
}

/**
 * The record type demands a list for each company code, even an empty one. The order within a list
 * matters, since it becomes the ORDER of the configuration rows. The rows of the texts themselves
 * name no company, so the prefix E- is what tells LE's codes from RH's, as in CC-CLES and
 * E-CC-CLES.
 */
const printTexts: Record<CompanyCode, PrintText[]> = {
  RH: [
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
      code: 'AN-PHOTOS',
      document: 'AN',
      position: 'AVS',
      types: [],
      text:
        'Les photographies ci-dessus ont été prises pendant la visite, en présence des deux parties.\n' +
        'Elles complètent le constat sans s’y substituer.',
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
  ],
  LE: [
    {
      code: 'E-CS-EXEMPLAIRES',
      document: 'CS',
      position: 'AVS',
      types: [],
      text: 'Fait en deux exemplaires, à signer de la main de chaque partie après la mention « lu et approuvé ».',
    },
    {
      code: 'E-CS-RECOURS',
      document: 'CS',
      position: 'APS',
      types: ['O', 'PO'],
      text: 'Toute contestation est à adresser sous quinze jours à l’agence Sud-Loire du Logis de l’Estuaire.',
    },
    {
      code: 'E-AN-PHOTOS',
      document: 'AN',
      position: 'APS',
      types: [],
      text: 'Le Logis de l’Estuaire conserve ces photographies trois ans après la fin du bail.',
    },
    {
      code: 'E-CC-CLES',
      document: 'CC',
      position: 'AVS',
      types: [],
      text: 'Toute clé manquante est comptée parmi les réparations locatives.',
    },
    {
      code: 'E-RL-PRIX',
      document: 'RL',
      position: 'AVS',
      types: ['O', 'PO'],
      text: 'Les réparations sont refacturées au prix de l’entreprise qui les exécute, vétusté déduite.',
    },
    {
      code: 'E-BR-RETRAIT',
      document: 'BR',
      position: 'AVS',
      types: [],
      text: 'Fournitures à retirer au comptoir de Sèvre Multiservices, sur présentation de ce bon.',
    },
  ],
};

/** The sentences that the printed documents carry around the signatures. */
export function addPrintTexts(register: Register, companies: Company[]): void {
  // Writes one row per entry and gives the numbers back under the same codes. The columns in
  // `more` are added to each row and, being spread last, would replace CODE or LABEL if they bore
  // those names.
  const numbered = (table: string, entries: Record<string, string>, more = {}) =>
    Object.fromEntries(
      Object.entries(entries).map(([code, label]) => [
        code,
        register.addReferenced(table, { CODE: code, LABEL: label, ...more }),
      ]),
    );
  const documentNumbers = numbered('QN_PRINT_TYPES', documents, { ID_PRINT_APPLICATION: 1 });
  const positionNumbers = numbered('QN_PRINT_POSITIONS', positions);
  // Each report kind takes two rows: the type first, then the nature that points to it, so O gives
  // the reference O and the code EDL-O. The result stays a list of pairs because the loop below
  // walks through all of them for each text.
  const natureNumbers = Object.entries(reportTypes).map(([type, label]) => {
    const reportType = register.add('QN_VISITS_IF_TYPES', { REFERENCE: type });
    const nature = { ID_VISIT_IF_TYPE: reportType, CODE: `EDL-${type}`, LABEL: label };
    // The constant assertion keeps the pair a tuple. Without it, both parts would be typed as
    // string or number, and the kind could not be passed to `types.includes`.
    return [type, register.addReferenced('QN_PRINT_NATURES', nature)] as const;
  });

  // Joins the lists in the order of `companies` and copies each text with its company's number,
  // leaving the constant untouched.
  const texts = companies.flatMap(({ id, code }) =>
    printTexts[code].map((text) => ({ ...text, company: id })),
  );
  // The rank runs through the joined list and does not start again for each company or document.
  // With RH before LE, RH's nine texts take orders 1 to 9 and LE's first takes 10. A single report
  // may thus show gaps, but its texts keep the order of the lists.
  texts.forEach(({ code, document, position, types, text, company }, rank) => {
    const printType = named(documentNumbers, document);
    // For CS and AVS this gives "Constat d'état des lieux, avant la signature".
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

/*
 * Renders the move-out report to real PDF files and checks the text and pictures read back from
 * them. The tests start from one complete report, moveOut, in which `print` replaces single values
 * before it converts the report to XML, renders it with the All stylesheet and reads the pages.
 * The first group of tests compares wording and amounts, the next one expects errors for
 * incomplete data, and the later ones examine where pages break. Page tests give their rows
 * recognizable words such as "Prise" or "Fissure", so that each page's text tells which rows
 * landed there.
 */
import { expect, test } from 'vitest';
import { readPdf, renderPdf } from 'platform/plugin/pdf';
import misplaced from 'platform/testing/misplaced';
import readPrinted, { type Printed } from 'platform/testing/readPrinted';
import APPLICATION_NAME from 'core/const/APPLICATION_NAME';
import json from 'edition/tool/json';
import { toCents } from 'work/amounts';
import All from './All';

type Tree = { [name: string]: unknown };

/**
 * One drawn picture serves as logo, photo and signature, so tests tell them apart only by how many
 * a page holds.
 */
const canvas = Object.assign(document.createElement('canvas'), { width: 80, height: 60 });
canvas.getContext('2d')?.fillRect(10, 10, 60, 40);
const PICTURE = canvas.toDataURL();

const person = (abbreviation: string, prenom: string, nom: string) => ({
  tenant: { civility: { abbreviation }, prenom, nom },
});
/**
 * An old and a new comment. Only the text of type 'N' is expected on paper; "Ancienne" would break
 * the full comparison of pages.
 */
const comments = (text: string) => [
  { type: 'O', comment: 'Ancienne' },
  { type: 'N', comment: text },
];
const texts = (...all: string[]) => ({ printTexts: all.map((text) => ({ text })) });
const component = (label: string, more: Tree = {}) => ({
  component: { label, tenantLabel: '' },
  generalState: { label: 'Bon' },
  ...more,
});
/**
 * The tenant's label wins over the plain one: "Pièce" must not appear where `tenantLabel` is
 * given. Where that is null, as in `work`, the plain label is printed.
 */
const room = (label: string, visitRoomComponents: Tree[]) => ({
  room: { label: 'Pièce', tenantLabel: label },
  visitRoomBuildingTrades: [
    {
      buildingTrade: { label: 'Robinets', buildingTradeParent: { label: 'Plomberie' } },
      visitRoomComponents,
    },
  ],
});
/**
 * Trade and component carry the same number, so that a page's text shows which trade a component
 * belongs to. The full stop after it marks the end of the number.
 */
const trades = (length: number, components: number) =>
  Array.from({ length }, (_, trade) => ({
    buildingTrade: { label: `Métier ${trade}.` },
    visitRoomComponents: Array.from({ length: components }, () => component(`Prise ${trade}.`)),
  }));
const inCuisine = (visitRoomBuildingTrades: Tree[]) => ({
  room: { label: 'Cuisine' },
  visitRoomBuildingTrades,
});
/**
 * Entries for the photo annex, which has its labels directly on each level instead of in nested
 * records as the rooms of the visit do.
 */
const photographed = (length: number) =>
  Array.from({ length }, () => ({ label: 'Murs', comment: { text: 'Fissure.', photo: PICTURE } }));
/**
 * The total follows from the fixed quantity of 2, but the tenant's amount is taken as given. A
 * unit price of 10.1 gives a total of 20.2, of which a tenant's part of 50 percent is 10.1.
 */
const work = (label: string, unitPrice: number, tenantAmount: number) => ({
  priceScheduleLine: {
    article: { code: 'A1', label, buildingTrade: { label: 'Sols' } },
    measurementUnit: { code: 'm²' },
  },
  unitPrice,
  visitRoom: { room: { label: 'Séjour', tenantLabel: null } },
  quantity: 2,
  totalAmount: unitPrice * 2,
  tenantPart: 50,
  tenantAmount,
});
/**
 * `code` decides under which heading a meter is printed: 'P' among the private ones, 'O' among the
 * billed ones, and 'X' under neither. A meter without a number of its own shows the one of its
 * `meter` record, here "USINE".
 */
const meter = (code: string, number: string | null, currentValue: number | null) => ({
  meter: { internalNumber: `C${code}`, number: 'USINE' },
  meterType: { label: 'Eau', meterTypeNature: { code } },
  number,
  prevValue: 0.5,
  currentValue,
});
const totals = (spendingTotal: number, provisionTotal: number) => ({
  spendingTotal,
  provisionTotal,
  total: spendingTotal + provisionTotal,
});

/**
 * A function rather than a constant, because `print` writes into the report and each test needs an
 * untouched one. The amounts agree with each other: repairs of 10.1 and 20.2 less a discount of 5
 * make 25.3, a lost key for 0.5 makes 25.8, and 84 + 10 - 106.5 gives the balance of -12.5.
 */
const moveOut = (): Tree => ({
  logo: PICTURE,
  company: {
    libelle: 'Habitat & Cie',
    address: { rue1: '1 quai Vert', codePostal: '69001', ville: 'Lyon' },
    phoneNumber: '04 01',
    faxNumber: '04 02',
  },
  visit: {
    label: 'V12',
    visitDate: '2024-03-07',
    visitIF: {
      type: 'O',
      firstName: 'Jo',
      lastName: 'Sansbail',
      newTenantEmail: 'l@n.fr',
      newTenantCity: 'Brest',
      host: 'Mme Roy',
      commercialDiscount: 5,
      agreement: {
        number: 'K7',
        mainSignatory: person('M.', 'Łukasz', 'Çağlayan Nguyễn'),
        cosigners: [person('Mme', 'Zoé', 'Roy')],
        lease: { depositAmount: 450.5, startDate: '2019-01-02', endDate: '0000-00-00' },
      },
    },
    visitEstate: {
      estate: {
        libelle: 'Appt 3',
        detail: { location: '12', houseType: { label: 'T2' } },
        floorEstate: { code: '02' },
        buildingEstate: { libelle: 'Bât. A' },
        address: {},
        addressEstate: { address: { rue1: '4 rue Haute', codePostal: '69004', ville: 'Lyon' } },
      },
      visitComments: comments('Logement propre'),
      visitRooms: [
        room('Cuisine', [
          component('Évier', {
            localization: { code: 'MN', label: 'Mur nord' },
            visitComments: comments('Rayé'),
          }),
          component('Siphon', { localization: { code: 'BT', label: 'Partout' } }),
        ]),
      ],
      visitKeys: [
        {
          key: { label: 'Badge', price: 0.5 },
          comments: 'Perdu',
          givenQuantity: 2,
          returnedQuantity: 1,
          totalPrice: 0.5,
        },
        { key: { label: 'Cave', price: null }, givenQuantity: 1, returnedQuantity: 1, totalPrice: 0 },
      ],
      visitMeters: [meter('P', 'POSÉ', 12), meter('O', null, null), meter('X', null, 1)],
    },
  },
  visitPhoto: {
    label: 'Observation générale',
    visitRooms: [
      {
        label: 'Cuisine',
        generalState: 'Usé',
        visitRoomBuildingTrades: [
          {
            label: 'Plomberie',
            generalState: 'Bon',
            visitRoomComponents: [
              { label: 'Évier & bac', generalState: 'Mauvais', comment: { text: 'Rayé', photo: PICTURE } },
            ],
          },
        ],
      },
    ],
  },
  tenantVisitWorks: [work('Dalle', 10.1, 10.1), work('Plinthe', 20.2, 20.2)],
  withdrawalOrders: [work('Colle', 3, 3)],
  allAmount: {
    totalTenantPart_works: 25.3,
    totalTenantPart_worksAndKey: 25.8,
    totalTenantPartString_works: 'MOTS',
    totalTenantPartString_worksAndKey: 'MOTS ET CLÉS',
  },
  finalStatements: {
    total: -12.5,
    visitFinalStatements: [
      { label: 'DEPENSES', type: 'S' },
      {
        label: 'Ascenseur',
        type: 'D',
        startDate: '2024-01-01',
        endDate: null,
        totalAmount: 1200.5,
        totalKey: 100,
        estateKey: 7,
        tenantAmount: 84,
      },
    ],
    visitMeterStatements: [
      { label: 'Eau', startIndex: 1, endIndex: 3.5, consumption: 2.5, unitPrice: 4, tenantAmount: 10 },
    ],
    visitTenantStatements: [{ label: 'Dépôt', tenantAmount: -106.5 }],
    totalvisitFinalStatements: totals(84, 0),
    totalvisitMeterStatements: totals(10, 0),
    totalvisitTenantStatements: totals(0, -106.5),
  },
  finalStatement_totalTenantPartString: 'SOLDE',
  printConfig: { CC: { AVS: texts('Avant un', 'Avant deux'), APS: texts('Après') } },
  editionDate: '2024-03-08',
  coworker: { firstname: 'Claire', lastname: 'Morel' },
  signatures: { signed: true, tenant: PICTURE, coworker: PICTURE },
  displayKeyPrices: true,
  displayVisitKeyComment: true,
  displayManuscriptAmount: true,
  showComponentLocalization: true,
  isFinalStatementEnabled: true,
});

/** Prints the move-out, with other values at the given paths. */
async function print(documents: string, changes: Tree = {}): Promise<Printed> {
  // The names of the documents become flags, so the order in which a test lists them is lost on
  // purpose: the stylesheet sets the order.
  const report = {
    ...moveOut(),
    choices: Object.fromEntries(documents.split(' ').map((name) => [name, true])),
  };
  for (const [path, value] of Object.entries(changes)) {
    const steps = path.split('/');
    const last = steps.pop() ?? '';
    // Walks to the parent of the last step and assigns there; a number as a step picks an array
    // element. A path of one step assigns on the report itself. Each parent must already exist in
    // the report, otherwise the assignment throws.
    steps.reduce((tree: Tree, step) => tree[step] as Tree, report)[last] = value;
  }
  // Every call writes the same file and reads it back before it returns.
  await renderPdf('report.pdf', json.toXML(report, 'edition'), All);
  return readPrinted(await readPdf('report.pdf', true));
}

const [RECORD, HOME] = ['visit/visitIF', 'visit/visitEstate'];
/**
 * Named in the reverse of the order in which they are printed, so that the first test can tell the
 * stylesheet's order from that of the request.
 */
const SEVEN =
  'withdrawalOrder finalStatement tenantWorksKeys tenantWorks keysMeters observationAnnex observations';
const TITLE = `${APPLICATION_NAME} sortant n° V12`;
/**
 * Ends with `editionDate`, not with the date of the visit, which is 07/03/2024.
 */
const SENTENCE =
  "Signatures certifiant exactes les constatations figurant sur l'ensemble des pages, le : 08/03/2024";
/**
 * A room's name directly followed by its column titles: this is the head that must return on each
 * page the room runs on to.
 */
const COLUMNS = /Cuisine Corps d'état Composant/;
const NAMES = 'Le locataire : M. Łukasz Çağlayan Nguyễn Le représentant Habitat & Cie Claire Morel';

// Compares the whole text of each page, so it also catches what should stay unprinted: the old
// comments, the end date of zeros, the place of the "Siphon" and the third meter. Seven documents
// give eight pages because the statement puts its summary on a second one.
test('seven documents follow one another in their order, each whole and on a page of its own', async () => {
  const { pages } = await print(SEVEN);
  const header =
    'Habitat & Cie 1 quai Vert 69001 Lyon Tel : 04 01 Fax : 04 02 Contrat : K7 Logement : Appt 3 Type de logement : T2 ' +
    'Montant de dépôt de garantie : 450.5 M. Łukasz Çağlayan Nguyễn l@n.fr Mme Zoé Roy Porte 12 Etage 02 Bât. A ' +
    `4 rue Haute 69004 Lyon Entrée : 02/01/2019 NOUVELLE ADRESSE Chez : Mme Roy Brest Date EDL : 07/03/2024 ${TITLE}`;
  const keys =
    'Clés Libellé Commentaires Remises Rendues Prix Unitaire Prix TTC Badge Perdu 2 1 .50 .50 Cave 1 1 .00 Total .50';
  const meters = 'Code Numéro de série Type Emplacement Prec. Index Index';
  const repairs =
    "Corps d'état Pièce Libellé Qté Px Un Px TTC % Loc Px Loc Sols Séjour Dalle 2m² 10.10 20.20 50.000 10.10 " +
    'Sols Séjour Plinthe 2m² 20.20 40.40 50.000 20.20 Total 60.60 30.30';
  const debt = 'Je soussigné(e) devoir la somme de MOTS';
  const documents = [
    `Constat Observation générale : Logement propre Cuisine Corps d'état Composant Etat Localisation Observations Plomberie Évier Bon Mur nord Rayé Siphon Bon ${SENTENCE} ${NAMES}`,
    `Annexe du constat Cuisine (Usé) Corps d'état: Plomberie Composant: Évier & bac (Mauvais) Observation: Rayé ${SENTENCE} ${NAMES}`,
    `Clés et compteurs ${keys} Compteurs quittancés ${meters} CO USINE Eau 0.500 Compteurs privés ${meters} CP POSÉ Eau 0.500 12.000 Avant un Avant deux ${SENTENCE} ${NAMES} Après`,
    `Réparations locatives ${repairs} Total locataire Remise commerciale 5.00 Total 25.30 ${debt} au titre des réparations locatives ${SENTENCE} ${NAMES}`,
    `Réparations locatives et clés Réparations Locatives ${repairs} ${keys} Total locataire Remise commerciale 5.00 Total 25.80 ${debt} ET CLÉS au titre des réparations locatives et clés ${SENTENCE} ${NAMES}`,
    'Décompte de sortie Libellé Période Montant à répartir Base totale Base module Montant Début Fin DEPENSES ' +
      'Ascenseur 01/01/2024 1200.5 100 7 84.00 Total dépenses 84.00 Total provisions .00 Total 1 84.00 ' +
      'Détail des fluides Libellé Période Index P.U. Montant Début Fin Début Fin Conso Eau 1 3.5 2.5 4.00 10.00 ' +
      'Total dépenses 10.00 Total provisions .00 Total 2 10.00 Compte client Libellé Montant Dépôt -106.50 Total 3 -106.50',
    'Synthèse Total 1 84.00 Total 2 10.00 Total 3 -106.50 Total global -12.50 ' +
      `Nous vous devons 12.50 € (SOLDE) au titre du décompte de sortie. ${SENTENCE} ${NAMES}`,
    `Bons de retrait Corps d'état Pièce Code Libellé Qté Unité Sols Séjour A1 Colle 2 m² ${NAMES}`,
  ];
  // Index of the summary page. It continues the statement, so the header with company and contract
  // is not repeated there.
  const runOn = 6;
  expect(pages.map(({ text }) => text)).toEqual(
    documents.map(
      (body, index) => `${index === runOn ? '' : `${header} `}${body} ${TITLE} Page ${index + 1} / 8`,
    ),
  );
  // Most pages have the logo and two signatures. The annex adds its photo and makes 4, the
  // statement's first page has just the logo, and its summary has just the two signatures.
  expect(pages.map(({ pictures }) => pictures.length)).toEqual([3, 4, 3, 3, 3, 1, 2, 3]);
});

// Each case changes a few values and names words that must or must not appear. Words next to each
// other in one string also prove that nothing is printed between them: "Total -4.00 Signatures"
// shows that a negative total is followed by no acknowledgement of debt. The case of sums that
// come to nothing guards against a minus sign before zero, which a balance of -0.001 could
// otherwise leave. The last case leaves a price that is no number in a document that prints no
// prices, where it must not stop the printing.
test.each<[string, string, Tree, has: string[], lacks: string[]]>([
  [
    'a move-in without a contract',
    'keysMeters',
    {
      [`${RECORD}/type`]: 'I',
      [`${RECORD}/agreement`]: null,
      displayKeyPrices: false,
      displayVisitKeyComment: false,
    },
    ['entrant n° V12', 'Le locataire : Jo Sansbail', 'Libellé Remises Badge 2 Cave 1 Compteurs'],
    ['Contrat', 'Entrée', 'NOUVELLE', 'Zoé'],
  ],
  [
    'a contract whose signatory is not on the tablet',
    'keysMeters',
    { [`${RECORD}/agreement/mainSignatory`]: null },
    ['Contrat : K7', 'Jo Sansbail l@n.fr', 'Le locataire : Jo Sansbail'],
    [],
  ],
  [
    'lost keys of a closed visit, agreed at another price',
    'keysMeters',
    { [`${RECORD}/agreedForKeys`]: 7.5 },
    ['Total 7.50'],
    [],
  ],
  [
    'a bailiff, whom a representative refuses',
    'observations',
    {
      [`${RECORD}/type`]: 'B',
      [`${RECORD}/tenantRepresentativeLastName`]: 'Maître Roy',
      signatures: { refused: true },
      showComponentLocalization: false,
    },
    ['huissier n° V12', 'Le représentant : Maître Roy', 'REFUS DU LOCATAIRE'],
    ['Le locataire', 'Localisation', 'Mur nord'],
  ],
  [
    'a discount above the total',
    'tenantWorks',
    { allAmount: { totalTenantPart_works: -4 } },
    ['Total -4.00 Signatures'],
    [],
  ],
  [
    'sums that come to nothing',
    'tenantWorks finalStatement',
    {
      tenantVisitWorks: [10.1, 20.2, -30.3].map((amount) => work('Dalle', amount, amount)),
      [`${RECORD}/commercialDiscount`]: 0,
      'finalStatements/total': -0.001,
      isFinalStatementEnabled: false,
    },
    ['Total .00 .00', 'Décompte de sortie provisoire', 'Vous nous devez .00 € Signatures'],
    ['-.00', 'Remise'],
  ],
  [
    'a balance that is due',
    'finalStatement',
    { 'finalStatements/total': 7 },
    ['Je soussigné(e) devoir la somme de 7.00 € (SOLDE) au titre'],
    [],
  ],
  [
    'text that looks like something else',
    'observations',
    {
      [`${HOME}/visitComments`]: [...comments('<b>a</b> &amp; ]]> <img src=""/>'), ...comments('NaN')],
      'visit/label': '</title>',
    },
    ['<b>a</b> &amp; ]]> <img src=""/>', 'générale : NaN', 'n° </title> Page 1'],
    [],
  ],
  [
    'a price without a number, in another document',
    'withdrawalOrder',
    { withdrawalOrders: [work('Colle', NaN, NaN)] },
    ['Colle 2 m²'],
    ['NaN'],
  ],
])('%s', async (_, documents, changes, has, lacks) => {
  const { text } = await print(documents, changes);
  for (const words of has) expect(text).toContain(words);
  for (const words of lacks) expect(text).not.toContain(words);
});

/**
 * Has the form of a picture's data URL, but must be treated as one that can't be read.
 */
const DAMAGED = 'data:image/png;base64,AAAA';

// A missing amount or an unreadable signature or photo has to stop the printing with a message
// that names the culprit. The label with "<" and "&" must come back as it was written, without
// escapes. In the first case the sound row stands before the incomplete one, so the message must
// pick the right row and not merely the first.
test.each<[string, Tree, string]>([
  [
    'tenantWorks',
    { tenantVisitWorks: [work('Dalle', 1, 1), work('Joint <5 mm & colle', NaN, NaN)] },
    'le tarif ou le relevé de « Joint <5 mm & colle » est incomplet',
  ],
  [
    'keysMeters',
    { [`${HOME}/visitKeys/0/totalPrice`]: NaN },
    'le tarif ou le relevé de « Badge » est incomplet',
  ],
  [
    'finalStatement',
    { 'finalStatements/visitMeterStatements/0/consumption': NaN },
    'le tarif ou le relevé de « Eau » est incomplet',
  ],
  ['observations', { 'signatures/tenant': DAMAGED }, 'la signature du locataire est illisible'],
  [
    'observationAnnex',
    { 'visitPhoto/visitRooms/0/visitRoomBuildingTrades/0/visitRoomComponents/0/comment/photo': DAMAGED },
    'la photo « Cuisine, Plomberie, Évier & bac » est illisible',
  ],
])('%s is not printed with a hole in it', async (documents, changes, reason) => {
  await expect(print(documents, changes)).rejects.toMatchObject({
    errorMessage: `Édition impossible : ${reason}.`,
  });
});

// The logo is the exception to the rule above: a report without it is still valid, so a damaged
// one is dropped silently. Without signing there are no signature pictures either, which leaves
// the page with none at all.
test('a logo that cannot be read is left out, and a print without signing has no signatures', async () => {
  expect((await print('observations', { logo: DAMAGED, signatures: { printed: true } })).pages).toMatchObject(
    [{ pictures: [] }],
  );
});

test('a long room is named on each of its pages, and the signatures stay with their sentence', async () => {
  // Wherever the table ends, and also after a text that is longer than a page.
  for (const [length, clauses] of [
    [70, 1],
    [80, 1],
    [90, 1],
    [70, 85],
    [70, 100],
  ] as const) {
    // Numbered without gaps, so that the count below notices a row that is lost or printed twice
    // at a page break.
    const components = Array.from({ length }, (_, index) => component(`Prise ${index}.`));
    const { pages, text } = await print('observations', {
      [`${HOME}/visitRooms`]: [room('Atelier', components)],
      printConfig: { CS: { AVS: texts('Clause\n'.repeat(clauses)), APS: texts('Après') } },
    });
    expect(text.match(/Prise \d+\./g)).toHaveLength(length);
    expect(pages[0]?.text).toContain('Prise 0.');
    // The room's name and the column titles must return on each page that has rows, not only on
    // the first.
    for (const page of pages.filter((each) => each.text.includes('Prise'))) {
      expect(page.text).toContain("Atelier Corps d'état Composant");
    }
    // Sentence, names and both signature pictures have to share a page. The two pictures are the
    // signatures alone, as the logo belongs to the document's first page.
    const signed = pages.find((page) => page.text.includes(SENTENCE));
    expect(signed?.text).toContain(NAMES);
    expect(signed?.pictures).toHaveLength(2);
    // A short clause above the signatures and the text below them stay on that page too. The long
    // clauses fill more than a page and can't be held together like that.
    if (clauses === 1) expect(signed?.text).toMatch(/Clause.*Après/);
  }
});

// Each case brings a heading close to the foot of a page: by many rows, by a long text above it,
// by a room that ends there, or by tall photos. The heading then has to move along with its first
// findings.
test.each<[string, string, Tree]>([
  [
    'a large room',
    'observations',
    { [`${HOME}/visitRooms/0/visitRoomBuildingTrades`]: trades(12, 2), [`${HOME}/visitComments`]: [] },
  ],
  [
    'a large room under a long text',
    'observations',
    {
      [`${HOME}/visitRooms/0/visitRoomBuildingTrades`]: trades(12, 2),
      [`${HOME}/visitComments`]: comments('Logement propre\n'.repeat(47)),
    },
  ],
  [
    'a room longer than a page, near the foot of one',
    'observations',
    {
      [`${HOME}/visitRooms`]: [
        room('Entrée', Array(18).fill(component('Plinthe'))),
        { room: { label: 'Cuisine' }, visitRoomBuildingTrades: trades(20, 2) },
        room('Cave', [component('Plinthe')]),
      ],
      [`${HOME}/visitComments`]: comments('Logement propre\n'.repeat(10)),
    },
  ],
  [
    'many photos of one room',
    'observationAnnex',
    { 'visitPhoto/visitRooms/0/visitRoomBuildingTrades': photographed(5) },
  ],
])('no heading stands alone on its page above %s', async (_, documents, changes) => {
  const { pages } = await print(documents, changes);
  expect(pages.length).toBeGreaterThan(1);
  // Keeps the cure from being worse than the ailment: the first page must not be left empty by
  // moving the whole room to the next one.
  expect(pages[0]?.text).toMatch(/Prise|Fissure|Logement propre/);
  for (const { text } of pages) if (text.includes('Cuisine')) expect(text).toMatch(/Prise|Fissure/);
});

// The signatures must not end up alone on the last page. `count` is the number of findings in all,
// for instance 6 trades with 2 components each make 12.
test.each<[string, string, number, Tree]>([
  ['observationAnnex', 'Fissure.', 3, { 'visitPhoto/visitRooms/0/visitRoomBuildingTrades': photographed(3) }],
  ['observations', 'Prise', 12, { [`${HOME}/visitRooms/0/visitRoomBuildingTrades`]: trades(6, 2) }],
  ['withdrawalOrder', 'Colle', 25, { withdrawalOrders: Array(25).fill(work('Colle', 3, 3)) }],
])(
  '%s is signed below findings, also when one table holds them all',
  async (documents, finding, count, changes) => {
    const { pages, text } = await print(documents, changes);
    // Splitting gives one piece more than there are findings, so this fails if a row is lost or
    // repeated while it is moved to the second page.
    expect(text.split(finding)).toHaveLength(count + 1);
    expect(pages).toHaveLength(2);
    expect(pages[1]?.text).toContain(NAMES);
    expect(pages[1]?.text).toContain(finding);
  },
);

// Stricter than the tests above: every page needs both a finding and the head that explains it,
// and the last page needs the signatures as well. The cases vary what fills the pages, from many
// short rows to a single observation that is longer than a page.
test.each<[string, string, finding: string, head: RegExp, Tree]>([
  [
    'five photos in the last room',
    'observationAnnex',
    'Fissure',
    /Entrée|Cuisine/,
    {
      'visitPhoto/visitRooms': [1, 5].map((length) => ({
        label: 'Cuisine',
        visitRoomBuildingTrades: photographed(length),
      })),
    },
  ],
  [
    '34 lines in the last room, below a small one',
    'observations',
    'Prise',
    COLUMNS,
    { [`${HOME}/visitRooms`]: [trades(1, 1), trades(17, 1)].map(inCuisine) },
  ],
  [
    'a small room above larger ones',
    'observations',
    'Prise',
    COLUMNS,
    { [`${HOME}/visitRooms`]: [trades(1, 1), trades(14, 2), trades(1, 1)].map(inCuisine) },
  ],
  [
    'a long text about the room',
    'observations',
    'Prise',
    COLUMNS,
    {
      [`${HOME}/visitRooms`]: [
        { ...inCuisine(trades(20, 2)), visitComments: comments('Logement propre. '.repeat(90)) },
      ],
    },
  ],
  [
    'a long text about what was seen last',
    'observations',
    'Fissure',
    COLUMNS,
    {
      [`${HOME}/visitRooms`]: [
        room('Cuisine', [component('Mur', { visitComments: comments('Fissure au-dessus. '.repeat(170)) })]),
      ],
    },
  ],
  [
    'repairs down to the foot of a sheet',
    'tenantWorks',
    'Dalle',
    /Corps d'état Pièce/,
    { tenantVisitWorks: Array(20).fill(work('Dalle', 1, 1)) },
  ],
  [
    'many keys, and no meters',
    'keysMeters',
    'Badge',
    /Libellé/,
    { [`${HOME}/visitKeys`]: Array(40).fill({ key: { label: 'Badge' } }), [`${HOME}/visitMeters`]: [] },
  ],
])('every sheet holds findings below their head: %s', async (_, documents, finding, head, changes) => {
  const { pages } = await print(documents, changes);
  expect(pages.length).toBeGreaterThan(1);
  for (const { text } of pages) {
    expect(text).toContain(finding);
    expect(text).toMatch(head);
  }
  // Sentence and names must follow each other directly. The count of pictures is a lower bound
  // because photos may stand on the same page.
  expect(pages.at(-1)?.text).toMatch(new RegExp(`${SENTENCE} ${NAMES}`));
  expect(pages.at(-1)?.pictures.length).toBeGreaterThanOrEqual(2);
});

// With 12 trades of 6 components a page has to end somewhere in the table. If it ended inside a
// trade, the next page would show that trade's components without its name.
test('a page ends between two trades, so that each component stands beside the name of its own', async () => {
  const { pages } = await print('observations', {
    [`${HOME}/visitRooms`]: [{ room: { label: 'Atelier' }, visitRoomBuildingTrades: trades(12, 6) }],
  });
  for (const { text } of pages) {
    // The numbers found after a word, each once. On a page with trades 0 to 3, both words must
    // give the same four numbers. A page with neither word gives two empty sets, because `match`
    // returns null and a Set made from null is empty.
    const named = (word: string) => new Set(text.match(new RegExp(`(?<=${word} )\\d+\\.`, 'g')));
    expect(named('Prise')).toEqual(named('Métier'));
  }
});

// Puts oversized values into all seven documents at once. Sums such as 0.1 + 0.2 are there for the
// long tail of digits that binary fractions give them.
test('long labels wrap, large numbers widen their column, and nothing is lost of an observation longer than a page', async () => {
  // Ordinary words that can wrap at spaces, followed by a very long stretch without any space,
  // which has to be broken elsewhere.
  const long = `Remplacement à l’identique du revêtement de sol ${'Anticonstitutionnellement'.repeat(3)}`;
  const printed = await print(SEVEN, {
    'company/libelle': long,
    [`${RECORD}/newTenantEmail`]: long,
    [`${HOME}/visitRooms`]: [
      room(long, [
        component(long, { visitComments: comments('Fissure\u00a0horizontale. '.repeat(500)) }),
        component('Mur'),
      ]),
    ],
    [`${HOME}/visitKeys/0/comments`]: long,
    [`${HOME}/visitMeters/0/number`]: long,
    'visitPhoto/comment': { text: long, photo: PICTURE },
    tenantVisitWorks: [
      { ...work(long, 123456.78, 246913.56), quantity: 1234.567, visitRoom: { room: { label: long } } },
    ],
    withdrawalOrders: [{ ...work(long, 1, 1), quantity: 1234.567 }],
    'finalStatements/visitFinalStatements/1': {
      label: long,
      totalAmount: 1234567.891,
      totalKey: 100000,
      estateKey: 0.1 + 0.2,
      tenantAmount: -123456.78,
    },
    'finalStatements/visitMeterStatements/0': {
      label: long,
      startIndex: 12345678.901,
      endIndex: 12345679.012,
      consumption: 0.3 - 0.1,
    },
  });
  // An empty list means that no text was found out of its place.
  expect(misplaced(printed)).toEqual([]);
  expect(printed.text.match(/Fissure/g)).toHaveLength(500);
  const runs = printed.pages.flatMap((page) => page.runs.map(({ text }) => text));
  // The two words are joined by a space that must not break. A run that starts with the second
  // word would mean that a line was split there.
  expect(runs.filter((run) => run.startsWith('horizontale'))).toEqual([]);
  // Large amounts stay whole in one row. The quantity was replaced after `work` had computed the
  // total, so 246913.56 is still twice the unit price: the report prints the given total and
  // doesn't calculate it anew.
  expect(printed.text).toContain('1234.567m² 123456.78 246913.56 50.000 246913.56');
});

// Compares the paper with toCents itself rather than with fixed results, so the two can't drift
// apart.
test('a price on half a cent is rounded as the screens round it', async () => {
  // Halves such as 1.005 have no exact binary form and may lie slightly to either side of the
  // half, which is where two ways of rounding part. The product and the negative price cover a
  // computed value and the other sign.
  const prices = [0.125, 1.005, 2.675, 26.675, 72.325, 12.05 * 1.1, -72.325];
  const { text } = await print('tenantWorks', {
    tenantVisitWorks: prices.map((price) => work('Dalle', price, 0)),
  });
  // Picks the unit price, the first number after the quantity. Amounts below one are printed
  // without a leading zero, as in ".50", which Number reads as 0.5.
  const printed = [...text.matchAll(/2m² (\S+)/g)].map(([, price]) => Number(price));
  expect(printed).toEqual(prices.map(toCents));
});

/*
 * Tests the single-document print adapters against a small in-memory agency, from the file name
 * and XML down to the words of the printed page. `open` prepares a device and gives `builderOf`,
 * which returns an adapter already set to the move-out; `build` goes one step further and returns
 * a reader of the generated XML. Most cases change a few table rows and compare what a selector
 * finds. The last group prints through the device interface and reads the text back.
 */
import { expect, test, vi } from 'vitest';
import readPrinted from 'platform/testing/readPrinted';
import { clearCaches } from 'orvane/base/caches';
import Config from 'orvane/Config';
import DeviceHardwareInterface from 'DeviceInterface/DeviceHardwareInterface';
import { reader, switchedOn } from 'edition/testing/openReport';
import { FINISHED, movedOut } from 'statement/testing/movedOut';
import { openGraph } from 'visit/testing/openGraph';
import { COMPANY, LINE, MOVE_IN, MOVE_OUT, type Tables } from 'visit/testing/smallAgency';

const DOCUMENTS = [
  'observations',
  'observation-annex',
  'keys-meters',
  'tenant-works',
  'tenant-works-keys',
  'withdrawal-order',
  'final-statement',
] as const;

type Document = (typeof DOCUMENTS)[number];

async function open(more: Tables = {}) {
  // Tables in `more` replace the default ones whole, they are not merged row by row. This is why
  // cases that change one column of `QN_VISITS_IF` spread `FINISHED` first.
  const device = await openGraph({ ...movedOut(), ...more });
  // Only `keys_meters` has a configured file name, so the other documents show the fallback made
  // from their key.
  device.services.setService('edition-config', new Config({ filename: { keys_meters: 'CC.pdf' } }));
  return {
    ...device,
    builderOf: async (document: Document) => {
      const builder = await device.services.get(`${document}-print-adapter`);
      // The id is given as text here and as a number in the test of previews: `setParams` takes
      // both.
      builder.setParams({ idVisit: String(MOVE_OUT) });
      return builder;
    },
  };
}

/** Gives a way to read the XML of a document as it is built for the small agency. */
async function build(document: Document, more?: Tables) {
  const builder = await (await open(more)).builderOf(document);
  return reader((await builder.generate()).xml);
}

test('each document has its name, its stylesheet and no more than it shows', async () => {
  const { builderOf } = await open({
    QN_VISITS: [{ ID: MOVE_OUT, ID_COWORKER: 11, LABEL: 'S-42', STATUS: 'E' }],
    QN_VISITS_IF: [{ ...FINISHED, REFERENCE: 'GES|VI|2' }],
  });
  const built: Partial<Record<Document, unknown>> = {};
  for (const document of DOCUMENTS) {
    const { filename, xsl, xml } = await (await builderOf(document)).generate();
    const elements = Array.from(
      new DOMParser().parseFromString(xml, 'application/xml').documentElement.children,
    );
    // The first `css/` name in the assembled stylesheet identifies it. The observations and their
    // annex both give `constat`, as the annex changes only the key.
    const look = /css\/(\w+)/.exec(xsl)?.[1];
    // Tag names are joined in document order, so moving a property in a `describe` method breaks
    // this test as surely as adding or losing one.
    built[document] = [filename, look, elements.map(({ tagName }) => tagName).join(' ')];
  }
  const head = 'company visit editionDate coworker signatures logo';
  const repairs =
    'company visit visitWorks editionDate coworker signatures logo displayManuscriptAmount displayCommercialDiscount allAmount';
  expect(built).toEqual({
    observations: ['S-42_observations.pdf', 'constat', head],
    'observation-annex': ['S-42_observation_annex.pdf', 'constat', head],
    'keys-meters': ['S-42_CC.pdf', 'keys_meters', `${head} displayVisitKeyComment displayKeyPrices`],
    'tenant-works': ['S-42_tenant_works.pdf', 'tenant_works', repairs],
    'tenant-works-keys': [
      'S-42_tenant_works_keys.pdf',
      'tenant_works_keys',
      `${repairs} displayKeyPrices displayVisitKeyComment`,
    ],
    'withdrawal-order': [
      'S-42_withdrawal_orders.pdf',
      'withdrawal_orders',
      'company visit visitWorks editionDate coworker logo',
    ],
    'final-statement': [
      'GESVI2_Lenoir_Inès_final_statement.pdf',
      'final_statement',
      'visit logo isFinalStatementEnabled total totalvisitFinalStatements totalvisitMeterStatements ' +
        'totalvisitTenantStatements totalTenantPartString editionDate coworker',
    ],
  });
});

test('a print takes what its preview has shown, with its own signatures, but never another visit', async () => {
  const { builderOf, db, services } = await open();
  const builder = await builderOf('keys-meters');
  // Asks for a print, that is `generate(true)`, and reads one value from the visit and one from
  // the signatures, to tell which of the two is fresh.
  const printed = async () => {
    const read = reader((await builder.generate(true)).xml);
    return [...read('visitKey > returnedQuantity'), ...read('signatures > *')];
  };
  // The preview keeps a returned quantity of 2. The update to 3 must not reach the print that
  // follows, while the refusal, set after the preview, must.
  await builder.generate();
  await db.query('UPDATE QN_VISIT_KEYS SET RETURNED_QUANTITY = 3');
  builder.setSignatures({ refused: true });
  expect(await printed()).toEqual(['2', 'true']);
  // Clearing the caches makes the adapter call `setParams` with its own request: the visit's id
  // stays and the built data goes, so the next print reads 3.
  clearCaches();
  expect(await printed()).toEqual(['3', 'true']);
  // A print does not keep what it builds, so a new preview is needed before the change of visit
  // can prove that kept data is dropped.
  await builder.generate();
  builder.setParams({ idVisit: MOVE_IN });
  // The move-in gives no returned quantity, which leaves the refusal alone. The signatures outlive
  // a change of visit.
  expect(await printed()).toEqual(['true']);
  builder.setParams(null);
  await expect(builder.generate(true)).rejects.toThrow();

  // This adapter has `isBuiltOnce`, so its second `generate()` takes the kept data even without
  // `fromCache`. The list of works is asked for once, yet the refusal still appears, as signatures
  // are added after the kept data is taken.
  const works = vi.spyOn(await services.get('work-service'), 'getTenantWorkListInfo');
  const repairs = await builderOf('tenant-works-keys');
  await repairs.generate();
  repairs.setSignatures({ refused: true });
  expect(reader((await repairs.generate()).xml)('refused')).toEqual(['true']);
  expect(works).toHaveBeenCalledTimes(1);
});

test('the statement shows what it needs of the visit, as it was last generated', async () => {
  const read = await build('final-statement', switchedOn('FINAL_STATEMENT'));
  // Four selectors and four results: the records reached through links must be present, whatever
  // they contain.
  expect(
    read('companyEstate > libelle, addressEstate rue1, houseType > label, mainSignatory nom'),
  ).toHaveLength(4);
  // These are not in the tree of links that the statement copies, so nothing of them may reach the
  // XML.
  expect(read('visitRooms, visitKeys, buildingEstate')).toEqual([]);
  expect(read('visitFinalStatement > label')).toEqual(['DEPENSES', 'Chauffage', 'PROVISIONS', 'Provisions']);
  expect(read('visitTenantStatement')).toEqual([]);
  expect(read('edition > total, totalTenantPartString')).toEqual(['70', 'soixante-dix euros']);
});

/**
 * Two tenant lines of 10 each, one for repairs and one for keys, used to show that the keys are
 * not charged twice.
 */
const TENANT_LINES = {
  QN_VISIT_TENANT_STATEMENTS: ['REPARATIONS LOCATIVES EDL', 'INDEMNISATIONS DES CLES EDL'].map(
    (LABEL, rank) => ({
      ID: rank + 1,
      ID_VISIT_IF: MOVE_OUT,
      TYPE: 'M',
      LABEL,
      TENANT_AMOUNT: 10,
    }),
  ),
};

// The default visit has 30 of repairs for the tenant, 12.5 of missing keys and a discount of 5.
// Repairs alone leave 30 - 5 = 25, and with the keys 30 + 12.5 - 5 = 37.5. A discount of 40 is cut
// to 30, which leaves zero.
test.each<[string, Document, Tables, selector: string, string[]]>([
  [
    'keys are charged once',
    'final-statement',
    { ...TENANT_LINES, ...switchedOn('KEY_TENANT_WORKS') },
    'edition > total',
    ['80'],
  ],
  [
    'a move-in has no prices',
    'keys-meters',
    { QN_VISITS_IF: [{ ...FINISHED, TYPE: 'I' }] },
    'displayKeyPrices',
    ['false'],
  ],
  ['repairs have cents', 'tenant-works', {}, 'allAmount > *', ['30.00', '60.00', 'vingt-cinq euros']],
  [
    'keys join the repairs',
    'tenant-works-keys',
    {},
    'allAmount > *',
    ['30', '60', '12.5', 'trente-sept euros et cinquante centimes'],
  ],
  [
    'a discount above the repairs takes off no more than they cost',
    'tenant-works',
    { QN_VISITS_IF: [{ ...FINISHED, COMMERCIAL_DISCOUNT: 40 }] },
    'allAmount > *',
    ['30.00', '60.00', 'zéro euro'],
  ],
])('%s', async (_, document, more, selector, expected) => {
  expect((await build(document, more))(selector)).toEqual(expected);
});

test('a repair without an amount stops the documents that show it, by name', async () => {
  const { builderOf, services } = await open({
    QN_PRICE_SCHEDULE_LINES: [{ ID: LINE.tap, ID_ARTICLE: 2, ID_PRICE_SCHEDULE: 1, ID_VAT: 99 }],
    QN_VISIT_WORKS: [
      { ID: 201, TYPE: 'T', ID_VISIT_ROOM: 201, ID_PRICE_SCHEDULE_LINE: LINE.tap, QUANTITY: 1 },
    ],
  });
  const printer = await services.get('print-service');
  // The spy replaces the device's printing, so a document that passes its checks ends without a
  // real print.
  vi.spyOn(await services.get('hardware-interface'), 'print').mockResolvedValue({
    filename: '',
    result: true,
  });
  const print = async (document: Document) =>
    printer.print<unknown>(await builderOf(document), { printed: true });
  for (const document of ['tenant-works', 'tenant-works-keys'] as const) {
    // The message has to name the repair, so that the user knows which one to correct.
    await expect(print(document)).rejects.toMatchObject({
      errorMessage: expect.stringContaining('« Changer le robinet »') as string,
    });
  }
  // This document shows no repairs, so the same visit still prints.
  await print('keys-meters');
});

test('a device without the statement’s tables has an empty statement', async () => {
  const { builderOf, services, hide } = await open();
  await hide('QN_VISIT_METER_STATEMENTS');
  const statement = await services.get('statement/final-statement-service');
  // `hasTables` is replaced through its getter. With false, the adapter does not ask for the
  // statement's rows, so the hidden table is never read that way; the two headings and a total of
  // 0 remain.
  vi.spyOn(statement, 'hasTables', 'get').mockReturnValue(false);
  const read = reader((await (await builderOf('final-statement')).generate()).xml);
  expect(read('visitFinalStatement > label, edition > total')).toEqual(['DEPENSES', 'PROVISIONS', '0']);
});

// Each case lists words that the printed text must contain and words that it must lack. In the
// last one, two missing keys at 0.335 make 0.67, and 30 - 5 + 0.67 = 25.67. Rounding each key to
// 0.34 first would give 0.68, and the figures and the words could then differ by a cent.
test.each<[string, Tables, has: string[], lacks: string[]]>([
  [
    'half a representative’s name gives way to the tenant’s',
    {
      QN_BAUX: [{ ...movedOut()['QN_BAUX']?.[0], MONTANT_DEPOT: 450 }],
      QN_VISITS_IF: [{ ...FINISHED, TENANT_REPRESENTATIVE_FIRST_NAME: 'Zoé' }],
    },
    [
      'Mme Lenoir Inès',
      'Montant de dépôt : 450 ',
      'Dépôt de garantie : 450.00€',
      'Plomberie Cuisine Changer le robinet',
      'Remise commerciale 5.00 Total 37.50 Signatures certifiant exactes les constatations ci-dessus le :',
      'Le titulaire du bail ou son représentant : Mme Inès Lenoir',
      'REFUS DU LOCATAIRE',
    ],
    ['Zoé', 'somme de'],
  ],
  [
    'a discount from before the company switched them off counts, and shows',
    {
      QNM_APPLICATION_PARAMS: [
        { KEY: 'GLOBAL_DISCOUNT', ID_SOCIETE: COMPANY, VALUE: '0' },
        { KEY: 'MANUSCRIPT_AMOUNT', ID_SOCIETE: COMPANY, VALUE: '1' },
      ],
    },
    [
      'Total locataire Remise commerciale 5.00 Total 37.50 Je soussigné(e) devoir la somme de trente-sept euros et cinquante centimes Signatures',
    ],
    ['Dépôt', 'dépôt'],
  ],
  [
    'what is owed is the same in figures and in words',
    {
      ...switchedOn('MANUSCRIPT_AMOUNT'),
      QN_KEYS: [{ ID: 1, LABEL: 'Badge', PRICE: 0.335 }],
      QN_VISIT_KEYS: [1, 2].map((ID) => ({
        ID,
        ID_VISIT_ESTATE: MOVE_OUT,
        ID_KEY: 1,
        GIVEN_QUANTITY: 1,
        RETURNED_QUANTITY: 0,
      })),
    },
    [
      'Total .67',
      'Total 25.67 Je soussigné(e) devoir la somme de vingt-cinq euros et soixante-sept centimes',
    ],
    [],
  ],
])('%s', async (_, more, has, lacks) => {
  const { services, builderOf } = await open(more);
  const device = new DeviceHardwareInterface(new Config());
  // Set before the print service is asked for, so that the file is written to the same device from
  // which it is read back.
  services.setService('hardware-interface', device);
  const printer = await services.get('print-service');
  const { filename } = await printer.print<unknown>(await builderOf('tenant-works-keys'), { refused: true });
  const { text } = await readPrinted(await device.loadFile(filename, true));
  for (const words of has) expect(text).toContain(words);
  for (const words of lacks) expect(text).not.toContain(words);
});

/*
 * Checks what the preview adapters show, from table rows to the text on the page. Each test goes
 * through `preview`, which opens a report, renders one document and returns a reader of normalised
 * texts. The tests differ in the rows they add or replace, and the last one also prints the
 * document to compare its total with the preview's.
 */
import { expect, test } from 'vitest';
import { openReport, switchedOn } from 'edition/testing/openReport';
import { FINISHED } from 'statement/testing/movedOut';
import { COMPANY, LINE, MOVE_OUT, ROOM, TRADE, type Tables } from 'visit/testing/smallAgency';

/**
 * The names double as the choices passed to `device.choose`, so each must be the document's own
 * name, with the service key of its adapter as the value.
 */
const ADAPTERS = {
  observations: 'edition/observations-preview-adapter',
  observationAnnex: 'edition/observation-annex-preview-adapter',
  keysMeters: 'edition/keys-meters-preview-adapter',
  tenantWorks: 'edition/tenant-works-preview-adapter',
  tenantWorksKeys: 'edition/tenant-works-keys-preview-adapter',
} as const;

/**
 * Returns the device along with the page, so that a test can go on to print from the same data.
 */
async function preview(document: keyof typeof ADAPTERS, more: Tables = {}) {
  const device = await openReport(more);
  const adapter = await device.services.get(ADAPTERS[document]);
  const page = await device.printer.preview(device.choose({ [document]: true }), adapter);
  // `textContent` also reads nodes that are hidden by a class, so they are removed before any text
  // is compared.
  for (const hidden of page.querySelectorAll('.ov-hidden')) hidden.remove();
  const texts = (selector: string) =>
    Array.from(page.querySelectorAll(selector), (node) => node.textContent.replace(/\s+/g, ' ').trim());
  return { ...device, page, texts };
}

test.each(['observations', 'observationAnnex'] as const)(
  '%s: the first new observation stands as typed',
  async (document) => {
    // Holds markup and both kinds of carriage return: the text must come out as typed, with `\r\n`
    // and a lone `\r` each as one `\n`.
    const typed = '<img src=x> & co\r\nà revoir\rdemain';
    const { page, texts } = await preview(document, {
      QN_ROOMS: [{ ID: ROOM.kitchen, ORDER: 2, LABEL: '<b>Cuisine</b>', COLOR1: 'url(/spy)' }],
      QN_VISIT_COMMENTS: [
        { ID: 1, ID_VISIT_ROOM: 201, TYPE: 'O', COMMENT: 'Ancienne' },
        { ID: 2, ID_VISIT_ROOM: 201, TYPE: 'N', COMMENT: typed },
        { ID: 3, ID_VISIT_ROOM_COMPONENT: 201, TYPE: 'O', COMMENT: 'Ancienne' },
      ],
    });
    expect(texts('h3, h4')).toEqual(['Entrée', 'Plomberie', '<b>Cuisine</b>', 'Menuiserie', 'Plomberie']);
    // Read without `texts`, which would fold the line breaks into spaces.
    expect(Array.from(page.querySelectorAll('.preview-note'), (note) => note.textContent)).toEqual([
      '<img src=x> & co\nà revoir\ndemain',
      'Vernie',
      'Fuit',
    ]);
    expect(texts('.preview-component')).toContain('Robinet 1 U TAP État d’usage Fuit');
    // Neither the typed `<img>` nor the label's `<b>` may become an element, and `url(/spy)` is no
    // colour, so it must leave no style attribute.
    expect(page.querySelectorAll('img, button, [style]')).toHaveLength(0);
  },
);

// Each case gives the rows, the key's whole line and the amounts due. A move-out with 3 given and
// 2 returned misses 1, so 1 × 12.50 is due. With 1 given and 2 returned the missing count stops at
// 0 instead of going to -1.
test.each<[string, Tables, string, string[]]>([
  [
    'a move-out',
    {},
    'Porte palière À l’unité : 12.50 REMISES 3 RENDUES 2 MANQUANTE 1 À PAYER 12.50',
    ['12.50'],
  ],
  [
    'keys charged among the repairs',
    switchedOn('KEY_TENANT_WORKS'),
    'Porte palière REMISES 3 RENDUES 2 MANQUANTE 1',
    [],
  ],
  ['a move-in', { QN_VISITS_IF: [{ ...FINISHED, TYPE: 'I' }] }, 'Porte palière REMISES 3', []],
  [
    'a lost kind of key, returned beyond those given',
    {
      QN_VISIT_KEYS: [
        { ID: 201, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 99, GIVEN_QUANTITY: 1, RETURNED_QUANTITY: 2 },
      ],
    },
    'Clé n° 99 À l’unité : 0.00 REMISE 1 RENDUES 2 MANQUANTE 0 À PAYER 0.00',
    ['0.00'],
  ],
])('the keys of %s', async (_, more, line, total) => {
  const { texts } = await preview('keysMeters', more);
  expect([texts('.preview-key'), texts('.preview-due dd')]).toEqual([[line], total]);
});

test('a reading shows its own number and type, else those of its meter', async () => {
  const { texts } = await preview('keysMeters', {
    QN_VISIT_METERS: [
      { ID: 2, ID_VISIT_ESTATE: MOVE_OUT, ID_METER: 1, NUMBER: '0', PREV_VALUE: 0 },
      { ID: 3, ID_VISIT_ESTATE: MOVE_OUT, ID_METER_TYPE: 2, CURRENT_VALUE: 9.5 },
    ],
  });
  // The number `0` and the previous value 0 are real values and must show. A reading without a
  // meter has no number, and a missing value leaves its place blank.
  expect(texts('.preview-meter')).toEqual([
    'Eau froide N° EF-1 INDEX PRÉCÉDENT 120 INDEX RELEVÉ 135',
    'Eau froide N° 0 INDEX PRÉCÉDENT 0 INDEX RELEVÉ',
    'Électricité INDEX PRÉCÉDENT INDEX RELEVÉ 9.5',
  ]);
});

test('repairs stand by room and main trade, also one whose price can’t be worked out', async () => {
  const repair = { TYPE: 'T', QUANTITY: 2, TENANT_PART: 100, TOTAL_AMOUNT: 8, TENANT_AMOUNT: 8 };
  const { texts } = await preview('tenantWorks', {
    QN_ARTICLES: [{ ID: 3, LABEL: 'Déboucher', ID_BUILDING_TRADE: TRADE.basins, ID_SOCIETE: COMPANY }],
    QN_PRICE_SCHEDULE_LINES: [{ ID: 9, ID_ARTICLE: 3, ID_PRICE_SCHEDULE: 1 }],
    QN_VISIT_WORKS: [
      { ...repair, ID: 1, ID_VISIT_ROOM: 201, ID_PRICE_SCHEDULE_LINE: 9 },
      { ...repair, ID: 2, ID_VISIT_ROOM: 202, ID_PRICE_SCHEDULE_LINE: LINE.door },
    ],
  });
  expect(texts('h3, h4, .preview-work')).toEqual([
    'Entrée',
    'Menuiserie',
    'Changer la porte 2 U × 120.00 COÛT TTC 240.00 PART LOCATAIRE 100 À PAYER 240.00',
    'Cuisine',
    'Plomberie',
    'Changer le robinet 1 U × 60.00 COÛT TTC 60.00 PART LOCATAIRE 50 À PAYER 30.00',
    'Déboucher 2 × 4.00 COÛT TTC 8.00 PART LOCATAIRE 100 À PAYER 8.00',
  ]);
});

// The amounts are the works, the tenant's part, the keys, the discount and the sum, less the
// hidden ones: 30.00 + 12.50 - 5.00 = 37.50. A discount of 0 has no line, nor have keys charged
// among the repairs.
test.each<['tenantWorks' | 'tenantWorksKeys', Tables, string[]]>([
  ['tenantWorks', {}, ['60.00', '30.00', '-5.00', '25.00']],
  ['tenantWorks', { QN_VISITS_IF: [{ ...FINISHED, COMMERCIAL_DISCOUNT: 0 }] }, ['60.00', '30.00', '30.00']],
  ['tenantWorksKeys', {}, ['60.00', '30.00', '12.50', '-5.00', '37.50']],
  ['tenantWorksKeys', switchedOn('KEY_TENANT_WORKS'), ['60.00', '30.00', '-5.00', '25.00']],
])('%s comes to the total of the paper (%#)', async (document, more, amounts) => {
  const { texts, print } = await preview(document, more);
  expect(texts('.preview-totals dd')).toEqual(amounts);
  const paper = await print({ [document]: true });
  const total = document === 'tenantWorks' ? 'totalTenantPart_works' : 'totalTenantPart_worksAndKey';
  // Compared as numbers, so that a difference in format, such as 25 against 25.00, doesn't count.
  expect(Number(paper(total))).toBe(Number(amounts.at(-1)));
});

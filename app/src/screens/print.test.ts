import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { openScreens } from 'app/testing/openScreen';
import { answer, recordMessages } from 'app/testing/sections';
import { closeTopLayer } from 'orvane/manager/layers';
import type { RouteName } from 'orvane/manager/routes';
import { BILLED_WATER, FINISHED, movedOut } from 'statement/testing/movedOut';
import { CLAIRE, COMPANY, MOVE_OUT, type Tables } from 'visit/testing/smallAgency';

const parameter = (KEY: string, VALUE: string) => ({ KEY, VALUE, ID_SOCIETE: COMPANY });
const button = (name: string) => page.getByRole('button', { name: new RegExp(`^${name}`) });
const question = (name: string) => page.getByRole('dialog', { name });

/** The device renders nothing here: what it is asked, and what is stored by the time it shows a document. */
async function openPrinting(more: Tables = {}) {
  const screens = await openScreens({
    ...movedOut(),
    QNM_APPLICATION_PARAMS: [parameter('NUMERIC_SIGN', '1')],
    ...more,
  });
  const device = await screens.services.get('hardware-interface');
  const stored = async () =>
    (await screens.rows('SELECT TYPE, STATUS FROM QN_VISIT_FICHIERS ORDER BY ID')).map((row) =>
      Object.values(row).join(' '),
    );
  const shownWith: string[][] = [];
  const print = vi
    .spyOn(device, 'print')
    .mockImplementation((filename) => Promise.resolve({ filename, result: '' }));
  const spies = [
    print,
    vi.spyOn(device, 'loadFile').mockResolvedValue(btoa('%PDF')),
    vi.spyOn(device, 'showDocument').mockImplementation(async () => void shownWith.push(await stored())),
  ];
  onTestFinished(() => spies.forEach((spy) => spy.mockRestore()));
  await screens.open('print-selection', { idVisit: MOVE_OUT });
  return { ...screens, print, stored, shown: () => expect.poll(() => shownWith) };
}

test('a document is stored before it is shown, and overwritten on consent only', async () => {
  const screen = await openPrinting();
  await expect.element(button('Imprimer')).toBeDisabled();
  await expect.element(button('Imprimer')).toHaveAccessibleDescription('Choisissez un document à éditer.');
  await button('Bons de retrait').click();
  await expect.element(button('Imprimer')).not.toHaveAccessibleDescription();
  await button('Imprimer').click();
  await screen.shown().toEqual([['BR P']]);
  await expect.element(button('Bons de retrait')).toHaveTextContent('Editée');

  await button('Refuser').click();
  await question('Suppression').getByRole('button', { name: 'Fermer' }).click();
  await button('Refuser').click();
  await question('Suppression').getByRole('button', { name: 'Ok' }).click();
  await question('Refus').getByRole('button', { name: 'Ok' }).click();
  await screen.shown().toEqual([['BR P'], ['BR R']]);
  await expect.element(button('Bons de retrait')).toHaveTextContent('Refusée');
});

test('several documents make one edition, which is not overwritten unasked either', async () => {
  const screen = await openPrinting();
  await button('Edition concaténée').click();
  const hint = page.getByText('Choisissez les documents à réunir.');
  await expect.element(hint).toBeVisible();
  for (const name of ['Constat', 'Pré-décompte']) await button(name).click();
  await expect.element(hint).not.toBeInTheDocument();
  await button('Imprimer').click();
  await screen.shown().toEqual([['AL P']]);
  const [filename, , xml] = screen.print.mock.calls[0] ?? [];
  expect(filename).toMatch(/_AL\.pdf$/);
  expect(
    /<choices>(.*)<\/choices>/s.exec(Array.from(xml ?? '').join(''))?.[1]?.match(/(?<=<\/)\w+/g),
  ).toEqual(['observations', 'finalStatement']);
  await button('Accepter').click();
  await question('Suppression').getByRole('button', { name: 'Ok' }).click();
  await question('Signature').getByRole('button', { name: 'Valider' }).click();
  await screen.shown().toEqual([['AL P'], ['AL S']]);

  await button('Edition concaténée').click();
  await expect.element(button('Imprimer')).toBeDisabled();
});

test('a document that can’t be stored is shown all the same, and the error goes with the next print', async () => {
  const screen = await openPrinting();
  const mend = await screen.refuse('INSERT', 'QNR_FICHIERS');
  await button('Bons de retrait').click();
  await button('Imprimer').click();
  await screen.shown().toEqual([[]]);
  for (const name of ['Constat', 'Bons de retrait']) await button(name).click();
  await expect.element(page.getByRole('alert')).toHaveTextContent("le fichier pdf n'as pas été enregistré");
  await mend();
  await button('Imprimer').click();
  await screen.shown().toEqual([[], ['BR P']]);
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test('a print that fails says why where it can, and stores nothing', async () => {
  const screen = await openPrinting({ QN_VISITS_IF: [{ ...FINISHED, KEYS_FINISHED: 0 }] });
  await screen.refuse('INSERT', 'QN_VISIT_FICHIERS');
  await button('Pré-décompte').click();
  // Said before anybody signs.
  await button('Accepter').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('Les parties clés, compteurs et travaux');
  screen.print.mockRejectedValue('NO_PLUGIN_ERROR');
  await button('Bons de retrait').click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
  await button('Imprimer').click();
  await expect
    .element(page.getByRole('alert'))
    .toHaveTextContent("Erreur, la demande d'édition n'a pas abouti.");
  await screen.arriveAt('print-selection');
  await screen.shown().toEqual([]);
});

test('signatures that have not reached paper need not be given again, for the same documents', async () => {
  const screen = await openPrinting();
  const accept = async (name: string, outcome: 'printed' | 'failed', signs = false) => {
    await button(name).click();
    if (outcome === 'failed') screen.print.mockRejectedValueOnce(new Error('No printing worker'));
    await button('Accepter').click();
    await expect.element(question('Signature')).toBeVisible();
    if (signs) for (const box of question('Signature').getByRole('img').elements()) scribble(box);
    // A stroke from the edge of a phone may pass for the way back.
    if (signs) closeTopLayer();
    await question('Signature').getByRole('button', { name: 'Valider' }).click();
    await expect.poll(() => screen.print).toHaveBeenCalledOnce();
    await screen.arriveAt('print-selection');
    const xml = Array.from(screen.print.mock.lastCall?.[2] ?? '').join('');
    screen.print.mockClear();
    // The end of a picture's text, its checksum, tells it from others.
    return xml.match(/(?<=data:image[^\]]*)[^\]]{32}(?=\]\]><\/(tenant|coworker)>)/g);
  };
  const blank = await accept('Clés / Compteurs', 'failed');
  const signed = await accept('Constat', 'failed', true);
  expect(signed).not.toEqual(blank);
  expect(await accept('Constat', 'printed')).toEqual(signed);
  await screen.shown().toEqual([['CS S']]);
  await accept('Bons de retrait', 'failed', true);
  expect(await accept('Clés / Compteurs', 'printed')).toEqual(blank);
});

const representedBy = (first: string, last: string) => ({
  QN_VISITS_IF: [
    { ...FINISHED, TENANT_REPRESENTATIVE_FIRST_NAME: first, TENANT_REPRESENTATIVE_LAST_NAME: last },
  ],
});

test.each([
  ['Le locataire', '', ''],
  ['Le locataire, représenté par Maëlle Kerjean', 'Maëlle', 'Kerjean'],
  ['Le locataire, représenté par Maître Roy', '', 'Maître Roy'],
])('the first box to sign in is of « %s »', async (signatory, first, last) => {
  await openPrinting(representedBy(first, last));
  await button('Constat').click();
  await button('Accepter').click();
  await expect.element(question('Signature')).toBeVisible();
  const boxes = question('Signature').getByRole('img').elements();
  expect(boxes.map((box) => box.ariaLabel)).toEqual([
    `Signature : ${signatory}`,
    'Signature : Le représentant',
  ]);
});

test('on a turned phone that shows the browser’s bars too, both boxes are whole: a finger on them can’t scroll', async () => {
  await openPrinting(representedBy('Marie-Christine', 'de Saint-Hilaire de Beaumont'));
  await page.viewport(844, 330);
  onTestFinished(() => page.viewport(1180, 820));
  await button('Bons de retrait').click();
  await button('Accepter').click();
  await expect.element(question('Signature')).toBeVisible();
  const content = document.querySelector('.SignPopup .content') as HTMLElement;
  expect(content.scrollHeight).toBeLessThanOrEqual(content.clientHeight);
});

test('a document that is being previewed leaves no time to choose another, or to print', async () => {
  await openPrinting();
  (button('Constat').element() as HTMLElement).click();
  expect(document.querySelector('.progress-indicator-layer')?.matches(':modal')).toBe(true);
  await expect.element(page.getByRole('region', { name: 'Aperçu' })).toHaveTextContent('Cuisine');
});

test.each([
  ['stored', undefined, undefined],
  ['not stored', 'QNR_FICHIERS', "le fichier pdf n'as pas été enregistré"],
  ['not printed', undefined, "la demande d'édition n'a pas abouti"],
])('a document whose screen is left meanwhile, and that is %s, ends as plainly', async (end, table, told) => {
  const screen = await openPrinting();
  let finish = () => {};
  screen.print.mockImplementation(async (filename) => {
    await new Promise<void>((resolve) => (finish = resolve));
    if (end === 'not printed') throw new Error('No printing worker');
    return { filename, result: '' };
  });
  if (table) await screen.refuse('INSERT', table);
  await button('Bons de retrait').click();
  await button('Imprimer').dblClick({ force: true });
  await expect.poll(() => screen.print).toHaveBeenCalled();
  await screen.open('MeetingDetail', { idVisit: MOVE_OUT });
  finish();
  if (told) await expect.element(page.getByText(told)).toBeVisible();
  else await screen.shown().toEqual([['BR P']]);
  expect(screen.print).toHaveBeenCalledOnce();
});

test('a closed visit is previewed but not printed; a preview that fails says so', async () => {
  const screen = await openPrinting({
    QN_VISITS: [{ ID: MOVE_OUT, TYPE: 'IF', ID_COWORKER: CLAIRE, STATUS: 'V' }],
  });
  await button('Clés / Compteurs').click();
  await expect.element(page.getByRole('region', { name: 'Aperçu' })).toHaveTextContent('Porte palière');
  await expect.element(page.getByText("Merci de 'Reprendre' la visite")).toBeVisible();
  await expect.element(button('Accepter')).toBeDisabled();
  await expect.element(button('Accepter')).toHaveAccessibleDescription(/Merci de 'Reprendre' la visite/);
  const mend = await screen.hide('QN_VISIT_ROOMS');
  await button('Constat').click();
  await expect.element(page.getByRole('alert')).toHaveTextContent('l’aperçu n’a pas pu être affiché');
  await screen.arriveAt('print-selection');
  await expect.element(page.getByRole('region', { name: 'Aperçu' })).not.toBeInTheDocument();
  await mend();
  await button('Constat').click();
  await expect.element(page.getByRole('alert')).not.toBeInTheDocument();
});

test.each([
  ['PRINT_VALIDATED_ONLY', '6 éléments ont un état ou une observation mais ne sont pas validés'],
  ['PRINT_WITH_NEW_GENERAL_STATE', '1 élément a une observation mais pas d’état'],
  ['PRINT_WITH_NEW_VISIT_COMMENT', null],
])('with %s on, the inspector is warned: %s', async (key, warning) => {
  const given = movedOut()['QN_VISIT_ROOM_COMPONENTS'] ?? [];
  // The tap leaks, and has no state.
  const QN_VISIT_ROOM_COMPONENTS = given.map((row) => ({
    ...row,
    FINISHED: Number(row['ID'] === 205),
    ...(row['ID'] === 202 && { ID_GENERAL_STATE: null }),
  }));
  await openPrinting({ QNM_APPLICATION_PARAMS: [parameter(key, '1')], QN_VISIT_ROOM_COMPONENTS });
  const shown = page.getByText(/ne ser(a|ont) pas imprimé/);
  if (warning) await expect.element(shown).toHaveTextContent(warning);
  expect(shown.element().checkVisibility()).toBe(warning !== null);
});

test.each([
  [13, true],
  [135, false],
])('a meter that is read as %s after 120 is named above the documents: %s', async (index, isNamed) => {
  await openPrinting({ QN_VISIT_METERS: [{ ...BILLED_WATER, CURRENT_VALUE: index }] });
  await button('Clés / Compteurs').click();
  await expect.element(page.getByRole('region', { name: 'Aperçu' })).toHaveTextContent('Porte palière');
  const warning = page.getByText('Index inférieur au précédent, à vérifier : Eau froide (A12)');
  expect(warning.query() !== null).toBe(isNamed);
});

test('a company that signs on paper, one document at a time, has neither previews nor joined editions', async () => {
  const screen = await openPrinting({ QNM_APPLICATION_PARAMS: [parameter('PRINT_MULTI_PARTS', '0')] });
  await button('Constat').click();
  await button('Imprimer').click();
  await screen.shown().toEqual([['CS P']]);
  for (const name of ['Edition concaténée', 'Accepter', 'Refuser'])
    await expect.element(button(name)).not.toBeInTheDocument();
});

async function finish(section: string): Promise<void> {
  await button('Valider').click();
  await answer(`Validation des ${section}`);
  await expect.element(button('Reprendre')).toBeVisible();
}

async function verifyEmail(): Promise<void> {
  await button('E-mail vérifié').click();
  await expect.element(button('E-mail vérifié')).toHaveAttribute('aria-pressed', 'true');
}

async function enter(opener: string, field: string, value: string, save: string): Promise<void> {
  if (opener) await button(opener).click();
  await page.getByLabelText(field).first().fill(value);
  await button(save).click();
}

test.each<[RouteName, () => Promise<void>, (value: string) => Promise<void>]>([
  [
    'MeetingDetail',
    verifyEmail,
    (text) => enter('Modifier l’observation', 'Nouveau commentaire', text, 'Ok'),
  ],
  ['RoomDetail', () => Promise.resolve(), () => button('Terminé').first().click()],
  ['KeyDetail', () => finish('clés'), () => button('Quantité rendue : une de plus').click()],
  ['visit-meter', () => finish('compteurs'), (index) => enter('', 'Index actuel', index, 'Enregistrer')],
  ['WorksDetail', () => finish('travaux'), (euros) => enter('REMISE', 'Montant de la remise', euros, 'Ok')],
])('who corrects a signed visit is told once that its documents stay: %s', async (route, pass, correct) => {
  const steps = { KEYS_FINISHED: 0, METERS_FINISHED: 0, WORKS_FINISHED: 0 };
  const screen = await openScreens({
    ...movedOut(),
    QN_VISITS_IF: [{ ...FINISHED, ...steps }],
    QNM_APPLICATION_PARAMS: [parameter('MANDATORY_EMAIL', '1')],
    QN_VISIT_FICHIERS: [{ ID: 1, ID_VISIT_IF: MOVE_OUT, TYPE: 'CS', STATUS: 'S' }],
  });
  const writes = await screen.services.get('visit/write-queue');
  const told = recordMessages();
  const warnings = () => told().filter((text) => text.includes('déjà signés ne changeront pas'));
  await screen.open(route, { idVisit: MOVE_OUT });
  await pass();
  await writes.run(() => screen.rows('SELECT 1'));
  expect(warnings()).toEqual([]);
  await correct('1');
  await expect.poll(warnings).toHaveLength(1);
  await correct('2');
  await writes.run(() => screen.rows('SELECT 1'));
  expect(warnings()).toHaveLength(1);
});

function scribble(surface: Element): void {
  const { left, top, width, height } = surface.getBoundingClientRect();
  for (const [type, x] of [
    ['down', 0.2],
    ['move', 0.8],
    ['up', 0.8],
  ] as const) {
    const place = { clientX: left + x * width, clientY: top + height / 2, pointerId: 1 };
    surface.dispatchEvent(new PointerEvent(`pointer${type}`, place));
  }
}

/*
 * Drives the tenant's part of the sheet in a real browser: the form, the toggles, the agreement
 * popup and the map button. Each test opens its own sheet with `openSheet`, seeding the rows it
 * needs, then acts through the locators below. Results are read from the stored record, from the
 * list of writes or from the page. Saves go on after a click has returned, so a stored result is
 * polled for before anything that depends on it is read.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { openSheet, popup, seen } from 'app/testing/openSheet';
import { button } from 'app/testing/sections';
import { HOME } from 'visit/testing/smallAgency';

/**
 * Id 9 must stay out of this list: a test below uses it as a reason that is no longer offered.
 */
const QN_LEAVING_REASONS = [
  { ID: 1, LABEL: 'Mutation' },
  { ID: 2, LABEL: 'Logement trop petit' },
];
/**
 * Seen after a refused form and a refused toggle alike, as TenantChanges passes no failure text
 * for either.
 */
const NOT_SAVED = 'La modification n’a pas pu être enregistrée.';

const form = popup('Informations locataire');
/**
 * Without `exact`, a label also matches by substring, so a short one such as "Email" could find
 * several fields.
 */
const field = (label: string) => form.getByLabelText(label, { exact: true });
/**
 * Searched in the whole page, so that it serves the form as well as the agreement popup.
 */
const tab = (name: string) => page.getByRole('tab', { name });
const modify = () => button('Modifier les informations du locataire').click();
const card = () => page.getByRole('article').filter({ hasText: 'Date d’entrée' });

test('the form is saved, shown on the card, and verifies the new address but not another e-mail', async () => {
  // EMAIL_VALIDATED starts at 1 so that its fall to 0 can be seen. The subscription is what brings
  // the Extranet tab used further down.
  const sheet = await openSheet({
    record: { ID_LEAVING_REASON: 1, NEW_TENANT_PHONE: '0261910102', EMAIL_VALIDATED: 1 },
    tables: { QN_LEAVING_REASONS, QNR_IDENTITES: [{ ID: 21, NOM: 'Lenoir', SUBSCRIPTION: 1 }] },
  });
  await modify();
  // The spaces around the address must be gone from what is stored.
  await field('Email').fill('  ines@example.org ');
  await field('Motif de départ').selectOptions('Logement trop petit');
  // The tag has to reach the card as plain text, which the loop below checks.
  await field('Nom du représentant').fill('<b>Roux');
  await tab('Adresse').click();
  await field('Adresse 1').fill('rue Haute');
  await field('Adresse 2').fill('Bât. C');
  await tab('Extranet').click();
  await form.getByText('Le locataire accepte de recevoir des SMS').click();
  await button('Ok').click();
  // A changed e-mail address loses its validation, while the address typed in counts as finished.
  // Only the SMS box was ticked, so NEW_TENANT_EMAIL_ALLOWED stays 0.
  await expect.poll(sheet.record).toMatchObject({
    NEW_TENANT_PHONE: '0261910102',
    NEW_TENANT_EMAIL: 'ines@example.org',
    ID_LEAVING_REASON: 2,
    NEW_TENANT_SMS_ALLOWED: 1,
    NEW_TENANT_EMAIL_ALLOWED: 0,
    NEW_TENANT_ADDRESS_FINISHED: 1,
    EMAIL_VALIDATED: 0,
  });
  for (const text of [
    'Représenté par <b>Roux',
    'rue Haute, Bât. C',
    'ines@example.org',
    'Logement trop petit',
  ]) {
    await expect.element(card()).toHaveTextContent(text);
  }
  // A second save that touches the phone alone must leave the address finished.
  await modify();
  await field('Téléphone domicile').fill('0999');
  await button('Ok').click();
  await expect.poll(sheet.record).toMatchObject({ NEW_TENANT_PHONE: '0999', NEW_TENANT_ADDRESS_FINISHED: 1 });
});

test('the form keeps its mistakes in sight, and has no extranet for who has not subscribed', async () => {
  const sheet = await openSheet();
  await modify();
  await expect.element(tab('Adresse')).toBeVisible();
  // `length` is read at once, without waiting. The line above makes sure that the tabs are drawn,
  // or zero would prove nothing.
  expect(tab('Extranet').length).toBe(0);
  for (const [label, text, message] of [
    ['Téléphone mobile', '06 39 98', 'Ne doit comporter que des chiffres.'],
    ['Téléphone mobile', '0'.repeat(16), 'Doit être compris entre 0 et 15 caractères.'],
    ['Email', 'ines@', "Ce n'est pas une adresse e-mail valide."],
  ] as const) {
    await field(label).fill(text);
    await button('Ok').click();
    await expect.element(field(label)).toHaveAccessibleDescription(message);
    // Emptied so that this mistake can't block or mask the next row.
    await field(label).clear();
  }
  await tab('Adresse').click();
  // Six digits where five are allowed. The tab is then left before Ok, so the message has to come
  // into sight from a tab that was not in front.
  await field('Code postal').fill('342000');
  await tab('Locataire').click();
  await button('Ok').click();
  await seen('Doit être compris entre 0 et 5 caractères.');
  // Four refused tries, three in the loop and the postcode, and none has written.
  expect(await sheet.writes()).toEqual([]);
});

// Both rows choose the blank entry. Reason 1 is in the list, so it becomes null; 9 is not, so the
// blank entry must not wipe it.
test.each([
  ['is taken away when none is chosen', 1, null],
  ['stays when the office no longer lists it', 9, 9],
])('a leaving reason %s', async (_name, ID_LEAVING_REASON, stored) => {
  const sheet = await openSheet({
    record: { ID_LEAVING_REASON, EMAIL_VALIDATED: 1 },
    tables: { QN_LEAVING_REASONS },
  });
  await modify();
  await field('Motif de départ').selectOptions('Sélection du motif de départ');
  await button('Ok').click();
  // Waiting for the single write also ensures that the reads below see the record after the save.
  await expect.poll(() => sheet.writes()).toEqual(['UPDATE QN_VISITS_IF']);
  expect(await sheet.record()).toMatchObject({ ID_LEAVING_REASON: stored, EMAIL_VALIDATED: 1 });
  expect((await sheet.record())?.['NEW_TENANT_ADDRESS_FINISHED']).toBeFalsy();
  await expect.element(card()).not.toHaveTextContent('Mutation');
});

test('a form that can’t be saved is told, and does not slip into the next save', async () => {
  const sheet = await openSheet({ record: { TYPE: 'I', NEW_TENANT_PHONE: '01' } });
  // Updates of this table fail from here until `mend` is called.
  const mend = await sheet.refuse('UPDATE', 'QN_VISITS_IF');
  await modify();
  await field('Téléphone domicile').fill('0999');
  await button('Ok').click();
  await seen(NOT_SAVED);
  await mend();
  // The toggle saves the same record as the form. A phone still at "01" afterwards shows that the
  // refused "0999" had been taken out of it.
  await button(/Attestation/).click();
  await expect.poll(sheet.record).toMatchObject({ INSURANCE_CERTIFICATE: 1, NEW_TENANT_PHONE: '01' });
  expect((await sheet.record())?.['NEW_TENANT_ADDRESS_FINISHED']).toBeFalsy();
  await expect.element(card()).not.toHaveTextContent('0999');
});

test.each([
  ['MI', /Avis de mutation/, 'FAVORABLE_TRANSFER', /Attestation/],
  ['PI', /Attestation/, 'INSURANCE_CERTIFICATE', /Avis de mutation/],
])(
  'the toggle of a visit %s is saved, once for a double tap, and goes back when it is not',
  async (TYPE, name, column, other) => {
    const sheet = await openSheet({ record: { TYPE } });
    expect(button(other).length).toBe(0);
    // Were the second tap saved too, the list of writes at the end would hold two updates.
    await button(name).dblClick();
    await expect.poll(sheet.record).toMatchObject({ [column]: 1 });
    await sheet.refuse('UPDATE', 'QN_VISITS_IF');
    await button(name).click();
    await seen(NOT_SAVED);
    await expect.element(button(name)).toHaveAttribute('aria-pressed', 'true');
    // Just the first save is listed: the refused one leaves no entry.
    expect(await sheet.writes()).toEqual(['UPDATE QN_VISITS_IF']);
  },
);

test('a company that has the e-mail address validated is reminded of one that is missing', async () => {
  await openSheet({ parameters: { MANDATORY_EMAIL: '1' } });
  await expect.element(button('E-mail vérifié')).toBeVisible();
  await expect.element(card()).toHaveTextContent('Aucune adresse e-mail.');
});

test('a closed visit takes no toggle', async () => {
  // The mark is already set, so this also covers taking it back.
  await openSheet({ status: 'V', record: { TYPE: 'MI', FAVORABLE_TRANSFER: 1 } });
  await expect.element(button(/Favorable/)).toBeDisabled();
});

test('the agreement shows its cosigners, and the deposit of this home’s lease', async () => {
  await openSheet({
    tables: {
      QN_CONTRATS: [{ ID: 1, NUMERO: 'C-1', SOLDE: 125.5 }],
      QN_BAUX: [
        { ID: 1, ID_CONTRAT: 1, ID_LOGEMENT: HOME + 1, MONTANT_DEPOT: 60, DATE_DEBUT: '2024-01-01' },
        { ID: 2, ID_CONTRAT: 1, ID_LOGEMENT: HOME, MONTANT_DEPOT: 850, DATE_DEBUT: '2020-03-02' },
      ],
      QN_COMPOSITION: [22, 23, 24].map((ID_LOCATAIRE) => ({ ID_CONTRAT: 1, ID_LOCATAIRE, STATUT: 'S' })),
      QNR_IDENTITES: [
        { ID: 22, PRENOM: 'Marc', NOM: 'Roux', TELEPHONE_DOMICILE: '01', TELEPHONE_MOBILE: '06' },
        { ID: 23, PRENOM: 'Léa', NOM: 'Roux', EMAIL: 'lea@example.org' },
      ],
    },
  });
  // Two leases hang on the agreement. The one of HOME gives 850 and 02/03/2020; the other, with
  // 60, belongs to another home though it began later.
  await seen('DÉPÔT DE GARANTIE : 850 €');
  await expect.element(card()).toHaveTextContent('02/03/2020');
  await button('Contrat').click();
  const panel = popup('Contrat n° C-1').getByRole('tabpanel');
  await expect.element(panel.getByRole('heading')).toHaveAccessibleName('Cosignataires');
  await expect.element(panel).toHaveTextContent('Marc Roux 01 - 06 Léa Roux lea@example.org');
  await tab('Contrat').click();
  // `\s` also accepts a no-break space before the euro sign.
  await expect.element(panel).toHaveTextContent(/Solde locataire 125\.5\s€ Dépôt de garantie 850\s€/);
  await button('Fermer').click();
  await button('Contrat').click();
  // Opened again, the popup starts at the cosigners, although "Contrat" was the last tab chosen.
  await expect.element(tab('Cosignataire')).toHaveAttribute('aria-selected', 'true');
});

// With no first address line, the number and the second line are dropped too, leaving postcode and
// town.
test.each([
  [{ NUMBER: '9', ADDRESS1: 'rue Haute', ADDRESS2: 'Bât. C' }, '9 rue Haute Bât. C 34200 Sète'],
  [{ NUMBER: '9', ADDRESS1: null, ADDRESS2: 'Bât. C' }, '34200 Sète'],
])('the new address %o is looked for on the map', async ({ NUMBER, ADDRESS1, ADDRESS2 }, sought) => {
  const sheet = await openSheet({
    record: {
      NEW_TENANT_ADDRESS_NUMBER: NUMBER,
      NEW_TENANT_ADDRESS1: ADDRESS1,
      NEW_TENANT_ADDRESS2: ADDRESS2,
      NEW_TENANT_ZIP_CODE: '34200',
      NEW_TENANT_CITY: 'Sète',
    },
  });
  // The stub keeps the test from reaching a real map, and records what is looked for.
  const locate = vi.spyOn(await sheet.services.get('map-service'), 'locate').mockResolvedValue(undefined);
  onTestFinished(() => locate.mockRestore());
  await button(/^Nouvelle adresse, voir/).click();
  await expect.poll(() => locate.mock.calls).toEqual([[sought]]);
});

/*
 * Drives the screen on which the keys of a visit are counted, added, edited and finished, and
 * checks three things against each other: the totals on the page, the rows in the database and the
 * list of writes. openKeys() prepares one kind of key and opens the screen; the tests then act
 * through buttons and dialogs as a user would. Saves go through a queue after the screen has
 * changed, so stored values are polled for or the queue is waited out.
 */
import { describe, expect, onTestFinished, test } from 'vitest';
import { page } from 'vitest/browser';
import { MOVE_OUT, type Tables } from 'visit/testing/smallAgency';
import { openScreens } from 'app/testing/openScreen';
import { answer, button, ofType, recordMessages, withParameters, withStatus } from 'app/testing/sections';

/**
 * Three given and one returned leave two missing; at 12.50 each that is the 25.00 € seen in many
 * tests below.
 */
const DOOR = { ID: 1, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 1, GIVEN_QUANTITY: 3, RETURNED_QUANTITY: 1 };
/**
 * Locators search the page when they are used, so they can be made before any screen is open.
 */
const door = page.getByRole('article', { name: 'Porte palière' });
const returned = door.getByRole('textbox', { name: 'Quantité rendue' });
const FAILED = 'La modification n’a pas pu être enregistrée.';

async function openKeys(more: Tables = {}) {
  const screens = await openScreens({ QN_VISIT_KEYS: [DOOR], ...more });
  await screens.open('KeyDetail', { idVisit: MOVE_OUT });
  // Rows become plain arrays in the order of the SELECT: kind, given, returned. DOOR reads [1, 3,
  // 1].
  const stored = async () =>
    (await screens.rows('SELECT ID_KEY, GIVEN_QUANTITY, RETURNED_QUANTITY FROM QN_VISIT_KEYS')).map(
      Object.values,
    );
  return { ...screens, stored };
}

/**
 * The totals are given, returned, missing and price, in that order. Hidden ones are left out, so a
 * shorter list tells which of them the screen withholds.
 */
function totals(): string[] {
  const shown = [...document.querySelectorAll('.KeySummary dd')].filter((node) => node.checkVisibility());
  return shown.map((node) => node.textContent);
}

async function add(label: string, quantity: string): Promise<void> {
  await button('Ajouter une clé').click();
  await page.getByRole('dialog').getByRole('button', { name: label }).click();
  await page.getByLabelText('Nombre de clés remises').fill(quantity);
  await answer(label);
}

describe('counting', () => {
  test('no quick tap is lost, and the last is stored', async () => {
    const { stored, writes, services } = await openKeys({ QN_VISIT_KEYS: [{ ...DOOR, GIVEN_QUANTITY: 30 }] });
    // The element itself is clicked, without the waiting that a locator's click does, so that taps
    // can follow each other faster than saves.
    const more = button('Quantité rendue : une de plus').element() as HTMLElement;
    // Saves end between the taps, at every stage of theirs.
    for (let tap = 0; tap < 20; tap++) {
      more.click();
      // Pauses run from 0 to 6 ms and start again.
      await new Promise((resolve) => setTimeout(resolve, tap % 7));
    }
    expect(totals()).toEqual(['30', '21', '9', '112.50 €']);
    // An empty job is queued behind the saves; once it has run, they are done. Twenty taps on 1
    // make 21, and 30 - 21 = 9 missing keys cost 112.50.
    await (await services.get('visit/write-queue')).run(async () => {});
    expect(await stored()).toEqual([[1, 30, 21]]);
    await expect.element(returned).toHaveValue('21');
    // One update for each tap: none is dropped or merged with another.
    expect(await writes()).toEqual(Array(20).fill('UPDATE QN_VISIT_KEYS'));
  });

  // Too large a number is cut to 999, and a minus sign is dropped rather than making the count 0.
  test.each([
    ['1500', 999],
    ['', 0],
    ['-2', 2],
  ])('"%s" is stored as %d', async (typed, quantity) => {
    const { stored } = await openKeys();
    await returned.fill(typed);
    await expect.poll(stored).toEqual([[1, 3, quantity]]);
    // An emptied field stays empty although 0 is stored; typed && ... yields '' in that case.
    await expect.element(returned).toHaveValue(typed && String(quantity));
  });

  // The second kind has 3 given and 5 returned. Its surplus of 2 must not cancel the 2 missing of
  // the first, although the sums are 6 and 6. The third has no quantities and adds nothing.
  test('opening writes nothing, and keys returned beyond those given make up for no others', async () => {
    const { writes } = await openKeys({
      QN_VISIT_KEYS: [
        DOOR,
        { ...DOOR, ID: 2, ID_KEY: 2, RETURNED_QUANTITY: 5 },
        { ID: 3, ID_VISIT_ESTATE: MOVE_OUT, ID_KEY: 9 },
      ],
    });
    expect([totals(), await writes()]).toEqual([['6', '6', '2', '25.00 €'], []]);
  });

  test('the form changes what was given and the comment, which is text', async () => {
    const { stored } = await openKeys();
    await button('Modifier la clé').click();
    await page.getByLabelText('Nombre de clés remises').fill('4');
    await page.getByLabelText('Commentaires').fill('<b>Tordue</b>');
    await answer('Porte palière');
    await expect.poll(stored).toEqual([[1, 4, 1]]);
    // Four given less one returned is three missing, 37.50. The tags must appear as typed, which
    // shows that the comment is not parsed as HTML.
    await expect.element(door).toHaveTextContent(/37\.50 €.*<b>Tordue<\/b>/);
  });
});

describe('adding', () => {
  test.each([
    ['O', 2, ['5', '3', '2', '25.00 €']],
    ['PO', 2, ['5', '3', '2', '25.00 €']],
    ['V', 0, ['5', '1', '4', '34.00 €']],
    ['I', 0, ['5']],
    ['PI', 0, ['5']],
  ])('at a visit of type %s, %d of the two new keys have come back', async (type, back, shown) => {
    const { stored } = await openKeys(ofType(type));
    await add('Boîte aux lettres', '2');
    await expect.poll(totals).toEqual(shown);
    expect((await stored())[1]).toEqual([2, 2, back]);
    // A lone total means that the counters on the cards are for keys given; both cards, old and
    // new, must carry the same one.
    const counted = shown.length === 1 ? 'Quantité remise' : 'Quantité rendue';
    expect(
      page
        .getByRole('textbox')
        .elements()
        .map((box) => box.ariaLabel),
    ).toEqual([counted, counted]);
  });

  test('a new key is in sight on the smallest phone', async () => {
    await page.viewport(360, 640);
    onTestFinished(() => page.viewport(1180, 820));
    await openKeys();
    await add('Boîte aux lettres', '2');
    await expect
      .element(page.getByRole('article', { name: 'Boîte aux lettres' }))
      .toBeInViewport({ ratio: 1 });
  });

  test('a kind is offered while the visit lacks it, and "(" finds what contains it', async () => {
    // The kind without a label, 4, is never among the tiles, and the door is missing from them
    // until it is deleted from the visit.
    await openKeys({ QN_KEYS: [{ ID: 3, LABEL: 'Badge (hall)' }, { ID: 4 }] });
    const tiles = () =>
      [...document.querySelectorAll('dialog[open] .Pictogram')].map((tile) => tile.textContent.trim());
    await button('Ajouter une clé').click();
    await expect.poll(tiles).toEqual(['Badge (hall)', 'Boîte aux lettres']);
    // A lone "(" is not a valid regular expression, so the search has to treat what is typed as
    // plain text.
    await page.getByRole('searchbox').fill('(');
    await expect.poll(tiles).toEqual(['Badge (hall)']);
    await button('Fermer').click();
    await button('Supprimer la clé').click();
    await answer("Suppression d'une clé");
    await expect.element(page.getByText('Aucune clé')).toBeVisible();
    await button('Ajouter une clé').click();
    await expect.poll(tiles).toEqual(['Badge (hall)', 'Boîte aux lettres', 'Porte palière']);
  });
});

describe('rules', () => {
  const canEdit = () =>
    ['Ajouter une clé', 'Modifier la clé', 'Supprimer la clé', 'Quantité rendue : une de plus'].map(
      (name) => button(name).query() !== null,
    );

  // Only status E can be edited from the start, and consultation 1 locks it once the section is
  // finished. Taking it up makes each of these cases editable.
  test.each([
    ['E', '0', true, true],
    ['E', '1', true, false],
    ['V', '0', false, false],
    ['A', '1', false, false],
  ])(
    'status %s, consultation %s: editable %s, once finished %s, and when taken up',
    async (status, mode, before, after) => {
      const { writes } = await openKeys({
        ...withStatus(status),
        ...withParameters({ CONSULTATION_MODE: mode, MANDATORY_VALIDATION: '1' }),
      });
      expect(canEdit()).toEqual(Array(4).fill(before));
      await button('Valider').click();
      await answer('Validation des clés');
      await expect.element(button('Reprendre')).toBeVisible();
      expect(canEdit()).toEqual(Array(4).fill(after));
      await button('Reprendre').click();
      if (status !== 'E') await button('Reprendre la visite').click();
      await expect.element(button('Valider')).toBeVisible();
      const record = 'UPDATE QN_VISITS_IF';
      // Finishing and taking up each write the visit's record. If the visit itself has to be taken
      // up, its row is written between the two, before the section opens again.
      expect([canEdit(), await writes()]).toEqual([
        Array(4).fill(true),
        status === 'E' ? [record, record] : [record, 'UPDATE QN_VISITS', record],
      ]);
    },
  );

  test.each([
    ['S', 1],
    ['P', 0],
  ])('whoever takes them up is told of documents that are signed: status %s', async (STATUS, times) => {
    await openKeys({ QN_VISIT_FICHIERS: [{ ID: 1, ID_VISIT_IF: MOVE_OUT, TYPE: 'CC', STATUS }] });
    const told = recordMessages();
    await button('Valider').click();
    await answer('Validation des clés');
    await button('Reprendre').click();
    // With no warning expected, the poll below succeeds at once. Waiting for the section to be
    // open first gives a wrong warning the time to appear.
    await expect.element(button('Valider')).toBeVisible();
    const warnings = () => told().filter((text) => text.includes('déjà signés ne changeront pas'));
    await expect.poll(warnings).toHaveLength(times);
  });

  test('a company that charges keys as repairs sees no price', async () => {
    await openKeys(withParameters({ KEY_TENANT_WORKS: '1' }));
    // Three totals instead of four: the price is hidden, the counts stay.
    expect(totals()).toEqual(['3', '1', '2']);
    await expect.element(page.getByText('Prix ttc dû')).not.toBeVisible();
  });
});

test.each([
  ['UPDATE', 'QN_VISIT_KEYS', FAILED, () => button('Quantité rendue : une de plus').click()],
  ['INSERT', 'QN_VISIT_KEYS', FAILED, () => add('Boîte aux lettres', '2')],
  [
    'DELETE',
    'QN_VISIT_KEYS',
    'La suppression n’a pas abouti.',
    () =>
      button('Supprimer la clé')
        .click()
        .then(() => answer("Suppression d'une clé")),
  ],
  [
    'UPDATE',
    'QN_VISITS_IF',
    FAILED,
    () =>
      button('Valider')
        .click()
        .then(() => answer('Validation des clés')),
  ],
] as const)(
  'a refused %s of %s is told, and the screen shows what is stored',
  async (write, table, told, act) => {
    const { refuse, open } = await openKeys();
    await refuse(write, table);
    await act();
    await expect.element(page.getByText(told)).toBeVisible();
    // The graph outlives the screen: it must have gone back too.
    for (const _ of ['this screen', 'the next']) {
      await expect.poll(totals).toEqual(['3', '1', '2', '25.00 €']);
      await expect.element(returned).toHaveValue('1');
      await expect.element(page.getByRole('main').getByRole('article')).toHaveTextContent('25.00 €');
      await expect.element(button('Valider')).toBeVisible();
      await open('KeyDetail', { idVisit: MOVE_OUT });
    }
  },
);

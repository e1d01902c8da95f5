/*
 * Drives the two screens that take meter readings, and follows an index from the moment it is
 * typed until it is saved, refused, given up or recovered as a draft. openMeters() prepares one
 * water and one power meter and opens a screen; small helpers then read, edit, add or finish.
 * Saves run one after another in a write queue, and several tests hold that queue with an
 * unresolved promise to act while a save is waiting. Results are checked on the page, in the
 * tables, in the drafts and in the graph kept in memory.
 */
import { describe, expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { readDrafts } from 'platform/database/drafts';
import { closeTopLayer } from 'orvane/manager/layers';
import { required } from 'orvane/db/MissingRowError';
import Slot from 'core/widget/popup/Slot';
import { CLAIRE, MOVE_OUT, type Tables } from 'visit/testing/smallAgency';
import { openScreens, type Screens } from 'app/testing/openScreen';
import { answer, button, die, withParameters, withStatus } from 'app/testing/sections';

/**
 * The water meter goes from 100 to 120; the power meter has no index yet. stored() therefore
 * starts as [120, null], and tests that touch one meter also check that the other is unchanged.
 */
const METERS = [
  { ID: 1, ID_METER: 1, ID_METER_TYPE: 1, PREV_VALUE: 100, CURRENT_VALUE: 120 },
  { ID: 2, ID_METER_TYPE: 2, ID_METER_LOCATION: 2, NUMBER: '0', REFERENCE: 'EDL|M|visitMeters|1|1' },
].map((meter) => ({ ...meter, ID_VISIT_ESTATE: MOVE_OUT }));

const water = page.getByRole('article', { name: 'Eau froide' });
const power = page.getByRole('article', { name: 'Électricité' });
const index = water.getByLabelText('Index actuel');
const NOT_NUMERIC = "Erreur, l'index actuel doit être numérique.";
const FAILED = 'La modification n’a pas pu être enregistrée.';

/**
 * The two routes show the same meters, but MeterDetail offers no button to add, edit or delete
 * them.
 */
async function openMeters(more: Tables = {}, route: 'visit-meter' | 'MeterDetail' = 'visit-meter') {
  const screens = await openScreens({ QN_VISIT_METERS: METERS, ...more });
  await screens.open(route, { idVisit: MOVE_OUT });
  const stored = async () =>
    (await screens.rows('SELECT CURRENT_VALUE FROM QN_VISIT_METERS')).flatMap(Object.values);
  return { ...screens, stored };
}

/**
 * The button is sought on the whole page, so this works while just one card has an unsaved index.
 * Tests with two name the card.
 */
async function read(text: string): Promise<void> {
  await index.fill(text);
  await button('Enregistrer').click();
}

/**
 * Without "typed" the index in the form is left alone, which matters to the test that changes the
 * place only.
 */
async function edit(location: string, typed?: string): Promise<void> {
  await button('Modifier le compteur', water).click();
  const form = page.getByRole('dialog', { name: 'Eau froide' });
  await form.getByLabelText('Localisation').selectOptions(location);
  if (typed) await form.getByLabelText('Index Actuel').fill(typed);
  await answer('Eau froide');
}

async function add(): Promise<void> {
  await button('Ajouter un compteur').click();
  await page.getByRole('dialog').getByRole('button', { name: '[EL] Électricité' }).click();
  await page.getByRole('dialog').getByLabelText('Index Actuel').fill('7.5');
  await answer('Électricité');
}

async function finish(): Promise<void> {
  await button('Valider').click();
  await answer('Validation des compteurs');
}

describe('an index', () => {
  test('is stored as the number that it says, once for each save', async () => {
    const { stored, writes } = await openMeters();
    // A comma counts as a decimal point, a negative number becomes 0, twelve digits still pass,
    // and blanks store null rather than 0.
    const cases = [
      ['12.5', 12.5],
      ['12,75', 12.75],
      ['-5', 0],
      ['123456789012', 123456789012],
      ['  ', null],
      [' 007 ', 7],
    ] as const;
    for (const [typed, value] of cases) {
      await read(typed);
      await expect.poll(stored).toEqual([value, null]);
      // After a save the field shows the stored number, not the text: '12,75' turns into 12.75 and
      // ' 007 ' into 7.
      await expect.element(index).toHaveValue(String(value ?? ''));
    }
    expect(await writes()).toHaveLength(cases.length);
  });

  test('that is no reading is refused at its field, and "Annuler" brings back the stored one', async () => {
    const { writes } = await openMeters();
    // Number() would accept the last three of these as Infinity, 31 and Infinity, so a plain
    // conversion is not enough to refuse them. The thirteen digits are numeric but one too long,
    // and get another message.
    const cases = [
      ...['12 m3', 'Infinity', '0x1F', '1e999'].map((typed) => [typed, NOT_NUMERIC]),
      ['1234567890123', 'Compris entre 0 et 12 charactères.'],
    ];
    for (const [typed = '', message] of cases) {
      await read(typed);
      await expect.element(index).toHaveAccessibleDescription(message);
    }
    await button('Annuler').click();
    await expect.element(index).toHaveValue('120');
    await expect.element(index).toBeValid();
    // With nothing left to save, the save button has gone, and none of the refused texts was
    // written.
    expect([button('Enregistrer').query(), await writes()]).toEqual([null, []]);
  });

  test('below the last one is stored, but does not pass for a proper reading', async () => {
    const { stored } = await openMeters();
    // The last reading was 100, so 12 is doubtful; it is kept all the same and marked on the card.
    await read('12');
    await expect.poll(stored).toEqual([12, null]);
    await expect.element(water).toHaveTextContent('Inférieur au précédent');
  });

  test('that is being typed outlasts a change of place, but not another index in the form', async () => {
    const { stored } = await openMeters();
    await expect.element(water).toHaveTextContent(/EF-1\s*Palier/);
    // Typed but not saved. The first edit changes the place and must leave this text in the field;
    // the second gives an index of its own, which replaces it.
    await index.fill('135');
    await edit('Cave');
    await expect.element(water).toHaveTextContent('Cave');
    await expect.element(index).toHaveValue('135');
    await edit('Cave', '140');
    await expect.element(index).toHaveValue('140');
    expect(await stored()).toEqual([140, null]);
  });

  test('that is typed while the section is being finished is locked unsaved, and says so', async () => {
    const { services } = await openMeters(withParameters({ CONSULTATION_MODE: '1' }));
    // The queue is held by a job that ends only with turn.resolve(). Finishing has to wait behind
    // it, which leaves time to type an index that the section then locks.
    const turn = new Slot();
    void (await services.get('visit/write-queue')).run(() => turn.promise);
    await finish();
    await index.fill('135');
    turn.resolve();
    await expect.element(water).toHaveTextContent('Non enregistré');
  });
});

test('only meters of suppliers are added and deleted, and "(" finds what contains it', async () => {
  const { rows } = await openMeters({
    QN_METER_TYPES: [{ ID: 3, CODE: 'GZ', LABEL: 'Gaz (ville)', ID_METER_TYPE_NATURE: 2 }],
  });
  const tiles = () =>
    [...document.querySelectorAll('dialog[open] .Pictogram')].map((tile) => tile.textContent.trim());
  // Water is no supplier's meter: it can't be deleted, and its type is missing from the tiles
  // below.
  expect(button('Supprimer le compteur', water).query()).toBeNull();
  await expect.element(power).toHaveTextContent(/0\s*Cave/);
  await button('Supprimer le compteur', power).click();
  // Waits until the count has dropped to one, so that the power meter is gone before another is
  // added.
  await expect.poll(() => document.querySelector('.portraitBlock > span')?.textContent).toBe('1 COMPTEUR');
  await button('Ajouter un compteur').click();
  await expect.poll(tiles).toEqual(['[EL] Électricité', '[GZ] Gaz (ville)']);
  for (const [typed, found] of [
    ['(', '[GZ] Gaz (ville)'],
    ['el', '[EL] Électricité'],
  ] as const) {
    await page.getByRole('searchbox').fill(typed);
    await expect.poll(tiles).toEqual([found]);
  }
  await button('Fermer').click();
  await add();
  await expect.element(button('Supprimer le compteur', power)).toBeVisible();
  // A single row shows that the deleted meter is really gone; the new one starts from a previous
  // value of 0.
  expect(
    await rows(
      'SELECT ID_VISIT_ESTATE, PREV_VALUE, CURRENT_VALUE FROM QN_VISIT_METERS WHERE ID_METER_TYPE = 2',
    ),
  ).toEqual([{ ID_VISIT_ESTATE: MOVE_OUT, PREV_VALUE: 0, CURRENT_VALUE: 7.5 }]);
});

test('the form keeps a place that the office no longer lists', async () => {
  // No place with this number is listed. Saving another field of the form must not blank it or
  // replace it by the first choice.
  const { rows } = await openMeters({
    QN_VISIT_METERS: METERS.map((meter) => ({ ...meter, ID_METER_LOCATION: 99 })),
  });
  await button('Modifier le compteur', water).click();
  await page.getByLabelText('Numéro de série').fill('A7');
  await answer('Eau froide');
  await expect.element(water).toHaveTextContent('A7');
  expect(await rows('SELECT NUMBER, ID_METER_LOCATION FROM QN_VISIT_METERS WHERE ID = 1')).toEqual([
    { NUMBER: 'A7', ID_METER_LOCATION: 99 },
  ]);
});

describe('when the page has died, or been reloaded', () => {
  const fields = () => [water, power].map((card) => card.getByLabelText('Index actuel'));
  // Reads the fields at once, without waiting: water first, then power.
  const typed = () => fields().map((field) => (field.element() as HTMLInputElement).value);

  /** As if these had been typed, and the page had died. */
  async function type(...indexes: string[]) {
    const screens = await openMeters();
    for (const [position, text] of indexes.entries()) await fields()[position]?.fill(text);
    // A reload loses nothing, and asks nothing.
    await expect.poll(() => dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(true);
    // "meanwhile" runs between the death of the page and its return, so its changes are in place
    // before the drafts are read again.
    const comeBack = async (meanwhile?: () => unknown) => {
      await die(screens);
      await meanwhile?.();
      await screens.open('visit-meter', { idVisit: MOVE_OUT });
    };
    return { ...screens, comeBack };
  }

  test('typed indexes are there again, unsaved, until the inspector saves them or gives them up', async () => {
    const { comeBack, stored, arriveAt } = await type('135', '12 m3');
    await comeBack();
    // The texts are back in the fields, even the one that is no number, while the tables still
    // hold the old values.
    expect([typed(), await stored()]).toEqual([
      ['135', '12 m3'],
      [120, null],
    ]);
    await button('Enregistrer', water).click();
    await expect.poll(stored).toEqual([135, null]);
    // Saving and cancelling each have to remove their draft. After the next return only the 136
    // typed since then is there; the power field is empty.
    await button('Annuler', power).click();
    await index.fill('136');
    await comeBack();
    expect(typed()).toEqual(['136', '']);
    // Leaving with consent gives up 136, so the field comes back with the 135 saved earlier.
    await button('Retour').click();
    await answer('Attention');
    await arriveAt('MeetingDetail');
    await comeBack();
    expect(typed()).toEqual(['135', '']);
  });

  // A draft outlives a change of its meter's number. It yields to an index saved since: 140
  // replaces 135, while the 7 of the other meter stays. Another inspector sees only stored values,
  // 120 and none.
  test.each<[string, (screens: Screens) => unknown, string[]]>([
    [
      'an import gives a meter another number',
      ({ rows }) => rows('UPDATE QN_VISIT_METERS SET ID = 900 WHERE ID = 2'),
      ['135', '7'],
    ],
    [
      'another index is saved',
      ({ rows }) => rows('UPDATE QN_VISIT_METERS SET CURRENT_VALUE = 140 WHERE ID = 1'),
      ['140', '7'],
    ],
    [
      'the visit is given to another inspector',
      async ({ db, rows }) => {
        await rows(`UPDATE QN_VISITS SET ID_COWORKER = ${CLAIRE + 1}`);
        // The session must name the new inspector too, otherwise the visit would no longer belong
        // to the one signed in.
        db.getAuthSession().setUserInfo({ items: [{ ID: CLAIRE + 1 }] });
        db.getAuthSession().load();
      },
      ['120', ''],
    ],
  ])('%s before they are shown again', async (_, change, expected) => {
    const screens = await type('135', '7');
    await screens.comeBack(() => change(screens));
    expect(typed()).toEqual(expected);
  });

  test('they are named before the visit is finished, and go with it', async () => {
    const { comeBack, open, arriveAt } = await type('135');
    await comeBack();
    // Dies a second time without new typing: a draft that has been brought back must still be
    // kept.
    await die({ open });
    await open('MeetingDetail', { idVisit: MOVE_OUT });
    await button('Terminer').click();
    const question = page.getByRole('dialog', { name: 'Validation de la visite' });
    await expect.element(question).toHaveTextContent('Saisie non enregistrée : compteurs.');
    await button('Ouvrir les compteurs').click();
    await arriveAt('visit-meter');
    expect(typed()).toEqual(['135', '']);
    // Going to look at the meters has not used up the draft, so the question comes again.
    // Confirming it this time finishes the visit and removes the draft.
    await die({ open });
    await open('MeetingDetail', { idVisit: MOVE_OUT });
    await button('Terminer').click();
    await button('Ok', question).click();
    await expect.poll(readDrafts).toEqual(new Map());
  });

  test('they wait in a visit that is cancelled, also when it is looked at, until it is taken up', async () => {
    const { open, arriveAt } = await type('135');
    await die({ open });
    await open('MeetingDetail', { idVisit: MOVE_OUT });
    await button('Annuler').click();
    await answer('Annulation de la visite');
    await expect.element(button('Reprendre')).toBeVisible();
    // A cancelled visit can still be opened. The index is shown there as unsaved, and going back
    // must not discard it.
    await open('visit-meter', { idVisit: MOVE_OUT });
    await expect.element(water).toHaveTextContent('Non enregistré');
    await button('Retour').click();
    await arriveAt('MeetingDetail');
    await button('Reprendre').click();
    // Taking the visit up leads straight to the meters, where the index is waiting.
    await arriveAt('visit-meter');
    expect(typed()).toEqual(['135', '']);
  });

  test('and « Valider » saves them there too: none is left half-written', async () => {
    const { comeBack, rows, stored } = await type('135');
    // The visit is cancelled while the page is gone, so the draft comes back in a section that
    // can't be edited. Finishing must still store it and leave no draft behind.
    await comeBack(() => rows("UPDATE QN_VISITS SET STATUS = 'A'"));
    await finish();
    await expect.element(button('Reprendre')).toBeVisible();
    expect(await stored()).toEqual([135, null]);
    await expect.poll(readDrafts).toEqual(new Map());
  });
});

describe('leaving', () => {
  test('asks nothing of a screen whose fields say what is stored', async () => {
    const { arriveAt } = await openMeters();
    // 120.0 is the same number as the stored 120. Comparing the texts would take it for a change
    // and raise a question.
    await index.fill('120.0');
    expect(closeTopLayer()).toBe(false);
    await button('Retour').click();
    await arriveAt('MeetingDetail');
  });

  test.each<[string, () => unknown]>([
    ['the arrow', () => button('Retour').click()],
    ['the device’s way back', () => closeTopLayer()],
  ])('by %s asks before an unsaved index is lost', async (_name, leave) => {
    const { arriveAt } = await openMeters();
    // The stored index is null, so even 0 is a change that could be lost.
    await power.getByLabelText('Index actuel').fill('0');
    await leave();
    // Closing the question keeps the screen and the index. The second attempt must therefore ask
    // again, and only its answer leads away.
    await button('Fermer', page.getByRole('dialog', { name: 'Attention' })).click();
    await leave();
    await answer('Attention');
    await arriveAt('MeetingDetail');
    // The inspector has agreed to the loss, so no message may report it afterwards.
    expect(page.getByText('n’a pas été enregistré').query()).toBeNull();
  });

  test('by any other way tells what was not saved, and the graph reads what was', async () => {
    const { services, open } = await openMeters();
    const graph = await services.get('visit/visit-info-service');
    const load = async () => graph.getVisitMeters(await graph.retrieveVisit(MOVE_OUT));
    // Loads the visit into memory before anything changes, so that the last checks would notice an
    // outdated copy.
    await load();
    await finish();
    await power.getByLabelText('Index actuel').fill('4321');
    // Filled last so that the focus is in this field: Enter then saves the water index and leaves
    // 4321 unsaved.
    await index.fill('135');
    // The save is still waiting for its turn when the screen is left.
    const turn = new Slot();
    void (await services.get('visit/write-queue')).run(() => turn.promise);
    await userEvent.keyboard('{Enter}');
    // Leaving and loading both begin while the save is held, and only then is the queue released.
    // The graph must wait for that save, or it would return 120 instead of 135.
    const left = open('KeyDetail', { idVisit: MOVE_OUT });
    const loading = load();
    turn.resolve();
    const [visit] = await Promise.all([loading, left]);
    await expect
      .element(page.getByText('Électricité : l’index saisi (4321) n’a pas été enregistré.'))
      .toBeVisible();
    expect(visit?.get('visitIF.metersFinished')).toBe(1);
    expect(visit?.get('visitEstate.visitMeters')?.get(0)?.get('currentValue')).toBe(135);
  });
});

describe('"Valider"', () => {
  // Gives a row only if the section is finished; an empty result means that it is still open.
  const isFinished = 'SELECT METERS_FINISHED FROM QN_VISITS_IF WHERE METERS_FINISHED';

  test('saves what is typed, then finishes the section', async () => {
    const { stored, rows } = await openMeters();
    await index.fill('135');
    await power.getByLabelText('Index actuel').fill('7,5');
    await finish();
    await expect.element(button('Reprendre')).toBeVisible();
    expect([await stored(), await rows(isFinished)]).toEqual([[135, 7.5], [{ METERS_FINISHED: 1 }]]);
  });

  test('shows an index that can’t be saved, and leaves the section open', async () => {
    const { refuse, rows } = await openMeters();
    await index.fill('12 m3');
    // The button alone, without finish(): a faulty index is shown at its field, and there is no
    // question to answer.
    await button('Valider').click();
    await expect.element(index).toHaveAccessibleDescription(NOT_NUMERIC);
    await expect.element(index).toHaveFocus();
    await index.fill('135');
    await refuse('UPDATE', 'QN_VISIT_METERS');
    // This time the index is valid but the database refuses it. The section must stay open, or it
    // would pass for finished with an index that was never stored.
    await finish();
    await expect.element(page.getByText('l’index saisi (135) n’a pas pu être enregistré')).toBeVisible();
    expect([button('Reprendre').query(), await rows(isFinished)]).toEqual([null, []]);
  });
});

test('finishing the meters keeps what a late save has written since the screen was opened', async () => {
  const { services, rows } = await openMeters();
  const graph = await services.get('visit/visit-info-service');
  const record = (await graph.retrieveVisit(MOVE_OUT))?.get('visitIF');
  // Changes the record behind the back of the open screen. If finishing wrote the copy that the
  // screen was opened with, the discount of 18 would be lost.
  await graph.saveVisitIF(required(record, 'État des lieux').set('commercialDiscount', 18));
  await finish();
  await expect.element(button('Reprendre')).toBeVisible();
  expect(await rows('SELECT COMMERCIAL_DISCOUNT FROM QN_VISITS_IF WHERE METERS_FINISHED')).toEqual([
    { COMMERCIAL_DISCOUNT: 18 },
  ]);
});

// The three flags stand for the moments before finishing, after it, and after taking up. Of these
// cases only status E with consultation 0 stays editable throughout.
test.each([
  ['E', '0', '0', [true, true, true]],
  ['E', '1', '0', [true, false, true]],
  ['A', '0', '0', [false, false, true]],
  ['V', '0', '1', [false, false, true]],
])(
  'status %s, consultation %s, mandatory %s: editable before, once finished and taken up: %j',
  async (status, mode, mandatory, expected) => {
    await openMeters({
      ...withStatus(status),
      ...withParameters({ CONSULTATION_MODE: mode, MANDATORY_VALIDATION: mandatory }),
    });
    // Four controls: the index field, which can be locked by readonly, and three buttons. They are
    // counted rather than queried, since both cards may have the same button.
    const canEdit = () => [
      !index.element().hasAttribute('readonly'),
      ...['Ajouter un compteur', 'Modifier le compteur', 'Supprimer le compteur'].map(
        (name) => button(name).elements().length > 0,
      ),
    ];
    const seen = [canEdit()];
    await finish();
    await expect.element(button('Reprendre')).toBeVisible();
    seen.push(canEdit());
    await button('Reprendre').click();
    // A visit that is not in status E has to be taken up itself before its section can open.
    if (status !== 'E') await button('Reprendre la visite').click();
    await expect.element(button('Valider')).toBeVisible();
    // Each expected flag is spread over the four controls, so they must all agree.
    expect([...seen, canEdit()]).toEqual(expected.map((editable) => Array(4).fill(editable)));
  },
);

// Each row names the write to refuse, its table, the message and the action that causes the write.
// Only the direct save names the meter and the index; the other refusals give a general message.
test.each([
  [
    'UPDATE',
    'QN_VISIT_METERS',
    'Eau froide : l’index saisi (135) n’a pas pu être enregistré.',
    () => read('135'),
  ],
  ['UPDATE', 'QN_VISIT_METERS', FAILED, () => edit('Cave', '135')],
  ['INSERT', 'QN_VISIT_METERS', FAILED, add],
  [
    'DELETE',
    'QN_VISIT_METERS',
    'La suppression n’a pas abouti.',
    () => button('Supprimer le compteur').click(),
  ],
  ['UPDATE', 'QN_VISITS_IF', FAILED, finish],
] as const)(
  'a refused %s of %s is told, and the screen shows what is stored (%#)',
  async (write, table, told, act) => {
    const { refuse, arriveAt, stored } = await openMeters();
    // Keeps the function that ends the refusal, so that a later save can succeed.
    const mend = await refuse(write, table);
    await act();
    await expect.element(page.getByText(told)).toBeVisible();
    await arriveAt('visit-meter');
    await expect.element(index).toHaveValue('120');
    await expect.element(button('Valider')).toBeVisible();
    // Still two cards: neither the refused new meter nor the refused deletion may leave a trace.
    expect(page.getByRole('main').getByRole('article').elements()).toHaveLength(2);
    // Nothing of what was refused goes with the next save.
    await mend();
    // The edit that was refused had also set the place to Cave. Saving 121 must leave the place at
    // Palier, which the last check reads.
    await read('121');
    await expect.poll(stored).toEqual([121, null]);
    await expect.element(water).toHaveTextContent(/Palier.*Relevé/);
  },
);

describe('the screen that only takes indexes', () => {
  const ROW = `SELECT METERS_FINISHED, STATUS FROM QN_VISITS JOIN QN_VISITS_IF USING (ID) WHERE ID = ${MOVE_OUT}`;
  // The visit is in status V and its meters are finished, so any change has to deal with both.
  const finished = {
    ...withStatus('V'),
    QN_VISITS_IF: [{ ID: MOVE_OUT, TYPE: 'O', ID_CONTRAT: 1, METERS_FINISHED: 1 }],
  };

  test('refuses to finish or take up meters without an index, but 0 is one, and a saved one takes the visit up', async () => {
    const mandatory = withParameters({ MANDATORY_VALIDATION: '1' });
    const { rows, stored, arriveAt } = await openMeters({ ...finished, ...mandatory }, 'MeterDetail');
    expect(button(/Modifier|Supprimer|Ajouter/).query()).toBeNull();
    // Refused because the power meter has no index; neither the flag nor the status may change.
    await button('Reprendre').click();
    await expect.element(page.getByText("Certains index n'ont pas été saisis.")).toBeVisible();
    await answer('Attention');
    expect(await rows(ROW)).toEqual([{ METERS_FINISHED: 1, STATUS: 'V' }]);

    const readPower = async (text: string) => {
      await power.getByLabelText('Index actuel').fill(text);
      await button('Enregistrer').click();
    };
    await readPower('7');
    // Closing the question declines to take the visit up: the 7 is dropped from the field and
    // nothing is stored.
    await button('Fermer', page.getByRole('dialog', { name: 'Reprise de la visite' })).click();
    await expect.element(power.getByLabelText('Index actuel')).toHaveValue('');
    expect([await stored(), await rows(ROW)]).toEqual([[120, null], [{ METERS_FINISHED: 1, STATUS: 'V' }]]);
    // 0 counts as an index, so every meter now has one. Accepting the question stores it, opens
    // the section and puts the visit back to status E.
    await readPower('0');
    await button('Reprendre la visite').click();
    await expect.element(button('Valider')).toBeVisible();
    expect([await stored(), await rows(ROW)]).toEqual([[120, 0], [{ METERS_FINISHED: 0, STATUS: 'E' }]]);
    await index.fill('135');
    await finish();
    await expect.element(button('Reprendre')).toBeVisible();
    // Finishing saves the 135 and sets the flag again, but the visit stays in status E.
    expect([await stored(), await rows(ROW)]).toEqual([[135, 0], [{ METERS_FINISHED: 1, STATUS: 'E' }]]);
    await button('Retour').click();
    await arriveAt('MeetingDetail');
  });

  test('lets an index change what is finished where validation is not mandatory', async () => {
    const { rows, stored } = await openMeters(finished, 'MeterDetail');
    // No question comes here: the index is stored at once, and both the flag and status V stay as
    // they were.
    await read('135');
    await expect.poll(stored).toEqual([135, null]);
    await expect.element(water).toHaveTextContent('Relevé');
    expect(await rows(ROW)).toEqual([{ METERS_FINISHED: 1, STATUS: 'V' }]);
  });
});

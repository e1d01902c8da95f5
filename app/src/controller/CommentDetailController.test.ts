/*
 * Drives the observation screen in a browser, mostly by the names of its buttons. The tests open
 * it through `openObservations`, act with `tap`, `choose` and `takePicture`, then compare up to
 * three things: what the list shows, what was journalled, and what the tables hold. Text that has
 * not been validated is kept as a draft outside the screen, so many tests leave, reopen or kill
 * the page and look for that draft. Saving goes through a write queue, which some tests block to
 * create a precise moment in between.
 */
import { describe, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent, type Locator } from 'vitest/browser';
import { keepDraft, readDrafts } from 'platform/database/drafts';
import { clearCaches } from 'orvane/base/caches';
import { OvertakenError } from 'orvane/base/OvertakenError';
import { required } from 'orvane/db/MissingRowError';
import { getRuntime } from 'orvane/runtime';
import ObservableEntity from 'observer/AbstractEntity';
import { openScreens } from 'app/testing/openScreen';
import { answer, die, recordMessages } from 'app/testing/sections';
import { inspectedHome } from 'visit/testing/inspectedHome';
import { CLAIRE, COMPONENT, HOME, MOVE_IN, MOVE_OUT, ROOM, type Tables } from 'visit/testing/smallAgency';

/** Rows of the move-out's home. */
const [KITCHEN, HALL] = [201, 202];
/**
 * Numbers are unique within one table only: 202 is a room (HALL), a component (TAP), a trade
 * (PLUMBING) and an observation (ON_TAP).
 */
const [TAP, DOOR, HALL_TAP] = [202, 204, 205];
const PLUMBING = 202;
const ON_TAP = 202;

/**
 * TYPE 'O' keeps these rows out of `stored`, which reads TYPE 'N'. `on` names the column that ties
 * the row to its element, such as { ID_VISIT_ROOM: 202 }.
 */
const old = (ID: number, on: object, COMMENT: string) => ({ ID, TYPE: 'O', COMMENT, ...on });
/**
 * The photo takes the number of its observation, and its content tells whose it is: photoOf(291)
 * belongs to observation 291 and decodes to "photo 291".
 */
const photoOf = (ID: number) => ({
  ID,
  REFID: ID,
  REFSUBID: 1,
  REFTABLE: 'QN_VISIT_COMMENTS',
  TYPE: 'image/jpeg',
  DONNEES: btoa(`photo ${ID}`),
});

/**
 * A string has to be the whole name, so 'Ok' does not match a longer one; a pattern decides for
 * itself.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: typeof name === 'string' });
const text = page.getByRole('textbox', { name: 'Nouveau commentaire' });
const popup = page.getByRole('dialog');

const DELETION = "Suppression d'une observation";

/** The taps of a double tap come in one go. */
async function tap(
  name: string | RegExp,
  times = 1,
  within: Pick<Locator, 'getByRole'> = page,
): Promise<void> {
  const target = within.getByRole('button', { name, exact: typeof name === 'string' });
  await expect.element(target).toBeVisible();
  // The node is looked up once and clicked in one synchronous loop. No awaited code of the
  // application can run between two clicks, so the second meets the screen before it has reacted.
  const node = target.element() as HTMLElement;
  for (let count = 0; count < times; count += 1) node.click();
}

/** The titles and texts in sight; a star for a photo. */
function listed(): string[] {
  // Folded blocks stay in the document, hence the filter on visibility.
  return [...document.querySelectorAll('.VisitCommentList :is([role=heading], .comment-text)')]
    .filter((node) => node.checkVisibility())
    .map((node) => {
      // The photo sits in the element just before the text, so "Fuit" with a visible photo reads
      // "Fuit*".
      const hasPhoto = node.previousElementSibling?.querySelector('[role=img]')?.checkVisibility();
      return `${node.textContent.trim()}${hasPhoto ? '*' : ''}`;
    });
}

/**
 * Rows go in before the screen opens, since it is meant to find them there. The blocks are then
 * unfolded, as `listed` leaves out what is folded.
 */
async function openObservations(more: Tables = {}, idVisit = MOVE_OUT) {
  const screens = await openScreens(inspectedHome(idVisit));
  await screens.add(more);
  const hardware = await screens.services.get('hardware-interface');
  // The picture has a known content, which `stored` decodes back to 'new picture'.
  const camera = vi.spyOn(hardware, 'getPhoto').mockResolvedValue(btoa('new picture'));
  onTestFinished(() => camera.mockRestore());
  await screens.open('CommentDetail', { idVisit });
  await tap('Tout déplier');
  // Takes out of the journal what came before, so that `wrote` starts counting here.
  await screens.writes();
  // Each look at the journal yields what is new since the last one, and this list adds it up. A
  // second `wrote` in a test therefore has to repeat the lines of the first.
  const written: string[] = [];
  // `stored` uses a left join: an observation without a photo still gives a row, as ['Grince',
  // null].
  return {
    ...screens,
    camera,
    /** All that has been journalled since the screen opened. */
    wrote: (...lines: string[]) =>
      expect.poll(async () => (written.push(...(await screens.writes())), written)).toEqual(lines),
    /** The new observations that match, each with the content of its photo. */
    stored: async (where: string) =>
      (
        await screens.rows(
          `SELECT COMMENT, DONNEES FROM QN_VISIT_COMMENTS C LEFT JOIN QNR_FICHIERS F ON REFID = C.ID
           WHERE C.TYPE = 'N' AND ${where} ORDER BY C.ID`,
        )
      ).map((row) => [row['COMMENT'], row['DONNEES'] && atob(String(row['DONNEES']))]),
  };
}

/**
 * The names go down from the room. The last one is either a component, as in 'Entrée',
 * 'Plomberie', 'Robinet', or the "Observation …" entry of the level reached; both open the text
 * box that is waited for.
 */
async function choose(...names: string[]): Promise<void> {
  await tap('Ajouter/Modifier une observation');
  for (const name of names) await tap(name);
  await expect.element(text).toBeVisible();
}

async function takePicture(): Promise<void> {
  await tap('Changer la photo');
  // Waits for the preview, so that an "Ok" that follows finds the picture already taken in.
  await expect
    .poll(() => document.querySelector('.new-photo img')?.getAttribute('src'))
    .toContain(btoa('new picture'));
}

test('the tree shows what has a text, counts the new ones, and follows a text that is emptied and written again', async () => {
  const screen = await openObservations();
  const kitchen = ['Blanche', 'Repeinte', 'Menuiserie (1 COMPOSANT)', 'Vernie', 'Plomberie (3 COMPOSANTS)'];
  // Four texts stand under a title that counts three: "Blanche" is an old observation and is shown
  // without being counted.
  expect(listed()).toEqual(['Cuisine - 3 OBSERVATIONS', ...kitchen, 'Robinet (TAP)', 'Fuit*']);

  await tap(/Vernie/);
  await text.fill('');
  await tap('Ok');
  // "Vernie" was the one text of its trade, so the heading of the trade goes with it.
  await expect.poll(listed).not.toContain('Menuiserie (1 COMPOSANT)');
  expect(listed()[0]).toBe('Cuisine - 2 OBSERVATIONS');

  await choose('Cuisine', 'Menuiserie', 'Observation Menuiserie');
  await text.fill('Poncée');
  await tap('Ok');
  await expect.poll(listed).toContain('Poncée');
  // Two updates and no insert: the emptied observation keeps its row, and writing on the same
  // element again fills that row.
  await screen.wrote('UPDATE QN_VISIT_COMMENTS', 'UPDATE QN_VISIT_COMMENTS');
});

test('a photo needs a text; two taps on "Ok" make one observation, then its photo, and only its room is unfolded', async () => {
  const screen = await openObservations();
  await choose('Entrée', 'Plomberie', 'Robinet');
  await takePicture();
  await tap('Ok');
  await expect.element(popup).toHaveTextContent('vous devez fournir un commentaire pour prendre une photo !');
  // 1001 characters are refused, and the popup stays open with the picture, which is saved further
  // down.
  await text.fill('x'.repeat(1001));
  await tap('Ok');
  await expect.element(popup).toHaveTextContent('Attention, votre observation est trop longue.');
  await text.fill('<b>Goutte</b>');
  await tap('Ok', 2);
  // The tags are part of the visible text, which shows that what is typed is not read as markup.
  await expect.poll(listed).toContain('<b>Goutte</b>*');
  expect(listed()).toEqual(expect.arrayContaining(['Entrée - 1 OBSERVATION', 'Cuisine - 3 OBSERVATIONS']));
  // "Repeinte" belongs to the kitchen, which has folded up again; its title stays in sight with
  // its count.
  expect(listed()).not.toContain('Repeinte');
  // The observation comes first because the photo's row refers to it by number. The double tap
  // adds no third line.
  await screen.wrote('INSERT QN_VISIT_COMMENTS', 'INSERT QNR_FICHIERS');
  expect(await screen.stored(`ID_VISIT_ROOM_COMPONENT = ${HALL_TAP}`)).toEqual([
    ['<b>Goutte</b>', 'new picture'],
  ]);
});

test('an observation that is opened again while it is being saved is not made twice', async () => {
  const screen = await openObservations();
  await choose('Entrée', 'Observation Entrée');
  await text.fill('Sombre');
  const gate = new AbortController();
  const writes = await screen.services.get('visit/write-queue');
  // This job ends when the gate is opened, and holds up the save that "Ok" puts in the queue after
  // it. `abort` serves as the signal to go on and cancels nothing.
  void writes.run(() => new Promise((open) => gate.signal.addEventListener('abort', open)));
  await tap('Ok');
  for (const name of ['Ajouter/Modifier une observation', 'Entrée', 'Observation Entrée']) await tap(name);
  // Leaves the screen time to react to the reopening while the save is still held up.
  await new Promise((resolve) => setTimeout(resolve, 50));
  gate.abort();
  // The popup shows the text of the pending save, not an empty box from which a second observation
  // could be made.
  await expect.element(text).toHaveValue('Sombre');
});

test('models are appended, searched whatever the case, and the old text can be taken over', async () => {
  const models = ['Fuite (lente)', 'Tartre'].map((COMMENT, rank) => ({
    ID: rank + 1,
    COMMENT,
    ID_COMPONENT: COMPONENT.tap,
  }));
  await openObservations({
    QN_COMMENT_MODELS: models,
    QN_VISIT_COMMENTS: [old(290, { ID_VISIT_ROOM_COMPONENT: TAP }, 'Neuf')],
  });
  await tap(/Fuit$/);
  await expect.element(text).toHaveValue('Fuit');
  // The separator depends on how the text ends: none after an empty text, a space after a comma,
  // nothing after a space, and a comma with a space otherwise.
  for (const [typed, result] of [
    ['', 'Tartre'],
    ['a,', 'a, Tartre'],
    ['a ', 'a Tartre'],
    ['a', 'a, Tartre'],
  ] as const) {
    await text.fill(typed);
    await tap('Tartre');
    await expect.element(text).toHaveValue(result);
  }
  // Fits "Fuite (lente)" in spite of its capitals. The open bracket has to be taken as a plain
  // character, since it would make an invalid pattern.
  await page.getByRole('searchbox').fill('E (L');
  await expect.element(button('Tartre')).not.toBeInTheDocument();
  await tap('Reprendre l’ancien commentaire');
  await expect.element(text).toHaveValue('Neuf');
  await tap('Rétablir le texte remplacé');
  // The text that was replaced is the last one left by the loop above, and it comes back whole.
  await expect.element(text).toHaveValue('a, Tartre');
  await tap('Reprendre l’ancien commentaire');
  await tap('Fuite (lente)');
  await expect.element(text).toHaveValue('Neuf, Fuite (lente)');
});

test('a picture replaces the photo in its row when it is validated, and only then', async () => {
  const screen = await openObservations();
  await tap(/Fuit$/);
  await takePicture();
  // Closing with the cross drops the picture, so the next "Ok" writes the text alone and the
  // stored photo is still 'photo 202'.
  await tap('Fermer');
  await tap(/Fuit$/);
  await text.fill('Fuit fort');
  await tap('Ok');
  await screen.wrote('UPDATE QN_VISIT_COMMENTS');
  expect(await screen.stored(`C.ID = ${ON_TAP}`)).toEqual([['Fuit fort', 'photo 202']]);

  await tap(/Fuit fort/);
  await takePicture();
  await tap('Ok');
  // The first line is the one already seen above; this save adds the other two. The photo is
  // updated, not inserted, so it keeps its row.
  await screen.wrote('UPDATE QN_VISIT_COMMENTS', 'UPDATE QN_VISIT_COMMENTS', 'UPDATE QNR_FICHIERS');
  expect(await screen.stored(`C.ID = ${ON_TAP}`)).toEqual([['Fuit fort', 'new picture']]);
});

test.each([false, true])(
  'a deleted photo does not come back with "Ok", and what was typed stays (retaken: %s)',
  async (retaken) => {
    const screen = await openObservations();
    await tap(/Fuit$/);
    await text.fill('Réparé');
    if (retaken) await takePicture();
    await tap('Agrandir la photo');
    // Two taps lead to one question and, as the journal shows below, to one deletion.
    await tap('Supprimer', 2);
    await answer("Suppression d'une photo");
    await expect.element(page.getByRole('dialog', { name: 'Zoom photo' })).not.toBeInTheDocument();
    await expect.element(button('Agrandir la photo')).not.toBeInTheDocument();
    // The photo is gone at once, so the star has disappeared, while the list still has the stored
    // text: "Réparé" waits for "Ok".
    expect(listed()).toContain('Fuit');
    await tap('Ok');
    await expect.poll(listed).toContain('Réparé');
    // The same two lines are expected in both cases: a picture that was retaken goes with the
    // deleted photo, and "Ok" does not bring it back.
    await screen.wrote('DELETE QNR_FICHIERS', 'UPDATE QN_VISIT_COMMENTS');
  },
);

// The last column is the text that stays in place after the refusal. Text and photo are saved one
// after the other: if the text is refused, "Fuit" remains; if the photo is, "Cassé" is already
// stored beside the old photo.
test.each([
  ['QN_VISIT_COMMENTS', 'L’observation n’a pas pu être enregistrée.', 'Fuit'],
  ['QNR_FICHIERS', 'La photo n’a pas pu être enregistrée.', 'Cassé'],
])('what %s refuses is told, and comes back in the popup', async (table, message, shown) => {
  const screen = await openObservations();
  // `refuse` makes the database reject such writes until the function that it returns is called.
  const mend = await screen.refuse('UPDATE', table);
  await tap(/Fuit$/);
  await text.fill('Cassé');
  await takePicture();
  await tap('Ok');
  await expect.element(page.getByText(message)).toBeVisible();
  await expect.element(text).toHaveValue('Cassé');
  expect(listed()).toContain(`${shown}*`);
  expect(await screen.stored(`C.ID = ${ON_TAP}`)).toEqual([[shown, 'photo 202']]);
  await mend();
  await tap('Ok');
  // The popup has kept both the text and the picture, so "Ok" is enough to save them once the
  // refusal is lifted.
  await expect.poll(() => screen.stored(`C.ID = ${ON_TAP}`)).toEqual([['Cassé', 'new picture']]);
});

test('what is written on an element that has been deleted meanwhile is told, comes back, and is stored nowhere', async () => {
  const { services, wrote } = await openObservations();
  await choose('Entrée', 'Plomberie', 'Robinet');
  await text.fill('Goutte');
  const [graph, deletion] = await services.get(['visit/visit-info-service', 'visit/visit-delete-service']);
  const tapOfHall = required(await graph.retrieveVisitRoomComponent(HALL_TAP), 'Composant');
  // The element is deleted while the popup for it is open, without the screen having a part in it.
  await deletion.deleteVisitRoomComponent(tapOfHall);
  await tap('Ok');
  await expect.element(page.getByText('cet élément n’existe plus sur l’appareil')).toBeVisible();
  await expect.element(text).toHaveValue('Goutte');
  // The deletion is the whole journal, so no observation was inserted for an element that is gone.
  await wrote('DELETE QN_VISIT_ROOM_COMPONENTS');
});

test('coming back from the camera without a picture says nothing; a picture that comes too late is not lost silently', async () => {
  const screen = await openObservations();
  await tap(/Repeinte/);
  // This error is how the camera reports a return without a picture.
  screen.camera.mockRejectedValueOnce(new OvertakenError('No picture was taken'));
  await tap('Changer la photo');
  let develop = (_picture: string) => {};
  // The promise stays open until `develop` is called. Its executor runs at once, so `develop` is
  // already the real resolver when the button is tapped.
  screen.camera.mockReturnValueOnce(new Promise((resolve) => (develop = resolve)));
  await tap('Changer la photo');
  await tap('Ok');
  // The picture arrives after "Ok" has closed the popup, and there is no observation left to take
  // it.
  develop(btoa('late'));
  await expect
    .element(page.getByText(/^La photo n’a pas/))
    .toHaveTextContent('l’observation était déjà fermée');
  // "Ok" writes the text even though it has not changed; the late picture adds nothing.
  await screen.wrote('UPDATE QN_VISIT_COMMENTS');
});

test('a deletion takes the photo and the emptied blocks along; a refused one is told', async () => {
  const screen = await openObservations();
  const mend = await screen.refuse('DELETE', 'QNR_FICHIERS');
  await tap(/Fuit$/);
  await tap('Supprimer l’observation');
  // Looks inside the confirmation, as the popup beneath has a "Fermer" of its own. Declining
  // leaves the observation open as it was.
  await tap('Fermer', 1, page.getByRole('dialog', { name: DELETION }));
  await expect.element(text).toHaveValue('Fuit');
  await tap('Supprimer l’observation');
  await answer(DELETION);
  await expect.element(page.getByText('La suppression n’a pas abouti.')).toBeVisible();
  // The refusal of the photo stops the whole deletion: the text and its star are both still there.
  expect(listed()).toContain('Fuit*');
  await mend();
  await tap(/Fuit$/);
  await tap('Supprimer l’observation', 2);
  await answer(DELETION);
  await expect.poll(listed).not.toContain('Robinet (TAP)');
  expect(listed()[0]).toBe('Cuisine - 2 OBSERVATIONS');
  // The photo goes before the observation that it refers to, and two taps delete once.
  await screen.wrote('DELETE QNR_FICHIERS', 'DELETE QN_VISIT_COMMENTS');
});

test('what is written on a sub-trade shows under the main trade that it brings into the room', async () => {
  const screen = await openObservations();
  await choose('Entrée', 'Plomberie', 'Observation Plomberie');
  // Nothing has been written on this element yet, so there is nothing to delete.
  await expect.element(button('Supprimer l’observation')).toBeDisabled();
  await text.fill('À revoir');
  await tap('Ok');
  await expect.poll(listed).toEqual(expect.arrayContaining(['Plomberie (3 COMPOSANTS)', 'À revoir']));
  expect(await screen.stored("COMMENT = 'À revoir'")).toHaveLength(1);
});

/**
 * Three of the six can be copied: 291, 292 and 294. The text of 293 is empty, and 295 and 296
 * share component 201, so neither stands alone. The one photo belongs to 291.
 */
const TO_COPY: Tables = {
  QN_VISIT_COMMENTS: [
    old(291, { ID_VISIT_ROOM: HALL }, 'Sol rayé'),
    old(292, { ID_VISIT_ROOM_BUILDING_TRADE: PLUMBING }, 'Jaunis'),
    old(293, { ID_VISIT_ROOM_COMPONENT: HALL_TAP }, ''),
    old(294, { ID_VISIT_ROOM_COMPONENT: DOOR }, 'Grince'),
    old(295, { ID_VISIT_ROOM_COMPONENT: 201 }, 'Une'),
    old(296, { ID_VISIT_ROOM_COMPONENT: 201 }, 'Deux'),
  ],
  QNR_FICHIERS: [photoOf(291)],
};
const COPY = 'Reprendre les anciens commentaires';
const TAKE_BACK = 'Annuler la reprise';

test('the old observations that stand alone are copied with their photos, once however often it is asked', async () => {
  const screen = await openObservations(TO_COPY);
  const copies = [
    ['Sol rayé', 'photo 291'],
    ['Grince', null],
    ['Jaunis', null],
  ];
  await tap(COPY, 2);
  // The highest old number is 296, so anything above it was made by the copy.
  await expect.poll(() => screen.stored('C.ID > 296')).toEqual(copies);
  await screen.arriveAt('CommentDetail');
  // The old text and its copy are both listed, each with a photo, while the title counts the copy
  // alone.
  expect(listed().filter((line) => /^(Entrée|Sol)/.test(line))).toEqual([
    'Entrée - 1 OBSERVATION',
    'Sol rayé*',
    'Sol rayé*',
  ]);
  // The kitchen already had a new observation, so its old one, "Blanche", was not copied.
  expect(await screen.stored(`ID_VISIT_ROOM = ${KITCHEN}`)).toEqual([['Repeinte', null]]);

  await screen.open('CommentDetail', { idVisit: MOVE_OUT });
  await tap(COPY);
  await screen.arriveAt('CommentDetail');
  // After the first copy these elements have a new observation of their own, which keeps a second
  // copy from adding any.
  expect(await screen.stored('C.ID > 296')).toEqual(copies);
});

test('a copy is taken back with its photos, but for what the inspector has written since', async () => {
  const screen = await openObservations(TO_COPY);
  const write = async (before: string, after: string, end: () => Promise<void>) => {
    // The old observation has the same text as its copy; NOUVEAU in the button's name picks the
    // copy.
    await tap(new RegExp(`NOUVEAU.*${before}`));
    await text.fill(after);
    await end();
    await expect.element(popup).not.toBeInTheDocument();
  };
  await tap(COPY);
  await expect.element(button(TAKE_BACK)).toBeVisible();
  // Escape closes the popup without saving, so this change is a draft; the next one is saved by
  // "Ok".
  await write('Sol rayé', 'Sol rayé partout', () => userEvent.keyboard('{Escape}'));
  await write('Grince', 'Grince encore', () => tap('Ok'));
  await expect.poll(listed).toContain('Grince encore');
  await tap(TAKE_BACK, 2);
  await expect.element(button(COPY)).toBeVisible();
  // The saved change protects its row. "Sol rayé" was changed in a draft only, so its row and
  // photo are taken back, and "Jaunis" was not touched.
  expect(await screen.stored('C.ID > 296')).toEqual([['Grince encore', null]]);
  expect(await screen.rows('SELECT ID FROM QNR_FICHIERS WHERE REFID > 296')).toEqual([]);
  await tap('Ajouter/Modifier une observation');
  await tap('Entrée', 1, popup);
  await tap('Observation Entrée');
  // The draft outlives the row that it was written on and is found again through the element.
  await expect.element(text).toHaveValue('Sol rayé partout');
});

test('what is still being saved when the copy is taken back stays as well', async () => {
  const screen = await openObservations(TO_COPY);
  await tap(COPY);
  await expect.element(button(TAKE_BACK)).toBeVisible();
  const writes = await screen.services.get('visit/write-queue');
  let release = () => {};
  // Holds up the queue, so that the "Ok" below closes the popup while its save is still waiting.
  void writes.run(() => new Promise<void>((resolve) => (release = resolve)));
  // Frees the queue even if an expectation fails before `release` is reached.
  onTestFinished(() => release());
  await tap(/NOUVEAU.*Sol rayé/);
  await text.fill('Sol rayé partout');
  await tap('Ok');
  await expect.element(popup).not.toBeInTheDocument();
  // The spy lets calls through and only counts them. It comes after "Ok", so the first call that
  // it sees is from the taking back, and the queue is released with both jobs in it.
  const queued = vi.spyOn(writes, 'run');
  onTestFinished(() => queued.mockRestore());
  await tap(TAKE_BACK);
  await expect.poll(() => queued.mock.calls.length).toBeGreaterThan(0);
  release();
  await expect.element(button(COPY)).toBeVisible();
  // The save came first in the queue, so the row counts as written by the inspector and stays,
  // along with its copied photo.
  expect(await screen.stored('C.ID > 296')).toEqual([['Sol rayé partout', 'photo 291']]);
});

test('a copy tells what has failed, and the next one doubles nothing', async () => {
  const screen = await openObservations(TO_COPY);
  // Photos are refused for the whole test, whereas the refusal below concerns a single text and is
  // lifted before the second copy.
  await screen.refuse('INSERT', 'QNR_FICHIERS');
  const mend = await screen.refuse('INSERT', 'QN_VISIT_COMMENTS', "NEW.COMMENT = 'Jaunis'");
  await tap(COPY);
  await expect.element(page.getByText('La copie des observations n’a pas abouti.')).toBeVisible();
  await expect.element(page.getByText('Des observations ont été copiées sans leur photo.')).toBeVisible();
  await mend();
  await tap(COPY);
  // The second copy adds "Jaunis" alone. "Sol rayé" already has its copy, which is neither doubled
  // nor given the photo that failed.
  await expect
    .poll(() => screen.stored('C.ID > 296'))
    .toEqual([
      ['Sol rayé', null],
      ['Grince', null],
      ['Jaunis', null],
    ]);
});

test('an old observation is only shown, and the next new one can be written', async () => {
  await openObservations(TO_COPY);
  await tap(/Jaunis/);
  await expect.element(page.getByRole('dialog', { name: 'Plomberie' })).toHaveTextContent('Jaunis');
  await expect.element(text).not.toBeInTheDocument();
  await tap('Fermer');
  await tap(/Fuit$/);
  // The editor works again after the read-only popup: its state does not carry over.
  await expect.element(button('Changer la photo')).toBeEnabled();
});

test('the old observation of a trade that stands in for its main trade goes by its own name', async () => {
  const basins = { ID_VISIT_ROOM_BUILDING_TRADE: 204 };
  await openObservations({ QN_VISIT_COMMENTS: [old(297, basins, 'Ébréchés')] });
  // In the list the observation is grouped under the main trade; the popup is where its own name,
  // "Sanitaires", appears.
  expect(listed()).toContain('Plomberie (3 COMPOSANTS)');
  await tap(/Ébréchés/);
  await expect.element(page.getByRole('dialog', { name: 'Sanitaires' })).toBeVisible();
});

test('what was being written when the screen was left is there when it is opened again, once', async () => {
  const screen = await openObservations();
  // `dispatchEvent` returns false when a listener prevents the event, so waiting for true means
  // waiting until leaving needs no warning.
  const leave = async () => {
    // A reload loses nothing, and asks nothing.
    await expect.poll(() => dispatchEvent(new Event('beforeunload', { cancelable: true }))).toBe(true);
    await screen.open('HistorizedWorks', { idVisit: MOVE_OUT });
    await screen.open('CommentDetail', { idVisit: MOVE_OUT });
    await tap('Tout déplier');
    await tap(/Fuit$/);
  };
  await tap(/Fuit$/);
  // The text is changed and then set back to what is stored, so reopening shows "Fuit" either way.
  for (const typed of ['Fuite', 'Fuit']) await text.fill(typed);
  await leave();
  await expect.element(text).toHaveValue('Fuit');

  await text.fill('Fuit goutte à goutte');
  await takePicture();
  await leave();
  await expect.element(page.getByText('L’observation en cours n’a pas été enregistrée.')).toBeVisible();
  await expect.element(text).toHaveValue('Fuit goutte à goutte');
  // The draft holds the picture as well as the text.
  await expect
    .poll(() => document.querySelector('.new-photo img')?.getAttribute('src'))
    .toContain(btoa('new picture'));

  await tap('Fermer');
  await tap(/Fuit$/);
  await expect.element(text).toHaveValue('Fuit');
  // After two departures and a draft that was given up, the journal is still empty: keeping a
  // draft is not a write to the visit.
  await screen.wrote();
});

test('Escape and the back gesture close the popup, and what was written waits in it; the cross gives it up', async () => {
  const screen = await openObservations();
  // The way back has somewhere to lead to.
  await screen.open('HistorizedWorks', { idVisit: MOVE_OUT });
  await screen.open('CommentDetail', { idVisit: MOVE_OUT }, false);
  await tap('Tout déplier');
  const closed = () => expect.element(page.getByRole('dialog')).not.toBeInTheDocument();
  // Each way of closing has its own text: `written[0]` is typed, then `shift` takes it off for the
  // comparison. The second round could not pass on a draft left by the first.
  const written = ['Fuit goutte à goutte', 'Fuit encore'];
  for (const close of [() => userEvent.keyboard('{Escape}'), async () => history.back()]) {
    await tap(/Fuit$/);
    await text.fill(written[0] ?? '');
    await close();
    await closed();
    await tap(/Fuit$/);
    await expect.element(text).toHaveValue(written.shift() ?? '');
    // The cross drops the draft, so the next round starts from the stored text.
    await tap('Fermer', 1, popup);
    await closed();
  }
  await tap(/Fuit$/);
  await text.fill('Fuit');
  await tap('Fermer');
  await closed();
  await tap(/Fuit$/);
  await expect.element(text).toHaveValue('Fuit');
  await screen.wrote();
});

test('what is half-written is named before it is too late, outlasts a look at the closed visit, and can be gone back to', async () => {
  const screen = await openObservations();
  const visit = { idVisit: MOVE_OUT };
  const HALF_WRITTEN = 'Observation non enregistrée : Cuisine, Robinet';
  const resume = () => tap('Ouvrir l’observation');
  // The status is changed by SQL, past the application, so the caches have to be emptied for the
  // screens to notice.
  const close = async (status: string) => {
    await screen.rows(`UPDATE QN_VISITS SET STATUS = '${status}'`);
    clearCaches();
  };
  await tap(/Fuit$/);
  await text.fill('Fuit goutte');
  await screen.open('MeetingDetail', visit);
  await tap('Terminer');
  // Finishing the visit is held up by naming the room and the element of the draft.
  await expect.element(popup).toHaveTextContent(`${HALF_WRITTEN}.`);
  await resume();
  await screen.arriveAt('RoomDetail');
  await expect.element(text).toHaveValue('Fuit goutte');

  await close('V');
  await screen.open('CommentDetail', visit);
  await tap('Tout déplier');
  await tap(/Fuit$/);
  // In the closed visit this popup is for reading, and closing it leaves the draft alone: it is
  // named again below, once the status is back to 'E'.
  await tap('Fermer', 1, popup);
  await close('E');

  await screen.open('print-selection', visit);
  await expect.element(page.getByText(`${HALF_WRITTEN}.`)).toBeVisible();
  await resume();
  await screen.arriveAt('RoomDetail');
  await expect.element(text).toHaveValue('Fuit goutte');

  await screen.open('Home');
  await tap(/^Connecté/);
  // Outside the visit the message adds its number, since the room and the element do not tell
  // which visit is meant.
  await expect.element(popup).toHaveTextContent(`${HALF_WRITTEN} (EDL n°`);
  await resume();
  await screen.arriveAt('RoomDetail');
  // Here the popup can be edited, so the cross gives the draft up and the last look finds no
  // mention of it.
  await tap('Fermer', 1, popup);
  await screen.open('Home');
  await tap(/^Connecté/);
  await expect.element(popup).not.toHaveTextContent('Observation');
});

test('« Reprendre » brings back what waits in a closed visit, one after another', async () => {
  const screen = await openObservations();
  const visit = { idVisit: MOVE_OUT };
  for (const [name, written] of [
    [/Repeinte/, 'Repeinte hier'],
    [/Vernie/, 'Vernie hier'],
  ] as const) {
    await tap(name);
    await text.fill(written);
    // Escape leaves the text waiting, so two drafts exist before the visit is closed.
    await userEvent.keyboard('{Escape}');
    await expect.element(popup).not.toBeInTheDocument();
  }
  await screen.rows("UPDATE QN_VISITS SET STATUS = 'V'");
  clearCaches();
  const messages = recordMessages();
  await screen.open('Home');
  await tap(/^Connecté/);
  await tap('Ouvrir l’observation');
  // The visit is closed and cannot be written in, so the way leads to its own page with a message,
  // not to the observation.
  await screen.arriveAt('MeetingDetail');
  // The space before the colon is a non-breaking one; an ordinary space would not be equal.
  expect(messages()).toEqual(['Touchez « Reprendre » pour retrouver votre saisie\u00a0: Cuisine.']);
  await tap('Reprendre');
  await screen.arriveAt('RoomDetail');
  await expect.element(text).toHaveValue('Repeinte hier');
  await tap('Ok', 1, popup);
  // Validating the first draft opens the second without another tap.
  await expect.element(text).toHaveValue('Vernie hier');
  await tap('Fermer', 1, popup);
  await screen.open('MeetingDetail', visit);
  // One draft was saved and the other given up, and neither leaves a trace.
  await expect.poll(readDrafts).toEqual(new Map());
});

test('whoever leaves what is half-written is not led on, and a visit that the office has withdrawn hides no other', async () => {
  // A third visit, with one room and one observation, so that a draft can wait outside the
  // move-out.
  const later = 3;
  const room = { ID: 301, ID_VISIT_ESTATE: later, ID_ROOM: ROOM.cellar };
  const screen = await openObservations({
    QN_VISITS: [{ ID: later, TYPE: 'IF', ID_COWORKER: CLAIRE, VISIT_DATE: '2026-07-15', STATUS: 'E' }],
    QN_VISITS_IF: [{ ID: later, TYPE: 'I' }],
    QN_VISIT_ESTATES: [{ ID: later, ID_VISIT: later, ID_PATRIMOINE: HOME }],
    QN_VISIT_ROOMS: [room],
    QN_VISIT_COMMENTS: [{ ID: 301, ID_VISIT_ROOM: room.ID, TYPE: 'N', COMMENT: 'Humide' }],
  });
  // The drafts are planted directly: one for visit 99, which has no row, one for the kitchen, one
  // for the later visit, and one of meter readings, recognised by its `indexes`.
  for (const [row, idVisit, more] of [
    ['visitRoom 100', 99, { text: 'Retirée' }],
    [`visitRoom ${KITCHEN}`, MOVE_OUT, { text: 'Repeinte hier' }],
    [`visitRoom ${room.ID}`, later, { text: 'Humide hier' }],
    [`visitMeters ${MOVE_OUT}`, MOVE_OUT, { indexes: [] }],
  ] as const) {
    const place = { idVisit, label: '', element: row, isHome: false, isMeters: 'indexes' in more };
    keepDraft(`${CLAIRE} ${row}`, { ...more, place, isOpen: false });
  }
  clearCaches();
  await screen.open('Home');
  await tap(/^Connecté/);
  await tap('Ouvrir l’observation');
  await expect.element(page.getByText('Cette visite n’est pas sur le périphérique.')).toBeVisible();
  // The withdrawn visit is reported and passed over, and the draft of the kitchen opens next.
  await screen.arriveAt('RoomDetail');
  await expect.element(text).toHaveValue('Repeinte hier');
  await userEvent.keyboard('{Escape}');

  await screen.open('CommentDetail', { idVisit: later });
  await tap('Tout déplier');
  await tap(/Humide/);
  await expect.element(text).toHaveValue('Humide hier');
  await tap('Ok', 1, popup);
  // The key of a draft contains the number of its row, so 301 must no longer occur in the keys
  // once "Ok" has saved it.
  await expect.poll(async () => [...(await readDrafts()).keys()].join()).not.toContain(room.ID);
  await tap('Retour');
  // Other drafts are still waiting, yet the way back leads to the visit's page and not to one of
  // them.
  await screen.arriveAt('MeetingDetail');
});

describe('when the page has died, or been reloaded', () => {
  test('what was being written is offered again to its inspector, on its element, whatever its number is now', async () => {
    const screen = await openObservations();
    const session = screen.db.getAuthSession();
    const number = (id: number, other: number) =>
      screen.rows(`UPDATE QN_VISIT_ROOM_COMPONENTS SET ID = ${other} WHERE ID = ${id}`);
    // The visit is handed to the inspector who signs in, so the screen opens for either of them
    // and only the owner of the draft makes the difference.
    const openAs = async (inspector: number) => {
      await screen.rows(`UPDATE QN_VISITS SET ID_COWORKER = ${inspector}`);
      session.setUserInfo({ items: [{ ID: inspector }] });
      session.load();
      clearCaches();
      await screen.open('CommentDetail', { idVisit: MOVE_OUT });
    };
    // This reference stays with the component when its number changes, and so gives the draft
    // something lasting to be found by.
    const reference = 'EDL|M|visitRoomComponents|1|1';
    await screen.rows(
      `UPDATE QN_VISIT_ROOM_COMPONENTS SET REFERENCE = '${reference}' WHERE ID = ${HALL_TAP}`,
    );
    await openAs(CLAIRE);
    await choose('Entrée', 'Plomberie', 'Robinet');
    await takePicture();
    await text.fill('Goutte');
    await die(screen);
    // The order matters: 205 has to be free before the door can take it. Number 205 then means the
    // door, so a draft found by number would land on the wrong element.
    await number(HALL_TAP, 900);
    await number(DOOR, HALL_TAP);

    await openAs(CLAIRE + 1);
    await tap('Tout déplier');
    // The other inspector gets no popup, although the draft is still kept.
    expect(text.query()).toBeNull();
    await openAs(CLAIRE);
    await expect.element(page.getByText('(Entrée, Plomberie, Robinet)')).toBeVisible();
    await expect.element(text).toHaveValue('Goutte');
    await tap('Ok');
    // The text and picture are saved under 900, the new number of the tap.
    await expect
      .poll(() => screen.stored('ID_VISIT_ROOM_COMPONENT = 900'))
      .toEqual([['Goutte', 'new picture']]);
    await die(screen);
    expect(await readDrafts()).toEqual(new Map());
  });

  test('nothing comes back of what the cross has given up, or "Supprimer" has deleted', async () => {
    const screen = await openObservations();
    await tap(/Repeinte/);
    await text.fill('Deux fois');
    await tap('Fermer');
    await tap(/Fuit$/);
    await text.fill('Réparé');
    await tap('Supprimer l’observation');
    await answer(DELETION);
    await expect.poll(listed).not.toContain('Robinet (TAP)');
    // The page dies after both texts were abandoned, one by the cross and one by deleting its
    // observation; a draft that had survived either would be read back below.
    await die(screen);
    expect(await readDrafts()).toEqual(new Map());
  });
});

test('the screen lets go of the observations and photos, which outlive it', async () => {
  const screen = await openObservations();
  const listeners = new Set<unknown>();
  // Replaces the subscription by a count: `on` adds a connection, and its `remove` takes that same
  // one away. The real `on` is not called, so no change reaches a listener during this test.
  const spy = vi.spyOn(ObservableEntity.prototype, 'on').mockImplementation(() => {
    const connection = { remove: () => void listeners.delete(connection) };
    listeners.add(connection);
    return connection;
  });
  onTestFinished(() => spy.mockRestore());
  // The screen opened before the spy was in place, so it is left and opened again to have its
  // subscriptions counted.
  await screen.open('HistorizedWorks', { idVisit: MOVE_OUT });
  await screen.open('CommentDetail', { idVisit: MOVE_OUT });
  for (const name of ['Tout déplier', /Fuit$/, 'Agrandir la photo']) await tap(name);
  // Without this the zero below would also hold if nothing had ever subscribed.
  expect(listeners.size).toBeGreaterThan(0);
  await screen.open('HistorizedWorks', { idVisit: MOVE_OUT });
  expect(listeners.size).toBe(0);
});

test('a validated visit is only read', async () => {
  const screen = await openObservations({}, MOVE_IN);
  await tap(/Fuit$/);
  await tap('Agrandir la photo');
  await expect.element(page.getByRole('dialog', { name: 'Zoom photo' })).toBeVisible();
  // One pattern covers the buttons that change something, and it is tried with the photo open, so
  // its "Supprimer" is looked for as well.
  expect(button(/Supprimer|Ajouter|Reprendre|Changer/).elements()).toEqual([]);
  await tap('Ok');
  // The redirect is held back, so the way out can be read from the call without leaving the
  // screen.
  const redirect = vi.spyOn(getRuntime().routeManager, 'redirect').mockImplementation(() => {});
  onTestFinished(() => redirect.mockRestore());
  await tap('Retour');
  await expect
    .poll(() => redirect.mock.lastCall?.[0])
    .toMatchObject({ route: 'MeetingDetail', params: { idVisit: MOVE_IN } });
  // `openObservations` has already emptied the journal, so this covers all that was done since the
  // screen opened.
  expect(await screen.writes()).toEqual([]);
});

/*
 * Drives two popups in a real browser: `SequencePopup`, which gets its steps when it is shown, and
 * `PopupSequence`, which collects them through `addStep` beforehand. A test puts the popup in the
 * page, opens it and touches buttons by their caption: `control` waits for such a button, and
 * `touch` goes through several in turn. What is checked is the outcome: the promise or callback,
 * how often candidates were listed, and whether the popup is still open.
 */
import { userEvent } from 'vitest/browser';
import { expect, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import ControlDefinition from './ControlDefinition';
import PictogramDefinition from './PictogramDefinition';
import PopupSequence from './PopupSequence';
import SequencePopup from './SequencePopup';
import Step from './Step';

/** Waits for the control of an open popup that says this. */
function control(popup: { domNode: HTMLElement }, name: string): Promise<HTMLElement> {
  return eventually(() => {
    const buttons = [...popup.domNode.querySelectorAll('button')];
    // The whole caption must match, so "Sol" does not find "Sol 2".
    const button = buttons.find((each) => each.checkVisibility() && each.textContent.trim() === name);
    // A button in an inert part can be visible and still take no touch, so it counts as not there
    // yet.
    if (!button || button.closest('[inert]')) throw new Error(`There is no "${name}"`);
    return button;
  });
}

async function touch(popup: { domNode: HTMLElement }, ...names: string[]): Promise<void> {
  // Each button is looked up only after the touch before it, since that touch may be what brings
  // it up.
  for (const name of names) await userEvent.click(await control(popup, name));
}

test('a choice in one step closes the popup and answers', async () => {
  const popup = SequencePopup.create() as SequencePopup<string>;
  document.body.append(popup.domNode);
  const step = new Step<string>(
    () => ['Eau froide', 'Gaz'],
    (label) => new PictogramDefinition(label),
  );
  // Not awaited here: the promise settles only with the touch that follows.
  const meter = popup.show('Ajouter un compteur', [step]);
  await touch(popup, 'Gaz');
  await expect(meter).resolves.toBe('Gaz');
  expect([popup.m_popup.shown, popup.m_sequenceSelection.m_breadcrumb.visible]).toEqual([false, false]);
  popup.destroy();
});

test('a step offers its own button, which acts on the owner of the steps', async () => {
  const popup = SequencePopup.create();
  document.body.append(popup.domNode);
  const owner = { observed: '' };
  const rooms = new Step<string>(
    () => ['Cuisine'],
    (label) => new PictogramDefinition(label),
  );
  const trades = new Step<string>(
    () => ['Sol'],
    null,
    (_filters, room: string) =>
      new ControlDefinition(`Observation ${room}`, function (this: typeof owner, opened) {
        // `this` is the owner given to `show`, which an arrow function would not receive; `room`
        // is the result of the first step.
        this.observed = room;
        opened.hide();
      }),
  );
  void popup.show('Observation', [rooms, trades], owner);
  // The second caption contains "Cuisine", so it can appear only once the first choice has reached
  // the control function.
  await touch(popup, 'Cuisine', 'Observation Cuisine');
  expect([owner.observed, popup.m_popup.shown]).toEqual(['Cuisine', false]);
  popup.destroy();
});

interface Named {
  readonly id: number;
  readonly label: string;
}

/**
 * Ids are positions: `named('Sol', 'Mur')` gives Sol 0 and Mur 1, and the next list starts at 0
 * again.
 */
const named = (...labels: string[]): Named[] => labels.map((label, id) => ({ id, label }));
const display = (each: Named) => Promise.resolve({ label: each.label, structData: each });

test('the last step calls its function once, whatever was typed just before', async () => {
  const popup = PopupSequence.create({ title: 'Ajouter un composant' });
  document.body.append(popup.domNode);
  popup.addSearchBoxFilter('keywords');
  popup.addStandardFilter('dry', 'Pièces sèches', null, [], [1]);
  const components = vi.fn((_filters: unknown, trade: Named) =>
    named(`${trade.label} 1`, `${trade.label} 2`),
  );
  const chosen = vi.fn();
  popup.addStep<Named>(() => named('Sol', 'Mur'), display);
  popup.addStep<Named>(components, display, chosen);
  await popup.show('Cuisine');
  // Mur has the id 1, given here as text and then as a number. The two calls together may list its
  // components only once, which the count at the end confirms.
  popup.selectPictogramByBuldingTradeId('1');
  popup.selectPictogramByBuldingTradeId(1);
  await eventually(() => expect(popup.domNode.textContent).toContain('Mur 2'));
  const filter = popup.domNode.querySelector<HTMLButtonElement>('.standard-filter-list-item');
  expect(filter?.disabled).toBe(true);
  await touch(popup, 'Accueil', 'Sol');
  const tile = await control(popup, 'Sol 2');
  // In one go, so that the choice comes before the search is due.
  const search = popup.domNode.querySelector('input') as HTMLInputElement;
  search.value = 'x';
  // A value set by the program fires no event of its own.
  search.dispatchEvent(new Event('input'));
  tile.click();
  // Gives a search that is still due the time to run; checked at once, a late one would go
  // unnoticed.
  await new Promise((resolve) => setTimeout(resolve, 900));
  expect(chosen).toHaveBeenCalledExactlyOnceWith({ id: 1, label: 'Sol 2' }, 'Cuisine');
  // Once for Mur and once for Sol: a search carried out after the choice would make it three.
  expect(components).toHaveBeenCalledTimes(2);
  expect(popup.m_popupSequence.shown).toBe(false);
  popup.destroy();
});

/** Touches the place of a tile again in the very moment in which something else has taken it. */
async function doubleTap(tile: HTMLElement): Promise<void> {
  // Measured before the touch, because a tile that is hidden or removed has no box left.
  const { x, y, width, height } = tile.getBoundingClientRect();
  const touchedAgain = new Promise<void>((resolve) => {
    // The observer is called right after the script that changed the page, before the next
    // drawing, so the second touch comes before anyone could see the change.
    const observer = new MutationObserver(() => {
      if (tile.checkVisibility()) return;
      observer.disconnect();
      // Whatever lies topmost at the old centre takes the click, be it a tile of the next step or
      // the screen behind.
      (document.elementFromPoint(x + width / 2, y + height / 2) as HTMLElement).click();
      resolve();
    });
    observer.observe(document.body, { subtree: true, childList: true, attributes: true });
  });
  // The observer is already in place, so the change cannot slip by between the touch and the
  // watch.
  await userEvent.click(tile);
  await touchedAgain;
}

const [floors, coverings] = [named('Sol'), named('Parquet')];

test.each([
  [
    'given at once',
    (chosen: () => void) => {
      const popup = SequencePopup.create();
      const steps = [floors, coverings].map(
        (list) =>
          new Step<Named>(
            () => list,
            ({ label }) => new PictogramDefinition(label),
          ),
      );
      void popup.show('Composant', steps).then(chosen);
      return popup;
    },
  ],
  [
    'added one by one',
    (chosen: () => void) => {
      const popup = PopupSequence.create();
      popup.addStep<Named>(() => floors, display);
      popup.addStep<Named>(() => coverings, display, chosen);
      void popup.show();
      return popup;
    },
  ],
])('with steps %s, a double tap chooses once and touches nothing that was unseen', async (_, show) => {
  const [chosen, touchedBehind] = [vi.fn(), vi.fn()];
  const screen = document.createElement('button');
  screen.style.cssText = 'position: fixed; inset: 0; width: 100%; height: 100%';
  screen.onclick = touchedBehind;
  const popup = show(chosen);
  document.body.append(screen, popup.domNode);
  const dialog = popup.domNode.querySelector('dialog') as HTMLDialogElement;
  // Both steps have their tile in the same place.
  dialog.style.cssText = 'width: 600px; height: 400px';
  // Looked up afresh at each call, since the second step shows another tile.
  const tile = () => dialog.querySelector('.Pictogram') as HTMLElement;
  await control(popup, 'Sol');

  await doubleTap(tile());
  // Had the second touch counted, Parquet would be chosen already and this would read false and 1.
  expect([dialog.open, chosen.mock.calls.length]).toEqual([true, 0]);
  await doubleTap(tile());
  expect([dialog.open, chosen.mock.calls.length]).toEqual([false, 1]);
  expect(touchedBehind).not.toHaveBeenCalled();
  // The screen does hear a later touch, so its silence until now was not for want of a listener.
  await userEvent.click(screen);
  expect(touchedBehind).toHaveBeenCalledOnce();
  screen.remove();
  popup.destroy();
});

test('a filter set by the program tells when the tiles follow it', async () => {
  const popup = PopupSequence.create();
  document.body.append(popup.domNode);
  popup.addStandardFilter('linked', 'Associés au composant');
  popup.addStep<Named>((filters) => (filters?.['linked'] ? named('Parquet') : null), display);
  await popup.show();
  expect(popup.m_breadcrumb.visible).toBe(false);
  const listed = await new Promise((resolve) => {
    // The length is read inside the callback: the tile must be there when it is called, not some
    // time later.
    popup.setFilterCheckboxChecked('linked', true, () => resolve(popup.m_strip.records.length));
  });
  expect(listed).toBe(1);
  popup.destroy();
});

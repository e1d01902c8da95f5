/*
 * Checks the popups that offer tiles and the one that zooms a photo, in a real browser page with
 * real keys and clicks. Most tests follow one path: fill the popup, show it, act as the inspector
 * would, then compare what the owner was told with what is still open. Popups appear with a delay,
 * hence the calls of `eventually` before anything is touched. Each test destroys the widgets it
 * creates.
 */
import { userEvent } from 'vitest/browser';
import { expect, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import Fichier from 'core/entity/Fichier';
import Button from '../Button';
import { ClosedError } from './closed';
import FullScreenPictogramPopup from './FullScreenPictogramPopup';
import PhotoZoomPopup from './PhotoZoomPopup';
import PictogramSelectionPopup from './PictogramSelectionPopup';
import PopupManager from './PopupManager';

/**
 * An `aria-label` wins over the text, so buttons with only an icon are found too. The cast hides
 * that no match gives undefined.
 */
const button = (node: Element, name: string) =>
  [...node.querySelectorAll('button')].find(
    (each) => (each.ariaLabel ?? each.textContent.trim()) === name,
  ) as HTMLElement;

// "Cave" brings its own colour and keeps it; "Badge" has none and takes the blue passed for the
// whole list.
test('a tile answers the choice; what is typed is told to the owner until then', async () => {
  const popup = PictogramSelectionPopup.create() as PictogramSelectionPopup<number>;
  document.body.append(popup.domNode);
  const filtered = vi.fn();
  popup.on('onFilter', ({ keywords }) => filtered(keywords));
  popup.setData(
    [
      { label: 'Cave', value: 1, color: 'red' },
      { label: 'Badge', value: 2 },
    ],
    'blue',
  );
  const colors = [...popup.domNode.querySelectorAll<HTMLElement>('.pictogramImage')].map(
    (node) => node.style.backgroundColor,
  );
  expect(colors).toEqual(['red', 'blue']);

  const chosen = popup.show('Ajouter une clé');
  const search = popup.domNode.querySelector('input') as HTMLInputElement;
  await eventually(() => expect(search.checkVisibility()).toBe(true));
  await userEvent.fill(search, 'ba');
  await eventually(() => expect(filtered).toHaveBeenCalledExactlyOnceWith('ba'));
  // In one go, so that the choice comes before the search is due.
  search.value = 'badge';
  // Filling the field, firing `input` and clicking the tile happen without an await between them,
  // so no timer can run before the choice is made.
  search.dispatchEvent(new Event('input'));
  button(popup.domNode, 'Badge').click();
  await expect(chosen).resolves.toBe(2);
  expect([popup.m_popup.shown, search.value]).toEqual([false, '']);
  // Leaves a delayed search the time to fire. The popup is hidden by then and must swallow it, so
  // the count stays at the one call for "ba".
  await new Promise((resolve) => setTimeout(resolve, 900));
  expect(filtered).toHaveBeenCalledOnce();
  popup.destroy();
});

// Factories are listed rather than widgets, so each popup is created inside its own test run.
test.each([() => PictogramSelectionPopup.create(), () => FullScreenPictogramPopup.create()])(
  'a search without result says so, until there is one',
  (create) => {
    const popup = create();
    const told = () => popup.domNode.querySelector('[role=status]')?.textContent;
    popup.setData([]);
    expect(told()).toBe('Aucun résultat');
    popup.setData([{ label: 'Cave', value: 1 }]);
    expect(told()).toBe('');
    popup.destroy();
  },
);

test('the tiles begin at the start whenever the popup appears', async () => {
  const popup = PictogramSelectionPopup.create();
  document.body.append(popup.domNode);
  popup.setData(Array.from({ length: 40 }, (_, value) => ({ label: `Clé ${value}`, value })));
  const { m_scrollableView: view } = popup.m_strip;
  // Forty tiles on one line in 200 px overflow, which gives the view something to scroll.
  // Otherwise `scrollTo` would stay at 0 and the check of 150 would fail.
  view.domNode.style.cssText = 'width: 200px; overflow: auto; white-space: nowrap';
  // The first round leaves the view at 150; the second proves that showing the popup again brings
  // it back to 0.
  for (const _ of [1, 2]) {
    void popup.show('Ajouter une clé');
    await eventually(() => expect(popup.m_popup.domNode.open).toBe(true));
    expect(view.getPos().x).toBe(0);
    view.scrollTo({ x: 150 });
    expect(view.getPos().x).toBe(150);
    popup.hide();
  }
  popup.destroy();
});

test('a manager learns that a choice was given up', async () => {
  const [manager, popup] = [PopupManager.create(), PictogramSelectionPopup.create()];
  document.body.append(manager.domNode, popup.domNode);
  const settled = vi.fn();
  // One spy takes both outcomes, so neither an answer nor a failure could pass unnoticed: a choice
  // given up has to leave the promise pending.
  manager.show(popup, 'Ajouter une pièce').then(settled, settled);
  await eventually(() => expect(popup.m_popup.domNode.open).toBe(true));
  expect(manager.visible).toBe(true);
  await userEvent.keyboard('{Escape}');
  expect([manager.visible, popup.m_popup.shown]).toEqual([false, false]);
  expect(settled).not.toHaveBeenCalled();
  popup.destroy();
  manager.destroy();
});

test('a full screen is submitted when it is valid, while its content still stands', async () => {
  const panel = FullScreenPictogramPopup.create() as FullScreenPictogramPopup<string>;
  document.body.append(panel.domNode);
  const searched = vi.fn();
  panel.on('onSearch', searched);
  let valid = false;
  panel.validationFunction = () => valid;
  panel.setData([{ label: 'Chambre T3', value: 'T3' }]);
  panel.addContent(Button.create({ label: 'Formulaire' }));
  const order: string[] = [];
  // The listener notes whether the dialog is still open at the very moment of `onSubmit`, since
  // owners read the form then.
  panel.on('onSubmit', () => order.push(panel.domNode.open ? 'read' : 'too late'));

  const created = panel.show('Chambre', 'Chercher un modèle :', 'Créer').then(() => order.push('created'));
  // Hides the tiles first, so that the search has the class `hide` to take away.
  panel.i_menu.click();
  panel.keywords = 'T3';
  await userEvent.type(panel.m_search.i_search, '{Enter}');
  expect(searched).toHaveBeenCalledExactlyOnceWith('T3');
  expect([panel.keywords, panel.domNode.classList.contains('hide')]).toEqual(['', false]);
  await userEvent.click(button(panel.domNode, 'Créer'));
  // The validation still answers false: the click must neither close the panel nor settle its
  // promise.
  expect(panel.domNode.open).toBe(true);
  valid = true;
  await userEvent.click(button(panel.domNode, 'Créer'));
  await created;
  expect(order).toEqual(['read', 'created']);

  const closed = panel.show('Chambre', '', 'Créer');
  await userEvent.keyboard('{Escape}');
  await expect(closed).rejects.toBeInstanceOf(ClosedError);
  expect(panel.domNode.open).toBe(false);
  panel.destroy();
});

test('a zoomed photo can be deleted, unless it is only to be read', async () => {
  const popup = PhotoZoomPopup.create();
  document.body.append(popup.domNode);
  const [previous, photo] = [new Fichier(), new Fichier()];
  const asked = vi.fn();
  popup.on('photo-delete', asked);
  const bin = () => button(popup.domNode, 'Supprimer');
  popup.photo = previous;
  // The second assignment has to end the listening to the first file.
  popup.photo = photo;
  popup.show('Zoom photo');
  await eventually(() => expect(popup.m_popup.domNode.open).toBe(true));
  popup.setReadOnly(true);
  expect(popup.m_popup.i_actionBar.classList).toContain('ov-hidden');
  popup.setReadOnly(false);
  expect(popup.m_popup.i_actionBar.classList).not.toContain('ov-hidden');
  await userEvent.click(bin());
  expect(asked).toHaveBeenCalledExactlyOnceWith(photo);
  // Deleting the replaced photo leaves the popup open; only the deletion of the current one,
  // below, closes it.
  previous._notifyDelete();
  expect(popup.m_popup.shown).toBe(true);
  photo._notifyDelete();
  expect(popup.m_popup.shown).toBe(false);
  popup.destroy();
});

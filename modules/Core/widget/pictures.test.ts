/*
 * Drives the tiles, their lists and the photo through real DOM clicks and reads back what they
 * announce or show. Nearly each test builds its own widget, listens with a spy, touches elements,
 * then checks the one call or the state left behind. Nothing needs a server: pictures come from a
 * local answer, and file deletions are announced by hand.
 */
import { expect, test, vi } from 'vitest';
import Fichier from 'core/entity/Fichier';
import { subscribe } from 'platform/toolkit/hub';
import List from './List';
import Photo from './Photo';
import Pictogram from './Pictogram';
import PictogramList from './PictogramList';

test('a tile answers a touch on its picture, unless it only shows something', () => {
  const tile = Pictogram.create({ label: 'Cuisine', data: 12 });
  const chosen = vi.fn();
  tile.on('pictogram-selected', chosen);
  tile.i_label.click();
  tile.i_image.click();
  // Of three clicks, one may be announced: the caption gives nothing, and the last click comes
  // after the tile was switched off.
  tile.disableClick = true;
  tile.i_image.click();
  expect(chosen).toHaveBeenCalledExactlyOnceWith(tile);
});

test('a tile that only shows something can still be chosen in a list', () => {
  const list: List<Pictogram> = List.create();
  const tile = Pictogram.create({ label: 'Cuisine', disableClick: true });
  list.addItem(tile);
  // The tile ignores its own touches, so focus and selection here must come from the list that
  // took it in.
  expect(tile.domNode.tabIndex).toBe(0);
  tile.domNode.click();
  expect(tile.selected).toBe(true);
  list.destroy();
});

test.each([
  [[null], ['0', 'right']],
  [[undefined], ['', '']],
  [
    [7, 'left'],
    ['7', 'left'],
  ],
] as const)('the number %j in the corner of a tile', ([value, side], [text, corner]) => {
  const tile = Pictogram.create();
  // Only the row with a side starts from 3, so it shows that 7 replaces an earlier number. Null
  // counts as zero at the right, while undefined leaves neither text nor corner.
  if (side) tile.numericInsert = 3;
  tile.setNumericInsert(value, side);
  const { textContent, classList } = tile.i_numericInsert;
  // The first class is the element's own. Joining the rest would give "right,left" if an old
  // corner stayed behind.
  expect([textContent, [...classList].slice(1).join()]).toEqual([text, corner]);
});

test('what the number of a tile counts is read out after its caption', () => {
  const tile = Pictogram.create({ numericInsert: 3, counted: '3 modèles', label: 'Cuisine' });
  const list = PictogramList.create();
  list.addPictogram({ label: 'Cave', numericInsert: 2, counted: '2 modèles' });
  list.addPictogram({ label: 'Balcon', numericInsert: 0 });
  // Replacing the children also drops whatever earlier tests left in the body.
  document.body.replaceChildren(tile.domNode, list.domNode);
  expect(tile.i_image).toHaveAccessibleName('Cuisine, 3 modèles');
  expect(list.domNode.firstElementChild).toHaveAccessibleName('Cave, 2 modèles');
  // A zero without a counted text adds nothing to the caption.
  expect(list.domNode.lastElementChild).toHaveAccessibleName('Balcon');
  tile.destroy();
  list.destroy();
});

test('a row of tiles answers with the record of the one touched', () => {
  const list: PictogramList<{ id: number }> = PictogramList.create();
  const chosen = vi.fn();
  list.on('onClickPictogram', chosen);
  list.addPictogram({ label: 'Ancienne', data: { id: 1 } });
  list.clear();
  // Two distinct objects with equal contents, so that a search by id 12 has a duplicate to decide
  // on.
  const [kitchen, hall] = [{ id: 12 }, { id: 12 }].map((data) => ({ label: 'Pièce', data }));
  for (const record of [{ label: 'Sans suite' }, kitchen, hall]) if (record) list.addPictogram(record);
  // After "Sans suite" at index 0, the kitchen is at index 1. Had `clear` left "Ancienne" in
  // place, this would touch "Sans suite" instead.
  list.domNode.querySelectorAll<HTMLElement>('.pictogramLabel')[1]?.click();
  expect(chosen).toHaveBeenCalledExactlyOnceWith(kitchen);
  expect(list.findPictogramByBuildingTradeId(12)).toBe(kitchen);
  // The id is compared without conversion: the text "12" does not find the number 12.
  expect(list.findPictogramByBuildingTradeId('12')).toBeUndefined();
  list.destroy();
});

test('a photo follows the file that it shows until another takes its place', () => {
  // Answers each request for a helper with a function that gives an empty data address. It is
  // removed at the end, so later tests don't receive it.
  const helpers = subscribe('view-manager/request-helper', ({ callback }) => callback(() => 'data:,'));
  const [first, second] = [new Fichier(), new Fichier()];
  const tile = Photo.create({ image: first });
  const shown = () => !tile.i_picture.classList.contains('ov-hidden');
  tile.image = second;
  // The first file was replaced before its deletion, so its notice must no longer hide the
  // picture.
  first._notifyDelete();
  expect(shown()).toBe(true);
  second._notifyDelete();
  expect(shown()).toBe(false);
  helpers.remove();
});

test('a read-only photo asks for no other', () => {
  const tile = Photo.create();
  const asked = vi.fn();
  tile.on('changePhoto', asked);
  tile.setReadOnly(true);
  tile.domNode.click();
  expect(asked).not.toHaveBeenCalled();
  tile.setReadOnly(false);
  tile.domNode.click();
  // One call in all, without arguments: the touch made while read-only is not caught up later.
  expect(asked).toHaveBeenCalledExactlyOnceWith();
});

/*
 * Checks the list with small items of its own: selection, leaving and moving, read-only mode and
 * the scroll event. Each test builds its lists through rooms(), which also puts the list in the
 * document, where focus, clicks and scrolling work.
 */
import { expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import { openHandles } from 'platform/toolkit/Handle';
import ReadOnlyWidget from 'read-only/AbstractWidget';
import List from './List';

class Room extends ReadOnlyWidget {
  override templateString = '<div><b data-ov-attach="i_label"></b></div>';
  i_label!: HTMLElement;
  /**
   * A plain field that the list writes, so a test can also set it by hand.
   */
  selected = false;

  set label(label: string) {
    this.i_label.textContent = label;
  }

  get label(): string {
    return this.i_label.textContent;
  }
}

function rooms(...labels: string[]): { list: List<Room>; items: Room[] } {
  const list = List.create() as unknown as List<Room>;
  const items = labels.map((label) => Room.create({ label }));
  for (const item of items) list.addItem(item);
  // Replaces what the page held, so a list from an earlier call leaves the document but goes on
  // working.
  document.body.replaceChildren(list.domNode);
  return { list, items };
}

const labels = (list: List<Room>) => list.getChildren().map(({ label }) => label);

test('one item at a time is selected, by finger, by keyboard or by the program', async () => {
  const { list, items } = rooms('Entrée', 'Séjour', 'Cuisine');
  const [hall, living, kitchen] = items as [Room, Room, Room];
  const chosen = vi.fn();
  list.on('onClickItem', chosen);
  await userEvent.click(living.i_label);
  await userEvent.click(living.i_label);
  kitchen.domNode.focus();
  await userEvent.keyboard('{Enter}');
  list.selectFirstItem();
  // A second touch on the same item is announced again, and so is the selection made by the
  // program.
  expect(chosen.mock.calls.flat()).toEqual([living, living, kitchen, hall]);
  expect(items.map(({ selected }) => selected)).toEqual([true, false, false]);
  // An item that isn't in the list is not announced when selected, nor is a reset, so the count
  // stays at 4.
  list.selectItem(Room.create());
  list.reset();
  expect(items.some(({ selected }) => selected)).toBe(false);
  expect(chosen).toHaveBeenCalledTimes(4);
  list.destroy();
});

test('an item that has left is neither held nor touched again', () => {
  const before = openHandles();
  const { list, items } = rooms('Entrée', 'Séjour', 'Cuisine');
  const [hall, living, kitchen] = items as [Room, Room, Room];
  list.selectItem(living);
  // removeItem() takes a position or an item, and gives the item back, or false when the list
  // doesn't hold it.
  expect(list.removeItem(1)).toBe(living);
  expect([list.removeItem(living), list.removeItem(7)]).toEqual([false, false]);
  // Set by hand to show that selecting another item no longer clears one that has left.
  living.selected = true;
  list.selectItem(hall);
  expect([living.selected, living.destroyed]).toEqual([true, false]);
  list.addItem(living, 0);
  expect(labels(list)).toEqual(['Séjour', 'Entrée', 'Cuisine']);
  // Destroying an item also takes it out of its list.
  kitchen.destroy();
  expect([labels(list), list.i_items.querySelectorAll('.selectable').length]).toEqual([
    ['Séjour', 'Entrée'],
    2,
  ]);
  list.clear();
  // Clearing destroys the items, unlike removeItem(), which left this one alive.
  expect([list.isEmpty(), living.destroyed]).toEqual([true, true]);
  list.destroy();
  expect(openHandles()).toBe(before);
});

test('an item that stands in a list already moves to its new place, there or in another list', () => {
  const { list, items } = rooms('Entrée', 'Séjour', 'Cuisine');
  const [hall, , kitchen] = items as [Room, Room, Room];
  list.addItem(kitchen, 0);
  // -1 means the last place. The order goes from Entrée, Séjour, Cuisine to Cuisine, Entrée,
  // Séjour, then to Cuisine, Séjour, Entrée.
  list.addItem(hall, -1);
  expect(labels(list)).toEqual(['Cuisine', 'Séjour', 'Entrée']);
  const { list: other } = rooms('Cave');
  other.addItem(hall);
  expect([labels(list), labels(other)]).toEqual([
    ['Cuisine', 'Séjour'],
    ['Cave', 'Entrée'],
  ]);
  // The nodes must have moved as well, not just the lists' own records.
  expect([list, other].map(({ i_items }) => i_items.textContent)).toEqual(['CuisineSéjour', 'CaveEntrée']);
  list.destroy();
  other.destroy();
});

test('read-only mode reaches the items, those that come later too', () => {
  const { list, items } = rooms('Entrée');
  list.setReadOnly(true);
  // Created after the mode was set, so it can learn of it only by being added.
  const late = Room.create();
  list.addItem(late);
  expect([items[0]?.getReadOnly(), late.getReadOnly()]).toEqual([true, true]);
  list.destroy();
});

test('the list tells when the inspector begins to scroll, not when the program does', async () => {
  const { list } = rooms(...Array.from({ length: 200 }, (_, index) => `Pièce ${index}`));
  const started = vi.fn();
  list.on('onStartScroll', started);
  const { m_scrollableView: view } = list;
  // Two hundred items in 200 pixels leave plenty to scroll.
  view.domNode.style.cssText = 'height: 200px; overflow: auto';
  const moved = () =>
    new Promise((resolve) => view.domNode.addEventListener('scroll', resolve, { once: true }));
  view.scrollTo({ y: 120 });
  expect(view.getPos()).toEqual({ x: 0, y: 120 });
  // A slow tablet, which tells of the movement long after it.
  for (const end = performance.now() + 200; performance.now() < end;);
  // Scroll events come later than the movement and can't arrive during the busy loop, so listening
  // from here still catches this one.
  await moved();
  expect(started).not.toHaveBeenCalled();
  // Set on the node directly, past scrollTo(), the movement counts as the user's.
  view.domNode.scrollTop = 300;
  await moved();
  expect(started).toHaveBeenCalledExactlyOnceWith();
  // Without an argument the view returns to its start.
  view.scrollTo();
  expect(view.getPos()).toEqual({ x: 0, y: 0 });
  list.destroy();
});

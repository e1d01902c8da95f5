/*
 * Checks that linkers keep the items on a page in step with the entities and lists behind them.
 * RoomList is the owner under test: it draws rooms from a shared markup, records each fill and
 * passes events on. The tests change lists or rooms, then compare the text, the identity of the
 * nodes, the child widgets and the fills. Several also compare openHandles before and after, which
 * works only once the widgets are destroyed and the lists made in between are uninitialized.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { entity, number, text } from 'orvane/db/entity';
import type { EntityStore } from 'orvane/db/AbstractEntity';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { openHandles } from 'platform/toolkit/Handle';
import { setContent } from 'platform/toolkit/markup';
import ObservableEntity from './AbstractEntity';
import type { Item } from './Linker';
import LinkerAware from './LinkerAware';
import List from './List';
import ObservableList from './ObservableList';

class Room extends entity({ id: number, label: text }, ObservableEntity) {}

/**
 * A child widget that turns a click on its button into a counted event, used to see whether
 * widgets inside items are created, connected and removed with them.
 */
class Counter extends AbstractWidget<{ counted: [] }> {
  override templateString = '<button></button>';

  protected override init() {
    this.connect(this.domNode, 'click', 'counted');
  }
}

interface RoomItem {
  i_label: HTMLElement;
  i_tags: HTMLElement;
  m_count: Counter;
}

/**
 * The open name lies inside an outer one, which lets a test see the order of the handlers.
 * RoomList supplies no handler for 'never', so a click on the item itself must reach nothing.
 */
const item = `
  <li data-ov-connect="never">
    <div data-ov-connect="outer"><b data-ov-connect="open" data-ov-node="i_label"></b></div>
    <div data-ov-type="Counter" data-ov-node="m_count"></div>
    <p data-ov-connect="outer"><i data-ov-node="i_tags"></i></p>
  </li>`;

interface RoomListEvents {
  open: [label: string | null];
  counted: [room: Room];
}

class RoomList extends AbstractWidget<RoomListEvents> {
  override templateString = '<ul></ul>';
  override widgets = { Counter };
  /**
   * Labels in the order they were filled. Tests empty it by setting its length to 0, then see
   * which items were drawn again.
   */
  readonly drawn: (string | null)[] = [];
  readonly linkers = LinkerAware.of(this);

  set rooms(rooms: readonly Room[] | List<Room> | Room) {
    // The former linkers are removed first, so assigning rooms again replaces the items instead of
    // adding a second set.
    this.linkers.removeLinkers().addLinker(rooms, this.domNode, this.#fill, item, {
      open: (room) => this.emit('open', room.get('label')),
      outer: () => this.emit('open', 'outer'),
    });
  }

  #fill = (room: Room, drawnItem: Item<RoomItem, RoomListEvents>) => {
    const label = room.get('label');
    // Thrown before the label is recorded, so a failed fill does not show up in drawn.
    if (label === '!') throw new Error('Cannot be drawn');
    this.drawn.push(label);
    setContent(drawnItem.i_label, label);
    drawnItem.connect(drawnItem.m_count, 'counted', () => this.emit('counted', room));
    // Gives every item a nested list of its own; its element is empty and adds nothing to the text
    // that shown reads.
    drawnItem.addLinker(['x'], drawnItem.i_tags, () => {}, '<s></s>');
  };
}

const byLabel = (a: Room, b: Room) => (a.get('label') ?? '').localeCompare(b.get('label') ?? '');
/**
 * Joins the trimmed text of the items, so rooms a, c and z read as 'acz'.
 */
const shown = (list: RoomList) => [...list.domNode.children].map((node) => node.textContent.trim()).join('');

/** A database that keeps every row but the one numbered 13. */
const store: EntityStore = {
  _table: 'ROOMS',
  save: () => Promise.resolve(true),
  // Room 13 resolves to false and still has its id, so ObservableEntity announces no deletion and
  // the room has to stay on the page.
  delete: (room) => Promise.resolve(room.get('id' as never) !== 13),
  isValid: () => true,
  hasIdentity: (room) => room.get('id' as never) !== null,
};

/**
 * One room per character, with ids counting up from firstId: 'abcd' from 10 gives d the id 13,
 * which the store refuses to delete.
 */
function rooms(labels: string, firstId = 1): Room[] {
  return [...labels].map((label, index) =>
    new Room().setStore(store).fromArray({ id: firstId + index, label }),
  ) as Room[];
}

/** The same throws in every run. */
function dice() {
  // A fixed seed makes a failing run repeatable.
  let seed = 20_240_203;
  const random = (below: number) => {
    // Math.imul keeps the product within 32 bits, and the mask drops the sign so that the
    // remainder below is not negative. The shift leaves out the low bits, which repeat soonest in
    // such a generator. With below at 0 the result is NaN.
    seed = (Math.imul(seed, 1_103_515_245) + 12_345) & 0x7fff_ffff;
    return (seed >> 8) % below;
  };
  // Code point 97 is 'a', so the throws 0 to 25 cover 'a' to 'z'.
  return { random, letter: () => String.fromCodePoint(97 + random(26)) };
}

test('a saved or deleted room changes its own item wherever it stands, and no other', async () => {
  const handles = openHandles();
  const [a, b, c, d] = rooms('abcd', 10) as [Room, Room, Room, Room];
  const [first, second] = [RoomList.create(), RoomList.create()];
  const lists = [new ObservableList([d, b, a, c]).sort(byLabel), new ObservableList([c, b]).sort(byLabel)];
  first.rooms = lists[0] ?? [];
  second.rooms = lists[1] ?? [];
  // Second in the sorted list, this is the node of b; after the save the same node must stand
  // last.
  const [, node] = first.domNode.children;
  // Forgets the first drawing, so that only later fills are counted.
  first.drawn.length = second.drawn.length = 0;
  await b.set('label', 'z').save();
  // Both lists are sorted by label, so renaming b to z moves it to the end of each, with one fill
  // per widget.
  expect([shown(first), shown(second)]).toEqual(['acdz', 'cz']);
  expect([first.drawn, second.drawn]).toEqual([['z'], ['z']]);
  expect(first.domNode.lastElementChild).toBe(node);
  await c.delete();
  await d.delete();
  // The item of c goes from both lists, while d, whose id is 13, stays. Removing an item fills
  // none of the others.
  expect([shown(first), shown(second)]).toEqual(['adz', 'z']);
  expect(first.drawn).toEqual(['z']);
  first.destroy();
  second.destroy();
  // The lists listen to their rooms too, so they must let go before the handles are compared.
  for (const list of lists) list.uninitialize();
  expect(openHandles()).toBe(handles);
});

test('whatever happens to a list, the page shows the same elements in the same order', () => {
  const { random, letter } = dice();
  const list = new ObservableList<Room>();
  const widget = RoomList.create();
  widget.rooms = list;
  // On an empty list random(0) gives NaN, the lookup finds undefined, and the steps on a single
  // room do nothing. The others may add, remove or reorder rooms.
  const steps: (() => unknown)[] = [
    () => list.push(...rooms(letter() + letter())),
    () => list.unshift(...rooms(letter() + letter())),
    () => list.splice(random(list.length + 1), random(3), ...rooms(letter())),
    () => list.pop(),
    () => list.shift(),
    () => list.sort(random(2) ? byLabel : (a, b) => byLabel(b, a)),
    () => list.reverse(),
    () => list[random(list.length)]?.set('label', letter()).refresh(),
    () => list[random(list.length)]?._notifyDelete(),
  ];
  const linker = widget.linkers.getLinkers()[0];
  for (let count = 0; count < 600; count++) {
    steps[random(steps.length)]?.();
    expect(shown(widget)).toBe(list.map((room) => room.get('label')).join(''));
    const room = list[random(list.length)];
    // The linker must also know which node belongs to a room, not just show the right text.
    if (room) expect(linker?.getTemplate(room)).toBe(widget.domNode.children[list.indexOf(room)]);
  }
  widget.destroy();
});

test('a touch reaches the element of its item, the inner name first, however often the item was filled', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const [a, b] = rooms('ab') as [Room, Room];
  const list = new ObservableList([a, b]);
  const widget = RoomList.create();
  const [opened, counted, outside] = [vi.fn(), vi.fn(), vi.fn()];
  widget.on('open', opened);
  widget.on('counted', counted);
  const page = document.createElement('div');
  page.append(widget.domNode);
  page.addEventListener('click', outside);
  widget.rooms = list;
  a.refresh();
  a.refresh();
  list.reverse();
  // After the reversal the first item belongs to b, so a handler bound to a position instead of an
  // element would report a.
  const [first] = widget.domNode.children;
  first?.querySelector('b')?.click();
  // Both nested handlers run, the inner one first, and the click does not travel on to the
  // surrounding page.
  expect(opened.mock.calls).toEqual([['b'], ['outer']]);
  expect(outside).not.toHaveBeenCalled();
  first?.querySelector('i')?.click();
  first?.querySelector('s')?.click();
  // Taking the new calls out leaves the first two, so the later count of 2 proves that the click
  // on the item itself added none.
  expect(opened.mock.calls.splice(2)).toEqual([['outer'], ['outer']]);
  first?.querySelector('button')?.click();
  expect(counted).toHaveBeenCalledExactlyOnceWith(b);
  (first as HTMLElement).click();
  expect(opened).toHaveBeenCalledTimes(2);
  // One Counter per item: the refreshes and the reversal have not created more.
  expect(widget.getChildren()).toHaveLength(2);
  widget.rooms = a;
  a.refresh();
  expect([shown(widget), widget.getChildren().length]).toEqual(['a', 1]);
  expect(error).not.toHaveBeenCalled();
  // No handler is given for this name, so it must be reported on the console.
  widget.linkers.addLinker(['x'], widget.domNode, () => {}, '<p><a data-ov-connect="opne"></a></p>');
  expect(error.mock.calls.flat().join()).toContain('"opne"');
  error.mockRestore();
  widget.destroy();
});

test('a list of the graph is followed too, and its items last as long as their elements stay', () => {
  const handles = openHandles();
  const { random, letter } = dice();
  const list = new List(rooms('cab'));
  const widget = RoomList.create();
  widget.rooms = list;
  // An empty list is asked for position 0 instead of NaN.
  const any = () => list.get(random(list.length || 1));
  // The last step changes a label without refreshing the room and leaves the announcement to the
  // list.
  const steps: (() => unknown)[] = [
    () => list.push(...rooms(letter() + letter())),
    () => list.unshift(...rooms(letter() + letter())),
    () => list.add(rooms(letter())[0] as Room, byLabel),
    () => list.splice(random(list.length + 1), random(3), ...rooms(letter())),
    () => list.pop(),
    () => list.shift(),
    () => list.sort(byLabel),
    () => list.reverse(),
    () => any()?.set('label', letter()).refresh(),
    () => any()?._notifyDelete(),
    () => [any()?.set('label', letter()), list.refresh()],
  ];
  const nodes = new Map<Room, Element | undefined>();
  for (let count = 0; count < 400; count++) {
    steps[random(steps.length)]?.();
    expect(shown(widget)).toBe([...list].map((room) => room.get('label')).join(''));
    for (const [position, room] of [...list].entries()) {
      // A node is noted when its room is first seen, and must be the same one after every later
      // step for as long as the room stays.
      if (!nodes.has(room)) nodes.set(room, widget.domNode.children[position]);
      expect(widget.domNode.children[position]).toBe(nodes.get(room));
    }
  }
  widget.drawn.length = 0;
  const [added] = rooms('z') as [Room];
  list.add(added);
  added.refresh();
  list.remove(added).refresh();
  // Adding z fills it once and refreshing it fills it again; the refresh chained to its removal
  // adds no third fill.
  expect(widget.drawn).toEqual(['z', 'z']);
  widget.destroy();
  list.uninitialize();
  expect(openHandles()).toBe(handles);
});

test('an item that cannot be drawn is reported, keeps its place, and is made anew at its next change', () => {
  const reported = vi.spyOn(window, 'reportError').mockImplementation(() => {});
  onTestFinished(() => reported.mockRestore());
  const [a, faulty, b, c] = rooms('a!bc') as [Room, Room, Room, Room];
  const list = new ObservableList([a]);
  const widget = RoomList.create();
  widget.rooms = list;
  // The fill of the second room throws. The rooms after it must still be drawn, with the error
  // reported once.
  list.push(faulty, b, c);
  list.remove(b);
  expect([shown(widget), reported.mock.calls.length]).toEqual(['ac', 1]);
  widget.rooms = list;
  c.set('label', 'd');
  // Setting the label of c did not redraw it here; refreshing the linker does.
  widget.linkers.getLinkers()[0]?.refresh();
  expect(shown(widget)).toBe('ad');
  // Now that it can be drawn, the room appears between a and d, with a working Counter.
  faulty.set('label', 'b').refresh();
  const counted = vi.fn();
  widget.on('counted', counted);
  widget.domNode.children[1]?.querySelector('button')?.click();
  expect([shown(widget), counted.mock.calls]).toEqual(['abd', [[faulty]]]);

  const words = new ObservableList(['<p>a</p>', 'no markup', '<p>b</p>', '<p>c</p>']);
  widget.linkers.removeLinkers().addLinker(
    words,
    widget.domNode,
    () => {},
    (word: string) => word,
  );
  // The second word yields no element, so positions in the list and on the page differ by one.
  // Removing position 2 must still take away b and not c.
  words.splice(2, 1);
  expect(shown(widget)).toBe('ac');
  widget.destroy();
});

test.each<[string, (widget: RoomList, list: ObservableList<Room>, room: Room) => unknown]>([
  ['a linker over one entity', (widget, _, room) => (widget.rooms = room)],
  ['a linker added after the end', (widget, list) => [widget.destroy(), (widget.rooms = list)]],
  [
    'a first linker added after the end',
    (widget, list) => [
      widget.destroy(),
      LinkerAware.of(widget).addLinker(list, widget.domNode, () => {}, '<p></p>'),
    ],
  ],
  [
    'a linker added to an item that is gone',
    (widget, list, room) => {
      widget.rooms = list;
      const gone = widget.linkers.getLinkers()[0]?.getAttachPoint(room);
      // Removes the item while gone still refers to it; whatever is then added or connected
      // through it must not stay open.
      widget.rooms = [];
      gone?.addLinker(list, document.createElement('p'), () => {}, '<p></p>');
      gone?.connect(room, 'update', () => {});
    },
  ],
  [
    'the connection of a cloned item',
    (widget, _, room) => widget.clonePrototype('<p></p>').attachPoint.connect(room, 'update', () => {}),
  ],
])('%s leaves no listener behind', (_, use) => {
  const [room] = rooms('a') as [Room];
  const list = new ObservableList([room]);
  // Counted after the list is made, so the list's own listeners belong to the starting number.
  const handles = openHandles();
  const widget = RoomList.create();
  use(widget, list, room);
  widget.destroy();
  expect(openHandles()).toBe(handles);
});

test.each(['item', 'owner'])('the lists that the %s draws in an item go with it, widgets and all', (who) => {
  const widget = RoomList.create();
  const branch = '<div><p data-ov-type="Counter"></p><div data-ov-node="i_tags"></div></div>';
  const leaves = new ObservableList([1]);
  const draw = (depth: number) => (_: unknown, drawn: Item<RoomItem>) => {
    // Nested lists are added either through the item or through the owner's linkers; both ways
    // must clean up alike.
    const linkers: LinkerAware = who === 'item' ? drawn : widget.linkers;
    if (depth > 0) linkers.addLinker(leaves, drawn.i_tags, draw(depth - 1), branch);
  };
  const list = new ObservableList(['a', 'b']);
  const linker = widget.linkers.addLinker(list, widget.domNode, draw(2), branch);
  // Each of the two outer items holds one item, which holds one more: 2 × 3 Counters.
  expect(widget.getChildren()).toHaveLength(6);
  list.pop();
  leaves.push(2);
  // One outer item is left. With two leaves it holds 2 items, and each of those holds 2, which
  // makes 1 + 2 + 4.
  expect(widget.getChildren()).toHaveLength(1 + 2 + 4);
  // Removing the outer linker must take the nested ones with it, so the new empty linker is the
  // only one left.
  widget.linkers.removeLinker(linker).addLinker([], widget.domNode, () => {}, branch);
  expect([widget.getChildren().length, widget.linkers.getLinkers().length]).toEqual([0, 1]);
  widget.destroy();
});

test.each(['input', 'span'])(
  'a check box in an item ticks by a touch on its %s, and tells so once',
  (touched) => {
    const widget = RoomList.create();
    document.body.append(widget.domNode);
    const ticks: boolean[] = [];
    widget.linkers.addLinker<string, { i_box: HTMLInputElement }>(
      ['a'],
      widget.domNode,
      () => {},
      '<li><label data-ov-connect="tick"><input type="checkbox" data-ov-node="i_box"><span>a</span></label></li>',
      { tick: (_element, _node, _position, { i_box }) => ticks.push(i_box.checked) },
    );
    // A click on the span makes the browser send a second click to the check box, which bubbles
    // through the label again. The handler must still run once, when the box is already ticked.
    widget.domNode.querySelector<HTMLElement>(touched)?.click();
    expect([widget.domNode.querySelector('input')?.checked, ticks]).toEqual([true, [true]]);
    widget.destroy();
  },
);

test('an item connects for the owner of the list', () => {
  const widget = RoomList.create();
  const [room] = rooms('a') as [Room];
  const [counted, called] = [vi.fn(), vi.fn()];
  widget.on('counted', counted);
  const fill = (element: Room, drawn: Item<RoomItem, RoomListEvents>) => {
    // Given an event name, the owner emits that event with the element as its value; given a
    // function, the call has the owner as this.
    drawn.connect(drawn.m_count, 'counted', 'counted', element);
    drawn.connect(drawn.m_count, 'counted', called);
  };
  widget.linkers.addLinker(room, widget.domNode, fill, item, { open: () => {}, outer: () => {} });
  // Fills the item a second time, so the single call expected below shows that connections do not
  // pile up.
  room.refresh();
  widget.domNode.querySelector('button')?.click();
  expect(counted).toHaveBeenCalledExactlyOnceWith(room);
  expect(called.mock.contexts[0]).toBe(widget);
  widget.destroy();
});

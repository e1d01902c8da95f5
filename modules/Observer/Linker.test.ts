import { expect, test, vi } from 'vitest';
import { entity, number, text } from 'orvane/db/entity';
import type { EntityStore } from 'orvane/db/AbstractEntity';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { openHandles } from 'platform/toolkit/Handle';
import { setContent } from 'platform/toolkit/markup';
import ObservableEntity from './AbstractEntity';
import type { Item } from './Linker';
import LinkerAware from './LinkerAware';
import ObservableList from './ObservableList';

class Room extends entity({ id: number, label: text }, ObservableEntity) {}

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

const item = `
  <li data-ov-connect="never">
    <div data-ov-connect="outer"><b data-ov-connect="open" data-ov-node="i_label"></b></div>
    <div data-ov-type="Counter" data-ov-node="m_count"></div>
    <p data-ov-connect="outer"><i data-ov-node="i_tags"></i></p>
  </li>`;

class RoomList extends AbstractWidget<{ open: [label: string | null]; counted: [room: Room] }> {
  override templateString = '<ul></ul>';
  override widgets = { Counter };
  readonly drawn: (string | null)[] = [];
  readonly linkers = LinkerAware.of(this);

  set rooms(rooms: readonly Room[] | Room) {
    this.linkers.removeLinkers().addLinker(rooms, this.domNode, this.#fill, item, {
      open: (room) => this.emit('open', room.get('label')),
      outer: () => this.emit('open', 'outer'),
    });
  }

  #fill = (room: Room, drawnItem: Item<RoomItem>) => {
    const label = room.get('label');
    this.drawn.push(label);
    setContent(drawnItem.i_label, label);
    drawnItem.connect(drawnItem.m_count, 'counted', () => this.emit('counted', room));
    drawnItem.addLinker(['x'], drawnItem.i_tags, () => {}, '<s></s>');
  };
}

const byLabel = (a: Room, b: Room) => (a.get('label') ?? '').localeCompare(b.get('label') ?? '');
const shown = (list: RoomList) => [...list.domNode.children].map((node) => node.textContent.trim()).join('');

/** A database that keeps every row but the one numbered 13. */
const store: EntityStore = {
  _table: 'ROOMS',
  save: () => Promise.resolve(true),
  delete: (room) => Promise.resolve(room.get('id' as never) !== 13),
  isValid: () => true,
  hasIdentity: (room) => room.get('id' as never) !== null,
};

function rooms(labels: string, firstId = 1): Room[] {
  return [...labels].map((label, index) =>
    new Room().setStore(store).fromArray({ id: firstId + index, label }),
  ) as Room[];
}

test('a saved or deleted room changes its own item wherever it stands, and no other', async () => {
  const handles = openHandles();
  const [a, b, c, d] = rooms('abcd', 10) as [Room, Room, Room, Room];
  const [first, second] = [RoomList.create(), RoomList.create()];
  const lists = [new ObservableList([d, b, a, c]).sort(byLabel), new ObservableList([c, b]).sort(byLabel)];
  first.rooms = lists[0] ?? [];
  second.rooms = lists[1] ?? [];
  const [, node] = first.domNode.children;
  first.drawn.length = second.drawn.length = 0;
  await b.set('label', 'z').save();
  expect([shown(first), shown(second)]).toEqual(['acdz', 'cz']);
  expect([first.drawn, second.drawn]).toEqual([['z'], ['z']]);
  expect(first.domNode.lastElementChild).toBe(node);
  await c.delete();
  await d.delete();
  expect([shown(first), shown(second)]).toEqual(['adz', 'z']);
  expect(first.drawn).toEqual(['z']);
  first.destroy();
  second.destroy();
  for (const list of lists) list.uninitialize();
  expect(openHandles()).toBe(handles);
});

test('whatever happens to a list, the page shows the same elements in the same order', () => {
  let seed = 20_240_203;
  const random = (below: number) => {
    seed = (Math.imul(seed, 1_103_515_245) + 12_345) & 0x7fff_ffff;
    return (seed >> 8) % below;
  };
  const letter = () => String.fromCodePoint(97 + random(26));
  const list = new ObservableList<Room>();
  const widget = RoomList.create();
  widget.rooms = list;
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
  const [first] = widget.domNode.children;
  first?.querySelector('b')?.click();
  expect(opened.mock.calls).toEqual([['b'], ['outer']]);
  expect(outside).not.toHaveBeenCalled();
  first?.querySelector('i')?.click();
  first?.querySelector('s')?.click();
  expect(opened.mock.calls.splice(2)).toEqual([['outer'], ['outer']]);
  first?.querySelector('button')?.click();
  expect(counted).toHaveBeenCalledExactlyOnceWith(b);
  (first as HTMLElement).click();
  expect(opened).toHaveBeenCalledTimes(2);
  expect(widget.getChildren()).toHaveLength(2);
  widget.rooms = a;
  a.refresh();
  expect([shown(widget), widget.getChildren().length]).toEqual(['a', 1]);
  expect(error).not.toHaveBeenCalled();
  widget.linkers.addLinker(['x'], widget.domNode, () => {}, '<p><a data-ov-connect="opne"></a></p>');
  expect(error.mock.calls.flat().join()).toContain('"opne"');
  error.mockRestore();
  widget.destroy();
});

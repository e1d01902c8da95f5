/*
 * Runs two list classes, `ObservableList` and the graph `List`, through changes and compares the
 * events they announce, their order included. Named elements are put in, a recorder subscribes and
 * turns events into plain values, and then either the list is changed or an element announces its
 * own update or end. Listener counts show whether an element that has left is still followed.
 */
import { expect, test, vi } from 'vitest';
import List from './List';
import ObservableElement from './ObservableElement';
import ObservableList from './ObservableList';

class Named extends ObservableElement {
  name: string;

  constructor(name: string) {
    super();
    this.name = name;
  }
}

/**
 * Plain string comparison puts capitals first: `B` goes ahead of `a`, on which the renaming below
 * relies.
 */
const byName = (a: Named, b: Named) => (a.name < b.name ? -1 : Number(a.name > b.name));
const names = (list: Iterable<Named>) => [...list].map(({ name }) => name).join('');
const elements = (letters: string) => [...letters].map((letter) => new Named(letter));

/** What a list announces, each event with its arguments; elements by their names. */
function recorded(list: ObservableList<Named> | List<Named>): unknown[][] {
  const events: unknown[][] = [];
  // The name is read when the event comes, so a later renaming leaves recorded rows alone.
  const write = (value: unknown) => (value instanceof Named ? value.name : value === list ? 'list' : value);
  for (const type of ['insert', 'delete', 'update', 'sort', 'refreshed'] as const) {
    (list as ObservableList<Named>).on(type, (...values: unknown[]) => {
      events.push([type, ...values.map(write)]);
    });
  }
  return events;
}

test('what changes a list is announced step by step', () => {
  const list = new ObservableList(elements('abcd'));
  const events = recorded(list);
  const x = new Named('x');
  // Positions count in the list as already shortened: once b has left 1, c stands there, so
  // `delete 1` comes twice.
  list.splice(1, 2, x);
  expect(names(list)).toBe('axd');
  x._notifyUpdate();
  x._notifyDelete();
  list.unshift(...elements('yz'));
  list.pop();
  list.reverse();
  expect(names(list)).toBe('azy');
  list.clear();
  expect(events.map((event) => event.join(' '))).toEqual([
    'delete 1',
    'delete 1',
    'insert x 1',
    'refreshed list',
    'update x 1',
    'delete 1',
    'refreshed list',
    'insert y 0',
    'insert z 1',
    'refreshed list',
    'delete 3',
    'refreshed list',
    'update a 0',
    'update z 1',
    'update y 2',
    'refreshed list',
    'delete 0',
    'delete 0',
    'delete 0',
    'refreshed list',
  ]);
  expect(x.listenerCount()).toBe(0);
});

test('a sorted list keeps its order and names what moved', () => {
  const [b, c, d] = elements('bcd') as [Named, Named, Named];
  const list = new ObservableList([d, b, c]).sort(byName);
  const events = recorded(list);
  // The new element enters at the end, index 3, before the list is sorted: bcda becomes abcd, and
  // all four move.
  list.push(new Named('a'));
  // `splice(0)` also empties the record, so the next check sees later events alone.
  expect(events.splice(0)).toEqual([
    ['insert', 'a', 3],
    [
      'sort',
      [
        { oldIndex: 0, newIndex: 1 },
        { oldIndex: 1, newIndex: 2 },
        { oldIndex: 2, newIndex: 3 },
        { oldIndex: 3, newIndex: 0 },
      ],
    ],
    ['refreshed', 'list'],
  ]);
  c._notifyUpdate();
  d.name = 'B';
  d._notifyUpdate();
  expect(events.splice(0)).toEqual([
    ['update', 'c', 2],
    ['sort', []],
    ['update', 'B', 3],
    ['sort', [0, 1, 2, 3].map((oldIndex) => ({ oldIndex, newIndex: (oldIndex + 1) % 4 }))],
  ]);
  // The comparator stays, with its sign turned: bb lands between c and b, not at the end.
  list.reverse().push(new Named('bb'));
  expect(names(list)).toBe('cbbbaB');
  // Removal goes by identity, so another element of the same name takes nothing out.
  list.remove(new Named('a'));
  expect(list).toHaveLength(5);
});

test('a list reads like an array, and its copies are plain ones', () => {
  const list = new ObservableList(elements('abab'));
  const isB = ({ name }: Named) => name === 'b';
  // In abab, b stands at 1 and 3; from 4 on the index is -1, which reads as undefined.
  expect([list.indexOf(isB, 2), list.indexOf(isB), list.lastIndexOf(isB, 2), list.search(isB, 4)]).toEqual([
    3,
    1,
    1,
    undefined,
  ]);
  expect(ObservableList.instanceOf(list.map(isB))).toBe(false);
  expect(ObservableList.instanceOf(list.filter(isB))).toBe(true);
  // `new Array(3)` would make three empty places instead.
  expect(new ObservableList([3])).toHaveLength(1);
});

test('a graph list tells where elements come and go, and lets a deleted one go', () => {
  const [a, b, c] = elements('abc') as [Named, Named, Named];
  const list = new List([c]);
  const events = recorded(list as never);
  // The last argument ends up in front, unlike in an array, which would give abc.
  list.unshift(a, b);
  expect(names(list.valueOf())).toBe('bac');
  list.sort(byName);
  events.length = 0;
  list.add(new Named('bb'), byName);
  b._notifyUpdate();
  b._notifyDelete();
  list.shift();
  expect(events).toEqual([
    ['insert', 'bb', 2],
    ['update', 'list'],
    ['delete', 1],
    ['update', 'list'],
    ['delete', 0],
  ]);
  expect([names(list.valueOf()), list.length, a.listenerCount()]).toEqual(['bbc', 2, 0]);
});

test('a walk through a graph list meets every element, also when it deletes them', () => {
  const list = new List(elements('abc'));
  expect(names(list)).toBe('abc');
  // Each element leaves while the loop stands on it; a skipped one would stay in the list.
  for (const element of list) element._notifyDelete();
  expect(list).toHaveLength(0);
});

test('two thousand saved elements keep a sorted list quick', () => {
  // Without the padding, "10" would sort before "9".
  const list = new ObservableList(
    Array.from({ length: 2000 }, (_, index) => new Named(String(index).padStart(4, '0'))),
  ).sort(byName);
  const moved = vi.fn();
  list.on('sort', moved);
  const start = performance.now();
  // The order holds, so each update walks the list without sorting, yet still emits `sort` with no
  // moves.
  for (const element of list) element._notifyUpdate();
  expect(performance.now() - start).toBeLessThan(2000);
  expect(moved).toHaveBeenCalledTimes(2000);
});

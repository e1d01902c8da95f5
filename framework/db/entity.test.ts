/*
 * Checks entity classes built by the schema function, using two classes that link to each other
 * and a third that extends one of them. Values go in through set or fromArray and come back
 * through get, dotted paths and toArray. Together the tests fix what null, unassigned and
 * undeclared names give.
 */
import { expect, test, vi } from 'vitest';
import { entity, flag, idOf, link, number, text } from './entity';

class Home extends entity({ id: number, label: text, rooms: link<Room[]>(), best: link<Room>() }) {}

class Room extends entity({
  id: number,
  label: text,
  finished: flag,
  idHome: idOf('home'),
  home: link<Home>(),
}) {}

class Cellar extends entity({ depth: number }, Room) {
  getDepth() {
    return this.read('depth') ?? 1;
  }

  /**
   * Setting home on a cellar arrives here, so the link is stored with write; another set of the
   * same name would come back to this method.
   */
  setHome(home: Home | null) {
    this.write('home', home);
    this.set('label', home?.get('label'));
  }
}

test('an entity reads along its links and knows what was assigned', () => {
  const home = new Home().set('id', 4).set('label', 'T3');
  // A set without a value stores null but still counts as assigned, unlike id, which was never
  // touched.
  const room = new Room().set('home', home).set('label');
  home.set('best', room);
  const label: string | null = room.get('home.best.home.label');
  expect(label).toBe('T3');
  expect(new Room().get('home.label')).toBeNull();
  expect(room.toArray()).toEqual({ id: null, label: null, finished: null, idHome: 4 });
  expect(['id', 'label', 'idHome'].map((name) => room.isAssigned(name as 'id'))).toEqual([false, true, true]);
  // Clearing the link clears the id that it had filled in, here 4.
  expect(room.set('home').get('idHome')).toBeNull();
  for (const place of [home, room] as (Home | Room)[]) place.set('label', 'T4');
  expect(room.get('label')).toBe('T4');
});

// A flag given null becomes 0, while one never set reads as null.
test.each([
  [7, 1],
  [0, 0],
  [null, 0],
])('a flag given %s is %i', (value, kept) => {
  expect(new Room().set('finished', value).get('finished')).toBe(kept);
});

test('a class adds attributes to those of another, and puts accessors before them', () => {
  const home = new Home().set('id', 4).set('label', 'T3');
  const cellar = new Cellar().set('home', home);
  expect(cellar.toArray()).toEqual({ id: null, label: 'T3', finished: null, idHome: 4, depth: 1 });
});

test('a name that the entity does not declare is refused', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const room = new Room();
  // @ts-expect-error the compiler refuses it as well
  expect(room.get('lable')).toBeUndefined();
  // @ts-expect-error also at the end of a path
  room.set('home', new Home()).get('home.lable');
  // Every object inherits toString, so it must be refused as undeclared, while the id beside it is
  // still taken.
  expect(room.fromArray({ id: 3, toString: 1 } as never).get('id')).toBe(3);
  expect(error.mock.calls.flat()).toEqual([
    'lable is not gettable in this entity (table unknown)',
    'lable is not gettable in this entity (table unknown)',
    'toString is not settable in this entity (table unknown)',
  ]);
  error.mockRestore();
});

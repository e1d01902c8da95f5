import { expect, test, vi } from 'vitest';
import { entity, link, number, text } from './entity';

class Home extends entity({ id: number, label: text, rooms: link<Room[]>(), best: link<Room>() }) {}

class Room extends entity({ id: number, label: text, finished: number, home: link<Home>() }) {
  setFinished(value: number | boolean | null) {
    this.write('finished', value ? 1 : 0);
  }
}

test('an entity reads along its links and knows what was assigned', () => {
  const home = new Home().set('label', 'T3');
  const room = new Room().set('home', home).set('finished', 7).set('label');
  home.set('best', room);
  const label: string | null = room.get('home.best.home.label');
  expect(label).toBe('T3');
  expect(room.get('finished')).toBe(1);
  expect(new Room().get('home.label')).toBeNull();
  expect(room.toArray()).toEqual({ id: null, label: null, finished: 1 });
  expect(['id', 'label', 'finished'].map((name) => room.isAssigned(name as 'id'))).toEqual([
    false,
    true,
    true,
  ]);
});

test('a name that the entity does not declare is refused', () => {
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const room = new Room();
  // @ts-expect-error the compiler refuses it as well
  expect(room.get('lable')).toBeUndefined();
  // @ts-expect-error also at the end of a path
  room.set('home', new Home()).get('home.lable');
  expect(room.fromArray({ id: 3, toString: 1 } as never).get('id')).toBe(3);
  expect(error.mock.calls.flat()).toEqual([
    'lable is not gettable in this entity (table unknown)',
    'lable is not gettable in this entity (table unknown)',
    'toString is not settable in this entity (table unknown)',
  ]);
  error.mockRestore();
});

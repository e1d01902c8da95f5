import { expect, test } from 'vitest';
import ObservableEntity from 'observer/ObservableEntity';
import ObservableList from './ObservableList';

test('a list tells where its objects come, change and go', () => {
  const list = new ObservableList<ObservableEntity>();
  const told: string[] = [];
  list.on('insert', (object, position) => told.push(`+${object.getLabel()}${position}`));
  list.on('update', (object, position) => told.push(`~${object.getLabel()}${position}`));
  list.on('delete', (position) => told.push(`-${position}`));
  const [a, b, c] = ['a', 'b', 'c'].map((label) => new ObservableEntity(null, label)) as [
    ObservableEntity,
    ObservableEntity,
    ObservableEntity,
  ];
  const heard = (run: () => void) => {
    told.length = 0;
    run();
    return told.join(' ');
  };
  expect(heard(() => [a, b].forEach((each) => list.add(each)))).toBe('+a0 +b1');
  expect(heard(() => list.add(c, -1))).toBe('+c1');
  expect(heard(() => list.add(a))).toBe('+a0');
  expect([heard(() => b.save()), heard(() => c.delete()), list.length]).toEqual(['~b2', '-1', 3]);
  expect(heard(() => list.refresh())).toBe('~a0 ~b1 ~a2');
  expect([heard(() => list.clear()), heard(() => b.save()), list.length]).toEqual(['-0 -1 -2', '', 0]);
  list.add(b);
  list.uninitialize();
  expect(heard(() => b.save())).toBe('');
});

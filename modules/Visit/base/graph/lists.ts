import type AbstractEntity from 'orvane/db/AbstractEntity';
import type { ValueAt } from 'orvane/db/schema';
import List from 'observer/List';
import type { Observable } from 'observer/Observable';
import type { Comparator } from 'observer/ObservableList';

/** A row that lists can hold. */
export type Listed = AbstractEntity & Observable & { refresh(): void };

/** Where an element enters a list. */
export type Position<E> = 'first' | 'last' | Comparator<E>;

/** One of the lists of an element; it is given an empty one if need be. */
export function listOf<E extends AbstractEntity, const K extends keyof E['schema'] & string>(
  owner: E,
  name: K,
): NonNullable<ValueAt<E['schema'], K>> {
  const holder: AbstractEntity = owner;
  if (!holder.get<string>(name)) holder.set<string>(name, new List());
  return holder.get<string>(name) as NonNullable<ValueAt<E['schema'], K>>;
}

/** Adds a row unless the list holds it already, and gives the object that stands for it there. */
export function put<E extends Listed>(list: List<E>, row: E, position: Position<E>): E {
  const id: unknown = row.get('id');
  const present = list.valueOf().find((other) => other.get('id') === id);
  if (present) return present;
  list.add(row, position === 'first' ? 0 : position === 'last' ? list.length : position);
  return row;
}

export function holds<E extends Observable>(list: List<E> | null | undefined, element: E): boolean {
  return list?.valueOf().includes(element) ?? false;
}

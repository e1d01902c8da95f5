import type AbstractEntity from 'orvane/db/AbstractEntity';
import ObservableList from 'observer/ObservableList';
import sortFactory, { type SortKey } from './sortFactory';

/** Gives a function that makes empty lists which keep their elements in the order of the keys. */
export default function sortedObservableListFactory<E extends AbstractEntity>(
  keys: SortKey<E> | readonly SortKey<E>[],
): () => ObservableList<E> {
  const comparator = sortFactory(keys);
  return () => new ObservableList<E>().sort(comparator);
}

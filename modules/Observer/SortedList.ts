import List from './List';
import type { Observable } from './Observable';
import type { Comparator } from './ObservableList';

/** A list into which every element goes at its place. */
export default class SortedList<T extends Observable> extends List<T> {
  readonly #comparator: Comparator<T>;

  constructor(comparator: Comparator<T>) {
    super();
    this.#comparator = comparator;
  }

  /** Many at once are sorted once. */
  override push(...elements: T[]): number {
    const [first] = elements;
    if (first && elements.length === 1) return this.add(first, this.#comparator);
    const length = super.push(...elements);
    if (first) this.sort(this.#comparator);
    return length;
  }
}

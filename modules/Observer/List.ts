import { Evented } from 'platform/toolkit/Evented';
import type { Handle } from 'platform/toolkit/Handle';
import type { Observable } from './Observable';
import type { Comparator } from './ObservableList';

export interface ListEvents<T extends Observable> {
  insert: [element: T, position: number];
  /** The element that stood at the position is gone. */
  delete: [position: number];
  /** The list has changed, or someone asks to draw it again. */
  update: [list: List<T>];
  /** Comes before an `update` that no `insert` or `delete` explains: after `sort`, `reverse` and `refresh`. */
  redraw: [];
}

type Equality<T> = (element: T, searched: T) => boolean;

/**
 * Holds the elements of a visit's graph: tells where each comes and goes, and lets a deleted one go by itself. It
 * does not pass on the changes of its elements as `ObservableList` does; a linker follows those by itself. An element
 * stands in the list once.
 */
export default class List<T extends Observable> extends Evented<ListEvents<T>> implements Iterable<T> {
  readonly #elements: T[] = [];
  readonly #handles = new Map<T, Handle>();

  constructor(elements: Iterable<T> = []) {
    super();
    this.push(...elements);
  }

  get length(): number {
    return this.#elements.length;
  }

  /** Walks the elements that the list holds now: deleting one on the way skips no other. */
  [Symbol.iterator](): ArrayIterator<T> {
    return this.slice().values();
  }

  push(...elements: T[]): number {
    for (const element of elements) this.#put(this.length, element);
    this.emit('update', this);
    return this.length;
  }

  /** Each element goes to the front in its turn: the last one given comes first. */
  unshift(...elements: T[]): number {
    for (const element of elements) this.#put(0, element);
    this.emit('update', this);
    return this.length;
  }

  pop(): T | undefined {
    return this.length > 0 ? this.splice(this.length - 1, 1)[0] : undefined;
  }

  /** Announces the removal alone, no `update`. */
  shift(): T | undefined {
    const [element] = this.#elements.splice(0, 1);
    if (element) this.#left(element, 0);
    return element;
  }

  /** Removes `count` elements, all to the end when it is not given, and puts others in their place. */
  splice(position: number, count = this.length, ...added: T[]): T[] {
    const removed = this.#elements.splice(position, count, ...added);
    for (const element of removed) this.#left(element, position);
    for (const [index, element] of added.entries()) this.#came(element, position + index);
    this.emit('update', this);
    return removed;
  }

  /** Puts an element at a position, or at its place in the order of a comparator; at the front without either. */
  add(element: T, where: number | Comparator<T> = 0): number {
    const position =
      typeof where === 'number' ? where : [...this.#elements, element].sort(where).indexOf(element);
    this.splice(position, 0, element);
    return this.length;
  }

  remove(element: T): T {
    const position = this.indexOf(element);
    if (position >= 0) this.splice(position, 1);
    return element;
  }

  sort(comparator: Comparator<T>): T[] {
    this.#elements.sort(comparator);
    this.refresh();
    return this.#elements;
  }

  reverse(): T[] {
    this.#elements.reverse();
    this.refresh();
    return this.#elements;
  }

  indexOf(searched: T, equal: Equality<T> = Object.is): number {
    return this.#elements.findIndex((element) => equal(element, searched));
  }

  lastIndexOf(searched: T, equal: Equality<T> = Object.is): number {
    return this.#elements.findLastIndex((element) => equal(element, searched));
  }

  slice(start?: number, end?: number): T[] {
    return this.#elements.slice(start, end);
  }

  get(position: number): T | undefined {
    return this.#elements[position];
  }

  /** The list's own array, to be read only. */
  override valueOf(): readonly T[] {
    return this.#elements;
  }

  /** Asks whoever shows the list to draw it again. */
  refresh(): void {
    this.emit('redraw');
    this.emit('update', this);
  }

  /** The list follows its elements no more; they stay in it. */
  uninitialize(): void {
    for (const handle of this.#handles.values()) handle.remove();
    this.#handles.clear();
  }

  #put(position: number, element: T): void {
    this.#elements.splice(position, 0, element);
    this.#came(element, position);
  }

  #came(element: T, position: number): void {
    this.#handles.get(element)?.remove();
    this.#handles.set(
      element,
      element.on('delete', () => this.remove(element)),
    );
    this.emit('insert', element, position);
  }

  #left(element: T, position: number): void {
    this.#handles.get(element)?.remove();
    this.#handles.delete(element);
    this.emit('delete', position);
  }
}

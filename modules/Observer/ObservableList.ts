import { Evented, type Arguments } from 'platform/toolkit/Evented';
import type { Handle } from 'platform/toolkit/Handle';
import { isObservable } from './Observable';

export interface Move {
  readonly oldIndex: number;
  readonly newIndex: number;
}

export interface ListEvents<T> {
  insert: [element: T, position: number];
  /** The element that stood at the position is gone. */
  delete: [position: number];
  /** The element has changed; after `reverse`, another one stands at the position. */
  update: [element: T, position: number];
  /** Names the elements that changed their place, in the order of their old ones. */
  sort: [moves: readonly Move[]];
  /** An operation that changes the list has ended. */
  refreshed: [list: ObservableList<T>];
}

export type Comparator<T> = (a: T, b: T) => number;

type Test<T> = (element: T) => boolean;

/**
 * An array that tells what happens to it and to the observable elements in it: one that is deleted leaves the list
 * by itself, one that changes is announced. Given a comparator, the list keeps itself sorted from then on.
 * An element stands in the list once. What reads an array gives plain arrays; only the methods below change the list.
 */
export default class ObservableList<T> extends Array<T> {
  declare readonly eventTypes: ListEvents<T>;
  readonly #events = new Evented<ListEvents<T>>();
  readonly #handles = new Map<T, Handle[]>();
  #comparator: Comparator<T> | undefined;
  #direction: 1 | -1 = 1;

  constructor(elements: Iterable<T> = []) {
    super();
    this.#put(0, [...elements]);
  }

  /** `map`, `slice` and their like give plain arrays. */
  static override get [Symbol.species](): ArrayConstructor {
    return Array;
  }

  static instanceOf(value: unknown): value is ObservableList<unknown> {
    return value instanceof ObservableList;
  }

  on<K extends keyof ListEvents<T>>(
    type: K,
    listener: (...values: Arguments<ListEvents<T>, K>) => void,
  ): Handle {
    return this.#events.on(type, listener);
  }

  override push(...elements: T[]): number {
    this.#put(this.length, elements);
    return this.length;
  }

  override unshift(...elements: T[]): number {
    this.#put(0, elements);
    return this.length;
  }

  override pop(): T | undefined {
    return this.#take(this.length - 1);
  }

  override shift(): T | undefined {
    return this.#take(0);
  }

  /** Removes `count` elements, all to the end when it is not given, and puts others in their place. */
  override splice(start: number, count = this.length, ...added: T[]): T[] {
    const position = start < 0 ? Math.max(0, this.length + start) : Math.min(start, this.length);
    const removed = super.splice(position, count, ...added);
    for (const element of removed) {
      this.#release(element);
      this.#events.emit('delete', position);
    }
    for (const [index, element] of added.entries()) {
      this.#follow(element);
      this.#events.emit('insert', element, position + index);
    }
    if (added.length > 0) this.#resort();
    this.refresh();
    return removed;
  }

  add(element: T, position: number): number {
    this.splice(position, 0, element);
    return this.length;
  }

  remove(element: T): T {
    const position = super.indexOf(element);
    if (position >= 0) this.splice(position, 1);
    return element;
  }

  clear(): void {
    this.splice(0);
  }

  /** Sorts now, and after every later addition or change of an element. */
  override sort(comparator: Comparator<T>): this {
    this.#comparator = comparator;
    this.#direction = 1;
    this.#resort();
    this.refresh();
    return this;
  }

  /** A sorted list keeps the reversed order until the next `sort`. */
  override reverse(): this {
    this.#direction = this.#direction === 1 ? -1 : 1;
    super.reverse();
    for (const [position, element] of this.entries()) this.#events.emit('update', element, position);
    this.refresh();
    return this;
  }

  /** A new observable list, without comparator. */
  override filter(test: (element: T, position: number, list: T[]) => unknown): ObservableList<T> {
    return new ObservableList(super.filter(test));
  }

  clone(): ObservableList<T> {
    return new ObservableList(this);
  }

  /** The position of an element, or of the first one that passes the test; -1 when there is none. */
  override indexOf(searched: T | Test<T>, from = 0): number {
    if (!isTest(searched)) return super.indexOf(searched, from);
    return this.findIndex((element, position) => position >= from && searched(element));
  }

  override lastIndexOf(searched: T | Test<T>, from = this.length - 1): number {
    if (!isTest(searched)) return super.lastIndexOf(searched, from);
    return this.findLastIndex((element, position) => position <= from && searched(element));
  }

  search(searched: T | Test<T>, from?: number): T | undefined {
    return this[this.indexOf(searched, from)];
  }

  refresh(): void {
    this.#events.emit('refreshed', this);
  }

  /** Ends the list: it follows no element any more, and is empty. */
  uninitialize(): void {
    for (const element of this) this.#release(element);
    this.length = 0;
  }

  /** Unlike `splice`, announces each element as soon as it stands. */
  #put(start: number, elements: readonly T[]): void {
    for (const [index, element] of elements.entries()) {
      this.#follow(element);
      super.splice(start + index, 0, element);
      this.#events.emit('insert', element, start + index);
    }
    this.#resort();
    this.refresh();
  }

  #take(position: number): T | undefined {
    return this.length > 0 ? this.splice(position, 1)[0] : undefined;
  }

  #follow(element: T): void {
    if (!isObservable(element) || this.#handles.has(element)) return;
    this.#handles.set(element, [
      element.on('update', () => {
        this.#events.emit('update', element, super.indexOf(element));
        this.#resort();
      }),
      element.on('delete', () => void this.remove(element)),
    ]);
  }

  #release(element: T): void {
    for (const handle of this.#handles.get(element) ?? []) handle.remove();
    this.#handles.delete(element);
  }

  /** Most changes leave the order as it is; seeing that costs one walk through the list. */
  #resort(): void {
    const comparator = this.#comparator;
    if (!comparator) return;
    const compare: Comparator<T> = (a, b) => this.#direction * comparator(a, b);
    this.#events.emit('sort', isSorted(this, compare) ? [] : this.#rearrange(compare));
  }

  #rearrange(compare: Comparator<T>): Move[] {
    const before = [...this];
    super.sort(compare);
    const positions = new Map(this.map((element, position) => [element, position]));
    return before
      .map((element, oldIndex) => ({ oldIndex, newIndex: positions.get(element) ?? oldIndex }))
      .filter(({ oldIndex, newIndex }) => oldIndex !== newIndex);
  }
}

function isTest<T>(searched: T | Test<T>): searched is Test<T> {
  return typeof searched === 'function';
}

function isSorted<T>(list: readonly T[], compare: Comparator<T>): boolean {
  for (let position = 1; position < list.length; position++) {
    if (compare(list[position - 1] as T, list[position] as T) > 0) return false;
  }
  return true;
}

import type { Observable } from 'observer/Observable';
import { Evented } from 'platform/toolkit/Evented';
import { removeAll, type Handle } from 'platform/toolkit/Handle';

interface ListEvents<T> {
  insert: [object: T, position: number];
  update: [object: T, position: number];
  delete: [position: number];
}

/**
 * Evented objects in order, for a widget to mirror. What an object tells of itself is passed on with its position,
 * and one that is deleted leaves. An object may stand in the list twice; both then go by its first position.
 */
export default class ObservableList<T extends Observable = Observable> extends Evented<ListEvents<T>> {
  readonly #objects: T[] = [];
  readonly #handles: Handle[] = [];

  get length(): number {
    return this.#objects.length;
  }

  /** Puts an object at a position, counted from the end when it is negative, or at the end. */
  add(object: T, position = this.length): void {
    this.#objects.splice(position, 0, object);
    this.#handles.push(
      object.on('update', () => this.#tellUpdate(object)),
      object.on('delete', () => this.#remove(object)),
    );
    this.emit('insert', object, this.#objects.indexOf(object));
  }

  /** Tells of every object that it is to be drawn again. */
  refresh(): void {
    for (const [position, object] of this.#objects.entries()) this.emit('update', object, position);
  }

  /** Tells of every position, as it was before. */
  clear(): void {
    for (const position of this.#objects.keys()) this.emit('delete', position);
    this.#objects.length = 0;
  }

  /** Follows its objects no more; they stay in the list. */
  uninitialize(): void {
    removeAll(this.#handles);
  }

  #tellUpdate(object: T): void {
    const position = this.#objects.indexOf(object);
    if (position >= 0) this.emit('update', object, position);
  }

  #remove(object: T): void {
    const position = this.#objects.indexOf(object);
    if (position < 0) return;
    this.#objects.splice(position, 1);
    this.emit('delete', position);
  }
}

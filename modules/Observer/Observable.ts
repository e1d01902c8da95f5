import type { Arguments } from 'platform/toolkit/Evented';
import type { Handle } from 'platform/toolkit/Handle';

export interface ElementEvents<T> {
  /** The element has changed: whoever shows it draws it again. */
  update: [element: T];
  /** The element is gone: whoever holds it lets it go. */
  delete: [element: T];
}

/** What lists and widgets can follow. */
export interface Observable {
  readonly eventTypes: ElementEvents<this>;
  /** Marks observable elements among other values. */
  readonly isObservable: true;
  on<K extends keyof ElementEvents<this>>(
    type: K,
    listener: (...values: Arguments<ElementEvents<this>, K>) => void,
  ): Handle;
}

export function isObservable(value: unknown): value is Observable {
  return typeof value === 'object' && value !== null && 'isObservable' in value;
}

import { handle, type Handle } from './Handle';

/** The events of an object: each name with the arguments that its listeners receive. */
export type Events = object;

export type Arguments<E extends Events, K extends keyof E> = Extract<E[K], unknown[]>;

/** The events that an evented object declares. */
export type EventsOf<T> = T extends { readonly eventTypes: infer E extends Events } ? E : never;

type Listener = (...values: unknown[]) => void;

/**
 * An object that announces named events. A class declares its events in one interface:
 *
 *     interface ListEvents { select: [item: Item, position: number]; close: [] }
 *     class List extends Evented<ListEvents> {}
 *
 * Events answer inside the call: when `emit` returns, every listener has run.
 */
export class Evented<E extends Events = object> {
  /** Only for the compiler: the events that this object announces. */
  declare readonly eventTypes: E;
  #listeners: Map<PropertyKey, Set<{ listener: Listener }>> | undefined;

  on<K extends keyof E>(type: K, listener: (...values: Arguments<E, K>) => void): Handle {
    this.#listeners ??= new Map();
    const listeners = this.#listeners;
    let entries = listeners.get(type);
    if (!entries) listeners.set(type, (entries = new Set()));
    const entry = { listener: listener as Listener };
    const mine = entries;
    mine.add(entry);
    return handle(() => {
      mine.delete(entry);
      if (mine.size === 0 && listeners.get(type) === mine) listeners.delete(type);
    });
  }

  /** A listener that throws is reported to the page; the others still hear of the event. */
  emit<K extends keyof E>(type: K, ...values: Arguments<E, K>): void {
    const entries = this.#listeners?.get(type);
    if (!entries) return;
    // Listeners added meanwhile hear of the next event only.
    const present = [...entries];
    for (const entry of present) {
      if (!entries.has(entry)) continue;
      try {
        entry.listener(...values);
      } catch (error) {
        reportError(error);
      }
    }
  }

  /** How many listeners are connected, of one event or of all. */
  listenerCount(type?: keyof E): number {
    if (type !== undefined) return this.#listeners?.get(type)?.size ?? 0;
    return [...(this.#listeners?.values() ?? [])].reduce((sum, entries) => sum + entries.size, 0);
  }
}

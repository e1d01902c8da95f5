import { Evented, type Arguments, type Events, type EventsOf } from './Evented';
import { handle, removeAll, type Handle } from './Handle';

/** Anything that announces typed events: an `Evented`, or another object that offers the same two members. */
export interface EventSource<E extends Events = Events> {
  readonly eventTypes: E;
  on<K extends keyof E>(type: K, listener: (...values: Arguments<E, K>) => void): Handle;
}

/** An event source whatever its events, also those whose names are made of patterns. */
interface AnySource {
  readonly eventTypes: Events;
  on(type: never, listener: never): Handle;
}

/** The extra arguments of the connection, then those of the event, then the object that announced it. */
type Listener<X extends unknown[], A extends unknown[], T> = (...values: [...X, ...A, T]) => unknown;

type PageEvents = HTMLElementEventMap & WindowEventMap & DocumentEventMap;

/** Listens to a node of the page, or to the window. */
export function listen<K extends keyof PageEvents>(
  target: EventTarget,
  type: K,
  listener: (event: PageEvents[K]) => unknown,
  options?: AddEventListenerOptions,
): Handle {
  target.addEventListener(type, listener as EventListener, options);
  return handle(() => target.removeEventListener(type, listener as EventListener, options));
}

/** An object that listens to others and owns its connections: they end when `release` is called, or with `end`. */
export class Connected<E extends Events = object> extends Evented<E> {
  readonly #handles: Handle[] = [];
  readonly #principal: Evented<E>;
  #owner: Connected | undefined;
  #ended = false;

  /** A part may connect in the name of the whole: that one announces the events, and the functions run on it. */
  constructor(principal?: Evented<E>) {
    super();
    this.#principal = principal ?? this;
  }

  /** Ties handles to the life of this object. */
  own<H extends Handle>(connection: H): H {
    if (this.#ended) connection.remove();
    else this.#handles.push(connection);
    this.#owner?.own(connection);
    return connection;
  }

  /** What this object connects from now on ends with the owner at the latest. */
  endWith(owner: Connected): this {
    this.#owner = owner;
    return this;
  }

  /** Ends every connection that this object owns. */
  release(): void {
    removeAll(this.#handles);
  }

  /** The object's life is over: what late work still connects ends at once. */
  protected end(): void {
    this.#ended = true;
    this.release();
  }

  /**
   * Listens to an event of an object or of a page node. A function receives the extra arguments, then those of
   * the event, then the target; the name of an own event is announced again with the extra arguments alone.
   * A list of event names gives a list of handles.
   */
  connect<T extends AnySource, K extends keyof EventsOf<T>, X extends unknown[]>(
    target: T,
    type: K,
    listener: Listener<X, Arguments<EventsOf<T>, K>, T>,
    ...extra: X
  ): Handle;
  connect<T extends AnySource, O extends keyof E>(
    target: T,
    type: keyof EventsOf<T>,
    ownEvent: O,
    ...extra: Arguments<E, O>
  ): Handle;
  connect<T extends AnySource, K extends keyof EventsOf<T>, X extends unknown[]>(
    target: T,
    types: readonly K[],
    listener: Listener<X, Arguments<EventsOf<T>, K>, T> | keyof E,
    ...extra: X
  ): Handle[];
  connect<T extends EventTarget, K extends keyof PageEvents, X extends unknown[]>(
    target: T,
    type: K,
    listener: Listener<X, [PageEvents[K]], T>,
    ...extra: X
  ): Handle;
  connect<T extends EventTarget, O extends keyof E>(
    target: T,
    type: keyof PageEvents,
    ownEvent: O,
    ...extra: Arguments<E, O>
  ): Handle;
  connect(
    target: AnySource | EventTarget,
    type: PropertyKey | readonly PropertyKey[],
    listener: PropertyKey | ((...values: never[]) => unknown),
    ...extra: unknown[]
  ): Handle | Handle[] {
    if (Array.isArray(type))
      return type.map((each: PropertyKey) => this.#connect(target, each, listener, extra));
    return this.#connect(target, type as PropertyKey, listener, extra);
  }

  #connect(
    target: AnySource | EventTarget,
    type: PropertyKey,
    listener: PropertyKey | ((...values: never[]) => unknown),
    extra: unknown[],
  ): Handle {
    const answer =
      typeof listener === 'function'
        ? (...values: unknown[]) =>
            void listener.apply(this.#principal, [...extra, ...values, target] as never[])
        : () => this.#principal.emit(listener as keyof E, ...(extra as Arguments<E, keyof E>));
    return this.own(
      target instanceof EventTarget
        ? listen(target, type as keyof PageEvents, answer)
        : target.on(type as never, answer as never),
    );
  }
}

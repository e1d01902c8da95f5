import { makePrototype, type Prototype } from 'orvane/mvc/prototype';
import type AbstractViewObject from 'orvane/mvc/AbstractViewObject';
import { Connected } from 'platform/toolkit/Connected';
import type { Events } from 'platform/toolkit/Evented';
import type { AttachPoint } from './LinkerAware';
import List from './List';
import { longestRise } from './longestRise';
import { isObservable, type Observable } from './Observable';
import ObservableList, { type Move } from './ObservableList';
import { namesOnTheWay, unknownNames } from './touchNames';

/**
 * What an item offers: its named nodes and widgets (`A`), and ways to connect them, also to the events of the widget
 * that shows the list (`E`), and to draw lists in it.
 */
export type Item<A extends object = object, E extends Events = object> = AttachPoint<E> & A;

/** Fills an item from its element: when the item is made, and again whenever the element has changed. */
export type Inject<T, A extends object, E extends Events = object> = (
  element: T,
  item: Item<A, E>,
  position: number,
) => void;

/** Item markup is text of the program's own files; a function chooses among several. */
export type ItemTemplate<T> = string | ((element: T, position: number) => string);

/** Answers a touch inside an item. */
export type Tap<T, A extends object, E extends Events = object> = (
  element: T,
  node: Element,
  position: number,
  item: Item<A, E>,
) => void;

type Press<T, A extends object, E extends Events> = (
  pressed: boolean,
  ...tap: Parameters<Tap<T, A, E>>
) => void;

export interface ListView<T, A extends object, E extends Events = object> {
  /**
   * An `ObservableList` or a `List` is followed with its elements, a plain array drawn as it is; a single observable
   * element is a list of one.
   */
  readonly list: readonly T[] | ObservableList<T> | List<T & Observable> | T;
  /** Holds the items and nothing else, but for footers. */
  readonly node: Element;
  readonly inject: Inject<T, A, E>;
  readonly template: ItemTemplate<T>;
  /** What the markup names by `data-ov-connect`. */
  readonly taps?: Readonly<Record<string, Tap<T, A, E>>>;
  /** What the markup names by `data-ov-connect-press`: called with true, then with false. */
  readonly presses?: Readonly<Record<string, Press<T, A, E>>>;
}

interface DrawnItem<T, A extends object, E extends Events> extends Prototype<Item<A, E>> {
  readonly element: T;
  /** False when its first filling failed: it may lack connections, which only a new item can be given. */
  readonly whole: boolean;
}

/** Keeps the place of an item whose markup can't be made. */
const PLACEHOLDER = '<div class="ov-hidden"></div>';

/** The linker that drew last in a node. Its items and their widgets stay in sight after its end. */
const drawnIn = new WeakMap<Element, Linker>();

/**
 * Keeps one item in the page for each element of a list. Widgets make them through `LinkerAware`. An item that fails
 * to be drawn is reported to the page, and harms no other.
 */
export default class Linker<
  T = unknown,
  A extends object = object,
  E extends Events = object,
> extends Connected {
  readonly #host: AbstractViewObject<E>;
  readonly #view: ListView<T, A, E>;
  readonly #makeItem: () => AttachPoint<E>;
  readonly #list: readonly T[];
  readonly #footers: Node[] = [];
  readonly #checked = new Set<string>();
  #items: DrawnItem<T, A, E>[] = [];
  /** The items as they stood at the end. */
  #leftovers: DrawnItem<T, A, E>[] | undefined;
  #pressed = false;

  /** The widgets declared in items are among those that the host's templates may declare, and belong to it. */
  constructor(host: AbstractViewObject<E>, view: ListView<T, A, E>, makeItem: () => AttachPoint<E>) {
    super();
    this.#host = host;
    this.#view = view;
    this.#makeItem = makeItem;
    this.#takeNode();
    const { list } = view;
    this.#list = list instanceof List ? list.valueOf() : Array.isArray(list) ? list : this.#alone(list as T);
    for (const [position, element] of this.#list.entries()) this.#insert(element, position);
    if (list instanceof List) this.#followList(list);
    if (this.#list instanceof ObservableList) this.#followObservableList(this.#list as ObservableList<T>);
    this.#listenToTouches();
  }

  get ended(): boolean {
    return this.#leftovers !== undefined;
  }

  getList(): readonly T[] {
    return this.#list;
  }

  getNode(): Element {
    return this.#view.node;
  }

  /** The items with their root nodes, in the order of the list. */
  getSubNodePrototypes(): readonly Prototype<Item<A, E>>[] {
    return this.#items;
  }

  getAttachPoint(element: T): Item<A, E> | undefined {
    return this.#itemOf(element)?.attachPoint;
  }

  /** The root node of the element's item. */
  getTemplate(element: T): HTMLElement | undefined {
    return this.#itemOf(element)?.node;
  }

  /** Fills every item again, and those of the lists drawn in them. */
  refresh(): this {
    if (this.ended) return this;
    for (const [position, element] of this.#list.entries()) this.#update(element, position);
    for (const { attachPoint } of this.#items) {
      for (const linker of attachPoint.getLinkers()) linker.refresh();
    }
    return this;
  }

  /** Adds a node after the items. A touch in it reaches the taps without an element and an item. */
  addFooter(node: Node): this {
    this.#view.node.append(node);
    this.#footers.push(node);
    return this;
  }

  /** The items stay in the page, but follow the list no more and answer no touch. */
  uninitialize(): void {
    this.end();
    for (const { attachPoint } of this.#items) attachPoint.uninitialize();
    this.#leftovers ??= this.#items;
    this.#items = [];
  }

  #takeNode(): void {
    const { node } = this.#view;
    const before = drawnIn.get(node);
    if (before) before.#erase();
    drawnIn.set(node, this as unknown as Linker);
    node.replaceChildren();
  }

  #erase(): void {
    this.uninitialize();
    for (const item of this.#leftovers?.splice(0) ?? []) this.#discard(item);
  }

  #alone(element: T): readonly T[] {
    if (!isObservable(element)) return [element];
    const list = new ObservableList<T>([element]);
    this.own({ remove: () => list.uninitialize() });
    return list;
  }

  #followObservableList(list: ObservableList<T>): void {
    this.connect(list, 'insert', (element, position) => this.#insert(element, position));
    this.connect(list, 'update', (element, position) => this.#update(element, position));
    this.connect(list, 'delete', (position) => this.#delete(position));
    this.connect(list, 'sort', (moves) => this.#move(moves));
  }

  #followList(list: List<T & Observable>): void {
    this.connect(list, 'insert', (element, position) => this.#insert(element, position));
    this.connect(list, 'delete', (position) => this.#delete(position));
    this.connect(list, 'redraw', () => {
      const positions = new Map(this.#list.map((element, position) => [element, position]));
      this.#move(
        this.#items.map(({ element }, oldIndex) => ({
          oldIndex,
          newIndex: positions.get(element) ?? oldIndex,
        })),
      );
      this.refresh();
    });
  }

  /** A `List` does not pass on the changes of its elements: each item listens to its own. */
  #followElement(element: T, item: Item<A, E>): void {
    if (!(this.#view.list instanceof List) || !isObservable(element)) return;
    item.own(
      element.on('update', () =>
        this.#update(
          element,
          this.#items.findIndex((each) => each.element === element),
        ),
      ),
    );
  }

  /** The item is filled before it is seen. */
  #insert(element: T, position: number): void {
    const made = attempt(() => this.#make(element, position));
    const item = made ?? makePrototype(PLACEHOLDER, this.#makeItem() as Item<A, E>);
    const whole = made !== undefined && this.#fill(element, item.attachPoint, position);
    this.#followElement(element, item.attachPoint);
    const next = this.#items[position]?.node ?? this.#footers[0] ?? null;
    this.#view.node.insertBefore(item.node, next);
    this.#items.splice(position, 0, { ...item, element, whole });
  }

  #make(element: T, position: number): Prototype<Item<A, E>> {
    const { template } = this.#view;
    const text = typeof template === 'function' ? template(element, position) : template;
    const item = makePrototype(text, this.#makeItem() as Item<A, E>, this.#host.widgets);
    for (const widget of item.declared) this.#host.adopt(widget);
    this.#checkNames(text, item.node);
    return item;
  }

  /** Tells whether it went well. */
  #fill(element: T, item: Item<A, E>, position: number): boolean {
    const { inject } = this.#view;
    return (
      attempt(() => {
        inject(element, item, position);
        return true;
      }) ?? false
    );
  }

  /** What an item has connected belongs to its element: another element gets an item of its own. */
  #update(element: T, position: number): void {
    const item = this.#items[position];
    if (item?.element === element && item.whole) {
      item.attachPoint.setConnectEnabled(false).setAddLinkerEnabled(false);
      this.#fill(element, item.attachPoint, position);
    } else {
      this.#delete(position);
      this.#insert(element, position);
    }
  }

  #delete(position: number): void {
    const [item] = this.#items.splice(position, 1);
    if (item) this.#discard(item);
  }

  /** The lists that the host has drawn in the item go with it, whether the item or the host was asked for them. */
  #discard({ node, attachPoint, declared }: DrawnItem<T, A, E>): void {
    attachPoint.uninitialize();
    for (const inner of [node, ...node.querySelectorAll('*')]) {
      const nested = drawnIn.get(inner);
      if (nested && nested.#host === this.#host) nested.#erase();
    }
    for (const widget of declared) widget.destroy();
    node.remove();
  }

  /** Touches as few nodes as possible: an item that stays keeps the focus and its place under the finger. */
  #move(moves: readonly Move[]): void {
    const before = [...this.#items];
    const oldPositions = before.map((_, position) => position);
    for (const { oldIndex, newIndex } of moves) {
      this.#items[newIndex] = before[oldIndex] as DrawnItem<T, A, E>;
      oldPositions[newIndex] = oldIndex;
    }
    const staying = longestRise(oldPositions);
    let next = this.#footers[0] ?? null;
    for (const [position, { node }] of [...this.#items.entries()].reverse()) {
      if (!staying.has(position)) this.#view.node.insertBefore(node, next);
      next = node;
    }
  }

  #itemOf(element: T): DrawnItem<T, A, E> | undefined {
    return this.#items.find((item) => item.element === element);
  }

  #listenToTouches(): void {
    const { node, taps = {}, presses = {} } = this.#view;
    const press = (event: Event, pressed: boolean) => {
      this.#pressed = pressed;
      this.#touch(event, 'data-ov-connect-press', presses, (call, ...tap) => call(pressed, ...tap));
    };
    this.connect(node, 'click', (event) =>
      this.#touch(event, 'data-ov-connect', taps, (call, ...tap) => call(...tap)),
    );
    if (!this.#view.presses) return;
    this.connect(node, 'pointerdown', (event) => press(event, true));
    this.connect(node, 'pointerup', (event) => press(event, false));
    this.connect(node, 'pointerout', (event) => this.#pressed && press(event, false));
  }

  /** Calls what the nodes between the one touched and the item's root name, the innermost first. */
  #touch<F>(
    event: Event,
    attribute: string,
    functions: Readonly<Record<string, F>>,
    call: (named: F, ...tap: Parameters<Tap<T, A, E>>) => void,
  ): void {
    const { names, root: node } = namesOnTheWay(event, attribute, this.#view.node);
    if (names.length === 0) return;
    // A list drawn inside an item of another one answers alone. What the page does by itself, it still does: a box ticks.
    event.stopImmediatePropagation();
    const position = [...this.#view.node.children].indexOf(node);
    const item = this.#items[position];
    for (const name of names) {
      if (Object.hasOwn(functions, name))
        call(functions[name] as F, item?.element as T, node, position, item?.attachPoint as Item<A, E>);
    }
  }

  /** A name without a function would make a touch do nothing, and nobody would know why. */
  #checkNames(template: string, root: Element): void {
    if (this.#checked.has(template)) return;
    this.#checked.add(template);
    const { taps = {}, presses = {} } = this.#view;
    for (const name of [
      ...unknownNames(root, 'data-ov-connect', taps),
      ...unknownNames(root, 'data-ov-connect-press', presses),
    ]) {
      console.error(`An item template of ${this.#host.constructor.name} names "${name}", which is not given`);
    }
  }
}

/** Gives nothing when the work throws, and reports that to the page. */
function attempt<R>(work: () => R): R | undefined {
  try {
    return work();
  } catch (error) {
    reportError(error);
    return undefined;
  }
}

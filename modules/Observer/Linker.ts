import { makePrototype, type Prototype } from 'orvane/mvc/prototype';
import type AbstractViewObject from 'orvane/mvc/AbstractViewObject';
import { Connected } from 'platform/toolkit/Connected';
import type Widget from 'platform/toolkit/Widget';
import type { AttachPoint } from './LinkerAware';
import { longestRise } from './longestRise';
import { isObservable } from './Observable';
import ObservableList, { type Move } from './ObservableList';

/** What an item offers: its named nodes and widgets (`A`), and ways to connect them and to draw lists in it. */
export type Item<A extends object = object> = AttachPoint & A;

/** Fills an item from its element: when the item is made, and again whenever the element has changed. */
export type Inject<T, A extends object> = (element: T, item: Item<A>, position: number) => void;

/** Item markup is text of the program's own files; a function chooses among several. */
export type ItemTemplate<T> = string | ((element: T, position: number) => string);

/** Answers a touch inside an item. */
export type Tap<T, A extends object> = (element: T, node: Element, position: number, item: Item<A>) => void;

type Press<T, A extends object> = (pressed: boolean, ...tap: Parameters<Tap<T, A>>) => void;

export interface ListView<T, A extends object> {
  /** An observable list is followed, a plain one drawn as it is; a single observable element is a list of one. */
  readonly list: readonly T[] | T;
  /** Holds the items and nothing else, but for footers. */
  readonly node: Element;
  readonly inject: Inject<T, A>;
  readonly template: ItemTemplate<T>;
  /** What the markup names by `data-ov-connect`. */
  readonly taps?: Readonly<Record<string, Tap<T, A>>>;
  /** What the markup names by `data-ov-connect-press`: called with true, then with false. */
  readonly presses?: Readonly<Record<string, Press<T, A>>>;
}

interface DrawnItem<T, A extends object> extends Prototype<Item<A>> {
  readonly element: T;
}

/** Widgets left in a node by a linker that has ended: they stay in sight until the node is emptied. */
const leftovers = new WeakMap<Element, Widget[]>();

/** Keeps one item in the page for each element of a list. Widgets make them through `LinkerAware`. */
export default class Linker<T = unknown, A extends object = object> extends Connected {
  readonly #host: AbstractViewObject;
  readonly #view: ListView<T, A>;
  readonly #makeItem: () => AttachPoint;
  readonly #list: readonly T[];
  readonly #footers: Node[] = [];
  readonly #checked = new Set<string>();
  #items: DrawnItem<T, A>[] = [];
  #pressed = false;

  /** The widgets declared in items are among those that the host's templates may declare, and belong to it. */
  constructor(host: AbstractViewObject, view: ListView<T, A>, makeItem: () => AttachPoint) {
    super();
    this.#host = host;
    this.#view = view;
    this.#makeItem = makeItem;
    this.#list = Array.isArray(view.list) ? view.list : single(view.list as T);
    this.#emptyNode();
    for (const [position, element] of this.#list.entries()) this.#insert(element, position);
    if (this.#list instanceof ObservableList) this.#follow(this.#list as ObservableList<T>);
    this.#listenToTouches();
  }

  getList(): readonly T[] {
    return this.#list;
  }

  getNode(): Element {
    return this.#view.node;
  }

  /** The items with their root nodes, in the order of the list. */
  getSubNodePrototypes(): readonly Prototype<Item<A>>[] {
    return this.#items;
  }

  getAttachPoint(element: T): Item<A> | undefined {
    return this.#itemOf(element)?.attachPoint;
  }

  /** The root node of the element's item. */
  getTemplate(element: T): HTMLElement | undefined {
    return this.#itemOf(element)?.node;
  }

  /** Fills every item again, and those of the lists drawn in them. */
  refresh(): this {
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
    this.release();
    for (const { attachPoint } of this.#items) attachPoint.uninitialize();
    leftovers.set(
      this.#view.node,
      this.#items.flatMap(({ declared }) => declared),
    );
    this.#items = [];
  }

  #emptyNode(): void {
    const { node } = this.#view;
    for (const widget of leftovers.get(node) ?? []) widget.destroy();
    leftovers.delete(node);
    node.replaceChildren();
  }

  #follow(list: ObservableList<T>): void {
    this.connect(list, 'insert', (element, position) => this.#insert(element, position));
    this.connect(list, 'update', (element, position) => this.#update(element, position));
    this.connect(list, 'delete', (position) => this.#delete(position));
    this.connect(list, 'sort', (moves) => this.#move(moves));
  }

  /** The item is filled before it is seen. */
  #insert(element: T, position: number): void {
    const { template, inject, node } = this.#view;
    const text = typeof template === 'function' ? template(element, position) : template;
    const item = makePrototype(text, this.#makeItem() as Item<A>, this.#host.widgets);
    for (const widget of item.declared) this.#host.adopt(widget);
    this.#checkNames(text, item.node);
    inject(element, item.attachPoint, position);
    const next = this.#items[position]?.node ?? this.#footers[0] ?? null;
    node.insertBefore(item.node, next);
    this.#items.splice(position, 0, { ...item, element });
  }

  /** What an item has connected belongs to its element: another element gets an item of its own. */
  #update(element: T, position: number): void {
    const item = this.#items[position];
    if (item?.element === element) {
      item.attachPoint.setConnectEnabled(false).setAddLinkerEnabled(false);
      this.#view.inject(element, item.attachPoint, position);
    } else {
      this.#delete(position);
      this.#insert(element, position);
    }
  }

  #delete(position: number): void {
    const [item] = this.#items.splice(position, 1);
    if (!item) return;
    item.attachPoint.uninitialize();
    for (const widget of item.declared) widget.destroy();
    item.node.remove();
  }

  /** Touches as few nodes as possible: an item that stays keeps the focus and its place under the finger. */
  #move(moves: readonly Move[]): void {
    const before = [...this.#items];
    const oldPositions = before.map((_, position) => position);
    for (const { oldIndex, newIndex } of moves) {
      this.#items[newIndex] = before[oldIndex] as DrawnItem<T, A>;
      oldPositions[newIndex] = oldIndex;
    }
    const staying = longestRise(oldPositions);
    let next = this.#footers[0] ?? null;
    for (const [position, { node }] of [...this.#items.entries()].reverse()) {
      if (!staying.has(position)) this.#view.node.insertBefore(node, next);
      next = node;
    }
  }

  #itemOf(element: T): DrawnItem<T, A> | undefined {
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
    call: (named: F, ...tap: Parameters<Tap<T, A>>) => void,
  ): void {
    // Between the items, the touch is for what stands around the list.
    if (event.target === this.#view.node) return;
    const names: string[] = [];
    let node = event.target as Element;
    for (; node.parentElement && node.parentElement !== this.#view.node; node = node.parentElement) {
      const name = node.getAttribute(attribute);
      if (name) names.push(name);
    }
    if (names.length === 0) return;
    // A list drawn inside an item of another one answers alone.
    event.preventDefault();
    event.stopImmediatePropagation();
    const position = [...this.#view.node.children].indexOf(node);
    const item = this.#items[position];
    for (const name of names) {
      if (Object.hasOwn(functions, name))
        call(functions[name] as F, item?.element as T, node, position, item?.attachPoint as Item<A>);
    }
  }

  /** A name without a function would make a touch do nothing, and nobody would know why. */
  #checkNames(template: string, root: Element): void {
    if (this.#checked.has(template)) return;
    this.#checked.add(template);
    const { taps = {}, presses = {} } = this.#view;
    for (const [attribute, functions] of [
      ['data-ov-connect', taps],
      ['data-ov-connect-press', presses],
    ] as const) {
      for (const node of root.querySelectorAll(`[${attribute}]`)) {
        const name = node.getAttribute(attribute) ?? '';
        if (!Object.hasOwn(functions, name))
          console.error(
            `An item template of ${this.#host.constructor.name} names "${name}", which is not given`,
          );
      }
    }
  }
}

function single<T>(element: T): readonly T[] {
  return isObservable(element) ? new ObservableList<T>([element]) : [element];
}

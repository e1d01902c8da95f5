import type AbstractViewObject from 'orvane/mvc/AbstractViewObject';
import { Connected } from 'platform/toolkit/Connected';
import type { Handle } from 'platform/toolkit/Handle';
import Linker, { type Inject, type ItemTemplate, type ListView } from './Linker';

/**
 * Draws lists in a widget, and ends with it. A saved or deleted element changes its own item and no other:
 *
 *     readonly #linkers = LinkerAware.of(this);
 *
 *     this.#linkers.addLinker(this.#rooms, this.i_rooms, this.#fill, item, { open: (room) => this.emit('open', room) });
 *
 *     #fill = (room: Room, { i_label }: RoomItem) => setContent(i_label, room.get('label'));
 *
 * The item's markup names its nodes by `data-ov-node` (the members of `RoomItem`), and by `data-ov-connect` the
 * function that a touch calls. It stands on a `button`, so that keyboards and screen readers find it too.
 */
export default class LinkerAware extends Connected {
  readonly #host: AbstractViewObject;
  readonly #linkers: Linker[] = [];

  protected constructor(host: AbstractViewObject) {
    super();
    this.#host = host;
  }

  /** The linkers of a widget or view; they end with it. */
  static of(host: AbstractViewObject): LinkerAware {
    return host.addUninitializer(new LinkerAware(host));
  }

  /** Empties the node, draws the list in it and follows it. */
  addLinker<T, A extends object = object>(
    list: readonly T[] | T,
    node: Element,
    inject: Inject<T, A>,
    template: ItemTemplate<T>,
    taps?: ListView<T, A>['taps'],
    presses?: ListView<T, A>['presses'],
  ): Linker<T, A> {
    const standing = this.standingLinker(node);
    if (standing) return standing as unknown as Linker<T, A>;
    const view = { list, node, inject, template, taps, presses };
    const linker = new Linker<T, A>(this.#host, view, () => new AttachPoint(this.#host));
    this.#linkers.push(linker as unknown as Linker);
    return linker;
  }

  getLinkers(): readonly Linker[] {
    return this.#linkers;
  }

  removeLinker(linker: Pick<Linker, 'uninitialize'>): this {
    const position = this.#linkers.indexOf(linker as Linker);
    if (position >= 0) this.#linkers.splice(position, 1);
    linker.uninitialize();
    return this;
  }

  removeLinkers(): this {
    for (const linker of this.#linkers.splice(0)) linker.uninitialize();
    return this;
  }

  uninitialize(): void {
    this.release();
    this.removeLinkers();
  }

  /** The linker to keep instead of adding another one to the node. */
  protected standingLinker(_node: Element): Linker | undefined {
    return undefined;
  }
}

/**
 * The named nodes and widgets of one item, with what the item connects and the lists drawn in it. Both are made when
 * the item is first filled; when it is filled again, asking for them changes nothing.
 */
export class AttachPoint extends LinkerAware {
  #connectEnabled = true;
  #addLinkerEnabled = true;

  constructor(host: AbstractViewObject) {
    super(host);
  }

  setConnectEnabled(enabled: boolean): this {
    this.#connectEnabled = enabled;
    return this;
  }

  setAddLinkerEnabled(enabled: boolean): this {
    this.#addLinkerEnabled = enabled;
    return this;
  }

  override own<H extends Handle>(connection: H): H {
    if (this.#connectEnabled) return super.own(connection);
    connection.remove();
    return connection;
  }

  protected override standingLinker(node: Element): Linker | undefined {
    if (this.#addLinkerEnabled) return undefined;
    return this.getLinkers().find((linker) => linker.getNode() === node);
  }
}

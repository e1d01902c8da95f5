import type AbstractViewObject from 'orvane/mvc/AbstractViewObject';
import { Connected } from 'platform/toolkit/Connected';
import type { Events } from 'platform/toolkit/Evented';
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
export default class LinkerAware<E extends Events = object> extends Connected<E> {
  readonly #host: AbstractViewObject<E>;
  #linkers: Linker[] = [];
  #ended = false;

  protected constructor(host: AbstractViewObject<E>) {
    super(host);
    this.#host = host;
  }

  /** The linkers of a widget or view; they end with it. */
  static of<E extends Events>(host: AbstractViewObject<E>): LinkerAware<E> {
    return host.addUninitializer(new LinkerAware(host));
  }

  /** Empties the node, draws the list in it and follows it. The linker that drew there before ends. */
  addLinker<T, A extends object = object>(
    list: ListView<T, A, E>['list'],
    node: Element,
    inject: Inject<T, A, E>,
    template: ItemTemplate<T>,
    taps?: ListView<T, A, E>['taps'],
    presses?: ListView<T, A, E>['presses'],
  ): Linker<T, A, E> {
    const standing = this.standingLinker(node);
    if (standing) return standing as unknown as Linker<T, A, E>;
    // Work that went on after the end has nothing to draw for.
    const view = { list: this.#ended ? [] : list, node, inject, template, taps, presses };
    const linker = new Linker<T, A, E>(this.#host, view, () => new AttachPoint(this.#host));
    if (this.#ended) linker.uninitialize();
    this.#linkers = [...this.getLinkers(), linker as unknown as Linker];
    return linker;
  }

  getLinkers(): readonly Linker[] {
    return this.#linkers.filter((linker) => !linker.ended);
  }

  removeLinker(linker: Pick<Linker, 'uninitialize'>): this {
    this.#linkers = this.#linkers.filter((each) => each !== linker);
    linker.uninitialize();
    return this;
  }

  removeLinkers(): this {
    for (const linker of this.#linkers.splice(0)) linker.uninitialize();
    return this;
  }

  uninitialize(): void {
    this.#ended = true;
    this.end();
    this.removeLinkers();
  }

  /** The linker to keep instead of adding another one to the node. */
  protected standingLinker(_node: Element): Linker | undefined {
    return undefined;
  }
}

/**
 * The named nodes and widgets of one item, with what the item connects and the lists drawn in it. Both are made when
 * the item is first filled; when it is filled again, asking for them changes nothing. The item connects for the
 * widget that shows the list, which announces the event here:
 *
 *     item.connect(item.m_edit, 'clickButton', 'visit-room-edit', room);
 */
export class AttachPoint<E extends Events = object> extends LinkerAware<E> {
  #connectEnabled = true;
  #addLinkerEnabled = true;

  constructor(host: AbstractViewObject<E>) {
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

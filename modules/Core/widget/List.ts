import AbstractWidget from 'read-only/AbstractWidget';
import { isReadOnlyAware } from 'read-only/ReadOnlyAware';
import Widget, { widgetOf } from 'platform/toolkit/Widget';
import css from './design/List.css?inline';
import ScrollableView from './ScrollableView';
import template from './template/List.html?raw';

/** An item shows by its attribute `selected` that it is the chosen one. */
export type ListItem = Widget & { selected?: boolean };

interface ListEvents<I> {
  /** An item was selected, by a touch or by the program. */
  onClickItem: [item: I];
  /** The inspector begins to scroll. */
  onStartScroll: [];
}

/** From this number on, items out of sight are not laid out, and the length of the whole is an estimate. */
const LONG = 100;

/** So many rows come into sight and leave it together: watching each of them would cost more than drawing it. */
const GROUP = 20;

/** What takes the keyboard's focus by itself. */
const CONTROL = 'button:enabled, a[href], input, select, textarea, [tabindex]';

/**
 * A scrolling list of widgets, of which one can be selected. The list owns its items; read-only mode reaches them
 * through it.
 *
 *     m_rooms!: List<RoomItem>;                                  // <div data-ov-type="List" data-ov-attach="m_rooms">
 *     this.m_rooms.addItem(RoomItem.create({ room }));
 *     this.connect(this.m_rooms, 'onClickItem', (item) => this.#show(item.room));
 */
export default class List<I extends ListItem = ListItem> extends AbstractWidget<ListEvents<I>> {
  override templateString = template;
  override css: string | readonly string[] = css;
  override widgets = { ScrollableView };
  m_scrollableView!: ScrollableView;
  i_header!: HTMLElement;
  i_items!: HTMLElement;
  i_footer!: HTMLElement;

  readonly #items: I[] = [];
  #selected: I | undefined;

  protected override init(): void {
    this.connect(this.m_scrollableView, 'beforeScroll', 'onStartScroll');
    this.connect(this.i_items, 'click', ({ target }) => this.#touched(target as Node));
    this.connect(this.i_items, 'keydown', (event) => this.#keyPressed(event));
  }

  get scrollDir(): 'h' | 'v' {
    return this.m_scrollableView.scrollDir;
  }

  /** "h" lays the items out in one row. */
  set scrollDir(direction: 'h' | 'v') {
    this.m_scrollableView.scrollDir = direction;
  }

  get height(): string {
    return this.m_scrollableView.height;
  }

  set height(height: string) {
    this.m_scrollableView.height = height;
  }

  get disableTouchScroll(): boolean {
    return this.m_scrollableView.disableTouchScroll;
  }

  set disableTouchScroll(disabled: boolean) {
    this.m_scrollableView.disableTouchScroll = disabled;
  }

  /** Puts an item at a position, or at the end. An unselectable one ignores touches. */
  addItem(item: I, index = this.#items.length, unselectable = false): void {
    item.parent?.disown(item);
    if (isReadOnlyAware(item)) item.setReadOnly(this.getReadOnly());
    const next = this.#items[index]?.domNode.parentElement;
    const row = makeRow(!unselectable);
    if (next) next.before(row);
    else this.#lastGroup().append(row);
    if (!unselectable) makeReachable(item.domNode);
    this.place(item, row);
    this.#items.splice(next ? index : this.#items.length, 0, item);
    this.i_items.classList.toggle('long', this.#items.length >= LONG);
  }

  /** Takes an item out and hands it back to the caller; false when there is none. */
  removeItem(itemOrIndex: I | number): I | false {
    const index = typeof itemOrIndex === 'number' ? itemOrIndex : this.indexOf(itemOrIndex);
    const item = this.#items[index];
    if (!item) return false;
    this.disown(item);
    return item;
  }

  /** Takes every item out and hands them back. */
  removeAll(): I[] {
    const items = this.getChildren();
    for (const item of items.toReversed()) this.disown(item);
    return items;
  }

  /** Removes every item for good. */
  clear(): void {
    for (const item of this.removeAll()) item.destroy();
  }

  /** An item that leaves, be it destroyed or placed elsewhere, is forgotten with its row. */
  override disown(child: Widget): void {
    super.disown(child);
    const index = this.#items.lastIndexOf(child as I);
    if (index < 0) return;
    this.#items.splice(index, 1);
    const row = child.domNode.parentElement;
    const group = row?.parentElement;
    child.domNode.remove();
    row?.remove();
    if (group?.childElementCount === 0) group.remove();
    if (child === this.#selected) this.#selected = undefined;
  }

  addHeader(widget: Widget): void {
    this.place(widget, this.i_header);
  }

  addFooter(widget: Widget): void {
    this.place(widget, this.i_footer);
  }

  /** The items, in the order in which they are shown. */
  override getChildren(): I[] {
    return [...this.#items];
  }

  indexOf(item: Widget): number {
    return this.#items.indexOf(item as I);
  }

  isEmpty(): boolean {
    return this.#items.length === 0;
  }

  /** Without an item, forgets which one is selected and leaves its look. */
  selectItem(item?: I | null): void {
    if (!item) this.#selected = undefined;
    else if (this.#items.includes(item)) this.#select(item);
  }

  clearSelection(): void {
    this.selectItem();
  }

  selectFirstItem(): void {
    this.selectItem(this.#items[0]);
  }

  /** Scrolls back to the start with nothing selected. */
  reset(): void {
    this.m_scrollableView.scrollTo();
    this.#mark(this.#selected, false);
    this.#selected = undefined;
  }

  show(): void {
    this.domNode.hidden = false;
  }

  hide(): void {
    this.domNode.hidden = true;
  }

  protected override readOnly(state: unknown): void {
    for (const item of this.#items) if (isReadOnlyAware(item)) item.setReadOnly(state);
  }

  #lastGroup(): Element {
    const last = this.i_items.lastElementChild;
    if (last && last.childElementCount < GROUP) return last;
    const group = document.createElement('div');
    this.i_items.append(group);
    return group;
  }

  #touched(target: Node): void {
    let row: Node | null = target;
    while (row && row.parentNode?.parentNode !== this.i_items) row = row.parentNode;
    if (!(row instanceof HTMLElement) || !row.classList.contains('selectable')) return;
    const item = row.firstElementChild && widgetOf(row.firstElementChild);
    if (item) this.selectItem(item as I);
  }

  #keyPressed(event: KeyboardEvent): void {
    const target = event.target as HTMLElement;
    if (!target.classList.contains('reachable') || !['Enter', ' '].includes(event.key)) return;
    event.preventDefault();
    target.click();
  }

  #select(item: I): void {
    this.#mark(this.#selected, false);
    this.#selected = item;
    this.#mark(item, true);
    this.emit('onClickItem', item);
  }

  #mark(item: I | undefined, selected: boolean): void {
    if (!item) return;
    item.selected = selected;
    if (selected) item.domNode.parentElement?.setAttribute('aria-current', 'true');
    else item.domNode.parentElement?.removeAttribute('aria-current');
  }
}

function makeRow(selectable: boolean): HTMLElement {
  const row = document.createElement('div');
  row.setAttribute('role', 'listitem');
  row.classList.toggle('selectable', selectable);
  return row;
}

/** The keyboard reaches an item that holds no control of its own. */
function makeReachable(node: HTMLElement): void {
  if (node.matches(CONTROL) || node.querySelector(CONTROL)) return;
  node.classList.add('reachable');
  node.tabIndex = 0;
  node.setAttribute('role', 'button');
}

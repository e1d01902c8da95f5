import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import css from './design/FilterList.css?inline';
import template from './template/FilterList.html?raw';
import searchBoxItem from './template/FilterListSearchBoxItem.html?raw';
import standardItem from './template/FilterListStandardItem.html?raw';

/** The text of a search box, or whether a standard filter is checked; null until either is first used. */
export type FilterValue = string | boolean | null;

export type FilterValues = Record<string, FilterValue>;

/** Called by the owner once the choices follow the filters. */
type Callback = () => void;

interface FilterListEvents {
  onFilter: [filters: FilterValues, callback?: Callback];
}

interface StandardItem {
  main: HTMLButtonElement;
  color: HTMLElement;
  label: HTMLElement;
}

interface Filter {
  readonly node: HTMLElement;
  readonly control: HTMLInputElement | HTMLButtonElement;
  clear(): void;
  /** What a touch or a key does. */
  act(callback?: Callback): void;
  /** Takes over what is in the box, typed a moment ago perhaps. */
  catchUp?(): void;
}

/** Milliseconds without a key after which a search begins. */
const SEARCH_DELAY = 800;

/**
 * The filters above a list of choices. Every change comes with the values of all:
 *
 *     this.m_filters.addSearchBoxFilter('keywords');
 *     this.m_filters.addStandardFilter('roomModel', 'Modèles de pièce');
 *     this.connect(this.m_filters, 'onFilter', ({ keywords, roomModel }) => this.#list(keywords, roomModel));
 */
export default class FilterList extends AbstractWidget<FilterListEvents> {
  override templateString = template;
  override css = css;
  readonly #values: FilterValues = {};
  readonly #filters = new Map<string, Filter>();

  /**
   * Adds a box to search in; returns its item. The size is "ov-large" or "ov-full-width"; with `autoClean` the box
   * is emptied after each search.
   */
  addSearchBoxFilter(name: string, size?: string, directive?: string, autoClean = false): HTMLElement {
    const { node, attachPoint } = this.clonePrototype<{ search: HTMLInputElement }>(searchBoxItem);
    const { search } = attachPoint;
    search.ariaLabel = search.placeholder = directive || 'Veuillez saisir votre recherche';
    node.classList.add(size || 'ov-large');
    let timer: number | undefined;
    const run = (callback?: Callback) => {
      if (search.disabled) return;
      this.#announce(callback);
      if (autoClean) search.value = '';
    };
    const filter: Filter = {
      node,
      control: search,
      clear: () => (this.#values[name] = search.value = ''),
      act: (callback) => {
        clearTimeout(timer);
        timer = window.setTimeout(run, SEARCH_DELAY, callback);
      },
      catchUp: () => (this.#values[name] = search.value),
    };
    this.connect(search, 'input', () => filter.act());
    // What was searched for appears behind the keyboard.
    this.connect(search, 'keydown', ({ key }) => key === 'Enter' && search.blur());
    this.addUninitializer({ uninitialize: () => clearTimeout(timer) });
    this.#add(name, filter);
    return node;
  }

  /** Adds a filter to check and uncheck; touching it clears those that it excludes. */
  addStandardFilter(
    name: string,
    label: Content,
    color?: string | null,
    excluded: readonly string[] = [],
  ): void {
    const { attachPoint } = this.clonePrototype<StandardItem>(standardItem);
    const { main: node } = attachPoint;
    setContent(attachPoint.label, label);
    attachPoint.color.classList.toggle('without-color', !color);
    attachPoint.color.style.backgroundColor = color ?? '';
    const check = (checked: boolean) => {
      this.#values[name] = checked;
      node.setAttribute('aria-pressed', String(checked));
    };
    const filter: Filter = {
      node,
      control: node,
      clear: () => check(false),
      act: (callback) => {
        for (const each of excluded) this.#filters.get(each)?.clear();
        check(!this.#values[name]);
        this.#announce(callback);
      },
    };
    this.connect(node, 'click', () => filter.act());
    this.#add(name, filter);
  }

  /** Checks or unchecks a standard filter as a touch does; `onFilter` carries the callback. */
  setCheckboxChecked(name: string, checked: boolean, callback?: Callback): void {
    const filter = this.#filters.get(name);
    if (!filter || filter.control.disabled) return;
    this.#values[name] = !checked;
    filter.act(callback);
  }

  /** A filter that is disabled is cleared first. */
  enable(name: string, enabled: boolean): void {
    const filter = this.#filters.get(name);
    if (!filter) return;
    if (!enabled) filter.clear();
    filter.control.disabled = !enabled;
    filter.node.classList.toggle('disable', !enabled);
  }

  /** A filter that is hidden is cleared first. */
  setFilterVisible(name: string, visible: boolean): void {
    const filter = this.#filters.get(name);
    if (!visible) filter?.clear();
    filter?.node.classList.toggle('ov-hidden', !visible);
  }

  /** Whether any filter narrows the choices. */
  isActive(): boolean {
    return Object.values(this.#values).some(Boolean);
  }

  /** Clears every filter without announcing it. */
  clear(): void {
    for (const filter of this.#filters.values()) filter.clear();
  }

  /** The values themselves: they follow the filters. */
  getFilters(): FilterValues {
    return this.#values;
  }

  #add(name: string, filter: Filter): void {
    this.#values[name] = null;
    this.#filters.set(name, filter);
    this.containerNode.append(filter.node);
  }

  #announce(callback?: Callback): void {
    for (const filter of this.#filters.values()) filter.catchUp?.();
    this.emit('onFilter', this.#values, callback);
  }
}

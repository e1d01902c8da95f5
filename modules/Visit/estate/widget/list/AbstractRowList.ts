import { markup, setContent, type Content, type Markup } from 'platform/toolkit/markup';
import type { Events } from 'platform/toolkit/Evented';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { ignoreDoubleTap } from 'core/widget/pressed';
import type Linker from 'observer/Linker';
import LinkerAware from 'observer/LinkerAware';
import type List from 'observer/List';
import type { Observable } from 'observer/Observable';
import surveyCss from '../design/survey.css?inline';
import css from './design/AbstractRowList.css?inline';
import template from './template/AbstractRowList.html?raw';
import itemTemplate from './template/RowListItem.html?raw';

export interface Numbered extends Observable {
  get(name: 'id'): number | null;
}

/** What is selected, by its id. */
export type Selection<T> = ReadonlyMap<number | null, T>;

/**
 * "single": one at a time. "openable": each row has a magnifier. "stacked": columns never stand side by side.
 * "introduced": the first column leads to the second, which counts.
 */
type Look = 'single' | 'openable' | 'stacked' | 'introduced';

interface Row {
  i_row: HTMLElement;
  i_mark: HTMLElement;
  i_cells: HTMLElement;
}

/**
 * Rows of which one or several can be selected. What is selected is what can be seen to be: a list that is shown
 * starts with none, and an element that leaves the list leaves the selection.
 */
export default abstract class AbstractRowList<
  T extends Numbered,
  E extends Events,
> extends AbstractWidget<E> {
  override templateString = template;
  override css = [surveyCss, css];
  i_heads!: HTMLElement;
  i_rows!: HTMLElement;
  i_none!: HTMLElement;
  /** What a row says of its element, under the heads of the columns. */
  protected abstract readonly columns: Readonly<Record<string, (element: T) => Content>>;
  protected readonly looks: readonly Look[] = [];
  protected readonly none: string = 'Aucun élément';
  readonly #linkers = LinkerAware.of<E>(this);
  #linker: Linker<T, Row, E> | undefined;
  #shown: List<T> | readonly T[] | undefined;
  readonly #selected = new Set<T>();

  protected override init(): void {
    this.domNode.classList.add(...this.looks);
    this.i_none.textContent = this.none;
    const heads = Object.keys(this.columns);
    this.domNode.style.setProperty('--others', String(heads.length - 1));
    setContent(this.i_heads, markup`${heads.map((head) => markup`<span>${head}</span>`)}`);
  }

  get selection(): Selection<T> {
    return selectionIn(this.#linker?.getList() ?? [], this.#selected);
  }

  /** What a touch of a row does. An element that has none is left alone. */
  touch(element: T): void {
    if (!this.#linker?.getList().includes(element)) return;
    if (this.looks.includes('single')) this.selectAll(false);
    this.#select(element, !this.#selected.has(element));
    this.selected(element);
  }

  selectAll(selected: boolean): void {
    const elements = selected ? this.#linker?.getList() : this.#selected;
    for (const element of elements ?? []) this.#select(element, selected);
  }

  /** Draws every row again. */
  refresh(): void {
    this.#linker?.refresh();
  }

  /** The list that is there already stays, with what is selected in it. */
  protected keep(elements: List<T> | readonly T[]): void {
    if (elements !== this.#shown) this.show(elements);
  }

  protected show(elements: List<T> | readonly T[]): void {
    this.#shown = elements;
    this.#selected.clear();
    this.#linker = this.#linkers.addLinker<T, Row>(
      elements,
      this.i_rows,
      (element, row) => this.#fill(element, row),
      itemTemplate,
      {
        touch: (element, _node, _position, { i_mark }) => {
          ignoreDoubleTap(i_mark);
          this.touch(element);
        },
        open: (element) => this.opened(element),
      },
    );
  }

  /** A row was selected, or given back. */
  protected abstract selected(element: T): void;

  /** The magnifier of a row was touched. */
  protected opened(_element: T): void {}

  /** The colour of the bar before a row, where there is one. */
  protected colorOf(_element: T): string | null {
    return null;
  }

  protected isFinished(_element: T): boolean {
    return false;
  }

  #select(element: T, selected: boolean): void {
    if (selected) this.#selected.add(element);
    else this.#selected.delete(element);
    const row = this.#linker?.getAttachPoint(element);
    if (row) showSelected(row.i_row, row.i_mark, selected);
  }

  #fill(element: T, { i_row, i_mark, i_cells }: Row): void {
    const cells = Object.entries(this.columns).map(([head, write]) => cell(head, write(element)));
    setContent(i_cells, markup`${cells}`);
    i_row.style.setProperty('--bar', this.colorOf(element));
    i_row.classList.toggle('ov-green-border', this.isFinished(element));
    showSelected(i_row, i_mark, this.#selected.has(element));
  }
}

/** The selected ones among those that are shown. */
export function selectionIn<T extends Numbered>(shown: Iterable<T>, selected: ReadonlySet<T>): Selection<T> {
  const both = [...shown].filter((element) => selected.has(element));
  return new Map(both.map((element) => [element.get('id'), element]));
}

export function showSelected(row: HTMLElement, button: HTMLElement, selected: boolean): void {
  row.classList.toggle('selected', selected);
  button.ariaPressed = String(selected);
}

function cell(head: string, content: Content): Markup {
  if (content === null || content === undefined || content === '') return markup`<span class="cell"></span>`;
  return markup`<span class="cell"><span class="head">${head}</span> ${content}</span>`;
}

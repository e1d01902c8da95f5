import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Events } from 'platform/toolkit/Evented';
import SearchField from '../SearchField';
import PictogramStrip from '../selection/PictogramStrip';
import css from './design/AbstractGroupedPopup.css?inline';
import type { SelectionItem } from './PictogramSelectionPopup';
import Popup from './Popup';
import Slot from './Slot';
import template from './template/AbstractGroupedPopup.html?raw';

/** A building trade with what there is to choose in it. */
export type Group<V> = SelectionItem<readonly SelectionItem<V>[]>;

/**
 * Something to choose, found below its building trade:
 *
 *     this.m_popup.setData(trades, '#5b6879');
 *     const component = await this.m_popup.show();
 *
 * The owner answers a search with other data. A popup that is closed leaves its promise open: whoever awaits it goes on
 * with a choice alone.
 */
export default abstract class AbstractGroupedPopup<V, E extends Events> extends AbstractWidget<E> {
  override templateString = template;
  override css = css;
  override widgets = { Popup, SearchField, PictogramStrip };
  m_popup!: Popup;
  m_search!: SearchField;
  m_trades!: PictogramStrip<Group<V>>;
  m_items!: PictogramStrip<V>;
  i_caption!: HTMLElement;
  /** Of the tiles without one. */
  color: string | null = null;
  #choice: Slot<V> | undefined;

  protected override init(): void {
    this.connect(this.m_popup, 'popup-shown', () => this.#selectFirst());
    this.connect(this.m_search, 'search', (keywords) => this.searched(keywords));
    this.connect(this.m_trades, 'onClickPictogram', ({ data: trade }) => trade && this.#select(trade));
    this.connect(this.m_items, 'onClickPictogram', ({ data: value }) => {
      this.hide();
      this.#choice?.resolve(value as V);
    });
  }

  get keywords(): string {
    return this.m_search.keywords;
  }

  set keywords(keywords: string) {
    this.m_search.keywords = keywords;
  }

  /** The trades in their order; the first is opened. */
  setData(trades: readonly Group<V>[] | Readonly<Record<string, Group<V>>>, color?: string | null): void {
    this.color = color ?? null;
    this.m_trades.records = Object.values(trades).map((trade) => ({
      ...trade,
      color: trade.color || this.color,
      data: trade,
    }));
    this.#selectFirst();
  }

  clearLists(): void {
    this.m_trades.clear();
    this.m_items.clear();
  }

  clearBuildingTradePictogramList(): void {
    this.m_trades.clear();
  }

  /** Resolves with the value of the touched tile. Shown again before that, only the last promise counts. */
  show(): Promise<V> {
    this.keywords = '';
    this.m_popup.show();
    this.#choice = new Slot();
    return this.#choice.promise;
  }

  hide(): void {
    this.m_popup.hide();
  }

  repositioning(): void {
    this.m_popup.repositioning();
  }

  protected abstract searched(keywords: string): void;

  #selectFirst(): void {
    this.m_trades.scrollToStart();
    const first = this.m_trades.records[0]?.data;
    if (first) this.#select(first);
    else this.m_items.clear();
  }

  #select(trade: Group<V>): void {
    this.m_trades.mark((data) => data === trade);
    this.m_items.records = trade.value.map(({ value, ...item }) => ({
      ...item,
      color: item.color || this.color,
      data: value,
    }));
    this.m_items.scrollToStart();
  }
}

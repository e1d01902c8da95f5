import type { SelectionItem } from 'core/widget/popup/PictogramSelectionPopup';
import Popup from 'core/widget/popup/Popup';
import Slot from 'core/widget/popup/Slot';
import SearchField from 'core/widget/SearchField';
import PictogramStrip from 'core/widget/selection/PictogramStrip';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import css from './design/PopupComponentAdding.css?inline';
import template from './template/PopupComponentAdding.html?raw';

/** A building trade with its components. */
export type TradeItem<V> = SelectionItem<readonly SelectionItem<V>[]>;

interface PopupComponentAddingEvents {
  /** The owner answers with other trades and components. */
  'popupComponentAdding-search': [keywords: string];
}

/**
 * A component to add, found below its building trade:
 *
 *     this.m_popup.setData(trades, '#5b6879');
 *     const component = await this.m_popup.show();
 *
 * A popup that is closed leaves its promise open: whoever awaits it goes on with a choice alone.
 */
export default class PopupComponentAdding<V = unknown> extends AbstractWidget<PopupComponentAddingEvents> {
  override templateString = template;
  override css = css;
  override widgets = { Popup, SearchField, PictogramStrip };
  m_popup!: Popup;
  m_search!: SearchField;
  m_trades!: PictogramStrip<TradeItem<V>>;
  m_components!: PictogramStrip<V>;
  /** Of the tiles without one. */
  color: string | null = null;
  #choice: Slot<V> | undefined;

  protected override init(): void {
    this.m_popup.title = 'Ajouter un composant';
    this.m_search.directive = "Cherchez le nom ou le code d'un composant :";
    this.connect(this.m_popup, 'popup-shown', () => this.#selectFirst());
    this.connect(this.m_search, 'search', (keywords) => this.emit('popupComponentAdding-search', keywords));
    this.connect(this.m_trades, 'onClickPictogram', ({ data: trade }) => trade && this.#select(trade));
    this.connect(this.m_components, 'onClickPictogram', ({ data: component }) => {
      this.hide();
      this.#choice?.resolve(component as V);
    });
  }

  get keywords(): string {
    return this.m_search.keywords;
  }

  set keywords(keywords: string) {
    this.m_search.keywords = keywords;
  }

  /** The trades, of which the first is opened. */
  setData(trades: readonly TradeItem<V>[], color: string | null = null): void {
    this.color = color;
    this.m_trades.records = trades.map((trade) => ({ ...trade, color: trade.color || color, data: trade }));
    this.#selectFirst();
  }

  clearLists(): void {
    this.m_trades.clear();
    this.m_components.clear();
  }

  /** Resolves with the value of the touched component. Shown again before that, only the last promise counts. */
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

  #selectFirst(): void {
    this.m_trades.scrollToStart();
    const first = this.m_trades.records[0]?.data;
    if (first) this.#select(first);
    else this.m_components.clear();
  }

  #select(trade: TradeItem<V>): void {
    this.m_trades.mark((data) => data === trade);
    this.m_components.records = trade.value.map(({ value, ...component }) => ({
      ...component,
      color: component.color || this.color,
      data: value,
    }));
    this.m_components.scrollToStart();
  }
}

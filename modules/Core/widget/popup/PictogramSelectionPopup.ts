import type { Content } from 'platform/toolkit/markup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import FilterList, { type FilterValues } from '../list/FilterList';
import type { PictogramRecord } from '../PictogramList';
import PictogramStrip from '../selection/PictogramStrip';
import Popup from './Popup';
import Slot from './Slot';
import template from './template/PictogramSelectionPopup.html?raw';

/** One tile to choose, and what its choice answers. */
export interface SelectionItem<V> extends Omit<PictogramRecord, 'data'> {
  readonly value: V;
}

interface PictogramSelectionPopupEvents {
  /** A filter changed while the inspector is choosing: the owner answers with other items. */
  onFilter: [filters: FilterValues];
  'popup-discard': [];
}

/**
 * A choice among pictures:
 *
 *     this.connect(this.m_keys, 'onFilter', ({ keywords }) => this.m_keys.setData(this.#list(keywords)));
 *     this.m_keys.setData(this.#list());
 *     const key = await this.m_popups.show(this.m_keys, 'Ajouter une clé');
 *
 * A popup that is closed leaves its promise open: whoever awaits it goes on with a choice alone.
 */
export default class PictogramSelectionPopup<
  V = unknown,
> extends AbstractWidget<PictogramSelectionPopupEvents> {
  override templateString = template;
  override widgets = { Popup, FilterList, PictogramStrip };
  m_popup!: Popup;
  m_filters!: FilterList;
  m_strip!: PictogramStrip<V>;
  #choice: Slot<V> | undefined;

  protected override init(): void {
    this.m_filters.addSearchBoxFilter('keywords');
    this.m_popup.closeActionsFunction = () => this.m_filters.clear();
    this.m_popup.disableActionBar(true);
    this.connect(this.m_popup, 'popup-shown', () => this.m_strip.scrollToStart());
    this.connect(this.m_popup, 'popup-discard', 'popup-discard');
    this.connect(this.m_filters, 'onFilter', (filters) => this.#filter(filters));
    this.connect(this.m_strip, 'onClickPictogram', ({ data }) => this.#choose(data as V));
  }

  /** The tiles, in their order; the colour is for those without one. */
  setData(items: readonly SelectionItem<V>[], color?: string | null): void {
    this.m_strip.records = items.map(({ value, ...item }) => ({
      ...item,
      color: item.color || color,
      data: value,
    }));
  }

  /** Resolves with the value of the chosen tile. Shown again before a choice, only the last promise counts. */
  show(title: Content): Promise<V> {
    this.m_strip.scrollToStart();
    this.m_popup.title = title;
    this.m_popup.show();
    this.#choice = new Slot();
    return this.#choice.promise;
  }

  hide(): void {
    this.m_popup.hide();
  }

  addStandardFilter(name: string, label: Content, color?: string | null, excluded?: readonly string[]): void {
    this.m_filters.addStandardFilter(name, label, color, excluded);
  }

  setFilterCheckboxChecked(name: string, checked: boolean): void {
    this.m_filters.setCheckboxChecked(name, checked);
  }

  disableActionBar(disabled: boolean): void {
    this.m_popup.disableActionBar(disabled);
  }

  repositioning(): void {
    this.m_popup.repositioning();
  }

  removeBlackLayer(): void {
    this.m_popup.removeBlackLayer();
  }

  restoreBlackLayer(): void {
    this.m_popup.restoreBlackLayer();
  }

  #choose(value: V): void {
    this.hide();
    this.#choice?.resolve(value);
  }

  /** What was typed just before the choice is reported after it, when nobody looks at the tiles any more. */
  #filter(filters: FilterValues): void {
    if (!this.m_popup.shown) return;
    this.m_strip.scrollToStart();
    this.emit('onFilter', filters);
  }
}

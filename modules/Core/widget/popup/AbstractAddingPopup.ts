import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Events } from 'platform/toolkit/Evented';
import type { PictogramRecord } from '../PictogramList';
import SearchField from '../SearchField';
import PictogramStrip from '../selection/PictogramStrip';
import Popup from './Popup';
import template from './template/AbstractAddingPopup.html?raw';

/** What can be added: its tile, and whatever else its owner knows of it. */
export type Addable = Omit<PictogramRecord, 'data'>;

/**
 * Something to add, found by its name or code. The owner answers a search with other tiles, and hides the popup when it
 * has what it wants. The last touched tile stays marked until then.
 */
export default abstract class AbstractAddingPopup<
  T extends Addable,
  E extends Events,
> extends AbstractWidget<E> {
  override templateString = template;
  override widgets = { Popup, SearchField, PictogramStrip };
  m_popup!: Popup<'popup-cancel'>;
  m_search!: SearchField;
  m_pictogramList!: PictogramStrip<T>;

  protected override init(): void {
    // Out of sight, nothing scrolls.
    this.connect(this.m_popup, 'popup-shown', () => this.reset());
    this.connect(this.m_search, 'search', (keywords) => this.searched(keywords));
    this.connect(this.m_pictogramList, 'onClickPictogram', ({ data: touched }) => {
      if (!touched) return;
      this.m_pictogramList.mark((data) => data === touched);
      this.chosen(touched);
    });
  }

  /** The tiles, in their order and from the first, with none marked. */
  setData(items: readonly T[]): void {
    this.m_pictogramList.records = items.map((data) => ({ ...data, data }));
    this.m_pictogramList.scrollToStart();
  }

  clear(): void {
    this.setData([]);
  }

  /** Shows the first tiles again, with none marked. */
  reset(): void {
    this.m_pictogramList.scrollToStart();
    this.m_pictogramList.mark(() => false);
  }

  show(): void {
    this.m_popup.show();
  }

  hide(): void {
    this.m_popup.hide();
  }

  repositioning(): void {
    this.m_popup.repositioning();
  }

  /** Adds a tile behind the last. */
  protected addPictogram(data: T): void {
    this.m_pictogramList.add({ ...data, data });
  }

  protected abstract searched(keywords: string): void;
  protected abstract chosen(item: T): void;
}

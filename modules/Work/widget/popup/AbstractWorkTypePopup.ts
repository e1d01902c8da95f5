import Button from 'core/widget/Button';
import List from 'core/widget/List';
import Pictogram from 'core/widget/Pictogram';
import Popup from 'core/widget/popup/Popup';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Content } from 'platform/toolkit/markup';
import type { Events } from 'platform/toolkit/Evented';
import css from './design/AbstractWorkTypePopup.css?inline';

/** A tile, and what its choice answers. The image is an address. */
export interface TypeEntry<V> {
  readonly label: Content;
  readonly image?: string | null;
  readonly color?: string | null;
  readonly value: V;
}

/** What the choices of a type of work share: a popup with a search that its host answers. */
export default abstract class AbstractWorkTypePopup<E extends Events> extends AbstractWidget<E> {
  override css = css;
  override widgets = { Button, List, Popup };
  m_popup!: Popup;
  i_search!: HTMLInputElement;
  m_searchButton!: Button;

  protected override init(): void {
    this.m_popup.title = 'Choisir un type de travaux';
    this.m_popup.disableActionBar(true);
    this.connect(this.m_searchButton, 'clickButton', () => this.search(this.keywords));
    this.connect(this.i_search, 'keydown', ({ key }) => key === 'Enter' && this.search(this.keywords));
  }

  get keywords(): string {
    return this.i_search.value;
  }

  set keywords(text: string) {
    this.i_search.value = text;
  }

  hide(): void {
    this.m_popup.hide();
  }

  repositioning(): void {
    this.m_popup.repositioning();
  }

  protected abstract search(keywords: string): void;
}

export function tileOf<D>(
  { label, image, color }: TypeEntry<unknown>,
  data: D,
  byDefault?: string | null,
): Pictogram<D> {
  return Pictogram.create({ label, image, color: color || byDefault, data }) as Pictogram<D>;
}

/** Back at its start, empty and with nothing chosen. */
export function empty(row: List): void {
  row.reset();
  row.clear();
}

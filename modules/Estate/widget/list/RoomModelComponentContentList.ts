/*
 * Lists the components of a room model by building trade. Assigning roomModelComponents empties
 * the rows, sorts the lines and adds them in one pass, putting in a head when a trade turns up for
 * the first time. That works only because the sort brings the lines of a trade together: a line
 * stands under the last head added before it. Heads and lines are cloned from two templates of
 * their own.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent } from 'platform/toolkit/markup';
import ScrollableView from 'core/widget/ScrollableView';
import type RoomModelComponent from 'estate/model/entity/RoomModelComponent';
import css from './design/RoomModelComponentContentList.css?inline';
import template from './template/RoomModelComponentContentList.html?raw';
import headItem from './template/RoomModelComponentHeadItem.html?raw';
import item from './template/RoomModelComponentItem.html?raw';

type Row = Record<'quantity' | 'measurementUnit' | 'label' | 'localization' | 'place', HTMLElement>;

/** What a room made from a model would hold, under the heads of its building trades. */
export default class RoomModelComponentContentList extends AbstractWidget {
  override templateString = template;
  override css = css;
  override widgets = { ScrollableView };
  m_scrollableView!: ScrollableView;
  i_rows!: HTMLElement;

  /** The list is sorted in place. Lines without a trade come first, under no head. */
  set roomModelComponents(lines: RoomModelComponent[]) {
    this.clear();
    // Null counts as headed from the start, so lines without a trade get no head. For the trades
    // null, 4, 4, 7, heads are added before the first 4 and before the 7.
    const headed = new Set<number | null>([null]);
    for (const line of lines.sort(byTrade)) {
      const idTrade = line.get('component.buildingTrade.id');
      if (!headed.has(idTrade)) this.#addHead(tradeLabel(line));
      headed.add(idTrade);
      this.#addRow(line);
    }
  }

  clear(): void {
    this.reset();
    this.i_rows.replaceChildren();
  }

  /**
   * Deals with the scrolling only and leaves the rows in place; clear calls it and then removes
   * them.
   */
  reset(): void {
    this.m_scrollableView.scrollTo();
  }

  #addHead(label: string): void {
    const { node, attachPoint } = this.clonePrototype<Pick<Row, 'label'>>(headItem);
    attachPoint.label.textContent = label;
    this.i_rows.append(node);
  }

  #addRow(line: RoomModelComponent): void {
    const { node, attachPoint: row } = this.clonePrototype<Row>(item);
    const code = line.get('component.code');
    setContent(row.quantity, line.get('quantity'));
    setContent(row.measurementUnit, line.get('component.measurementUnit.code'));
    // A code "RB" with the label "Robinet" gives "(RB) Robinet". Without a code the brackets go
    // too, and a missing label adds nothing.
    setContent(row.label, `${code ? `(${code}) ` : ''}${line.get('component.label') ?? ''}`);
    setContent(row.localization, line.get('localization.label'));
    // The place is hidden as a whole, so nothing that surrounds the localization is left without
    // it.
    row.place.hidden = !line.get('localization.label');
    this.i_rows.append(node);
  }
}

/**
 * A missing trade gives an empty text, which sorts before any other; that is what brings those
 * lines to the top.
 */
function tradeLabel(line: RoomModelComponent): string {
  return line.get('component.buildingTrade.label') ?? '';
}

/** By character codes; the lines of two trades of one name don't mix. */
function byTrade(a: RoomModelComponent, b: RoomModelComponent): number {
  const [first, second] = [tradeLabel(a), tradeLabel(b)];
  if (first !== second) return first < second ? -1 : 1;
  // Number turns null into 0, so two lines without a trade compare as equal and keep the order
  // they were given in, as the sort is stable.
  return Number(a.get('component.buildingTrade.id')) - Number(b.get('component.buildingTrade.id'));
}

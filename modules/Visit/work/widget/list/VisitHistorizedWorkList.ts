/*
 * Shows past works in two layouts at once, filled from the one array given to the
 * `visitHistorizedWorks` setter. The setter empties both layouts, chooses between the table and
 * the empty notice, then clones two nodes for each work. Nothing has to be built again when the
 * layout changes.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import ScrollableView from 'core/widget/ScrollableView';
import type VisitHistorizedWork from 'visit/work/entity/VisitHistorizedWork';
import css from './design/VisitHistorizedWorkList.css?inline';
import landscapeItem from './template/VisitHistorizedWorkItemLandscape.html?raw';
import portraitItem from './template/VisitHistorizedWorkItemPortrait.html?raw';
import template from './template/VisitHistorizedWorkList.html?raw';

const DATES = ['issueDate', 'startDate', 'endDate'] as const;

/**
 * Both item templates must have these attach points, since one method fills either.
 */
type Item = Record<'location' | 'year' | 'number' | 'label' | (typeof DATES)[number], HTMLElement>;

/** The past works orders of a home, only to be read: the rows of a table sideways, boxes upright. */
export default class VisitHistorizedWorkList extends AbstractWidget {
  override templateString = template;
  override css = css;
  override widgets = { ScrollableView };
  m_scrollableView!: ScrollableView;
  i_table!: HTMLElement;
  i_rows!: HTMLElement;
  i_boxes!: HTMLElement;
  i_empty!: HTMLElement;

  set visitHistorizedWorks(works: readonly VisitHistorizedWork[]) {
    // A new array replaces the former works; without this they would pile up.
    this.clear();
    this.i_table.hidden = works.length === 0;
    this.i_empty.hidden = works.length > 0;
    for (const work of works) {
      this.i_rows.append(this.#makeItem(landscapeItem, work));
      this.i_boxes.append(this.#makeItem(portraitItem, work));
    }
  }

  reset(): void {
    this.m_scrollableView.scrollTo();
  }

  /**
   * Leaves the table and the empty notice as they are: the setter alone switches them.
   */
  clear(): void {
    this.reset();
    this.i_rows.replaceChildren();
    this.i_boxes.replaceChildren();
  }

  #makeItem(itemTemplate: string, work: VisitHistorizedWork): HTMLElement {
    const { node, attachPoint: item } = this.clonePrototype<Item>(itemTemplate);
    item.location.textContent = work.location;
    item.year.textContent = work.get('year');
    item.number.textContent = work.get('number');
    item.label.textContent = work.get('article.label');
    // The node is returned without waiting for the helper, so the dates may be written after the
    // other texts.
    void this.helper('date', (write) => {
      for (const date of DATES) item[date].textContent = write(work.get(date), 'dd/MM/yyyy');
    });
    return node;
  }
}

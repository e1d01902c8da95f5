/*
 * Shows works twice over, as table rows and as cards, and tells its host about sorting, changing
 * and deleting without doing any of these itself. `addWorks` creates both rows, connects their
 * buttons and gives them the same data; the pair is kept so that `clear` can destroy it. A sort
 * set from code goes through the header's tabs and comes back through `#sorted`, the same path as
 * a touch.
 */
import ScrollableView from 'core/widget/ScrollableView';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import type { WorksData } from './AbstractWorksRow';
import itemCss from './design/AbstractWorkItem.css?inline';
import css from './design/WorkDetailList.css?inline';
import template from './template/WorkDetailList.html?raw';
import WorkHeader from './WorkHeader';
import WorkItemLandscape from './WorkItemLandscape';
import WorkItemPortrait from './WorkItemPortrait';

/** Both show the same works: one is seen where there is room for a table, the other elsewhere. */
export interface Rows {
  readonly landscape: WorkItemLandscape;
  readonly portrait: WorkItemPortrait;
}

interface WorkDetailListEvents {
  /** Whoever fills the list sorts it. */
  'workDetailList-sort': [sort: 'repair' | 'work'];
  'workDetailList-modify': [row: WorkItemLandscape | WorkItemPortrait];
  'workDetailList-delete': [row: WorkItemLandscape | WorkItemPortrait];
}

/**
 * Translates the list's names for a sort into the types that the header expects.
 */
const TYPES = { repair: VISIT_WORK_TYPE.TENANT, work: VISIT_WORK_TYPE.WORK } as const;

/** The works of a visit as they are handed over, row by row. */
export default class WorkDetailList extends AbstractWidget<WorkDetailListEvents> {
  override templateString = template;
  override css = [itemCss, css];
  override widgets = { ScrollableView, WorkHeader };
  m_header!: WorkHeader;
  m_scrollableView!: ScrollableView;
  i_landscape!: HTMLElement;
  i_portrait!: HTMLElement;
  i_plain!: HTMLElement;

  /** What the last row was made of. */
  worksData: WorksData | undefined;
  #sort: string = 'repair';
  readonly #rows: Rows[] = [];

  protected override init(): void {
    this.connect(this.m_header, 'tenant-sort', () => this.#sorted('repair'));
    this.connect(this.m_header, 'work-sort', () => this.#sorted('work'));
  }

  get sortSelected(): string {
    return this.#sort;
  }

  /** Anything but "repair" and "work" leaves the tabs as they are. */
  set sortSelected(sort: string) {
    this.#sort = sort;
    // Selecting the tab leads to `#sorted`, which emits the sort and scrolls back. With another
    // name no tab is selected, so the scrolling is done here.
    if (sort === 'repair' || sort === 'work') this.m_header.typeDisplay = TYPES[sort];
    else this.resetScrollableViewPosition();
  }

  set sortEnabled(enabled: boolean) {
    // Checked at run time too: a value that is not a boolean changes nothing.
    if (typeof enabled === 'boolean') this.m_header.displaySort(enabled);
  }

  set displayLocation(shown: boolean) {
    if (typeof shown !== 'boolean') return;
    this.m_header.displayLocation(shown);
    // The header drops its column along with both boxes, so that heads and rows still match.
    for (const box of [this.i_landscape, this.i_portrait]) box.classList.toggle('no-location', !shown);
  }

  addWorks(data: WorksData): Rows {
    this.worksData = data;
    const landscape = this.place(WorkItemLandscape.create(), listIn(this.i_landscape));
    const portrait = this.place(WorkItemPortrait.create(), listIn(this.i_portrait));
    // The row goes along as the event's argument, so that the host knows which one was touched and
    // can read its `visitWorks`.
    this.connect(landscape, 'workItemLandscape-modifyClick', 'workDetailList-modify', landscape);
    this.connect(landscape, 'workItemLandscape-deleteClick', 'workDetailList-delete', landscape);
    this.connect(portrait, 'workItemPortrait-modifyClick', 'workDetailList-modify', portrait);
    this.connect(portrait, 'workItemPortrait-deleteClick', 'workDetailList-delete', portrait);
    // The rows are filled after their buttons are connected. Both get the same object, and each
    // passes a copy of it to `apply`.
    landscape.data = portrait.data = data;
    const rows = { landscape, portrait };
    this.#rows.push(rows);
    return rows;
  }

  clear(): void {
    // `splice(0)` empties the list and hands over its former content, so a second call finds
    // nothing left to destroy.
    for (const { landscape, portrait } of this.#rows.splice(0)) {
      landscape.destroy();
      portrait.destroy();
    }
  }

  resetScrollableViewPosition(): void {
    this.m_scrollableView.scrollTo();
  }

  /** True takes the cards out of the scrolling area, for a host that scrolls by itself. */
  simplePortraitDisplay(simple: boolean): void {
    // `append` moves the node, so the cards, their connections and their contents stay the same
    // ones.
    (simple ? this.i_plain : this.m_scrollableView.domNode).append(this.i_portrait);
  }

  #sorted(sort: 'repair' | 'work'): void {
    this.#sort = sort;
    this.emit('workDetailList-sort', sort);
    this.resetScrollableViewPosition();
  }
}

/**
 * Rows go into the first element inside the box, or into the box itself when it has none.
 */
function listIn(box: HTMLElement): Element {
  return box.firstElementChild ?? box;
}

/*
 * Offers two tabs for the sort above the column heads, and turns the selection of a tab into
 * `tenant-sort` or `work-sort`. A selection made through `typeDisplay` emits as a touch does, and
 * `WorkDetailList` relies on that to have a single path for sorting.
 */
import Tab from 'core/widget/tab/Tab';
import type TabItem from 'core/widget/tab/TabItem';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import VISIT_WORK_TYPE from 'work/const/VISIT_WORK_TYPE';
import columns from './design/columns.css?inline';
import css from './design/WorkHeader.css?inline';
import template from './template/WorkHeader.html?raw';

const TAB_ITEM_LABEL = { TENANT: 'Rep. Loc.', WORK: 'Travaux' } as const;

/** A tab has been selected, by a touch or by `typeDisplay`. */
interface WorkHeaderEvents {
  onSort: [item: TabItem];
  'tenant-sort': [];
  'work-sort': [];
}

/** Above the list of works: the choice between tenant repairs and works orders, and the heads of the columns. */
export default class WorkHeader extends AbstractWidget<WorkHeaderEvents> {
  static readonly TAB_ITEM_LABEL = TAB_ITEM_LABEL;

  override templateString = template;
  override css = [columns, css];
  override widgets = { Tab };
  m_tab!: Tab;
  i_columns!: HTMLElement;
  #tenant!: TabItem;
  #work!: TabItem;

  protected override _initDefault(): void {
    this.#tenant = this.m_tab.addTabItem(TAB_ITEM_LABEL.TENANT);
    this.#work = this.m_tab.addTabItem(TAB_ITEM_LABEL.WORK);
    // Selected before the connection is made, so the initial choice emits nothing. The tabs must
    // exist first, since the setter picks one of them.
    this.typeDisplay = VISIT_WORK_TYPE.TENANT;
    this.connect(this.m_tab, 'onClickItem', (item) => {
      this.emit('onSort', item);
      this.emit(item === this.#work ? 'work-sort' : 'tenant-sort');
    });
  }

  set typeDisplay(type: string) {
    // Whatever is not the type for works orders selects the tenant's tab.
    this.m_tab.selectTabItem(type === VISIT_WORK_TYPE.WORK ? this.#work : this.#tenant);
  }

  set sortDisplayMode(mode: Tab['tabMode']) {
    this.m_tab.tabMode = mode;
  }

  displaySort(shown: boolean): void {
    this.m_tab.visible = shown;
  }

  displayTableHeader(shown: boolean): void {
    this.i_columns.classList.toggle('ov-hidden', !shown);
  }

  displayLocation(shown: boolean): void {
    this.domNode.classList.toggle('no-location', !shown);
  }
}

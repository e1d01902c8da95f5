import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Content } from 'platform/toolkit/markup';
import css from './design/Tab.css?inline';
import TabItem from './TabItem';
import template from './template/Tab.html?raw';

const TAB_MODE = { TOP: 'ov-top-tab', SWITCH: 'ov-switch-tab' } as const;

interface TabEvents {
  /** An item was selected, by a touch or by the program. */
  onClickItem: [item: TabItem];
}

/**
 * A strip of items of which one is selected; the owner shows what belongs to it.
 *
 *     this.connect(this.m_tab, 'onClickItem', (item) => this.#show(item));
 *     this.m_tab.selectTabItem(this.m_tab.addTabItem('Locataire'));
 */
export default class Tab extends AbstractWidget<TabEvents> {
  static readonly TAB_MODE = TAB_MODE;

  override templateString = template;
  override css = css;
  #selected: TabItem | undefined;

  protected override _initDefault(): void {
    this.tabMode = TAB_MODE.SWITCH;
  }

  /** Index tabs, or the joined halves of a switch. */
  set tabMode(mode: (typeof TAB_MODE)[keyof typeof TAB_MODE]) {
    this.domNode.classList.remove(...Object.values(TAB_MODE));
    this.domNode.classList.add(mode);
  }

  addTabItem(label: Content): TabItem {
    const item = this.place(TabItem.create({ label }));
    this.connect(item.domNode, 'click', () => this.selectTabItem(item));
    return item;
  }

  selectTabItem(item: TabItem): void {
    if (this.#selected) this.#selected.selected = false;
    this.#selected = item;
    item.selected = true;
    this.emit('onClickItem', item);
  }
}

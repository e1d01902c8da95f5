import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type { Content } from 'platform/toolkit/markup';
import css from './design/Tab.css?inline';
import TabItem from './TabItem';
import { followKey, markSelected, tiePanel } from './tablist';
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
 *     this.m_tab.selectTabItem(this.m_tab.addTabItem('Locataire', this.i_tenant));
 */
export default class Tab extends AbstractWidget<TabEvents> {
  static readonly TAB_MODE = TAB_MODE;

  override templateString = template;
  override css = css;
  readonly #panels = new Map<TabItem, HTMLElement>();
  #selected: TabItem | undefined;

  protected override _initDefault(): void {
    this.tabMode = TAB_MODE.SWITCH;
  }

  protected override init(): void {
    this.connect(this.domNode, 'keydown', (event) => followKey(this.domNode, event));
  }

  /** Index tabs, or the joined halves of a switch. */
  set tabMode(mode: (typeof TAB_MODE)[keyof typeof TAB_MODE]) {
    this.domNode.classList.remove(...Object.values(TAB_MODE));
    this.domNode.classList.add(mode);
  }

  /** The panel is where the owner shows what belongs to the item: screen readers tie the two together. */
  addTabItem(label: Content, panel?: HTMLElement): TabItem {
    const item = this.place(TabItem.create({ label }));
    this.connect(item.domNode, 'click', () => this.selectTabItem(item));
    if (panel) {
      this.#panels.set(item, panel);
      tiePanel(item.domNode, panel);
    }
    if (this.#selected) item.domNode.tabIndex = -1;
    return item;
  }

  selectTabItem(item: TabItem): void {
    if (this.#selected) this.#selected.selected = false;
    this.#selected = item;
    item.selected = true;
    markSelected(this.domNode, item.domNode, this.#panels.get(item));
    this.emit('onClickItem', item);
  }
}

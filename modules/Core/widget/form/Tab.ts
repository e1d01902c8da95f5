import TabContainer from '../tab/TabContainer';
import AbstractFormContainer, { type FormElement } from './AbstractFormContainer';
import template from './template/Tab.html?raw';

/** Shows one of its containers at a time, each under a tab that bears its name. */
export default class Tab extends AbstractFormContainer {
  override templateString = template;
  override widgets = { TabContainer };
  m_tabs!: TabContainer;
  readonly #tabs: AbstractFormContainer[] = [];

  protected override init(): void {
    this.connect(this.m_tabs, 'tab-changed', (position) => this.#picked(position));
  }

  /** Shows or hides the title of a tab. */
  setVisibleTab(tab: AbstractFormContainer, visible: boolean): void {
    this.m_tabs.setVisibleTab(tab, visible);
  }

  /** Brings the first tab with a mistake into sight. */
  override isValid(): boolean {
    const mistaken = this.#tabs.findIndex((tab) => !tab.isValid());
    if (mistaken >= 0) this.m_tabs.showTab(mistaken);
    return super.isValid();
  }

  override clear(): void {
    super.clear();
    this.m_tabs.showTab(0);
  }

  /** Only containers can be shown as tabs. */
  protected override show(child: FormElement): void {
    if (!(child instanceof AbstractFormContainer)) return;
    this.#tabs.push(child);
    this.m_tabs.addTab(child.getModel()?.getName(), child);
  }

  /** Mistakes are marked in the tab in sight alone. */
  #picked(position: number): void {
    for (const tab of this.#tabs) tab.removeError();
    this.#tabs[position]?.isValid();
  }
}

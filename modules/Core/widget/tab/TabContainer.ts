import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { widgetOf } from 'platform/toolkit/Widget';
import css from './design/TabContainer.css?inline';
import { followKey, markSelected, tiePanel } from './tablist';
import template from './template/TabContainer.html?raw';

type TabContent = AbstractWidget | HTMLElement;

interface Pane {
  readonly title: HTMLButtonElement;
  readonly content: TabContent;
}

interface TabContainerEvents {
  /** The inspector touched the title at this position. */
  'tab-changed': [position: number];
}

/**
 * Contents of which one is shown, each under its title. A template declares them inside the container:
 *
 *     <div data-ov-type="TabContainer">
 *       <div data-ov-title="Composants">…</div>
 *       <div data-ov-title="Métrés">…</div>
 *     </div>
 */
export default class TabContainer extends AbstractWidget<TabContainerEvents> {
  override templateString = template;
  override css = css;
  i_tabs!: HTMLElement;
  readonly #panes: Pane[] = [];
  #current: Pane | undefined;

  protected override init(): void {
    this.connect(this.i_tabs, 'keydown', (event) => followKey(this.i_tabs, event));
    for (const node of [...this.containerNode.children] as HTMLElement[]) {
      const title = node.dataset['ovTitle'];
      delete node.dataset['ovTitle'];
      const widget = widgetOf(node);
      this.addTab(title, widget instanceof AbstractWidget ? widget : node);
    }
  }

  /** Adds a content under a title; one that is there already stays as it is. */
  addTab(title: string | null | undefined, content: TabContent): this {
    if (this.#find(content)) return this;
    const pane = { title: makeTitle(title), content };
    this.connect(pane.title, 'click', () => this.#touched(pane));
    this.#panes.push(pane);
    this.i_tabs.append(pane.title);
    tiePanel(pane.title, this.containerNode);
    display(content, false);
    if (content instanceof AbstractWidget) this.place(content);
    else this.containerNode.append(content);
    if (!this.#current) this.#show(pane);
    return this;
  }

  setTitle(position: number, title?: string | null): void {
    const pane = this.#panes[position];
    if (pane) pane.title.textContent = title ?? '';
  }

  /** Shows the content at a position; a text that is no number stands for the first. */
  showTab(position: number | string): void {
    const pane = this.#panes[Math.trunc(Number(position)) || 0];
    if (pane) this.#show(pane);
  }

  /** Hides the title of a content or shows it again; either way another content comes into sight. */
  setVisibleTab(content: TabContent, visible: boolean): void {
    const pane = this.#find(content);
    if (!pane) return;
    const other = this.#panes.find((each) => each !== pane && !each.title.classList.contains('ov-hidden'));
    if (other) this.#show(other);
    pane.title.classList.toggle('ov-hidden', !visible);
  }

  #find(content: TabContent): Pane | undefined {
    return this.#panes.find((pane) => pane.content === content);
  }

  #touched(pane: Pane): void {
    this.#show(pane);
    this.emit('tab-changed', this.#panes.indexOf(pane));
  }

  #show(pane: Pane): void {
    if (this.#current) display(this.#current.content, false);
    this.#current = pane;
    display(pane.content, true);
    for (const { title } of this.#panes) title.classList.toggle('selected', title === pane.title);
    markSelected(this.i_tabs, pane.title, this.containerNode);
  }
}

function makeTitle(text: string | null | undefined): HTMLButtonElement {
  const title = document.createElement('button');
  title.type = 'button';
  title.className = 'ov-tab-wrapper ov-label ov-pressable';
  title.setAttribute('role', 'tab');
  title.setAttribute('aria-selected', 'false');
  title.tabIndex = -1;
  title.textContent = text ?? '';
  return title;
}

function display(content: TabContent, shown: boolean): void {
  if (content instanceof AbstractWidget) content.visible = shown;
  else content.classList.toggle('ov-hidden', !shown);
}

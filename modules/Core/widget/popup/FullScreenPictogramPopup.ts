import { setContent, type Content } from 'platform/toolkit/markup';
import type Widget from 'platform/toolkit/Widget';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Button from '../Button';
import focusMistake from '../form/focusMistake';
import List from '../List';
import Pictogram from '../Pictogram';
import SearchField from '../SearchField';
import { NO_RESULT } from '../selection/PictogramStrip';
import { ClosedError } from './closed';
import css from './design/FullScreenPictogramPopup.css?inline';
import Modal from './Modal';
import type { SelectionItem } from './PictogramSelectionPopup';
import Slot from './Slot';
import template from './template/FullScreenPictogramPopup.html?raw';

/** A tile of the side list; its picture is given by its address. */
export interface PanelItem<V> extends Omit<SelectionItem<V>, 'image'> {
  readonly image?: string | null;
}

interface FullScreenPictogramPopupEvents {
  /** The inspector searches: the owner answers with other tiles. */
  onSearch: [keywords: string];
  /** The choice is valid; what the panel shows still stands. */
  onSubmit: [];
}

/**
 * A panel over the whole screen: tiles at the side, and beside them what the choice is about. The submit button
 * answers the promise of `show`, the cross fails it with a `ClosedError`.
 */
export default class FullScreenPictogramPopup<
  V = unknown,
> extends AbstractWidget<FullScreenPictogramPopupEvents> {
  override templateString = template;
  override css: string | readonly string[] = css;
  override widgets = { Button, List, SearchField };
  declare domNode: HTMLDialogElement;
  i_menu!: HTMLButtonElement;
  i_title!: HTMLElement;
  i_close!: HTMLButtonElement;
  i_content!: HTMLElement;
  i_actionBar!: HTMLElement;
  i_noTile!: HTMLElement;
  m_list!: List<Pictogram<V>>;
  m_search!: SearchField;
  m_submit!: Button;

  /** Keeps the panel open as long as it says no. */
  validationFunction: (() => boolean) | undefined;
  /** The tile touched last since the panel was shown. */
  protected selected: Pictogram<V> | undefined;
  #answer: Slot<V | undefined> | undefined;
  #modal!: Modal;

  protected override init(): void {
    this.#modal = new Modal(this.domNode, () => this.domNode.focus());
    this.m_submit.label = 'OK';
    this.m_list.i_footer.append(this.i_noTile);
    this.connect(this.i_menu, 'click', () => this.toggleMenu());
    this.connect(this.i_close, 'click', () => this.#close());
    this.connect(this.domNode, 'cancel', (event) => {
      event.preventDefault();
      this.#close();
    });
    this.connect(this.m_list, 'onClickItem', (tile) => this.selectTile(tile));
    this.connect(this.m_submit, 'clickButton', () => this.#submit());
    this.connect(this.m_search, 'search', () => this.#search());
  }

  get title(): Content {
    return this.i_title.textContent;
  }

  set title(title: Content) {
    setContent(this.i_title, title);
    this.domNode.setAttribute('aria-label', this.i_title.textContent);
  }

  get directive(): Content {
    return this.m_search.directive;
  }

  /** What the inspector is to look for. */
  set directive(directive: Content) {
    this.m_search.directive = directive;
  }

  get keywords(): string {
    return this.m_search.keywords;
  }

  set keywords(keywords: string) {
    this.m_search.keywords = keywords;
  }

  /** The tiles, in their order; the colour is for those without one. */
  setData(items: readonly PanelItem<V>[], color?: string | null): void {
    this.m_list.clear();
    this.i_noTile.textContent = items.length > 0 ? '' : NO_RESULT;
    for (const { value, ...item } of items) {
      this.m_list.addItem(
        Pictogram.create({ ...item, color: item.color || color, data: value }) as Pictogram<V>,
      );
    }
  }

  /** Resolves with the value of the tile touched last. */
  show(title: Content, directive: Content, submitLabel: Content): Promise<V | undefined> {
    this.selected = undefined;
    this.domNode.classList.remove('hide');
    this.m_submit.label = submitLabel;
    this.apply({ title, directive });
    this.#modal.open();
    // Out of sight, nothing scrolls.
    this.m_list.reset();
    for (const area of [this.i_content, this.i_content.parentElement]) area?.scrollTo(0, 0);
    this.#answer = new Slot();
    return this.#answer.promise;
  }

  /** The promise stays as it is. */
  hide(): void {
    this.#modal.close();
    this.m_list.reset();
  }

  /** Adds a widget to what the panel shows beside the tiles. */
  addContent(widget: Widget, position: 'first' | 'last' = 'last'): void {
    this.place(widget, this.i_content, position === 'first' ? this.i_content.firstChild : null);
  }

  /** Takes away the content, whose widgets may be added again, and the tiles. */
  clear(): void {
    this.i_content.replaceChildren();
    this.m_list.clear();
  }

  override uninitialize(): void {
    this.#modal.close();
    super.uninitialize();
  }

  /** Held upright, the screen shows the tiles or leaves all of its room to the content. */
  protected toggleMenu(): void {
    this.domNode.classList.toggle('hide');
  }

  protected selectTile(tile: Pictogram<V>): void {
    this.selected = tile;
  }

  #submit(): void {
    if (this.validationFunction && !this.validationFunction()) return focusMistake(this.i_content);
    this.emit('onSubmit');
    this.#answer?.resolve(this.selected?.data);
    this.hide();
  }

  #close(): void {
    this.#answer?.reject(new ClosedError());
    this.hide();
  }

  /** The tiles are the answer to a search, so they come into sight. */
  #search(): void {
    this.domNode.classList.remove('hide');
    this.emit('onSearch', this.keywords);
    this.keywords = '';
  }
}

/*
 * A card widget whose title bar can fold its content. The `show` and `hide` classes on the root
 * node hold the folded state, and the start state, the toggling and the accessibility attribute
 * are all worked out from them. Clicks and keys on the bar end in `show` or `hide`, which share
 * one folding method. Titles and children likewise share one placing method, which treats widgets
 * and plain content differently.
 */
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import Widget, { type Settings } from 'platform/toolkit/Widget';
import css from './design/Block.css?inline';
import template from './template/Block.html?raw';

const HEADBAR_STYLE = {
  MAIN_BLUE: 'main-blue-style',
  FULL_BLUE: 'full-blue-style',
  GREY: 'grey-style',
  BASIC: 'basic-style',
} as const;

/** Where a widget goes: among the children of a node, at a position of theirs, or beside the node itself. */
export type Placement = 'first' | 'last' | 'only' | 'before' | 'after' | 'replace' | number;

/**
 * The DOM method behind each placement word; a numeric placement has no entry and is handled apart
 * in `#put`.
 */
const METHODS = {
  first: 'prepend',
  last: 'append',
  only: 'replaceChildren',
  before: 'before',
  after: 'after',
  replace: 'replaceWith',
} as const;

/**
 * A card with a title bar. With `toggle`, a touch on the bar folds and unfolds what stands below it.
 *
 *     Block.create({ title: 'Composants', toggle: true, headBarClass: Block.HEADBAR_STYLE.GREY });
 */
export default class Block extends AbstractWidget {
  static readonly HEADBAR_STYLE = HEADBAR_STYLE;

  override templateString = template;
  override css = css;
  i_headBar!: HTMLElement;
  i_titleLeft!: HTMLElement;
  i_titleMain!: HTMLElement;
  i_titleRight!: HTMLElement;
  i_addonLeft!: HTMLElement;
  i_addonRight!: HTMLElement;
  i_detail!: HTMLElement;

  /** True once shown, false once hidden. */
  display: boolean | undefined = undefined;
  #toggle = false;
  #initToggleShow = true;
  #blockClass = '';

  protected override init(): void {
    // Assigning the value to itself runs the setter, which gives the root node its first `show` or
    // `hide` class. If one is already there, the state stays as it is.
    this.initToggleShow = this.#initToggleShow;
    this.connect(this.i_headBar, 'click', () => this.#touched());
    this.connect(this.i_headBar, 'keydown', (event) => this.#keyPressed(event));
  }

  configure(settings: Settings<this>): this {
    return this.apply(settings);
  }

  /**
   * `display` is set here and in `hide`, not in `#fold`, so it stays undefined while the block has
   * only its starting state.
   */
  show(): void {
    this.#fold(false);
    this.display = true;
  }

  hide(): void {
    this.#fold(true);
    this.display = false;
  }

  addChild(child: Widget | Content, placement?: Placement): void {
    this.#put(child, this.containerNode, placement);
  }

  get toggle(): boolean {
    return this.#toggle;
  }

  set toggle(toggle: boolean) {
    this.#toggle = toggle;
    // 0 lets the keyboard reach the bar, which `#keyPressed` depends on; -1 takes it out of the
    // tab order.
    this.i_headBar.tabIndex = toggle ? 0 : -1;
    if (toggle) this.i_headBar.setAttribute('role', 'button');
    else this.i_headBar.removeAttribute('role');
    // The expanded state is announced only while toggling is on, so it has to follow this change.
    this.#tellFolded();
  }

  get initToggleShow(): boolean {
    return this.#initToggleShow;
  }

  /** How the block starts; without effect once it has. */
  set initToggleShow(shown: boolean) {
    this.#initToggleShow = shown;
    // Either class means that the block has started, and a later change must not fold or unfold it
    // under the user.
    if (!this.domNode.matches('.show, .hide')) this.#fold(!shown);
  }

  get selected(): boolean {
    return this.domNode.classList.contains('selected');
  }

  set selected(selected: boolean) {
    this.domNode.classList.toggle('selected', selected);
  }

  get title(): Widget | Content {
    // Reads back text only: a widget set as title comes back as the words it shows. The left and
    // right titles do the same.
    return this.i_titleMain.textContent;
  }

  set title(title: Widget | Content) {
    this.setTitle(title);
  }

  setTitle(title: Widget | Content, placement?: Placement): void {
    this.#put(title, this.i_titleMain, placement);
  }

  get titleLeft(): Widget | Content {
    return this.i_titleLeft.textContent;
  }

  set titleLeft(title: Widget | Content) {
    this.setTitleLeft(title);
  }

  setTitleLeft(title: Widget | Content, placement?: Placement): void {
    this.#put(title, this.i_titleLeft, placement);
  }

  get titleRight(): Widget | Content {
    return this.i_titleRight.textContent;
  }

  set titleRight(title: Widget | Content) {
    this.setTitleRight(title);
  }

  setTitleRight(title: Widget | Content, placement?: Placement): void {
    this.#put(title, this.i_titleRight, placement);
  }

  set addon(text: Content) {
    this.setAddon(text);
  }

  /** A word beside the title. */
  setAddon(text: Content, side: 'left' | 'right' = 'right'): void {
    setContent(side === 'left' ? this.i_addonLeft : this.i_addonRight, text);
  }

  get blockClass(): string {
    return this.#blockClass;
  }

  set blockClass(style: string) {
    this.#blockClass = style;
    // Takes a single class name: `classList.add` throws on an empty text or one with a space.
    // Earlier classes stay, while the getter returns the last one. The class setters below add in
    // the same way.
    this.domNode.classList.add(style);
  }

  set headBarClass(style: string) {
    this.i_headBar.classList.add(style);
  }

  set titleLeftClass(style: string) {
    this.i_titleLeft.classList.add(style);
  }

  set titleMainClass(style: string) {
    this.i_titleMain.classList.add(style);
  }

  set titleRightClass(style: string) {
    this.i_titleRight.classList.add(style);
  }

  set addonLeftClass(style: string) {
    this.i_addonLeft.classList.add(style);
  }

  set addonRightClass(style: string) {
    this.i_addonRight.classList.add(style);
  }

  set detailClass(style: string) {
    this.i_detail.classList.add(style);
  }

  #put(content: Widget | Content, target: Element, placement: Placement = 'last'): void {
    // The placement counts for widgets only; plain content is handed to `setContent` without it.
    if (!(content instanceof Widget)) return setContent(target, content);
    const { domNode } = this.adopt(content);
    // The number counts child elements, not text nodes. With three children, 1 inserts before the
    // second, while 3 or more finds no child and the null puts the widget at the end.
    if (typeof placement === 'number') target.insertBefore(domNode, target.children[placement] ?? null);
    else target[METHODS[placement]](domNode);
  }

  #fold(folded: boolean): void {
    // The second argument forces each class on or off, so exactly one of the two stands afterwards
    // and repeating the same call changes nothing.
    this.domNode.classList.toggle('hide', folded);
    this.domNode.classList.toggle('show', !folded);
    this.#tellFolded();
  }

  /** Only of a bar that folds what is below it. */
  #tellFolded(): void {
    const isFolded = this.domNode.classList.contains('hide');
    // Null removes the attribute, so a bar that does not fold is not announced as expandable.
    this.i_headBar.ariaExpanded = this.#toggle ? String(!isFolded) : null;
  }

  #touched(): void {
    if (!this.#toggle) return;
    if (this.domNode.classList.contains('show')) this.hide();
    else this.show();
  }

  #keyPressed(event: KeyboardEvent): void {
    // Keys pressed in an element inside the bar bubble up to here; they belong to that element and
    // must not fold the block.
    if (event.target !== this.i_headBar || !['Enter', ' '].includes(event.key)) return;
    // Without this, the space key would also scroll the page.
    event.preventDefault();
    this.#touched();
  }
}

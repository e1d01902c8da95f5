import AbstractWidget from 'read-only/AbstractWidget';
import { setContent, type Content } from 'platform/toolkit/markup';
import css from './design/Button.css?inline';
import { draw, nameOf } from './drawings';
import { PRESSED_TIME, showPressed } from './pressed';
import { valueIn } from './tables';
import template from './template/Button.html?raw';

const COLOR = { GREY: 'grey', GREEN: 'green', BLACK: 'black', RED: 'red', WHITE: 'white' } as const;

const ICON = {
  CHECK: 'iconCheck',
  CROSS: 'iconCross',
  LOOK: 'iconLook',
  PLUS: 'iconPlus',
  ADD: 'iconPlus',
  MINUS: 'iconMinus',
  TRASH: 'iconTrash',
  MODIFY: 'iconModify',
  EDIT: 'iconModify',
  DELETE: 'iconModify',
  RIGHT_ARROW: 'iconRightArrow',
  DOWN_ARROW: 'iconDownArrow',
  HOUSE: 'orvane-icon-homeWhite',
  WRENCH: 'iconWrench',
  COMMENT: 'iconBubble',
  SORT: 'iconSort',
  NOTEBOOK: 'iconNotebook',
  HISTORY: 'iconHistory',
  WRAP: 'iconWrap',
  UNWRAP: 'iconUnwrap',
  PHOTO: 'iconPhoto',
  ZOOM: 'iconZoom',
  COPY: 'iconCopy',
  MENU: 'iconMenu',
  RESUME: 'iconResume',
  CALCULATOR: 'iconCalculator',
} as const;

const SIZE = { MAX: '100%', MIN: 'auto', AUTO: 'auto', INHERIT: 'inherit' } as const;

const TYPE: Readonly<Record<string, string | undefined>> = { FLAT: undefined, GRADIENT: 'gradient' };

/** A button announces the event that its `signal` names, with itself. */
export type ButtonEvents<S extends string = string> = { [signal in S]: [button: Button<S>] };

/**
 * The push control of every screen. Read-only mode hides it.
 *
 *     const button = Button.create({ label: 'Valider', icon: Button.ICON.CHECK, color: Button.COLOR.GREEN });
 *     this.connect(button, 'clickButton', () => this.#validate());
 */
export default class Button<S extends string = 'clickButton'> extends AbstractWidget<ButtonEvents<S>> {
  static readonly COLOR = COLOR;
  static readonly ICON = ICON;
  static readonly SIZE = SIZE;
  static readonly TYPE = TYPE;

  override templateString = template;
  override css: string | readonly string[] = css;
  declare domNode: HTMLButtonElement;
  i_icon: HTMLElement | undefined;

  /** The event that a touch announces. */
  signal: string = 'clickButton';
  /** False leaves out the pressed look that outlasts the touch. */
  clickTransition = true;
  /** Milliseconds of the pressed look. */
  time = PRESSED_TIME;

  #description = '';
  #color: string | undefined;
  #icon: string | undefined;
  #type: string | undefined;
  #clickingStyle = 'onClickDefault';
  #enabled = true;

  protected override _initDefault(): void {
    this.label = this.containerNode.textContent.trim() || 'Default';
    this.color = COLOR.BLACK;
    this.type = TYPE['GRADIENT'];
  }

  protected override init(): void {
    this.connect(this.domNode, 'click', () => this.#touched());
  }

  get label(): Content | false {
    return this.containerNode.textContent;
  }

  /** A false or empty label leaves the icon alone. */
  set label(label: Content | false) {
    const content = label === false ? '' : label;
    setContent(this.containerNode, content);
    this.domNode.classList.toggle('withText', this.containerNode.textContent !== '');
    this.#nameItself();
  }

  /** What the button does, for those who can't see its icon. */
  set description(text: string) {
    this.#description = text;
    this.#nameItself();
  }

  get icon(): string | undefined {
    return this.#icon;
  }

  set icon(icon: string | null | undefined) {
    this.#icon = valueIn(ICON, icon);
    if (this.i_icon) draw(this.i_icon, this.#icon);
    this.domNode.classList.toggle('withIcon', this.#icon !== undefined);
    this.#nameItself();
  }

  get color(): string | undefined {
    return this.#color;
  }

  set color(color: string | undefined) {
    this.#color = this.#swap(this.#color, color);
  }

  get type(): string | undefined {
    return this.#type;
  }

  /** Looked up in the TYPE table of the button's own class. */
  set type(type: string | undefined) {
    this.#type = this.#swap(this.#type, valueIn((this.constructor as typeof Button).TYPE, type));
  }

  get width(): string | number {
    return this.domNode.style.width || SIZE.AUTO;
  }

  /** A number counts pixels. */
  set width(width: string | number) {
    this.domNode.style.width = typeof width === 'number' ? `${width}px` : width;
  }

  get enabled(): boolean {
    return this.#enabled;
  }

  set enabled(enabled: boolean) {
    this.#enabled = enabled;
    this.domNode.disabled = !enabled;
    this.domNode.classList.toggle('disable', !enabled);
  }

  get highlight(): boolean {
    return this.domNode.classList.contains('highlight');
  }

  set highlight(highlight: boolean) {
    this.domNode.classList.toggle('highlight', highlight);
  }

  get thin(): boolean {
    return this.domNode.classList.contains('thin');
  }

  set thin(thin: boolean) {
    if (typeof thin === 'boolean') this.domNode.classList.toggle('thin', thin);
  }

  get display(): boolean {
    return this.visible;
  }

  set display(display: boolean) {
    this.visible = display;
  }

  get clickingStyle(): string {
    return this.#clickingStyle;
  }

  /** An empty style makes the button ignore touches. */
  set clickingStyle(style: string) {
    if (this.#clickingStyle) this.domNode.classList.remove(this.#clickingStyle);
    this.#clickingStyle = style;
  }

  show(): void {
    this.visible = true;
  }

  hide(): void {
    this.visible = false;
  }

  protected override readOnly(state: unknown): void {
    this.visible = !state;
  }

  #touched(): void {
    const style = this.#clickingStyle;
    if (!style || !this.#enabled) return;
    if (this.clickTransition) showPressed(this.domNode, style, this.time);
    this.emit(this.signal as S, this as never);
  }

  /** A button without text is named by what its icon means, unless it is told better. */
  #nameItself(): void {
    const name = this.#description || (this.containerNode.textContent ? '' : nameOf(this.#icon));
    if (name) this.domNode.setAttribute('aria-label', name);
    else this.domNode.removeAttribute('aria-label');
  }

  /** Changes one style class for another; returns the new one. */
  #swap(previous: string | undefined, next: string | undefined): string | undefined {
    if (previous) this.domNode.classList.remove(previous);
    if (next) this.domNode.classList.add(next);
    return next;
  }
}

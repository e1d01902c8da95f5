import { setContent, type Content } from 'platform/toolkit/markup';
import type { default as Widget, Settings } from 'platform/toolkit/Widget';
import AbstractWidget from 'orvane/mvc/AbstractWidget';
import Button from '../Button';
import { ClosedError } from './closed';
import css from './design/Popup.css?inline';
import Modal from './Modal';
import Slot from './Slot';
import template from './template/Popup.html?raw';

const COMMON_BUTTON = {
  CANCEL: { label: 'Annuler', color: Button.COLOR.GREY, signal: 'popup-cancel' },
  OK: { label: 'Ok', color: Button.COLOR.BLACK, signal: 'popup-ok' },
  CLOSE: { label: false, icon: Button.ICON.CROSS, color: Button.COLOR.GREY, signal: 'popup-close' },
} as const;

/** Milliseconds from `show` to the display: what the caller fills in meanwhile is there when the popup appears. */
const DISPLAY_DELAY = 100;

/** The cross announces `popup-discard`, each action button its own signal, and the popup that it has appeared. */
export type PopupEvents<S extends string = never> = { 'popup-discard': []; 'popup-shown': [] } & {
  [signal in S]: [];
};

export type ActionButton<S extends string> = Settings<Button> & { readonly signal: S };

/** One promise per button on the right, by its signal. */
export type Answers<S extends string> = { readonly [signal in S]: Promise<void> };

/**
 * What all popups share: the modal box with its title, cross, content and buttons. The browser keeps the focus
 * inside and gives it back. A derived class says what its `show` promises, and displays itself with `display`.
 */
export default abstract class AbstractPopup<S extends string = never> extends AbstractWidget<PopupEvents<S>> {
  static readonly COMMON_BUTTON = COMMON_BUTTON;
  readonly COMMON_BUTTON = COMMON_BUTTON;

  override templateString = template;
  override css: string | readonly string[] = css;
  declare domNode: HTMLDialogElement;
  i_title!: HTMLElement;
  i_close!: HTMLButtonElement;
  i_actionBar!: HTMLElement;
  i_left!: HTMLElement;
  i_right!: HTMLElement;

  /** Runs whenever the popup is hidden. */
  closeActionsFunction: (() => void) | undefined;

  /** Whether the Escape key and the device's way back, unlike the cross, leave the popup open this time. */
  holdsBack: (() => boolean) | undefined;

  /** For one that is answered hundreds of times a day: its outcome shows a frame before the page can be touched again. */
  vanishes = false;

  readonly #slots = new Map<string, Slot | undefined>();
  #modal!: Modal;
  #opening: ReturnType<typeof setTimeout> | undefined;

  protected override _initDefault(): void {
    this.#modal = new Modal(this.domNode, () => this.#appeared());
    this.title = 'Default';
  }

  protected override init(): void {
    this.connect(this.i_close, 'click', () => this.discard());
    this.connect(this.domNode, 'cancel', (event) => {
      // A file field in the content announces its own cancelling, which bubbles.
      if (event.target !== this.domNode) return;
      // One that can't be prevented closes the popup whatever is said here.
      const isHeld = event.cancelable && this.holdsBack?.();
      event.preventDefault();
      if (!isHeld) this.discard();
    });
    if (visualViewport) this.connect(visualViewport, 'resize', () => this.repositioning());
  }

  get title(): Content {
    return this.i_title.textContent;
  }

  set title(title: Content) {
    setContent(this.i_title, title);
    this.domNode.setAttribute('aria-label', this.i_title.textContent);
  }

  get message(): Content {
    return this.containerNode.textContent;
  }

  /** Takes the place of whatever the popup showed. */
  set message(message: Content) {
    setContent(this.containerNode, message);
  }

  /** Adds a widget below what the popup shows. */
  set content(widget: Widget) {
    this.place(widget);
  }

  get width(): string {
    return this.domNode.style.getPropertyValue('--width');
  }

  /** A length such as "50%" or "360px", kept until the next one. A phone gives a popup its whole width anyway. */
  set width(width: string) {
    this.domNode.style.setProperty('--width', width);
  }

  /** Whether the popup is on the page, or about to be. */
  get shown(): boolean {
    return this.domNode.open || this.#opening !== undefined;
  }

  /** The first button stands at the right edge, the next ones to its left. */
  addActionButtonRight(options: ActionButton<S>): Button {
    const button = this.#addButton(options, 'right', () => this.#slots.get(options.signal)?.resolve());
    this.i_right.prepend(button.domNode);
    this.#slots.set(options.signal, undefined);
    return button;
  }

  /** The first button stands at the left edge. A touch is announced, but answers no promise. */
  addActionButtonLeft(options: ActionButton<S>): Button {
    const button = this.#addButton(options, 'left', () => {});
    this.i_left.append(button.domNode);
    this.#slots.set(options.signal, undefined);
    return button;
  }

  /** Takes the popup away, or keeps it from appearing. Unanswered promises fail with a `ClosedError`. */
  hide(): void {
    clearTimeout(this.#opening);
    this.#opening = undefined;
    if (this.vanishes && !this.destroyed) this.#modal.vanish();
    else this.#modal.close();
    for (const slot of this.#slots.values()) slot?.reject(new ClosedError());
    this.closeActionsFunction?.();
  }

  disableTitle(disabled: boolean): void {
    this.i_title.classList.toggle('ov-hidden', disabled);
  }

  disableActionBar(disabled: boolean): void {
    this.i_actionBar.classList.toggle('ov-hidden', disabled);
  }

  /** Leaves the dimming of the screen to someone else, such as a popup manager. */
  removeBlackLayer(): void {
    this.domNode.classList.add('withoutLayer');
  }

  restoreBlackLayer(): void {
    this.domNode.classList.remove('withoutLayer');
  }

  /** Where the box stands on the screen, and its size. */
  getPosition(): DOMRect {
    return this.domNode.getBoundingClientRect();
  }

  /** Keeps the box, and the field in hand, above the keyboard of the device. */
  repositioning(): void {
    if (!this.domNode.open || !visualViewport) return;
    const keyboard = Math.max(0, innerHeight - visualViewport.height * visualViewport.scale);
    this.domNode.style.setProperty('--keyboard', `${keyboard}px`);
    const field = document.activeElement;
    if (field !== this.domNode && this.domNode.contains(field)) field?.scrollIntoView({ block: 'nearest' });
  }

  override uninitialize(): void {
    if (this.shown) this.hide();
    super.uninitialize();
  }

  /** Shows the popup a moment later; every button's promise starts anew. */
  protected display(): Answers<S> {
    for (const signal of this.#slots.keys()) this.#slots.set(signal, new Slot());
    clearTimeout(this.#opening);
    this.#opening = setTimeout(() => this.#open(), DISPLAY_DELAY);
    return Object.fromEntries(
      [...this.#slots].map(([signal, slot]) => [signal, slot?.promise]),
    ) as Answers<S>;
  }

  /** What the cross and the Escape key do. */
  protected discard(): void {
    this.emit('popup-discard', ...([] as never));
    this.hide();
  }

  #open(): void {
    this.#opening = undefined;
    this.#modal.open();
  }

  #appeared(): void {
    // Not the cross, which the browser would choose, nor a field, which would call the keyboard.
    if (!this.domNode.querySelector('[autofocus]')) this.domNode.focus();
    this.repositioning();
    this.emit('popup-shown', ...([] as never));
  }

  #addButton(options: ActionButton<S>, side: 'left' | 'right', answer: () => void): Button {
    const button = this.adopt(Button.create(options));
    button.domNode.classList.add(side);
    const touched = () => {
      this.emit(options.signal, ...([] as never));
      answer();
      // One that stays until its owner has saved is not asked twice.
      if (this.domNode.open) this.#modal.shield();
    };
    this.own((button as Button<string>).on(options.signal, touched));
    return button;
  }
}

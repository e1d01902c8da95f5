import AbstractWidget from 'orvane/mvc/AbstractWidget';
import type Widget from 'platform/toolkit/Widget';
import template from './template/ScrollableView.html?raw';

/** How far the content has been moved, in pixels. */
export interface ScrollPosition {
  readonly x: number;
  readonly y: number;
}

interface ScrollableViewEvents {
  /** The inspector begins to scroll. */
  beforeScroll: [];
}

/** Milliseconds without movement after which the next movement counts as a new one. */
const PAUSE = 150;

/** An area whose content scrolls as the device scrolls everything else, with its own inertia. */
export default class ScrollableView extends AbstractWidget<ScrollableViewEvents> {
  override templateString = template;
  #lastMove = -PAUSE;
  /** Where the program has put the content, until the browser tells of that movement. */
  #placed: ScrollPosition | null = null;

  protected override init(): void {
    this.connect(this.domNode, 'scroll', () => this.#moved());
  }

  /** "h" scrolls sideways. */
  get scrollDir(): 'h' | 'v' {
    return this.domNode.classList.contains('horizontal') ? 'h' : 'v';
  }

  set scrollDir(direction: 'h' | 'v') {
    this.domNode.classList.toggle('horizontal', direction === 'h');
  }

  get height(): string {
    return this.domNode.style.height;
  }

  /** A length of the style sheets, such as "150px". */
  set height(height: string) {
    this.domNode.style.height = height;
  }

  get disableTouchScroll(): boolean {
    return this.domNode.classList.contains('disabled');
  }

  /** True holds the content where it is. */
  set disableTouchScroll(disabled: boolean) {
    this.domNode.classList.toggle('disabled', disabled);
  }

  /** Without a position, goes back to the start. */
  scrollTo({ x = 0, y = 0 }: Partial<ScrollPosition> = {}): void {
    this.domNode.scrollTo({ left: x, top: y, behavior: 'instant' });
    this.#placed = this.getPos();
  }

  getPos(): ScrollPosition {
    return { x: this.domNode.scrollLeft, y: this.domNode.scrollTop };
  }

  addChild<W extends Widget>(child: W): W {
    return this.place(child);
  }

  show(): void {
    this.visible = true;
  }

  hide(): void {
    this.visible = false;
  }

  #moved(): void {
    const { x, y } = this.getPos();
    const isByProgram = this.#placed?.x === x && this.#placed.y === y;
    this.#placed = null;
    if (isByProgram) return;
    const now = performance.now();
    const begins = now - this.#lastMove > PAUSE;
    this.#lastMove = now;
    if (begins) this.emit('beforeScroll');
  }
}

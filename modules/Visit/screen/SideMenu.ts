import type { Connected } from 'platform/toolkit/Connected';
import { handle, type Handle } from 'platform/toolkit/Handle';
import { openLayer } from 'orvane/manager/layers';

/** The parts of a screen that is laid out by `ov-split`. */
export interface Split {
  /** The view's root, which carries `openMenu` or `closeMenu` on a phone. */
  readonly root: HTMLElement;
  readonly menu: HTMLElement;
  readonly main: HTMLElement;
}

/** A menu that stands beside the work on a tablet, and slides in on a phone. */
export default class SideMenu {
  readonly #split: Split;
  /** Nothing while it always stands. */
  #isOpen: boolean | undefined;
  #layer: Handle | undefined;

  constructor(owner: Connected, split: Split) {
    this.#split = split;
    // What is pushed aside is out of reach, so the touch lands on what holds it.
    const around = split.main.parentElement ?? split.root;
    owner.connect(around, 'click', ({ target }) => target === around && this.close());
    owner.connect(split.root, 'keydown', ({ key }) => key === 'Escape' && this.close());
    owner.own(handle(() => this.#layer?.remove()));
  }

  /** True on a phone, which starts with its menu closed however it is turned. */
  set sliding(sliding: boolean) {
    this.#show(sliding ? false : undefined);
  }

  toggle(): void {
    if (this.#isOpen !== undefined) this.#show(!this.#isOpen);
  }

  close(): void {
    if (this.#isOpen) this.#show(false);
  }

  #show(isOpen: boolean | undefined): void {
    const { root, menu, main } = this.#split;
    this.#isOpen = isOpen;
    this.#layer?.remove();
    if (isOpen) this.#layer = openLayer(() => this.close());
    root.classList.toggle('openMenu', isOpen === true);
    root.classList.toggle('closeMenu', isOpen === false);
    menu.inert = isOpen === false;
    if (isOpen) main.inert = true;
    else if (main.inert) void this.#release(main);
  }

  /** While the work slides back, a touch would meet the neighbour of what the finger has aimed at. */
  async #release(main: HTMLElement): Promise<void> {
    await Promise.allSettled(main.getAnimations().map(({ finished }) => finished));
    if (!this.#isOpen && main.getAnimations().length === 0) main.inert = false;
  }
}

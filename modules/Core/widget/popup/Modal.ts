/**
 * Keeps a dialog modal for as long as it can be seen. Inside something hidden, a modal dialog would block the page
 * with nothing to touch: there it waits, open but harmless, until its place comes into sight.
 */
export default class Modal {
  readonly #dialog: HTMLDialogElement;
  readonly #appeared: () => void;
  /** What is hidden has no size. The answer waits for the next frame, since it may change that size again. */
  readonly #observer = new ResizeObserver(() => requestAnimationFrame(() => this.#follow()));

  constructor(dialog: HTMLDialogElement, appeared: () => void) {
    this.#dialog = dialog;
    this.#appeared = appeared;
  }

  open(): void {
    this.#dialog.open = true;
    this.#observer.observe(this.#dialog);
    this.#follow();
  }

  close(): void {
    this.#observer.disconnect();
    this.#dialog.close();
    markWaiting();
  }

  #follow(): void {
    this.#adapt();
    markWaiting();
  }

  #adapt(): void {
    const dialog = this.#dialog;
    const inSight = dialog.checkVisibility();
    if (!dialog.open || inSight === dialog.matches(':modal')) return;
    dialog.close();
    if (inSight) {
      dialog.showModal();
      this.#appeared();
    } else dialog.open = true;
  }
}

/** For the veil of a popup manager. A `:has` on the body would have all styles of the page computed at every touch. */
function markWaiting(): void {
  const waits = document.querySelector('.withoutLayer[open]:not(:modal)') !== null;
  document.body.classList.toggle('withWaitingPopup', waits);
}

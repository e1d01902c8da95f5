import type { Handle } from 'platform/toolkit/Handle';
import { openLayer } from 'orvane/manager/layers';
import shieldTouch from './shield';

/** The modal dialogs, the one in front last. */
const stack = new Map<HTMLDialogElement, Handle>();

/**
 * Keeps a dialog modal for as long as it can be seen. Inside something hidden, a modal dialog would block the page
 * with nothing to touch: there it waits, open but harmless, until its place comes into sight. Neither the dialog
 * nor what it uncovers gets the rest of a double tap.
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
    this.#dialog.classList.remove('vanished');
    this.#dialog.open = true;
    this.#observer.observe(this.#dialog);
    this.#follow();
  }

  close(): void {
    this.#observer.disconnect();
    this.#dialog.close();
    if (this.#leaveStack()) this.shield();
    markWaiting();
  }

  /** Is out of sight with the next frame, and closes after it: waking the page behind takes a slow tablet longer. */
  vanish(): void {
    const { classList } = this.#dialog;
    classList.add('vanished');
    requestAnimationFrame(() => setTimeout(() => classList.contains('vanished') && this.close()));
  }

  /** Covers the spot that has just been touched, whatever is in front there. */
  shield(): void {
    shieldTouch([...stack.keys()].findLast((dialog) => dialog.matches(':modal')));
  }

  #leaveStack(): boolean {
    stack.get(this.#dialog)?.remove();
    return stack.delete(this.#dialog);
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
    this.#leaveStack();
    if (inSight) {
      dialog.showModal();
      // As the Escape key asks it to close.
      const cancel = () => dialog.dispatchEvent(new Event('cancel', { cancelable: true }));
      stack.set(dialog, openLayer(cancel));
      this.shield();
      this.#appeared();
    } else dialog.open = true;
  }
}

/** For the veil of a popup manager. A `:has` on the body would have all styles of the page computed at every touch. */
function markWaiting(): void {
  const waits = document.querySelector('.withoutLayer[open]:not(:modal)') !== null;
  document.body.classList.toggle('withWaitingPopup', waits);
}

import type { Content } from 'platform/toolkit/markup';
import { ClosedError } from './closed';
import Popup from './Popup';
import Slot from './Slot';

/**
 * Announces the inspector's consent by an event named after its signal: with the signal "delete", the button
 * announces `popupConfirmation-delete`. The owner hides the popup.
 */
export default class PopupConfirmation extends Popup<'popup-ok' | `popupConfirmation-${string}`> {
  signal = '';
  #consent: Slot | undefined;

  protected override init(): void {
    super.init();
    this.addActionButtonRight(this.COMMON_BUTTON.OK);
    this.on('popup-ok', () => {
      this.#consent?.resolve();
      this.emit(`popupConfirmation-${this.signal}`);
    });
    this.on('popup-discard', () => this.#consent?.reject(new ClosedError()));
  }

  /** Resolves with the consent, and fails with a `ClosedError` when the cross is touched. */
  showDeferred(message: Content): Promise<void> {
    this.message = message;
    this.signal = 'popup-deferred';
    this.show();
    this.#consent = new Slot();
    return this.#consent.promise;
  }
}

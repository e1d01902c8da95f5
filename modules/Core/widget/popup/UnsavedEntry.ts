import { listen } from 'platform/toolkit/Connected';
import { removeAll, type Handle } from 'platform/toolkit/Handle';
import { publish } from 'platform/toolkit/hub';
import type AbstractWidget from 'orvane/mvc/AbstractWidget';
import { afterDoubleTap } from '../pressed';

const HELD_BACK = 'Ceci n’est pas enregistré. Refaites le même geste pour l’abandonner.';

/** What a hand has entered in a widget and nobody has saved yet: one slip of the finger, or a reload, must not lose it. */
export default class UnsavedEntry {
  readonly #listeners: Handle[];
  #state: 'none' | 'entered' | 'told' | 'may go' = 'none';

  constructor(widget: AbstractWidget) {
    // What has been closed is lost or saved already.
    const wouldBeLost = () => this.#state !== 'none' && widget.domNode.checkVisibility();
    this.#listeners = [
      // Only fields under a finger announce this, not those that the program fills in.
      listen(widget.domNode, 'input', () => (this.#state = 'entered')),
      // Whoever goes on has stayed for it.
      listen(widget.domNode, 'click', () => this.#state !== 'none' && (this.#state = 'entered')),
      // Before a reload, the browser asks in its own words.
      listen(window, 'beforeunload', (event) => wouldBeLost() && event.preventDefault()),
    ];
    for (const listener of this.#listeners) widget.own(listener);
  }

  /** For an owner that keeps by itself what is entered. */
  ignore(): void {
    removeAll(this.#listeners);
  }

  forget(): void {
    this.#state = 'none';
  }

  /** Whether to stay for its sake, which is told. Whoever does it once more means it. */
  holdsBack(): boolean {
    if (this.#state === 'entered') {
      this.#state = 'told';
      publish('system/notification/push', HELD_BACK, 'WARNING');
      // The rest of a double tap is no second thought.
      afterDoubleTap(() => this.#state === 'told' && (this.#state = 'may go'));
    }
    return this.#state === 'told';
  }
}

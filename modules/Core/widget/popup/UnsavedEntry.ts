import { listen } from 'platform/toolkit/Connected';
import { publish } from 'platform/toolkit/hub';
import type AbstractWidget from 'orvane/mvc/AbstractWidget';
import { timeToRead } from 'orvane/widget/notification/Notification';
import { afterDoubleTap } from '../pressed';

const HELD_BACK = 'Ceci n’est pas enregistré. Refaites le même geste pour l’abandonner.';

interface Told {
  readonly way: string;
  isSeen: boolean;
}

/** What a hand has entered in a widget and nobody has saved yet: one slip of the finger, or a reload, must not lose it. */
export default class UnsavedEntry {
  #isEntered = false;
  /** The way out that was held back last, for as long as the message about it can be read. */
  #told: Told | undefined;

  constructor(widget: AbstractWidget) {
    // What has been closed is lost or saved already.
    const wouldBeLost = () => this.#isEntered && widget.domNode.checkVisibility();
    // Only fields and choices under a finger announce this, not those that the program fills in.
    widget.own(listen(widget.domNode, 'input', () => this.begin()));
    // Whoever goes on has stayed for it.
    widget.own(listen(widget.domNode, 'click', () => this.#takeBack()));
    // Before a reload, the browser asks in its own words.
    widget.own(listen(window, 'beforeunload', (event) => wouldBeLost() && event.preventDefault()));
  }

  /** For what has been chosen before the widget was there. */
  begin(): void {
    this.#isEntered = true;
    this.#takeBack();
  }

  /** It is saved, or given up. */
  forget(): void {
    this.#isEntered = false;
    this.#takeBack();
  }

  /** Whether to stay for its sake, which is told. Whoever goes the same way once more means it. */
  holdsBack(way = 'back'): boolean {
    if (!this.#isEntered) return false;
    if (this.#told?.way === way) {
      const isMeant = this.#told.isSeen;
      if (isMeant) this.#takeBack();
      return !isMeant;
    }
    const told: Told = (this.#told = { way, isSeen: false });
    publish('system/notification/push', HELD_BACK, 'WARNING');
    // The rest of a double tap is no second thought.
    afterDoubleTap(() => {
      told.isSeen = true;
      setTimeout(() => this.#told === told && (this.#told = undefined), timeToRead(HELD_BACK));
    });
    return true;
  }

  /** The message would stand there beside what has just been saved. */
  #takeBack(): void {
    if (this.#told) publish('system/notification/withdraw', HELD_BACK);
    this.#told = undefined;
  }
}

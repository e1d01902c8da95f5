import type { Content } from 'platform/toolkit/markup';
import Button from '../Button';
import AbstractPopup from './AbstractPopup';
import { ClosedError } from './closed';
import Slot from './Slot';

/** The looks of the button that agrees. One that deletes something says so by its colour and its icon. */
export const CONSENT = {
  PLAIN: { color: Button.COLOR.BLACK, icon: null },
  DELETION: { color: Button.COLOR.RED, icon: Button.ICON.TRASH },
} as const;

/**
 * A popup that asks one thing. The cross fails the promise of the answer with a `ClosedError`; an owner who hides
 * the popup himself has taken the matter over, and the promise stays open.
 */
export default abstract class AbstractQuestion<T, S extends string = never> extends AbstractPopup<S> {
  #answer: Slot<T> | undefined;

  protected override _initDefault(): void {
    super._initDefault();
    this.width = '34rem';
  }

  protected ask(title: Content, message: Content): Promise<T> {
    this.title = title;
    this.message = message;
    this.display();
    this.#answer = new Slot();
    return this.#answer.promise;
  }

  protected answer(value: T): void {
    this.hide();
    this.#answer?.resolve(value);
  }

  protected override discard(): void {
    this.hide();
    this.#answer?.reject(new ClosedError());
  }
}

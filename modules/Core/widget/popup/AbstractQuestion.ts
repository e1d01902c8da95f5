import type { Content } from 'platform/toolkit/markup';
import AbstractPopup from './AbstractPopup';
import { ClosedError } from './closed';
import Slot from './Slot';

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

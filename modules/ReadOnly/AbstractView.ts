import type { Connected } from 'platform/toolkit/Connected';
import type { Events } from 'platform/toolkit/Evented';
import AbstractView from 'orvane/mvc/AbstractView';
import ReadOnlyState, { type ReadOnlyAware } from './ReadOnlyAware';
import ReadOnlyPrototype from './ReadOnlyPrototype';

/** A view that can be made read-only, with the items that it clones. */
export default abstract class ReadOnlyView<E extends Events = object>
  extends AbstractView<E>
  implements ReadOnlyAware
{
  readonly #readOnly = new ReadOnlyState((state, ...more) => this.readOnly(state, ...more));

  /** Hides or disables what edits; called with the state combined with that of the ancestors. */
  protected readOnly(_state: unknown, ..._more: unknown[]): void {}

  setParent(parent: unknown): void {
    this.#readOnly.setParent(parent);
  }

  getParent(): ReadOnlyAware | undefined {
    return this.#readOnly.getParent();
  }

  isParentReadOnly(): true | undefined {
    return this.#readOnly.isParentReadOnly();
  }

  setReadOnly(active: unknown, ...more: unknown[]): void {
    this.#readOnly.setReadOnly(active, ...more);
  }

  getReadOnly(): unknown {
    return this.#readOnly.getReadOnly();
  }

  override clonePrototype<A extends object = object>(
    template: string,
    attachPoint?: Connected,
  ): ReadOnlyPrototype<Connected & A> {
    return new ReadOnlyPrototype(super.clonePrototype<A>(template, attachPoint));
  }
}

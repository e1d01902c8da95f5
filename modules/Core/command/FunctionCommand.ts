/*
 * Keeps one function, bound to its owner if there is one, and calls it later with the values it is
 * given. The function can be replaced at any time.
 */
import AbstractCommand from 'core/AbstractCommand';

type Delayed<A extends unknown[], R> = (...values: A) => R;

/** Runs a function with whatever `execute` is given, on the owner when there is one. */
export default class FunctionCommand<A extends unknown[] = [], R = unknown> extends AbstractCommand {
  #delayedFunction: Delayed<A, R> | undefined;

  constructor(delayed?: Delayed<A, R> | null, owner?: object) {
    super();
    this.setFunction(delayed, owner);
  }

  setFunction(delayed?: Delayed<A, R> | null, owner?: object): this {
    this.#delayedFunction = (owner ? delayed?.bind(owner) : delayed) ?? undefined;
    return this;
  }

  override execute(...values: A): R | undefined {
    // Without a function it warns and gives undefined instead of throwing.
    if (!this.#delayedFunction) console.warn('FunctionCommand: Delayed function is not setted');
    return this.#delayedFunction?.(...values);
  }
}

/** What can be made read-only, and is as long as anything above it is. */
export interface ReadOnlyAware {
  setParent(parent: unknown): void;
  getParent(): ReadOnlyAware | undefined;
  /** True below a read-only ancestor, else nothing. */
  isParentReadOnly(): true | undefined;
  setReadOnly(active: unknown, ...more: unknown[]): void;
  /** The state set last; nothing before the first `setReadOnly`. */
  getReadOnly(): unknown;
}

/** Called with the combined state: hides or disables what edits, and passes the state on to what stands below. */
export type ReadOnlyHook = (state: unknown, ...more: unknown[]) => void;

export function isReadOnlyAware(value: unknown): value is ReadOnlyAware {
  return typeof value === 'object' && value !== null && 'setReadOnly' in value && 'isParentReadOnly' in value;
}

/** The read-only state of one object and its link to the object above it. */
export default class ReadOnlyState implements ReadOnlyAware {
  readonly #hook: ReadOnlyHook;
  #parent: ReadOnlyAware | undefined;
  #state: unknown;

  constructor(hook: ReadOnlyHook) {
    this.#hook = hook;
  }

  setParent(parent: unknown): void {
    if (isReadOnlyAware(parent)) this.#parent = parent;
  }

  getParent(): ReadOnlyAware | undefined {
    return this.#parent;
  }

  isParentReadOnly(): true | undefined {
    if (this.#parent?.getReadOnly() === true) return true;
    return this.#parent?.isParentReadOnly();
  }

  /** The state is kept before the hook runs, so that what it updates below already sees it. */
  setReadOnly(active: unknown, ...more: unknown[]): void {
    this.#state = active || this.isParentReadOnly() || active;
    this.#hook(this.#state, ...more);
  }

  getReadOnly(): unknown {
    return this.#state;
  }
}

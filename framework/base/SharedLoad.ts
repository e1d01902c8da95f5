import { registerCache } from './caches';

/** What is read once and then kept. Callers that overlap share one load; one that has failed is tried again. */
export default class SharedLoad<T> {
  readonly #read: () => Promise<T>;
  #load: Promise<T> | undefined;

  constructor(read: () => Promise<T>) {
    this.#read = read;
    registerCache(this, (cache) => cache.clear());
  }

  get(): Promise<T> {
    if (this.#load) return this.#load;
    const load = this.#read().catch((error: unknown) => {
      if (this.#load === load) this.#load = undefined;
      throw error;
    });
    this.#load = load;
    return load;
  }

  /** A load under way still serves those who wait for it, and nobody else. */
  clear(): void {
    this.#load = undefined;
  }
}

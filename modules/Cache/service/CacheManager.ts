/*
 * Keeps caches by name and empties them on request. A value is checked on registration alone:
 * without a `clear` method it is refused with a warning, and the name stays as it was.
 */
import type CacheInterface from 'cache/CacheInterface';

/** Named caches that are emptied together. */
export default class CacheManager<C extends object = Record<string, CacheInterface>> {
  readonly #caches = new Map<keyof C, CacheInterface>();

  constructor(caches: Partial<C> = {}) {
    for (const [name, cache] of Object.entries(caches)) this.register(name as keyof C, cache as C[keyof C]);
  }

  /**
   * A second cache takes the place of the first one under its name.
   */
  register<N extends keyof C>(name: N, cache: C[N]): this {
    if (isCache(cache)) this.#caches.set(name, cache);
    else console.warn(`${String(name)} is not an instance of cache.AbstractCache`);
    return this;
  }

  unregister(name: keyof C): this {
    this.#caches.delete(name);
    return this;
  }

  get<N extends keyof C>(name: N): C[N] | undefined {
    return this.#caches.get(name) as C[N] | undefined;
  }

  /**
   * The caches stay registered and can fill again.
   */
  clear(): this {
    for (const cache of this.#caches.values()) cache.clear();
    return this;
  }
}

function isCache(value: unknown): value is CacheInterface {
  return typeof (value as CacheInterface | null | undefined)?.clear === 'function';
}

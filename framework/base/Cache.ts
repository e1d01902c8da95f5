import { registerCache } from './caches';

/** Remembers what a lookup gave for a key. Empty values are not remembered: the next `get` looks again. */
export default class Cache<K extends string | number, V> {
  readonly #getter: (key: K) => V | Promise<V>;
  /** By the key's text: an id comes as a number from one column and as text from another. */
  #values = new Map<string, Promise<V>>();

  constructor(getter: (key: K) => V | Promise<V>) {
    if (typeof getter !== 'function') throw new Error('fctGet is not a function');
    this.#getter = getter;
    registerCache(this, (cache) => cache.clear());
  }

  /** Callers that ask while the lookup runs share it; an empty key gives null. */
  async get(key: K | null | undefined): Promise<V | null> {
    if (!key) return null;
    const name = String(key);
    const known = this.#values.get(name);
    if (known) return known;
    const values = this.#values;
    const lookup = Promise.resolve(key).then(this.#getter);
    values.set(name, lookup);
    try {
      const value = await lookup;
      if (!value) values.delete(name);
      return value;
    } catch (error) {
      values.delete(name);
      throw error;
    }
  }

  remove(key: K): this {
    this.#values.delete(String(key));
    return this;
  }

  clear(): this {
    this.#values = new Map();
    return this;
  }
}

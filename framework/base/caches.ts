/** Held weakly: a cache that nobody uses any more needs no clearing. */
const caches = new Map<WeakRef<object>, (cache: never) => unknown>();
const collected = new FinalizationRegistry((reference: WeakRef<object>) => caches.delete(reference));

/** What keeps rows in memory says here how it forgets them. */
export function registerCache<C extends object>(cache: C, clear: (cache: C) => unknown): void {
  const reference = new WeakRef(cache);
  caches.set(reference, clear);
  collected.register(cache, reference);
}

/**
 * Empties every cache of the application. Whatever replaces the data as a whole calls it: an import, a sign-out, a
 * change of server.
 */
export function clearCaches(): void {
  for (const [reference, clear] of caches) {
    const cache = reference.deref();
    if (cache) clear(cache as never);
  }
}

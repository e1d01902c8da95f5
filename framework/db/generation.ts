import { clearCaches } from 'orvane/base/caches';

let generation = 0;
let replacements = 0;

/** Counts the replacements of the device's data. A row's number only means something within one generation. */
export function currentGeneration(): number {
  return generation;
}

export function isReplacingData(): boolean {
  return replacements > 0;
}

/**
 * Runs work after which any number may be another row's: an import, the emptying of the device, the restoring of a
 * dump. However it ends, the caches are empty then, and no entity from before or meanwhile can be written any more.
 */
export async function replaceData<T>(work: () => Promise<T>): Promise<T> {
  generation++;
  replacements++;
  try {
    return await work();
  } finally {
    generation++;
    replacements--;
    clearCaches();
  }
}

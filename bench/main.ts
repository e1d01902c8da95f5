/*
 * Runs the one group of measures that the page's query string names, then posts its figures as
 * JSON, or the error that stopped them, to the address in the hash.
 */
import { script, type Figure } from './measure';

const groups = import.meta.glob<() => Promise<Figure[]>>('./*.bench.ts', { import: 'default' });

const report = await measure(location.search.slice(1)).then(
  (figures) => ({ figures }),
  (error: unknown) => ({ failure: error instanceof Error ? error.stack : String(error) }),
);
await fetch(script(), { method: 'POST', body: JSON.stringify(report) });

async function measure(group: string): Promise<Figure[]> {
  const load = groups[`./${group}.bench.ts`];
  if (!load) throw new Error(`There is no file bench/${group}.bench.ts`);
  return (await load())();
}

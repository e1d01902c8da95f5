import type { Measure } from './measure';

const benches = import.meta.glob<() => Promise<Measure[]>>('./*.bench.ts', { import: 'default' });

const report = await (location.search === '?rates' ? measureRates() : measureRuns()).then(
  (figures) => ({ figures }),
  (error: unknown) => ({ failure: error instanceof Error ? error.stack : String(error) }),
);
await fetch('/report', { method: 'POST', body: JSON.stringify(report) });

/** Runs every `*.bench.ts` of this folder, one after another. */
async function measureRates(): Promise<Measure[]> {
  const measures: Measure[] = [];
  for (const load of Object.values(benches)) measures.push(...(await (await load())()));
  return measures;
}

async function measureRuns(): Promise<object> {
  const { synchronise, measureWriting } = await import('./synchronisation');
  const runs = await synchronise();
  // Before the bare work adds to it.
  const memory = await (await fetch('/memory')).text();
  return { ...runs, memory, ...(await measureWriting()) };
}

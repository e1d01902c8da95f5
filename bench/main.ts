import type { Measure } from './measure';

const benches = import.meta.glob<() => Promise<Measure[]>>('./*.bench.ts', { import: 'default' });

/** Runs every `*.bench.ts` of this folder, one after another. */
export async function run(): Promise<Measure[]> {
  const measures: Measure[] = [];
  for (const load of Object.values(benches)) measures.push(...(await (await load())()));
  return measures;
}

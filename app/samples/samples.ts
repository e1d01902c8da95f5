/*
 * Finds the sample modules, files each under a family by its path, and loads them in parallel.
 * They arrive in no fixed order, so each family is sorted by title at the end.
 */
import type { Sample } from 'orvane/sample';

export interface Family {
  readonly name: string;
  readonly samples: readonly Sample[];
}

const files = import.meta.glob<Sample>('../../modules/**/*.sample.ts', { import: 'default' });

/** Where samples stand says what they show. */
const families: readonly [name: string, folder: RegExp][] = [
  ['Écrans', /\/view\//],
  ['Fenêtres', /\/popup\//],
  ['Formulaires', /\/form\//],
  ['Composants', /./],
];

/** All samples by family. One that does not load leaves the others in peace. */
export async function loadSamples(): Promise<{ families: Family[]; failures: string[] }> {
  const found = new Map<string, Sample[]>(families.map(([name]) => [name, []]));
  const failures: string[] = [];
  await Promise.all(
    Object.entries(files).map(async ([path, load]) => {
      // The first match wins, and /./ fits any path, so that entry has to stay last.
      const family = families.find(([, folder]) => folder.test(path))?.[0] ?? '';
      try {
        found.get(family)?.push(await load());
      } catch (error) {
        failures.push(`${path} : ${String(error)}`);
      }
    }),
  );
  const sorted = [...found].map(([name, samples]) => ({
    name,
    samples: samples.toSorted((a, b) => a.title.localeCompare(b.title, 'fr')),
  }));
  // Matching goes from special to general, display the other way round: "Composants" first,
  // "Écrans" last.
  return { families: sorted.reverse(), failures };
}

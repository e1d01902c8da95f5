/*
 * Gathers the licence texts of the bundled packages into licences.txt. Module ids show which
 * packages are in a bundle, and both the page's and the workers' bundles are noted in one shared
 * map. The page's comes last, and then the file is put together.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join, resolve } from 'node:path';
import type { Plugin, Rolldown } from 'vite';

const ROOT = resolve(import.meta.dirname, '..');
const OVERVIEW = 'LICENCES.md';
const PACKAGE = /^\0?(.*\/node_modules\/((?:@[^/]+\/)?[^/]+))\//;
const LINE = `\n\n${'='.repeat(80)}\n`;

/** Adds one file with the licence texts of all that the build contains. */
export function licences(): Plugin {
  /** Each package's folder, by its name. */
  const packages = new Map<string, string>();
  const note = (bundle: Rolldown.OutputBundle) => {
    for (const id of Object.values(bundle).flatMap((file) => (file.type === 'chunk' ? file.moduleIds : []))) {
      const [, folder, name] = PACKAGE.exec(id) ?? [];
      if (folder && name) packages.set(name, folder);
    }
  };
  const ofWorkers: Plugin = { name: 'licences-of-workers', generateBundle: (_, bundle) => note(bundle) };
  return {
    name: 'licences',
    apply: 'build',
    config: () => ({ worker: { plugins: () => [ofWorkers] } }), // they are bundled apart, before the page
    generateBundle(_, bundle) {
      note(bundle);
      const overview = read(ROOT, OVERVIEW);
      // Headings alone count, so a package merely mentioned in the running text still lacks its
      // terms.
      const headings = overview.match(/^#.*/gm)?.join() ?? '';
      const texts = [overview, read(ROOT, 'assets/fonts/LICENSE'), read(ROOT, 'assets/icons/LICENSE')];
      // Sorted by name, so the order doesn't depend on that of the bundling.
      for (const [name, folder] of [...packages].toSorted(([a], [b]) => (a < b ? -1 : 1))) {
        const file = readdirSync(folder).find((entry) => /^licen[cs]e/i.test(entry));
        if (file) texts.push(`${name}\n\n${read(folder, file)}`);
        else if (!headings.includes(`\`${name}\``))
          this.error(`${name} brings no licence text: ${OVERVIEW} needs one, below a heading with its name`);
      }
      this.emitFile({ type: 'asset', fileName: 'licences.txt', source: texts.join(LINE) });
    },
  };
}

function read(folder: string, file: string): string {
  return readFileSync(join(folder, file), 'utf8').trim();
}

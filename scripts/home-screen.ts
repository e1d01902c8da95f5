import { readFileSync } from 'node:fs';
import { resolve } from 'node:path';
import type { Plugin } from 'vite';

const ROOT = resolve(import.meta.dirname, '..');

/** Adds the pictures that the manifest names, under the names that it gives them. */
export function homeScreen(): Plugin {
  return {
    name: 'home-screen',
    apply: 'build',
    generateBundle() {
      const manifest = readFileSync(resolve(ROOT, 'app/public/manifest.webmanifest'), 'utf8');
      const { icons } = JSON.parse(manifest) as { icons: { src: string }[] };
      for (const { src } of icons) {
        this.emitFile({
          type: 'asset',
          fileName: src.slice(1),
          source: readFileSync(resolve(ROOT, `assets${src}`)),
        });
      }
    },
  };
}

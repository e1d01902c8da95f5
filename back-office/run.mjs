// Node.js 20 does not run TypeScript: this packs the back office into one file, in a moment, and runs that.
import { join } from 'node:path';
import { fileURLToPath, pathToFileURL } from 'node:url';
import { build } from 'vite';

const project = fileURLToPath(new URL('..', import.meta.url));
const outDir = join(project, '.local/back-office-program');

await build({
  configFile: false,
  logLevel: 'error',
  root: project,
  build: { ssr: 'back-office/main.ts', outDir, emptyOutDir: true, target: 'node20', copyPublicDir: false },
});
await import(pathToFileURL(join(outDir, 'main.js')).href);

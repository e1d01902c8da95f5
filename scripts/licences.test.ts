/*
 * Builds tiny pages with the `licences` plugin and reads the licences.txt that comes out. Each
 * page imports one package, and its worker imports another called `hidden`. The texts handed to
 * `licencesOf` decide which of the two brings a licence file, and so whether the build succeeds.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { dirname, join, resolve } from 'node:path';
import { build, type Rolldown } from 'vite';
import { expect, onTestFinished, test } from 'vitest';
import { licences } from './licences.ts';

test('the build carries the licences of the packages in it, also of those that only a worker uses', async () => {
  const text = await licencesOf('open', {
    'open/LICENSE.md': 'Open terms',
    'hidden/LICENCE': 'Hidden terms',
  });
  expect(text).toContain('Open terms');
  expect(text).toContain('Hidden terms');
  expect(text).toContain('SIL OPEN FONT LICENSE');
});

// `hidden` has neither a licence file nor a heading in LICENCES.md, so the plugin stops the build.
test('there is no build with a package of unknown terms', async () => {
  const building = licencesOf('open', { 'open/LICENSE': 'Open terms' });
  await expect(building).rejects.toThrow('hidden brings no licence text');
});

// `takumi-pdf` gets no licence file here; its heading in the overview lets the build pass.
test('LICENCES.md stands in for a package without a text', async () => {
  expect(await licencesOf('takumi-pdf', { 'hidden/LICENSE': 'Hidden terms' })).toContain('### `takumi-pdf`');
});

/** Builds a page that uses the package of this name, with a worker that uses a hidden one. */
async function licencesOf(name: string, texts: Record<string, string>): Promise<string> {
  const root = mkdtempSync(resolve('.local-licences-'));
  onTestFinished(() => rmSync(root, { recursive: true }));
  const write = (file: string, text: string) => {
    mkdirSync(dirname(join(root, file)), { recursive: true });
    writeFileSync(join(root, file), text);
  };
  write('index.html', '<!doctype html><script type="module" src="/main.js"></script>');
  write(
    'main.js',
    `import '${name}'; new Worker(new URL('./worker.js', import.meta.url), { type: 'module' });`,
  );
  write('worker.js', `import 'hidden';`);
  const packages = { [`${name}/index.js`]: 'console.log(1)', 'hidden/index.js': 'console.log(2)', ...texts };
  for (const [file, text] of Object.entries(packages)) write(`node_modules/${file}`, text);
  // Nothing is written to disk: the result comes back in memory. The project's own configuration
  // stays out, so `licences` is the one plugin given.
  const { output } = (await build({
    root,
    configFile: false,
    logLevel: 'silent',
    plugins: [licences()],
    worker: { format: 'es' },
    build: { write: false },
  })) as Rolldown.RolldownOutput;
  // A missing file gives an empty text, which fails the expectations of the callers.
  const file = output.find(({ fileName }) => fileName === 'licences.txt');
  return file?.type === 'asset' ? String(file.source) : '';
}

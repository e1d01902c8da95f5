// Measures the application's work in a browser, beside the same work with nothing around it: `npm run bench`.
import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findBrowser } from './browser.mjs';
import { installBrowser, installPackages, ROOT } from './setup.mjs';

process.chdir(ROOT);
installPackages();
installBrowser();
const { chromium } = await import('playwright-core');
const { createServer } = await import('vite');

const server = await createServer({
  configFile: 'vite.config.ts',
  root: 'bench',
  cacheDir: 'node_modules/.vite/bench',
  logLevel: 'error',
  server: { hmr: false, watch: null },
});
await server.listen();
// Without a profile of its own, the browser would keep files in memory and each access would cross two processes.
const profile = mkdtempSync(join(tmpdir(), 'bench-'));
const browser = await chromium.launchPersistentContext(profile, { executablePath: findBrowser() });
try {
  const page = await browser.newPage();
  await page.goto(server.resolvedUrls.local[0]);
  print(await page.evaluate(async () => (await import('/main.ts')).run()));
} finally {
  await browser.close();
  await server.close();
  rmSync(profile, { recursive: true });
}

function print(measures) {
  printLine('per second', 'application', 'bare work', 'ratio');
  for (const { name, perSecond, barePerSecond } of measures) {
    const ratio = Math.round((perSecond / barePerSecond) * 100);
    printLine(name, perSecond.toLocaleString('en'), barePerSecond.toLocaleString('en'), `${ratio} %`);
  }
}

function printLine(name, ...cells) {
  console.log(name.padEnd(20) + cells.map((cell) => cell.padStart(14)).join(''));
}

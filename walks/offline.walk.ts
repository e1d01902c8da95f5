/*
 * Builds a tiny application with Vite, serves it from a temporary folder and checks in Chromium
 * that its service worker keeps it usable offline and changes versions only at a new start.
 * publish replaces what the server offers, open loads it, and kept waits for the caches to be
 * complete. That wait has to come before the network is cut, or the page could lack files it still
 * needs.
 */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises';
import { createServer, type Server } from 'node:http';
import type { AddressInfo } from 'node:net';
import { extname, join, resolve } from 'node:path';
import { chromium, type Browser, type BrowserContext, type Page } from 'playwright-core';
import { build } from 'vite';
import { afterAll, beforeAll, beforeEach, afterEach, expect, test } from 'vitest';
import { findBrowser } from '../scripts/browser.mjs';
import { offline } from '../scripts/offline.ts';
import { turnTo } from './gestures.ts';

/**
 * Browsers refuse module scripts and service workers that do not come with a JavaScript type.
 */
const TYPES: Record<string, string> = { '.html': 'text/html', '.js': 'text/javascript' };

let folder: string;
let server: Server;
let address: string;
let browser: Browser;
let context: BrowserContext;

beforeAll(async () => {
  folder = await mkdtemp(resolve('.local-offline-'));
  browser = await chromium.launch({ executablePath: findBrowser() });
  server = createServer((request, response) => {
    const path = request.url === '/' ? '/index.html' : (request.url ?? '');
    // Files are read anew for each request, so publish takes effect without a restart of the
    // server.
    readFile(join(folder, 'published', path)).then(
      (content) => response.setHeader('content-type', TYPES[extname(path)] ?? 'text/plain').end(content),
      () => response.writeHead(404).end(),
    );
  }).listen(0, '127.0.0.1');
  // Port 0 lets the system choose a free port, which is known only once the server listens. Over
  // plain http, localhost still counts as a secure context, which service workers require.
  await new Promise((listening) => server.once('listening', listening));
  address = `http://localhost:${(server.address() as AddressInfo).port}/`;
});

afterAll(async () => {
  await browser.close();
  server.close();
  await rm(folder, { recursive: true });
});

beforeEach(async () => {
  // The address is the same for all tests, so a fresh context is what keeps the caches and workers
  // of one test out of the next.
  context = await browser.newContext();
});

afterEach(() => context.close());

test('a page that was opened once opens without network, with screens never seen before', async () => {
  await publish('first');
  const page = await open();
  await kept(page, 1);

  await context.setOffline(true);
  await page.reload();
  await page.getByRole('button', { name: 'first page' }).click();
  await expect.poll(() => page.title()).toBe('first screen');
});

test('a new version waits for the next start and leaves the open page whole', async () => {
  await publish('first');
  const page = await open();
  await kept(page, 1);

  await publish('second');
  await page.evaluate(() => dispatchEvent(new Event('online')));
  // Both versions are held now. The second build has emptied the published folder, so the first
  // screen, not loaded until the click below, can come only from the cache.
  await kept(page, 2);
  await page.getByRole('button', { name: 'first page' }).click();
  await expect.poll(() => page.title()).toBe('first screen');

  await context.setOffline(true);
  await page.reload();
  await page.getByRole('button', { name: 'second page' }).click();
  await expect.poll(() => page.title()).toBe('second screen');
  // Once the second version has started, the cache of the first must be gone.
  await kept(page, 1);
});

async function open(): Promise<Page> {
  const page = turnTo(await context.newPage());
  await page.goto(address);
  return page;
}

/** Waits until the device holds this number of complete versions. */
async function kept(page: Page, versions: number): Promise<void> {
  const held = () =>
    page.evaluate(async () => {
      const { active, installing } = await navigator.serviceWorker.ready;
      // A version still installing gives 0, so the poll goes on until its cache is filled. A
      // worker that is waiting does not matter, which is how the count can reach 2 while the first
      // is active.
      return active?.state === 'activated' && !installing ? (await caches.keys()).length : 0;
    });
  await expect.poll(held).toBe(versions);
}

/** Puts a small application in the place of the one that the server has. */
async function publish(version: string): Promise<void> {
  // An absolute path, since main.ts is written to the temporary folder; JSON.stringify adds the
  // quotes and escapes backslashes.
  const offlineModule = JSON.stringify(resolve('app/public/offline.ts'));
  const files = {
    'index.html': `<!doctype html><button></button><script type="module" src="/main.ts"></script>`,
    'screen.ts': `document.title = '${version} screen';`,
    'main.ts': `
      import { registerOffline } from ${offlineModule};
      const button = document.querySelector('button')!;
      button.textContent = '${version} page';
      button.onclick = () => import('./screen.ts');
      void registerOffline();`,
  };
  await Promise.all(Object.entries(files).map(([name, text]) => writeFile(join(folder, name), text)));
  // The dynamic import puts screen.ts in a chunk of its own, which the page does not request
  // before the click. The project's own configuration is left out.
  await build({
    root: folder,
    configFile: false,
    logLevel: 'warn',
    plugins: [offline()],
    define: { 'import.meta.env.DEV': 'false' }, // which a test run sets otherwise
    build: { outDir: 'published', emptyOutDir: true },
  });
}

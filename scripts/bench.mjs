// Measures the application's work in a browser, beside the same work with nothing around it: `npm run bench`.
import { spawn } from 'node:child_process';
import { existsSync, mkdtempSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { findBrowser } from './browser.mjs';
import { installBrowser, installPackages, ROOT } from './setup.mjs';

/** What a large manager's inspector carries. */
const LOAD = ['--rows', '100000', '--files', '300'];

process.chdir(ROOT);
installPackages();
installBrowser();
const { chromium } = await import('playwright-core');
const { createServer } = await import('vite');

const folder = mkdtempSync(join(tmpdir(), 'bench-'));
const office = spawn(
  process.execPath,
  ['back-office/run.mjs', '--port', '0', '--data', join(folder, 'office'), ...LOAD],
  { stdio: ['ignore', 'pipe', 'inherit'] },
);
try {
  process.env.BACK_OFFICE_PORT = await portOf(office);
  const server = await createServer({
    configFile: 'vite.config.ts',
    root: 'bench',
    cacheDir: join(ROOT, 'node_modules/.vite/bench'),
    logLevel: 'error',
    server: { hmr: false, watch: null },
  });
  await server.listen();
  const address = server.resolvedUrls.local[0];
  await inBrowser(address, async (page) => {
    printRates(await page.evaluate(async () => (await import('/main.ts')).run()));
  });
  await inBrowser(address, async (page, context) => {
    const runs = await page.evaluate(async () => (await import('/synchronisation.ts')).synchronise());
    const memory = await peakMemory(context);
    const bare = await page.evaluate(async () => (await import('/synchronisation.ts')).measureWriting());
    printRuns({ ...runs, ...bare }, memory);
  });
  await server.close();
} finally {
  office.kill();
  rmSync(folder, { recursive: true, force: true });
}

async function portOf({ stdout }) {
  for await (const text of stdout.iterator({ destroyOnReturn: false })) {
    const port = /localhost:(\d+)/.exec(text)?.[1];
    if (port) return port;
  }
  throw new Error('The back office has not started');
}

async function inBrowser(address, work) {
  // Without a profile of its own, the browser would keep files in memory and each access would cross two processes.
  const profile = mkdtempSync(join(folder, 'browser-'));
  const context = await chromium.launchPersistentContext(profile, { executablePath: findBrowser() });
  try {
    const page = await context.newPage();
    await page.goto(address);
    await work(page, context);
  } finally {
    await context.close();
  }
}

/** Of the page with its workers, in megabytes; only Linux tells it. */
async function peakMemory(context) {
  const session = await context.browser().newBrowserCDPSession();
  const { processInfo } = await session.send('SystemInfo.getProcessInfo');
  const peaks = processInfo
    .filter(({ type, id }) => type === 'renderer' && existsSync(`/proc/${id}/status`))
    .map(({ id }) => Number(/VmHWM:\s+(\d+)/.exec(readFileSync(`/proc/${id}/status`, 'utf8'))[1]) / 1024);
  return peaks.length ? `${Math.round(Math.max(...peaks))} MB` : 'unknown';
}

function printRates(measures) {
  printLine('per second', 'application', 'bare work', 'ratio');
  for (const { name, perSecond, barePerSecond } of measures) {
    const ratio = Math.round((perSecond / barePerSecond) * 100);
    printLine(name, perSecond.toLocaleString('en'), barePerSecond.toLocaleString('en'), `${ratio} %`);
  }
}

function printRuns({ first, second, signing, rows, writing }, memory) {
  const print = (name, write) => printLine(name, write(first, writing), write(second, signing));
  printLine('\nsynchronisation', 'new device', 'no change');
  print('time', ({ time }) => `${(time / 1000).toFixed(1)} s`);
  print('rows per second', ({ time }) => Math.round((rows * 1000) / time).toLocaleString('en'));
  print('bare database work', ({ time }, bareTime) => `${Math.round((bareTime / time) * 100)} %`);
  print('longest wait', ({ longestWait }) => `${Math.round(longestWait)} ms`);
  printLine('peak memory', memory);
}

function printLine(name, ...cells) {
  console.log(name.padEnd(20) + cells.map((cell) => cell.padStart(14)).join(''));
}

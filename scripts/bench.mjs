// Measures the application's work in a browser, beside the same work with nothing around it: `npm run bench`.
import { spawn } from 'node:child_process';
import { EventEmitter, once } from 'node:events';
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { json } from 'node:stream/consumers';
import { findBrowser } from './browser.mjs';
import { installBrowser, installPackages, ROOT } from './setup.mjs';

/** What a large manager's inspector carries. */
const LOAD = ['--rows', '100000', '--files', '300'];

const BROWSER = [
  '--headless',
  '--no-first-run',
  '--disable-background-networking',
  '--disable-component-update',
  // Keeps a browser without window open.
  '--remote-debugging-port=0',
  ...(process.getuid?.() === 0 ? ['--no-sandbox'] : []),
];
/** Milliseconds after which a browser that hangs is ended. */
const LONGEST_MEASURE = 600_000;

process.chdir(ROOT);
installPackages();
installBrowser();
const { createServer } = await import('vite');

const page = new EventEmitter();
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
    plugins: [{ name: 'bench', configureServer: answerPage }],
    server: { hmr: false, watch: null },
  });
  await server.listen();
  const address = server.resolvedUrls.local[0];
  try {
    printRates(await measure(`${address}?rates`));
    printRuns(await measure(`${address}?synchronisation`));
  } finally {
    await server.close();
  }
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

/** What the measuring page asks of this script. */
function answerPage({ middlewares }) {
  middlewares.use('/memory', (_, response) => response.end(peakMemory()));
  middlewares.use('/report', (request, response) => {
    void json(request).then((report) => response.end(() => page.emit('report', report)));
  });
}

/**
 * Gives what the page reports. The browser runs by itself, as an inspector's does: a driver would record each request
 * with all that it carries, at a cost that only the application's side of a measure would pay.
 */
async function measure(address) {
  // Without a profile of its own, the browser would keep files in memory and each access would cross two processes.
  const profile = mkdtempSync(join(folder, 'browser-'));
  const browser = spawn(findBrowser(), [...BROWSER, `--user-data-dir=${profile}`, address], {
    stdio: ['ignore', 'ignore', 'pipe'],
    timeout: LONGEST_MEASURE,
  });
  // Its helpers share its output, which closes when the last of them has ended.
  browser.stderr.resume();
  const ended = once(browser, 'close');
  const silent = ended.then(() => [{ failure: 'The browser has ended before its measures' }]);
  const [{ failure, figures }] = await Promise.race([once(page, 'report'), silent]);
  browser.kill();
  await ended;
  if (failure) throw new Error(failure);
  return figures;
}

/** Of the page with its workers, in megabytes; only Linux tells it. */
function peakMemory() {
  const processes = existsSync('/proc') ? readdirSync('/proc').filter(Number) : [];
  const peaks = processes.flatMap((id) => {
    try {
      const command = readFileSync(`/proc/${id}/cmdline`, 'utf8');
      if (!command.includes('--type=renderer') || !command.includes(folder)) return [];
      return Number(/VmHWM:\s+(\d+)/.exec(readFileSync(`/proc/${id}/status`, 'utf8'))[1]) / 1024;
    } catch {
      return []; // a process that has ended meanwhile
    }
  });
  return peaks.length ? `${Math.round(Math.max(...peaks))} MB` : 'unknown';
}

function printRates(measures) {
  printLine('per second', 'application', 'bare work', 'ratio');
  for (const { name, perSecond, barePerSecond } of measures) {
    const ratio = Math.round((perSecond / barePerSecond) * 100);
    printLine(name, perSecond.toLocaleString('en'), barePerSecond.toLocaleString('en'), `${ratio} %`);
  }
}

function printRuns({ first, second, signing, rows, writing, memory }) {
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

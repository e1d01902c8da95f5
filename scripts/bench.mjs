// Measures the application's work in a browser, beside the same work with nothing around it: `npm run bench`, or
// `npm run bench -- <group>…` for some groups alone. It ends with a failure when a target is missed.
import { spawn } from 'node:child_process';
import { EventEmitter, once } from 'node:events';
import { createServer } from 'node:http';
import { existsSync, mkdtempSync, readdirSync, readFileSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { json } from 'node:stream/consumers';
import { findBrowser } from './browser.mjs';
import { installBrowser, installPackages, ROOT } from './setup.mjs';

/**
 * Each group is measured by `bench/<group>.bench.ts` in a new browser, on a page that is built as the application is and
 * comes from a back office with the settings of `office`. One that is `driven` touches the application itself from
 * outside, by `bench/<group>.driven.ts`.
 */
const GROUPS = {
  database: { office: [] },
  // What a large manager's inspector carries.
  synchronisation: { office: ['--rows', '100000', '--files', '300'] },
  visits: { office: ['--estates', '14000'] },
  screens: { office: ['--estates', '14000'], driven: true },
  printing: { office: ['--estates', '14000'] },
};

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

const chosen = process.argv.length > 2 ? process.argv.slice(2) : Object.keys(GROUPS);
if (!chosen.every((group) => Object.hasOwn(GROUPS, group))) {
  console.error(`The groups are: ${Object.keys(GROUPS).join(', ')}`);
  process.exit(2);
}

process.chdir(ROOT);
installPackages();
installBrowser();
const { build, runnerImport } = await import('vite');

const page = new EventEmitter();
const folder = mkdtempSync(join(tmpdir(), 'bench-'));
/** The page of the measures is built below this folder, and served from there. */
const pages = join(folder, 'pages');
const listener = createServer((...exchange) => void answerPage(...exchange)).listen(0, 'localhost');
const missed = [];
try {
  for (const group of chosen) {
    console.log(`\n${group}`);
    const figures = await measureGroup(group);
    figures.forEach(print);
    missed.push(...figures.filter(isMissed));
  }
} finally {
  listener.close();
  rmSync(folder, { recursive: true, force: true, maxRetries: 3 });
}
console.log(
  missed.length ? `\nMissed: ${missed.map(({ name }) => name).join('; ')}` : '\nEvery target is met.',
);
process.exitCode = missed.length ? 1 : 0;

async function measureGroup(group) {
  const { driven } = GROUPS[group];
  if (driven) await build({ logLevel: 'error' });
  else if (!existsSync(pages)) await buildPage();
  const office = startOffice(group, driven ? ROOT : pages);
  try {
    const address = `http://localhost:${await portOf(office)}`;
    return await (driven ? drive(group, address) : measure(group, address));
  } finally {
    office.kill();
  }
}

function buildPage() {
  return build({
    configFile: 'vite.config.ts',
    root: 'bench',
    logLevel: 'error',
    build: { outDir: join(pages, 'dist') },
  });
}

/** Real touches and a slowed processor need a driver. */
async function drive(group, address) {
  const { module } = await runnerImport(join(ROOT, `bench/${group}.driven.ts`));
  const profile = mkdtempSync(join(folder, 'browser-'));
  return module.default({ address, profile });
}

/** It serves the pages in the folder's "dist". */
function startOffice(group, cwd) {
  const settings = ['--port', '0', '--data', join(folder, group), ...GROUPS[group].office];
  return spawn(process.execPath, [join(ROOT, 'back-office/run.mjs'), ...settings], {
    cwd,
    stdio: ['ignore', 'pipe', 'inherit'],
  });
}

async function portOf({ stdout }) {
  for await (const text of stdout.iterator({ destroyOnReturn: false })) {
    const port = /localhost:(\d+)/.exec(text)?.[1];
    if (port) return port;
  }
  throw new Error('The back office has not started');
}

/** What the measuring page asks of this script. */
async function answerPage(request, response) {
  response.setHeader('Access-Control-Allow-Origin', '*');
  if (request.method !== 'POST') response.end(String(peakMemory()));
  else {
    const report = await json(request);
    response.end(() => page.emit('report', report));
  }
}

/**
 * Gives what the page reports. The browser runs by itself, as an inspector's does: a driver would record each request
 * with all that it carries, at a cost that only the application's side of a measure would pay.
 */
async function measure(group, office) {
  const address = `${office}/?${group}#http://localhost:${listener.address().port}`;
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
  return peaks.length ? Math.max(...peaks) : NaN;
}

/** What could not be measured meets no target. */
function isMissed({ value, target }) {
  if (!target) return false;
  const { atLeast = -Infinity, atMost = Infinity } = target;
  return !Number.isFinite(value) || value < atLeast || value > atMost;
}

function print(figure) {
  const { name, value, unit, target, detail = '' } = figure;
  const shown = Number.isFinite(value)
    ? `${value.toFixed(value < 10 ? 2 : value < 100 ? 1 : 0)} ${unit}`
    : 'unknown';
  const bound = target && ('atLeast' in target ? `at least ${target.atLeast}` : `at most ${target.atMost}`);
  const verdict = target ? `${isMissed(figure) ? 'MISSED' : 'met'}: ${bound} ${unit}` : '';
  console.log(`  ${name.padEnd(28)}${shown.padStart(9)}   ${verdict.padEnd(25)}${detail}`.trimEnd());
}

// What a fresh clone lacks, installed once. Runs before any package is there: nothing but Node.js itself.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { findBrowser } from './browser.mjs';

export const ROOT = fileURLToPath(new URL('..', import.meta.url));

export function installPackages() {
  if (packagesAreCurrent()) return;
  console.log('Installing packages…');
  run('npm ci --no-audit --no-fund');
}

export function installBrowser() {
  if (findBrowser()) return;
  console.log('Installing Chromium…');
  const download = 'node node_modules/playwright-core/cli.js install --no-shell chromium';
  // Debian's own brings the libraries that it needs, but only root may install it. The driver's needs no rights.
  const isRoot = process.getuid?.() === 0;
  run(
    isRoot ? `apt-get update -qq && apt-get install -y -qq chromium || ${download}` : download,
    'The tests need a browser. Install Chromium or Chrome, or set BROWSER_PATH to the program of one.',
  );
}

/** npm notes what it has installed: every package of the lock file is there in its version, or was optional. */
function packagesAreCurrent() {
  try {
    const wanted = readLock('package-lock.json');
    const installed = readLock('node_modules/.package-lock.json');
    return Object.entries(wanted).every(
      ([path, { version, optional }]) =>
        path === '' || (installed[path] ? installed[path].version === version : optional),
    );
  } catch {
    return false; // nothing was installed yet
  }
}

function readLock(file) {
  return JSON.parse(readFileSync(new URL(`../${file}`, import.meta.url), 'utf8')).packages;
}

/** In a shell, since npm is no program of its own on Windows. */
function run(command, advice = '') {
  const { status, stdout, stderr } = spawnSync(command, { cwd: ROOT, encoding: 'utf8', shell: true });
  if (status !== 0) throw new Error(`“${command}” failed.\n${stdout}${stderr}${advice}`);
}

// What a fresh clone lacks, installed once. Runs before any package is there: nothing but Node.js itself.
import { spawnSync } from 'node:child_process';
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { findBrowser } from './browser.mjs';

export const ROOT = fileURLToPath(new URL('..', import.meta.url));

export function installPackages() {
  if (packagesAreCurrent()) return;
  console.log('Installing packages…');
  run('npm', ['ci', '--no-audit', '--no-fund']);
}

export function installBrowser() {
  if (findBrowser()) return;
  const isDebian = spawnSync('apt-get', ['--version']).status === 0;
  if (isDebian && process.getuid?.() === 0) {
    console.log('Installing Chromium…');
    run('apt-get', ['update', '-qq']);
    run('apt-get', ['install', '-y', '-qq', 'chromium']);
  }
  if (findBrowser()) return;
  const install = isDebian ? 'sudo apt-get install chromium' : 'Chromium or Chrome';
  throw new Error(
    `The tests need a browser. Install it (${install}), or set BROWSER_PATH to the program of one.`,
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

function run(command, args) {
  const { status, error, stdout, stderr } = spawnSync(command, args, { cwd: ROOT, encoding: 'utf8' });
  if (status !== 0) {
    throw new Error(
      `“${command} ${args.join(' ')}” failed.\n${stdout ?? ''}${stderr ?? error?.message ?? ''}`,
    );
  }
}

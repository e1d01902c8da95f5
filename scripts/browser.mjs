// Finds the Chromium that tests and walks drive: a setting first, then an installed one, then the driver's own.
import { accessSync, constants, statSync } from 'node:fs';
import { createRequire } from 'node:module';
import { homedir } from 'node:os';
import { delimiter, join } from 'node:path';

/** As they are called on the path, among the applications of macOS, and among the programs of Windows. */
const names = [
  'chromium',
  'chromium-browser',
  'google-chrome',
  'google-chrome-stable',
  'microsoft-edge',
  'Chromium.app/Contents/MacOS/Chromium',
  'Google Chrome.app/Contents/MacOS/Google Chrome',
  'Microsoft Edge.app/Contents/MacOS/Microsoft Edge',
  'Chromium/Application/chrome.exe',
  'Google/Chrome/Application/chrome.exe',
  'Microsoft/Edge/Application/msedge.exe',
];

export function findBrowser() {
  const { env } = process;
  if (env.BROWSER_PATH) return env.BROWSER_PATH;
  const folders = [
    ...(env.PATH ?? '').split(delimiter),
    env.LOCALAPPDATA,
    env.PROGRAMFILES,
    env['PROGRAMFILES(X86)'],
    join(homedir(), 'Applications'),
    '/Applications',
  ].filter(Boolean);
  const installed = folders.flatMap((folder) => names.map((name) => join(folder, name))).find(isProgram);
  if (installed) return installed;
  const own = createRequire(import.meta.url)('playwright-core').chromium.executablePath();
  return isProgram(own) ? own : undefined;
}

function isProgram(path) {
  try {
    accessSync(path, constants.X_OK);
    // A folder counts as one that can be run.
    return statSync(path).isFile();
  } catch {
    return false;
  }
}

/*
 * Plants an executable file in a temporary folder, points one environment variable at that folder,
 * and expects `findBrowser` to return the file's path.
 */
import { mkdirSync, mkdtempSync, rmSync, writeFileSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { dirname, join } from 'node:path';
import { afterEach, expect, onTestFinished, test, vi } from 'vitest';
import { findBrowser } from './browser.mjs';

afterEach(() => void vi.unstubAllEnvs());

test.each([
  ['on the path', 'PATH', 'google-chrome'],
  ['among the programs of Windows', 'PROGRAMFILES', 'Google/Chrome/Application/chrome.exe'],
  ['among the programs of one user', 'LOCALAPPDATA', 'Chromium/Application/chrome.exe'],
  ['among the applications of macOS', 'HOME', 'Applications/Google Chrome.app/Contents/MacOS/Google Chrome'],
])('a browser is found %s', (_, variable, program) => {
  const folder = mkdtempSync(join(tmpdir(), 'browser-'));
  onTestFinished(() => rmSync(folder, { recursive: true }));
  // Empty values count as unset: `findBrowser` skips an empty setting and filters out empty
  // folders. A browser on this machine's own path would otherwise be found first.
  for (const name of ['BROWSER_PATH', 'PATH', 'LOCALAPPDATA', 'PROGRAMFILES', 'PROGRAMFILES(X86)'])
    vi.stubEnv(name, '');
  vi.stubEnv('HOME', folder);
  vi.stubEnv('USERPROFILE', folder); // the same on Windows
  vi.stubEnv(variable, folder);
  // No browser, though called like one: "Chromium" is, where names don't differ by case.
  mkdirSync(join(folder, 'chromium'));
  const path = join(folder, program);
  mkdirSync(dirname(path), { recursive: true });
  // An empty file is enough, since it is never run: the search asks for execute permission and a
  // regular file.
  writeFileSync(path, '', { mode: 0o755 });
  expect(findBrowser()).toBe(path);
});

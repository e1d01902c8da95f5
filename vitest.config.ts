import { playwright } from '@vitest/browser-playwright';
import type { Plugin } from 'vite';
import { defineConfig } from 'vitest/config';
import { officeCommands, officesForPages } from './back-office/testing/pages.ts';
import { findBrowser } from './scripts/browser.mjs';
import { moduleRegistry } from './scripts/modules.ts';

/** Where no language is set, as for a service, Chromium finds no file whose path has accents. */
const { LC_ALL, LC_CTYPE, LANG } = process.env;
if (!/utf-?8/i.test(LC_ALL || LC_CTYPE || LANG || '')) process.env['LC_ALL'] = 'C.UTF-8';

const outsideThePage = ['back-office/**/*.test.ts', 'scripts/**/*.test.ts'];

/** Vitest writes where it is installed between apostrophes, and a folder's name may hold one. */
const apostrophesInPaths: Plugin = {
  name: 'apostrophes-in-paths',
  transform: (code, id) =>
    id === '\0vitest/browser' ? code.replace(/(?<= from )'(.+)'$/m, (_, path) => JSON.stringify(path)) : null,
};

export default defineConfig({
  plugins: [moduleRegistry(), officesForPages(), apostrophesInPaths],
  resolve: { tsconfigPaths: true },
  // What only a worker imports is found too late: the tests under way would be loaded again.
  optimizeDeps: {
    exclude: ['@sqlite.org/sqlite-wasm', 'libxslt-wasm'],
    include: ['takumi-pdf/no-init', 'unpdf'],
  },
  test: {
    // Limits that only a test that hangs comes near, however busy the machine is.
    testTimeout: 600_000,
    hookTimeout: 300_000,
    expect: { poll: { timeout: 60_000 } },
    browser: { connectTimeout: 300_000 }, // vitest asks for it here, not in the project
    projects: [
      {
        extends: true,
        test: {
          name: 'page',
          include: ['{platform,framework,modules,app,assets}/**/*.test.ts'],
          browser: {
            enabled: true,
            headless: true,
            screenshotFailures: false,
            commands: officeCommands,
            provider: playwright({ launchOptions: { executablePath: findBrowser() }, actionTimeout: 60_000 }),
            instances: [{ browser: 'chromium', viewport: { width: 1180, height: 820 } }],
          },
        },
      },
      { extends: true, test: { name: 'node', include: outsideThePage } },
      { extends: true, test: { name: 'walks', include: ['walks/**/*.walk.ts'], testTimeout: 1_500_000 } },
    ],
  },
});

import { playwright } from '@vitest/browser-playwright';
import { defineConfig } from 'vitest/config';
import { officeCommands, officesForPages } from './back-office/testing/pages.ts';
import { findBrowser } from './scripts/browser.mjs';
import { moduleRegistry } from './scripts/modules.ts';

const outsideThePage = ['back-office/**/*.test.ts', 'scripts/**/*.test.ts'];

export default defineConfig({
  plugins: [moduleRegistry(), officesForPages()],
  resolve: { tsconfigPaths: true },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
  test: {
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
            provider: playwright({ launchOptions: { executablePath: findBrowser() } }),
            instances: [{ browser: 'chromium', viewport: { width: 1180, height: 820 } }],
          },
        },
      },
      { extends: true, test: { name: 'node', include: outsideThePage, testTimeout: 30_000 } },
      {
        extends: true,
        test: { name: 'walks', include: ['walks/**/*.walk.ts'], testTimeout: 180_000, hookTimeout: 120_000 },
      },
    ],
  },
});

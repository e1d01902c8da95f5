import { defineConfig, type Plugin } from 'vite';
import { homeScreen } from './scripts/home-screen.ts';
import { moduleRegistry } from './scripts/modules.ts';
import { offline } from './scripts/offline.ts';

/** While developing, Vite reloads through a web socket and hands out style sheets as inline elements. */
const policyForDevelopment: Plugin = {
  name: 'policy-for-development',
  apply: 'serve',
  transformIndexHtml: (html) =>
    html
      .replace("style-src 'self'", "style-src-attr 'none'; style-src 'self' 'unsafe-inline'")
      .replace('connect-src', 'connect-src ws: wss:'),
};

export default defineConfig({
  root: 'app/public',
  plugins: [moduleRegistry(), homeScreen(), offline(), policyForDevelopment],
  resolve: { tsconfigPaths: true },
  build: { outDir: '../../dist', emptyOutDir: true, target: 'es2023' },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm'] },
  server: {
    proxy: { '/datasyncsvc': `http://localhost:${process.env['BACK_OFFICE_PORT'] ?? 8080}` },
  },
});

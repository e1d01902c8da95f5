import { defineConfig, normalizePath, type Plugin } from 'vite';
import { PUBLIC_TILES, tileServer } from './platform/map/tiles.ts';
import { homeScreen } from './scripts/home-screen.ts';
import { licences } from './scripts/licences.ts';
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

/** Of other servers' pictures, the page shows the map's alone. */
function policyForMaps(): Plugin {
  let server = '';
  return {
    name: 'policy-for-maps',
    configResolved: ({ env }) => void (server = tileServer(env['VITE_MAP_TILES'] ?? PUBLIC_TILES)),
    transformIndexHtml: (html) => html.replace('%MAP_SERVER%', server),
  };
}

const ROOT = normalizePath(import.meta.dirname);
const within = (places: readonly string[]) => (id: string) =>
  places.some((place) => `${id}/`.startsWith(`${ROOT}/${place}/`));
/** The runtime and the sign-in, which take along what they import. The other files are read once that screen stands. */
const isForStart = within([
  'app/config',
  'framework',
  'modules/Authentication',
  'modules/DeviceInterface',
  ...['ApplicationVersion.ts', 'config', 'manager', 'store'].map((name) => `modules/Synchronization/${name}`),
]);
/** What `platform` loads on demand, such as maps and archives, stays apart. */
const isForScreens = within(['app/src', 'modules']);
/** What builds reports and previews, with the stylesheet: most starts print nothing. */
const printing =
  /\/modules\/Edition\/(adapter|interface|service|tool|EDL\/(adapter|css|preview|report|xsl))\//;
/** The census and the documents printed one by one: no screen asks for their services. */
const spare =
  /\/modules\/(Visit\/estate\/(census|helper|sort|service\/(Housing|IdSociete|Inventory))|Edition\/EDL\/(adapter\/(?!All)|model))/;

export default defineConfig({
  root: 'app/public',
  plugins: [moduleRegistry(), homeScreen(), licences(), offline(), policyForMaps(), policyForDevelopment],
  resolve: { tsconfigPaths: true },
  build: {
    outDir: '../../dist',
    emptyOutDir: true,
    target: 'es2023',
    rolldownOptions: {
      output: {
        // Reading a file runs none of its modules; each runs when it is first imported.
        strictExecutionOrder: true,
        // Few files: a slow tablet spends more time on fetching many from its cache than on reading one.
        codeSplitting: {
          groups: [
            { name: 'start', test: isForStart },
            { name: 'application', test: (id) => !printing.test(id) && !spare.test(id) && isForScreens(id) },
            { name: 'printing', test: (id) => printing.test(id) && !spare.test(id) },
            { name: 'spare', test: spare },
          ],
        },
      },
      checks: { ineffectiveDynamicImport: false },
    },
  },
  worker: { format: 'es' },
  optimizeDeps: { exclude: ['@sqlite.org/sqlite-wasm', 'libxslt-wasm'] },
  server: {
    proxy: { '/datasyncsvc': `http://localhost:${process.env['BACK_OFFICE_PORT'] ?? 8080}` },
  },
});

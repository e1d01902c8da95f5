// Opens the page where each widget can be tried, also from a tablet on the local network: `npm run samples`.
import { join } from 'node:path';
import { installPackages, ROOT } from './setup.mjs';

process.chdir(ROOT);
installPackages();
const { createServer } = await import('vite');
const server = await createServer({
  configFile: 'vite.config.ts',
  root: 'app/samples',
  cacheDir: join(ROOT, 'node_modules/.vite/samples'),
  server: { host: true },
});
await server.listen();
server.printUrls();

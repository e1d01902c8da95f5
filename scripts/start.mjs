// Builds the application and serves it with a back office to try it against: `npm start`.
// `npm run dev` comes here too: the page then follows every change of its source.
import { parseArgs } from 'node:util';
import { installPackages, ROOT } from './setup.mjs';

process.chdir(ROOT);
installPackages();
// The settings screen offers the back office that serves the page.
process.env.VITE_SERVER_URL ??= 'origin';
const { build, createServer } = await import('vite');

const follows = process.argv.includes('--dev');
if (follows) process.argv.splice(process.argv.indexOf('--dev'), 1);
if (process.argv.includes('--help')) {
  // The back office answers, and ends.
} else if (follows) {
  // Vite hands on what the page asks of the back office.
  const { port } = parseArgs({ options: { port: { type: 'string' } }, strict: false }).values;
  if (port) process.env.BACK_OFFICE_PORT = port;
  const server = await createServer();
  await server.listen();
  [process.env.PAGE_ADDRESS] = server.resolvedUrls.local;
} else {
  console.log('Building the application…');
  await build({ logLevel: 'error' });
}
await import('../back-office/run.mjs');

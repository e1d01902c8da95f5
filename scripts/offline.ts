import { createHash } from 'node:crypto';
import { readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { join, resolve, sep } from 'node:path';
import { transformWithOxc, type Plugin } from 'vite';

const SOURCE = resolve(import.meta.dirname, '../app/public/service-worker.ts');
const OUTPUT = 'service-worker.js';

/** Adds the service worker to the finished build, with the list of all files that it keeps on the device. */
export function offline(): Plugin {
  let folder: string;
  return {
    name: 'offline',
    apply: 'build',
    configResolved(config) {
      folder = resolve(config.root, config.build.outDir);
    },
    writeBundle: {
      order: 'post',
      async handler() {
        const { code } = await transformWithOxc(readFileSync(SOURCE, 'utf8'), SOURCE);
        writeFileSync(
          join(folder, OUTPUT),
          `const BUILD = ${JSON.stringify(describeBuild(folder))};\n${code}`,
        );
      },
    },
  };
}

function describeBuild(folder: string): { version: string; files: [path: string, digest: string][] } {
  const files = readdirSync(folder, { recursive: true, withFileTypes: true })
    .filter((entry) => entry.isFile() && entry.name !== OUTPUT)
    .map((entry) => join(entry.parentPath, entry.name))
    .toSorted()
    .map((file): [string, string] => [address(file.slice(folder.length + 1)), digest(readFileSync(file))]);
  return { version: digest(JSON.stringify(files)).slice(-16), files };
}

/** The page is asked for by its folder, as people and the home screen do. */
function address(file: string): string {
  return file === 'index.html' ? './' : file.split(sep).join('/');
}

function digest(content: string | Buffer): string {
  return `sha256-${createHash('sha256').update(content).digest('base64')}`;
}

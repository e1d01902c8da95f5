import { readdirSync, readFileSync } from 'node:fs';
import { join, relative, resolve, sep } from 'node:path';
import type { Plugin } from 'vite';

const ROOT = resolve(import.meta.dirname, '..');
const NAME = 'virtual:modules';
const RESOLVED_NAME = `\0${NAME}`;

/** What the application finds by text: controllers, view helpers and the service list of each package. */
const FOUND_BY_NAME = /(?:^|\/)(?:controller|helper)\/[^/]+\.ts$|^config\/service-manager\.cfg\.ts$/;
const NEVER_SHIPPED = /\.(?:test|sample|d)\.ts$/;

/**
 * Serves `virtual:modules`: the modules that the application names by text, each loaded on its own when it
 * is first asked for. Names come from the path table of tsconfig.json, so they are the import paths.
 */
export function moduleRegistry(): Plugin {
  return {
    name: 'module-registry',
    resolveId: (id) => (id === NAME ? RESOLVED_NAME : undefined),
    load: (id) => (id === RESOLVED_NAME ? registrySource(findModules()) : undefined),

    configureServer(server) {
      const folders = [...packageFolders().values()];
      const refresh = (file: string) => {
        if (!folders.some((folder) => moduleWithin(folder, file))) return;
        for (const { moduleGraph, hot } of Object.values(server.environments)) {
          const registry = moduleGraph.getModuleById(RESOLVED_NAME);
          if (!registry) continue;
          moduleGraph.invalidateModule(registry);
          hot.send({ type: 'full-reload' });
        }
      };
      server.watcher.add(folders);
      server.watcher.on('add', refresh).on('unlink', refresh);
    },
  };
}

/** Import path to file, in the order of their names. */
function findModules(): Map<string, string> {
  const found: [string, string][] = [];
  for (const [name, folder] of packageFolders()) {
    for (const file of filesBelow(folder)) {
      const path = moduleWithin(folder, file);
      if (path) found.push([`${name}/${path}`, file]);
    }
  }
  return new Map(found.toSorted(([a], [b]) => (a < b ? -1 : 1)));
}

function packageFolders(): Map<string, string> {
  const { compilerOptions } = JSON.parse(readFileSync(join(ROOT, 'tsconfig.json'), 'utf8')) as {
    compilerOptions: { paths: Record<string, [string]> };
  };
  return new Map(
    Object.entries(compilerOptions.paths).map(([alias, [folder]]) => [
      alias.replace(/\/\*$/, ''),
      resolve(ROOT, folder.replace(/\/\*$/, '')),
    ]),
  );
}

function filesBelow(folder: string): string[] {
  try {
    return readdirSync(folder, { recursive: true, encoding: 'utf8' }).map((file) => join(folder, file));
  } catch (error) {
    if ((error as NodeJS.ErrnoException).code === 'ENOENT') return []; // a package that nobody has begun yet
    throw error;
  }
}

function moduleWithin(folder: string, file: string): string | undefined {
  const path = relative(folder, file).split(sep).join('/');
  if (path.startsWith('../') || NEVER_SHIPPED.test(path) || !FOUND_BY_NAME.test(path)) return undefined;
  return path.replace(/\.ts$/, '');
}

function registrySource(modules: Map<string, string>): string {
  const lines = [...modules].map(([name, file]) => {
    const url = file.split(sep).join('/');
    return `  ${JSON.stringify(name)}: () => import(${JSON.stringify(url)}),`;
  });
  return ['export const modules = {', ...lines, '};', ''].join('\n');
}

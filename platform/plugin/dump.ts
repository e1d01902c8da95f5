import { askPlugin, getPlugin } from './plugins';

interface Archive<T> {
  readonly files?: readonly { readonly name?: string; readonly data?: T }[];
}

declare global {
  interface OrvanePlugins {
    dump: {
      export(
        path: string,
        content: Archive<unknown>,
        done: (result: unknown) => void,
        failed: (reason: unknown) => void,
      ): void;
      import(path: string, done: (content: Archive<string>) => void, failed: (reason: unknown) => void): void;
    };
  }
}

/**
 * Writes an archive with one file for each member of the record. Where the phone's shell has no plugin for it, the
 * archive is given back, for the person at the device.
 */
export async function writeArchive(
  path: string,
  files: Readonly<Record<string, unknown>>,
): Promise<File | undefined> {
  const entries = Object.entries(files);
  if (getPlugin('dump')) {
    const content = { files: entries.map(([name, data]) => ({ name, data })) };
    await askPlugin('dump', (plugin, ...answer) => plugin.export(path, content, ...answer));
    return undefined;
  }
  const { pack } = await import('./archive');
  const archive = await pack(entries.map(([name, data]) => ({ name, data: JSON.stringify(data) })));
  return new File([archive], path.slice(path.lastIndexOf('/') + 1), { type: archive.type });
}

/**
 * The values in the files of an archive, by the files' names. Where the phone's shell has no plugin for it, the person
 * at the device chooses the archive; nothing when they choose none.
 */
export async function readArchive(path: string): Promise<Record<string, unknown> | undefined> {
  const files = await readFiles(path);
  return (
    files && Object.fromEntries(files.map(({ name = '', data = '' }) => [name, JSON.parse(data) as unknown]))
  );
}

async function readFiles(path: string): Promise<Archive<string>['files']> {
  if (!getPlugin('dump')) return (await import('./archive')).openArchive();
  const { files = [] } = await askPlugin<'dump', Archive<string>>('dump', (plugin, ...answer) =>
    plugin.import(path, ...answer),
  );
  return files;
}

import { askPlugin } from './plugins';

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

/** Writes an archive with one file for each member of the record. */
export async function writeArchive(path: string, files: Readonly<Record<string, unknown>>): Promise<void> {
  const content = { files: Object.entries(files).map(([name, data]) => ({ name, data })) };
  await askPlugin('dump', (plugin, ...answer) => plugin.export(path, content, ...answer));
}

/** The values in the files of an archive, by the files' names. */
export async function readArchive(path: string): Promise<Record<string, unknown>> {
  const { files = [] } = await askPlugin<'dump', Archive<string>>('dump', (plugin, ...answer) =>
    plugin.import(path, ...answer),
  );
  return Object.fromEntries(files.map(({ name = '', data = '' }) => [name, JSON.parse(data) as unknown]));
}

import { askPlugin, getPlugin } from './plugins';

type Ask = (permission: string, done: (granted: boolean) => void, failed: (reason: unknown) => void) => void;

declare global {
  interface OrvanePlugins {
    permissions: { readonly check: Ask; readonly request: Ask };
  }
}

const STORAGE = 'WRITE_EXTERNAL_STORAGE';

/** Whether files may be written; a phone asks its holder's consent once. A plain browser has nothing to ask. */
export async function mayWriteFiles(): Promise<boolean> {
  if (!getPlugin('permissions')) return true;
  const granted = await askPlugin<'permissions', boolean>('permissions', (plugin, ...answer) =>
    plugin.check(STORAGE, ...answer),
  );
  return (
    granted ||
    askPlugin<'permissions', boolean>('permissions', (plugin, ...answer) =>
      plugin.request(STORAGE, ...answer),
    )
  );
}

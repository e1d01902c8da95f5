import { modules } from 'virtual:modules';

export class ModuleNotFoundError extends Error {
  override name = 'ModuleNotFoundError';
}

/** A module that the program names by import: `() => import('estate/widget/RoomDetail')`. */
export type ModuleLoader<T> = () => Promise<{ default: T }>;

/** The default export of a module that the configuration names by its path. */
export async function loadModule(path: string | null | undefined): Promise<unknown> {
  const load = path ? modules[path] : undefined;
  if (!load) throw new ModuleNotFoundError(`No module "${path ?? ''}"`);
  const loaded = (await load()) as { default: unknown };
  return loaded.default;
}

declare global {
  /** The native plugins of the phone's shell, each with its own operations. */
  // oxlint-disable-next-line typescript/no-empty-interface -- each plugin's module adds it
  interface OrvanePlugins {}
  interface Window {
    /** Set by the phone's shell; a plain browser has none. */
    orvane?: { readonly plugin?: Partial<OrvanePlugins> };
  }
}

type Settle<T> = [done: (value: T) => void, failed: (reason: unknown) => void];

export function getPlugin<N extends keyof OrvanePlugins>(name: N): OrvanePlugins[N] | undefined {
  return window.orvane?.plugin?.[name];
}

/** Asks a plugin, which answers by one of two functions. Without the plugin, fails with "NO_PLUGIN_ERROR". */
export function askPlugin<N extends keyof OrvanePlugins, T>(
  name: N,
  ask: (plugin: OrvanePlugins[N], ...answer: Settle<T>) => void,
): Promise<T> {
  return new Promise((resolve, reject) => {
    const plugin = getPlugin(name);
    if (plugin) return ask(plugin, resolve, reject);
    console.error(`No ${name.charAt(0).toUpperCase()}${name.slice(1)}Plugin`);
    // Callers know this failure by its text.
    // oxlint-disable-next-line prefer-promise-reject-errors
    reject('NO_PLUGIN_ERROR');
  });
}

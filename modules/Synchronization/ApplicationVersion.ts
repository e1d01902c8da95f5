import Config, { type ConfigRecord } from 'orvane/Config';
import type { ModuleLoader } from 'orvane/modules';

/**
 * What the application says of itself at the head of every request: its versions, and since the first upload where
 * that stands. All who read or change it share the one record.
 */
export default class ApplicationVersion extends Config {
  readonly #settings: Config;

  constructor(settings: Config) {
    super();
    this.#settings = settings;
  }

  async _deferred(): Promise<void> {
    const load = this.#settings.get<ModuleLoader<ConfigRecord>>('version');
    if (load) this.setConfig((await load()).default);
  }
}

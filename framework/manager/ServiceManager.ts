import Config, { isRecord, type ConfigRecord } from 'orvane/Config';
import type { ModuleLoader } from 'orvane/modules';
import type ServiceConfig from './config/ServiceConfig';
import type { ServiceEntry } from './config/ServiceConfig';

/**
 * The services by name. Each package adds its own in its service list:
 *
 *     declare module 'orvane/manager/ServiceManager' {
 *       interface Services { 'param-store': ParameterStore }
 *     }
 */
export interface Services {
  'system/config': Config;
  'system/service-manager': ServiceManager;
}

export type ServiceName = keyof Services;

export type Resolved<L extends readonly ServiceName[]> = { [I in keyof L]: Services[L[I]] };

export interface ServiceRequest {
  readonly service: ServiceName | readonly ServiceName[];
  readonly callback?: (...services: never[]) => unknown;
}

interface Deferred {
  _deferred(): Promise<unknown>;
}

/** Builds each service on its first request, with its dependencies, and hands the same object to every later one. */
export default class ServiceManager {
  readonly #config: ServiceConfig;
  readonly #defaults = new Map<string, unknown>();
  /** The builds under way and done; `reload` starts a new table, so that a late build cannot return into it. */
  #services = new Map<string, Promise<unknown>>();
  readonly #built = new Map<string, unknown>();
  /** The services from which no way leads back to themselves. */
  readonly #straight = new Set<string>();
  #endPreparation!: () => void;
  /** Resolves when the next screens have been read ahead, or could not be. */
  readonly prepared = new Promise<void>((resolve) => (this.#endPreparation = resolve));

  constructor(config: ServiceConfig) {
    this.#config = config;
  }

  get<N extends ServiceName>(name: N, callback?: (service: Services[N]) => unknown): Promise<Services[N]>;
  get<const L extends readonly ServiceName[]>(
    names: L,
    callback?: (...services: Resolved<L>) => unknown,
  ): Promise<Resolved<L>>;
  get(
    names: ServiceName | readonly ServiceName[],
    callback?: (...services: never[]) => unknown,
  ): Promise<unknown> {
    return this.load({ service: names, callback });
  }

  /** Answers when every requested service is ready; the promise does not wait for what the callback starts. */
  async load({ service, callback }: ServiceRequest): Promise<unknown> {
    const names = [service].flat();
    const services = await Promise.all(names.map((name) => this.#request(name)));
    callback?.(...(services as never[]));
    return typeof service === 'string' ? services[0] : services;
  }

  /** Reads ahead what the services of the next screens will need. */
  async prepare(): Promise<void> {
    await this.#config.loadLaterLists().catch((error: unknown) => {
      console.warn('The service lists will be read when they are needed.', error);
    });
    this.#endPreparation();
  }

  getConfig(section: string): unknown {
    return this.#config.getApplicationConfig()[section];
  }

  /** Defines a service that no list names. One that is built already under the name stays until the next `reload`. */
  registerService<N extends ServiceName>(name: N, load: ModuleLoader<new () => Services[N]>): void {
    this.#config.setConfig({ name, service: load, dependencies: [] });
  }

  /** Stores a ready object; those named "system/…" survive every `reload`. */
  setService<N extends ServiceName>(name: N, object: Services[N]): void {
    this.#store(name, object);
    if (name.startsWith('system/')) this.#defaults.set(name, object);
  }

  /** Forgets every built service but the default ones; each is built again at its next request. */
  reload(): void {
    this.#services = new Map();
    this.#built.clear();
    for (const [name, object] of this.#defaults) this.#store(name, object);
  }

  unload(): void {
    for (const service of this.#built.values()) {
      if (isRecord(service) && typeof service['uninitialize'] === 'function') service['uninitialize']();
    }
    this.#services = new Map();
    this.#built.clear();
  }

  listServices(): void {
    for (const name of this.#config.getServices()) console.log(name);
  }

  listLoadedServices(): void {
    for (const name of this.#built.keys()) console.log(name);
  }

  #store(name: string, object: unknown): void {
    this.#services.set(name, Promise.resolve(object));
    this.#built.set(name, object);
  }

  #request(name: string): Promise<unknown> {
    const known = this.#services.get(name);
    if (known) return known;
    const services = this.#services;
    const build = this.#build(name).then(
      (object) => {
        if (services === this.#services) this.#built.set(name, object);
        return object;
      },
      (error: unknown) => {
        // The next request tries again: a module may have failed to load for want of network.
        services.delete(name);
        throw error;
      },
    );
    services.set(name, build);
    return build;
  }

  async #build(name: string): Promise<unknown> {
    const entry = await this.#config.findService(name);
    if (!entry) throw new Error(`No service "${name}"`);
    this.#refuseCircle(name, []);
    const configuration = this.#configuration(entry);
    const [module, dependencies] = await Promise.all([
      entry.service(),
      Promise.all(entry.dependencies.map((dependency) => this.#request(dependency))),
    ]);
    const object = construct(entry, module.default, [...configuration, ...dependencies]);
    if (isDeferred(object)) await object._deferred();
    return object;
  }

  #configuration(entry: ServiceEntry): unknown[] {
    const sections = this.#config.getApplicationConfig();
    if (entry.config) {
      if (!isRecord(sections[entry.config])) throw new TypeError('config is not an object');
      return [new Config(sections[entry.config])];
    }
    const section = entry.configKey ? sections[entry.configKey] : undefined;
    return section === undefined || section === null ? [] : [section];
  }

  /** Services that wait for one another would never answer. */
  #refuseCircle(name: string, above: readonly string[]): void {
    if (this.#straight.has(name)) return;
    const path = [...above, name];
    if (above.includes(name)) throw new Error(`Services depend on one another: ${path.join(' > ')}`);
    for (const each of this.#config.getService(name)?.dependencies ?? []) this.#refuseCircle(each, path);
    this.#straight.add(name);
  }
}

function construct(entry: ServiceEntry, module: unknown, values: unknown[]): unknown {
  try {
    if (entry.factory) return entry.factory(...([module, ...values] as never[]));
    return new (module as new (...values: unknown[]) => unknown)(...values);
  } catch (error) {
    console.error(`ERROR for service ${entry.name}`, error);
    throw error;
  }
}

function isDeferred(service: unknown): service is Deferred {
  return isRecord(service) && typeof (service as Partial<Deferred & ConfigRecord>)._deferred === 'function';
}

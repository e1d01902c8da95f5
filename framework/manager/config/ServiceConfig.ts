import Config, { type ConfigRecord } from 'orvane/Config';
import { loadModule, type ModuleLoader } from 'orvane/modules';
import type { Resolved, ServiceName, Services } from 'orvane/manager/ServiceManager';

export interface ServiceEntry {
  readonly name: string;
  readonly service: ModuleLoader<unknown>;
  readonly dependencies: readonly ServiceName[];
  /** The section of the application configuration that the service receives wrapped in a `Config`. */
  readonly config?: string;
  /** The section that it receives as it stands; read only without `config`. */
  readonly configKey?: string;
  /** Builds the service from the loaded module, the configuration argument and the dependencies. */
  readonly factory?: (...values: never[]) => unknown;
}

/** Entries, lists of entries, and the path of further lists, read at the place where they stand. */
export type ServiceList = readonly (ServiceEntry | readonly ServiceEntry[] | string)[];

type ConfigArgument<C, K> = [C] extends [string]
  ? [config: Config]
  : [K] extends [string]
    ? [section: ConfigRecord]
    : [];

interface Options<D, C, K> {
  dependencies?: D;
  config?: C;
  configKey?: K;
}

/**
 * One entry of a service list. The compiler checks that the class takes what the entry hands it, and that it is
 * what the package promised under that name:
 *
 *     service('param-store', () => import('param-manager/store/ParameterStore'), { dependencies: ['db', 'param-entity'] })
 */
export function service<
  N extends ServiceName,
  const D extends readonly ServiceName[] = [],
  const C extends string | undefined = undefined,
  const K extends string | undefined = undefined,
>(
  name: N,
  load: ModuleLoader<new (...values: [...ConfigArgument<C, K>, ...Resolved<D>]) => Services[N]>,
  options?: Options<D, C, K> & { factory?: undefined },
): ServiceEntry;
export function service<
  N extends ServiceName,
  M,
  const D extends readonly ServiceName[] = [],
  const C extends string | undefined = undefined,
  const K extends string | undefined = undefined,
>(
  name: N,
  load: ModuleLoader<M>,
  options: Options<D, C, K> & {
    factory: (module: M, ...values: [...ConfigArgument<C, K>, ...Resolved<D>]) => Services[N];
  },
): ServiceEntry;
export function service(
  name: string,
  load: ModuleLoader<unknown>,
  options: Partial<Omit<ServiceEntry, 'name' | 'service'>> = {},
): ServiceEntry {
  return { name, service: load, dependencies: [], ...options };
}

/** For a class that needs many services: it takes them as one record, by their names. */
export function serviceOfMany<N extends ServiceName, const D extends readonly ServiceName[]>(
  name: N,
  load: ModuleLoader<new (services: Pick<Services, D[number]>) => Services[N]>,
  dependencies: D,
): ServiceEntry {
  const factory = (Class: new (services: object) => unknown, ...services: unknown[]) =>
    new Class(Object.fromEntries(dependencies.map((dependency, rank) => [dependency, services[rank]])));
  return { name, service: load, dependencies, factory };
}

interface Section {
  /** The lists that are read at the start. */
  readonly files?: readonly string[];
  /** Those that can wait. They replace no service of the others, and none of the others depends on theirs. */
  readonly laterFiles?: readonly string[];
  readonly applicationConfig?: ConfigRecord;
}

/** The definitions of all services, read from the service lists of the packages. */
export default class ServiceConfig {
  readonly #files: readonly string[];
  readonly #laterFiles: readonly string[];
  #laterLists: Promise<void> | undefined;
  readonly #applicationConfig: ConfigRecord;
  readonly #entries = new Map<string, ServiceEntry>();

  constructor(section: Section = {}) {
    this.#files = section.files ?? [];
    this.#laterFiles = section.laterFiles ?? [];
    this.#applicationConfig = section.applicationConfig ?? {};
  }

  /** Reads the lists for the start, in order: the definition read last under a name replaces the earlier ones. */
  loadConfig(): Promise<void> {
    return this.#load(this.#files);
  }

  /** Reads the lists that could wait. After a failure, the next call tries again. */
  loadLaterLists(): Promise<void> {
    this.#laterLists ??= this.#load(this.#laterFiles).catch((error: unknown) => {
      this.#laterLists = undefined;
      throw error;
    });
    return this.#laterLists;
  }

  /** Looks through the later lists too, when the others don't have the service. */
  async findService(name: string): Promise<ServiceEntry | undefined> {
    if (!this.#entries.has(name)) await this.loadLaterLists();
    return this.#entries.get(name);
  }

  setConfig(entries: ServiceEntry | readonly ServiceEntry[]): void {
    for (const entry of [entries].flat()) this.#entries.set(entry.name, entry);
  }

  getServices(): string[] {
    return [...this.#entries.keys()];
  }

  getService(name: string): ServiceEntry | undefined {
    return this.#entries.get(name);
  }

  getApplicationConfig(): ConfigRecord {
    return this.#applicationConfig;
  }

  async #load(files: readonly string[]): Promise<void> {
    // The lists are fetched together and read one after another.
    const lists = files.map((file) => this.#fetch(file));
    await Promise.allSettled(lists);
    for (const list of lists) await this.#read(await list);
  }

  async #fetch(file: string): Promise<ServiceList> {
    const list = await loadModule(file);
    if (!Array.isArray(list)) throw new TypeError(`The service list "${file}" is not a list`);
    return list as ServiceList;
  }

  async #read(list: ServiceList): Promise<void> {
    for (const element of list) {
      if (typeof element === 'string') await this.#read(await this.#fetch(element));
      else this.setConfig(element);
    }
  }
}

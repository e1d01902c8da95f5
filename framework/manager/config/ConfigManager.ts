import Config, { isRecord, type ConfigRecord } from 'orvane/Config';
import RouteConfig from './RouteConfig';
import ServiceConfig from './ServiceConfig';
import ViewConfig from './ViewConfig';

interface Package {
  readonly name: string;
  /** Whether the package has a service list, or the path of that list in the package. */
  readonly services?: boolean | string;
  /** Whether the first screen needs the package's services. The other lists are read later. */
  readonly atStart?: boolean;
}

const SERVICE_LIST = 'config/service-manager.cfg';

/** Hands each section of the application configuration to the holder that a manager reads it from. */
export default class ConfigManager {
  #serviceConfig = new ServiceConfig();
  #routeConfig = new RouteConfig();
  #viewConfig = new ViewConfig();
  #environmentConfig = new Config();
  #systemConfig = new Config();

  /** Resolves when the service lists for the start have been read. */
  async setConfig(configuration: unknown): Promise<void> {
    const sections: ConfigRecord = isRecord(configuration) ? configuration : {};
    const loader = sections['loaderConfig'];
    const packages =
      isRecord(loader) && Array.isArray(loader['packages']) ? (loader['packages'] as Package[]) : [];
    this.#serviceConfig = new ServiceConfig({
      applicationConfig: sections,
      files: packages.filter(({ atStart }) => atStart).flatMap(serviceList),
      laterFiles: packages.filter(({ atStart }) => !atStart).flatMap(serviceList),
    });
    this.#routeConfig = new RouteConfig(sections['routeConfig']);
    this.#viewConfig = new ViewConfig(sections['viewConfig']);
    this.#environmentConfig = new Config(sections['responsiveConfig']);
    this.#systemConfig = new Config(sections['systemConfig']);
    await this.#serviceConfig.loadConfig();
  }

  getServiceConfig(): ServiceConfig {
    return this.#serviceConfig;
  }

  getRouteConfig(): RouteConfig {
    return this.#routeConfig;
  }

  getViewConfig(): ViewConfig {
    return this.#viewConfig;
  }

  getEnvironmentConfig(): Config {
    return this.#environmentConfig;
  }

  getSystemConfig(): Config {
    return this.#systemConfig;
  }
}

function serviceList({ name, services }: Package): string[] {
  if (!services) return [];
  return [`${name}/${typeof services === 'string' ? services : SERVICE_LIST}`];
}

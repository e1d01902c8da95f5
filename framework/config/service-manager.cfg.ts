import type ApplicationConfig from 'orvane/application/Config';
import type ApplicationInfo from 'orvane/application/ApplicationInfo';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type { ReferenceGenerator } from 'orvane/db/manager/SqlDataManager';
import type HardwareInterface from 'orvane/interface/HardwareInterface';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type AuthSession from 'orvane/security/AuthSession';

declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'app-info': ApplicationInfo;
    'app-config': ApplicationConfig;
    'auth-session': AuthSession;
    'table-info-adapter': TableInfoAdapter;
    db: SqlDataManager;
    'hardware-interface': HardwareInterface;
    'system/reference-generator': ReferenceGenerator;
  }
}

export default [
  service('app-info', () => import('orvane/application/ApplicationInfo'), { config: 'version' }),
  service('app-config', () => import('orvane/application/Config'), { configKey: 'sync' }),
  service('auth-session', () => import('orvane/security/AuthSession'), {
    dependencies: ['app-config', 'app-info'],
  }),
  service('table-info-adapter', () => import('orvane/db/adapter/TableInfoAdapter')),
  service('db', () => import('orvane/db/manager/SqlDataManager'), {
    config: 'db',
    dependencies: ['table-info-adapter', 'auth-session', 'system/reference-generator'],
    factory: (Manager, config, tableInfo, session, referenceGenerator) =>
      new Manager(config, [], tableInfo, session, referenceGenerator),
  }),
  service('hardware-interface', () => import('orvane/interface/HardwareInterface')),
  service('system/reference-generator', () => import('orvane/db/manager/referenceGeneratorFactory'), {
    dependencies: ['app-info'],
    factory: (makeGenerator, appInfo) => makeGenerator(appInfo),
  }),
] satisfies ServiceList;

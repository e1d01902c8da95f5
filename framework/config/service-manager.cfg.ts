/*
 * Registers the program's services by name, in two parts that must agree: an interface that gives
 * each name its type, and a list that says how each is made. Each entry holds a dynamic import, so
 * a module is loaded when its function is called and not with this list. An entry may also carry
 * settings and the names of services it builds on; where the constructor can't simply take these
 * in order, a factory arranges them. The imports above the list are types alone and load nothing.
 */
import type ApplicationConfig from 'orvane/application/Config';
import type ApplicationInfo from 'orvane/application/ApplicationInfo';
import type HashAdapter from 'orvane/db/adapter/HashAdapter';
import type TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import type HashObserver from 'orvane/db/manager/observer/sql/HashObserver';
import type JournalSyncObserver from 'orvane/db/manager/observer/sql/JournalSyncObserver';
import type JournalsyncPIDUpdate from 'orvane/db/manager/observer/sql/update/JournalsyncPIDUpdate';
import type UpdaterObserver from 'orvane/db/manager/observer/sql/UpdaterObserver';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import type { ReferenceGenerator } from 'orvane/db/manager/SqlDataManager';
import type HardwareInterface from 'orvane/interface/HardwareInterface';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type FlexXHRProvider from 'orvane/request/FlexXHRProvider';
import type Authentication from 'orvane/security/Authentication';
import type AuthSession from 'orvane/security/AuthSession';
import type { default as MapService, MapSettings } from 'platform/map/MapService';

/**
 * Merges these names into the `Services` interface of the manager's module. This exists for the
 * type checker alone, so a name added here still needs its entry in the list below.
 */
declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'app-info': ApplicationInfo;
    'app-config': ApplicationConfig;
    'auth-session': AuthSession;
    'auth-service': Authentication;
    'orvane/flex-xhr-provider': FlexXHRProvider;
    'table-info-adapter': TableInfoAdapter;
    'hash-adapter': HashAdapter;
    'hash-observer': HashObserver;
    'journal-sync-observer': JournalSyncObserver;
    'orvane/update/journalsync-pid-update': JournalsyncPIDUpdate;
    'orvane/update-observer': UpdaterObserver;
    db: SqlDataManager;
    'hardware-interface': HardwareInterface;
    'map-service': MapService;
    'system/reference-generator': ReferenceGenerator;
  }
}

/**
 * Place in the list doesn't follow dependency: `db` asks for `system/reference-generator`, which
 * comes last. `satisfies` checks the entries but keeps their own narrower type for importers.
 */
export default [
  service('app-info', () => import('orvane/application/ApplicationInfo'), { config: 'version' }),
  service('app-config', () => import('orvane/application/Config'), { configKey: 'sync' }),
  service('auth-session', () => import('orvane/security/AuthSession'), {
    dependencies: ['app-config', 'app-info'],
  }),
  service('auth-service', () => import('orvane/security/Authentication'), {
    dependencies: ['auth-session', 'orvane/flex-xhr-provider'],
  }),
  service('orvane/flex-xhr-provider', () => import('orvane/request/FlexXHRProvider'), {
    dependencies: ['synchro/application-version', 'auth-session', 'app-info'],
  }),
  service('table-info-adapter', () => import('orvane/db/adapter/TableInfoAdapter')),
  service('hash-adapter', () => import('orvane/db/adapter/HashAdapter'), {
    dependencies: ['table-info-adapter'],
  }),
  service('hash-observer', () => import('orvane/db/manager/observer/sql/HashObserver'), {
    dependencies: ['table-info-adapter', 'hash-adapter'],
  }),
  service('journal-sync-observer', () => import('orvane/db/manager/observer/sql/JournalSyncObserver'), {
    dependencies: ['table-info-adapter'],
  }),
  service(
    'orvane/update/journalsync-pid-update',
    () => import('orvane/db/manager/observer/sql/update/JournalsyncPIDUpdate'),
  ),
  service('orvane/update-observer', () => import('orvane/db/manager/observer/sql/UpdaterObserver'), {
    dependencies: ['orvane/update/journalsync-pid-update'],
    // The service is whatever `addUpdate` returns, and the update registered is whatever
    // `setVersion` returns, so both calls have to hand back their object.
    factory: (Observer, pidUpdate) => new Observer().addUpdate(pidUpdate.setVersion(1)),
  }),
  service('db', () => import('orvane/db/manager/SqlDataManager'), {
    config: 'db',
    dependencies: [
      'journal-sync-observer',
      'orvane/update-observer',
      'table-info-adapter',
      'auth-session',
      'system/reference-generator',
    ],
    // The settings come first, then the dependencies in their listed order. The first two become
    // one array of observers, journal before updates; the other three follow as separate
    // arguments, so reordering the names changes what the constructor receives.
    factory: (Manager, config, journal, updates, ...others) =>
      new Manager(config, [journal, updates], ...others),
  }),
  service('hardware-interface', () => import('orvane/interface/HardwareInterface')),
  service('map-service', () => import('platform/map/MapService'), {
    configKey: 'map',
    // The double cast switches type checking off here: settings under `map` that don't fit
    // `MapSettings` go unnoticed until they are used.
    factory: (Service, settings) => new Service(settings as unknown as MapSettings),
  }),
  service('system/reference-generator', () => import('orvane/db/manager/referenceGeneratorFactory'), {
    dependencies: ['app-info'],
    // This module exports a function and not a class, hence no `new`; the service is the generator
    // that it returns.
    factory: (makeGenerator, appInfo) => makeGenerator(appInfo),
  }),
] satisfies ServiceList;

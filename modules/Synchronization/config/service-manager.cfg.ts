/*
 * Registers the services of the synchronisation under their names, and tells the compiler which
 * type each name stands for. A service comes with a function that imports its module, so the
 * classes themselves are imported here as types only and their code is loaded on demand.
 * Dependencies are given by name and form chains: the sync manager needs the new provider, which
 * needs the older provider and the version record, which in turn needs the sync configuration. The
 * two entities and the store are ordinary imports, because the tables are built as soon as this
 * module loads.
 */
import type Config from 'orvane/Config';
import type JournalsyncPIDUpdate from 'orvane/db/manager/observer/sql/update/JournalsyncPIDUpdate';
import { table, tableServices, type Tables } from 'orvane/db/table';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type ApplicationVersion from 'synchro/ApplicationVersion';
import Journalsync from 'synchro/entity/Journalsync';
import SynchroManagerUpdate from 'synchro/entity/SynchroManagerUpdate';
import type DatabaseUpdater from 'synchro/manager/DatabaseUpdater';
import type DummyDataAdapter from 'synchro/manager/adapter/DummyDataAdapter';
import type SqlDataAdapter from 'synchro/manager/adapter/SqlDataAdapter';
import type DummySyncProgression from 'synchro/manager/observer/DummySyncProgression';
import type ImportSyncProgression from 'synchro/manager/observer/ImportSyncProgression';
import type NotifierSyncProgression from 'synchro/manager/observer/NotifierSyncProgression';
import type DummySyncProvider from 'synchro/manager/provider/DummySyncProvider';
import type NewXhrSyncProvider from 'synchro/manager/provider/NewXhrSyncProvider';
import type XhrSyncProvider from 'synchro/manager/provider/XhrSyncProvider';
import type SyncManager from 'synchro/manager/SyncManager';
import type SyncProgression from 'synchro/service/observer/SyncProgression';
import type PlannerGuard from 'synchro/service/PlannerGuard';
import type VisitGuard from 'synchro/service/VisitGuard';
import SynchroManagerUpdateStore from 'synchro/store/SynchroManagerUpdateStore';

/**
 * Serves twice: `tableServices` makes services of it in the list below, and `Tables` derives their
 * types. The first table names a column for each field it maps, the second leaves its access to a
 * store class. The database updater depends on the second key with "-store" added, so renaming
 * that key means changing the dependency too.
 */
const tables = {
  journalsync: table(Journalsync, 'JOURNALSYNC', {
    id: 'JOURNALSYNCID',
    timestamp: 'HORODATAGE',
    table: 'NOMTABLE',
    type: 'NATURE',
    query: 'REQUETE',
    values: 'VALEURS',
  }),
  'synchro/synchro-manager-update': table(SynchroManagerUpdate, SynchroManagerUpdateStore),
};

/**
 * Types only, with no effect at run time. A new service needs an entry here as well as in the
 * list, under the same name.
 */
declare module 'orvane/manager/ServiceManager' {
  interface Services extends Tables<typeof tables> {
    'sync-config': Config;
    'sync-progression': SyncProgression;
    'sync-manager': SyncManager;
    'synchro/planner-guard': PlannerGuard;
    'synchro/visit-guard': VisitGuard;
    'xhr-sync-provider': XhrSyncProvider;
    'synchro/new-xhr-sync-provider': NewXhrSyncProvider;
    'sql-data-adapter': SqlDataAdapter;
    'dummy-sync-provider': DummySyncProvider;
    'dummy-data-adapter': DummyDataAdapter;
    'dummy-sync-progression': DummySyncProgression;
    'notifier-sync-progression': NotifierSyncProgression;
    'import-sync-progression': ImportSyncProgression;
    'synchro/application-version': ApplicationVersion;
    'synchro/database-updater': DatabaseUpdater;
    'synchro/update/journalsync-pid-update': JournalsyncPIDUpdate;
  }
}

/**
 * The order of the dependencies matters, since they are handed over by position:
 * ApplicationVersion names one, and its constructor takes that configuration as its only argument.
 */
export default [
  service('sync-config', () => import('orvane/Config'), { configKey: 'sync' }),
  service('sync-progression', () => import('synchro/service/observer/SyncProgression')),
  service('sync-manager', () => import('synchro/manager/SyncManager'), {
    dependencies: [
      'synchro/new-xhr-sync-provider',
      'sql-data-adapter',
      'auth-service',
      'synchro/database-updater',
    ],
  }),
  service('synchro/planner-guard', () => import('synchro/service/PlannerGuard'), {
    dependencies: ['sync-manager'],
  }),
  service('synchro/visit-guard', () => import('synchro/service/VisitGuard'), {
    dependencies: ['sync-manager'],
  }),
  service('xhr-sync-provider', () => import('synchro/manager/provider/XhrSyncProvider'), {
    dependencies: ['auth-session', 'synchro/application-version'],
  }),
  service('synchro/new-xhr-sync-provider', () => import('synchro/manager/provider/NewXhrSyncProvider'), {
    dependencies: [
      'auth-session',
      'synchro/application-version',
      'xhr-sync-provider',
      'orvane/flex-xhr-provider',
    ],
  }),
  service('sql-data-adapter', () => import('synchro/manager/adapter/SqlDataAdapter'), {
    dependencies: ['db', 'table-info-adapter', 'hash-adapter'],
  }),
  ...tableServices(tables),
  service('dummy-sync-provider', () => import('synchro/manager/provider/DummySyncProvider')),
  service('dummy-data-adapter', () => import('synchro/manager/adapter/DummyDataAdapter')),
  service('dummy-sync-progression', () => import('synchro/manager/observer/DummySyncProgression')),
  service('notifier-sync-progression', () => import('synchro/manager/observer/NotifierSyncProgression')),
  service('import-sync-progression', () => import('synchro/manager/observer/ImportSyncProgression')),
  service('synchro/application-version', () => import('synchro/ApplicationVersion'), {
    dependencies: ['sync-config'],
  }),
  service('synchro/database-updater', () => import('synchro/manager/DatabaseUpdater'), {
    dependencies: ['db', 'synchro/synchro-manager-update-store', 'synchro/update/journalsync-pid-update'],
    // Takes the class first, then the dependencies in the order listed above. The constructor gets
    // only the database and the store; the update is given version 1 and added afterwards. A
    // further update would need its own dependency, parameter and `addUpdate` call.
    factory: (Updater, db, store, pidUpdate) => new Updater(db, store).addUpdate(pidUpdate.setVersion(1)),
  }),
  service(
    'synchro/update/journalsync-pid-update',
    () => import('orvane/db/manager/observer/sql/update/JournalsyncPIDUpdate'),
  ),
] satisfies ServiceList;

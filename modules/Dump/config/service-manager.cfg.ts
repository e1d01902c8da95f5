/*
 * Registers the services that make a dump and take one back, and gives their names types. The dump
 * service gets its adapters in two lists, one to export and one to import; the two for the
 * application's size are registered but in neither list. Rows come back through a sync manager of
 * the dump's own, whose provider answers from the dump. The SQL import adapter and that manager
 * must get the same provider, because the adapter hands it the rows and the manager asks it for
 * them.
 */
import type ApplicationInfoExportAdapter from 'dump/adapter/export/ApplicationInfoExportAdapter';
import type DraftsExportAdapter from 'dump/adapter/export/DraftsExportAdapter';
import type LocalStorageExportAdapter from 'dump/adapter/export/LocalStorageExportAdapter';
import type SessionStorageExportAdapter from 'dump/adapter/export/SessionStorageExportAdapter';
import type SqlExportAdapter from 'dump/adapter/export/SqlExportAdapter';
import type VersionExportAdapter from 'dump/adapter/export/VersionExportAdapter';
import type ApplicationInfoImportAdapter from 'dump/adapter/import/ApplicationInfoImportAdapter';
import type DraftsImportAdapter from 'dump/adapter/import/DraftsImportAdapter';
import type LocalStorageImportAdapter from 'dump/adapter/import/LocalStorageImportAdapter';
import type SessionStorageImportAdapter from 'dump/adapter/import/SessionStorageImportAdapter';
import type SqlImportAdapter from 'dump/adapter/import/SqlImportAdapter';
import type DumpSyncProvider from 'dump/provider/DumpSyncProvider';
import type DumpService from 'dump/service/DumpService';
import type Config from 'orvane/Config';
import { service, type ServiceList } from 'orvane/manager/config/ServiceConfig';
import type SyncManager from 'synchro/manager/SyncManager';

/**
 * Declaration merging adds these names to the service manager's own interface, so that getting
 * 'dump/dump-service' is typed as DumpService. A service added to the list below needs a member
 * here to be typed likewise. The classes are imported as types only, so naming them loads none of
 * their modules.
 */
declare module 'orvane/manager/ServiceManager' {
  interface Services {
    'dump/config': Config;
    'dump/sql-export-adapter': SqlExportAdapter;
    'dump/localstorage-export-adapter': LocalStorageExportAdapter;
    'dump/sessionstorage-export-adapter': SessionStorageExportAdapter;
    'dump/drafts-export-adapter': DraftsExportAdapter;
    'dump/application-info-export-adapter': ApplicationInfoExportAdapter;
    'dump/version-export-adapter': VersionExportAdapter;
    'dump/sql-import-adapter': SqlImportAdapter;
    'dump/localstorage-import-adapter': LocalStorageImportAdapter;
    'dump/sessionstorage-import-adapter': SessionStorageImportAdapter;
    'dump/drafts-import-adapter': DraftsImportAdapter;
    'dump/application-info-import-adapter': ApplicationInfoImportAdapter;
    'dump/dump-service': DumpService;
    'dump/dump-sync-provider': DumpSyncProvider;
    'dump/sync-manager': SyncManager;
  }
}

/**
 * Each module stands behind a function with a dynamic import, so it isn't loaded before that
 * function is called. Dependencies are listed in the order of the constructor's parameters, as
 * SqlImportAdapter shows: configuration, sync manager, provider. To reorder one side means to
 * reorder the other.
 */
export default [
  service('dump/config', () => import('orvane/Config'), { configKey: 'dump' }),
  service('dump/sql-export-adapter', () => import('dump/adapter/export/SqlExportAdapter'), {
    dependencies: ['db'],
  }),
  service('dump/localstorage-export-adapter', () => import('dump/adapter/export/LocalStorageExportAdapter')),
  service(
    'dump/sessionstorage-export-adapter',
    () => import('dump/adapter/export/SessionStorageExportAdapter'),
  ),
  service('dump/drafts-export-adapter', () => import('dump/adapter/export/DraftsExportAdapter')),
  service(
    'dump/application-info-export-adapter',
    () => import('dump/adapter/export/ApplicationInfoExportAdapter'),
  ),
  service('dump/version-export-adapter', () => import('dump/adapter/export/VersionExportAdapter'), {
    dependencies: ['synchro/application-version'],
  }),
  service('dump/sql-import-adapter', () => import('dump/adapter/import/SqlImportAdapter'), {
    dependencies: ['config/service/ConfigManagementService', 'dump/sync-manager', 'dump/dump-sync-provider'],
  }),
  service('dump/localstorage-import-adapter', () => import('dump/adapter/import/LocalStorageImportAdapter')),
  service(
    'dump/sessionstorage-import-adapter',
    () => import('dump/adapter/import/SessionStorageImportAdapter'),
  ),
  service('dump/drafts-import-adapter', () => import('dump/adapter/import/DraftsImportAdapter')),
  service(
    'dump/application-info-import-adapter',
    () => import('dump/adapter/import/ApplicationInfoImportAdapter'),
  ),
  service('dump/dump-service', () => import('dump/service/DumpService'), {
    dependencies: [
      'dump/version-export-adapter',
      'dump/localstorage-export-adapter',
      'dump/sessionstorage-export-adapter',
      'dump/drafts-export-adapter',
      'dump/sql-export-adapter',
      'dump/localstorage-import-adapter',
      'dump/sessionstorage-import-adapter',
      'dump/sql-import-adapter',
      'dump/drafts-import-adapter',
      'auth-session',
      'table-info-adapter',
    ],
    // The constructor wants arrays of adapters, hence a factory. Its parameters follow the
    // dependencies above by position, so a name inserted there needs its place here. The order of
    // the import list matters: both storages try their texts for room before the SQL adapter's
    // prepare empties the database, the local texts bring the table catalogue before the rows
    // come, and the drafts come last because emptying the database drops them.
    factory: (
      Service,
      versionExport,
      localExport,
      sessionExport,
      draftsExport,
      sqlExport,
      localImport,
      sessionImport,
      sqlImport,
      draftsImport,
      session,
      tableInfo,
    ) =>
      new Service(
        [versionExport, localExport, sessionExport, draftsExport, sqlExport],
        [localImport, sessionImport, sqlImport, draftsImport],
        session,
        tableInfo,
      ),
  }),
  service('dump/dump-sync-provider', () => import('dump/provider/DumpSyncProvider'), {
    dependencies: ['db'],
  }),
  service('dump/sync-manager', () => import('synchro/manager/SyncManager'), {
    dependencies: ['dump/dump-sync-provider', 'sql-data-adapter', 'auth-service'],
  }),
] satisfies ServiceList;

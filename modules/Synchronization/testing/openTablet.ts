/*
 * Builds the services of one device from the two service configurations, with settings of its own
 * laid beside them. The configuration is loaded first, then the manager is made and the runtime
 * set, and only then are the services asked for. The caller gets them together with a shorthand
 * for queries.
 */
import type { Row } from 'platform/database/statement';
import Config from 'orvane/Config';
import ServiceConfig from 'orvane/manager/config/ServiceConfig';
import ServiceManager from 'orvane/manager/ServiceManager';
import type HashAdapter from 'orvane/db/adapter/HashAdapter';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import { setRuntime, type Runtime } from 'orvane/runtime';
import type AuthSession from 'orvane/security/AuthSession';
import type Authentication from 'orvane/security/Authentication';
import type SyncManager from 'synchro/manager/SyncManager';

export interface Tablet {
  readonly session: AuthSession;
  readonly authentication: Authentication;
  readonly sync: SyncManager;
  readonly db: SqlDataManager;
  readonly hashes: HashAdapter;
  readonly rows: (sql: string) => Promise<readonly Row[]>;
}

/** For tests: the services of a device, over the page's storage and a database of that name. */
export async function openTablet(database: string): Promise<Tablet> {
  const config = new ServiceConfig({
    files: ['orvane/config/service-manager.cfg', 'synchro/config/service-manager.cfg'],
    applicationConfig: {
      db: { name: database },
      sync: { authKeyName: 'test', version: () => Promise.resolve({ default: { synchronization: {} } }) },
      version: { application: { id: 'IF' } },
    },
  });
  await config.loadConfig();
  const services = new ServiceManager(config);
  // The cast admits a runtime that has `environmentConfig` alone: whatever reads another part of
  // it finds undefined.
  setRuntime({ environmentConfig: new Config({ env: 'web' }) } as Runtime);
  // The names on the left take the services by position: both lists must keep the same order.
  const [session, authentication, sync, db, hashes] = await services.get([
    'auth-session',
    'auth-service',
    'sync-manager',
    'db',
    'hash-adapter',
  ]);
  return { session, authentication, sync, db, hashes, rows: async (sql) => (await db.query(sql)).rows };
}

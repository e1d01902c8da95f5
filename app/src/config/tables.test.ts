/*
 * Checks the application's SQL stores against the table definitions that a browser command
 * returns. It opens a local database with those tables, loads the service lists of the configured
 * packages, and queries the stores one attribute at a time.
 */
import { expect, onTestFinished, test, vi } from 'vitest';
import { commands } from 'vitest/browser';
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { openLocalData } from 'orvane/db/testing/openLocalData';
import ServiceConfig from 'orvane/manager/config/ServiceConfig';
import ServiceManager, { type ServiceName } from 'orvane/manager/ServiceManager';
import config from '../../config/application.cfg';

/** The device makes them itself. */
const OWN_TABLES = ['JOURNALSYNC', 'QNM_SYNCHRO_MANAGER_UPDATES'];

test('the back office knows every table and column that the application names', async () => {
  const data = await openLocalData(await commands.officeTables());
  onTestFinished(() => data.drop());
  const files = config.loaderConfig.packages.map(({ name }) => `${name}/config/service-manager.cfg`);
  const lists = new ServiceConfig({ files, applicationConfig: config });
  await lists.loadConfig();
  const services = new ServiceManager(lists);
  services.setService('db', data.db);
  const error = vi.spyOn(console, 'error').mockImplementation(() => {});
  const unknown: string[] = [];
  for (const name of lists.getServices().filter((each) => each.endsWith('-store'))) {
    const store: unknown = await services.get(name as ServiceName);
    if (!(store instanceof AbstractSqlStore) || OWN_TABLES.includes(store._table)) continue;
    // A newly created entity is enough here: its keys give the attribute names, its values are not
    // used.
    for (const attribute of Object.keys(store.create().toArray())) {
      // The result of the query is ignored. A rejection is noted as "table: attribute" and the
      // loop goes on, so one run names all that is unknown.
      await store.list({ [attribute]: null }).catch(() => unknown.push(`${store._table}: ${attribute}`));
    }
  }
  error.mockRestore();
  expect(unknown).toEqual([]);
});

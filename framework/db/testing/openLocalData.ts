import Database from 'platform/database/Database';
import type { Row } from 'platform/database/statement';
import ApplicationInfo from 'orvane/application/ApplicationInfo';
import ApplicationConfig from 'orvane/application/Config';
import Config from 'orvane/Config';
import TableInfoAdapter from 'orvane/db/adapter/TableInfoAdapter';
import referenceGeneratorFactory from 'orvane/db/manager/referenceGeneratorFactory';
import SqlDataManager from 'orvane/db/manager/SqlDataManager';
import JournalSyncObserver from 'orvane/db/manager/observer/sql/JournalSyncObserver';
import JournalsyncPIDUpdate from 'orvane/db/manager/observer/sql/update/JournalsyncPIDUpdate';
import UpdaterObserver from 'orvane/db/manager/observer/sql/UpdaterObserver';
import AuthSession from 'orvane/security/AuthSession';

/** The columns of a table with their types; those marked as keys identify its rows. */
export type TableColumns = Readonly<Record<string, string>>;

export interface LocalData {
  readonly db: SqlDataManager;
  readonly tableInfo: TableInfoAdapter;
  readonly journal: () => Promise<readonly Row[]>;
  /** Deletes the database and what the page's storage holds. */
  readonly drop: () => Promise<void>;
}

/**
 * For tests: the data layer on a device that has these tables, and is called "M" by the back office. They are empty
 * unless the database is there from before.
 */
export async function openLocalData(
  tables: Readonly<Record<string, TableColumns>>,
  name = `test-${crypto.randomUUID()}`,
): Promise<LocalData> {
  const tableInfo = new TableInfoAdapter();
  tableInfo.set({ items: Object.entries(tables).map(describe) });
  const appInfo = new ApplicationInfo(new Config({ application: { id: 'IF' } }));
  const session = new AuthSession(new ApplicationConfig(), appInfo);
  session.setMobileId('M');
  const observers = [
    new JournalSyncObserver(tableInfo),
    new UpdaterObserver().addUpdate(new JournalsyncPIDUpdate().setVersion(1)),
  ];
  const generator = referenceGeneratorFactory(appInfo);
  const db = new SqlDataManager(new Config({ name }), observers, tableInfo, session, generator);
  await db._deferred();
  await db.transaction(async (transaction) => {
    await Promise.all(
      tableInfo.getTableNames().map((table) => transaction.run(tableInfo.getScript(table) ?? '')),
    );
  });
  return {
    db,
    tableInfo,
    journal: async () => (await db.query('SELECT * FROM JOURNALSYNC ORDER BY JOURNALSYNCID')).rows,
    drop: async () => {
      localStorage.clear();
      await (await Database.open(name)).drop();
    },
  };
}

/** A table as the back office lists it. */
export function describe([name, columns]: readonly [name: string, columns: TableColumns]) {
  const all = Object.keys(columns).join(', ');
  const keys = Object.keys(columns).filter((column) => columns[column]?.includes('KEY'));
  const definitions = Object.entries(columns).map(([column, type]) => `\`${column}\` ${type}`);
  return {
    NOM: name,
    KEYFIELD: keys.join(','),
    FIELDS: all,
    HASHKEYFIELD: keys.join(','),
    HASHFIELD: all,
    SCRIPT: `CREATE TABLE IF NOT EXISTS \`${name}\` (${definitions.join(', ')})`,
  };
}

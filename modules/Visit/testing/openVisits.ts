import { afterAll, onTestFinished, vi } from 'vitest';
import { commands } from 'vitest/browser';
import type { Row } from 'platform/database/statement';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import { openLocalData, type LocalData } from 'orvane/db/testing/openLocalData';
import type ServiceManager from 'orvane/manager/ServiceManager';
import { openServices } from './openServices';
import { CLAIRE, SMALL_AGENCY, type Tables } from './smallAgency';

export interface Visits {
  readonly db: SqlDataManager;
  /** Every service of the application, over this database. The device has no camera until a test gives it one. */
  readonly services: ServiceManager;
  /** Adds rows as an import does: without journal. */
  readonly add: (tables: Tables) => Promise<void>;
  readonly rows: (sql: string) => Promise<readonly Row[]>;
  /** What has been journalled since the last time, as "INSERT QN_VISIT_ROOMS". */
  readonly writes: () => Promise<string[]>;
  /** Makes the database refuse such writes, until the function that it gives is called or the test ends. */
  readonly refuse: (
    write: 'INSERT' | 'UPDATE' | 'DELETE',
    table: string,
    when?: string,
  ) => Promise<() => Promise<void>>;
  /** The same for every read of a table. */
  readonly hide: (table: string) => Promise<() => Promise<void>>;
}

/** Making a database takes longer than most tests: those of one file share it. */
let shared: LocalData | undefined;
afterAll(() => shared?.drop());

/**
 * For tests, one at a time: Claire's device with all of the office's tables and the small agency in them. The given
 * rows are added, and take the place of those with the same key.
 */
export async function openVisits(more: Tables = {}): Promise<Visits> {
  shared ??= await openLocalData(await commands.officeTables());
  const { db, journal } = shared;
  await db.transaction(async (transaction) => {
    const { rows } = await transaction.run(
      "SELECT name FROM sqlite_schema WHERE type = 'table' AND name NOT LIKE 'QNM_SYNCHRO%'",
    );
    await Promise.all(rows.map(({ name }) => transaction.run(`DELETE FROM ${String(name)}`)));
  });
  const spoil = async (change: string, undo: string) => {
    expectComplaints();
    await db.query(change);
    let mending: Promise<unknown> | undefined;
    const mend = async () => {
      await (mending ??= db.query(undo));
    };
    onTestFinished(mend);
    return mend;
  };
  const add = (tables: Tables) =>
    db.transaction(async (transaction) => {
      const inserts = Object.entries(tables).flatMap(([table, records]) =>
        records.map((record) => db.createInsertQuery(table, record)),
      );
      // This table has no key by which a row could take another's place.
      for (const { KEY, ID_SOCIETE } of tables['QNM_APPLICATION_PARAMS'] ?? [])
        await transaction.run('DELETE FROM QNM_APPLICATION_PARAMS WHERE KEY = ? AND ID_SOCIETE = ?', [
          String(KEY),
          Number(ID_SOCIETE),
        ]);
      await Promise.all(
        inserts.map(({ query, values }) => transaction.run(query.replace('INSERT', 'REPLACE'), values)),
      );
    });
  await add(SMALL_AGENCY);
  await add(more);
  signIn(db);
  let seen = 0;
  return {
    db,
    services: await openServices(db),
    add,
    rows: async (sql) => (await db.query(sql)).rows,
    writes: async () => {
      const lines = (await journal()).slice(seen);
      seen += lines.length;
      return lines.map((line) => `${/^\w+/.exec(String(line['REQUETE']))?.[0]} ${String(line['NOMTABLE'])}`);
    },
    refuse: (write, table, when = 'TRUE') =>
      spoil(
        `CREATE TRIGGER ${write}_${table} BEFORE ${write} ON ${table} WHEN ${when} BEGIN SELECT RAISE(ABORT, 'refused'); END`,
        `DROP TRIGGER ${write}_${table}`,
      ),
    hide: (table) =>
      spoil(
        `ALTER TABLE ${table} RENAME TO hidden_${table}`,
        `ALTER TABLE hidden_${table} RENAME TO ${table}`,
      ),
  };
}

function signIn(db: SqlDataManager): void {
  const session = db.getAuthSession();
  session.setCredentials('claire', 'visite');
  session.setUserInfo({ items: [{ ID: CLAIRE }] });
}

/** A failure that a test has asked for is not worth printing. */
function expectComplaints(): void {
  for (const method of ['error', 'group', 'groupCollapsed', 'log'] as const) {
    const spy = vi.spyOn(console, method).mockImplementation(() => {});
    onTestFinished(() => spy.mockRestore());
  }
}

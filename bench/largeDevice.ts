import type ServiceManager from 'orvane/manager/ServiceManager';
import type SqlDataManager from 'orvane/db/manager/SqlDataManager';
import { openTablet } from 'synchro/testing/openTablet';
import { openServices } from 'visit/testing/openServices';
import { inTurn, time, type Figure, type Timed } from './measure';

/** The visits of the home with 600 components: the validated one, and today's empty one. */
export const [EARLIER, FOLLOWING] = [1, 2];

export interface Device {
  readonly db: SqlDataManager;
  /** Every service of the application. */
  readonly services: ServiceManager;
  readonly idCoworker: number;
}

/** Claire's device, just synchronised with the large manager that the page's own server leads to. */
export async function openLargeDevice(database: string): Promise<Device> {
  const { session, authentication, sync, db } = await openTablet(database);
  session.setHost(location.origin);
  await authentication.authenticate('claire', 'visite');
  await sync.start();
  session.load();
  return { db, services: await openServices(db), idCoworker: Number(session.get('id')) };
}

/** Asks all at once, so that the database never waits for the page, and gives the number of rows. */
async function readBare({ db }: Device, statements: readonly string[]): Promise<number> {
  const results = await db.read((open) => Promise.all(statements.map((sql) => open.run(sql))));
  return results.reduce((sum, { rows }) => sum + rows.length, 0);
}

/** How much a piece of work reads. */
async function countReads(
  { db }: Device,
  work: () => Promise<unknown>,
): Promise<{ questions: number; rows: number }> {
  const count = { questions: 0, rows: 0 };
  const query = db.query.bind(db);
  db.query = async (...statement) => {
    const result = await query(...statement);
    count.questions++;
    count.rows += result.rows.length;
    return result;
  };
  await work().finally(() => (db.query = query));
  return count;
}

/** How many times as long as the other side. */
export async function timesAsLong(
  name: string,
  { atMost, beside }: { atMost: number; beside: string },
  ours: Timed,
  other: Timed,
): Promise<Figure> {
  const times = await inTurn(81, ours, other);
  const detail = `${times.ours.toFixed(1)} ms, ${beside} ${times.bare.toFixed(1)} ms`;
  return { name, value: times.ours / times.bare, unit: '×', target: { atMost }, detail };
}

/** A load beside bare queries, which must find as many rows as it reads. `forget` empties its caches, untimed. */
export async function besideBareQueries(
  name: string,
  device: Device,
  { forget, load, bare }: { forget: () => unknown; load: () => Promise<unknown>; bare: readonly string[] },
): Promise<Figure> {
  await forget();
  const { questions, rows } = await countReads(device, load);
  const bareRows = await readBare(device, bare);
  if (rows !== bareRows)
    throw new Error(`${name}: ${rows} rows are read, and ${bareRows} by the bare queries`);
  const figure = await timesAsLong(
    name,
    { atMost: 3, beside: 'bare' },
    async () => {
      await forget();
      return time(load);
    },
    () => time(() => readBare(device, bare)),
  );
  return {
    ...figure,
    detail: `${figure.detail}; ${rows.toLocaleString('en')} rows in ${questions} questions`,
  };
}

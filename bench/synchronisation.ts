import { quote } from 'orvane/db/sql';
import { openTablet, type Tablet } from 'synchro/testing/openTablet';
import { time } from './measure';

/** In milliseconds. */
export interface Run {
  readonly time: number;
  /** The longest that a touch would have waited for the page. */
  readonly longestWait: number;
}

/** Other programs slow the machine down: the work and the bare work take turns, and the round in the middle counts. */
const ROUNDS = 9;

let tablet: Tablet;

/**
 * Fills a new device, then synchronises it when nothing has changed, beside reading and signing its rows alone. The
 * page's own server leads to the back office.
 */
export async function synchronise(): Promise<{ first: Run; second: Run; signing: number }> {
  tablet = await openTablet('synchronisation');
  tablet.session.setHost(location.origin);
  await tablet.authentication.authenticate('claire', 'visite');
  const first = await run();
  const tables = tablet.db.getTableInfo().getTableNames();
  const rounds: (Run & { signing: number })[] = [];
  while (rounds.length < ROUNDS) {
    rounds.push({ ...(await run()), signing: await time(() => signRows(tables)) });
  }
  const byShare = rounds.toSorted((a, b) => a.signing / a.time - b.signing / b.time);
  const second = byShare[(ROUNDS - 1) / 2] ?? { ...first, signing: 0 };
  return { first, second, signing: second.signing };
}

/** What the database alone needs to write the device's rows. */
export async function measureWriting(): Promise<{ rows: number; writing: number }> {
  const tables = tablet.db.getTableInfo().getTableNames();
  return { rows: await countRows(tables), writing: await time(() => copyRows(tables)) };
}

async function run(): Promise<Run> {
  let longestWait = 0;
  let last = performance.now();
  const timer = setInterval(() => {
    const now = performance.now();
    longestWait = Math.max(longestWait, now - last);
    last = now;
  });
  const duration = await time(() => tablet.sync.start());
  clearInterval(timer);
  return { time: duration, longestWait };
}

async function countRows(tables: readonly string[]): Promise<number> {
  const counts = tables.map((table) => `(SELECT COUNT(*) FROM ${quote(table)})`);
  return Number((await tablet.rows(`SELECT ${counts.join(' + ')} AS COUNT`))[0]?.['COUNT']);
}

async function signRows(tables: readonly string[]): Promise<void> {
  await tablet.db.transaction(async (transaction) => {
    for (const table of tables) await tablet.hashes.getTableHashes(transaction, table);
  });
}

/** Writes all rows a second time, from within the database. */
async function copyRows(tables: readonly string[]): Promise<void> {
  for (const table of tables) {
    const copy = quote(`COPY_OF_${table}`);
    const script = tablet.db.getTableInfo().getScript(table) ?? '';
    await tablet.db.transaction(async (transaction) => {
      await transaction.run(script.replace(quote(table), copy));
      await transaction.run(`INSERT INTO ${copy} SELECT * FROM ${quote(table)}`);
    });
  }
}

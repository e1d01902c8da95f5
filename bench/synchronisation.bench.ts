import { quote } from 'orvane/db/sql';
import { openTablet, type Tablet } from 'synchro/testing/openTablet';
import { inTurn, peakMemory, time, timeWithWait, type Figure } from './measure';

const ROUNDS = 9;
/** Milliseconds up to which an answer seems to come at the touch. */
const AT_THE_TOUCH = { atMost: 100 };

/**
 * Fills a new device, then synchronises it when nothing has changed, beside reading and signing its rows alone. The
 * page's own server leads to the back office, which takes one request at a time: the bare side asks for the same, one
 * after another. The office must answer the sign-in and the list of tables before anything can be signed, and the last
 * table and the sign-off after all is; all other answers can come while rows are signed.
 */
export default async function measureSynchronisation(): Promise<Figure[]> {
  const tablet = await openTablet('synchronisation');
  tablet.session.setHost(location.origin);
  await tablet.authentication.authenticate('claire', 'visite');
  const first = await timeWithWait(() => tablet.sync.start());
  const waits: number[] = [];
  const again = async () => {
    const run = await timeWithWait(() => tablet.sync.start());
    waits.push(run.longestWait);
    return run.time;
  };
  const requests = await recordRequests(() => tablet.sync.start());
  const askFor = async (start: number, end?: number) => {
    for (const ask of requests.slice(start, end)) await ask();
  };
  const bare = async () => {
    await askFor(0, 2);
    await Promise.all([signRows(tablet), askFor(2, -2)]);
    await askFor(-2);
  };
  const second = await inTurn(ROUNDS, again, () => time(bare));
  const memory = await peakMemory();
  const rows = await countRows(tablet);
  const rate = Math.round((rows * 1000) / first.time);
  return [
    {
      name: 'new device',
      value: first.time / 1000,
      unit: 's',
      detail: `${rows.toLocaleString('en')} rows, ${rate.toLocaleString('en')} a second`,
    },
    { name: 'new device, longest wait', value: first.longestWait, unit: 'ms', target: AT_THE_TOUCH },
    {
      name: 'no change',
      value: second.ours / second.bare,
      unit: '×',
      target: { atMost: 1.25 },
      detail: `${Math.round(second.ours)} ms, the bare signing and asking ${Math.round(second.bare)} ms`,
    },
    { name: 'no change, longest wait', value: Math.max(...waits), unit: 'ms', target: AT_THE_TOUCH },
    { name: 'peak memory', value: memory, unit: 'MB' },
  ];
}

async function countRows({ db, rows }: Tablet): Promise<number> {
  const counts = db
    .getTableInfo()
    .getTableNames()
    .map((table) => `(SELECT COUNT(*) FROM ${quote(table)})`);
  return Number((await rows(`SELECT ${counts.join(' + ')} AS COUNT`))[0]?.['COUNT']);
}

/** All tables are asked for at once, so that the database never waits for the page. */
async function signRows({ db, hashes }: Tablet): Promise<void> {
  const tables = db.getTableInfo().getTableNames();
  await db.read((transaction) =>
    Promise.all(tables.map((table) => hashes.getTableHashes(transaction, table))),
  );
}

/** What the work asks of the office, in its order: each can be asked again, as it was. */
async function recordRequests(work: () => Promise<unknown>): Promise<(() => Promise<unknown>)[]> {
  const requests: (() => Promise<unknown>)[] = [];
  const Native = XMLHttpRequest;
  class Recorded extends Native {
    #address = '';

    override open(method: string, address: string): void {
      this.#address = address;
      super.open(method, address);
    }

    override send(form: Uint8Array<ArrayBuffer>): void {
      const headers = { 'Content-Type': 'application/x-www-form-urlencoded' };
      const request = { method: 'POST', headers, body: form.slice() };
      requests.push(async () => {
        const answer = await fetch(this.#address, request);
        const { result } = (await answer.json()) as { result: unknown };
        if (result !== true) throw new Error(`${this.#address} has been refused`);
      });
      super.send(form);
    }
  }
  globalThis.XMLHttpRequest = Recorded;
  await work().finally(() => (globalThis.XMLHttpRequest = Native));
  return requests;
}

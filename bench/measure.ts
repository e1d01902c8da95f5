/** One line of the report. A group of measures is a file `<group>.bench.ts` whose default export gives its figures. */
export interface Figure {
  readonly name: string;
  readonly value: number;
  readonly unit: '%' | '×' | 'ms' | 's' | 'KB' | 'MB' | '';
  /** In the same unit. The bench fails when it is missed; a figure without one only informs. */
  readonly target?: { readonly atLeast: number } | { readonly atMost: number };
  /** What the value was made of. */
  readonly detail?: string;
}

/** Gives the milliseconds that its work has taken. */
export type Timed = () => Promise<number>;

/**
 * Other programs disturb every round, now more and now less: the two take turns, and the round counts whose ratio lies
 * in the middle. The best time of each side would not do, as one of them may have been lucky.
 */
export async function inTurn(
  rounds: number,
  ours: Timed,
  bare: Timed,
): Promise<{ ours: number; bare: number }> {
  const times = [];
  while (times.length < rounds) times.push({ bare: await bare(), ours: await ours() });
  times.sort((a, b) => a.ours / a.bare - b.ours / b.bare);
  return times[rounds >> 1] ?? { ours: NaN, bare: NaN };
}

/** The application's speed as a share of that of the same work with nothing around it. */
export async function compare(
  name: string,
  { count, atLeast }: { count: number; atLeast: number },
  ours: Timed,
  bare: Timed,
): Promise<Figure> {
  const times = await inTurn(41, ours, bare);
  const rate = (spent: number) => Math.round((count * 1000) / spent).toLocaleString('en');
  const detail = `${rate(times.ours)} a second, bare ${rate(times.bare)}`;
  return { name, value: (100 * times.bare) / times.ours, unit: '%', target: { atLeast }, detail };
}

/** The middle one of several times in milliseconds, which neither a first round nor a disturbed one moves. */
export function typicalTime(name: string, times: readonly number[], atMost?: number): Figure {
  const sorted = times.toSorted((a, b) => a - b);
  const detail = `${times.length} times, from ${sorted[0]?.toFixed(0)} to ${sorted.at(-1)?.toFixed(0)} ms`;
  return {
    name,
    value: sorted[sorted.length >> 1] ?? NaN,
    unit: 'ms',
    target: atMost ? { atMost } : undefined,
    detail,
  };
}

export async function time(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/** Also tells the longest that a touch would have waited for the page meanwhile, in milliseconds. */
export async function timeWithWait(
  work: () => Promise<unknown>,
): Promise<{ time: number; longestWait: number }> {
  let longestWait = 0;
  let last = performance.now();
  const look = () => {
    const now = performance.now();
    longestWait = Math.max(longestWait, now - last);
    last = now;
  };
  const timer = setInterval(look);
  const spent = await time(work).finally(() => clearInterval(timer));
  look();
  return { time: spent, longestWait };
}

/** Where `scripts/bench.mjs` listens: the page itself comes from the back office. */
export function script(): string {
  return location.hash.slice(1);
}

/** Of the page with its workers since it was opened, in megabytes; only Linux tells it. */
export async function peakMemory(): Promise<number> {
  return Number(await (await fetch(script())).text());
}

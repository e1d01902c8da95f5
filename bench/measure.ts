/** How often a second the application does a piece of work, beside the same work with nothing around it. */
export interface Measure {
  readonly name: string;
  readonly perSecond: number;
  readonly barePerSecond: number;
}

/** Runs both in turn, since other programs slow the machine down, and keeps the best time of each. */
export async function compare(
  name: string,
  { count, rounds }: { count: number; rounds: number },
  ours: () => Promise<number>,
  bare: () => Promise<number>,
): Promise<Measure> {
  const times = { ours: Infinity, bare: Infinity };
  for (let round = 0; round < rounds; round++) {
    times.bare = Math.min(times.bare, await bare());
    times.ours = Math.min(times.ours, await ours());
  }
  const rate = (time: number) => Math.round((count * 1000) / time);
  return { name, perSecond: rate(times.ours), barePerSecond: rate(times.bare) };
}

export async function time(work: () => Promise<unknown>): Promise<number> {
  const start = performance.now();
  await work();
  return performance.now() - start;
}

/**
 * The positions of a longest run of growing numbers, others between them left out: in [2, 0, 1, 3] those of 0, 1
 * and 3. Whoever rearranges a list may leave these elements where they are.
 */
export function longestRise(numbers: readonly number[]): Set<number> {
  /** For each length, the position at which the run of that length with the smallest end ends. */
  const ends: number[] = [];
  const previous: (number | undefined)[] = [];
  for (const [position, number] of numbers.entries()) {
    const length = countBelow(number, ends, numbers);
    previous.push(ends[length - 1]);
    ends[length] = position;
  }
  const rise = new Set<number>();
  for (let position = ends.at(-1); position !== undefined; position = previous[position]) rise.add(position);
  return rise;
}

/** How many of the ends hold a smaller number; they grow from left to right. */
function countBelow(number: number, ends: readonly number[], numbers: readonly number[]): number {
  let [low, high] = [0, ends.length];
  while (low < high) {
    const middle = (low + high) >> 1;
    if ((numbers[ends[middle] as number] as number) < number) low = middle + 1;
    else high = middle;
  }
  return low;
}

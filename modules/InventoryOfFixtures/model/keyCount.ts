/** Of one kind, in one visit. */
export const MOST_KEYS = 999;

/** Keys are counted whole, from none to the most. */
export function countKeys(quantity: number | null | undefined): number {
  return Math.min(MOST_KEYS, Math.max(0, Math.trunc(Number(quantity)) || 0));
}

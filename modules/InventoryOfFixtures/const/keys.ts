/** Of one kind, in one visit. */
export const MOST_KEYS = 999;

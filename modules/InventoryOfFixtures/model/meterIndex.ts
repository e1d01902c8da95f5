const DECIMAL = /^[-+]?(\d+\.?\d*|\.\d+)(e[-+]?\d+)?$/i;

/** What a typed index says: nothing when it is blank, NaN when it is no reading ("12 m3", "Infinity", "0x1F"). */
export function readIndex(typed: string | number | null | undefined): number | null {
  const text = String(typed ?? '').trim();
  if (text === '') return null;
  return DECIMAL.test(text) && Number.isFinite(Number(text)) ? Number(text) : NaN;
}

/** Whether a field says what is stored. An empty one says "no reading", and is no change from a stored 0 either. */
export function isSameIndex(stored: string | number | null, text: string): boolean {
  if (typeof stored === 'string') return stored === text;
  const typed = readIndex(text);
  return typed === stored || (typed === null && stored === 0);
}

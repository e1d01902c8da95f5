import { vi } from 'vitest';

/** Only a test that fails waits this long; the runner's own second is too short for a busy machine. */
const PATIENCE = 60_000;

/** For tests: tries until nothing is thrown, and gives what that try gave. */
export default function eventually<T>(attempt: () => T | Promise<T>): Promise<T> {
  return vi.waitFor(attempt, { timeout: PATIENCE, interval: 20 });
}

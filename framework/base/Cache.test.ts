/*
 * Checks that `Cache` finds and forgets 12 and '12' as the same entry.
 */
import { expect, test, vi } from 'vitest';
import Cache from './Cache';

test('a number and its text are one key', async () => {
  // Gives a new object each time, so `toBe` holds only for a remembered one.
  const lookUp = vi.fn((id: string | number) => ({ id }));
  const cache = new Cache(lookUp);
  expect(await cache.get(12)).toBe(await cache.get('12'));
  await cache.remove('12').get(12);
  expect(lookUp.mock.calls).toEqual([[12], [12]]);
});

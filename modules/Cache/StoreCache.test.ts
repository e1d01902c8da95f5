/*
 * Checks how caches behave over time: who shares a load, and what a failure, a clearing or a
 * change of session leaves behind. The store made here answers only when a test calls the matching
 * entry of `answers`, so that requests can overlap at will.
 */
import { expect, test, vi } from 'vitest';
import ApplicationInfo from 'orvane/application/ApplicationInfo';
import ApplicationConfig from 'orvane/application/Config';
import Cache from 'orvane/base/Cache';
import { clearCaches } from 'orvane/base/caches';
import Config from 'orvane/Config';
import { entity, number, text } from 'orvane/db/entity';
import AuthSession from 'orvane/security/AuthSession';
import sortFactory from './factory/sortFactory';
import CacheManager from './service/CacheManager';
import StoreCache from './StoreCache';

class Unit extends entity({ id: number, code: text }) {}

const unit = (id: number, code: string) => new Unit().set('id', id).set('code', code);

/** A store that answers when it is told to. */
function slowStore(rows: Unit[]) {
  // One entry for each call of `list`, in order; called with an error, it makes that reading fail.
  const answers: ((error?: Error) => void)[] = [];
  const list = vi.fn(async (_where: unknown, key: 'id', each: (unit: Unit) => void) => {
    await new Promise<void>((resolve, reject) => {
      answers.push((error) => (error ? reject(error) : resolve()));
    });
    rows.forEach(each);
    return Object.fromEntries(rows.map((row) => [String(row.get(key)), row]));
  });
  return { store: { list } as unknown as ConstructorParameters<typeof StoreCache<Unit>>[0], list, answers };
}

test('callers that overlap share one load; a failed load counts for nothing', async () => {
  const rows = [unit(2, 'b'), unit(1, 'a')];
  const { store, list, answers } = slowStore(rows);
  const cache = new StoreCache(store, sortFactory('code'));
  const failing = [cache.list(), cache.hashMap()];
  // The entry exists already, because nothing is awaited between the request and the store's
  // `list`.
  answers[0]?.(new Error('locked'));
  for (const request of failing) await expect(request).rejects.toThrow('locked');
  const [first, second] = [vi.fn(), vi.fn()];
  const requests = [cache.list(first), cache.list(second), cache.hashMap()] as const;
  answers[1]?.();
  const [sorted, same, map] = await Promise.all(requests);
  expect(sorted).toEqual([rows[1], rows[0]]);
  // Two readings in all: the failed one, and the one that three requests share.
  expect([same === sorted, map['2'], list.mock.calls.length]).toEqual([true, rows[0], 2]);
  expect([first.mock.calls.length, second.mock.calls.length]).toEqual([2, 0]);
  const added = unit(3, 'c');
  cache.addElement(added);
  // The map handed out earlier is the cache's own and shows the new element, while the list keeps
  // its two.
  expect([map['3'], (await cache.list()).length]).toEqual([added, 2]);
  expect((await cache.removeElement(added).hashMap())['3']).toBeUndefined();
});

test('one call empties every cache; what was being read then is not kept', async () => {
  const { store, list, answers } = slowStore([unit(1, 'a')]);
  const cache = new StoreCache(store, false);
  const lookup = vi.fn((id: number) => `unit ${id}`);
  const memory = new Cache(lookup);
  const manager = new CacheManager({ memory });
  await manager.get('memory')?.get(7);
  // This reading starts before the clearing and the next one after it, so each has its own answer.
  const early = cache.hashMap();
  clearCaches();
  const late = cache.hashMap();
  answers[0]?.();
  answers[1]?.();
  expect(await early).not.toBe(await late);
  // The later content is kept without a third reading; the list is empty because the ordering is
  // `false`.
  expect([await cache.hashMap(), await cache.list(), list.mock.calls.length]).toEqual([await late, [], 2]);
  await memory.get(7);
  expect(lookup).toHaveBeenCalledTimes(2);
});

test('whoever signs in after another, or at another server, finds nothing left in memory', async () => {
  const lookup = vi.fn((id: number) => `unit ${id}`);
  const memory = new Cache(lookup);
  const session = new AuthSession(new ApplicationConfig(), new ApplicationInfo(new Config()));
  // The value for 7 is in memory before each change, so each must cost one more lookup: one, then
  // two, then three.
  for (const change of [() => session.setLogged(false), () => session.setHost('agence-sud.example')]) {
    await memory.get(7);
    change();
  }
  await memory.get(7);
  expect(lookup).toHaveBeenCalledTimes(3);
});

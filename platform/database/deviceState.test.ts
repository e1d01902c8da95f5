/*
 * Plays the death of the browser by emptying local storage and refilling it from the copy on disk,
 * then checks which text wins. Nothing here empties that copy between tests, so each test uses
 * names of its own.
 */
import { afterEach, expect, test } from 'vitest';
import { openState, recoverState, setState, stateOnDisk } from './deviceState';
import refuseState from './testing/refuseState';

afterEach(() => localStorage.clear());

/** What a window reads after a death of the browser that has left these texts in local storage. */
async function afterDeath(left: Record<string, string>, ...names: string[]): Promise<(string | null)[]> {
  localStorage.clear();
  Object.assign(localStorage, left);
  await recoverState();
  return names.map((name) => localStorage.getItem(name));
}

test('brings back what local storage has missed, and leaves it what an earlier version has stored', async () => {
  setState('added', 'new');
  setState('changed', 'new');
  setState('removed', null);
  await stateOnDisk();
  // The copy holds null for "removed", so its old text goes; it has no entry for "earlier", which
  // therefore stays.
  const left = { changed: 'old', removed: 'old', earlier: 'old' };
  expect(await afterDeath(left, 'added', 'changed', 'removed', 'earlier')).toEqual([
    'new',
    'new',
    null,
    'old',
  ]);
});

test('writes changes made in one go together or not at all, and tries again after a failure', async () => {
  const change = (text: string) => {
    for (const name of ['catalogue', 'flag']) setState(name, text);
    return stateOnDisk();
  };
  await change('old');
  const disk = refuseState('flag');
  await expect(change('new')).rejects.toMatchObject({ code: 'FULL' });
  expect(await afterDeath({}, 'catalogue', 'flag')).toEqual(['old', 'old']);

  // The recovery has put "old" back, and a save writes what local storage holds, so "new" is set
  // again.
  await expect(change('new')).rejects.toMatchObject({ code: 'FULL' });
  disk.mend();
  // Needs no new change: the failed save has put both names back among the unsaved.
  await stateOnDisk();
  expect(await afterDeath({}, 'catalogue', 'flag')).toEqual(['new', 'new']);
});

test('lets a second window take back nothing that the first has just changed', async () => {
  setState('window', '1');
  await stateOnDisk();
  localStorage.clear();
  await openState();
  expect(localStorage.getItem('window')).toBe('1');

  localStorage.setItem('window', '2'); // still on its way to the disk
  // The first call still holds the shared lock, so this one skips the recovery, which would bring
  // back "1".
  await openState();
  expect(localStorage.getItem('window')).toBe('2');
});

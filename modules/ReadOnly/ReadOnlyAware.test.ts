/*
 * Checks how a read-only state comes down a chain of parents: view, popup, zoom, photo.
 */
import { expect, test, vi } from 'vitest';
import ReadOnlyState from './ReadOnlyAware';

test('an object stays read-only as long as anything above it is', () => {
  const [view, popup, zoom] = [
    new ReadOnlyState(vi.fn()),
    new ReadOnlyState(vi.fn()),
    new ReadOnlyState(vi.fn()),
  ];
  const hook = vi.fn();
  const photo = new ReadOnlyState(hook);
  popup.setParent(view);
  zoom.setParent(popup);
  photo.setParent(zoom);
  // Without `isParentReadOnly` this is no parent, so zoom stays the link upwards.
  photo.setParent({ setReadOnly: true });
  popup.setReadOnly(false);
  view.setReadOnly(true);
  photo.setReadOnly(false, 'x');
  expect(hook).toHaveBeenLastCalledWith(true, 'x');
  // Only exactly `true` counts for those below: 1 leaves the photo at false.
  view.setReadOnly(1);
  photo.setReadOnly(false);
  expect([photo.getReadOnly(), zoom.getReadOnly()]).toEqual([false, undefined]);
});

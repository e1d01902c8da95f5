import { handle, type Handle } from 'platform/toolkit/Handle';

interface Layer {
  close(): unknown;
}

/** What lies over the screen, the topmost last. */
const layers = new Set<Layer>();

/**
 * For popups, panels and menus. The device's way back does to the topmost what its own cross would do, and leaves the
 * screen only when there is none. The handle is to be removed when the layer is gone.
 */
export function openLayer(close: () => unknown): Handle {
  const layer = { close };
  layers.add(layer);
  return handle(() => layers.delete(layer));
}

/** Whether there was a layer to close. One that asks first may still be there. */
export function closeTopLayer(): boolean {
  const top = [...layers].at(-1);
  top?.close();
  return top !== undefined;
}

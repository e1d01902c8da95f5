import { handle, type Handle } from 'platform/toolkit/Handle';

interface Layer {
  close(): unknown;
  /** The way forward meets layers too. */
  isThere(goesBack: boolean): boolean;
}

/** What lies over the screen, the topmost last. */
const layers = new Set<Layer>();

/**
 * For popups, panels and menus. The device's way back does to the topmost what its own cross would do, and leaves the
 * screen only when there is none. The handle is to be removed when the layer is gone. A screen that asks before it is
 * left is a layer for as long as it has a reason to ask.
 */
export function openLayer(close: () => unknown, isThere: Layer['isThere'] = () => true): Handle {
  const layer = { close, isThere };
  layers.add(layer);
  return handle(() => layers.delete(layer));
}

/** Whether there was a layer to close. One that asks first may still be there. */
export function closeTopLayer(goesBack = true): boolean {
  const top = [...layers].findLast((layer) => layer.isThere(goesBack));
  top?.close();
  return top !== undefined;
}

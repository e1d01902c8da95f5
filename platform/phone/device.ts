import { listen } from 'platform/toolkit/Connected';
import type { Handle } from 'platform/toolkit/Handle';

export interface Device {
  readonly platform?: string;
  readonly uuid?: string;
}

declare global {
  interface Window {
    /** Set by the phone's shell; a plain browser has none. */
    device?: Device;
  }
}

/** What the phone's shell says of the device; empty in a plain browser, and before the device is ready. */
export function getDevice(): Device {
  return window.device ?? {};
}

/** Calls the listener when the phone's shell is ready, which never happens in a plain browser. */
export function onDeviceReady(listener: () => void): Handle {
  return listen(document, 'deviceready' as keyof DocumentEventMap, listener);
}

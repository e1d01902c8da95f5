export interface RotationPlugin {
  setOrientation(locked: boolean, orientation: 'portrait' | 'landscape', done: () => void): void;
}

declare global {
  /** The namespace of the phone's native plugins; a plain browser has none. */
  interface OrvanePlugins {
    rotation?: RotationPlugin;
  }
  interface Window {
    orvane?: OrvanePlugins;
  }
}

export function getRotationPlugin(): RotationPlugin | undefined {
  return window.orvane?.rotation;
}

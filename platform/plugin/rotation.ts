/*
 * Types the `rotation` plugin through the global `OrvanePlugins` and looks it up; callers must
 * allow for `undefined`.
 */
import { getPlugin } from './plugins';

export interface RotationPlugin {
  setOrientation(locked: boolean, orientation: 'portrait' | 'landscape', done: () => void): void;
}

declare global {
  interface OrvanePlugins {
    rotation: RotationPlugin;
  }
}

export function getRotationPlugin(): RotationPlugin | undefined {
  return getPlugin('rotation');
}

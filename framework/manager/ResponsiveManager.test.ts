/*
 * Resizes a stubbed window under fake timers and compares what the manager publishes on the hub
 * with what it writes into the Config.
 */
import { expect, test, vi } from 'vitest';
import { subscribe } from 'platform/toolkit/hub';
import Config from 'orvane/Config';
import ResponsiveManager from './ResponsiveManager';

function resize(width: number, height: number) {
  vi.stubGlobal('innerWidth', width);
  vi.stubGlobal('innerHeight', height);
  window.dispatchEvent(new Event('resize'));
}

test('tells how the device is held, once for a burst of changes', () => {
  vi.useFakeTimers();
  const environment = new Config();
  resize(1024, 768);
  const manager = new ResponsiveManager(environment);
  const heard = vi.fn();
  subscribe('responsive-manager/properties', ({ orientation, mobileType }) => heard(orientation, mobileType));
  manager.fireOrientation();
  // Both limits are strict: 700 by 700 is not narrower than high, hence landscape, and a height of
  // 1000 makes a tablet even at a width of 999.
  const cases: [number, number, string, string][] = [
    [800, 600, 'landscape', 'smartphone'],
    [600, 999, 'portrait', 'smartphone'],
    [999, 1000, 'portrait', 'tablet'],
    [700, 700, 'landscape', 'smartphone'],
  ];
  for (const [width, height, orientation, device] of cases) {
    // One timer answers the burst and reads the window when it fires, so the exact size has to
    // come last.
    for (let count = 0; count < 10; count++) resize(width - count, height);
    resize(width, height);
    vi.advanceTimersByTime(70);
    expect(heard).toHaveBeenLastCalledWith(orientation, device);
    expect([environment.get('orientation'), environment.get('device')]).toEqual([orientation, device]);
    resize(width, height);
    vi.advanceTimersByTime(70);
  }
  expect(heard).toHaveBeenCalledTimes(1 + cases.length);
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

/*
 * Runs a whole application on a small table of modules, opened at a debug address. The debug
 * controller redirects to the visit route, and each start of that screen calls `opened` with its
 * parameter. Counting those calls shows whether F5 and the toolbar button rebuild the screen.
 */
import { expect, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import Application from 'orvane/Application';
import AbstractController from 'orvane/mvc/AbstractController';
import AbstractView from 'orvane/mvc/AbstractView';
import DebugController from './DebugController';

class View extends AbstractView {
  override templateString = '<main></main>';
}

const opened = vi.fn();

class VisitController extends AbstractController {
  override async init() {
    await this.display(() => Promise.resolve({ default: View }));
    opened(this.getParams()['idVisit']);
  }
}

// Vitest moves this call above the imports. The classes are named only inside the loaders, which
// run later, when they exist.
vi.mock('virtual:modules', () => ({
  modules: {
    'debug/Controller': () => Promise.resolve({ default: DebugController }),
    'debug/config/service-manager.cfg': () => import('debug/config/service-manager.cfg'),
    'test/Visit': () => Promise.resolve({ default: VisitController }),
  },
}));

/**
 * Returns true when a listener took the key over; without `cancelable`, `defaultPrevented` would
 * stay false.
 */
const press = (init: KeyboardEventInit) => {
  const event = new KeyboardEvent('keydown', { bubbles: true, cancelable: true, ...init });
  document.body.dispatchEvent(event);
  return event.defaultPrevented;
};

test('the debug address leads to the screen that it names, and F5 starts that screen afresh', async () => {
  const page = document.body.appendChild(document.createElement('div'));
  history.replaceState(null, '', '#/debug/visit/idVisit/12/');
  // Compared at the end: neither the redirect nor the reloads may add an entry.
  const entries = history.length;
  await new Application(page).run({
    routeConfig: {
      routes: [
        { name: 'debug', controller: 'debug/Controller', access: 'everyone' },
        { name: 'visit', controller: 'test/Visit', access: 'everyone', default: true },
      ],
    },
    loaderConfig: { packages: [{ name: 'debug', services: true }] },
  });
  await eventually(() => expect(opened.mock.calls).toEqual([['12']]));
  expect(location.hash).toBe('#/debug/visit/idVisit/12/');
  // F5 with shift is left to the browser.
  expect([press({ key: 'F5' }), press({ key: 'F5', shiftKey: true })]).toEqual([true, false]);
  await eventually(() => expect(opened.mock.calls).toEqual([['12'], ['12']]));
  document.querySelector<HTMLButtonElement>('.ov-toolbar button')?.click();
  await eventually(() => expect(opened).toHaveBeenCalledTimes(3));
  expect(history).toHaveLength(entries);
});

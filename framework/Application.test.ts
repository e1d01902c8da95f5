/*
 * Starts one real application on a page node and drives it through its router, the browser's
 * history and events on its views. The controllers write their `text` parameter into the view, so
 * the text of the page node tells which screen stands. A test asks for a route, then waits for
 * that text, because screens load asynchronously. The tests share the application, its history and
 * the promises in `loads`, so what one leaves behind is where the next begins.
 */
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import eventually from 'platform/testing/eventually';
import Application from './Application';
import Leak from './benchmark/Leak';
import AbstractController from './mvc/AbstractController';
import AbstractHelper, { viewHelper } from './mvc/AbstractHelper';
import AbstractView from './mvc/AbstractView';
import { openLayer } from './manager/layers';
import { getRuntime } from './runtime';

class View extends AbstractView<{ next: []; save: [] }> {
  override templateString = '<main class="plain"></main>';
  override css = '.plain { padding-left: 7px }';
  device = '';
  /**
   * Keeps whether the node was in the document when the orientation was told. The first test
   * expects 'false': the call has to come before the view is inserted.
   */
  override onPortrait() {
    this.device = `${this.domNode.isConnected}`;
  }
  /**
   * Both orientations record the same, so the shape of the test window does not matter.
   */
  override onLandscape() {
    this.onPortrait();
  }
}

/**
 * Promises by which a test holds back a module or a save. A name without an entry holds up
 * nothing, since awaiting undefined goes on at once.
 */
const loads: Record<string, Promise<unknown> | undefined> = {};
const ended = vi.fn();
const saved = vi.fn();

class Controller extends AbstractController {
  view?: View;
  override async init(): Promise<unknown> {
    this.view = await this.display(() => Promise.resolve({ default: View }));
    this.view.domNode.textContent = String(this.getParams()['text'] ?? 'first');
    // The cast is needed because the routes of this test are not among the typed route names. With
    // null for parameters the screen that opens shows 'first'.
    this.connect(this.view, 'next', () => this.redirect('slow' as 'Home', null, 'get', true));
    return undefined;
  }
  /**
   * Notes the text of each screen that is ended, so that tests can tell which ones were and which
   * were not.
   */
  override uninitialize() {
    ended(this.getParams()['text']);
  }
}

class SavingController extends Controller {
  override async init() {
    await super.init();
    // `super.init()` sets the view, so the connection can only follow it.
    if (this.view) this.connect(this.view, 'save', () => this.#save());
  }
  /**
   * The wait comes first, so that a test can leave the screen before the service and the progress
   * indicator are asked for.
   */
  async #save() {
    await loads['save'];
    const environment = await this.get('system/config');
    await this.showProgressIndicator(() => saved(environment.get('env')));
  }
}

class Helper extends AbstractHelper {
  override process(value: number) {
    return value * 2;
  }
  override constants() {
    return { FACTOR: 2 };
  }
}

// Vitest moves this call above the imports. The classes are therefore named only inside functions,
// which run once the classes exist.
vi.mock('virtual:modules', () => ({
  modules: {
    'test/Saving': () => Promise.resolve({ default: SavingController }),
    'test/Helper': () => Promise.resolve({ default: Helper }),
    'test/Good': () => Promise.resolve({ default: Controller }),
    'test/Slow': async () => {
      // Looked up when the module is asked for: a test must set its promise before it opens the
      // route.
      await loads['slow'];
      return { default: Controller };
    },
    'test/Throws': () =>
      Promise.resolve({
        default: class extends AbstractController {
          /**
           * Throws directly instead of giving a rejected promise, so the caller has to cope with
           * both.
           */
          override init() {
            throw new Error('broken');
          }
        },
      }),
    'test/NoView': () =>
      Promise.resolve({
        default: class extends AbstractController {
          override init() {
            return this.display(() => Promise.reject(new Error('no such view')));
          }
        },
      }),
    'test/Lost': () =>
      Promise.resolve({
        default: class extends AbstractController {
          override async init() {
            await this.get('nobody' as never);
          }
        },
      }),
    'test/Other': () => Promise.resolve({ default: Date }),
  },
}));

/**
 * 'NoView' becomes route `noview` with controller `test/NoView`. 'Missing' gets a route although
 * no module answers to it.
 */
const routes = ['Good', 'Saving', 'Slow', 'Throws', 'NoView', 'Lost', 'Other', 'Missing'].map((name) => ({
  name: name.toLowerCase(),
  controller: `test/${name}`,
  access: 'everyone',
  default: name === 'Good',
}));
const page = document.createElement('div');
const shown = () => page.textContent;
const layer = () => document.querySelector('.progress-indicator-layer');
const open = (route: string, params = {}) => getRuntime().routeManager.redirect({ route, params });

beforeAll(async () => {
  // Styles are computed and focus is given only in the document, and tests below check both.
  document.body.append(page);
  history.replaceState(null, '', location.pathname);
  sessionStorage.setItem('logged', 'true');
  const helpers = [
    { name: 'double', helper: 'test/Helper' },
    { name: 'other', helper: 'test/Other' },
  ];
  await new Application(page).run({ routeConfig: { routes }, viewConfig: { helpers } });
  // `run` does not wait for the first screen to stand, so this does. It opens without a `text`,
  // hence 'first'.
  await eventually(() => expect(shown()).toBe('first'));
});

afterEach(() => vi.restoreAllMocks());

test('a view is told how the device is held, and styled, before it is seen', () => {
  const view = getRuntime().viewManager.getView() as View;
  expect(view.device).toBe('false');
  expect(getComputedStyle(view.domNode).paddingLeft).toBe('7px');
  expect(layer()?.classList.contains('activated')).toBe(false);
});

// Each route fails at another step: `init` throws, the view does not load, a service is unknown,
// the module holds no controller, the module is missing, the route itself is missing.
test.each(['throws', 'noview', 'lost', 'other', 'missing', 'unknown'])(
  'the road to a screen that cannot open ends in plain words: %s',
  async (route) => {
    vi.spyOn(console, 'error').mockImplementation(() => {});
    // Put up beforehand, so that the check below shows that the failure takes it down.
    await getRuntime().viewManager.showProgressIndicator();
    open(route);
    await eventually(() => expect(shown()).toMatch(/Cet écran n’(est pas disponible|a pas pu s’ouvrir)/));
    expect(layer()?.classList.contains('activated')).toBe(false);
    // A failed screen must not block the next. The text differs for each route, so an earlier
    // screen can't satisfy the wait.
    open('good', { text: `after ${route}` });
    await eventually(() => expect(shown()).toBe(`after ${route}`));
  },
);

test('keyboards and screen readers go on in the new screen', async () => {
  await getRuntime().viewManager.showProgressIndicator();
  open('good', { text: 'new' });
  await eventually(() => expect(document.activeElement?.textContent).toBe('new'));
});

test('a screen that arrives late, after another was asked for, is dropped', async () => {
  let arrive = () => {};
  // A promise runs its executor at once, so `arrive` is the real resolver before anything calls
  // it.
  loads['slow'] = new Promise<void>((resolve) => (arrive = resolve));
  open('slow', { text: 'late' });
  open('good', { text: 'wanted' });
  await eventually(() => expect(shown()).toBe('wanted'));
  arrive();
  // That nothing happens can't be waited for: the late screen gets 50 ms in which it could wrongly
  // appear.
  await new Promise((resolve) => setTimeout(resolve, 50));
  expect(shown()).toBe('wanted');
  // Opening one more screen ends 'wanted', which shows that `ended` does record. 'late' must be
  // absent, as it never stood.
  open('good', { text: 'next' });
  await eventually(() => expect(shown()).toBe('next'));
  expect(ended.mock.calls.flat()).not.toContain('late');
  expect(ended.mock.calls.flat()).toContain('wanted');
});

test('a screen that has been left takes no touch until the next one stands', async () => {
  open('good', { text: 'old' });
  await eventually(() => expect(shown()).toBe('old'));
  const tick = Object.assign(document.createElement('input'), { type: 'checkbox' });
  const heard = vi.fn();
  tick.addEventListener('click', heard);
  // Puts the same checkbox into the current view and clicks it. `checked` tells whether the click
  // took effect, the count whether a listener heard it.
  const touch = () => {
    getRuntime().viewManager.getView()?.domNode.append(tick);
    tick.click();
    return [tick.checked, heard.mock.calls.length];
  };
  let arrive = () => {};
  loads['slow'] = new Promise<void>((resolve) => (arrive = resolve));
  open('slow', { text: 'new' });
  // Nothing is awaited after `open`, so touches must be shut out from the moment the screen is
  // asked for.
  expect(touch()).toEqual([false, 0]);
  arrive();
  await eventually(() => expect(shown()).toBe('new'));
  expect(touch()).toEqual([true, 1]);
});

test('the way back closes what is open, the topmost first, and only then leaves the screen, once', async () => {
  for (const text of ['before', 'here', 'after']) open('good', { text });
  history.back();
  await eventually(() => expect(shown()).toBe('here'));
  const address = location.href;
  const closed: string[] = [];
  for (const name of ['form', 'zoom']) {
    // The callback does the closing itself; the way back only calls it.
    const layer = openLayer(() => {
      closed.push(name);
      layer.remove();
    });
  }
  // The first step back closes 'zoom', the second 'form', and the address stays the same through
  // both.
  for (const expected of [['zoom'], ['zoom', 'form']]) {
    history.back();
    await eventually(() => expect([closed, location.href]).toEqual([expected, address]));
  }
  expect(shown()).toBe('here');
  // Had closing the layers used up or added entries, these steps would land on other screens.
  for (const [go, text] of [
    ['forward', 'after'],
    ['back', 'here'],
    ['back', 'before'],
  ] as const) {
    history[go]();
    await eventually(() => expect(shown()).toBe(text));
  }
});

test('whoever returns to the screen before adds nothing to the history, whatever is open or follows at once', async () => {
  const sees = (text: string) => eventually(() => expect(shown()).toBe(text));
  const close = vi.fn();
  const layer = openLayer(close);
  // Asking for the screen just before counts as going back: day, sheet, keys, sheet leaves day,
  // sheet. Then rooms, sheet, meters leaves day, sheet, meters, which the steps back below
  // confirm.
  for (const text of ['day', 'sheet', 'keys', 'sheet']) open('good', { text });
  await sees('sheet');
  for (const text of ['rooms', 'sheet', 'meters']) open('good', { text });
  await sees('meters');
  layer.remove();
  expect(close).not.toHaveBeenCalled();
  for (const text of ['sheet', 'day']) {
    history.back();
    await sees(text);
  }
});

test('two touches on the arrow leave a screen once: the next way back leads on', async () => {
  open('good', { text: 'day' });
  open('slow');
  open('good', { text: 'keys' });
  await eventually(() => expect(shown()).toBe('keys'));
  const view = getRuntime().viewManager.getView() as View;
  // Both come in the same turn, before the first redirect can finish. Only one may count: from
  // keys to slow, so that one step back reaches 'day'.
  for (const _touch of ['one', 'two']) view.emit('next');
  await eventually(() => expect(shown()).toBe('first'));
  history.back();
  await eventually(() => expect(shown()).toBe('day'));
});

test('what a screen began to save is saved to the end, though it has been left', async () => {
  let answer = () => {};
  loads['save'] = new Promise<void>((resolve) => (answer = resolve));
  open('saving', { text: 'saving' });
  await eventually(() => expect(shown()).toBe('saving'));
  (getRuntime().viewManager.getView() as View).emit('save');
  open('good', { text: 'elsewhere' });
  await eventually(() => expect(shown()).toBe('elsewhere'));
  // Only now does the save go on, from a controller whose screen is gone. It must still get its
  // service and leave no indicator up.
  answer();
  await eventually(() => expect(saved).toHaveBeenCalledExactlyOnceWith('web'));
  expect(layer()?.classList.contains('activated')).toBe(false);
});

test('the inspector hears once of failures that come together', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const view = getRuntime().viewManager.getView() as View;
  const fail = () => {
    throw new Error('broken');
  };
  // One failure is thrown inside the listener, the other rejects a promise that nobody waits for.
  // They arrive by different ways, and one message must stand for both.
  view.own(view.on('save', fail));
  view.own(view.on('save', () => void Promise.resolve().then(fail)));
  await getRuntime().viewManager.showProgressIndicator();
  view.emit('save');
  expect(layer()?.classList.contains('activated')).toBe(false);
  await eventually(() => expect(document.querySelector('.ov-notification-message.error')).toBeTruthy());
  // Gives the second failure a turn of the event loop to be reported before the messages are
  // counted.
  await new Promise((resolve) => setTimeout(resolve));
  expect(document.querySelectorAll('.ov-notification-message.error')).toHaveLength(1);
});

test('a view helper comes with its constants, at once when it is known, and a missing one fails', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  const double = (await viewHelper('double' as never)) as ((value: number) => number) & { FACTOR: number };
  expect([double(4), double.FACTOR]).toEqual([8, 2]);
  const answered = vi.fn();
  // The helper was loaded above, so the callback must have been called by the next line, without a
  // wait.
  void getRuntime()
    .viewManager.getView()
    ?.helper('double' as never, answered);
  expect(answered).toHaveBeenCalledExactlyOnceWith(double);
  // 'other' is configured but its module gives `Date`; 'unknown' is not configured at all.
  await expect(viewHelper('other' as never)).rejects.toThrow(
    'is not an instance of orvane/mvc/AbstractHelper',
  );
  await expect(viewHelper('unknown' as never)).rejects.toThrow('No module');
});

test('a screen can be ended with all that it was built from, and opened again', async () => {
  open('good', { text: 'measured' });
  await eventually(() => expect(shown()).toBe('measured'));
  const { serviceManager, viewManager } = getRuntime();
  // Kept to compare by identity at the end: the environment has to outlive the unloading, not be
  // built anew.
  const environment = await serviceManager.get('system/config');
  const leak = new Leak();
  leak.unload();
  expect([shown(), viewManager.getView()]).toEqual(['', undefined]);
  expect(ended).toHaveBeenLastCalledWith('measured');
  // Without arguments it opens the page that `unload` remembered, parameters included, hence
  // 'measured' again.
  leak.load();
  await eventually(() => expect(shown()).toBe('measured'));
  expect(getComputedStyle(viewManager.getView()?.domNode as Element).paddingLeft).toBe('7px');
  expect(await serviceManager.get('system/config')).toBe(environment);
});

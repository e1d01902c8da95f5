import { chromium, type CDPSession, type Locator, type Page } from 'playwright-core';
import { findBrowser } from '../scripts/browser.mjs';
import { arriveAt, see, setServer, synchronise, tap, turnTo } from '../walks/gestures.ts';
import { SHAPES } from '../walks/look.ts';

/** What `scripts/bench.mjs` hands to a driven group, `<group>.driven.ts`. */
export interface Stage {
  /** Of the back office, which serves the built application. */
  readonly address: string;
  /** An empty folder for the browser. */
  readonly profile: string;
}

/** Something on the page: the first node that the selector finds and that holds the text. */
export interface Sight {
  readonly selector: string;
  readonly text?: string;
}

/** How much slower than a developer's machine a field tablet is taken to be. It holds for the page, not for its workers. */
const SLOWER = 4;
/** Milliseconds for which a brisk finger rests on the glass. */
const TOUCH_TIME = 60;
/** Milliseconds after which what should have come is given up. */
const PATIENCE = 120_000;

/** Claire's tablet, turned, synchronised, on its home screen and slowed. The gestures of the walks go to it. */
export default class DrivenDevice {
  readonly page: Page;
  readonly session: CDPSession;
  /** Milliseconds of the fixed work on a page that is not slowed. */
  readonly #workTime: number;

  private constructor(page: Page, session: CDPSession, workTime: number) {
    this.page = page;
    this.session = session;
    this.#workTime = workTime;
  }

  /** Ends the browser after the work, whatever comes of it. */
  static async use<Result>(stage: Stage, work: (device: DrivenDevice) => Promise<Result>): Promise<Result> {
    const context = await chromium.launchPersistentContext(stage.profile, {
      executablePath: findBrowser(),
      viewport: SHAPES['tablet turned'],
      locale: 'fr-FR',
      hasTouch: true,
    });
    try {
      context.setDefaultTimeout(PATIENCE);
      const page = turnTo(context.pages()[0] ?? (await context.newPage()));
      await page.addInitScript(muteConsole);
      await page.goto(stage.address);
      await setServer();
      await synchronise('claire', 'visite');
      await see('Synchronisation réussie');
      await tap('Retour');
      await arriveAt('Home');
      const workTimes = [];
      while (workTimes.length < 30) workTimes.push(await page.evaluate(timeWork));
      const device = new DrivenDevice(page, await context.newCDPSession(page), Math.min(...workTimes));
      await device.slow(true);
      return await work(device);
    } finally {
      await context.close();
    }
  }

  async slow(isSlow: boolean): Promise<void> {
    await this.session.send('Emulation.setCPUThrottlingRate', { rate: isSlow ? SLOWER : 1 });
  }

  /**
   * Milliseconds from the finger's leaving the target to the end of the first frame that shows the sight, with no
   * progress indicator over it, without the stated wait. The page keeps the time itself, so the driver's own delays
   * don't count.
   */
  async timeTouch(target: Locator, sight: Sight, wait = 0): Promise<number> {
    // Lines that scroll into sight may turn out higher than they were taken to be: the place counts once it is at rest.
    await target.scrollIntoViewIfNeeded();
    await target.tap({ trial: true });
    const box = await target.boundingBox();
    if (!box) throw new Error('What is to be touched is not on the screen');
    const touchPoints = [{ x: box.x + box.width / 2, y: box.y + box.height / 2 }];
    return this.#time('pointerup', sight, wait, async () => {
      await this.session.send('Input.dispatchTouchEvent', { type: 'touchStart', touchPoints });
      await this.page.waitForTimeout(TOUCH_TIME);
      await this.session.send('Input.dispatchTouchEvent', { type: 'touchEnd', touchPoints: [] });
    });
  }

  /** The same from the moment that a text stands in a field. */
  timeTyping(field: Locator, text: string, sight: Sight, wait: number): Promise<number> {
    return this.#time('input', sight, wait, () => field.fill(text));
  }

  /**
   * On some machines the browser slows the page more than it is told to, and differently from one touch to the next. How
   * much, the fixed work tells right before and after: the time is brought back to what it would be.
   */
  async #time(from: string, sight: Sight, wait: number, act: () => Promise<void>): Promise<number> {
    const before = await this.page.evaluate(timeWork);
    const watch = await this.page.evaluateHandle(watchFor, { ...sight, from, patience: PATIENCE });
    await act();
    const spent = await watch.evaluate((watched) => watched.spent).finally(() => watch.dispose());
    const slower = (before + (await this.page.evaluate(timeWork))) / 2 / this.#workTime;
    return ((spent - wait) * SLOWER) / slower;
  }
}

/** Runs in the page: always the same work, of some 10 ms where nothing slows it. */
function timeWork(): number {
  const start = performance.now();
  let sum = 0;
  for (let step = 0; step < 1e7; step++) sum = Math.imul(sum ^ step, 31);
  return performance.now() - start;
}

/** Runs in the page. The driver is sent whatever the console is told, at a cost that no inspector's tablet has. */
function muteConsole(): void {
  for (const method of ['debug', 'group', 'groupCollapsed', 'groupEnd', 'info', 'log'] as const)
    console[method] = () => {};
}

/** Runs in the page. */
function watchFor({ selector, text = '', from, patience }: Sight & { from: string; patience: number }) {
  const isSeen = () =>
    !document.querySelector('.progress-indicator-layer[open]') &&
    [...document.querySelectorAll(selector)].some((node) => node.textContent.includes(text));
  if (isSeen()) throw new Error(`${selector} "${text}" is there before the touch`);

  /** The next frame after a change. To ask for every frame would have the page draw many that it has no need of. */
  function change(): Promise<void> {
    return new Promise((resolve, reject) => {
      const late = setTimeout(() => reject(new Error(`${selector} "${text}" has not come`)), patience);
      const observer = new MutationObserver(() => {
        observer.disconnect();
        clearTimeout(late);
        requestAnimationFrame(() => resolve());
      });
      observer.observe(document, { subtree: true, childList: true, attributes: true, characterData: true });
    });
  }

  async function timeFrom(touched: number): Promise<number> {
    do await change();
    while (!isSeen());
    // The next task runs once this frame is laid out and painted.
    await new Promise((resolve) => setTimeout(resolve));
    return performance.now() - touched;
  }

  const spent = new Promise<number>((resolve) => {
    const start = ({ timeStamp }: Event) => resolve(timeFrom(timeStamp));
    addEventListener(from, start, { capture: true, once: true });
  });
  return { spent };
}

import { arriveAt, signIn } from '../walks/gestures.ts';
import type DrivenDevice from './drivenDevice.ts';
import { typicalTime, type Figure } from './measure.ts';

const ROUNDS = 9;
/** Of script, as it was before there were screens for visits (271), and a quarter more. */
const MOST_KILOBYTES = 340;

/** From the opening of the page to the sign-in, which must not wait for the code of the screens behind it. */
export async function measureStart({ page }: DrivenDevice): Promise<Figure[]> {
  const address = new URL('/', page.url()).href;
  const starts = [];
  while (starts.length < ROUNDS) {
    await page.goto('about:blank');
    await page.goto(address, { waitUntil: 'commit' });
    starts.push(await page.evaluate(waitForSignIn));
  }
  await signIn('claire', 'visite');
  await arriveAt('Home');
  const times = starts.map(({ time }) => time);
  return [
    typicalTime('sign-in after the start', times),
    {
      name: 'script read by then',
      value: Math.max(...starts.map(({ script }) => script)),
      unit: 'KB',
      target: { atMost: MOST_KILOBYTES },
    },
  ];
}

/** Runs in the page. */
async function waitForSignIn() {
  while (
    !document.querySelector('[type=password]') ||
    document.querySelector('.progress-indicator-layer[open]')
  )
    await new Promise(requestAnimationFrame);
  // The screen stands, and is painted now; the other screens are read from then on.
  const standing = performance.now();
  await new Promise((resolve) => setTimeout(resolve));
  const time = performance.now();
  const files = performance.getEntriesByType('resource') as PerformanceResourceTiming[];
  const scripts = files.filter(({ name, startTime }) => name.endsWith('.js') && startTime < standing);
  return { time, script: scripts.reduce((sum, file) => sum + file.decodedBodySize, 0) / 1000 };
}

/*
 * Checks the application's style sheet as the browser applies it, through computed styles, decoded
 * images and the element found at a point. Colours and icons are read from the --ov- properties of
 * the root element, so the tests follow the sheet without copies of its values. The contrast of
 * two colours is worked out at the end of the file from their luminance.
 */
import { afterEach, describe, expect, test } from 'vitest';
import { ICON_NAMES } from 'assets/icons/names';
import './application.css';

// Takes away the style element that a test adds to the body as well, so its rule can't reach the
// next test.
afterEach(() => document.body.replaceChildren());

function show(className: string): HTMLElement {
  const element = document.createElement('section');
  element.className = className;
  document.body.append(element);
  return element;
}

describe('colours', () => {
  // Each text colour with the surfaces it is written on. The states are spelled out from their
  // names: "good" gives state-good-text on state-good.
  const readable: [text: string, surfaces: string[]][] = [
    [
      'text',
      ['surface-page', 'surface-card', 'surface-sunken', 'surface-control', 'accent-soft', 'accent-on-frame'],
    ],
    ['text-quiet', ['surface-page', 'surface-card', 'surface-sunken']],
    ['text-on-frame', ['surface-frame', 'surface-frame-raised']],
    ['text-on-frame-quiet', ['surface-frame', 'surface-frame-raised']],
    ['accent-on-frame', ['surface-frame', 'surface-frame-raised']],
    ['accent', ['surface-page', 'surface-card', 'surface-sunken', 'accent-soft']],
    ['text-on-accent', ['accent', 'success', 'warning', 'danger', 'info', 'neutral']],
    ['success', ['surface-page', 'surface-card', 'success-soft']],
    ['warning', ['surface-page', 'surface-card', 'warning-soft']],
    ['danger', ['surface-page', 'surface-card', 'danger-soft']],
    ['info', ['surface-page', 'surface-card', 'info-soft']],
    ...['unused', 'good', 'normal', 'wear', 'bad', 'previous'].map((state): [string, string[]] => [
      `state-${state}-text`,
      [`state-${state}`],
    ]),
  ];

  // 4.5 is the WCAG AA minimum for text of normal size; the outline of a control, below, needs 3.
  // The surface is passed as the message, so a failure names it.
  test.each(readable)('%s reads on %j', (text, surfaces) => {
    for (const surface of surfaces) expect(contrast(text, surface), surface).toBeGreaterThanOrEqual(4.5);
  });

  test('the outline of a control stands out from what is around it', () => {
    for (const surface of ['surface-page', 'surface-card'])
      expect(contrast('line-control', surface), surface).toBeGreaterThanOrEqual(3);
  });
});

test('every icon name has a drawing that the browser can show', async () => {
  const style = getComputedStyle(document.documentElement);
  for (const name of ICON_NAMES) {
    const address = /^url\(["']?(.*?)["']?\)$/.exec(style.getPropertyValue(`--ov-icon-${name}`).trim())?.[1];
    const image = new Image();
    image.src = address?.replaceAll('\\"', '"') ?? '';
    // Decoding fulfils its promise only when the browser can really show the drawing, so a badly
    // encoded one fails under its name.
    await expect(image.decode(), name).resolves.toBeUndefined();
  }
});

test('what is hidden stays hidden, whatever a widget says', () => {
  const style = document.createElement('style');
  // Two classes and two elements outweigh a plain rule of one class, so ov-hidden has to win by
  // more than its place in the sheet. The second expectation proves that this rule does apply.
  style.textContent = 'body section.card.wide { display: flex }';
  document.body.append(style);

  expect(getComputedStyle(show('card wide ov-hidden')).display).toBe('none');
  expect(getComputedStyle(show('card wide')).display).toBe('flex');
});

test('the progress layer takes every touch while it is activated, and none as it fades', async () => {
  const screen = show('ov-frame');
  const layer = document.createElement('dialog');
  layer.className = 'progress-indicator-layer activated';
  document.body.append(layer);
  const touched = () => document.elementFromPoint(100, 100);

  layer.showModal();
  // The opening animations are waited for, so that the layer is probed in its final state. After
  // close() nothing is waited for: the touch must pass through at once, even if the layer is still
  // fading.
  await Promise.all(layer.getAnimations().map(({ finished }) => finished));
  expect(touched()).toBe(layer);
  layer.classList.remove('activated');
  layer.close();
  expect(touched()).toBe(screen);
});

function contrast(first: string, second: string): number {
  // The lighter colour goes on top, so the order of the arguments doesn't matter. Black and white
  // give 1.05 / 0.05 = 21, the highest ratio there is.
  const [light, dark] = [luminance(first), luminance(second)].sort((a, b) => b - a) as [number, number];
  return (light + 0.05) / (dark + 0.05);
}

function luminance(token: string): number {
  const colour = getComputedStyle(document.documentElement).getPropertyValue(`--ov-${token}`).trim();
  // Reads two hexadecimal digits after the "#", so a token has to be written as #rrggbb. A short
  // form such as #abc leaves no digits at 5, and the NaN fails the comparison.
  const part = (from: number): number => {
    const value = Number.parseInt(colour.slice(from, from + 2), 16) / 255;
    return value <= 0.03928 ? value / 12.92 : ((value + 0.055) / 1.055) ** 2.4;
  };
  return 0.2126 * part(1) + 0.7152 * part(3) + 0.0722 * part(5);
}

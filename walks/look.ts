import axe from 'axe-core';
import type { Page } from 'playwright-core';
import { expect } from 'vitest';

export const SHAPES = {
  'phone upright': { width: 390, height: 844 },
  'phone turned': { width: 844, height: 390 },
  'tablet upright': { width: 820, height: 1180 },
  'tablet turned': { width: 1180, height: 820 },
} as const;

export type Shape = keyof typeof SHAPES;

/** A folder: `PICTURES=/some/folder npx vitest run --project walks` keeps a picture of all that is looked at. */
const PICTURES = process.env['PICTURES'];

/** Waits until the application has heard of it. */
export async function turn(page: Page, shape: Shape): Promise<void> {
  await page.setViewportSize(SHAPES[shape]);
  const device = shape.startsWith('phone') ? 'smartphone' : 'tablet';
  await page.locator(`.${device}.ORVANE-${shape.endsWith('upright') ? 'Portrait' : 'Landscape'}`).waitFor();
}

/**
 * Holds what is on the screen against the rules of the house, in all four shapes: axe-core finds nothing serious,
 * nothing stands out at the side, no icon is cut off, and whatever is touched is as large as a finger.
 */
export async function look(page: Page, name: string): Promise<void> {
  const held = page.viewportSize();
  const shapes = Object.keys(SHAPES) as Shape[];
  const isHeld = (shape: Shape) =>
    Number(SHAPES[shape].width === held?.width && SHAPES[shape].height === held.height);
  for (const shape of shapes.sort((a, b) => isHeld(a) - isHeld(b))) {
    await turn(page, shape);
    await lookOnce(page, `${name}, ${shape}`);
  }
}

/** The same on the narrowest of phones, where long words are the first to be cut off. */
export async function lookNarrow(page: Page, name: string): Promise<void> {
  const held = page.viewportSize();
  await page.setViewportSize({ width: 360, height: 740 });
  await page.locator('.smartphone.ORVANE-Portrait').waitFor();
  await lookOnce(page, `${name}, narrow phone`);
  if (held) await page.setViewportSize(held);
}

/** The same in the shape that the page has, for what a turn would close. */
export async function lookOnce(page: Page, name: string): Promise<void> {
  await page.waitForFunction(() =>
    document.getAnimations().every(({ playState, effect }) => {
      return playState !== 'running' || effect?.getComputedTiming().iterations === Infinity;
    }),
  );
  if (PICTURES) await page.screenshot({ path: `${PICTURES}/${name.replaceAll(/[\s,]+/g, '-')}.png` });
  if (!(await page.evaluate(() => 'axe' in window))) await page.evaluate(axe.source);
  expect([...(await page.evaluate(seriousFindings)), ...(await page.evaluate(misfits))], name).toEqual([]);
}

async function seriousFindings(): Promise<string[]> {
  const { violations } = await (window as unknown as { axe: typeof axe }).axe.run({
    resultTypes: ['violations'],
    preload: false,
  });
  return violations
    .filter(({ impact }) => impact === 'serious' || impact === 'critical')
    .flatMap(({ id, nodes }) => nodes.map(({ html, failureSummary }) => `${id}: ${html} ${failureSummary}`));
}

function misfits(): string[] {
  const finger = 44;
  const root = [...document.querySelectorAll('dialog:modal')].at(-1) ?? document.body;
  const isSeen = (node: Element) =>
    node.checkVisibility({ visibilityProperty: true }) && !node.closest('[inert], .ov-visually-hidden');
  const tell = (fault: string) => (node: Element) =>
    `${fault}: ${node.className} "${node.textContent.trim().slice(0, 40)}"`;
  const isSmall = (node: Element) => {
    const { width, height } = (node.closest('label, .ov-field') ?? node).getBoundingClientRect();
    return Math.round(Math.min(width, height)) < finger;
  };
  const isCut = (icon: Element) => {
    let frame = icon.parentElement;
    while (frame && !/hidden|clip/.test(getComputedStyle(frame).overflowX)) frame = frame.parentElement;
    return frame && icon.getBoundingClientRect().right > frame.getBoundingClientRect().right + 1;
  };
  const controls = root.querySelectorAll('button, a[href], input, select, textarea, [role=button]');
  const areas = root.querySelectorAll('.ov-scrollable:not(.horizontal), .ov-view');
  return [
    ...[...controls]
      .filter((node) => isSeen(node) && !node.closest('.leaflet-container') && isSmall(node))
      .map(tell('too small')),
    ...[...areas]
      .filter((node) => isSeen(node) && node.scrollWidth > node.clientWidth + 1)
      .map(tell('too wide')),
    ...[...root.querySelectorAll('.ov-icon')]
      .filter((icon) => isSeen(icon) && isCut(icon))
      .map((icon) => tell('cut off')(icon.parentElement ?? icon)),
  ];
}

/**
 * Draws the pictures that home screens ask for from favicon.svg, when that drawing has changed:
 * node assets/app-icons/draw.mjs
 */
import { readFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { chromium } from 'playwright-core';
import { findBrowser } from '../../scripts/browser.mjs';

const drawing = readFileSync(new URL('favicon.svg', import.meta.url), 'utf8');
const square = drawing.replace('rx="14"', ''); // the device cuts the corners itself
/**
 * Six more units on each side make the view 76 wide for a drawing of 64, so it fills about 431 of
 * 512 pixels and survives a round mask.
 */
const inSafeZone = square.replace('viewBox="0 0 64 64"', 'viewBox="-6 -6 76 76"');

const pictures = [
  { file: 'icon-192.png', size: 192, svg: drawing },
  { file: 'icon-512.png', size: 512, svg: drawing },
  { file: 'icon-maskable-512.png', size: 512, svg: inSafeZone },
  { file: 'apple-touch-icon.png', size: 180, svg: square },
];

const browser = await chromium.launch({ executablePath: findBrowser() });
for (const { file, size, svg } of pictures) {
  const page = await browser.newPage({ viewport: { width: size, height: size } });
  // Where the corners are square, the page is filled with a colour, which also paints the margin
  // that the wider view leaves around the drawing.
  const ground = svg === drawing ? 'transparent' : '#1c4fc4';
  await page.setContent(
    `<style>body { margin: 0; background: ${ground} } svg { display: block }</style>${svg}`,
  );
  // Without omitBackground the browser would lay white behind the transparent corners of the
  // rounded pictures.
  await page.screenshot({ path: fileURLToPath(new URL(file, import.meta.url)), omitBackground: true });
  await page.close();
}
await browser.close();

// Draws the agency's photos and logos into the folder above. They are kept there, so that starting the back office
// needs no browser: run this with Node.js only after changing a drawing.
import { readFile, writeFile } from 'node:fs/promises';
import { chromium } from 'playwright-core';
import { findBrowser } from '../../../../scripts/browser.mjs';
import { buildings } from './buildings.mjs';
import { damage } from './damage.mjs';
import { logos } from './logos.mjs';
import { rooms } from './rooms.mjs';
import { photograph } from './strokes.mjs';

/** Some 20 KB a photo: every test that synchronises carries them all. */
const PHOTO_QUALITY = 62;
const LOGO_QUALITY = 90;

const font = await readFile(new URL('../../../../assets/fonts/OpenSans.woff2', import.meta.url), 'base64');
const style = `<style>@font-face { font-family: Sans; font-weight: 300 800; src: url(data:font/woff2;base64,${font}) }
  body { margin: 0; font-family: Sans } svg { display: block }</style>`;

const browser = await chromium.launch({ executablePath: findBrowser() });
const page = await browser.newPage();
for (const [name, scene] of Object.entries({ ...damage, ...rooms, ...buildings })) {
  await keep(name, photograph(scene), PHOTO_QUALITY);
}
for (const [name, svg] of Object.entries(logos)) await keep(name, svg, LOGO_QUALITY);
await browser.close();

async function keep(name, svg, quality) {
  await page.setContent(style + svg);
  await page.evaluate(() => document.fonts.ready);
  const jpeg = await page.locator('svg').screenshot({ type: 'jpeg', quality });
  await writeFile(new URL(`../${name}.jpeg`, import.meta.url), jpeg);
}

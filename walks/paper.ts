/*
 * Turns the bytes of a PDF into what the in-page reader finds in them. The reader is bundled once
 * by Vite as a script that sets a global, added to a blank page of the same browser context, and
 * called there.
 */
import type { Page } from 'playwright-core';
import { build, type Rolldown } from 'vite';
import type { default as readPrinted, Printed } from '../platform/testing/readPrinted.ts';

let reader: Promise<string> | undefined;

/** Reads a PDF back beside the page, in a blank one: the reader needs a newer engine than Node.js 20 has. */
export async function readPaper(page: Page, pdf: Buffer): Promise<Printed> {
  const blank = await page.context().newPage();
  await blank.addScriptTag({ content: await (reader ??= bundleReader()) });
  // Arguments of evaluate are serialised, so the bytes travel as base64 text.
  const printed = await blank.evaluate(
    (content) => (window as unknown as { readPrinted: typeof readPrinted }).readPrinted(content),
    pdf.toString('base64'),
  );
  await blank.close();
  return printed;
}

async function bundleReader(): Promise<string> {
  const lib = { entry: 'platform/testing/readPrinted.ts', name: 'readPrinted', formats: ['iife' as const] };
  const built = await build({
    configFile: false,
    logLevel: 'silent',
    build: { write: false, minify: false, lib },
  });
  return (built as Rolldown.RolldownOutput[])[0]?.output[0].code ?? '';
}

import { extractImages, extractTextItems, getDocumentProxy } from 'unpdf';

/** In points from the top left corner of the page. */
export interface Box {
  readonly left: number;
  readonly top: number;
  readonly right: number;
  readonly bottom: number;
}

export interface PrintedPage {
  /** All of it in the order of writing, cell after cell, with one space for any white space or line break. Repeated headings come after the rows. */
  readonly text: string;
  /** Each run of text with its place. */
  readonly runs: readonly (Box & { readonly text: string })[];
  /** Each with its place, and its own size in dots. Drawings (SVG) are not among them. */
  readonly pictures: readonly (Box & { readonly width: number; readonly height: number })[];
}

export interface Printed {
  readonly text: string;
  readonly pages: readonly PrintedPage[];
}

/** Reads a real PDF back, given as bytes or as Base64 text, as a viewer does. */
export default async function readPrinted(pdf: Uint8Array | string): Promise<Printed> {
  const bytes =
    typeof pdf === 'string' ? Uint8Array.from(atob(pdf), (sign) => sign.charCodeAt(0)) : new Uint8Array(pdf);
  const document = await getDocumentProxy(bytes, {
    isOffscreenCanvasSupported: false,
    isImageDecoderSupported: false,
  });
  try {
    const pages: PrintedPage[] = [];
    for (const [index, items] of (await extractTextItems(document)).items.entries()) {
      const { height: sheet } = (await document.getPage(index + 1)).getViewport({ scale: 1 });
      const box = (x: number, y: number, width: number, height: number): Box => ({
        left: x,
        top: sheet - y - height,
        right: x + width,
        bottom: sheet - y,
      });
      const runs = items
        .filter(({ str }) => str.trim())
        .map(({ str, x, y, width, height }) => ({ text: str, ...box(x, y, width, height) }));
      const pictures = (await extractImages(document, index + 1)).map(({ width, height, bounds }) => ({
        width,
        height,
        ...box(bounds.x, bounds.y, bounds.width, bounds.height),
      }));
      pages.push({ text: join(runs), runs, pictures });
    }
    return { text: pages.map(({ text }) => text).join(' '), pages };
  } finally {
    await document.loadingTask.destroy();
  }
}

/** Two runs that touch on one line are one word. */
function join(runs: PrintedPage['runs']): string {
  const pieces = runs.map(({ text, left, bottom }, index) => {
    const before = runs[index - 1];
    const touches = before && Math.abs(before.bottom - bottom) < 1 && Math.abs(before.right - left) < 1;
    return touches ? text : ` ${text}`;
  });
  return pieces.join('').replace(/\s+/g, ' ').trim();
}

import init, { PdfRenderer, type FontLoader } from 'takumi-pdf/no-init';
import engine from 'takumi-pdf/takumi_pdf_wasm_bg.wasm?url';
import bold from 'assets/fonts/print/OpenSans-Bold.woff2?url';
import boldItalic from 'assets/fonts/print/OpenSans-BoldItalic.woff2?url';
import italic from 'assets/fonts/print/OpenSans-Italic.woff2?url';
import regular from 'assets/fonts/print/OpenSans-Regular.woff2?url';
import loosen from './loosen';

export interface Picture {
  /** The name by which the page asks for it. */
  readonly src: string;
  readonly data: Uint8Array;
}

const FAMILY = 'open_sansregular';
const FACES = [
  { address: regular, weight: 400, style: 'normal' },
  { address: bold, weight: 700, style: 'normal' },
  { address: italic, weight: 400, style: 'italic' },
  { address: boldItalic, weight: 700, style: 'italic' },
] as const;

/** In pixels, 96 to the inch. A4 is 794 wide, which leaves 698 to the text. */
const MARGIN = { top: 40, right: 48, bottom: 56, left: 48 };
const FOOT = `display: flex; justify-content: space-between; gap: 24px; box-sizing: border-box; width: 100%;
  padding: 0 ${MARGIN.right}px 16px ${MARGIN.left}px; font-family: ${FAMILY}; font-size: 8px; color: #444`;

const BEYOND_LATIN_1 = /[\u0100-\u{10FFFF}]/gu;
/**
 * Each gets a sign without width before it. The renderer drops a break that follows a space, and files any other
 * with the sign before it, which some viewers then read so all through the document: "209.00" as "209. 00".
 */
const LINE_BREAK = /<br ?\/>/g;

/** Sets an XHTML page on sheets of A4, each with the page's title and its own number at the foot. */
export default class Typesetter {
  readonly #renderer = new PdfRenderer();
  readonly #fonts: FontLoader[];

  private constructor(fonts: FontLoader[]) {
    this.#fonts = fonts;
  }

  static async start(): Promise<Typesetter> {
    const [fonts] = await Promise.all([Promise.all(FACES.map(loadFace)), init({ module_or_path: engine })]);
    return new Typesetter(fonts);
  }

  async typeset(xhtml: string, images: Picture[]): Promise<Uint8Array> {
    const page = await this.#markUncovered(xhtml.replace(/^<\?xml[^>]*>\s*/, '').normalize());
    const [, title = ''] = /<title>(.*?)<\/title>/s.exec(page) ?? [];
    return this.#renderer.render(loosen(page).replace(LINE_BREAK, '\u200B$&'), {
      size: 'a4',
      margin: MARGIN,
      footer: `<div style="${FOOT}"><div>${title}</div><div style="white-space: nowrap">Page <span
        class="pageNumber"></span> / <span class="totalPages"></span></div></div>`,
      lang: 'fr',
      tagged: false,
      fonts: this.#fonts,
      images,
      uncoveredText: 'placeholder',
    });
  }

  /** Fails for a drawing that can't be read. */
  async tryOut(picture: Picture): Promise<void> {
    await this.#renderer.render(`<img src="${picture.src}" width="1" height="1" />`, { images: [picture] });
  }

  /**
   * The font's own sign for a character that it lacks is blank: a reader should see that something stood there. The
   * renderer names those characters only when it refuses a text.
   */
  async #markUncovered(page: string): Promise<string> {
    const rare = [...new Set(page.match(BEYOND_LATIN_1))].join(' ');
    const refusal = await this.#renderer
      .render(`<p>${rare}</p>`, { fonts: this.#fonts })
      .then(() => '', String);
    const codes = [...refusal.matchAll(/U\+([\dA-F]+)/g)].map(([, code = '']) => parseInt(code, 16));
    const uncovered = new Set(codes.map((code) => String.fromCodePoint(code)));
    return page.replace(BEYOND_LATIN_1, (sign) => (uncovered.has(sign) ? '\uFFFD' : sign));
  }
}

async function loadFace({ address, weight, style }: (typeof FACES)[number]): Promise<FontLoader> {
  const response = await fetch(address);
  if (!response.ok) throw new Error(`The font ${address} is missing`);
  return { name: FAMILY, weight, style, data: await response.arrayBuffer() };
}

import { fromBase64 } from 'platform/cipher/base64';
import Darkroom from './Darkroom';
import type Luggage from './Luggage';
import { REFUSAL } from './PrintError';
import type { Picture, default as Typesetter } from './Typesetter';

/** What the page says of a picture. Without `alt` it is an ornament, which the document can do without. */
type Wish = Partial<Record<'src' | 'alt' | 'class' | 'width' | 'height', string>>;

/** Dots for each pixel of the page, which has 96 to the inch: as fine as paper shows a photo. */
const DENSITY = 3;
/** In pixels of the page, for a picture that names no frame. */
const LARGEST_FRAME = 700;
/** One after another, the photos of a large home would take as long as all the rest. */
const DARKROOMS = Math.min(4, navigator.hardwareConcurrency);

/** An element of the stylesheet's making: in the text of the page, every "<" is escaped. */
const IMAGE = /(<img\b[^>]*>)/;
const SIGNS: Readonly<Record<string, string>> = { amp: '&', lt: '<', gt: '>', quot: '"' };

/**
 * Takes the pictures out of a page, each at the size that its `width` and `height` need on paper. An ornament that
 * can't be read is left out; any other picture that can't be read fails the print, by the name in its `alt`.
 */
export default class Illustrator {
  readonly #darkrooms = Array.from({ length: DARKROOMS }, () => new Darkroom());
  /** A logo and the signatures come again with each document. */
  readonly #pictures = new Map<string, Promise<Picture | undefined>>();
  readonly #luggage: Luggage;
  readonly #typesetter: Promise<Typesetter>;

  constructor(luggage: Luggage, typesetter: Promise<Typesetter>) {
    this.#luggage = luggage;
    this.#typesetter = typesetter;
  }

  async illustrate(page: string): Promise<{ page: string; pictures: Picture[] }> {
    const parts = page.split(IMAGE);
    // All darkrooms draw from this one list.
    const images = [...parts.entries()].filter(([place]) => place % 2 === 1).values();
    const work = async (darkroom: Darkroom) => {
      for (const [place, element] of images) parts[place] = await this.#fulfil(readWish(element), darkroom);
    };
    await Promise.all(this.#darkrooms.map(work));
    const pictures = await Promise.all(this.#pictures.values());
    return { page: parts.join(''), pictures: pictures.filter((picture) => picture !== undefined) };
  }

  /** Gives the element that stands in the wish's place. */
  async #fulfil(wish: Wish, darkroom: Darkroom): Promise<string> {
    const key = [wish.src, wish.width, wish.height].join();
    if (!this.#pictures.has(key))
      this.#pictures.set(key, this.#develop(`picture-${this.#pictures.size}`, wish, darkroom));
    const picture = await this.#pictures.get(key);
    if (picture) return writeImage({ ...wish, src: picture.src });
    if (wish.alt) throw new Error(`${REFUSAL} : ${this.#textOf(wish.alt)} est illisible.`);
    return '';
  }

  async #develop(src: string, wish: Wish, darkroom: Darkroom): Promise<Picture | undefined> {
    try {
      const address = this.#textOf(wish.src ?? '');
      const [start, type] = /^data:([^;,]*);base64,/.exec(address) ?? [];
      if (!start) throw new Error('It is not part of the data');
      const content = address.slice(start.length);
      if (type !== 'image/svg+xml') {
        return {
          src,
          data: await darkroom.reduce(content, { width: dots(wish.width), height: dots(wish.height) }),
        };
      }
      // No worker decodes a drawing, and none needs reducing.
      const drawing = { src, data: fromBase64(content) };
      await (await this.#typesetter).tryOut(drawing);
      return drawing;
    } catch (error) {
      console.warn('A picture of the document could not be read', error);
      return undefined;
    }
  }

  #textOf(attribute: string): string {
    const text = attribute.replace(/&(?:#(\w+)|(\w+));/g, (entity, code: string | undefined, name: string) =>
      code ? String.fromCodePoint(Number(`0${code}`)) : (SIGNS[name] ?? entity),
    );
    return this.#luggage.claim(text);
  }
}

function readWish(element: string): Wish {
  const attributes = [...element.matchAll(/(\w+)="([^"]*)"/g)];
  return Object.fromEntries(attributes.map(([, name, value]) => [name, value])) as Wish;
}

function writeImage(wish: Wish): string {
  const names = (['src', 'class', 'width', 'height'] as const).filter((name) => wish[name]);
  return `<img ${names.map((name) => `${name}="${wish[name]}"`).join(' ')} />`;
}

function dots(pixels: string | undefined): number {
  return (Number(pixels) || LARGEST_FRAME) * DENSITY;
}

import { fromBase64 } from 'platform/cipher/base64';
import type Luggage from './Luggage';
import { REFUSAL } from './PrintError';
import type { Picture, default as Typesetter } from './Typesetter';

/** What the page says of a picture. Without `alt` it is an ornament, which the document can do without. */
type Wish = Partial<Record<'src' | 'alt' | 'class' | 'width' | 'height', string>>;

/** Dots for each pixel of the page, which has 96 to the inch: as fine as paper shows a photo. */
const DENSITY = 3;
/** In pixels of the page, for a picture that names no frame. */
const LARGEST_FRAME = 700;
const JPEG_QUALITY = 0.8;
/** Browsers decode beside the script, but each photo takes megabytes while it is open. */
const AT_ONCE = 4;

/** An element of the stylesheet's making: in the text of the page, every "<" is escaped. */
const IMAGE = /(<img\b[^>]*>)/;

/**
 * Takes the pictures out of the page, each at the size that its `width` and `height` need on paper. An ornament that
 * can't be read is left out; any other picture that can't be read fails the print, by the name in its `alt`.
 */
export async function developPictures(
  page: string,
  luggage: Luggage,
  typesetter: Typesetter,
): Promise<{ page: string; pictures: Picture[] }> {
  const parts = page.split(IMAGE);
  const waiting = [...parts.keys()].filter((place) => place % 2 === 1);
  const pictures = new Map<string, Promise<Picture | undefined>>();
  const work = async () => {
    for (let place = waiting.shift(); place !== undefined; place = waiting.shift()) {
      const wish = readWish(parts[place] ?? '');
      // A logo and the signatures come again with each document.
      const key = [wish.src, wish.width, wish.height].join();
      if (!pictures.has(key))
        pictures.set(key, develop(`picture-${place}`, luggage.claim(wish.src ?? ''), wish, typesetter));
      const picture = await pictures.get(key);
      if (!picture && wish.alt) throw unreadable(luggage.claim(wish.alt));
      parts[place] = picture ? writeImage({ ...wish, src: picture.src }) : '';
    }
  };
  await Promise.all(Array.from({ length: AT_ONCE }, work));
  return { page: parts.join(''), pictures: (await Promise.all(pictures.values())).filter((each) => !!each) };
}

function readWish(element: string): Wish {
  return Object.fromEntries(
    [...element.matchAll(/(\w+)="([^"]*)"/g)].map(([, name, value]) => [name, value]),
  ) as Wish;
}

function writeImage(wish: Wish): string {
  const names = (['src', 'class', 'width', 'height'] as const).filter((name) => wish[name]);
  return `<img ${names.map((name) => `${name}="${wish[name]}"`).join(' ')} />`;
}

async function develop(
  src: string,
  address: string,
  frame: Wish,
  typesetter: Typesetter,
): Promise<Picture | undefined> {
  try {
    const [start, type] = /^data:([^;,]*);base64,/.exec(address) ?? [];
    if (!start) throw new Error('It is not part of the data');
    const data = fromBase64(address.slice(start.length).replace(/&#\d+;/g, ''));
    if (type !== 'image/svg+xml') return { src, data: await reduce(data, frame) };
    // No worker decodes a drawing, and none needs reducing.
    await typesetter.tryOut({ src, data });
    return { src, data };
  } catch (error) {
    console.warn('A picture of the document could not be read', error);
    return undefined;
  }
}

/** The browser decodes: it knows more formats than the typesetter, turns photos upright and refuses damaged ones. */
async function reduce(data: Uint8Array<ArrayBuffer>, frame: Wish): Promise<Uint8Array> {
  const bitmap = await createImageBitmap(new Blob([data]), { imageOrientation: 'from-image' });
  const dots = (side = '') => (Number(side) || LARGEST_FRAME) * DENSITY;
  const scale = Math.min(1, dots(frame.width) / bitmap.width, dots(frame.height) / bitmap.height);
  const canvas = new OffscreenCanvas(Math.ceil(bitmap.width * scale), Math.ceil(bitmap.height * scale));
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('The browser has no room for another picture');
  context.imageSmoothingQuality = 'medium';
  context.drawImage(bitmap, 0, 0, canvas.width, canvas.height);
  bitmap.close();
  // What is no photo may be transparent, which a JPEG would make black.
  const isJpeg = data[0] === 0xff && data[1] === 0xd8;
  const blob = await canvas.convertToBlob({
    type: isJpeg ? 'image/jpeg' : 'image/png',
    quality: JPEG_QUALITY,
  });
  return new Uint8Array(await blob.arrayBuffer());
}

function unreadable(alt: string): Error {
  const signs: Record<string, string> = { amp: '&', lt: '<', gt: '>', quot: '"' };
  const name = alt.replace(/&(?:#x([\dA-F]+)|(\w+));/gi, (entity, code: string | undefined, sign: string) =>
    code ? String.fromCodePoint(parseInt(code, 16)) : (signs[sign] ?? entity),
  );
  return new Error(`${REFUSAL} : ${name} est illisible.`);
}

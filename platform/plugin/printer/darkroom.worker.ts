import { fromBase64 } from 'platform/cipher/base64';
import type { Frame, Negative, Positive } from './protocol';

interface Decoded {
  readonly picture: ImageBitmap | VideoFrame;
  readonly width: number;
  readonly height: number;
}

/** The first that keeps a photo light enough. Grain weighs most, and hides a coarser one best. */
const JPEG_QUALITIES = [0.8, 0.55, 0.3];
/** For each dot of the frame: sixty photos of an annex then weigh 4 MB at most, which a mail still carries. */
const BYTES_PER_DOT = 0.25;

addEventListener('message', ({ data: negative }: MessageEvent<Negative>) => {
  reduce(negative).then(
    (data) => postMessage({ data } satisfies Positive),
    (error: unknown) => postMessage({ failure: String(error) } satisfies Positive),
  );
});

/** The browser decodes: it knows more formats than the typesetter, turns photos upright and refuses damaged ones. */
async function reduce({ content, frame }: Negative): Promise<Uint8Array> {
  const data = fromBase64(content);
  const isJpeg = data[0] === 0xff && data[1] === 0xd8;
  const { picture, width, height } = (isJpeg && (await decodeSmall(data, frame))) || (await decode(data));
  const scale = Math.min(1, frame.width / width, frame.height / height);
  const canvas = new OffscreenCanvas(Math.ceil(width * scale), Math.ceil(height * scale));
  // Read once and shown never: a way through the graphics processor would only be longer.
  const context = canvas.getContext('2d', { willReadFrequently: true });
  if (!context) throw new Error('The browser has no room for another picture');
  context.imageSmoothingQuality = 'medium';
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  picture.close();
  // What is no photo may be transparent, which a JPEG would make black.
  const blob = await (isJpeg ? compress(canvas, frame) : canvas.convertToBlob({ type: 'image/png' }));
  return new Uint8Array(await blob.arrayBuffer());
}

async function compress(canvas: OffscreenCanvas, frame: Frame, step = 0): Promise<Blob> {
  const blob = await canvas.convertToBlob({ type: 'image/jpeg', quality: JPEG_QUALITIES[step] });
  const isLight = blob.size <= frame.width * frame.height * BYTES_PER_DOT;
  return isLight || step === JPEG_QUALITIES.length - 1 ? blob : compress(canvas, frame, step + 1);
}

async function decode(data: Uint8Array<ArrayBuffer>): Promise<Decoded> {
  const picture = await createImageBitmap(new Blob([data]), { imageOrientation: 'from-image' });
  return { picture, width: picture.width, height: picture.height };
}

/**
 * Some browsers decode a JPEG straight at a smaller size, in half the time and a seventh of the memory. Nothing
 * where they can't, would leave it lying on its side, or come out too small.
 */
async function decodeSmall(data: Uint8Array<ArrayBuffer>, frame: Frame): Promise<Decoded | undefined> {
  if (typeof ImageDecoder === 'undefined' || !('rotation' in VideoFrame.prototype)) return undefined;
  // No camera's size: a picture that has just this one was stretched to it.
  const [desiredWidth, desiredHeight] = [frame.width + 1, frame.height + 1];
  const decoder = new ImageDecoder({ data, type: 'image/jpeg', desiredWidth, desiredHeight });
  const { image: picture } = await decoder.decode().finally(() => decoder.close());
  const { displayWidth: width, displayHeight: height } = picture;
  const isStretched = width === desiredWidth && height === desiredHeight;
  if (!isStretched && (width >= frame.width || height >= frame.height)) return { picture, width, height };
  picture.close();
  return undefined;
}

import { fromBase64 } from 'platform/cipher/base64';
import type { Frame, Negative, Positive } from './protocol';

interface Decoded {
  readonly picture: ImageBitmap | VideoFrame;
  readonly width: number;
  readonly height: number;
}

const JPEG_QUALITY = 0.8;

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
  const blob = await canvas.convertToBlob({
    type: isJpeg ? 'image/jpeg' : 'image/png',
    quality: JPEG_QUALITY,
  });
  return new Uint8Array(await blob.arrayBuffer());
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

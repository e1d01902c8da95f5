import { fromBase64 } from 'platform/cipher/base64';
import type { Negative, Positive } from './protocol';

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
  const bitmap = await createImageBitmap(new Blob([data]), { imageOrientation: 'from-image' });
  const scale = Math.min(1, frame.width / bitmap.width, frame.height / bitmap.height);
  const canvas = new OffscreenCanvas(Math.ceil(bitmap.width * scale), Math.ceil(bitmap.height * scale));
  // Read once and shown never: a way through the graphics processor would only be longer.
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

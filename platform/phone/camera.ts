import { toBase64 } from 'platform/cipher/base64';
import askForFile from './askForFile';

export interface PictureSettings {
  /** Of the JPEG, from 0 to 100. */
  readonly quality?: number;
  /** The frame that a picture is made to fit into, in pixels; it turns with the picture. */
  readonly width?: number;
  readonly height?: number;
}

/**
 * Opens the device's own camera, and gives the picture upright, as the Base64 text of a JPEG; nothing when the
 * inspector comes back without one. Browsers open it only just after a touch.
 */
export async function takePicture(settings: PictureSettings = {}): Promise<string | undefined> {
  const file = await askForFile({ accept: 'image/*', capture: 'environment' });
  return file && toBase64(await develop(file, settings));
}

async function develop(file: File, { quality = 100, ...frame }: PictureSettings): Promise<Uint8Array> {
  const picture = await createImageBitmap(file, { imageOrientation: 'from-image' });
  const scale = scaleInto(frame, picture);
  const canvas = new OffscreenCanvas(Math.round(picture.width * scale), Math.round(picture.height * scale));
  const context = canvas.getContext('2d');
  if (!context) throw new Error('The browser has no room for another picture');
  context.imageSmoothingQuality = 'high';
  context.drawImage(picture, 0, 0, canvas.width, canvas.height);
  // A camera's picture takes some fifty megabytes until it is closed.
  picture.close();
  const jpeg = await canvas.convertToBlob({ type: 'image/jpeg', quality: quality / 100 });
  return new Uint8Array(await jpeg.arrayBuffer());
}

/** A small picture is not blown up. */
function scaleInto({ width = Infinity, height = Infinity }: PictureSettings, picture: ImageBitmap): number {
  const sides = (a: number, b: number) => [Math.max(a, b), Math.min(a, b)] as const;
  const [frameLong, frameShort] = sides(width, height);
  const [long, short] = sides(picture.width, picture.height);
  return Math.min(1, frameLong / long, frameShort / short);
}

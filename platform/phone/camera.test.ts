/*
 * Runs takePicture on pictures drawn and encoded here, with the touch and the file chooser faked.
 * Calling device sets what the next click yields, and has to come before takePicture; the result
 * is then decoded again to check its size and which colour is on top.
 */
import { afterEach, expect, test, vi } from 'vitest';
import { fromBase64 } from 'platform/cipher/base64';
import { takePicture } from './camera';

/** What a camera held sideways writes into its pictures: "turn me a quarter to the right". */
const TURNED = Uint8Array.from(
  '\xff\xe1\0\x22Exif\0\0MM\0*\0\0\0\x08\0\x01\x01\x12\0\x03\0\0\0\x01\0\x06\0\0\0\0\0\0',
  (character) => character.charCodeAt(0),
);

/** A JPEG whose left half is red and whose right half is blue. */
async function photograph(width: number, height: number, turned = false): Promise<File> {
  const canvas = new OffscreenCanvas(width, height);
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  for (const [index, color] of ['red', 'blue'].entries()) {
    context.fillStyle = color;
    context.fillRect((index * width) / 2, 0, width / 2, height);
  }
  const jpeg = new Uint8Array(await (await canvas.convertToBlob({ type: 'image/jpeg' })).arrayBuffer());
  // The orientation segment has to stand right after the two bytes that start a JPEG, ahead of the
  // rest.
  const parts = [jpeg.slice(0, 2), turned ? TURNED : '', jpeg.slice(2)];
  return new File(parts, 'image.jpg', { type: 'image/jpeg' });
}

/** A device whose camera gives the picture, or whose user comes back without one. */
function device(picture?: File): void {
  vi.spyOn(Navigator.prototype, 'userActivation', 'get').mockReturnValue({
    isActive: true,
    hasBeenActive: true,
  });
  vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (this: HTMLInputElement) {
    const chosen = new DataTransfer();
    if (picture) chosen.items.add(picture);
    // The files must be in place before the event, whose listener reads them at once.
    this.files = chosen.files;
    this.dispatchEvent(new Event(picture ? 'change' : 'cancel'));
  });
}

async function look(base64: string | undefined) {
  const blob = new Blob([fromBase64(base64 ?? '')], { type: 'image/jpeg' });
  const picture = await createImageBitmap(blob);
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  const context = canvas.getContext('2d') as OffscreenCanvasRenderingContext2D;
  context.drawImage(picture, 0, 0);
  // Samples the middle column near the top edge, where a quarter turn to the right brings the red
  // left half; green is skipped.
  const [red = 0, , blue = 0] = context.getImageData(picture.width / 2, 2, 1, 1).data;
  return { size: [picture.width, picture.height], top: red > blue ? 'red' : 'blue' };
}

afterEach(() => vi.restoreAllMocks());

test('a picture taken sideways stands upright, and fits the frame whichever way it is held', async () => {
  const settings = { quality: 85, width: 160, height: 120 };
  // Upright it is 300 by 400, and the frame turns with it: 160/400 and 120/300 both give 0.4,
  // hence 120 by 160.
  device(await photograph(400, 300, true));
  expect(await look(await takePicture(settings))).toEqual({ size: [120, 160], top: 'red' });
  // The long side decides: 160/400 is 0.4, while 120/100 would allow 1.2.
  device(await photograph(400, 100));
  expect((await look(await takePicture(settings))).size).toEqual([160, 40]);
  // Both ratios are 4, but the scale stops at 1.
  device(await photograph(40, 30));
  expect((await look(await takePicture(settings))).size).toEqual([40, 30]);
});

test('coming back without a picture gives none, and leaves nothing in the page', async () => {
  device();
  expect(await takePicture()).toBeUndefined();
  expect(document.querySelector('input')).toBeNull();
});

/*
 * Wraps nine icons in a white plate and offers each as a file object, built once when the module
 * loads. An icon of 28 units set at 10 leaves 10 on the far side of the 48, so it sits in the
 * middle.
 */
import building from 'assets/icons/building.svg?raw';
import door from 'assets/icons/door.svg?raw';
import electricity from 'assets/icons/electricity.svg?raw';
import gas from 'assets/icons/gas.svg?raw';
import heating from 'assets/icons/heating.svg?raw';
import key from 'assets/icons/key.svg?raw';
import measure from 'assets/icons/measure.svg?raw';
import room from 'assets/icons/room.svg?raw';
import water from 'assets/icons/water.svg?raw';
import type { PictureFile } from 'core/view/helper/ImageHelper';

/** Pictures for the page of samples, drawn as the agencies' pictograms are: on a white plate. */
export const samplePictures: readonly PictureFile[] = [
  door,
  gas,
  room,
  water,
  measure,
  building,
  electricity,
  heating,
  key,
].map((icon) =>
  picture(
    '<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 48 48" width="192" height="192">' +
      `<rect x="1" y="1" width="46" height="46" rx="10" fill="#fff"/>${icon.replace('<svg', '<svg x="10" y="10" width="28" height="28" color="#22384f"')}</svg>`,
  ),
);

function picture(svg: string): PictureFile {
  // Any name but `type` gets the drawing in base64; `btoa` throws on characters beyond Latin-1.
  return { get: (name) => (name === 'type' ? 'image/svg+xml' : btoa(svg)) };
}

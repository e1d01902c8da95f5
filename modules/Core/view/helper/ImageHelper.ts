import noPicture from 'assets/images/no-picture.svg?url';
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    image: HelperFunction<ImageHelper>;
  }
}

/** A file row: what a picture is made of. */
export interface PictureFile {
  get(name: 'type' | 'donnees'): string | null;
}

/** Gives the address of a file row's picture, or of a drawing that says there is none. */
export default class ImageHelper extends AbstractHelper {
  override process(file: PictureFile | null | undefined): string {
    const content = file?.get('donnees');
    return content ? `data:${file?.get('type')};base64,${content.replace(/[\r\n]/g, '')}` : noPicture;
  }
}

import noPicture from 'assets/images/no-picture.svg?url';
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    pictogram: HelperFunction<PictogramHelper>;
  }
}

/** Gives the address of a picture from its Base64 content and its type, or of a drawing that says there is none. */
export default class PictogramHelper extends AbstractHelper {
  override process(content: string | null | undefined, type: string | null | undefined): string {
    return content && type ? `data: ${type};base64, ${content}` : noPicture;
  }
}

/*
 * Lets views show a floor by its code, with the text made by floorText.
 */
import type { Markup } from 'platform/toolkit/markup';
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import { floorText } from 'estate/tools/floor';

declare module 'orvane/mvc/AbstractHelper' {
  // Makes the name known to the type checker; nothing is registered at run time.
  interface ViewHelpers {
    floor: HelperFunction<FloorHelper>;
  }
}

export default class FloorHelper extends AbstractHelper {
  override process(code: string | null | undefined): Markup {
    return floorText(code);
  }
}

/*
 * Words the progress through a visit's rooms for a view.
 */
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    validatedRoomCount: HelperFunction<ValidatedRoomCountHelper>;
  }
}

/** "2 SUR 5 PIÈCES". */
export default class ValidatedRoomCountHelper extends AbstractHelper {
  override process(finished: number, total: number): string {
    // The total alone decides the plural: none finished of one gives "0 SUR 1 PIÈCE".
    return `${finished} SUR ${total} PIÈCE${total > 1 ? 'S' : ''}`;
  }
}

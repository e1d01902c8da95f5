import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    number: HelperFunction<NumberHelper>;
  }
}

/** Writes a number with a fixed count of decimals, two unless another is given, and a point. */
export default class NumberHelper extends AbstractHelper {
  override process(value: number | string | null | undefined, decimals?: number): string {
    return Number(value ?? 0).toFixed(decimals || 2);
  }
}

/**
 * The view helpers by the name under which views ask for them. The package of a helper adds it here:
 *
 *     declare module 'orvane/mvc/AbstractHelper' {
 *       interface ViewHelpers { date: HelperFunction<DateHelper> }
 *     }
 */
// oxlint-disable-next-line typescript/no-empty-interface -- filled by the packages
export interface ViewHelpers {}

export type HelperName = keyof ViewHelpers;

/** What a view receives: the helper's `process`, with its constants as members. */
export type HelperFunction<H extends AbstractHelper> = H['process'] & Readonly<ReturnType<H['constants']>>;

export default class AbstractHelper {
  process(..._values: never[]): unknown {
    console.warn('Helper process method is not defined');
    return undefined;
  }

  /** Named values that the helper's function carries. */
  constants(): Record<string, unknown> {
    return {};
  }
}

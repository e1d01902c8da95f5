import { publish } from 'platform/toolkit/hub';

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

/** Obtains a view helper for a service. Views and widgets have a `helper` of their own, which answers at once. */
export function viewHelper<N extends HelperName>(name: N): Promise<ViewHelpers[N]> {
  return new Promise((resolve, reject) => {
    publish('view-manager/request-helper', {
      helper: name,
      callback: (process) => resolve(process as ViewHelpers[N]),
      failed: reject,
    });
  });
}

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

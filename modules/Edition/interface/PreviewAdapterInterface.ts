import CodedError from 'orvane/base/CodedError';
import { publish } from 'platform/toolkit/hub';
import categories from 'core/widget/list/design/CategoryListItem.css?inline';
import type { BuildResult } from 'edition/adapter/PrintAdapterAbstract';
import css from 'edition/EDL/preview/design/Preview.css?inline';
import type { Report } from 'edition/EDL/report/Report';

/** What previews read of a report. */
export type Previewed = Pick<
  BuildResult<Pick<Report, 'visit' | 'tenantVisitWorks' | 'displayKeyPrices'>>,
  'json'
>;

/** Draws one document as a page to be read on the screen. Nothing on it listens, so nobody need end it. */
export default class PreviewAdapterInterface {
  /** An adapter is a service: its sheets stay for as long as it does. */
  constructor() {
    for (const sheet of [categories, css]) publish('view-manager/register-css', sheet);
  }

  /** A new page at every call, whole, and not yet placed anywhere. */
  generate(_report: Previewed): Promise<HTMLElement> {
    return Promise.reject(new CodedError('NOT_IMPLEMENTED', 'Not implemented'));
  }
}

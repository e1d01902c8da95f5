/*
 * Keeps status rows in a map by their reference, so each getter is one lookup that gives undefined
 * until such a row has been set.
 */
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
import type VisitStatus from 'visit/base/entity/VisitStatus';

/** Finds the office's row for a status, among those that it has been given. */
export default class VisitStatusService {
  readonly #statuses = new Map<string | null, VisitStatus>();

  setVisitStatuses(statuses: Iterable<VisitStatus>): this {
    // Rows from earlier calls stay; of two with the same reference, the later replaces the
    // earlier.
    for (const status of statuses) this.#statuses.set(status.get('reference'), status);
    return this;
  }

  getValidatedStatus(): VisitStatus | undefined {
    return this.#statuses.get(VISIT_STATUS.VALIDATED);
  }

  getIngoingStatus(): VisitStatus | undefined {
    return this.#statuses.get(VISIT_STATUS.INGOING);
  }

  getCancelledStatus(): VisitStatus | undefined {
    return this.#statuses.get(VISIT_STATUS.CANCELLED);
  }
}

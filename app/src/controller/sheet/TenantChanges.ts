/*
 * Turns the tenant events of the view into saves, each run through the screen's `attempt`. The
 * form and the two marks store the record itself with `visit-info-service`; the e-mail and address
 * steps go through `visit-process-service` instead. Creating an instance connects everything.
 */
import type Visit from 'visit/base/entity/Visit';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type AbstractVisitController from 'visit/screen/AbstractVisitController';
import type MeetingDetailView from 'app/view/MeetingDetailView';

/**
 * The middle of a process method's name: an `emailValidated` not yet set leads to
 * `finishEmailValidationProcess`.
 */
const STEPS = { emailValidated: 'EmailValidation', newTenantAddressFinished: 'NewTenantAddress' } as const;

/** Saves what the sheet records of the tenant. His card follows the record, also when that is put back. */
export default class TenantChanges {
  readonly #screen: AbstractVisitController;

  constructor(screen: AbstractVisitController, view: MeetingDetailView) {
    this.#screen = screen;
    screen.connect(view, 'tenantInfos-modify', (record) => this.#save(record));
    screen.connect(view, 'favorable-transfer-updated', (visit, isFavorable) =>
      this.#mark(visit, 'favorableTransfer', isFavorable),
    );
    screen.connect(view, 'insurance-certificate-updated', (visit, isGiven) =>
      this.#mark(visit, 'insuranceCertificate', isGiven),
    );
    screen.connect(view, 'email-validation-tap', (visit) => this.#toggle(visit, 'emailValidated'));
    screen.connect(view, 'new-tenant-address-validation', (visit) =>
      this.#toggle(visit, 'newTenantAddressFinished'),
    );
  }

  #save(record: VisitIF, corrects = true): Promise<boolean> {
    const save = () => this.#screen.get('visit/visit-info-service', (graph) => graph.saveVisitIF(record));
    // The record already holds the new values at this point, so it is handed over as `restore` to
    // be put back if the save fails.
    return this.#screen.attempt(save, { restore: record, corrects });
  }

  /** No document shows it. */
  async #mark(
    visit: Visit,
    mark: 'favorableTransfer' | 'insuranceCertificate',
    isSet: boolean,
  ): Promise<void> {
    const record = visit.get('visitIF');
    // The mark is stored as 1 or 0. A visit without a record is passed over.
    if (record) await this.#save(record.set(mark, Number(isSet)), false);
  }

  /** Undoing a step that the company demands also takes the visit up again. */
  async #toggle(visit: Visit, step: keyof typeof STEPS): Promise<void> {
    // Read from the record at the time of the tap; a missing record counts as not done, hence
    // "finish".
    const change = visit.get('visitIF')?.get(step) ? 'unfinish' : 'finish';
    const save = () =>
      this.#screen.get('visit/if/visit-process-service', (process) =>
        process[`${change}${STEPS[step]}Process`](visit),
      );
    await this.#screen.attempt(save, { corrects: false });
  }
}

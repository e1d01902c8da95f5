import { among } from 'orvane/db/condition';
import type { Services } from 'orvane/manager/ServiceManager';
import type Agreement from 'rental/model/entity/Agreement';
import { linkSignatories, ownLeaseOf } from 'rental/tenancy';
import type Visit from 'visit/base/entity/Visit';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';

export type TenancyNeeds = Pick<
  Services,
  | 'leavingReason-store'
  | 'agreement-store'
  | 'composition-store'
  | 'identity-store'
  | 'core/civility-store'
  | 'lease-store'
>;

/** Who lives in the visited home, under which agreement, and why they leave. */
export default class Tenancy {
  readonly #stores: TenancyNeeds;

  constructor(stores: TenancyNeeds) {
    this.#stores = stores;
  }

  async load(record: VisitIF): Promise<void> {
    const [reason, agreement] = await Promise.all([
      this.#stores['leavingReason-store'].get({ id: among([record.get('idLeavingReason')]) }),
      this.#stores['agreement-store'].get({ id: among([record.get('idContrat')]) }),
    ]);
    if (agreement) await this.#linkSignatories(agreement);
    record.attach('leavingReason', reason).attach('agreement', agreement);
  }

  /** Of a visit that has its home. */
  async linkLeases(visit: Visit): Promise<void> {
    const agreement = visit.get('visitIF.agreement');
    if (!agreement) return;
    agreement.set('leases', await this.#stores['lease-store'].list({ idAgreement: agreement.get('id') }));
    agreement.attach('lease', ownLeaseOf(visit));
  }

  async #linkSignatories(agreement: Agreement): Promise<void> {
    const signatories = await this.#stores['composition-store'].list({ idAgreement: agreement.get('id') });
    const found = await this.#stores['identity-store'].find(signatories.map((each) => each.get('idTenant')));
    const persons = found.values();
    const civilities = await this.#stores['core/civility-store'].find(
      persons.map((person) => person.get('idCivilite')),
    );
    for (const person of persons) person.attach('civility', civilities.get(person.get('idCivilite')));
    for (const each of signatories) each.attach('tenant', found.get(each.get('idTenant')));
    linkSignatories(agreement, signatories);
  }
}

import { among } from 'orvane/db/condition';
import type { Services } from 'orvane/manager/ServiceManager';
import type Agreement from 'rental/model/entity/Agreement';
import { COMPOSITION_STATUS, type default as Composition } from 'rental/model/entity/Composition';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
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

  /** Of several, none can be told to be the right one; a report is printed without it all the same. */
  async linkLease(agreement: Agreement, home: VisitEstate): Promise<void> {
    const [idAgreement, idHousing] = [agreement.get('id'), home.get('idPatrimoine')];
    const [lease, ...others] = await this.#stores['lease-store'].list({
      idAgreement,
      idHousing: among([idHousing]),
    });
    if (others.length) console.error(`Agreement ${idAgreement} has several leases of housing ${idHousing}`);
    agreement.attach('lease', others.length ? null : lease);
  }

  async #linkSignatories(agreement: Agreement): Promise<void> {
    const [compositions, idAgreement] = [this.#stores['composition-store'], agreement.get('id')];
    const [main, cosigners] = await Promise.all([
      compositions.getLastMainTenant(idAgreement),
      compositions.list({ idAgreement, status: COMPOSITION_STATUS.COSIGNER }),
    ]);
    await this.#linkPersons(main ? [main, ...cosigners] : cosigners);
    agreement.attach('mainSignatory', main).set('cosigners', cosigners);
  }

  async #linkPersons(signatories: readonly Composition[]): Promise<void> {
    const found = await this.#stores['identity-store'].find(signatories.map((each) => each.get('idTenant')));
    const persons = found.values();
    const civilities = await this.#stores['core/civility-store'].find(
      persons.map((person) => person.get('idCivilite')),
    );
    for (const person of persons) person.attach('civility', civilities.get(person.get('idCivilite')));
    for (const each of signatories) each.attach('tenant', found.get(each.get('idTenant')));
  }
}

import { among } from 'orvane/db/condition';
import Index, { type Id } from 'orvane/db/Index';
import type Agreement from 'rental/model/entity/Agreement';
import { chooseLease, linkSignatories } from 'rental/tenancy';
import type Visit from 'visit/base/entity/Visit';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type Catalogue from './Catalogue';
import type Estates from './Estates';
import type { Needs } from './needs';

/** An inspector's visits, each with its record, its tenancy, its home and its neighbours in time. */
export default class Listing {
  readonly #services: Needs;
  readonly #catalogue: Catalogue;
  readonly #estates: Estates;
  #visits = new Index<Visit>([]);
  #homes = new Index<VisitEstate>([]);

  constructor(services: Needs, catalogue: Catalogue, estates: Estates) {
    this.#services = services;
    this.#catalogue = catalogue;
    this.#estates = estates;
  }

  getVisit(id: Id): Visit | undefined {
    return this.#visits.get(id);
  }

  getVisitEstate(id: Id): VisitEstate | undefined {
    return this.#homes.get(id);
  }

  /** No visit can be found until all of them are linked. */
  async read(idCoworker: Id): Promise<Visit[]> {
    const store = this.#services['visit-store'];
    const visits = await store.listCoworkerVisits(idCoworker);
    if (!visits.length) return visits;
    const ids = visits.map((visit) => visit.get('id'));
    const [records, homes, previous] = await Promise.all([
      this.#readRecords(ids),
      this.#readHomes(ids),
      store.findPreviousVisits(idCoworker),
    ]);
    this.#visits = new Index(visits);
    this.#homes = new Index(homes);
    for (const home of homes) {
      const visit = this.getVisit(home.get('idVisit'));
      visit?.set('visitEstate', home.set('visit', visit));
    }
    for (const visit of visits) {
      visit.attach('visitIF', records.get(visit.get('id')));
      const before = this.getVisit(previous.get(visit.get('id')));
      visit.attach('previousVisit', before?.set('nextVisit', visit));
    }
    return visits;
  }

  async #readHomes(idVisits: readonly Id[]): Promise<VisitEstate[]> {
    const homes = await this.#services['visitEstate-store'].list({ idVisit: among(idVisits) });
    await this.#estates.load(homes.map((home) => home.get('idPatrimoine')));
    return homes.map((home) => home.attach('estate', this.#estates.getHome(home.get('idPatrimoine'))));
  }

  async #readRecords(idVisits: readonly Id[]): Promise<Index<VisitIF>> {
    const { leavingReasons } = this.#catalogue;
    const [records] = await Promise.all([
      this.#services['visitIF-store'].find(idVisits),
      leavingReasons.load(),
    ]);
    const agreements = await this.#readAgreements(records.values().map((record) => record.get('idContrat')));
    for (const record of records.values()) {
      record.attach('agreement', agreements.get(record.get('idContrat')));
      record.attach('leavingReason', leavingReasons.get(record.get('idLeavingReason')));
    }
    return records;
  }

  async #readAgreements(ids: readonly Id[]): Promise<Index<Agreement>> {
    const { identities } = this.#catalogue;
    const [agreements, leases, compositions] = await Promise.all([
      this.#services['agreement-store'].find(ids),
      this.#services['lease-store'].list({ idAgreement: among(ids) }),
      this.#services['composition-store'].list({ idAgreement: among(ids) }),
    ]);
    await identities.load(compositions.map((person) => person.get('idTenant')));
    for (const person of compositions) person.attach('tenant', identities.get(person.get('idTenant')));
    const [leasesOf, peopleOf] = [new Index(leases, 'idAgreement'), new Index(compositions, 'idAgreement')];
    for (const agreement of agreements.values()) {
      const own = [...leasesOf.all(agreement.get('id'))];
      agreement.set('leases', own).attach('lease', chooseLease(own));
      linkSignatories(agreement, peopleOf.all(agreement.get('id')));
    }
    return agreements;
  }
}

/*
 * Reads the visits of one inspector and joins them to what surrounds them. Records, homes and
 * predecessors are read side by side, each with its own dependent rows, and are joined only when
 * the last has arrived. The two indexes filled on the way serve the later lookups by id and the
 * linking of neighbours, which can be repeated without reading the visits again. Rows that name
 * something unknown keep their place in the result.
 */
import { among } from 'orvane/db/condition';
import Index, { type Id } from 'orvane/db/Index';
import type Agreement from 'rental/model/entity/Agreement';
import { linkSignatories } from 'rental/tenancy';
import VISIT_STATUS from 'invOfFix/const/VISIT_STATUS';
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
    const [records, homes, predecessors] = await Promise.all([
      this.#readRecords(ids),
      this.#readHomes(ids),
      store.findPredecessors(idCoworker),
    ]);
    // From here on nothing is awaited, so other code can't come upon visits that are only half
    // linked. The index has to be filled before the loop and #link, which both find visits through
    // getVisit.
    this.#visits = new Index(visits);
    this.#homes = new Index(homes);
    for (const home of homes) {
      const visit = this.getVisit(home.get('idVisit'));
      home.attach('visit', visit);
      // A visit with several homes keeps the first in the order read. The others still point to
      // the visit and can be found through getVisitEstate.
      if (!visit?.get('visitEstate')) visit?.set('visitEstate', home);
    }
    for (const visit of visits) visit.attach('visitIF', records.get(visit.get('id')));
    this.#link(predecessors);
    return visits;
  }

  async linkNeighbours(idCoworker: Id): Promise<void> {
    this.#link(await this.#services['visit-store'].findPredecessors(idCoworker));
  }

  /** A colleague's visit can only be a previous one: its own inspector fills it. */
  #link(predecessors: ReadonlyMap<Id, Visit>): void {
    // Old neighbours are removed first, since a visit may have lost its predecessor since the last
    // linking, and an old next visit would compete in leads.
    for (const visit of this.#visits.values()) visit.set('previousVisit', null).set('nextVisit', null);
    for (const [id, found] of predecessors) {
      // An own visit is taken from the index, so that both ends of the link are listed objects; a
      // colleague's is used as it was read.
      const [visit, before] = [this.getVisit(id), this.getVisit(found.get('id')) ?? found];
      visit?.set('previousVisit', before);
      // Several visits can name the same predecessor, so the order of the map decides between
      // equals.
      if (visit && leads(visit, before.get('nextVisit'))) before.set('nextVisit', visit);
    }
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
    // Tenants must be loaded and attached before the compositions are handed to linkSignatories
    // below.
    await identities.load(compositions.map((person) => person.get('idTenant')));
    for (const person of compositions) person.attach('tenant', identities.get(person.get('idTenant')));
    const [leasesOf, peopleOf] = [new Index(leases, 'idAgreement'), new Index(compositions, 'idAgreement')];
    for (const agreement of agreements.values()) {
      const own = [...leasesOf.all(agreement.get('id'))];
      // The last lease in the order read becomes the current one: leases 1 and 2 give lease 2.
      // Without leases there is an empty list and no lease.
      agreement.set('leases', own).attach('lease', own.at(-1));
      linkSignatories(agreement, peopleOf.all(agreement.get('id')));
    }
    return agreements;
  }
}

/** Of the visits that take over from one, the next: not cancelled nor put off, and rather one that has done so than the first. */
function leads(visit: Visit, next: Visit | null): boolean {
  const status = visit.get('status');
  if (status === VISIT_STATUS.CANCELLED || status === VISIT_STATUS.TORESCHEDULE) return false;
  // The first candidate is taken as it comes. A later one replaces it only if its own transfer is
  // finished and the other's is not: with 3 unfinished and 4 finished, 4 wins, but with both
  // finished 3 stays.
  return !next || (!next.get('visitIF.transferFinished') && Boolean(visit.get('visitIF.transferFinished')));
}

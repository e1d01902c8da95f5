/*
 * Collects what a head bar or a day list shows of a visit: the visit, its housing, its record with
 * the main tenant, and the company. `#visit`, `#housing` and `#record` each read one part, and the
 * public methods combine them. A header tolerates missing parts, whereas `#data` gives null unless
 * both the record and the estate are there, which is how incomplete visits drop out of the lists.
 * The two `Info` methods work on a key or a meter reading that the caller already holds, and link
 * to it what it refers to.
 */
import type Cache from 'orvane/base/Cache';
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { among } from 'orvane/db/condition';
import type { Id } from 'orvane/db/Index';
import { required } from 'orvane/db/MissingRowError';
import type Identity from 'core/entity/Identity';
import type { default as EstateService, Housing } from 'estate/model/service/EstateService';
import type Key from 'invOfFix/model/entity/Key';
import type KeyStore from 'invOfFix/model/store/KeyStore';
import { withdrawnKey } from 'invOfFix/model/withdrawn';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import type VisitStore from 'visit/base/store/VisitStore';
import type VisitEstate from 'visit/estate/entity/VisitEstate';
import type DeepLoader from 'visit/estate/service/VisitInfoService';
import type VisitComment from 'visit/invOfFix/entity/VisitComment';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type VisitCommentStore from 'visit/invOfFix/store/VisitCommentStore';
import type VisitIFStore from 'visit/invOfFix/store/VisitIFStore';
import type MeterCatalogue from './MeterCatalogue';

export interface RecordAndTenant {
  /** With its tenancy. */
  readonly visitIF: VisitIF;
  /** Nobody when the agreement has no main tenant: `tenantOf` then gives the name in the record. */
  readonly tenant: Identity | null;
}

/** What head bars show of a visit, and the company whose parameters apply. Its entities are not the graph's. */
export interface VisitHeader {
  readonly visit: Visit;
  readonly housing: Housing;
  readonly visitIf: RecordAndTenant | null;
  readonly idCompany: number | null;
}

export interface VisitData {
  readonly visit: Visit;
  readonly visitIF: RecordAndTenant;
  readonly housing: Housing;
}

export interface VisitDay {
  readonly date: string | null;
  readonly visits: readonly VisitData[];
}

/** Gathers the header of a visit, and completes keys and meters. Only a visit that is not there at all is a failure. */
export default class VisitInventoryOfFixturesService {
  readonly INFO = INFO;
  readonly #visits: VisitStore;
  readonly #homes: AbstractSqlStore<VisitEstate>;
  readonly #records: VisitIFStore;
  readonly #loader: DeepLoader;
  readonly #estates: EstateService;
  /**
   * Null is a possible entry: the key was looked up and is not in the table.
   */
  readonly #keys: Cache<number, Key | null>;
  readonly #meters: MeterCatalogue;
  readonly #comments: VisitCommentStore;

  constructor(
    visits: VisitStore,
    homes: AbstractSqlStore<VisitEstate>,
    records: VisitIFStore,
    loader: DeepLoader,
    estates: EstateService,
    keys: KeyStore,
    meters: MeterCatalogue,
    comments: VisitCommentStore,
  ) {
    this.#visits = visits;
    this.#homes = homes;
    this.#records = records;
    this.#loader = loader;
    this.#estates = estates;
    this.#keys = keys.cacheById();
    this.#meters = meters;
    this.#comments = comments;
  }

  async getVisitHeaderById(idVisit: Id): Promise<VisitHeader> {
    const visit = await this.#visit(idVisit);
    // Neither part needs the other, so they are read together. The company has to wait, as it is
    // found from the estate in `housing`.
    const [housing, visitIf] = await Promise.all([this.#housing(idVisit), this.#record(visit)]);
    return {
      visit,
      housing,
      visitIf,
      idCompany: await this.#estates.getIdCompanyByEstate(housing.estate?.get('id')),
    };
  }

  async getVisitHeaderByIdVisitEstate(idVisitEstate: Id): Promise<VisitHeader> {
    const home = await this.#homes.get({ id: among([idVisitEstate]) });
    // When the home is unknown, `undefined` goes on as the visit's id, and it is left to `#visit`
    // to reject it.
    return this.getVisitHeaderById(home?.get('idVisit'));
  }

  /** Null for a visit without a record or without a home. */
  async getVisitById(idVisit: Id): Promise<(VisitData & { dateIn: string | null }) | null> {
    // An unknown visit is rejected here, so null as a result means that the visit exists but is
    // incomplete.
    const visit = await this.#visit(idVisit);
    const [data, { dateIn }] = await Promise.all([
      this.#data(visit),
      this.#records.getDateInByVisitId(idVisit),
    ]);
    // Without data the date is dropped as well, and null is returned instead of an object that
    // holds only `dateIn`.
    return data && { ...data, dateIn };
  }

  async getVisitEstateCommentsByVisitId(idVisit: Id): Promise<VisitComment[]> {
    const home = await this.#homes.first({ idVisit: among([idVisit]) });
    return this.#comments.list({ idVisitEstate: among([home?.get('id')]) });
  }

  /** Null for an inspector without visits. */
  async listVisits(idCoworker: number): Promise<VisitDay[] | null> {
    // Only the dates are used of these visits; `listVisitByDate` then reads each day's visits
    // itself.
    const dates = await this.#visits.listVisitsDate(idCoworker);
    const days = await Promise.all(
      dates.map((visit) => this.listVisitByDate(visit.get('visitDate'), idCoworker)),
    );
    // A day without any complete visit is null and is filtered out: [null, day] becomes [day].
    // With [null, null], or no dates at all, the answer is null and not an empty list.
    return days.some(Boolean) ? days.filter((day) => day !== null) : null;
  }

  async listVisitByDate(date: string | null, idCoworker: number): Promise<VisitDay | null> {
    const planned = await this.#visits.list({ visitDate: date, idCoworker });
    // Incomplete visits are removed after loading, so a day may have planned visits and still end
    // as null below.
    const visits = (await Promise.all(planned.map((visit) => this.#data(visit)))).filter(
      (data) => data !== null,
    );
    return visits.length ? { date, visits } : null;
  }

  async getVisitKeyInfo(given: VisitKey | null | undefined, info?: number): Promise<VisitKey> {
    const visitKey = required(given, 'Clé');
    // `info` is a set of bits. Left out or 0, it means that the key is wanted; with other bits
    // only, the visit key goes back as it came.
    if (!((info || INFO.KEY) & INFO.KEY)) return visitKey;
    const id = visitKey.get('idKey');
    // A key that is no longer in the table gets a substitute made from its id, so `key` is linked
    // in either case.
    return visitKey.attach('key', (await this.#keys.get(id)) ?? withdrawnKey(id));
  }

  /** The meter is given the place at which this visit has found it. */
  async getVisitMeterInfo(given: VisitMeter | null | undefined, info?: number): Promise<VisitMeter> {
    const reading = required(given, 'Compteur');
    if (!((info || INFO.METER) & INFO.METER)) return reading;
    await this.#meters.complete([reading]);
    // Has to come after `complete`, which links the meter to the location in its own row; this
    // replaces it. An unknown meter is skipped.
    reading.get('meter')?.attach('meterLocation', reading.get('meterLocation'));
    return reading;
  }

  async #visit(idVisit: Id): Promise<Visit> {
    return required(await this.#visits.get({ id: among([idVisit]) }), 'Visite');
  }

  async #data(visit: Visit): Promise<VisitData | null> {
    const [visitIF, housing] = await Promise.all([this.#record(visit), this.#housing(visit.get('id'))]);
    // The chain stops at the first part that is missing and returns its null, so callers can
    // filter on null alone.
    return visitIF && housing.estate && { visit, visitIF, housing };
  }

  /** A census has a row for every node that it covers: the first stands for it. */
  async #housing(idVisit: Id): Promise<Housing> {
    const [home] = await this.#homes.list({ idVisit: among([idVisit]) });
    // Without a home the id is undefined, and the housing comes back with no estate and an empty
    // label.
    return this.#estates.getHousingAddress(home?.get('idPatrimoine'));
  }

  async #record(visit: Visit): Promise<RecordAndTenant | null> {
    // Loads the visit as far as the tenant, so that the path through the agreement on the next
    // line can be followed.
    const visitIF = (await this.#loader.getVisitInfo(visit, INFO.TENANT)).get('visitIF');
    return visitIF && { visitIF, tenant: visitIF.get('agreement.mainSignatory.tenant') };
  }
}

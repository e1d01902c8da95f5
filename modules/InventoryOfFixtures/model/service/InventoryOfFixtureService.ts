/*
 * Completes meters with the records they refer to, read through caches by id. getMeterInfo hands
 * the type's id to getPrivateMeterInfo, which fetches the type and passes it to getMeterTypeNature
 * for its nature. Locations are looked up apart from that chain.
 */
import type Cache from 'orvane/base/Cache';
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { required } from 'orvane/db/MissingRowError';
import type Meter from 'invOfFix/model/entity/Meter';
import type MeterLocation from 'invOfFix/model/entity/MeterLocation';
import type MeterType from 'invOfFix/model/entity/MeterType';
import type MeterTypeNature from 'invOfFix/model/entity/MeterTypeNature';

/** Links a meter to its type, and the type to its nature. All meters of a type share one. */
export default class InventoryOfFixtureService {
  readonly #types: Cache<number, MeterType | null>;
  readonly #natures: Cache<number, MeterTypeNature | null>;
  readonly #locations: Cache<number, MeterLocation | null>;

  constructor(
    types: AbstractSqlStore<MeterType>,
    natures: AbstractSqlStore<MeterTypeNature>,
    locations: AbstractSqlStore<MeterLocation>,
  ) {
    this.#types = types.cacheById();
    this.#natures = natures.cacheById();
    this.#locations = locations.cacheById();
  }

  /** Fails for a meter whose type is not known. */
  async getMeterInfo(meter: Meter | null | undefined): Promise<Meter> {
    const given = required(meter, 'Compteur');
    // The type is awaited before set runs, so a failed lookup leaves the meter as it was.
    return given.set('meterType', await this.getPrivateMeterInfo(given.get('idMeterType')));
  }

  async getPrivateMeterInfo(idMeterType: number | null): Promise<MeterType> {
    return this.getMeterTypeNature(await this.#types.get(idMeterType));
  }

  /**
   * A missing type fails in required, for both callers above. A missing nature does not: null is
   * attached, so readers of meterTypeNature must allow for it.
   */
  async getMeterTypeNature(type: MeterType | null | undefined): Promise<MeterType> {
    const given = required(type, 'Type de compteur');
    return given.attach('meterTypeNature', await this.#natures.get(given.get('idMeterTypeNature')));
  }

  async getMeterLocation(id: number | null): Promise<MeterLocation | null> {
    // An id of 0 becomes null and so fails like a missing one, while an id that matches no row can
    // still give null.
    return this.#locations.get(required(id || null, 'Emplacement de compteur'));
  }
}

import SharedLoad from 'orvane/base/SharedLoad';
import type AbstractEntity from 'orvane/db/AbstractEntity';
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import Index from 'orvane/db/Index';
import type Meter from 'invOfFix/model/entity/Meter';
import type MeterLocation from 'invOfFix/model/entity/MeterLocation';
import type MeterType from 'invOfFix/model/entity/MeterType';
import type MeterTypeNature from 'invOfFix/model/entity/MeterTypeNature';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';

/** A meter or a reading: both have a type and a place. */
type Situated = AbstractEntity<
  Pick<Meter['schema'], 'idMeterType' | 'meterType' | 'idMeterLocation' | 'meterLocation'>
>;

/**
 * The types, natures and locations of meters, read once and linked. The meters themselves are as many as the homes,
 * and are read when they are needed.
 */
export default class MeterCatalogue {
  readonly natures: SharedLoad<Index<MeterTypeNature>>;
  readonly types: SharedLoad<Index<MeterType>>;
  readonly locations: SharedLoad<Index<MeterLocation>>;
  readonly #meters: AbstractSqlStore<Meter>;

  constructor(
    meters: AbstractSqlStore<Meter>,
    types: AbstractSqlStore<MeterType>,
    natures: AbstractSqlStore<MeterTypeNature>,
    locations: AbstractSqlStore<MeterLocation>,
  ) {
    this.#meters = meters;
    this.natures = new SharedLoad(async () => new Index(await natures.listAll()));
    this.locations = new SharedLoad(async () => new Index(await locations.listAll()));
    this.types = new SharedLoad(async () => {
      const [all, known] = await Promise.all([types.listAll(), this.natures.get()]);
      return new Index(
        all.map((type) => type.attach('meterTypeNature', known.get(type.get('idMeterTypeNature')))),
      );
    });
  }

  async listMeters(): Promise<Meter[]> {
    return this.#situate(await this.#meters.listAll());
  }

  /** Links readings to their meter, type and location, as far as those are known. */
  async complete(readings: readonly VisitMeter[]): Promise<void> {
    if (!readings.length) return;
    const [meters] = await Promise.all([
      this.#meters.find(readings.map((reading) => reading.get('idMeter'))),
      this.#situate(readings),
    ]);
    await this.#situate(meters.values());
    for (const reading of readings) reading.attach('meter', meters.get(reading.get('idMeter')));
  }

  clear(): void {
    for (const load of [this.natures, this.types, this.locations]) load.clear();
  }

  async #situate<M extends Situated>(meters: readonly M[]): Promise<M[]> {
    const [types, locations] = await Promise.all([this.types.get(), this.locations.get()]);
    for (const meter of meters as readonly Situated[]) {
      meter.attach('meterType', types.get(meter.get('idMeterType')));
      meter.attach('meterLocation', locations.get(meter.get('idMeterLocation')));
    }
    return [...meters];
  }
}

/*
 * Loads meters on demand and the meter types as a whole, and links the two. Reading a meter first
 * brings in the types, and these bring in their prices and the estates that the prices name. The
 * estates are shared with the graph, so they outlive a replacement of the meters.
 */
import { among } from 'orvane/db/condition';
import Index from 'orvane/db/Index';
import List from 'observer/List';
import type Meter from 'invOfFix/model/entity/Meter';
import type MeterType from 'invOfFix/model/entity/MeterType';
import type Estates from './Estates';
import KnownRows from './KnownRows';
import type { Needs } from './needs';
import WholeTable from './WholeTable';

/** The meters that readings name, and all types with their prices. */
export default class Meters {
  readonly types = new WholeTable(() => this.#readTypes());
  readonly devices = new KnownRows<Meter>(
    (ids) => this.#services['meter-store'].list({ id: among(ids) }),
    (meters) => this.#situate(meters),
  );
  readonly #services: Needs;
  readonly #estates: Estates;

  constructor(services: Needs, estates: Estates) {
    this.#services = services;
    this.#estates = estates;
  }

  /** A type has the prices of every estate, visited or not. */
  async #readTypes(): Promise<MeterType[]> {
    const [types, prices] = await Promise.all([
      this.#services['visit/if/meter-catalogue'].types.get(),
      this.#services['meterPricing-store'].listAll(),
    ]);
    await this.#estates.load(prices.map((price) => price.get('idEstate')));
    for (const price of prices) {
      price.attach('meterType', types.get(price.get('idMeterType')));
      // A price may belong to an estate of another level than a home, hence get and not getHome.
      price.attach('estate', this.#estates.get(price.get('idEstate')));
    }
    const pricesOf = new Index(prices, 'idMeterType');
    return types.values().map((type) => type.set('meterPricing', new List(pricesOf.all(type.get('id')))));
  }

  async #situate(meters: readonly Meter[]): Promise<void> {
    // The types must be loaded before the loop, since the lookup there does not wait. Loading them
    // together with the locations saves one wait.
    const [locations] = await Promise.all([
      this.#services['visit/if/meter-catalogue'].locations.get(),
      this.types.load(),
    ]);
    for (const meter of meters) {
      meter.attach('meterType', this.types.get(meter.get('idMeterType')));
      meter.attach('meterLocation', locations.get(meter.get('idMeterLocation')));
    }
  }
}

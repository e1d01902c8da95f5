import SharedLoad from 'orvane/base/SharedLoad';
import ObservableList from 'observer/ObservableList';
import type Key from 'invOfFix/model/entity/Key';
import type Meter from 'invOfFix/model/entity/Meter';
import type MeterLocation from 'invOfFix/model/entity/MeterLocation';
import type MeterType from 'invOfFix/model/entity/MeterType';
import type MeterTypeNature from 'invOfFix/model/entity/MeterTypeNature';
import type KeyStore from 'invOfFix/model/store/KeyStore';
import type VisitKey from 'visit/invOfFix/entity/VisitKey';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import type VisitKeyStore from 'visit/invOfFix/store/VisitKeyStore';
import type VisitMeterStore from 'visit/invOfFix/store/VisitMeterStore';
import type MeterCatalogue from './MeterCatalogue';

/** Serves the screens of meters and keys, with rows of their own: the graph is not told of what is saved here. */
export default class VisitIFSpecificService {
  readonly #keys: KeyStore;
  readonly #visitKeys: VisitKeyStore;
  readonly #readings: VisitMeterStore;
  readonly #catalogue: MeterCatalogue;
  readonly #meters: SharedLoad<Meter[]>;

  constructor(
    keys: KeyStore,
    visitKeys: VisitKeyStore,
    readings: VisitMeterStore,
    catalogue: MeterCatalogue,
  ) {
    this.#keys = keys;
    this.#visitKeys = visitKeys;
    this.#readings = readings;
    this.#catalogue = catalogue;
    this.#meters = new SharedLoad(() => catalogue.listMeters());
  }

  async listVisitMeterByIdVisitEstate(idVisitEstate: number): Promise<ObservableList<VisitMeter>> {
    const readings = await this.#readings.list({ idVisitEstate });
    await this.#catalogue.complete(readings);
    return new ObservableList(readings);
  }

  /** A form changes the id of the location alone: the link follows it, so that the screen shows the new one. */
  async saveVisitMeter(reading: VisitMeter): Promise<unknown> {
    const locations = await this.#catalogue.locations.get();
    return reading.attach('meterLocation', locations.get(reading.get('idMeterLocation'))).save();
  }

  /** After a save that has failed: the reading takes the values of its row again, and is drawn anew. */
  async restoreVisitMeter(reading: VisitMeter): Promise<void> {
    await reading.reload();
    await this.#catalogue.complete([reading]);
    reading.refresh();
  }

  async cacheMeterTypes(): Promise<MeterType[]> {
    return (await this.#catalogue.types.get()).values();
  }

  async cacheMeterLocations(): Promise<MeterLocation[]> {
    return (await this.#catalogue.locations.get()).values();
  }

  async cacheMeterTypeNature(): Promise<MeterTypeNature[]> {
    return (await this.#catalogue.natures.get()).values();
  }

  cacheMeters(): Promise<Meter[]> {
    return this.#meters.get();
  }

  clearMeterCache(): void {
    this.#catalogue.clear();
    this.#meters.clear();
  }

  /** Null for a home without keys. */
  async listVisitKeyByIdVisitEstate(
    idVisitEstate: number,
  ): Promise<{ visitKey: VisitKey; key: Key | null }[] | null> {
    const visitKeys = await this.#visitKeys.list({ idVisitEstate });
    if (!visitKeys.length) return null;
    const keys = await this.#keys.find(visitKeys.map((visitKey) => visitKey.get('idKey')));
    return visitKeys.map((visitKey) => ({ visitKey, key: keys.get(visitKey.get('idKey')) ?? null }));
  }
}

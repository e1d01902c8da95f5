import type AbstractEntity from 'orvane/db/AbstractEntity';
import { among } from 'orvane/db/condition';
import Index, { type Id } from 'orvane/db/Index';
import RowCache from 'orvane/db/RowCache';
import type { Services } from 'orvane/manager/ServiceManager';
import type Fichier from 'core/entity/Fichier';
import type GeneralState from 'core/entity/GeneralState';
import type Localization from 'core/entity/Localization';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Room from 'estate/model/entity/Room';
import INFO from 'visit/base/const/INFO';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';

export type ReferenceNeeds = Pick<
  Services,
  | 'room-store'
  | 'buildingTrade-store'
  | 'component-store'
  | 'generalState-store'
  | 'fichier-store'
  | 'measurementUnit-store'
  | 'localization-store'
>;

/** A kind of room or a building trade. */
type Illustrated = AbstractEntity<Pick<Room['schema'], 'idPictogram' | 'pictogram'>>;

/** The catalogue's rows that loads have named so far. All loads share these objects, until the caches are emptied. */
export default class References {
  readonly states: RowCache<GeneralState>;
  readonly localizations: RowCache<Localization>;
  readonly units: RowCache<MeasurementUnit>;
  readonly #rooms: RowCache<Room>;
  readonly #trades: RowCache<BuildingTrade>;
  readonly #components: RowCache<Component>;
  readonly #pictograms: RowCache<Fichier>;

  constructor(stores: ReferenceNeeds) {
    const find = async (ids: readonly Id[]) => {
      const owners = { reftable: 'QN_PICTOGRAMS', refid: among(ids), refsubid: 1 };
      return new Index(await stores['fichier-store'].list(owners), 'refid');
    };
    this.states = new RowCache(stores['generalState-store']);
    this.localizations = new RowCache(stores['localization-store']);
    this.units = new RowCache(stores['measurementUnit-store']);
    this.#rooms = new RowCache(stores['room-store']);
    this.#trades = new RowCache(stores['buildingTrade-store']);
    this.#components = new RowCache(stores['component-store']);
    this.#pictograms = new RowCache({ find }, 'refid');
  }

  async rooms(ids: readonly Id[], flags: number): Promise<Index<Room>> {
    const rooms = await this.#rooms.find(ids);
    await this.illustrate(rooms.values(), flags);
    return rooms;
  }

  /** Each with its parent. */
  async trades(ids: readonly Id[], flags: number): Promise<Index<BuildingTrade>> {
    const trades = await this.#trades.find(ids);
    await Promise.all([this.linkParents(trades.values()), this.illustrate(trades.values(), flags)]);
    return trades;
  }

  /** Each with its trade and its unit. */
  async components(ids: readonly Id[]): Promise<Index<Component>> {
    const found = await this.#components.find(ids);
    await this.linkComponents(found.values());
    return found;
  }

  async linkComponents(components: readonly Component[]): Promise<void> {
    const [units] = await Promise.all([
      this.units.find(components.map((each) => each.get('idMeasurementUnit'))),
      this.linkTrades(components),
    ]);
    for (const each of components) each.attach('measurementUnit', units.get(each.get('idMeasurementUnit')));
  }

  async linkTrades(components: readonly Component[]): Promise<void> {
    const trades = await this.#trades.find(components.map((each) => each.get('idBuildingTrade')));
    await this.linkParents(trades.values());
    for (const each of components) each.attach('buildingTrade', trades.get(each.get('idBuildingTrade')));
  }

  async linkMeasures(measures: VisitRoomMeter[]): Promise<VisitRoomMeter[]> {
    const [units, places] = await Promise.all([
      this.units.find(measures.map((each) => each.get('idMeasurementUnit'))),
      this.localizations.find(measures.map((each) => each.get('idLocalization'))),
    ]);
    return measures.map((each) =>
      each
        .attach('measurementUnit', units.get(each.get('idMeasurementUnit')))
        .attach('localization', places.get(each.get('idLocalization'))),
    );
  }

  async linkParents(trades: readonly BuildingTrade[]): Promise<void> {
    const parents = await this.#trades.find(trades.map((each) => each.get('idBuildingTradeParent')));
    for (const each of trades)
      each.attach('buildingTradeParent', parents.get(each.get('idBuildingTradeParent')));
  }

  /** By the id of the pictogram; none unless the flags ask for them. */
  pictograms(rows: readonly Illustrated[], flags: number): Promise<Index<Fichier>> {
    return this.#pictograms.find(flags & INFO.PICTOGRAM ? rows.map((row) => row.get('idPictogram')) : []);
  }

  async illustrate(rows: readonly Illustrated[], flags: number): Promise<void> {
    const pictograms = await this.pictograms(rows, flags);
    for (const row of rows) row.attach('pictogram', pictograms.get(row.get('idPictogram')));
  }
}

/*
 * Loads the models of a room and fills in what they refer to, level by level: the models, the
 * lines of each, then the component and localization of each line. Each level hands its entities
 * to the next, and can also be called by itself for a model or a line already at hand. Lines are
 * queried anew for each model, while components, localizations, units and trades go through caches
 * that belong to the service.
 */
import Cache from 'orvane/base/Cache';
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { among } from 'orvane/db/condition';
import type Localization from 'core/entity/Localization';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Room from 'estate/model/entity/Room';
import type RoomModel from 'estate/model/entity/RoomModel';
import type RoomModelComponent from 'estate/model/entity/RoomModelComponent';
import type RoomModelStore from 'estate/model/store/RoomModelStore';

/** Finds the ready-made rooms of one kind, each with the components that it brings. */
export default class RoomModelService {
  readonly #models: RoomModelStore;
  readonly #lines: AbstractSqlStore<RoomModelComponent>;
  readonly #localizations: Cache<number, Localization | null>;
  /** Each with its unit and its building trade; the lines that name one share it. */
  readonly #components: Cache<number, Component | null>;

  constructor(
    components: AbstractSqlStore<Component>,
    localizations: AbstractSqlStore<Localization>,
    models: RoomModelStore,
    lines: AbstractSqlStore<RoomModelComponent>,
    units: AbstractSqlStore<MeasurementUnit>,
    trades: AbstractSqlStore<BuildingTrade>,
  ) {
    this.#models = models;
    this.#lines = lines;
    this.#localizations = localizations.cacheById();
    // Only the loader below uses these two, so components with the same unit or trade share one
    // lookup.
    const [unitById, tradeById] = [units.cacheById(), trades.cacheById()];
    // Unit and trade are attached inside the loader, so a component comes out of the cache
    // complete. One that is not found stays null, and nothing more is looked up for it.
    this.#components = new Cache(async (id) => {
      const component = await components.get({ id });
      return (
        component &&
        component
          .attach('measurementUnit', await unitById.get(component.get('idMeasurementUnit')))
          .attach('buildingTrade', await tradeById.get(component.get('idBuildingTrade')))
      );
    });
  }

  /** Those whose label or code contains the keywords; without keywords, all. */
  async getRoomModelList(room: Room, keywords?: string | null): Promise<RoomModel[]> {
    const models = await this.#models.searchRoomModelsByRoom(keywords, room);
    // Promise.all keeps the order of the store; a single failed lookup rejects the whole list.
    return Promise.all(models.map((model) => this.getRoomModelInfos(model)));
  }

  async getRoomModelInfos(model: RoomModel): Promise<RoomModel> {
    // One query per model: ten models found mean ten queries here.
    const lines = await this.#lines.list({ idRoomModel: among([model.get('id')]) });
    return model.set(
      'roomModelComponents',
      await Promise.all(lines.map((line) => this.getRoomModelComponentInfos(line))),
    );
  }

  /** A line whose component has left the catalogue keeps its id alone. */
  async getRoomModelComponentInfos(line: RoomModelComponent): Promise<RoomModelComponent> {
    const [component, localization] = await Promise.all([
      this.#components.get(line.get('idComponent')),
      this.#localizations.get(line.get('idLocalization')),
    ]);
    return line.attach('component', component).attach('localization', localization);
  }
}

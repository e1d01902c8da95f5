/*
 * Resolves the element that a work names to the catalogue's room, trade and component. The ids on
 * a work point to rows of the visit, so a lookup takes two steps: the visited row first, then the
 * catalogue entry that it leads to. `getLocation` picks the level, and `#within` and `#room` fill
 * in what lies above it. The class holds no state but its stores.
 */
import type AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import type Component from 'estate/model/entity/Component';
import type Room from 'estate/model/entity/Room';
import type VisitRoom from 'visit/estate/entity/VisitRoom';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';

/** A work, an observation, or anything else that names an element of a visited home. */
export interface Located {
  get(name: 'idVisitRoom' | 'idVisitRoomBuildingTrade' | 'idVisitRoomComponent'): number | null;
}

/** In the catalogue's terms, down to the level that was named. What is not found is null. */
export interface Location {
  /**
   * A missing key means that the level lies below the one that was named; null means that it was
   * looked for and not found.
   */
  readonly room?: Room | null;
  readonly buildingTrade?: BuildingTrade | null;
  readonly component?: Component | null;
}

/** Tells where in the home a work lies. */
export default class WorkLocationService {
  readonly #visitRooms: AbstractSqlStore<VisitRoom>;
  readonly #visitTrades: AbstractSqlStore<VisitRoomBuildingTrade>;
  readonly #visitComponents: AbstractSqlStore<VisitRoomComponent>;
  readonly #rooms: AbstractSqlStore<Room>;
  readonly #trades: AbstractSqlStore<BuildingTrade>;
  readonly #components: AbstractSqlStore<Component>;

  /**
   * The dependency list of `workLocation-service` names these stores in the same order, and the
   * two must stay in step.
   */
  constructor(
    visitRooms: AbstractSqlStore<VisitRoom>,
    visitTrades: AbstractSqlStore<VisitRoomBuildingTrade>,
    visitComponents: AbstractSqlStore<VisitRoomComponent>,
    rooms: AbstractSqlStore<Room>,
    trades: AbstractSqlStore<BuildingTrade>,
    components: AbstractSqlStore<Component>,
  ) {
    this.#visitRooms = visitRooms;
    this.#visitTrades = visitTrades;
    this.#visitComponents = visitComponents;
    this.#rooms = rooms;
    this.#trades = trades;
    this.#components = components;
  }

  /** The highest level that is named decides; nothing at all gives an empty location. */
  async getLocation(located: Located): Promise<Location> {
    // A work that names a room stops here, even if it names a component too. An id of 0 counts as
    // not named.
    if (located.get('idVisitRoom')) return { room: await this.#room(located.get('idVisitRoom')) };
    if (located.get('idVisitRoomBuildingTrade')) {
      const visited = await this.#visitTrades.get({ id: located.get('idVisitRoomBuildingTrade') });
      return this.#within(visited?.get('idVisitRoom'), visited?.get('idBuildingTrade'));
    }
    if (!located.get('idVisitRoomComponent')) return {};
    const visited = await this.#visitComponents.get({ id: located.get('idVisitRoomComponent') });
    // The trade is read from the catalogue's component, since the visited component is asked only
    // for its room and its component.
    const component = await this.#components.get({ id: visited?.get('idComponent') });
    return {
      ...(await this.#within(visited?.get('idVisitRoom'), component?.get('idBuildingTrade'))),
      component,
    };
  }

  async #within(idVisitRoom?: number | null, idBuildingTrade?: number | null): Promise<Location> {
    const [room, buildingTrade] = await Promise.all([
      this.#room(idVisitRoom),
      this.#trades.get({ id: idBuildingTrade }),
    ]);
    return { room, buildingTrade };
  }

  /**
   * The id may be undefined when an earlier lookup found nothing. The result is then null only
   * because the stores find no row for a missing id.
   */
  async #room(idVisitRoom?: number | null): Promise<Room | null> {
    const visited = await this.#visitRooms.get({ id: idVisitRoom });
    return this.#rooms.get({ id: visited?.get('idRoom') });
  }
}

import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import { inRooms } from './withinHome';

export default class VisitRoomComponentStore extends AbstractSqlStore<VisitRoomComponent> {
  override readonly _table = 'QN_VISIT_ROOM_COMPONENTS';

  listByIdVisitEstate(idVisitEstate: number | null): Promise<VisitRoomComponent[]> {
    return this._query(...inRooms(this._table, idVisitEstate));
  }

  /** The components of a room that belong to a building trade or to one of its sub-trades. */
  getVisitRoomComponents(
    idVisitRoom: number | null,
    idBuildingTrade: number | null,
  ): Promise<VisitRoomComponent[]> {
    return this._query(
      `SELECT v.* FROM QN_VISIT_ROOM_COMPONENTS v
       JOIN QN_COMPONENTS c ON c.ID = v.ID_COMPONENT LEFT JOIN QN_BUILDING_TRADES t ON t.ID = c.ID_BUILDING_TRADE
       WHERE v.ID_VISIT_ROOM = ? AND (c.ID_BUILDING_TRADE = ? OR t.ID_BUILDING_TRADE_PARENT = ?) ORDER BY v.ID`,
      [idVisitRoom, idBuildingTrade, idBuildingTrade],
    );
  }

  /** Those of a building trade, or of its sub-trades, in a room that has neither any more. */
  listWithoutTrade(
    idVisitRoom: number | null,
    idBuildingTrade: number | null,
  ): Promise<VisitRoomComponent[]> {
    return this._query(
      `WITH kin AS (SELECT ID FROM QN_BUILDING_TRADES WHERE ?2 IN (ID, ID_BUILDING_TRADE_PARENT))
       SELECT v.* FROM QN_VISIT_ROOM_COMPONENTS v JOIN QN_COMPONENTS c ON c.ID = v.ID_COMPONENT
       WHERE v.ID_VISIT_ROOM = ?1 AND c.ID_BUILDING_TRADE IN kin AND NOT EXISTS (
         SELECT 1 FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ID_VISIT_ROOM = ?1 AND ID_BUILDING_TRADE IN kin
       ) ORDER BY v.ID`,
      [idVisitRoom, idBuildingTrade],
    );
  }
}

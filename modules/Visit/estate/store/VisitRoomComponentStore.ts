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
}

import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import { inRooms } from './withinHome';

export default class VisitRoomBuildingTradeStore extends AbstractSqlStore<VisitRoomBuildingTrade> {
  override readonly _table = 'QN_VISIT_ROOM_BUILDING_TRADES';

  listByIdVisitEstate(idVisitEstate: number | null): Promise<VisitRoomBuildingTrade[]> {
    return this._query(...inRooms(this._table, idVisitEstate));
  }

  /**
   * The sub-trades of the same room that are shown under a trade. A sub-trade has some only where it stands in for a
   * main trade that the room lacks, as the first of its kin.
   */
  listFoldedUnder(idVisitRoomBuildingTrade: number | null): Promise<VisitRoomBuildingTrade[]> {
    return this._query(
      `WITH trades AS (
         SELECT v.ID, coalesce(nullif(t.ID_BUILDING_TRADE_PARENT, 0), v.ID_BUILDING_TRADE) AS main,
           v.ID_BUILDING_TRADE AS own
         FROM QN_VISIT_ROOM_BUILDING_TRADES v LEFT JOIN QN_BUILDING_TRADES t ON t.ID = v.ID_BUILDING_TRADE
         WHERE v.ID_VISIT_ROOM = (SELECT ID_VISIT_ROOM FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ID = ?1)
       ), kin AS (SELECT ID, own <> main AS isSub FROM trades WHERE main = (SELECT main FROM trades WHERE ID = ?1))
       SELECT * FROM QN_VISIT_ROOM_BUILDING_TRADES
       WHERE ID IN (SELECT ID FROM kin WHERE isSub AND ID <> ?1) AND ?1 = (SELECT ID FROM kin ORDER BY isSub, ID LIMIT 1)
       ORDER BY ID`,
      [idVisitRoomBuildingTrade],
    );
  }
}

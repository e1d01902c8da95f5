import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import { inRooms } from './withinHome';

export default class VisitRoomBuildingTradeStore extends AbstractSqlStore<VisitRoomBuildingTrade> {
  override readonly _table = 'QN_VISIT_ROOM_BUILDING_TRADES';

  listByIdVisitEstate(idVisitEstate: number | null): Promise<VisitRoomBuildingTrade[]> {
    return this._query(...inRooms(this._table, idVisitEstate));
  }
}

/*
 * Reads the meters of a visited home by selecting the rows whose room belongs to it, through the
 * statement that inRooms builds.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type VisitRoomMeter from 'visit/estate/entity/VisitRoomMeter';
import { inRooms } from './withinHome';

export default class VisitRoomMeterStore extends AbstractSqlStore<VisitRoomMeter> {
  override readonly _table = 'QN_VISIT_ROOM_METERS';

  listByIdVisitEstate(idVisitEstate: number | null): Promise<VisitRoomMeter[]> {
    return this._query(...inRooms(this._table, idVisitEstate));
  }
}

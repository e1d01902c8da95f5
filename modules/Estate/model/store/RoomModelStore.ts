/*
 * Searches the room models of one kind of room by label or code, in a single query.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { anyContains, containing } from 'orvane/db/sql';
import type Room from 'estate/model/entity/Room';
import type RoomModel from 'estate/model/entity/RoomModel';

export default class RoomModelStore extends AbstractSqlStore<RoomModel> {
  override readonly _table = 'QN_ROOM_MODELS';

  /** Of every company. */
  searchRoomModelsByRoom(keywords: string | null | undefined, room: Room): Promise<RoomModel[]> {
    // The room's id is bound first, as its placeholder stands first. Without ORDER BY, no order is
    // promised.
    return this._query(`SELECT * FROM QN_ROOM_MODELS WHERE ID_ROOM = ? AND ${anyContains('LABEL', 'CODE')}`, [
      room.get('id'),
      ...containing(keywords),
    ]);
  }
}

/*
 * Lists the rooms of the catalogue that a visited home can still be given, narrowed by a text.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { anyContains, containing } from 'orvane/db/sql';
import type Room from 'estate/model/entity/Room';

export default class RoomStore extends AbstractSqlStore<Room> {
  override readonly _table = 'QN_ROOMS';

  /** The kinds of room that the visited home does not have yet. */
  listAvailableRooms(idVisitEstate: number, text: string): Promise<Room[]> {
    // The text's values are bound before the visit's id, as their placeholders come first. ORDER
    // is an SQL keyword, hence its backticks.
    return this._query(
      `SELECT * FROM QN_ROOMS r WHERE ${anyContains('LABEL', 'CODE')}
       AND NOT EXISTS (SELECT 1 FROM QN_VISIT_ROOMS WHERE ID_ROOM = r.ID AND ID_VISIT_ESTATE = ?)
       ORDER BY \`ORDER\`, LABEL`,
      [...containing(text), idVisitEstate],
    );
  }
}

/*
 * Reads the rooms of a visited home in display order and counts them, in all or finished only.
 * Both counts share one statement and differ only in the condition added to it.
 */
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type VisitRoom from 'visit/estate/entity/VisitRoom';

export default class VisitRoomStore extends AbstractSqlStore<VisitRoom> {
  override readonly _table = 'QN_VISIT_ROOMS';

  /** In the order of their kinds; a room whose kind the office has withdrawn comes last. */
  orderedListVisitRoomByIdVisitEstate(idVisitEstate: number | null): Promise<VisitRoom[]> {
    return this._query(
      `SELECT v.* FROM QN_VISIT_ROOMS v LEFT JOIN QN_ROOMS r ON r.ID = v.ID_ROOM
       WHERE v.ID_VISIT_ESTATE = ? ORDER BY r.ID IS NULL, r.\`ORDER\`, r.LABEL, v.ID`,
      [idVisitEstate],
    );
  }

  countAll(idVisitEstate: number): Promise<number> {
    return this.#count(idVisitEstate, 'TRUE');
  }

  countFinished(idVisitEstate: number): Promise<number> {
    return this.#count(idVisitEstate, 'FINISHED = 1');
  }

  /**
   * The condition becomes part of the SQL text itself, so pass only fixed text written in this
   * class; the id is bound as a value.
   */
  async #count(idVisitEstate: number, condition: string): Promise<number> {
    const { rows } = await this._dataManager.query(
      `SELECT count(*) AS rooms FROM QN_VISIT_ROOMS WHERE ID_VISIT_ESTATE = ? AND ${condition}`,
      [idVisitEstate],
    );
    // A count without grouping gives one row even when nothing matches, so a home without rooms
    // counts 0.
    return Number(rows[0]?.['rooms']);
  }
}

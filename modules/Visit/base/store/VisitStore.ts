import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type { Id } from 'orvane/db/Index';
import type Visit from 'visit/base/entity/Visit';

/** Each visit, `own`, with every visit of the same home, `other`. */
const OF_SAME_HOME = `QN_VISITS own
  JOIN QN_VISIT_ESTATES home ON home.ID_VISIT = own.ID
  JOIN QN_VISIT_ESTATES same ON same.ID_PATRIMOINE = home.ID_PATRIMOINE
  JOIN QN_VISITS other ON other.ID = same.ID_VISIT`;

export default class VisitStore extends AbstractSqlStore<Visit> {
  override readonly _table = 'QN_VISITS';

  /** By day, and within a day by the hour. */
  async listCoworkerVisits(idCoworker: Id): Promise<Visit[]> {
    // Before the first synchronisation there is no table, and truly no visit.
    if (!this._dataManager.getTableInfo().tableExists(this._table)) return [];
    return this._query('SELECT * FROM QN_VISITS WHERE ID_COWORKER = ? ORDER BY VISIT_DATE, VISIT_TIME', [
      idCoworker ?? null,
    ]);
  }

  /** Each day once, as a visit that has nothing but its date. */
  listVisitsDate(idCoworker: Id): Promise<Visit[]> {
    return this._query(
      'SELECT DISTINCT VISIT_DATE FROM QN_VISITS WHERE ID_COWORKER = ? ORDER BY VISIT_DATE',
      [idCoworker ?? null],
    );
  }

  /** The nearest earlier visit of the same home, whatever its status and whoever its inspector. */
  getPreviousVisit(visit: Visit | null | undefined): Promise<Visit | null> {
    return this.#neighbour(visit, '<', 'DESC');
  }

  /** The same for all the visits of an inspector, in one question: the id of each with that of the one before. */
  async findPreviousVisits(idCoworker: Id): Promise<Map<Id, Id>> {
    const { rows } = await this._dataManager.query(
      `SELECT own.ID, other.ID AS PREVIOUS FROM ${OF_SAME_HOME}
       WHERE own.ID_COWORKER = ? AND (other.VISIT_DATE, other.VISIT_TIME) < (own.VISIT_DATE, own.VISIT_TIME)
       ORDER BY other.VISIT_DATE, other.VISIT_TIME`,
      [idCoworker ?? null],
    );
    // Of the earlier visits, the latest is written last.
    return new Map(rows.map((row) => [row['ID'], row['PREVIOUS']]));
  }

  getNextVisit(visit: Visit | null | undefined): Promise<Visit | null> {
    return this.#neighbour(visit, '>', 'ASC');
  }

  async #neighbour(
    visit: Visit | null | undefined,
    side: '<' | '>',
    order: 'ASC' | 'DESC',
  ): Promise<Visit | null> {
    const id = visit?.get('id');
    if (!id) return null;
    const [nearest] = await this._query(
      `SELECT other.* FROM ${OF_SAME_HOME}
       WHERE own.ID = ? AND (other.VISIT_DATE, other.VISIT_TIME) ${side} (own.VISIT_DATE, own.VISIT_TIME)
       ORDER BY other.VISIT_DATE ${order}, other.VISIT_TIME ${order} LIMIT 1`,
      [id],
    );
    return nearest ?? null;
  }
}

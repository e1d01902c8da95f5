import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { APPLICABLE_SCHEDULES, ofHousing } from 'estate/model/store/schedules';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

export default class PriceScheduleLineStore extends AbstractSqlStore<PriceScheduleLine> {
  override readonly _table = 'QN_PRICE_SCHEDULE_LINES';

  /**
   * An article's lines that apply to a housing and had begun on a day, those of the reference schedule first. Without
   * a day, whenever they begin; an end is not looked at.
   */
  listPriceScheduleLineByArticle(
    idArticle: number,
    idEstate: number,
    reference: string | null,
    visitDate?: string | null,
  ): Promise<PriceScheduleLine[]> {
    return this._query(
      `SELECT l.* FROM QN_PRICE_SCHEDULE_LINES l LEFT JOIN QN_PRICE_SCHEDULES own ON own.ID = l.ID_PRICE_SCHEDULE
       WHERE l.ID_ARTICLE = ? AND (own.REFERENCE = ? OR l.ID_PRICE_SCHEDULE IN (${APPLICABLE_SCHEDULES}))
         AND (? OR date(l.START_DATE) <= date(?))
       ORDER BY own.REFERENCE = ? DESC, l.ID`,
      [idArticle, reference, ...ofHousing(idEstate), visitDate ? 0 : 1, visitDate ?? null, reference],
    );
  }
}

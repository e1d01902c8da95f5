import type { SqlValue } from 'platform/database/statement';
import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import { anyContains, containing } from 'orvane/db/sql';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import { FITS_INTO_ROOM, type Search } from './ComponentStore';
import { APPLICABLE_SCHEDULES, ofHousing } from './schedules';

export interface ArticleSearch extends Search {
  /** Only the lines of the company's schedule for condition reports, or only the others. */
  readonly priceScheduleIF?: boolean;
  readonly noPriceScheduleIF?: boolean;
}

const MAIN_TRADES = 'SELECT * FROM QN_BUILDING_TRADES t WHERE ID_BUILDING_TRADE_PARENT IS NULL';
const IN_ORDER = 'ORDER BY LABEL, CODE, ID';

export default class BuildingTradeStore extends AbstractSqlStore<BuildingTrade> {
  override readonly _table = 'QN_BUILDING_TRADES';

  /** The main trades that the visited room does not have yet. */
  listAvailableMainBuildingTrade(idVisitRoom: number, keywords?: string | null): Promise<BuildingTrade[]> {
    return this._query(
      `${MAIN_TRADES} AND ${anyContains('LABEL', 'CODE')} AND NOT EXISTS (
         SELECT 1 FROM QN_VISIT_ROOM_BUILDING_TRADES WHERE ID_BUILDING_TRADE = t.ID AND ID_VISIT_ROOM = ?
       ) ${IN_ORDER}`,
      [...containing(keywords === 'undefined' ? '' : keywords), idVisitRoom],
    );
  }

  /** The main trades with a component of their own that the visited room can still take. */
  listBuildingTradeWithComponents(idVisitRoom: number, filters?: Search): Promise<BuildingTrade[]> {
    return this._query(
      `${MAIN_TRADES} AND ID IN (
         SELECT ID_BUILDING_TRADE FROM QN_COMPONENTS c
         WHERE ${anyContains('c.LABEL', 'c.CODE')} AND ACTIVE = 1 AND ${FITS_INTO_ROOM}
       ) ${IN_ORDER}`,
      [...containing(filters?.keywords), idVisitRoom],
    );
  }

  /** The trades with an article that is priced for the housing, and that no work of the visited room uses yet. */
  listAvailableArticleBuildingTrades(
    idVisitRoom: number,
    idEstate: number,
    idPriceScheduleIF: number | null,
    filters?: ArticleSearch,
  ): Promise<BuildingTrade[]> {
    const terms: [condition: string, ...values: SqlValue[]][] = [
      [`l.ID_PRICE_SCHEDULE IN (${APPLICABLE_SCHEDULES})`, ...ofHousing(idEstate)],
      [
        `a.ID NOT IN (
           SELECT used.ID_ARTICLE FROM QN_VISIT_WORKS w JOIN QN_PRICE_SCHEDULE_LINES used ON used.ID = w.ID_PRICE_SCHEDULE_LINE
           WHERE w.ID_VISIT_ROOM = ? AND used.ID_ARTICLE IS NOT NULL)`,
        idVisitRoom,
      ],
    ];
    if (filters?.priceScheduleIF) terms.push(['l.ID_PRICE_SCHEDULE = ?', idPriceScheduleIF]);
    else if (filters?.noPriceScheduleIF) terms.push(['l.ID_PRICE_SCHEDULE IS NOT ?', idPriceScheduleIF]);
    if (filters)
      terms.push([anyContains('a.LABEL', 'a.CODE', 'a.SHORT_LABEL'), ...containing(filters.keywords, 3)]);
    return this._query(
      `SELECT * FROM QN_BUILDING_TRADES WHERE ID IN (
         SELECT a.ID_BUILDING_TRADE FROM QN_ARTICLES a JOIN QN_PRICE_SCHEDULE_LINES l ON l.ID_ARTICLE = a.ID
         WHERE ${terms.map(([condition]) => condition).join(' AND ')}
       ) ${IN_ORDER}`,
      terms.flatMap(([, ...values]) => values),
    );
  }
}

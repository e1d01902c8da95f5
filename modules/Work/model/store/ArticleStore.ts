import AbstractSqlStore from 'orvane/db/AbstractSqlStore';
import type Article from 'work/model/entity/Article';
import type { ArticleFilters, Place } from './availableArticles';

type Id = number | null | undefined;

/**
 * The articles that a visited element can still be given: priced for the housing, and on none of its works yet. Each
 * tells in `IFPriceScheduleLinked` how many lines it has in the reference schedule.
 */
export default class ArticleStore extends AbstractSqlStore<Article> {
  override readonly _table = 'QN_ARTICLES';

  /** Of one trade, or of all. */
  listRoomArticles(
    idVisitRoom: number,
    idEstate: number,
    idBuildingTrade: Id,
    idPriceScheduleIF: Id,
    filters?: ArticleFilters | null,
  ): Promise<Article[]> {
    const place = { column: 'ID_VISIT_ROOM', id: idVisitRoom, idEstate, idBuildingTrade } as const;
    return this.#listAvailable({ ...place, isAnyTrade: !idBuildingTrade }, idPriceScheduleIF, filters);
  }

  listBuildingTradeArticles(
    idVisitRoomBuildingTrade: number,
    idEstate: number,
    idBuildingTrade: Id,
    idPriceScheduleIF: Id,
    filters?: ArticleFilters | null,
  ): Promise<Article[]> {
    const place = { column: 'ID_VISIT_ROOM_BUILDING_TRADE', id: idVisitRoomBuildingTrade } as const;
    return this.#listAvailable({ ...place, idEstate, idBuildingTrade }, idPriceScheduleIF, filters);
  }

  listComponentArticles(
    idVisitRoomComponent: number,
    idEstate: number,
    idBuildingTrade: Id,
    idComponent: Id,
    idPriceScheduleIF: Id,
    filters?: ArticleFilters | null,
  ): Promise<Article[]> {
    const place = { column: 'ID_VISIT_ROOM_COMPONENT', id: idVisitRoomComponent, idComponent } as const;
    return this.#listAvailable({ ...place, idEstate, idBuildingTrade }, idPriceScheduleIF, filters);
  }

  async isPriceScheduleIFAvailable(
    article: Article | null | undefined,
    idPriceSchedule: Id,
  ): Promise<boolean> {
    const { rows } = await this._dataManager.query(
      'SELECT 1 FROM QN_ARTICLES a JOIN QN_PRICE_SCHEDULE_LINES l ON l.ID_ARTICLE = a.ID WHERE a.ID = ? AND l.ID_PRICE_SCHEDULE = ? LIMIT 1',
      [article?.get('id') ?? null, idPriceSchedule ?? null],
    );
    return rows.length > 0;
  }

  /** No screen asks for this: the statement comes when it is wanted. */
  async #listAvailable(
    place: Place,
    idPriceScheduleIF: Id,
    filters?: ArticleFilters | null,
  ): Promise<Article[]> {
    const { default: availableArticles } = await import('./availableArticles');
    const { rows } = await this._dataManager.query(
      ...availableArticles(place, idPriceScheduleIF ?? null, filters ?? {}),
    );
    return rows.map(({ IF_PRICE_SCHEDULE_LINKED: lines, ...row }) =>
      this._hydrate(row).set('IFPriceScheduleLinked', Number(lines)),
    );
  }
}

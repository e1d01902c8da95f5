/*
 * Builds one SELECT and its bound values for the articles that a visited element can still be
 * given. Conditions are gathered as terms, each with its own values, then joined with AND.
 */
import type { SqlValue } from 'platform/database/statement';
import { anyContains, containing } from 'orvane/db/sql';
import { APPLICABLE_SCHEDULES, ofHousing } from 'estate/model/store/schedules';

export interface ArticleFilters {
  readonly keywords?: string | null;
  /** Only articles that the reference schedule prices… */
  readonly priceScheduleIF?: boolean;
  /** …or only those that it does not. */
  readonly noPriceScheduleIF?: boolean;
  /** Only articles that apply to the component. */
  readonly componentArticle?: boolean;
}

/** The visited element that the articles are for. */
export interface Place {
  /**
   * Goes into the SQL text itself, since a column name cannot be bound; hence the closed list of
   * names.
   */
  readonly column: 'ID_VISIT_ROOM' | 'ID_VISIT_ROOM_BUILDING_TRADE' | 'ID_VISIT_ROOM_COMPONENT';
  readonly id: number;
  readonly idEstate: number;
  readonly idBuildingTrade?: number | null | undefined;
  readonly isAnyTrade?: boolean;
  readonly idComponent?: number | null | undefined;
}

export default function availableArticles(
  { column, id, idEstate, idBuildingTrade, isAnyTrade, idComponent }: Place,
  idPriceScheduleIF: number | null,
  { keywords, priceScheduleIF, noPriceScheduleIF, componentArticle }: ArticleFilters,
): [sql: string, values: SqlValue[]] {
  // Each condition keeps its values beside it, so the placeholders stay in step when a term is
  // added or moved.
  const terms: [condition: string, ...values: SqlValue[]][] = [
    [
      `ID IN (SELECT ID_ARTICLE FROM QN_PRICE_SCHEDULE_LINES WHERE ID_PRICE_SCHEDULE IN (${APPLICABLE_SCHEDULES}))`,
      ...ofHousing(idEstate),
    ],
    [anyContains('LABEL', 'CODE', 'SHORT_LABEL'), ...containing(keywords, 3)],
    [
      `NOT EXISTS (SELECT 1 FROM QN_VISIT_WORKS w JOIN QN_PRICE_SCHEDULE_LINES used ON used.ID = w.ID_PRICE_SCHEDULE_LINE
        WHERE used.ID_ARTICLE = a.ID AND w.${column} = ?)`,
      id,
    ],
  ];
  // Without a trade this compares with NULL, which matches no article; only `isAnyTrade` lifts the
  // limit.
  if (!isAnyTrade) terms.push(['ID_BUILDING_TRADE = ?', idBuildingTrade ?? null]);
  if (priceScheduleIF) terms.push(['IF_PRICE_SCHEDULE_LINKED > 0']);
  else if (noPriceScheduleIF) terms.push(['IF_PRICE_SCHEDULE_LINKED = 0']);
  if (componentArticle && idComponent)
    terms.push(['ID IN (SELECT ID_ARTICLE FROM QN_ARTICLE_COMPONENTS WHERE ID_COMPONENT = ?)', idComponent]);
  // The count's placeholder comes first in the text, so its value leads. The inner SELECT is
  // needed for the terms to filter on that count.
  return [
    `SELECT * FROM (
       SELECT *, (SELECT count(*) FROM QN_PRICE_SCHEDULE_LINES WHERE ID_ARTICLE = every.ID AND ID_PRICE_SCHEDULE = ?)
         AS IF_PRICE_SCHEDULE_LINKED FROM QN_ARTICLES every
     ) a WHERE ${terms.map(([condition]) => condition).join(' AND ')} ORDER BY LABEL, CODE`,
    [idPriceScheduleIF, ...terms.flatMap(([, ...values]) => values)],
  ];
}

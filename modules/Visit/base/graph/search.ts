import type AbstractEntity from 'orvane/db/AbstractEntity';
import keywordTest from 'core/tool/keywordTest';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import { byLabel } from './orders';

export type Keywords = string | null | undefined;

/** True for what a picker must not offer. */
export type Exclusion<E> = ((entity: E) => unknown) | null;

const SEARCHED = ['label', 'code', 'shortLabel'];

/** What a picker offers, in the given order. The list is the caller's own. */
export function filter<E extends AbstractEntity>(
  entities: readonly E[],
  keywords?: Keywords,
  exclude?: Exclusion<E>,
): E[] {
  const searched = keywords?.trim();
  return entities.filter((entity) => (!searched || matches(entity, searched)) && !exclude?.(entity));
}

/** The main trades of components or articles, by label. A sub-trade whose parent the catalogue lacks has none. */
export function mainTradesOf(
  offers: readonly { get(name: 'buildingTrade'): BuildingTrade | null }[],
): BuildingTrade[] {
  const trades = offers.flatMap((offer) => offer.get('buildingTrade') ?? []);
  return [...new Set(trades.filter((trade) => !lacksParent(trade)).map((trade) => trade.main))].sort(byLabel);
}

export function lacksParent(trade: BuildingTrade): boolean {
  return Boolean(trade.get('idBuildingTradeParent')) && !trade.get('buildingTradeParent');
}

function matches(entity: AbstractEntity, searched: string): boolean {
  return SEARCHED.some((name) => {
    const value = name in entity.schema && (entity.get(name) as string | null);
    return value && keywordTest(searched, value);
  });
}

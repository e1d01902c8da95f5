/*
 * Fills a popup, handed in by the caller, with steps of tiles to choose from. A step pairs a
 * function that lists elements with one that turns an element into a tile, and what is chosen in
 * one step is passed to the list function of the next. Both exported functions clear the popup's
 * steps before adding their own, and the final choice goes to the caller's callback.
 */
import type { FilterValues } from 'core/widget/list/FilterList';
import type PopupSequence from 'core/widget/popup/PopupSequence';
import type { SequenceFunctions, SequenceTile } from 'core/widget/popup/PopupSequence';
import type BuildingTrade from 'estate/model/entity/BuildingTrade';
import {
  childrenOf,
  isChildElement,
  kindOf,
  pathTo,
  type VisitChildElement,
  type VisitElement,
} from 'visit/estate/elements';
import VisitRoom from 'visit/estate/entity/VisitRoom';
import VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type { ArticleFilters, default as Works } from 'visit/work/service/VisitWorkCreationService';
import type Article from 'work/model/entity/Article';
import { TILE_COLOR } from 'app/view/works/ArticlePopup';

/** Room, building trade and component. */
const DEPTH = 3;

/** A building trade, then one of its articles for which the element has no works yet. */
export function offerArticles(
  popup: PopupSequence,
  works: Works,
  element: VisitChildElement,
  choose: (article: Article) => unknown,
): void {
  // Changes the type only: the filters are neither checked nor converted at run time.
  const read = (filters: FilterValues | undefined) => filters as ArticleFilters | undefined;
  popup.resetSteps();
  popup.addStep<BuildingTrade>(
    (filters) => works.listFilteredBuildingTradesWithArticles(element, read(filters)),
    (trade) => ({
      label: trade.get('label') ?? '',
      pictogram: trade.get('pictogram'),
      color: TILE_COLOR.PLAIN,
      structData: trade,
    }),
  );
  // With || an empty short label gives way to the long one: '' and 'Porte' show 'Porte'.
  popup.addStep<Article>(
    (filters, trade: BuildingTrade) => works.listFilteredArticles(element, trade, read(filters)),
    (article) => ({
      label: article.get('shortLabel') || (article.get('label') ?? ''),
      pictogram: article.get('buildingTrade')?.main.get('pictogram'),
      color: article.get('IFPriceScheduleLinked') ? TILE_COLOR.PLAIN : TILE_COLOR.UNLINKED,
      structData: article,
    }),
    choose,
  );
}

/** The levels below the target. A tile leads one further down; the button beside them stops at what holds them. */
export function offerTargets(
  popup: PopupSequence,
  target: VisitElement,
  goTo: (element: VisitElement) => void,
): void {
  const stop: SequenceFunctions<VisitChildElement>['control'] = (
    chosen: VisitChildElement | undefined,
    button,
    register,
  ) => {
    // In the first step nothing has been chosen yet, so the target itself is the holder.
    const holder = chosen ?? target;
    if (isChildElement(holder)) button.label = `Aller vers ${kindOf(holder).label}`;
    register(() => goTo(holder));
  };
  popup.resetSteps();
  // A path of one entry starts at level 1 and adds two steps; a path of three adds none. A target
  // that is no child element starts at 0, and that step gets no stop button. Only the deepest step
  // passes goTo, so a tile there ends the sequence.
  for (let level = isChildElement(target) ? pathTo(target).length : 0; level < DEPTH; level++) {
    popup.addStep<VisitChildElement>(
      (_, chosen: VisitChildElement | undefined) => childrenOf(chosen ?? target),
      tileOf,
      level === DEPTH - 1 ? goTo : undefined,
      level > 0 ? stop : undefined,
    );
  }
}

/** A component has no pictogram of its own. */
function tileOf(element: VisitChildElement): SequenceTile {
  const tile = { label: kindOf(element).label, structData: element };
  // Here || lets an empty colour fall back to grey as well as a missing one.
  if (element instanceof VisitRoom)
    return { ...tile, pictogram: element.get('room.pictogram'), color: element.get('room.color1') || 'grey' };
  const trade =
    element instanceof VisitRoomBuildingTrade
      ? element.get('buildingTrade')
      : element.get('component.buildingTrade');
  return { ...tile, pictogram: trade?.main.get('pictogram'), color: TILE_COLOR.PLAIN };
}

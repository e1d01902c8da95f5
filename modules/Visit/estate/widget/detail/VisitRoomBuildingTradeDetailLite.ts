/*
 * Shows a building trade of a room by its label alone, with the observations and photo handling of
 * the base card.
 */
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import AbstractElementDetail, { EVENTS, TITLE_COLOR } from './AbstractElementDetail';

/** Its colour is its owner's choice. */
export default class VisitRoomBuildingTradeDetailLite extends AbstractElementDetail<VisitRoomBuildingTrade> {
  protected override readonly events = EVENTS;

  protected override _initDefault(): void {
    this.color = TITLE_COLOR;
  }

  set visitRoomBuildingTrade(trade: VisitRoomBuildingTrade) {
    this.show(trade);
  }

  /**
   * Leaves the colour alone, so an update doesn't undo the one that the owner has set.
   */
  protected override draw(trade: VisitRoomBuildingTrade): void {
    this.title = trade.get('buildingTrade.label');
  }
}

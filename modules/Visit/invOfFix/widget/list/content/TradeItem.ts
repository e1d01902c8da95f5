import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import template from '../template/VisitRoomBuildingTradeItemNew.html?raw';
import { TRADE_ACTIONS } from './actions';
import ComponentItem from './ComponentItem';
import ElementItem, { type ContentList } from './ElementItem';
import Items from './Items';

/** The line of a building trade, with those of its components below. */
export default class TradeItem extends ElementItem<
  VisitRoomBuildingTrade,
  { visitRoomComponents: HTMLElement }
> {
  readonly #components: Items<VisitRoomComponent>;

  constructor(list: ContentList, trade: VisitRoomBuildingTrade) {
    super(list, trade, template, TRADE_ACTIONS);
    this.node.setAttribute('data-ov-idVisitRoomBuildingTrade', String(trade.get('id')));
    this.#components = new Items(trade.get('visitRoomComponents'), list.drawing, (component) => {
      const item = new ComponentItem(list, component).start();
      // A new one comes last, wherever the list has it: the lines that the inspector knows stay where they are.
      this.attachPoint.visitRoomComponents.append(item.node);
      return item;
    });
  }

  /** A finished trade may lock its components. */
  override drawLocks(): void {
    super.drawLocks();
    this.#components.drawLocks();
  }

  override destroy(): void {
    super.destroy();
    this.#components.destroy();
  }

  protected override describe(): void {
    this.attachPoint.label.textContent = this.element.get('buildingTrade')?.main.get('label') ?? '';
  }
}

/*
 * Draws a trade and keeps one item per component in step with the trade's list. Assigning a trade
 * runs show() of the base class and then sets the component list, which builds the items and
 * subscribes to inserts and deletions. What the component items announce is sent on under a
 * 'visitRoomComponent-' prefix, so a listener on the trade's item hears of both levels.
 */
import WearButton from 'invOfFix/widget/button/WearButton';
import type List from 'observer/List';
import { Connected } from 'platform/toolkit/Connected';
import type VisitRoomBuildingTrade from 'visit/estate/entity/VisitRoomBuildingTrade';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import AbstractElementItem from './AbstractElementItem';
import template from './template/VisitRoomBuildingTradeItem.html?raw';
import VisitRoomComponentItem from './VisitRoomComponentItem';

/**
 * The first argument is the component, not the trade that sends the event on.
 */
interface TradeItemEvents {
  'visitRoomComponent-finishedStateChanged': [component: VisitRoomComponent, finished: boolean];
  'visitRoomComponent-edit': [component: VisitRoomComponent];
  'visitRoomComponent-detail': [component: VisitRoomComponent];
  'visitRoomComponent-delete': [component: VisitRoomComponent];
  'visitRoomComponent-commentUpdate': [component: VisitRoomComponent];
  'visitRoomComponent-generalStateUpdate': [component: VisitRoomComponent];
}

/** One building trade of a room and, when asked for, an item for each of its components. */
export default class VisitRoomBuildingTradeItem extends AbstractElementItem<
  VisitRoomBuildingTrade,
  TradeItemEvents
> {
  override templateString = template;
  override widgets = { WearButton };
  m_visitRoomComponentList!: HTMLElement;
  /** In the order of the components. */
  protected readonly items: VisitRoomComponentItem[] = [];
  /**
   * Apart from `following`, because the component list can be swapped or dropped while the trade
   * stays.
   */
  readonly #followingList = new Connected().endWith(this);

  protected override init(): void {
    super.init();
    this.connect(this.i_label, 'click', () => this.announce('clickDetail'));
  }

  get visitRoomBuildingTrade(): VisitRoomBuildingTrade | undefined {
    return this.element;
  }

  /**
   * Not recursive, so a plain assignment also takes away component items shown before.
   */
  set visitRoomBuildingTrade(trade: VisitRoomBuildingTrade) {
    this.setVisitRoomBuildingTrade(trade);
  }

  /** Recursively, its components are shown as well. */
  setVisitRoomBuildingTrade(trade: VisitRoomBuildingTrade, recursive = false): void {
    this.show(trade);
    // Set in both cases: null removes the items and the subscription that a former trade left
    // behind.
    this.visitRoomComponents = recursive ? trade.get('visitRoomComponents') : null;
  }

  /** Follows the list. */
  set visitRoomComponents(components: List<VisitRoomComponent> | null) {
    // The old subscription and the old items go first, so assigning the same list twice doubles
    // neither lines nor listeners.
    this.#followingList.release();
    this.clearVisitRoomComponentList();
    if (!components) return;
    components.valueOf().forEach((component, index) => this.addVisitRoomComponent(component, index));
    this.#followingList.connect(components, 'insert', (component, index) =>
      this.addVisitRoomComponent(component, index),
    );
    this.#followingList.connect(components, 'delete', (index) => this.removeVisitRoomComponent(index));
  }

  addVisitRoomComponent(component: VisitRoomComponent, index = this.items.length): void {
    // Items take the comment types as they stand now; a later value is not handed to items already
    // made.
    const { visitCommentTypes } = this;
    const item = VisitRoomComponentItem.create({ visitCommentTypes, visitRoomComponent: component });
    this.connect(item, 'finishedStateChanged', (each, finished) =>
      this.emit('visitRoomComponent-finishedStateChanged', each, finished),
    );
    this.connect(item, 'clickEdit', (each) => this.emit('visitRoomComponent-edit', each));
    this.connect(item, 'clickDetail', (each) => this.emit('visitRoomComponent-detail', each));
    this.connect(item, 'clickDelete', (each) => this.emit('visitRoomComponent-delete', each));
    this.connect(item, 'clickComment', (each) => this.emit('visitRoomComponent-commentUpdate', each));
    this.connect(item, 'clickGeneralState', (each) =>
      this.emit('visitRoomComponent-generalStateUpdate', each),
    );
    // Must run before the splice, since putItem() reads items[index] as the neighbour to stand
    // before, and afterwards that would be the new item itself. With [Siphon] and index 0, Évier
    // is placed before Siphon, and only then does the array become [Évier, Siphon].
    this.putItem(item, index);
    this.items.splice(index, 0, item);
  }

  /**
   * An index past the end removes nothing; a negative one counts from the end, as splice does.
   */
  removeVisitRoomComponent(index: number): void {
    this.items.splice(index, 1)[0]?.destroy();
  }

  clearVisitRoomComponentList(): void {
    // splice(0) empties the array before the first destroy(), so `items` holds no destroyed item
    // meanwhile.
    for (const item of this.items.splice(0)) item.destroy();
  }

  /**
   * Decides only where an item stands, which a subclass can override. For an item added at the
   * end, items[index] is undefined and there is no neighbour.
   */
  protected putItem(item: VisitRoomComponentItem, index: number): void {
    this.place(item, this.m_visitRoomComponentList, this.items[index]?.domNode);
  }

  protected override draw(trade: VisitRoomBuildingTrade): void {
    super.draw(trade);
    this.label = trade.get('buildingTrade.label');
  }
}

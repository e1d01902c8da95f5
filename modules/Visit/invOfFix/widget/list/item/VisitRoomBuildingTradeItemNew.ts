/*
 * Remembers the components until an external list is set. Both setters end in the base setter, so
 * they may be called in either order.
 */
import type CoreList from 'core/widget/List';
import type List from 'observer/List';
import type VisitRoomComponent from 'visit/estate/entity/VisitRoomComponent';
import VisitRoomBuildingTradeItem from './VisitRoomBuildingTradeItem';
import type VisitRoomComponentItem from './VisitRoomComponentItem';

/** Puts the items of its components right after itself into the list that it stands in, once it is told which. */
export default class VisitRoomBuildingTradeItemNew extends VisitRoomBuildingTradeItem {
  #externalList: CoreList | undefined;
  #components: List<VisitRoomComponent> | null = null;

  get externalList(): CoreList | undefined {
    return this.#externalList;
  }

  set externalList(list: CoreList | undefined) {
    this.#externalList = list;
    this.visitRoomComponents = this.#components;
  }

  /**
   * Without an external list the base gets null, so no item is built that putItem() could not
   * place.
   */
  override set visitRoomComponents(components: List<VisitRoomComponent> | null) {
    this.#components = components;
    super.visitRoomComponents = this.#externalList ? components : null;
  }

  /**
   * The component items stand in the external list, so they are destroyed here by hand.
   */
  override uninitialize(): void {
    this.clearVisitRoomComponentList();
    super.uninitialize();
  }

  protected override putItem(item: VisitRoomComponentItem, index: number): void {
    // With the trade at position 3, component 0 goes to 4.
    this.#externalList?.addItem(item, this.#externalList.indexOf(this) + 1 + index, true);
  }
}

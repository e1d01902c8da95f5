import List from 'core/widget/List';
import AbstractElementRow from './AbstractElementRow';
import type ComponentItem from './ComponentItem';
import template from './template/BuildingTradeItem.html?raw';

interface BuildingTradeItemEvents {
  'buildingTradeItem-clickDetail': [];
}

/** A building trade, with the rows of its components below. */
export default class BuildingTradeItem extends AbstractElementRow<BuildingTradeItemEvents> {
  override templateString = template;
  override widgets = { List };
  i_title!: HTMLElement;
  m_componentItemContainer!: List<ComponentItem>;
  /** Held for the owner. */
  worksNb = 0;

  protected override init(): void {
    this.connect(this.i_title, 'click', () => this.emit('buildingTradeItem-clickDetail'));
  }

  set title(title: string | null) {
    this.i_title.textContent = title;
  }

  /** None of them is ever the chosen one. */
  addVisitRoomComponentItem(item: ComponentItem, index?: number): void {
    this.m_componentItemContainer.addItem(item, index, true);
  }

  removeVisitRoomComponentItem(index: number): ComponentItem | false {
    return this.m_componentItemContainer.removeItem(index);
  }
}

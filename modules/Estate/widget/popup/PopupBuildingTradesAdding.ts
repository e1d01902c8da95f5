/*
 * Offers building trades in a popup with a search field, but neither searches nor adds to the room
 * itself. The hooks of the base class for typed keywords and for a chosen trade are turned into
 * events, and the owner fills the list through the clear and add methods.
 */
import AbstractAddingPopup, { type Addable } from 'core/widget/popup/AbstractAddingPopup';

interface PopupBuildingTradesAddingEvents<T> {
  'popupBuildingTradesAdding-search': [keywords: string];
  'popupBuidlingTradeAdding-btSelected': [trade: T];
}

/** The building trades that a room can be given. */
export default class PopupBuildingTradesAdding<T extends Addable = Addable> extends AbstractAddingPopup<
  T,
  PopupBuildingTradesAddingEvents<T>
> {
  protected override init(): void {
    super.init();
    this.m_popup.title = "Ajouter un corps d'état";
    this.m_search.directive = "Cherchez le nom ou le code d'un corps d'état :";
  }

  addBuildingTradesPictogram(trade: T): void {
    this.addPictogram(trade);
  }

  clearBuildingTradesList(): void {
    this.clear();
  }

  protected override searched(keywords: string): void {
    this.emit('popupBuildingTradesAdding-search', keywords);
  }

  protected override chosen(trade: T): void {
    this.emit('popupBuidlingTradeAdding-btSelected', trade);
  }
}

/*
 * Narrows the generic adding popup to rooms: the owner supplies the rooms, and both searches and
 * choices go back to it as events, so nothing is looked up or added here.
 */
import AbstractAddingPopup, { type Addable } from 'core/widget/popup/AbstractAddingPopup';

interface PopupRoomAddingEvents<T> {
  'popupRoomAdding-search': [keywords: string];
  'popupRoomAdding-roomSelected': [room: T];
}

/** The kinds of room that a home can be given. */
export default class PopupRoomAdding<T extends Addable = Addable> extends AbstractAddingPopup<
  T,
  PopupRoomAddingEvents<T>
> {
  protected override init(): void {
    super.init();
    this.m_popup.title = 'Ajouter une pièce';
    this.m_search.directive = "Cherchez le nom ou le code d'une pièce :";
  }

  addRoomPictogram(room: T): void {
    this.addPictogram(room);
  }

  clearRoomList(): void {
    this.clear();
  }

  protected override searched(keywords: string): void {
    this.emit('popupRoomAdding-search', keywords);
  }

  /**
   * Nothing here hides the popup, so several rooms can be chosen one after the other.
   */
  protected override chosen(room: T): void {
    this.emit('popupRoomAdding-roomSelected', room);
  }
}

/*
 * Gives the general adding popup its wording for keys and its own event names. The searched and
 * chosen hooks pass the keywords or the key on as popupKeyAdding events, and the owner answers a
 * search by supplying the matching keys itself.
 */
import AbstractAddingPopup, { type Addable } from 'core/widget/popup/AbstractAddingPopup';

interface PopupKeyAddingEvents<T> {
  'popupKeyAdding-search': [keywords: string];
  'popupKeyAdding-keySelected': [key: T];
}

/** The kinds of key that a home can be given. */
export default class PopupKeyAdding<T extends Addable = Addable> extends AbstractAddingPopup<
  T,
  PopupKeyAddingEvents<T>
> {
  protected override init(): void {
    super.init();
    this.m_popup.title = 'Ajouter une clé';
    this.m_search.directive = "Cherchez le nom ou le code d'un type de clé :";
  }

  addKeyPictogram(key: T): void {
    this.addPictogram(key);
  }

  clearKeyList(): void {
    this.clear();
  }

  protected override searched(keywords: string): void {
    this.emit('popupKeyAdding-search', keywords);
  }

  protected override chosen(key: T): void {
    this.emit('popupKeyAdding-keySelected', key);
  }
}

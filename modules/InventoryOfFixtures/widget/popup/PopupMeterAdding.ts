/*
 * Gives the general adding popup its wording for meters, a cancel button and its own event names.
 * A search or a choice made in the base popup comes back through searched and chosen, which emit
 * it to the owner; the owner then supplies the meters that match.
 */
import AbstractAddingPopup, { type Addable } from 'core/widget/popup/AbstractAddingPopup';
import Popup from 'core/widget/popup/Popup';

interface PopupMeterAddingEvents<T> {
  'popupMeterAdding-search': [keywords: string];
  'popupMeterAdding-meterSelected': [meter: T];
}

/** The meters that a home can be given. */
export default class PopupMeterAdding<T extends Addable = Addable> extends AbstractAddingPopup<
  T,
  PopupMeterAddingEvents<T>
> {
  protected override init(): void {
    super.init();
    this.m_popup.title = 'Ajouter un compteur';
    this.m_popup.addActionButtonRight(Popup.COMMON_BUTTON.CANCEL);
    // Cancelling hides the popup and emits neither a search nor a selection.
    this.connect(this.m_popup, 'popup-cancel', () => this.hide());
    this.m_search.directive = "Cherchez le nom ou le code d'un compteur :";
  }

  addMeterPictogram(meter: T): void {
    this.addPictogram(meter);
  }

  clearRoomList(): void {
    this.clear();
  }

  protected override searched(keywords: string): void {
    this.emit('popupMeterAdding-search', keywords);
  }

  protected override chosen(meter: T): void {
    this.emit('popupMeterAdding-meterSelected', meter);
  }
}

/*
 * Asks for a quantity in a small form inside a popup and hands the answer to its owner as an
 * event. Cancelling hides the popup without emitting that event.
 */
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import AbstractSettingPopup, { filledIn, type Filled } from 'core/widget/popup/AbstractSettingPopup';
import Popup from 'core/widget/popup/Popup';

/** As it was typed. */
interface KeyDetails {
  givenQuantity: string | number | null;
}

interface PopupKeyDetailSettingEvents {
  'popupKeyDetailSetting-submitted': [details: Filled<KeyDetails>];
}

/** How many keys of one kind are handed over. It is empty again after each answer. */
export default class PopupKeyDetailSetting extends AbstractSettingPopup<
  KeyDetails,
  PopupKeyDetailSettingEvents
> {
  protected override init(): void {
    this.m_popup.apply({ title: 'Saisir les détails de la clé', width: '34rem' });
    this.m_popup.addActionButtonRight(Popup.COMMON_BUTTON.CANCEL);
    this.connect(this.m_popup, 'popup-cancel', () => this.hide());
  }

  protected override makeForm(): Form<KeyDetails> {
    // The numeric inputMode is a hint for the on-screen keyboard and restricts nothing, so the
    // quantity may arrive as a string.
    return new Form<KeyDetails>('KeyDetail').add(
      new Input('givenQuantity', Input.TYPE.TEXT_BOX, 'Nombre de remises : ', [], {
        size: 'small',
        field: { inputMode: 'numeric' },
      }),
    );
  }

  protected override submitted(details: KeyDetails): void {
    // The popup is cleared before the event goes out, so listeners run after the clearing and get
    // the answer from details.
    this.m_popup.clear();
    this.emit('popupKeyDetailSetting-submitted', filledIn(details));
  }
}

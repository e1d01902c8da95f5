import columns from 'core/form/columns';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import AbstractSettingPopup, { filledIn, type Filled } from 'core/widget/popup/AbstractSettingPopup';

const { DATE_PICKER, HIDDEN, TEXT_BOX } = Input.TYPE;

/** As they stand in the fields; a date is written "yyyy-MM-dd". */
export interface RoomDetails {
  commissioningDate: string | null;
  decommissioningDate: string | null;
  floorArea: string | number | null;
  livingArea: string | number | null;
  height: string | number | null;
  comment: string | number | null;
}

interface PopupRoomDetailSettingEvents {
  /** With what was filled in. */
  'popupRoomDetailSetting-submitted': [details: Filled<RoomDetails>];
}

/** Since when a room is there, and how large it is. It is empty again after each answer. */
export default class PopupRoomDetailSetting extends AbstractSettingPopup<
  RoomDetails,
  PopupRoomDetailSettingEvents
> {
  protected override init(): void {
    this.m_popup.title = "Detail d'une pièce";
  }

  protected override makeForm(): Form<RoomDetails> {
    const date = (name: string, label: string) => new Input(name, DATE_PICKER, label, [], { size: 'medium' });
    const measure = (name: string, label: string) =>
      new Input(name, TEXT_BOX, label, [], { size: 'small', field: { inputMode: 'decimal' } });
    return new Form<RoomDetails>('RoomDetail').add(
      columns(
        'fields',
        [
          date('commissioningDate', 'Début MES : '),
          measure('floorArea', 'Surface réelle : '),
          measure('height', 'Hauteur : '),
        ],
        [date('decommissioningDate', 'Fin MES : '), measure('livingArea', 'Surface habitable : ')],
      ),
      // Only handed on: what the owner knows comes back with the rest.
      new Input('comment', HIDDEN),
    );
  }

  protected override submitted(details: RoomDetails): void {
    this.m_popup.clear();
    this.emit('popupRoomDetailSetting-submitted', filledIn(details));
  }
}

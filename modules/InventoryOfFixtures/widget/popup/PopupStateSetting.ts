/*
 * Lets the user pick one general state from those the owner offers, and answers with the state
 * itself instead of its id. The states are kept here as well as given to the input, because the
 * form yields an id that has to be looked up again on submission.
 */
import type GeneralState from 'core/entity/GeneralState';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import AbstractSettingPopup from 'core/widget/popup/AbstractSettingPopup';
import type { Content } from 'platform/toolkit/markup';
import '../form/InputIF';
import GeneralStateInput from '../input/GeneralStateInput';

interface StateValues {
  idGeneralState: number | null;
}

interface PopupStateSettingEvents {
  'popupStateSetting-submitted': [choice: { generalState?: GeneralState }];
}

/** One general state to choose. It stays chosen for the next time, until other states are offered. */
export default class PopupStateSetting extends AbstractSettingPopup<StateValues, PopupStateSettingEvents> {
  #states: readonly GeneralState[] = [];

  protected override init(): void {
    this.i_directive.textContent = 'Veuillez sélectionner un état :';
  }

  set title(title: Content) {
    this.m_popup.title = title;
  }

  get generalStates(): readonly GeneralState[] {
    return this.#states;
  }

  set generalStates(states: readonly GeneralState[]) {
    this.#states = states;
    // The value is reset before the options change, since the id chosen earlier may not exist
    // among the new states.
    this.field('idGeneralState', GeneralStateInput).setValue(null).setOptions({ states });
  }

  protected override makeForm(): Form<StateValues> {
    return new Form<StateValues>('State').add(new Input('idGeneralState', Input.TYPE.IF.GENERAL_STATE));
  }

  protected override submitted({ idGeneralState }: StateValues): void {
    // A null id, or one that is not on offer, finds nothing, and the event then carries an empty
    // object.
    const generalState = this.#states.find((state) => state.get('id') === idGeneralState);
    this.emit('popupStateSetting-submitted', generalState ? { generalState } : {});
  }
}

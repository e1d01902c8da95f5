/*
 * Asks for the dates, quantity, localization and state of a component, and emits them as one
 * object. The localizations and states have to be offered before values is set, because each of
 * those setters also resets its field to null. On submission the typed fields pass through
 * filledIn, while the two ids are turned back into what was offered under them: a label and a
 * state.
 */
import type GeneralState from 'core/entity/GeneralState';
import type Localization from 'core/entity/Localization';
import columns from 'core/form/columns';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import SelectInput from 'core/widget/form/input/SelectInput';
import AbstractSettingPopup, { filledIn, type Filled } from 'core/widget/popup/AbstractSettingPopup';
import 'invOfFix/widget/form/InputIF';
import GeneralStateInput from 'invOfFix/widget/input/GeneralStateInput';

const { DATE_PICKER, SELECT, TEXT_BOX, IF } = Input.TYPE;

/** A date is written "yyyy-MM-dd", a quantity as it was typed. */
interface TypedValues {
  commissioningDate: string | null;
  decommissioningDate: string | null;
  quantity: string | number | null;
}

/**
 * The form's own view, with ids; ComponentDetails is what listeners get, with the label and the
 * state found for them.
 */
interface ComponentValues extends TypedValues {
  idLocalization: string | number | null;
  idGeneralState: number | null;
}

export interface ComponentDetails extends Filled<TypedValues> {
  localization?: string;
  idLocalization?: number;
  /** There whenever states were offered. */
  generalState?: GeneralState | undefined;
}

interface PopupComponentDetailSettingEvents {
  'popupComponentDetailSetting-submitted': [details: ComponentDetails];
}

/** Since when a component is there, how many of it, where, and in what state. */
export default class PopupComponentDetailSetting extends AbstractSettingPopup<
  ComponentValues,
  PopupComponentDetailSettingEvents
> {
  /**
   * Stays undefined until states are offered, which lets submitted tell "never offered" from "none
   * chosen".
   */
  #states: readonly GeneralState[] | undefined;

  protected override init(): void {
    this.m_popup.title = "Détail d'un composant";
  }

  /** With none of them chosen. */
  set generalStates(states: readonly GeneralState[]) {
    this.#states = states;
    const input = this.field('idGeneralState', GeneralStateInput).setValue(null);
    input.states = states;
  }

  /** The first one is chosen until another is. */
  set localization(localizations: readonly Localization[]) {
    const options = localizations.map((each) => ({ value: each.get('id'), label: each.get('label') ?? '' }));
    this.#place.setOptions({ options }).setValue(null);
  }

  /** A localization that is not offered leaves none chosen. */
  override set values(values: Partial<ComponentValues>) {
    // Has to come before the base setter: with the selection emptied first, an id that matches no
    // option can't leave the former choice standing. When the key is absent, the present choice is
    // not touched.
    if ('idLocalization' in values) this.#place.i_field.selectedIndex = -1;
    super.values = values;
  }

  /**
   * The names of the inputs have to match the keys of ComponentValues, as submitted and the field
   * lookups go by them.
   */
  protected override makeForm(): Form<ComponentValues> {
    return new Form<ComponentValues>('ComponentDetail').add(
      columns(
        'fields',
        [
          new Input('commissioningDate', DATE_PICKER, 'Début MES : ', [], { size: 'medium' }),
          new Input('quantity', TEXT_BOX, 'Quantité : ', [], {
            size: 'small',
            field: { inputMode: 'decimal' },
          }),
        ],
        [
          new Input('decommissioningDate', DATE_PICKER, 'Fin MES : ', [], { size: 'medium' }),
          new Input('idLocalization', SELECT, 'Localisation : ', [], { size: 'large' }),
        ],
      ),
      new Input('idGeneralState', IF.GENERAL_STATE),
    );
  }

  protected override submitted({ idLocalization, idGeneralState, ...typed }: ComponentValues): void {
    const details: ComponentDetails = filledIn(typed);
    // Null, an empty text and 0 all count as no localization, and both of its keys are then left
    // out. Otherwise "12" gives the number 12, along with the label of that option.
    if (idLocalization) {
      details.idLocalization = Number(idLocalization);
      // Options are looked up by text, so a numeric id is converted first. An id without an option
      // gives an empty label.
      details.localization = this.#place.options.get(String(idLocalization))?.label ?? '';
    }
    // When no state has the chosen id, the key is still there with undefined; when none were
    // offered, it is missing altogether.
    if (this.#states) details.generalState = this.#states.find((state) => state.get('id') === idGeneralState);
    this.emit('popupComponentDetailSetting-submitted', details);
  }

  get #place(): SelectInput {
    return this.field('idLocalization', SelectInput);
  }
}

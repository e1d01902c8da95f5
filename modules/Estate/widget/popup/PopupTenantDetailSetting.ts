import type Civility from 'core/entity/Civility';
import columns from 'core/form/columns';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import Label from 'core/form/Label';
import SelectInput from 'core/widget/form/input/SelectInput';
import AbstractSettingPopup from 'core/widget/popup/AbstractSettingPopup';
import Popup from 'core/widget/popup/Popup';

const { SELECT, TEXT_BOX } = Input.TYPE;
const NAMES = [
  'civility',
  'name',
  'firstName',
  'phone',
  'mail',
  'agentCivility',
  'agentName',
  'agentFirstName',
] as const;

/** A tenant, and who acts in the tenant's name. A field that was left out is an empty text. */
export type TenantDetails = Record<(typeof NAMES)[number], string>;

interface PopupTenantDetailSettingEvents {
  'popupTenantDetailSetting-submitted': [details: TenantDetails];
}

/** Who a tenant is, and how to reach them. It is empty again after each answer: the next one may be someone else's. */
export default class PopupTenantDetailSetting extends AbstractSettingPopup<
  TenantDetails,
  PopupTenantDetailSettingEvents
> {
  protected override init(): void {
    this.m_popup.title = "Saisir les détails d'un locataire";
    this.m_popup.addActionButtonRight(Popup.COMMON_BUTTON.CANCEL);
    this.connect(this.m_popup, 'popup-cancel', () => this.hide());
  }

  /** What both people can be called by. */
  set civilities(civilities: readonly Civility[]) {
    const options = civilities.map((each) => {
      const label = each.get('abbreviation') ?? '';
      return { value: label, label };
    });
    for (const name of ['civility', 'agentCivility'] as const)
      this.field(name, SelectInput).setOptions({ options }).setValue(null);
  }

  protected override makeForm(): Form<TenantDetails> {
    const civility = (name: string) =>
      new Input(name, SELECT, 'Civilité : ', [], { size: 'medium', defaultLabel: 'Sélection', options: [] });
    // The browser is not to fill in the inspector's own, nor to offer it at the next tenant's.
    const text = (name: string, label: string, field: Partial<HTMLInputElement> = {}) =>
      new Input(name, TEXT_BOX, label, [], { size: 'large', field: { autocomplete: 'off', ...field } });
    return new Form<TenantDetails>('TenantDetail').add(
      new Label('tenant', 'Locataire'),
      columns(
        'tenantFields',
        [civility('civility'), text('name', 'Nom : '), text('firstName', 'Prénom : ')],
        [
          text('phone', 'Téléphone : ', { type: 'tel' }),
          text('mail', 'Mail : ', { inputMode: 'email', autocapitalize: 'none' }),
        ],
      ),
      new Label('agent', 'Représentant'),
      columns(
        'agentFields',
        [civility('agentCivility'), text('agentName', 'Nom : '), text('agentFirstName', 'Prénom : ')],
        [],
      ),
    );
  }

  protected override submitted(values: TenantDetails): void {
    this.m_popup.clear();
    const details = NAMES.map((name) => [name, values[name] ?? '']);
    this.emit('popupTenantDetailSetting-submitted', Object.fromEntries(details) as TenantDetails);
  }
}

/*
 * Builds one tab of three blocks: the tenant's contact details with the reason for leaving, the
 * new address, and the consents to messages. Three functions each return one block, made of
 * vertical columns set side by side. The text inputs come from shared helpers, which put a length
 * check ahead of the rules given here.
 */
import Block from 'core/form/Block';
import type Field from 'core/form/Field';
import FilterSpecification from 'core/form/FilterSpecification';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import Tab from 'core/form/Tab';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { column, text } from './tenantInputs';

const { HORIZONTAL } = Block.DIRECTION;

/** How to reach the tenant from now on. Each input bears the name of an attribute of the visit's record. */
export default class TenantInfosForm extends Form {
  constructor(generator: ValidatorGenerator) {
    super('TenantInfosForm', HORIZONTAL);
    this.setValidatorGenerator(generator).add(new Tab('tenantInfosTab').add(tenant(), address(), extranet()));
  }
}

function tenant(): Block {
  // The reasons for leaving start with no options, so whoever shows the form has to supply them
  // before one can be picked.
  return new Block('Locataire', HORIZONTAL).add(
    column(
      'tenantBlockSpacer1',
      phone('newTenantPhone', 'Téléphone domicile '),
      phone('newTenantPhoneMobile', 'Téléphone mobile '),
      phone('newTenantPhoneWork', 'Téléphone professionnel '),
      text('newTenantEmail', 'Email ', 100, {
        rules: [
          new FilterSpecification(trim),
          new ValidatorSpecification('EmailValidator', "Ce n'est pas une adresse e-mail valide."),
        ],
        field: { inputMode: 'email', autocapitalize: 'none', spellcheck: false },
      }),
    ),
    column(
      'tenantBlockSpacer2',
      new Input('idLeavingReason', Input.TYPE.SELECT, 'Motif de départ ', [], {
        size: 'large',
        defaultLabel: 'Sélection du motif de départ',
        options: [],
      }),
      text('tenantRepresentativeFirstName', 'Prénom du représentant ', 255),
      text('tenantRepresentativeLastName', 'Nom du représentant ', 255),
    ),
  );
}

function address(): Block {
  // The door number is asked here and not in TenantAddressForm, though the other address inputs
  // have the same names in both.
  return new Block('Adresse', HORIZONTAL).add(
    column(
      'addressBlockSpacer1',
      text('newTenantAddressNumber', 'N° Voie ', 5, { size: 'medium' }),
      text('newTenantAddress1', 'Adresse 1 ', 30),
      text('newTenantAddress2', 'Adresse 2 ', 30),
      text('newTenantZipCode', 'Code postal ', 5, { size: 'medium' }),
    ),
    column(
      'addressBlockSpacer2',
      text('newTenantHouseLocation', 'N° porte ', 4),
      text('newTenantCity', 'Ville ', 30),
      text('locality', 'Lieu-dit ', 38),
      text('host', 'Hébergeant ', 38),
    ),
  );
}

function extranet(): Block {
  const consent = (name: string, label: string) =>
    new Input(name, Input.TYPE.CHECK_ICON_INPUT, label, [], { size: 'large' });
  return new Block('Extranet', HORIZONTAL).add(
    column(
      'extranetBlockSpacer1',
      consent('newTenantSmsAllowed', 'Le locataire accepte de recevoir des SMS'),
    ),
    column(
      'extranetBlockSpacer2',
      consent('newTenantEmailAllowed', 'Le locataire accepte de recevoir des emails'),
    ),
  );
}

function phone(name: string, label: string): Input {
  // The star lets an empty box pass, so a phone number stays optional. Spaces, dots and a leading
  // plus are refused: 0123 passes, 01 23 does not.
  const digits = new ValidatorSpecification('RegExpValidator', 'Ne doit comporter que des chiffres.', [
    '^[0-9]*$',
  ]);
  // The tel type brings up a phone keypad but restricts nothing that is typed or pasted, so the
  // digits rule is still needed.
  return text(name, label, 15, { size: 'medium', rules: [digits], field: { type: 'tel' } });
}

/** Only a text that changes is written back: writing moves the cursor to its end. */
function trim(input: Field): void {
  // A value that is not text, such as null, is left alone. ' x ' becomes 'x', and a second run
  // then finds nothing to change.
  const value = input.getValue();
  if (typeof value === 'string' && value !== value.trim()) input.setValue(value.trim());
}

/*
 * Lays out the tenant's new address as two vertical columns of text inputs side by side, each
 * input getting its length check from a shared helper.
 */
import Form from 'core/form/Form';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { column, text } from './tenantInputs';

/** The tenant's new address alone. */
export default class TenantAddressForm extends Form {
  constructor(generator: ValidatorGenerator) {
    super('TenantAddressForm', 'horizontal');
    // The limits belong to this form alone: TenantInfosForm uses the same input names but stops
    // the postcode at 5 characters and the city at 30.
    this.setValidatorGenerator(generator).add(
      column(
        'spacerColumn1',
        text('newTenantAddressNumber', 'N° Voie : ', 5, { size: 'medium' }),
        text('newTenantAddress1', 'Adresse 1 : ', 30),
        text('newTenantAddress2', 'Adresse 2 : ', 30),
        text('newTenantZipCode', 'Code postal : ', 10, { size: 'medium' }),
      ),
      column(
        'spacerColumn2',
        text('newTenantCity', 'Ville : ', 38),
        text('locality', 'Lieu-dit : ', 38),
        text('host', 'Hébergeant : ', 38),
      ),
    );
  }
}

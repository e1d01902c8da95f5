/*
 * Combines the shared date and quantity inputs in two columns. The commissioning date isn't
 * required, while the quantity keeps its default rules. The dates refer to each other by name, so
 * both must stay in the form.
 */
import Form from 'core/form/Form';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { columns, commissioningDate, decommissioningDate, quantity, type DateValues } from './inputs';

/** The dates and the quantity of a home's equipment. */
export default class VisitEquipmentForm extends Form<DateValues & { quantity: number }> {
  constructor(generator: ValidatorGenerator) {
    super('VisitEquipmentForm');
    this.setValidatorGenerator(generator).add(
      columns(
        'mainBlock',
        [commissioningDate({ size: 'medium' }), quantity('Quantité\u00a0:\u00a0')],
        [decommissioningDate({ size: 'medium' })],
      ),
    );
  }
}

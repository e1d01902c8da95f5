import Form from 'core/form/Form';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { generalStateBlock, type StateValues } from './inputs';

/** A building trade has nothing to fill in but its state. */
export default class VisitBuildingTradeForm extends Form<StateValues> {
  constructor(generator: ValidatorGenerator) {
    super('VisitBuildingTradeForm');
    this.setValidatorGenerator(generator).add(generalStateBlock({ floatingLabel: false }));
  }
}

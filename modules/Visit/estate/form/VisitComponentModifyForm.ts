/*
 * Builds a form for a component's dates, quantity, localization and comment, from the shared
 * inputs and a few of its own. It is looser than `VisitComponentForm`: the commissioning date and
 * the localization may be left empty, and the quantity has no upper bound.
 */
import Block from 'core/form/Block';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { columns, commissioningDate, decommissioningDate, quantity, required } from './inputs';

/** A component with a comment and without a state. */
export default class VisitComponentModifyForm extends Form {
  constructor(generator: ValidatorGenerator) {
    super('VisitComponentModifyForm');
    // Written as a negation, so what isn't a number passes here: `NaN < 0` is false. An empty
    // quantity is left to `required`; 0 passes and -1 is refused.
    const notNegative = new ValidatorSpecification(
      (input) => !(Number(input.getValue()) < 0),
      'La valeur ne peut pas être négative.',
    );
    this.setValidatorGenerator(generator).add(
      columns(
        'columnWrapper',
        [
          commissioningDate({ size: 'medium' }),
          quantity('Quantité : ', [required('Ne peut être vide.'), notNegative]),
        ],
        [
          decommissioningDate({ size: 'medium' }),
          new Input('idLocalization', Input.TYPE.SELECT, 'Localisation : ', [], { size: 'large' }),
        ],
      ),
      new Block('thirdColumn', Block.DIRECTION.HORIZONTAL, { floatingLabel: false }).add(
        new Input('comment', Input.TYPE.TEXT_BOX, 'Commentaire : ', [], { size: 'large' }),
      ),
    );
  }
}

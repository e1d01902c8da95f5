/*
 * Asks for a whole number of keys and an optional comment, and puts the limits of both on the
 * inputs themselves, so that the form's validity covers them.
 */
import Block from 'core/form/Block';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { MOST_KEYS } from 'invOfFix/model/keyCount';

export type VisitKeyValues = { givenQuantity: number; comments: string };

/** How many keys of one kind were handed over, and what there is to say of them. */
export default class VisitKeyForm extends Form<VisitKeyValues> {
  constructor(generator: ValidatorGenerator) {
    super('VisitKeyForm');
    // An emptied quantity is refused with the message about the minimum of 1, as forms.test.ts
    // expects, and not with that of the required rule. No decimals are taken, so 1.5 fails. The
    // comment may stay empty, and its 201st character makes the form invalid.
    this.setValidatorGenerator(generator).add(
      new Block('spacerColumn1').add(
        new Input(
          'givenQuantity',
          Input.TYPE.NUMBER_TEXT_BOX,
          'Nombre de clés remises : ',
          [new ValidatorSpecification('RequiredValidator', 'Cette valeur est requise.')],
          { size: 'small', constraints: { min: 1, max: MOST_KEYS, places: 0 } },
        ),
      ),
      new Block('spacerLine', Block.DIRECTION.VERTICAL, { floatingLabel: false }).add(
        new Input(
          'comments',
          Input.TYPE.TEXT_AREA,
          'Commentaires',
          [
            new ValidatorSpecification(
              'TextLengthValidator',
              'Attention, votre commentaire est trop long.',
              [200],
            ),
          ],
          { size: 'fullWidth', rows: 2 },
        ),
      ),
    );
  }
}

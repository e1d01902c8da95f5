import Block from 'core/form/Block';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import 'invOfFix/widget/form/InputIF';

/** Asks for the general state of one element. The input is given its `states` before the form is shown. */
export default class GeneralStateForm extends Form<{ idGeneralState: number | null }> {
  constructor(generator: ValidatorGenerator) {
    super('GeneralStateForm');
    this.setValidatorGenerator(generator).add(
      new Block('genStateColumn', Block.DIRECTION.VERTICAL, { floatingLabel: false }).add(
        new Input('idGeneralState', Input.TYPE.IF.GENERAL_STATE, 'Etat général : ', [], {
          floatingLabel: false,
        }),
      ),
    );
  }
}

/*
 * Builds two required selects and types their answers. One picks the deepest level that gets the
 * state, the other whether elements with a state are included. Nothing is applied here: the
 * answers are left to whoever reads the form's values.
 */
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';

/**
 * The keys are the input names and the literals the option values below, so both places must
 * change together.
 */
export type GeneralStateReach = {
  levelSelector: 'visitRoom' | 'visitRoomBuildingTrade' | 'visitRoomComponent';
  replacementSelector: 'withoutState' | 'allElement';
};

/** Asks how deep one general state is to be given to a home, and whether to elements that have one already. */
export default class InitVisitGeneralStateForm extends Form<GeneralStateReach> {
  /** Its label may be made to name the state. */
  readonly level: Input;

  constructor(generator: ValidatorGenerator) {
    super('InitVisitGeneralStateForm');
    // A function, so that the two selects don't share one array of specifications.
    const required = () => [new ValidatorSpecification('RequiredValidator', 'Cette valeur est requise.')];
    this.level = new Input(
      'levelSelector',
      Input.TYPE.SELECT,
      "Attribuer un état général jusqu'aux ... ",
      required(),
      {
        size: 'large',
        defaultLabel: 'Sélection du niveau',
        options: [
          { label: 'Pièces', value: 'visitRoom' },
          { label: "Corps d'état", value: 'visitRoomBuildingTrade' },
          { label: 'Composants', value: 'visitRoomComponent' },
        ],
      },
    );
    this.setValidatorGenerator(generator).add(
      this.level,
      new Input('replacementSelector', Input.TYPE.SELECT, "Et l'appliquer sur ... ", required(), {
        size: 'large',
        defaultLabel: "Sélection de l'impact",
        options: [
          { label: 'Eléments sans états', value: 'withoutState' },
          { label: 'Tous les éléments', value: 'allElement' },
        ],
      }),
    );
  }
}

/*
 * Shows a form popup on the sample stage, asking how many keys were handed over and for a comment.
 * A button opens it with the quantity already at 2, and the stage logs the values as JSON once the
 * form is accepted.
 */
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import ValidatorSpecification from 'core/form/ValidatorSpecification';
import TextLengthValidator from 'core/validator/TextLengthValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import type { Sample } from 'orvane/sample';
import Button from '../Button';
import PopupForm from './PopupForm';

const { NUMBER_TEXT_BOX, TEXT_AREA } = Input.TYPE;
/**
 * The first argument is the name under which the form's generator must hold the validator.
 */
const tooLong = new ValidatorSpecification(
  'TextLengthValidator',
  'Attention, votre commentaire est trop long.',
  [200],
);

export default {
  title: 'Fenêtre de saisie',
  states: {
    'Clés remises au locataire': (stage) => {
      const popup = stage.add(PopupForm.create({ title: 'Clé de la boîte aux lettres', width: '34rem' }));
      popup.form = new Form('VisitKeyForm')
        .setValidatorGenerator(new ValidatorGenerator({ TextLengthValidator: new TextLengthValidator() }))
        .add(
          new Input('givenQuantity', NUMBER_TEXT_BOX, 'Nombre de clés remises : ', [], {
            size: 'small',
            constraints: { min: 1, max: 999, places: 0 },
          }),
          new Input('comments', TEXT_AREA, 'Commentaires', [tooLong], { size: 'fullWidth' }),
        );
      stage.add(Button.create({ label: 'Ouvrir', color: Button.COLOR.WHITE })).on('clickButton', () => {
        // Each touch asks for a new promise. The cross leaves that promise open, so nothing is
        // logged then.
        void popup.show({ givenQuantity: 2 }).then((values) => stage.log(JSON.stringify(values)));
      });
    },
  },
} satisfies Sample;

/*
 * Shows the confirmation and the yes-or-no question in three states, each opened by a button on
 * the stage. A touch on the opener asks the question, and the outcome goes to the stage's log. The
 * popup is created once per state and asked again at each touch.
 */
import type { Sample } from 'orvane/sample';
import Button from '../Button';
import { unlessClosed } from './closed';
import ConfirmationPopup from './ConfirmationPopup';
import YesNoPopup from './YesNoPopup';

const opener = (label: string) => Button.create({ label, color: Button.COLOR.WHITE });

export default {
  title: 'Confirmations',
  states: {
    Confirmation: (stage) => {
      const popup = stage.add(ConfirmationPopup.create());
      stage.add(opener('Déconnexion')).on('clickButton', () => {
        const question = 'Vous êtes sur le point de vous déconnecter, souhaitez-vous continuer ?';
        const answer = unlessClosed(popup.show('Déconnexion', question, 'Oui'));
        void answer.then((confirmed) => stage.log(confirmed ? 'Confirmé' : 'Fermé'));
      });
    },
    'Avec un second bouton': (stage) => {
      // The cast adds the extra signal to the popup's type, which otherwise knows only its own.
      const popup = stage.add(ConfirmationPopup.create() as ConfirmationPopup<'to-reschedule'>);
      popup.addActionButtonRight({ label: 'A replanifier', signal: 'to-reschedule' });
      // This button does not settle the promise of `show`. Since the owner hides the popup
      // himself, that promise stays open and "Fermé" is not logged as well.
      popup.on('to-reschedule', () => {
        popup.hide();
        stage.log('A replanifier');
      });
      stage.add(opener('Annulation')).on('clickButton', () => {
        const question = 'L’état des lieux de Leïla Benali sera annulé. Cette action est définitive.';
        const answer = unlessClosed(popup.show('Annulation', question, 'Annuler l’EDL'));
        void answer.then((confirmed) => stage.log(confirmed ? 'Annulé' : 'Fermé'));
      });
    },
    'Oui ou non': (stage) => {
      const popup = stage.add(YesNoPopup.create());
      stage.add(opener('Suppression')).on('clickButton', () => {
        const question = 'Souhaitez-vous supprimer également la réparation locative associée ?';
        const answer = unlessClosed(popup.showDeletion('Suppression', question));
        // No is an answer too, logged as "false", so the value is written out rather than tested
        // for truth.
        void answer.then((chosen) => stage.log(String(chosen)));
      });
    },
  },
} satisfies Sample;

/*
 * Shows the button bars in their usual states, among them a validation bar that is ended and taken
 * up again by its own events.
 */
import type { Sample } from 'orvane/sample';
import BottomButtonBar from './BottomButtonBar';
import Button from './Button';
import CenterButtonWrapper from './CenterButtonWrapper';
import ValidationBar from './ValidationBar';

const { COLOR, ICON } = Button;
const { LEFT, RIGHT } = BottomButtonBar.POSITION;

export default {
  title: 'Barres de boutons',
  states: {
    'Fin d’un écran': (stage) => {
      const bar = stage.add(BottomButtonBar.create());
      // The first button added on the right stands outermost, so "Valider" comes after "Annuler"
      // on screen.
      bar.addButton({ label: 'Valider', icon: ICON.CHECK, color: COLOR.GREEN }, RIGHT);
      bar.addButton({ label: 'Annuler' }, RIGHT);
      bar.addButton({ label: 'Historique', icon: ICON.HISTORY }, LEFT);
    },
    'Fin d’un état des lieux': (stage) => {
      const bar = stage.add(ValidationBar.create());
      // The handler itself sets the ended state; setting it emits no event, so this does not call
      // itself again.
      bar.on('validate', () => (bar.validate = true));
      bar.on('cancel', () => (bar.cancel = true));
      // Both are set false, so one handler serves whichever way the bar was ended.
      bar.on('restore', () => bar.apply({ validate: false, cancel: false }));
    },
    'Un état des lieux terminé': (stage) => {
      stage.add(ValidationBar.create({ validate: true }));
    },
    'Boutons au milieu': (stage) => {
      const row = stage.add(CenterButtonWrapper.create());
      row.addButton(Button.create({ label: 'Ajouter un composant', icon: ICON.PLUS, color: COLOR.WHITE }));
      row.addButton(Button.create({ label: "Ajouter un corps d'état", icon: ICON.PLUS, color: COLOR.WHITE }));
    },
  },
} satisfies Sample;

/*
 * Shows the button in two states for trying by hand: one button per name of the colour table, each
 * logging its touches, and four buttons that differ in label, state and look.
 */
import type { Sample } from 'orvane/sample';
import Button from './Button';

const { COLOR, ICON } = Button;

export default {
  title: 'Boutons',
  states: {
    Couleurs: (stage) => {
      for (const [name, color] of Object.entries(COLOR)) {
        const button = stage.add(Button.create({ label: name, icon: ICON.CHECK, color }));
        button.on('clickButton', () => stage.log(`clickButton : ${name}`));
      }
    },
    'Icône seule, désactivé, mis en avant, mince': (stage) => {
      // Without a label there is no text to read out, so the description becomes the aria-label,
      // in place of the name that the icon would give.
      stage.add(Button.create({ label: false, icon: ICON.PLUS, description: 'Ajouter' }));
      stage.add(Button.create({ label: 'Terminer', enabled: false }));
      stage.add(Button.create({ label: 'Reprendre', highlight: true, color: COLOR.GREEN }));
      stage.add(Button.create({ label: 'Annuler', thin: true, color: COLOR.WHITE }));
    },
  },
} satisfies Sample;

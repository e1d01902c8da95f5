/*
 * Opens a menu of three commands, the second inactive, from a button, and logs the command chosen.
 */
import MenuCommand from 'core/MenuCommand';
import type { Sample } from 'orvane/sample';
import Button from './Button';
import FloatingMenu from './FloatingMenu';

export default {
  title: 'Menu flottant',
  states: {
    'Trois actions, une inactive': (stage) => {
      const menu = stage.add(FloatingMenu.create());
      menu.addMenuCommand(
        new MenuCommand('Renommer la pièce', () => stage.log('Renommer')),
        new MenuCommand('Copier les états', () => stage.log('Copier')).setActive(false),
        new MenuCommand('Supprimer la pièce', () => stage.log('Supprimer')),
      );
      const button = stage.add(Button.create({ label: 'Actions', icon: Button.ICON.MENU }));
      // The offset counts from the button's upper left corner: with that corner at top 10 the menu
      // asks for top 62, less if it would leave the window.
      button.on('clickButton', () => menu.show(button.domNode, { x: 0, y: 52 }));
    },
  },
} satisfies Sample;

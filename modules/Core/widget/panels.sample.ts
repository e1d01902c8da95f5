/*
 * Shows three ways to present content on a stage: blocks that fold, a panel docked at an edge, and
 * a few words beside a button. The panels are created once per sample, and the buttons' clicks
 * only show or hide them.
 */
import Position from 'core/const/Position';
import InformationContentInterface from 'core/panel/information/InformationContentInterface';
import InformationPanel from 'core/panel/InformationPanel';
import type { Sample } from 'orvane/sample';
import Block from './Block';
import Button from './Button';
import FloatingPanel from './FloatingPanel';

class Housing extends InformationContentInterface {
  override templateString = '<p>Logement 0127-B-34, deuxième étage, 58 m², chauffage collectif.</p>';
}

export default {
  title: 'Panneaux',
  states: {
    'Blocs à plier': (stage) => {
      // The undefined entry comes first and leaves the head bar as the block creates it, to
      // compare with the styles that follow.
      for (const headBarClass of [undefined, ...Object.values(Block.HEADBAR_STYLE)]) {
        const block = stage.add(Block.create({ toggle: true }));
        block.configure({ title: 'Revêtements de sol', addon: '3 composants', titleRight: 'Bon état' });
        if (headBarClass) block.headBarClass = headBarClass;
        block.addChild('Parquet, plinthes et barre de seuil.');
        block.domNode.style.marginBottom = '0.75rem';
      }
    },
    'Panneau à un bord': (stage) => {
      stage.node.style.height = '20rem';
      const panel = stage.add(InformationPanel.create());
      // One content serves all the buttons, so each show moves the same widget to another
      // position.
      const housing = Housing.create();
      // The first entry of Position gets no button; reordering that object changes which one is
      // left out.
      for (const [label, position] of Object.entries(Position).slice(1))
        stage
          .add(Button.create({ label, color: Button.COLOR.WHITE }))
          .on('clickButton', () => panel.show('Logement', housing, position, '50%'));
    },
    'Quelques mots à côté': (stage) => {
      const panel = stage.add(FloatingPanel.create());
      const button = stage.add(Button.create({ label: 'Pourquoi ?', color: Button.COLOR.WHITE }));
      let shown = false;
      button.on('clickButton', () => {
        // The button keeps its own record of the state, starting hidden: the first touch shows the
        // words, the second hides them.
        shown = !shown;
        if (shown) panel.show(button.domNode, 'Le composant a plus de dix ans : le locataire ne paie rien.');
        else panel.hide();
      });
    },
  },
} satisfies Sample;

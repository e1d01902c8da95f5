/*
 * Shows the bar in two states: with items in three zones and no height given, and 80 pixels high
 * with one item on the right. Items that have a click handler write to the stage's log.
 */
import type { Sample } from 'orvane/sample';
import HeadBar from './HeadBar';

const { MIDDLE, RIGHT } = HeadBar.POSITION;

export default {
  title: 'Barre d’articles',
  states: {
    'Icônes et textes': (stage) => {
      const bar = stage.add(HeadBar.create());
      bar.addItem({ label: 'Visites', leftIcon: 'back' }).on('click', () => stage.log('Visites'));
      bar.addItem({ label: 'Séjour' }, MIDDLE);
      bar.addItem({ rightIcon: 'menu' }, RIGHT).on('click', () => stage.log('Menu'));
    },
    'Plus haute': (stage) => {
      const bar = stage.add(HeadBar.create({ height: 80 }));
      bar.addItem({ label: 'Compteurs', rightIcon: 'chevron-right' }, RIGHT);
    },
  },
} satisfies Sample;

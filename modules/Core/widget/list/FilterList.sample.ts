/*
 * Puts two filter lists on a sample stage, one whose filters exclude each other and one at full
 * width with a disabled filter. Both come from one helper that logs the values at each
 * announcement.
 */
import type { Sample, Stage } from 'orvane/sample';
import FilterList from './FilterList';

function filters(stage: Stage): FilterList {
  const list = stage.add(FilterList.create());
  list.on('onFilter', (values) => stage.log(JSON.stringify(values)));
  return list;
}

export default {
  title: 'Filtres',
  states: {
    'Recherche et filtres qui s’excluent': (stage) => {
      const list = filters(stage);
      list.addSearchBoxFilter('keywords');
      list.addStandardFilter('roomModel', 'Modèles de pièce', '#2a7a80', ['component']);
      list.addStandardFilter('component', 'Associés au composant', '#ffd48c', ['roomModel']);
      list.addStandardFilter('used', 'Déjà utilisés');
      // Acts as a touch does, so the list announces once at the start, with component true,
      // roomModel cleared to false and used still null.
      list.setCheckboxChecked('component', true);
    },
    'Toute la largeur, un filtre désactivé': (stage) => {
      const list = filters(stage);
      list.addSearchBoxFilter('keywords', 'ov-full-width', 'Rechercher un article');
      list.addStandardFilter('trade', 'Du même corps d’état');
      list.enable('trade', false);
    },
  },
} satisfies Sample;

/*
 * Shows the list at two sizes: nine visits with a button at the foot, and two thousand with the
 * time they took to build. The visits are derived from their index alone, so each run shows the
 * same ones.
 */
import type { Sample } from 'orvane/sample';
import { formatDate } from 'platform/toolkit/date';
import Button from './Button';
import List from './List';
import SimpleListElement from './SimpleListElement';

const streets = ['rue des Tanneurs', 'avenue Berthelot', 'place Jean-Macé', 'quai Claude-Bernard'];
const tenants = ['Leïla Benali', 'Thomas Girard', 'Odile Perrin', 'Marc Nguyen', 'Sophie Lambert'];

/**
 * Five visits a day, two hours apart from 8:30. Index 7 gives 13 January at 12:30, Odile Perrin,
 * 49 quai Claude-Bernard, n° 20407. House number 0, at index 0 or 60, becomes 1.
 */
function visits(count: number): SimpleListElement[] {
  return Array.from({ length: count }, (_, index) =>
    SimpleListElement.create({
      left: formatDate(new Date(2026, 0, 12 + Math.floor(index / 5), 8 + (index % 5) * 2, 30), 'dd/MM HH:mm'),
      main: tenants[index % tenants.length],
      addonRight: `${(index * 7) % 60 || 1} ${streets[index % streets.length]}`,
      right: `EDL n° ${20400 + index}`,
    }),
  );
}

function list(count: number): List<SimpleListElement> {
  const made = List.create() as List<SimpleListElement>;
  for (const item of visits(count)) made.addItem(item);
  made.domNode.style.height = '22rem';
  return made;
}

export default {
  title: 'Listes',
  states: {
    'Quelques visites, avec un bouton à la fin': (stage) => {
      const visitList = stage.add(list(9));
      visitList.addFooter(
        Button.create({ label: 'Ajouter une visite', icon: Button.ICON.PLUS, width: '100%' }),
      );
      visitList.on('onClickItem', (item) => stage.log(item.domNode.innerText));
      // Comes after the listener because selecting the first item is announced like a touch, and
      // so is logged at once.
      visitList.selectFirstItem();
    },
    '2 000 visites': (stage) => {
      const start = performance.now();
      const visitList = stage.add(list(2000));
      visitList.on('onStartScroll', () => stage.log('onStartScroll'));
      // Covers creating and adding the items, not the painting, which can't happen before this
      // code returns.
      stage.log(`${Math.round(performance.now() - start)} ms`);
    },
  },
} satisfies Sample;

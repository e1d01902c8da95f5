/*
 * Lets the three adding popups be opened and tried by hand with made-up rooms, trades and
 * components. In each state a popup is put on the stage, its search event refills it through a
 * local list function, and the answer is written to the log. Rooms and trades are answered by an
 * event, a component by the promise that show returns.
 */
import type { SelectionItem } from 'core/widget/popup/PictogramSelectionPopup';
import type { Addable } from 'core/widget/popup/AbstractAddingPopup';
import opener from 'core/widget/popup/sampleOpener';
import { samplePictures } from 'core/widget/samplePictures';
import type { Sample } from 'orvane/sample';
import PopupBuildingTradesAdding from './PopupBuildingTradesAdding';
import PopupComponentAdding from './PopupComponentAdding';
import PopupRoomAdding from './PopupRoomAdding';

const ROOMS = [
  'Entrée',
  'Séjour',
  'Cuisine',
  'Chambre 1',
  'Chambre 2',
  'Salle de bains',
  'WC',
  'Dégagement',
  'Cellier',
  'Balcon',
  'Cave',
  'Garage',
];

const TRADES: Readonly<Record<string, readonly string[]>> = {
  'Menuiserie intérieure': ['Porte palière', 'Porte de communication', 'Placard', 'Plinthes'],
  Chauffage: ['Radiateur', 'Thermostat d’ambiance', 'Chaudière murale'],
  'Revêtement mural': ['Peinture', 'Papier peint', 'Faïence'],
  Plomberie: ['Évier', 'Robinet mélangeur', 'Lave-mains', 'Cuvette de WC', 'Chasse d’eau', 'Siphon'],
  'Revêtement de sol': ['Parquet flottant', 'Carrelage', 'Sol souple'],
};

const COLORS = ['#5b6879', '#a35430', '#4f63a6', '#2b6f9e', '#497a3a'];

/**
 * Pictures and colours are reused in turn: with five colours, index 6 takes the second. Were a
 * list empty, the lookup would give undefined, which becomes null.
 */
const tile = (label: string, index: number): Addable => ({
  label,
  image: samplePictures[index % samplePictures.length] ?? null,
  color: COLORS[index % COLORS.length] ?? null,
});

/**
 * Case is ignored but accents are not: "evier" does not find "Évier". Empty keywords keep every
 * label.
 */
const found = (labels: readonly string[], keywords: string) =>
  labels.filter((label) => label.toLowerCase().includes(keywords.toLowerCase()));

export default {
  title: 'Ajouts au logement',
  states: {
    'Une pièce': (stage) => {
      const popup = stage.add(PopupRoomAdding.create());
      // The index is the place among the rooms found, so a room may change colour from one search
      // to the next.
      const list = (keywords = '') => popup.setData(found(ROOMS, keywords).map(tile));
      popup.on('popupRoomAdding-search', list);
      popup.on('popupRoomAdding-roomSelected', ({ label }) => stage.log(String(label)));
      list();
      opener(stage, () => popup.show());
    },
    'Un corps d’état': (stage) => {
      const popup = stage.add(PopupBuildingTradesAdding.create());
      const list = (keywords = '') => popup.setData(found(Object.keys(TRADES), keywords).map(tile));
      popup.on('popupBuildingTradesAdding-search', list);
      popup.on('popupBuidlingTradeAdding-btSelected', ({ label }) => stage.log(String(label)));
      list();
      opener(stage, () => popup.show());
    },
    'Un composant': (stage) => {
      const popup = stage.add(PopupComponentAdding.create() as PopupComponentAdding<string>);
      const list = (keywords = '') => {
        // Keywords are matched with the components, not with the trade's own name. Components take
        // the index of their trade and so share its colour and picture.
        const trades = Object.entries(TRADES).map(([trade, components], index) => ({
          ...tile(trade, index),
          value: found(components, keywords).map((label): SelectionItem<string> => ({
            ...tile(label, index),
            value: label,
          })),
        }));
        // Filtered only after the tiles are made, so a trade keeps its colour when others drop
        // out.
        popup.setData(trades.filter(({ value }) => value.length > 0));
      };
      popup.on('popupComponentAdding-search', list);
      opener(stage, () => {
        // Filled anew at each opening, since an earlier search may have left a shortened list.
        list();
        void popup.show().then((component) => stage.log(component));
      });
    },
  },
} satisfies Sample;

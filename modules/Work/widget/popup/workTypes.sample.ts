/*
 * Presents both popups for choosing a type of work, filled from one small catalogue, with a host
 * that answers their searches. The grouped popup gets trades with their types and gives the choice
 * through the promise of `show`. The single row gets the types alone and tells the choice by an
 * event.
 */
import type { SelectionItem } from 'core/widget/popup/PictogramSelectionPopup';
import opener from 'core/widget/popup/sampleOpener';
import { samplePictures } from 'core/widget/samplePictures';
import type { Sample } from 'orvane/sample';
import PopupSelectRoomWorkType from './PopupSelectRoomWorkType';
import PopupSelectWorkType from './PopupSelectWorkType';

const TRADES = {
  Peinture: ['Peinture murale, deux couches', 'Peinture de plafond', 'Lessivage', 'Dépose de papier peint'],
  'Plomberie et sanitaires': ['Remplacement du mitigeur', 'Joint d’évier', 'Remplacement de la cuvette'],
  'Menuiserie intérieure': ['Remise en jeu d’une porte', 'Remplacement d’une serrure', 'Plinthe'],
  'Revêtements de sol': ['Ponçage et vitrification', 'Remplacement de dalles', 'Barre de seuil'],
  Électricité: ['Remplacement d’une prise', 'Détecteur de fumée'],
};

/**
 * Starts over when the pictures run out, and gives null if there are none.
 */
const imageOf = (index: number) => samplePictures[index % samplePictures.length] ?? null;

/**
 * Filters the types, not the trades: 'plinthe' leaves one type under 'Menuiserie intérieure' and
 * four trades with an empty row. The first trade alone has a colour of its own.
 */
const trades = (keywords = '') =>
  Object.entries(TRADES).map(([label, types], rank) => ({
    label,
    image: imageOf(rank),
    color: rank ? null : '#a35430',
    value: types
      .filter((type) => type.toLowerCase().includes(keywords.toLowerCase()))
      .map((type): SelectionItem<string> => ({ label: type, image: imageOf(rank), value: type })),
  }));

export default {
  title: 'Choix d’un type de travaux',
  states: {
    'Par corps d’état': (stage) => {
      const popup = stage.add(PopupSelectRoomWorkType.create() as PopupSelectRoomWorkType<string>);
      popup.on('search', (keywords) => popup.setData(trades(keywords), '#4f63a6'));
      opener(stage, async () => {
        popup.setData(trades(), '#4f63a6');
        stage.log(await popup.show());
      });
    },
    'En une rangée': (stage) => {
      const popup = stage.add(PopupSelectWorkType.create() as PopupSelectWorkType<SelectionItem<string>>);
      popup.filterButton = { label: 'Du composant' };
      // The trades are dropped here and their types joined into one list.
      const fill = (keywords = '') => popup.setData(trades(keywords).flatMap(({ value }) => value));
      popup.on('popupSelectWorkType-search', fill);
      // The button does not switch itself, so the host does; the tiles stay the same in this
      // sample.
      popup.on('popupSelectWorkType-filter', (filter) => (popup.filter = !filter));
      popup.on('popupSelectWorkType-workTypeSelected', ({ value }) => {
        // Unlike the grouped popup, this one stays open after a choice until it is hidden.
        popup.hide();
        stage.log(value);
      });
      opener(stage, () => {
        fill();
        popup.show();
      });
    },
  },
} satisfies Sample;

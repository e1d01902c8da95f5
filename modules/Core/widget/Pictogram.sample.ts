/*
 * Shows tiles in three settings: as records in a PictogramList, as Pictogram widgets in a List,
 * and alone. PictogramList takes picture files and finds their addresses itself, while a Pictogram
 * must be given an address, so the other two states call ImageHelper first. A touch in the first
 * logs the record's label, in the second the widget's.
 */
import ImageHelper from 'core/view/helper/ImageHelper';
import type { Sample } from 'orvane/sample';
import List from './List';
import Pictogram from './Pictogram';
import PictogramList from './PictogramList';
import { samplePictures } from './samplePictures';
import ScrollableView from './ScrollableView';

const rooms = [
  ['Chambre 1', '#4f63a6'],
  ['Revêtements de sol et plinthes', '#ffd48c'],
  ['Interrupteurs', '#5b6879'],
  ['Cuisine', '#a35430'],
  ['Salle de bains', '#2b6f9e'],
  ['Balcon', '#497a3a'],
] as const;

/**
 * Starts over when the pictures run out: with four of them, index 5 gives picture 1.
 */
const image = (index: number) => samplePictures[index % samplePictures.length];

export default {
  title: 'Pictogrammes',
  states: {
    'Rangée à choisir': (stage) => {
      const strip = stage.add(ScrollableView.create({ scrollDir: 'h' }));
      const list = strip.addChild(PictogramList.create());
      // The first room has number 0, which this list leaves undrawn; the others show 1 to 5.
      for (const [index, [label, color]] of rooms.entries())
        list.addPictogram({ label, color, image: image(index), numericInsert: index });
      list.addPictogram({ label: 'Sans image' });
      list.on('onClickPictogram', ({ label }) => stage.log(`onClickPictogram : ${String(label)}`));
    },
    'Liste avec un choix': (stage) => {
      const list: List<Pictogram> = stage.add(List.create({ scrollDir: 'h' }));
      const addressOf = new ImageHelper();
      for (const [index, [label, color]] of rooms.entries())
        list.addItem(Pictogram.create({ label, color, image: addressOf.process(image(index)) }));
      list.on('onClickItem', ({ label }) => stage.log(`onClickItem : ${String(label)}`));
      // Comes after the listener, so that this choice is logged too: selecting by program emits
      // onClickItem as a touch does.
      list.selectFirstItem();
    },
    'Un par un : nombre à gauche, sans touche': (stage) => {
      const address = new ImageHelper().process(image(0));
      const counted = stage.add(Pictogram.create({ label: 'Portes', color: '#85603a', image: address }));
      counted.setNumericInsert(null, 'left');
      stage.add(Pictogram.create({ label: 'Seulement vu', image: address, disableClick: true }));
    },
  },
} satisfies Sample;

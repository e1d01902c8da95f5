/*
 * Shows the photo tile filled, empty and read-only. The second state runs the full cycle: a touch
 * makes changePhoto set an image, and the button then has the file row tell of its deletion, which
 * empties the tile.
 */
import Fichier from 'core/entity/Fichier';
import type { Sample } from 'orvane/sample';
import Button from './Button';
import Photo from './Photo';
import samplePhoto from './samplePhoto';

function photo(): Fichier {
  return new Fichier().fromArray(samplePhoto);
}

export default {
  title: 'Photo',
  states: {
    'À changer': (stage) => {
      const tile = stage.add(Photo.create({ image: photo() }));
      tile.domNode.classList.add('standard-size');
      tile.on('changePhoto', () => stage.log('changePhoto'));
    },
    'Sans photo, puis prise et supprimée': (stage) => {
      const tile = stage.add(Photo.create());
      tile.domNode.classList.add('standard-size');
      // Both handlers need this one row: the tile listens for the deletion on the very object it
      // was given.
      const taken = photo();
      tile.on('changePhoto', () => (tile.image = taken));
      stage
        .add(Button.create({ label: 'Supprimer', icon: Button.ICON.TRASH, color: Button.COLOR.WHITE }))
        .on('clickButton', () => taken._notifyDelete());
    },
    'Lecture seule': (stage) => {
      const tile = stage.add(Photo.create({ image: photo() }));
      tile.domNode.classList.add('standard-size');
      tile.setReadOnly(true);
    },
  },
} satisfies Sample;

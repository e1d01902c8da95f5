import Fichier from 'core/entity/Fichier';
import type { Sample } from 'orvane/sample';
import Button from './Button';
import Photo from './Photo';

/** The wall of a room, with a stain. */
const wall = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 640 480">
  <path fill="#e9e4d8" d="M0 0h640v410H0z"/><path fill="#c79a66" d="M0 410h640v70H0z"/>
  <path fill="#f7f5ef" d="M0 385h640v30H0z"/><ellipse cx="350" cy="190" rx="150" ry="90" fill="#b98d4a" opacity=".35"/>
</svg>`;

function photo(): Fichier {
  return new Fichier().fromArray({ type: 'image/svg+xml', donnees: btoa(wall) });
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

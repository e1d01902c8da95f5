/*
 * Puts one white button per photo state on the sample stage, each with a zoom popup of its own. A
 * press draws a fresh photo, hands it over and shows the popup. The sample plays the owner as
 * well: when the bin is pressed it announces the deletion on the file, which is what makes the
 * popup close.
 */
import Fichier from 'core/entity/Fichier';
import type { Sample } from 'orvane/sample';
import Button from '../Button';
import PhotoZoomPopup from './PhotoZoomPopup';

/** A stained wall, photographed with the tablet held either way. */
function photo(width: number, height: number): Fichier {
  // With a height of 1200 the lower strip starts at 1020 and ends on the edge. Both paths are 1600
  // wide, so the view box crops them for a width of 1200. `btoa` throws on characters beyond
  // Latin-1: keep the drawing free of them.
  const wall = `<svg xmlns="http://www.w3.org/2000/svg" viewBox="0 0 ${width} ${height}" width="${width}" height="${height}">
    <path fill="#e9e4d8" d="M0 0h1600v1600H0z"/><path fill="#c79a66" d="M0 ${height - 180}h1600v180H0z"/>
    <ellipse cx="${width / 2}" cy="420" rx="330" ry="210" fill="#b98d4a" opacity=".35"/></svg>`;
  return new Fichier().fromArray({ type: 'image/svg+xml', donnees: btoa(wall) });
}

const states = [
  ['Photo en largeur', 1600, 1200, false],
  ['Photo en hauteur', 1200, 1600, false],
  ['Lecture seule', 1600, 1200, true],
] as const;

export default {
  title: 'Zoom photo',
  states: {
    'Une photo en grand': (stage) => {
      for (const [label, width, height, readOnly] of states) {
        const popup = stage.add(PhotoZoomPopup.create());
        popup.setReadOnly(readOnly);
        popup.on('photo-delete', (deleted) => deleted._notifyDelete());
        stage.add(Button.create({ label, color: Button.COLOR.WHITE })).on('clickButton', () => {
          popup.photo = photo(width, height);
          popup.show('Zoom photo');
        });
      }
    },
  },
} satisfies Sample;

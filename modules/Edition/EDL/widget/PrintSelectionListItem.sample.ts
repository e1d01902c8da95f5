/*
 * Shows the tile of a document in two settings: as a choice in a menu, with each status and a
 * custom icon, and as mere information.
 */
import type { Sample } from 'orvane/sample';
import PrintSelectionListItem from './PrintSelectionListItem';

export default {
  title: 'Document à éditer',
  states: {
    'À choisir dans un menu': (stage) => {
      for (const settings of [
        { label: 'Constat', status: 'signed', selected: true },
        { label: 'Réparations locatives', status: 'refused' },
        { label: 'Clés / Compteurs', status: 'printed' },
        { label: 'Edition concaténée', icon: 'documents' },
      ] as const) {
        const item = stage.add(PrintSelectionListItem.create(settings));
        // The tile reports a click but doesn't select itself, so the sample plays the part of the
        // menu.
        item.on('click', () => (item.selected = !item.selected));
      }
    },
    'Pour information': (stage) =>
      stage.add(PrintSelectionListItem.create({ label: 'Constat', status: 'signed', selectable: false })),
  },
} satisfies Sample;

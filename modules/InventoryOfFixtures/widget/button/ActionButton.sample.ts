/*
 * Shows the visit tiles in the sample gallery, first one for each type and then the variants of
 * state.
 */
import type { Sample } from 'orvane/sample';
import ActionButton from './ActionButton';

const { TYPE } = ActionButton;

export default {
  title: 'Tuiles de la fiche de visite',
  states: {
    'Les six images': (stage) => {
      // Walks TYPE itself, so a type added to ActionButton appears here too, labelled with its
      // key.
      for (const [label, type] of Object.entries(TYPE)) {
        stage.add(ActionButton.create({ label, type, width: 180 })).on('click', () => stage.log(label));
      }
    },
    'Terminée, avec un avertissement, inaccessible': (stage) => {
      const works = { label: 'réparations locatives & travaux', type: TYPE.WORK, width: 180 };
      const rooms = { label: 'états des lieux', type: TYPE.INVFIX, detail: '5 sur 5 pièces', width: 180 };
      // Three tiles: one ticked with a detail, one with a warning, one disabled that still
      // explains itself by its warning.
      stage.add(ActionButton.create({ ...rooms, checked: true }));
      stage.add(ActionButton.create(works)).setWarning('3 tarifs obsolètes');
      stage
        .add(ActionButton.create({ ...works, enabled: false }))
        .setWarning('Bordereau forfaitaire non défini');
    },
  },
} satisfies Sample;

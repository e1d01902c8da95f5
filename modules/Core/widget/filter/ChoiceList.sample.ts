/*
 * Shows a list with a single selection and one with several, and logs the selection at each
 * change.
 */
import Choice from 'core/filter/Choice';
import type { Sample, Stage } from 'orvane/sample';
import ChoiceList from './ChoiceList';

function choices(stage: Stage): ChoiceList<string> {
  const list: ChoiceList<string> = stage.add(ChoiceList.create());
  list.on('changed', (selected) => stage.log(String(selected)));
  return list;
}

const levels = ['Programme', 'Tranche', 'Ensemble', 'Adresse', 'Etage'];

export default {
  title: 'Choix côte à côte',
  states: {
    'Un seul': (stage) => {
      // "Etage" starts selected and "Tranche", at index 1, disabled. The listener is attached
      // before the choices are added, so "Etage" is logged at once.
      choices(stage).addChoice(
        ...levels.map((label, index) => new Choice(label, label, label === 'Etage', index !== 1)),
      );
    },
    Plusieurs: (stage) => {
      choices(stage)
        .setMultipleChoices(true)
        .addChoice(...['Eau', 'Gaz', 'Électricité'].map((label) => new Choice(label, label)));
    },
  },
} satisfies Sample;

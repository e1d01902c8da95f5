/*
 * Shows general states in their various settings: the list for one element, the list for a whole
 * home, a form input and the wear button. The states come from the shared sample set, and
 * selections are logged or, for the whole home, confirmed on the list.
 */
import FormHelper from 'core/view/helper/FormHelper';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import type { Sample } from 'orvane/sample';
import WearButton from './button/WearButton';
import './form/InputIF';
import GeneralState from './list/GeneralState';
import GeneralStateList from './list/GeneralStateList';
import { PREVIOUS_STATE, sampleStates, STATES } from './sampleStates';

const { unused, good, normal, wear, bad, unchecked } = STATES;

export default {
  title: 'États généraux',
  states: {
    'Une pièce, avec son ancien état': (stage) => {
      const list = GeneralStateList.create({
        generalStates: sampleStates,
        generalState: wear,
        prevGeneralState: good,
      });
      stage.add(list).on('generalState-selected', (state) => stage.log(state?.get('label') ?? 'Sans état'));
    },
    'En lecture seule, avec un ancien état qui n’est plus proposé': (stage) => {
      // The unchecked state is inactive, so it appears here because it is the previous state.
      const settings = { generalStates: sampleStates, generalState: normal, prevGeneralState: unchecked };
      stage.add(GeneralStateList.create(settings)).setReadOnly(true);
    },
    'Tout le logement': (stage) => {
      const list = GeneralState.create({
        title: 'État général du logement',
        states: [...sampleStates, PREVIOUS_STATE],
      });
      // A touch merely proposes a state; the check moves when the owner calls showNewStateBox.
      stage.add(list).on('generalState-selected', () => list.showNewStateBox());
    },
    'Dans un formulaire': (stage) => {
      const input = new Input('idGeneralState', 'IF.GENERAL_STATE', 'Etat général : ', [], {
        states: sampleStates,
      });
      // The input holds the id of a state, here 20 for good, and not the state itself.
      const form = new FormHelper().process(new Form('État').add(input.setValue(good.get('id'))));
      if (form) stage.add(form);
    },
    'Usure : dégradé, amélioré, inchangé, sans état': (stage) => {
      stage.node.style.cssText = 'display: flex; flex-wrap: wrap; gap: 1rem';
      // Each pair is the previous state, then the current one. From good to bad the order goes
      // from 2 to 5, a downgrade; from wear to unused it goes from 4 to 1, an upgrade. The last
      // two pairs leave out one state or both.
      const pairs = [[good, bad], [wear, unused], [normal, normal], [null, good], [normal], []];
      for (const [prevGeneralState, generalState] of pairs) {
        const button = WearButton.create({
          prevGeneralState,
          generalState,
          checked: generalState,
          readonly: false,
        });
        stage.add(button).on('onClickGeneralState', () => stage.log('Choisir un état'));
      }
    },
  },
} satisfies Sample;

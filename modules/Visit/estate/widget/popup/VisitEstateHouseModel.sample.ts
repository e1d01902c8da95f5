/*
 * Stages the copy popup on the first house of the sample census, open from the start. It plays the
 * owner: on the copy event it hides the popup and logs how many houses were picked.
 */
import type { Sample } from 'orvane/sample';
import Button from 'core/widget/Button';
import ESTATE_TYPE from 'estate/const/ESTATE_TYPE';
import { nodesOf, sampleCensus } from '../sampleCensus';
import VisitEstateHouseModel from './VisitEstateHouseModel';

export default {
  title: 'Recensement : copie',
  states: {
    'Copier un recensement': (stage) => {
      const popup = stage.add(VisitEstateHouseModel.create());
      const [source] = nodesOf(sampleCensus(), ESTATE_TYPE.MODULE);
      // Used at once and by the button, so that the popup can be opened again after a copy.
      const open = () => source && popup.show(source);
      popup.on('copy-visit-estate', (_source, { size }) => {
        popup.hide();
        stage.log(`Copié dans ${size} logements`);
      });
      stage.add(Button.create({ label: 'Ouvrir', color: Button.COLOR.WHITE })).on('clickButton', open);
      open();
    },
  },
} satisfies Sample;

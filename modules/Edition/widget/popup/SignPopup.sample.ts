/*
 * Opens the signature popup from a button and logs how it ended.
 */
import type { Sample } from 'orvane/sample';
import Button from 'core/widget/Button';
import { unlessClosed } from 'core/widget/popup/closed';
import SignPopup from './SignPopup';

export default {
  title: 'Signatures',
  states: {
    'Deux signataires': (stage) => {
      const popup = stage.add(SignPopup.create());
      const sign = async () => {
        // `show` gets no argument, so each opening starts from empty boxes. A closed popup gives
        // no drawings here instead of an error.
        const drawings = await unlessClosed(popup.show());
        stage.log(drawings ? 'Signé' : 'Fermé');
      };
      stage.add(Button.create({ label: 'Accepter' })).on('clickButton', () => void sign());
    },
  },
} satisfies Sample;

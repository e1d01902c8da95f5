/*
 * Shows the quantity setter and the yes/no selector in the states an owner can put them in:
 * bounded, read-only, answered, unanswered and locked. Events are written to the stage's log.
 */
import type { Sample } from 'orvane/sample';
import QuantitySetter from './QuantitySetter';
import YesNoSelector from './YesNoSelector';

export default {
  title: 'Quantité, oui ou non',
  states: {
    'Clés remises, 5 au plus': (stage) => {
      const setter = stage.add(QuantitySetter.create({ value: 2 }));
      setter.on('quantitySetter-valueChanged', (quantity) => {
        stage.log(`Quantité : ${quantity}`);
        // The log comes before the bound: one more than 5 is logged as 6, then set back to 5.
        setter.value = Math.min(quantity, 5);
      });
    },
    'Quantité en lecture seule': (stage) => {
      stage.add(QuantitySetter.create({ value: 12 })).setReadOnly(true);
    },
    'À la charge du locataire ?': (stage) => {
      const selector = stage.add(YesNoSelector.create({ value: false }));
      for (const event of ['yes-selected', 'no-selected'] as const)
        selector.on(event, () => stage.log(event));
    },
    'Sans réponse, puis réponse verrouillée': (stage) => {
      stage.add(YesNoSelector.create()).domNode.style.marginRight = '1rem';
      stage.add(YesNoSelector.create({ value: true, disable: true }));
    },
  },
} satisfies Sample;

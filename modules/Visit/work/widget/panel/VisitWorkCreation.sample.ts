/*
 * Puts the works panel on a stage in its two pricing modes, filled with sample works. Each state
 * creates a panel around its own form and hands it to one common routine, which loads the data,
 * opens the panel and logs what it reports. Closing leads back to that loading step.
 */
import type { Sample, Stage } from 'orvane/sample';
import RequiredValidator from 'core/validator/RequiredValidator';
import TextLengthValidator from 'core/validator/TextLengthValidator';
import ValidatorGenerator from 'core/validator/ValidatorGenerator';
import VisitWorkCreationForm from 'visit/work/form/VisitWorkCreationForm';
import VisitWorkCreationSupplierPriceModeForm from 'visit/work/form/VisitWorkCreationSupplierPriceModeForm';
import { sampleWorks } from '../sampleWorks';
import type AbstractVisitWorkCreation from './AbstractVisitWorkCreation';
import VisitWorkCreation from './VisitWorkCreation';
import VisitWorkCreationSupplierPriceMode from './VisitWorkCreationSupplierPriceMode';

const validators = new ValidatorGenerator({
  RequiredValidator: new RequiredValidator(),
  TextLengthValidator: new TextLengthValidator(),
});

/** It opens again whenever it is closed. */
function show(stage: Stage, panel: AbstractVisitWorkCreation): void {
  const open = () => {
    // The sample is asked for at each opening instead of being kept, as a submit writes into the
    // works that the panel was given. Schedule 7 marks the lines for condition reports.
    panel.data = { ...sampleWorks().data(), idPriceScheduleIF: 7, tenantShare: 60 };
    panel.open();
  };
  stage.add(panel).on('onClose', open);
  panel.on('article-click', () => stage.log('Un autre article'));
  panel.on('onSubmit', (entries) => {
    // A work that is to be removed is an entry too.
    for (const { visitWork, action } of entries)
      stage.log(`${visitWork.get('type')} : ${action}, ${visitWork.get('totalAmount') ?? 0} €`);
  });
  open();
}

export default {
  title: 'Saisie des travaux',
  states: {
    'Au bordereau de la société': (stage) =>
      show(stage, VisitWorkCreation.create({ form: new VisitWorkCreationForm(validators) })),
    'Au prix du fournisseur': (stage) => {
      const form = new VisitWorkCreationSupplierPriceModeForm(validators);
      show(stage, VisitWorkCreationSupplierPriceMode.create({ form }));
    },
  },
} satisfies Sample;

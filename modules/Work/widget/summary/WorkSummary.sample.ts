/*
 * Shows the summary of repairs with and without a discount, read-only, and with a warning.
 */
import type { Sample, Stage } from 'orvane/sample';
import VisitIF from 'visit/invOfFix/entity/VisitIF';
import WorkSummary from './WorkSummary';

/**
 * No works are added, so the total stays at the given amount; at 0, the discount button is
 * disabled and logs nothing.
 */
function show(stage: Stage, tenantAmount: number, discount: number): WorkSummary {
  const visitIF = new VisitIF().set('commercialDiscount', discount);
  const summary = stage.add(WorkSummary.create({ visitIF, tenantAmount }));
  summary.on('commercialDiscount-update', () => stage.log('Changer la remise'));
  return summary;
}

export default {
  title: 'Total des réparations',
  states: {
    'Avec remise': (stage) => show(stage, 884.19, 88.42),
    'Sans réparation': (stage) => show(stage, 0, 0),
    'En lecture seule': (stage) => show(stage, 12.5, 0).setReadOnly(true),
    'Tarifs à revoir, sans remise': (stage) =>
      show(stage, 132, 0).apply({ commercialDiscountVisible: false }).setWarning(2),
  },
} satisfies Sample;

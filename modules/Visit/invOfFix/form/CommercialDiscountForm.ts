import Block from 'core/form/Block';
import type Field from 'core/form/Field';
import FilterSpecification, { type FilterFunction } from 'core/form/FilterSpecification';
import Form from 'core/form/Form';
import Input from 'core/form/Input';
import type ValidatorGenerator from 'core/validator/ValidatorGenerator';
import { tenantAmountOf, toCents } from 'work/amounts';

export type CommercialDiscountValues = {
  commercialDiscountPercentage: number;
  commercialDiscount: number;
  totalTenantAmount: number;
};

/** What is taken off the tenant's repairs, as a percentage or as an amount: the other box follows the one typed in. */
export default class CommercialDiscountForm extends Form<CommercialDiscountValues> {
  constructor(generator: ValidatorGenerator) {
    super('CommercialDiscountForm', Block.DIRECTION.HORIZONTAL);
    this.setValidatorGenerator(generator).add(
      new Block('column').add(
        new Input(
          'commercialDiscountPercentage',
          Input.TYPE.NUMBER_TEXT_BOX,
          'Pourcentage de la remise : ',
          [new FilterSpecification(followPercentage, ['totalTenantAmount', 'commercialDiscount'])],
          { size: 'medium', constraints: { min: 0, max: 100 } },
        ),
        new Input(
          'commercialDiscount',
          Input.TYPE.NUMBER_TEXT_BOX,
          'Montant de la remise : ',
          [new FilterSpecification(followAmount, ['totalTenantAmount', 'commercialDiscountPercentage'])],
          { size: 'medium', constraints: { min: 0 } },
        ),
      ),
      new Input('totalTenantAmount', Input.TYPE.HIDDEN),
    );
  }
}

const followPercentage: FilterFunction = (box, [totalBox, amountBox]) => {
  const [total, percentage] = [totalIn(totalBox), cap(box, 100)];
  const isKept = !box.wasEdited() && agree(percentage, numberIn(amountBox), total);
  if (Number.isNaN(percentage) || isKept) return;
  amountBox?.setValue(tenantAmountOf(total, percentage)).isValid();
};

const followAmount: FilterFunction = (box, [totalBox, percentageBox]) => {
  const total = totalIn(totalBox);
  const amount = cap(box, total);
  if (Number.isNaN(amount) || agree(numberIn(percentageBox), amount, total)) return;
  percentageBox?.setValue(percentageOf(amount, total)).isValid();
};

/** Filters also run as the focus comes and goes: a rounded figure must not rewrite the one that it was made of. */
function agree(percentage: number, amount: number, total: number): boolean {
  if (Number.isNaN(percentage) || amount > total) return false;
  return amount === tenantAmountOf(total, percentage) || percentage === percentageOf(amount, total);
}

function percentageOf(amount: number, total: number): number {
  return total ? toCents((amount * 100) / total) : 0;
}

/** The number in the box, once it has been brought down to its ceiling. */
function cap(box: Field, ceiling: number): number {
  if (numberIn(box) > ceiling) box.setValue(ceiling);
  return numberIn(box);
}

function numberIn(box: Field | undefined): number {
  return Number(box?.getValue() ?? 0);
}

/** A sum of cents may carry the dust of its additions. */
function totalIn(box: Field | undefined): number {
  return toCents(numberIn(box));
}

/*
 * Works out a work's total from the typed quantity and the price line, then the tenant's amount
 * from that total and the typed part.
 */
import AbstractHelper, { type HelperFunction } from 'orvane/mvc/AbstractHelper';
import { tenantAmountOf, totalAmountOf, type Typed } from 'work/amounts';
import type PriceScheduleLine from 'work/model/entity/PriceScheduleLine';

declare module 'orvane/mvc/AbstractHelper' {
  interface ViewHelpers {
    'visit-work-calculation': HelperFunction<VisitWorkCalculationHelper>;
  }
}

/** The amounts that a work would have, shown while the inspector types. */
export default class VisitWorkCalculationHelper extends AbstractHelper {
  override process(
    quantity: Typed,
    tenantPart: Typed,
    line: PriceScheduleLine,
  ): Record<'totalAmount' | 'tenantAmount', number | null> {
    // Without a VAT rate linked to the line, both amounts are null and a warning is logged;
    // nothing is thrown. The line itself must be given.
    if (!line.get('vat')) {
      console.warn('VisitWorkCalculationHelper : no vat attached to given priceScheduleLine.');
      return { totalAmount: null, tenantAmount: null };
    }
    const totalAmount = totalAmountOf(line, quantity);
    return { totalAmount, tenantAmount: tenantAmountOf(totalAmount, tenantPart) };
  }
}

/*
 * Works out a visit's totals and fills the totals template with them. Amounts go in as text, and
 * booleans show or hide the nodes of the keys and of the discount.
 */
import template from 'edition/EDL/preview/template/Totals.html?raw';
import { totalsOf } from 'edition/EDL/report/totals';
import type { Previewed } from 'edition/interface/PreviewAdapterInterface';
import { amount, draw } from './draw';

/** What the tenant will sign for, by the paper's own arithmetic. */
export default function drawTotals(
  { visit, tenantVisitWorks }: Previewed['json'],
  withKeys: boolean,
): HTMLElement {
  const totals = totalsOf(visit, tenantVisitWorks, withKeys);
  const discount = visit.get('visitIF.commercialDiscount');
  // Hidden amounts are filled too; a name the template lacks makes `draw` throw.
  return draw(template, {
    total: amount(totals.totalAmount),
    visitWorkTotal: amount(totals.tenantAmount),
    visitKeyTotalNode: withKeys,
    visitKeyTotal: amount(totals.keysAmount),
    commercialDiscountNode: Boolean(Number(discount)),
    commercialDiscount: amount(discount),
    tenantTotal: amount(totals.totalTenantPart_worksAndKey),
  });
}

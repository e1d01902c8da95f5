/*
 * Builds the withdrawal orders of a visit: its works are fetched, sorted and checked for prices
 * before the common head is put around them. Loading and naming are inherited.
 */
import { checkPrices } from 'edition/EDL/report/figures';
import { sortWorks } from 'edition/EDL/report/worksOrder';
import assembleSingle from 'edition/EDL/xsl/assembleSingle';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import type VisitWork from 'visit/work/entity/VisitWork';
import figures from '../css/figures.css?raw';
import css from '../css/withdrawal_orders.css?raw';
import xsl from '../xsl/withdrawal_orders.xsl?raw';
import SinglePrintAdapter, { type Head } from './SinglePrintAdapter';

type WithdrawalOrders = Omit<Head, 'signatures'> & { readonly visitWorks: readonly VisitWork[] };

/** Nobody signs this one. */
export default class WithdrawalOrdersPrintAdapter extends SinglePrintAdapter<
  WithdrawalOrders,
  'visit-work-service'
> {
  protected override readonly key = 'withdrawal_orders';
  protected override readonly xsl = assembleSingle('withdrawal_orders', xsl, figures, css);
  protected override readonly parts = INFO.TENANT | INFO.VISIT_ESTATE | INFO.ESTATE;

  protected override async describe(visit: Visit): Promise<WithdrawalOrders> {
    const visitWorks = sortWorks(await this.services['visit-work-service'].getWithdrawalOrderList(visit));
    checkPrices(visitWorks);
    // `head` always includes `signatures`, even if null, and `generate` fills in the current ones
    // wherever that property exists. Taking the property out, rather than leaving it null, is what
    // keeps signatures off this document.
    const { signatures: _, ...unsigned } = await this.head(visit, { visitWorks });
    return unsigned;
  }
}

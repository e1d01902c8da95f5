/*
 * Builds the document of the repairs charged to the tenant, and serves as the base of the one that
 * adds the keys. `describe` gets the works, sorts them, limits the discount, checks the prices and
 * only then adds up, so each step relies on the one before. The subclass reuses its result,
 * together with `inWords`.
 */
import { checkFigures, checkPrices, repairFigures } from 'edition/EDL/report/figures';
import type { Report } from 'edition/EDL/report/Report';
import { inWords, limitDiscount, totalsOf } from 'edition/EDL/report/totals';
import { sortWorks } from 'edition/EDL/report/worksOrder';
import assembleSingle from 'edition/EDL/xsl/assembleSingle';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import type VisitWork from 'visit/work/entity/VisitWork';
import { showsDiscount } from 'work/amounts';
import css from '../css/tenant_works.css?raw';
import xsl from '../xsl/tenant_works.xsl?raw';
import SinglePrintAdapter, { type Head } from './SinglePrintAdapter';

export interface TenantWorks
  extends Head, Pick<Report, 'displayManuscriptAmount' | 'displayCommercialDiscount'> {
  readonly visitWorks: readonly VisitWork[];
  /**
   * The amounts are texts with two decimals in this class and numbers in the subclass, which is
   * also the one that fills in `keysAmount`.
   */
  readonly allAmount: {
    readonly tenantAmount: number | string;
    readonly totalAmount: number | string;
    readonly keysAmount?: number;
    readonly totalTenantPartString: string | null;
  };
}

export default class TenantWorksPrintAdapter extends SinglePrintAdapter<
  TenantWorks,
  'work-service' | 'core/PriceNumberToLetterConvert'
> {
  protected override readonly key: string = 'tenant_works';
  protected override readonly xsl = assembleSingle('tenant_works', xsl, css);
  protected override readonly parts = INFO.TENANT | INFO.VISIT_ESTATE | INFO.ESTATE | INFO.LEASE;

  override checkPrintable({ visitWorks }: TenantWorks): void {
    checkFigures(repairFigures(visitWorks));
  }

  protected override async describe(visit: Visit): Promise<TenantWorks> {
    const parameters = this.services['visit/if/parameter-manager'];
    const visitWorks = sortWorks(await this.services['work-service'].getTenantWorkListInfo(visit));
    // Changes the discount on the visit itself, so the totals and the display flag below both see
    // the limited value. With repairs of 30 and a discount of 40, the tenant owes zero, not -10.
    limitDiscount(visit, visitWorks);
    checkPrices(visitWorks);
    // `tenantAmount` is before the discount and `totalTenantPart_works` after it: 30 and 25 for a
    // discount of 5.
    const { tenantAmount, totalAmount, totalTenantPart_works } = totalsOf(visit, visitWorks, false);
    return {
      ...(await this.head(visit, { visitWorks })),
      displayManuscriptAmount: await parameters.isManuscriptAmountEnabledEdition(visit),
      displayCommercialDiscount: showsDiscount(
        await parameters.isCommercialDiscountVisible(visit),
        visit.get('visitIF.commercialDiscount'),
      ),
      allAmount: {
        tenantAmount: tenantAmount.toFixed(2),
        totalAmount: totalAmount.toFixed(2),
        totalTenantPartString: this.inWords(totalTenantPart_works),
      },
    };
  }

  protected inWords(amount: number): string | null {
    return inWords(amount, this.services['core/PriceNumberToLetterConvert']);
  }
}

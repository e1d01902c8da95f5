/*
 * Builds the document that joins the tenant's repairs with the missing keys. `describe` starts
 * from the parent's result, then replaces `allAmount` so that the amount in words covers both.
 */
import { checkFigures, keyFigures } from 'edition/EDL/report/figures';
import type { Report } from 'edition/EDL/report/Report';
import { showsKeyPrices, totalsOf } from 'edition/EDL/report/totals';
import assembleSingle from 'edition/EDL/xsl/assembleSingle';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import figures from '../css/figures.css?raw';
import { toCents } from 'work/amounts';
import css from '../css/tenant_works_keys.css?raw';
import xsl from '../xsl/tenant_works_keys.xsl?raw';
import TenantWorksPrintAdapter, { type TenantWorks } from './TenantWorksPrintAdapter';

type TenantWorksAndKeys = TenantWorks & Pick<Report, 'displayKeyPrices' | 'displayVisitKeyComment'>;

export default class TenantWorksAndKeysPrintAdapter extends TenantWorksPrintAdapter {
  /**
   * A repeated preview also reuses the built data until the next `setParams` or clearing of
   * caches; only the signatures are renewed.
   */
  protected override readonly isBuiltOnce = true;
  protected override readonly key = 'tenant_works_keys';
  protected override readonly xsl = assembleSingle('tenant_works_keys', xsl, figures, css);
  protected override readonly parts =
    INFO.TENANT | INFO.VISIT_ESTATE | INFO.ESTATE | INFO.VISIT_KEY | INFO.KEY | INFO.LEASE;

  override checkPrintable(report: TenantWorksAndKeys): void {
    super.checkPrintable(report);
    if (report.displayKeyPrices) checkFigures(keyFigures(report.visit));
  }

  protected override async describe(visit: Visit): Promise<TenantWorksAndKeys> {
    const parameters = this.services['visit/if/parameter-manager'];
    // Must come before the discount is read below: the parent limits the discount on this same
    // visit to the cost of the repairs. The keys do not raise that limit.
    const repairs = await super.describe(visit);
    const displayKeyPrices = showsKeyPrices(visit, await parameters.isKeyTenantWorkManagement(visit));
    const { tenantAmount, totalAmount } = totalsOf(visit, repairs.visitWorks, false);
    // Rounded once, as the stylesheet adds the keys up: the words must say what the figures do.
    const keys = displayKeyPrices ? Array.from(visit.get('visitEstate.visitKeys') ?? []) : [];
    // Without key prices the list is empty and the sum is 0, so hidden keys are not charged.
    const keysAmount = keys.reduce((sum, key) => sum + key.missingPrice, 0);
    // For repairs of 30, keys of 12.5 and a discount of 5, this gives 37.5. A null discount counts
    // as 0. The amounts stay numbers here, where the parent gives texts with two decimals.
    const owed = toCents(tenantAmount + keysAmount - Number(visit.get('visitIF.commercialDiscount')));
    return {
      ...repairs,
      displayKeyPrices,
      displayVisitKeyComment: await parameters.isShowVisitKeyComment(visit),
      allAmount: {
        tenantAmount,
        totalAmount,
        keysAmount,
        totalTenantPartString: this.inWords(owed),
      },
    };
  }
}

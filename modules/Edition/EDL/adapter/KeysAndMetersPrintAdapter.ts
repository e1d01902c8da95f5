/*
 * Builds the document of a visit's keys and meters. `describe` adds two display flags to the
 * common head, and `checkPrintable` later reads one of them back, so the check and the stylesheet
 * go by the same decision about key prices. Loading, naming and keeping the result are inherited.
 */
import { checkFigures, keyFigures, meterFigures } from 'edition/EDL/report/figures';
import type { Report } from 'edition/EDL/report/Report';
import { showsKeyPrices } from 'edition/EDL/report/totals';
import assembleSingle from 'edition/EDL/xsl/assembleSingle';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import figures from '../css/figures.css?raw';
import css from '../css/keys_meters.css?raw';
import xsl from '../xsl/keys_meters.xsl?raw';
import SinglePrintAdapter, { type Head } from './SinglePrintAdapter';

type KeysAndMeters = Head & Pick<Report, 'displayVisitKeyComment' | 'displayKeyPrices'>;

export default class KeysAndMetersPrintAdapter extends SinglePrintAdapter<KeysAndMeters> {
  protected override readonly key = 'keys_meters';
  protected override readonly xsl = assembleSingle('keys_meters', xsl, figures, css);
  protected override readonly parts =
    INFO.TENANT |
    INFO.VISIT_ESTATE |
    INFO.ESTATE |
    INFO.VISIT_KEY |
    INFO.VISIT_METER |
    INFO.KEY |
    INFO.METER |
    INFO.LEASE;

  override checkPrintable({ visit, displayKeyPrices }: KeysAndMeters): void {
    // Key figures matter only when the document shows prices, which it does not for a move-in, for
    // example. Meter figures are checked in either case.
    if (displayKeyPrices) checkFigures(keyFigures(visit));
    checkFigures(meterFigures(visit));
  }

  protected override async describe(visit: Visit): Promise<KeysAndMeters> {
    const parameters = this.services['visit/if/parameter-manager'];
    return {
      ...(await this.head(visit)),
      displayVisitKeyComment: await parameters.isShowVisitKeyComment(visit),
      displayKeyPrices: showsKeyPrices(visit, await parameters.isKeyTenantWorkManagement(visit)),
    };
  }
}

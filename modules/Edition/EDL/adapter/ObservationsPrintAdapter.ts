/*
 * Builds the document of observations, whose content is the common head alone. `filterPrinted`
 * works on the loaded visit itself and returns nothing used here, so it has to finish before
 * `head` puts that same visit into the report.
 */
import { filterPrinted } from 'edition/EDL/report/printFilter';
import assembleSingle from 'edition/EDL/xsl/assembleSingle';
import INFO from 'visit/base/const/INFO';
import type Visit from 'visit/base/entity/Visit';
import css from '../css/constat.css?raw';
import xsl from '../xsl/constat.xsl?raw';
import SinglePrintAdapter, { type Head } from './SinglePrintAdapter';

export default class ObservationsPrintAdapter extends SinglePrintAdapter<Head> {
  /**
   * Typed as `string` because the annex overrides it with another name, which the literal type
   * would refuse.
   */
  protected override readonly key: string = 'observations';
  protected override readonly xsl = assembleSingle('constat', xsl, css);
  protected override readonly parts =
    INFO.ROOM_COMPONENT |
    INFO.TENANT |
    INFO.COMPANY |
    INFO.VISIT_ESTATE |
    INFO.ESTATE |
    INFO.COMMENT |
    INFO.LEASE;

  protected override async describe(visit: Visit): Promise<Head> {
    await filterPrinted(visit, this.services['visit/if/parameter-manager']);
    return this.head(visit);
  }
}

/*
 * Draws the works charged to the tenant, room by room, with their totals beneath. The work helper
 * makes the blocks, and the totals are drawn with false for the key prices, as no keys are listed
 * here.
 */
import PreviewAdapterInterface, { type Previewed } from 'edition/interface/PreviewAdapterInterface';
import { draw } from './helper/draw';
import drawTotals from './helper/drawTotals';
import type VisitWorkListHelper from './helper/VisitWorkListHelper';
import template from './template/TenantWorksPreview.html?raw';

export default class TenantWorksPreviewAdapter extends PreviewAdapterInterface {
  readonly #works: VisitWorkListHelper;

  constructor(works: VisitWorkListHelper) {
    super();
    this.#works = works;
  }

  override async generate({ json }: Previewed): Promise<HTMLElement> {
    return draw(template, {
      visitRooms: await this.#works.process(json.tenantVisitWorks),
      totals: [drawTotals(json, false)],
    });
  }
}

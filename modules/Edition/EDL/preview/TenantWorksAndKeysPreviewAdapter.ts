/*
 * Draws the works charged to the tenant and the keys of the visit into one template, followed by
 * the totals. Two helpers make the lines, and both are awaited before the template is drawn. The
 * key lines and the totals receive the same displayKeyPrices, so they agree on whether keys are
 * priced.
 */
import PreviewAdapterInterface, { type Previewed } from 'edition/interface/PreviewAdapterInterface';
import { draw } from './helper/draw';
import drawTotals from './helper/drawTotals';
import type VisitKeyListHelper from './helper/VisitKeyListHelper';
import type VisitWorkListHelper from './helper/VisitWorkListHelper';
import template from './template/TenantWorksAndKeysPreview.html?raw';

export default class TenantWorksAndKeysPreviewAdapter extends PreviewAdapterInterface {
  readonly #works: VisitWorkListHelper;
  readonly #keys: VisitKeyListHelper;

  constructor(works: VisitWorkListHelper, keys: VisitKeyListHelper) {
    super();
    this.#works = works;
    this.#keys = keys;
  }

  override async generate({ json }: Previewed): Promise<HTMLElement> {
    return draw(template, {
      visitKeys: await this.#keys.process(json.visit, json.displayKeyPrices),
      visitRooms: await this.#works.process(json.tenantVisitWorks),
      totals: [drawTotals(json, json.displayKeyPrices)],
    });
  }
}

/*
 * Draws the keys and the meters of a visit into one template. The key helper makes the key lines,
 * and meterLine makes one for each reading. One flag, displayKeyPrices, decides both on the prices
 * in the key lines and on the total, so the two cannot disagree.
 */
import { keysAmountOf } from 'edition/EDL/report/totals';
import PreviewAdapterInterface, { type Previewed } from 'edition/interface/PreviewAdapterInterface';
import type VisitMeter from 'visit/invOfFix/entity/VisitMeter';
import { amount, draw } from './helper/draw';
import type VisitKeyListHelper from './helper/VisitKeyListHelper';
import template from './template/KeysAndMetersPreview.html?raw';
import meterItem from './template/VisitMeterItem.html?raw';

export default class KeysAndMetersPreviewAdapter extends PreviewAdapterInterface {
  readonly #keys: VisitKeyListHelper;

  constructor(keys: VisitKeyListHelper) {
    super();
    this.#keys = keys;
  }

  override async generate({ json: { visit, displayKeyPrices } }: Previewed): Promise<HTMLElement> {
    return draw(template, {
      visitKeys: await this.#keys.process(visit, displayKeyPrices),
      visitKeyTotalPriceNode: displayKeyPrices,
      visitKeyTotalPrice: amount(keysAmountOf(visit)),
      visitMeters: Array.from(visit.get('visitEstate.visitMeters') ?? [], meterLine),
    });
  }
}

function meterLine(reading: VisitMeter): HTMLElement {
  // The reading's own number comes first, then the meter's. Null and '' both fall through to the
  // second, while a number 0 has become '0' by then and is kept.
  const number = String(reading.get('number') ?? '') || String(reading.get('meter.number') ?? '');
  return draw(meterItem, {
    label: (reading.get('meterType') ?? reading.get('meter.meterType'))?.get('label'),
    numberNode: number !== '',
    number,
    previousIndex: reading.get('prevValue'),
    currentIndex: reading.get('currentValue'),
  });
}

import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type MeasurementUnit from 'core/entity/MeasurementUnit';
import type Vat from 'core/entity/Vat';
import { getDate, isBetween } from 'core/tool/day';
import type Article from './Article';
import type PriceSchedule from './PriceSchedule';

/** The price of one article in one schedule, for a time. */
export default class PriceScheduleLine extends entity(
  {
    id: number,
    idArticle: idOf('article'),
    idPriceSchedule: idOf('priceSchedule'),
    idMeasurementUnit: idOf('measurementUnit'),
    idVat: idOf('vat'),
    /** Hours of labour for one unit. */
    executionTime: number,
    hourlyCost: number,
    laborPackageCost: number,
    supplyCost: number,
    startDate: text,
    endDate: text,
    reference: text,
    article: link<Article>(),
    measurementUnit: link<MeasurementUnit>(),
    priceSchedule: link<PriceSchedule>(),
    vat: link<Vat>(),
    unitPrice: link<number>(),
  },
  ObservableEntity,
) {
  /** With tax, not rounded. It is no number without a linked rate, or when a cost is none. */
  getUnitPrice(): number {
    const vat = this.get('vat');
    if (!vat) return Number.NaN;
    const labour = Number(this.get('executionTime')) * Number(this.get('hourlyCost'));
    const cost = labour + Number(this.get('laborPackageCost')) + Number(this.get('supplyCost'));
    return cost * (1 + Number(vat.get('rate')) / 100);
  }

  /** Whether works can be priced by it today: its schedule is in use, and it gives a price. */
  get isLive(): boolean {
    const schedule = this.get('priceSchedule');
    return schedule !== null && !schedule.isInactive && Number.isFinite(this.getUnitPrice());
  }

  /** The first and the last day count. */
  isValidOn(date: string | null): boolean {
    return isBetween(getDate(date), getDate(this.get('startDate')), getDate(this.get('endDate')));
  }
}

import { entity, link, number, text } from 'orvane/db/entity';
import type Estate from 'estate/model/entity/Estate';
import type PriceScheduleLine from './PriceScheduleLine';

/** A company's list of prices. */
export default class PriceSchedule extends entity({
  id: number,
  idCompany: number,
  code: text,
  label: text,
  /** The company's parameter `BORDEREAU_EDL` names its schedule for condition reports by this. */
  reference: text,
  active: number,
  priceScheduleLines: link<PriceScheduleLine[]>(),
  estates: link<Estate[]>(),
}) {
  /** Only a stored 0 switches a schedule off, as a number or as text: a missing value does not. */
  get isInactive(): boolean {
    return String(this.get('active')) === '0';
  }
}

import { entity, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Estate from 'estate/model/entity/Estate';
import type MeterType from './MeterType';

/** What a unit of a meter type costs in an estate, from a date on. */
export default class MeterPricing extends entity(
  {
    id: number,
    idMeterType: number,
    idEstate: number,
    date: text,
    unitPrice: number,
    meterType: link<MeterType>(),
    estate: link<Estate>(),
  },
  ObservableEntity,
) {}

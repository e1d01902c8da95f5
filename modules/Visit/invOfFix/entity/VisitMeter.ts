import { entity, idOf, link, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';
import type Meter from 'invOfFix/model/entity/Meter';
import type MeterLocation from 'invOfFix/model/entity/MeterLocation';
import type MeterType from 'invOfFix/model/entity/MeterType';

/** The reading of a meter. */
export default class VisitMeter extends entity(
  {
    id: number,
    idVisitEstate: number,
    /** Nothing for a meter that an inspector has added. */
    idMeter: idOf('meter'),
    idMeterType: idOf('meterType'),
    idMeterLocation: idOf('meterLocation'),
    prevValue: number,
    /** Nothing while the meter has not been read. */
    currentValue: number,
    reference: text,
    dialDigits: number,
    number: text,
    meter: link<Meter>(),
    meterType: link<MeterType>(),
    meterLocation: link<MeterLocation>(),
  },
  ObservableEntity,
) {
  setCurrentValue(value: number | '' | null): void {
    this.write('currentValue', value === '' ? null : value);
  }
}

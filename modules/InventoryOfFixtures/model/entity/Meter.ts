import { entity, idOf, link, number, text } from 'orvane/db/entity';
import type MeterLocation from './MeterLocation';
import type MeterType from './MeterType';

/** The device on the wall. */
export default class Meter extends entity({
  id: number,
  idMeterType: idOf('meterType'),
  idMeterLocation: number,
  number: text,
  internalNumber: text,
  reference: text,
  meterType: link<MeterType>(),
  meterLocation: link<MeterLocation>(),
}) {}

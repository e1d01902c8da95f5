/*
 * Declares a measurement unit as a numeric id and three texts.
 */
import { entity, number, text } from 'orvane/db/entity';

export default class MeasurementUnit extends entity({
  id: number,
  code: text,
  label: text,
  reference: text,
}) {}

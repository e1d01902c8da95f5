import { entity, number, text } from 'orvane/db/entity';

/** One reading in the history that the office keeps of a meter. */
export default class MeterDetail extends entity({
  id: number,
  idAgreement: number,
  idMeter: number,
  date: text,
  index: number,
  updatedIndex: number,
  consumption: number,
  unitPrice: number,
  amount: number,
  status: text,
  historized: number,
}) {}

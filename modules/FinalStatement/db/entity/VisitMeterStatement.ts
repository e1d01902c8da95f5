import { entity, number, text } from 'orvane/db/entity';
import type { Attribute } from 'orvane/db/schema';
import ObservableEntity from 'observer/AbstractEntity';

/** What a meter has counted between two readings, priced. */
export default class VisitMeterStatement extends entity(
  {
    id: number,
    idVisitIF: number,
    idMeter: number,
    label: text,
    startDate: text,
    endDate: text,
    startIndex: number,
    endIndex: number,
    consumption: number,
    unitPrice: number,
    tenantAmount: number,
    type: text,
    /** An empty text in the lines that the device makes. */
    order: number as Attribute<number | ''>,
    reference: text,
  },
  ObservableEntity,
) {}

import { entity, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';

/** A line of charges that the office has apportioned to the housing. */
export default class VisitFinalStatement extends entity(
  {
    id: number,
    idVisitIF: number,
    label: text,
    totalAmount: number,
    /** The bases of the apportionment: of all housings, and of this one. */
    totalKey: number,
    estateKey: number,
    startDate: text,
    endDate: text,
    totalDuration: number,
    realDuration: number,
    /** Owed by the tenant; owed to the tenant when it is negative. */
    tenantAmount: number,
    /** A code of `STATEMENT_TYPE`. */
    type: text,
    order: number,
    reference: text,
  },
  ObservableEntity,
) {}

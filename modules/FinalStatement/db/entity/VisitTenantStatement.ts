import { entity, number, text } from 'orvane/db/entity';
import ObservableEntity from 'observer/AbstractEntity';

/** A line of the tenant's account: repairs, missing keys, the discount. */
export default class VisitTenantStatement extends entity(
  {
    id: number,
    idVisitIF: number,
    label: text,
    tenantAmount: number,
    type: text,
    order: number,
    reference: text,
  },
  ObservableEntity,
) {}

import { entity, number, text } from 'orvane/db/entity';

/** A kind of key that tenants receive. */
export default class Key extends entity({
  id: number,
  code: text,
  label: text,
  /** Charged for each one that is not returned. */
  price: number,
  reference: text,
}) {}

import { entity, number, text } from 'orvane/db/entity';

/** A change that the back office has not been told yet. */
export default class Journalsync extends entity({
  id: number,
  timestamp: text,
  table: text,
  type: text,
  query: text,
  values: text,
  reference: text,
}) {}

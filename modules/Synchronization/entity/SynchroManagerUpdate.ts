import { entity, number, text } from 'orvane/db/entity';

/** An update of the application's own tables that this device has had. */
export default class SynchroManagerUpdate extends entity({
  id: number,
  date: text,
  name: text,
  description: text,
  version: number,
}) {}

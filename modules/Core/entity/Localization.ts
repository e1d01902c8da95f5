import { entity, number, text } from 'orvane/db/entity';

/** A place within a room, where a component or a meter is. */
export default class Localization extends entity({ id: number, code: text, label: text, reference: text }) {}

import { entity, number, text } from 'orvane/db/entity';

/** What stands before a person's name: "M.", "Mme". */
export default class Civility extends entity({ id: number, abbreviation: text }) {}

import { entity, number, text } from 'orvane/db/entity';

/** The office's row for a kind of visit; its reference is a code of `VISIT_TYPE`. */
export default class VisitType extends entity({ id: number, reference: text }) {}

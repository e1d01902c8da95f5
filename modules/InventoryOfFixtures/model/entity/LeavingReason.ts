/*
 * Describes a leaving reason as a row of an id and a label.
 */
import { entity, number, text } from 'orvane/db/entity';

export default class LeavingReason extends entity({ id: number, label: text }) {}

/*
 * Holds a kind of housing, such as "T3", that housings and housing models point to.
 */
import { entity, number, text } from 'orvane/db/entity';

export default class HouseType extends entity({ id: number, label: text, code: text, reference: text }) {}

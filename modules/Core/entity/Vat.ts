import { entity, number } from 'orvane/db/entity';

/** A VAT rate, in percent. */
export default class Vat extends entity({ id: number, rate: number }) {}

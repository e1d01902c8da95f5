import { entity, number } from 'orvane/db/entity';

/** Makes a schedule apply to the homes under a node of the estate tree. */
export default class EstatePriceSchedule extends entity({ idPriceSchedule: number, idEstate: number }) {}

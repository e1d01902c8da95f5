import { entity, number, text } from 'orvane/db/entity';

/** Inspectors add and delete private meters; those of the office they can only change. */
export const METER_NATURE = { PRIVATE: 'P', OFFICE: 'O' } as const;

export default class MeterTypeNature extends entity({ id: number, code: text }) {}

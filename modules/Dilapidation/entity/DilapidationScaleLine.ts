import { entity, number } from 'orvane/db/entity';

/** A band of ages in a wear scale, with the tenant's share in percent at its start and at its end. */
export default class DilapidationScaleLine extends entity({
  id: number,
  idDilapidationScale: number,
  startYear: number,
  /** No longer part of the band; 0 or nothing for a band without end. */
  endYear: number,
  imputationPercentage: number,
  endImputationPercentage: number,
}) {}

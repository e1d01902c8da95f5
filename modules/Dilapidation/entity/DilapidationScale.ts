import { entity, number, text } from 'orvane/db/entity';

export const SCALE_TYPE = { OCCUPATION: 'O', TENANT_RANK: 'T', DEFAULT: 'D' } as const;

/** A wear scale: one of a group, chosen by the length of the tenancy, by the tenant's rank, or by default. */
export default class DilapidationScale extends entity({
  id: number,
  idDilapidation: number,
  type: text,
  /** In whole years. */
  maxOccupation: number,
  minTenantRank: number,
  /** 0 or nothing for no limit. */
  maxTenantRank: number,
}) {}

import type { SqlValue } from 'platform/database/statement';
import { ancestorId, LEVELS_UP } from './ancestors';

/** A housing and what stands above it, up to its programme. */
const UP_TO_PROGRAM = Array.from({ length: LEVELS_UP.program + 1 }, (_, levels) => ancestorId(levels));

/** SQL for the ids of the price schedules that apply to a housing: those attached to it or above it, and those attached nowhere. */
export const APPLICABLE_SCHEDULES = `
  SELECT ID_PRICE_SCHEDULE FROM QN_ESTATE_PRICE_SCHEDULES WHERE ID_PATRIMOINE IN (${UP_TO_PROGRAM.join(', ')})
  UNION SELECT ID FROM QN_PRICE_SCHEDULES s
  WHERE NOT EXISTS (SELECT 1 FROM QN_ESTATE_PRICE_SCHEDULES WHERE ID_PRICE_SCHEDULE = s.ID)`;

/** The values of that statement. */
export function ofHousing(idEstate: number): SqlValue[] {
  return UP_TO_PROGRAM.map(() => idEstate);
}

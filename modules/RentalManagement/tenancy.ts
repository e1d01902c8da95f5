import { getDate } from 'core/tool/day';
import type Agreement from 'rental/model/entity/Agreement';
import { COMPOSITION_STATUS, type default as Composition } from 'rental/model/entity/Composition';
import type Lease from 'rental/model/entity/Lease';
import type Visit from 'visit/base/entity/Visit';

/** The lease of the visited home, for screens, wear, statement and paper alike. */
export function leaseOf(visit: Visit | null | undefined): Lease | null {
  const agreement = visit?.get('visitIF.agreement');
  const leases = agreement?.get('leases');
  // A copy of a visit has its own agreement, with the one lease that counts.
  const lease = leases
    ? chooseLease(leases, visit?.get('visitEstate.idPatrimoine'))
    : agreement?.get('lease');
  return lease ?? null;
}

/** An agreement may let a flat with its garage, and renew either: the last of that home, else the last of all. */
export function chooseLease(leases: readonly Lease[], idHousing?: number | null): Lease | undefined {
  return leases.findLast((lease) => idHousing && lease.get('idHousing') === idHousing) ?? leases.at(-1);
}

/** Links those who have signed. A row whose person is not known, or who has signed as something else, joins neither. */
export function linkSignatories(agreement: Agreement, rows: readonly Composition[]): void {
  const signed = (status: string) => rows.filter((row) => row.get('status') === status && row.get('tenant'));
  agreement.set('cosigners', signed(COMPOSITION_STATUS.COSIGNER));
  agreement.attach('mainSignatory', lastArrived(signed(COMPOSITION_STATUS.MAIN_SIGNATORY)));
}

/** A row without date comes before all others; of several of one day, the last counts. */
export function lastArrived(rows: readonly Composition[]): Composition | undefined {
  const arrival = (row: Composition | undefined) => getDate(row?.get('ingoingDate')) ?? '';
  let last: Composition | undefined;
  for (const row of rows) if (arrival(row) >= arrival(last)) last = row;
  return last;
}

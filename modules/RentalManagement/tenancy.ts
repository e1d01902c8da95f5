import type Identity from 'core/entity/Identity';
import { getDate } from 'core/tool/day';
import type Agreement from 'rental/model/entity/Agreement';
import { COMPOSITION_STATUS, type default as Composition } from 'rental/model/entity/Composition';
import type Lease from 'rental/model/entity/Lease';
import type Visit from 'visit/base/entity/Visit';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';

export type TenantName = Readonly<Record<'firstName' | 'lastName', string | null>>;

/** Who is named as the tenant of a visit: the main signatory, or whoever its record names where there is none. */
export function tenantOf(
  record: VisitIF | null | undefined,
  tenant: Identity | null | undefined = record?.get('agreement.mainSignatory.tenant'),
): TenantName {
  const [firstName, lastName] = tenant
    ? [tenant.get('prenom'), tenant.get('nom')]
    : [record?.get('firstName'), record?.get('lastName')];
  return { firstName: firstName ?? null, lastName: lastName ?? null };
}

/** What is shown and printed of a lease is that of the visited home: the last one, where it was renewed. */
export function ownLeaseOf(visit: Visit | null | undefined): Lease | null {
  const idHome = visit?.get('visitEstate.idPatrimoine');
  return leasesOf(visit).findLast((lease) => idHome && lease.get('idHousing') === idHome) ?? null;
}

/** By which wear and the final statement count: a home without a lease of its own goes by the agreement's last. */
export function leaseOf(visit: Visit | null | undefined): Lease | null {
  return ownLeaseOf(visit) ?? leasesOf(visit).at(-1) ?? null;
}

function leasesOf(visit: Visit | null | undefined): readonly Lease[] {
  return visit?.get('visitIF.agreement.leases') ?? [];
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

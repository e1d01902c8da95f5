import { tenantOf, type TenantName } from 'rental/tenancy';
import type Visit from 'visit/base/entity/Visit';
import type { VisitHeader } from 'visit/invOfFix/service/VisitInventoryOfFixturesService';

/** What a head bar says of a visit. */
export interface Identification {
  readonly visit: string;
  readonly housing: string;
  /** Empty when nobody's name is known. */
  readonly tenant: string;
}

/** Of a visit of the graph. Half a name in its record is none here. */
export function identifyVisit(visit: Visit): Identification {
  const record = visit.get('visitIF');
  const name = tenantOf(record);
  const isNamed = record?.get('agreement.mainSignatory') || (name.firstName && name.lastName);
  return {
    visit: reportNumber(visit),
    housing: visit.get('visitEstate.estate.libelle') ?? '',
    tenant: isNamed ? inFull(name) : '',
  };
}

export function identifyHeader({ visit, housing, visitIf }: VisitHeader): Identification {
  return {
    visit: reportNumber(visit),
    housing: housing.estate?.get('libelle') ?? '',
    tenant: inFull(tenantOf(visitIf?.visitIF)),
  };
}

export function reportNumber(visit: Visit): string {
  return `EDL n°${visit.get('label') ?? ''}`;
}

export function inFull({ firstName, lastName }: TenantName): string {
  return [firstName, lastName].filter(Boolean).join(' ');
}

import type Identity from 'core/entity/Identity';
import type Visit from 'visit/base/entity/Visit';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';
import type { VisitHeader } from 'visit/invOfFix/service/VisitInventoryOfFixturesService';

/** What a head bar says of a visit. */
export interface Identification {
  readonly visit: string;
  readonly housing: string;
  /** Empty when nobody's name is known. */
  readonly tenant: string;
}

/** Of a visit of the graph: the agreement's main signatory, else the record's own names when it has both. */
export function identifyVisit(visit: Visit): Identification {
  const record = visit.get('visitIF');
  const isNamed = record?.get('firstName') && record.get('lastName');
  return {
    visit: reportNumber(visit),
    housing: visit.get('visitEstate.estate.libelle') ?? '',
    tenant: tenantName(record?.get('agreement.mainSignatory.tenant'), isNamed ? record : null),
  };
}

/** Of a header: the agreement's only tenant, else whatever name the record has. */
export function identifyHeader({ visit, housing, visitIf }: VisitHeader): Identification {
  return {
    visit: reportNumber(visit),
    housing: housing.estate?.get('libelle') ?? '',
    tenant: tenantName(visitIf?.tenant, visitIf?.visitIF),
  };
}

export function reportNumber(visit: Visit): string {
  return `EDL n°${visit.get('label') ?? ''}`;
}

export function tenantName(tenant: Identity | null | undefined, record: VisitIF | null | undefined): string {
  const names = tenant
    ? [tenant.get('prenom'), tenant.get('nom')]
    : [record?.get('firstName'), record?.get('lastName')];
  return names.filter(Boolean).join(' ');
}

import type Visit from 'visit/base/entity/Visit';
import type VisitIF from 'visit/invOfFix/entity/VisitIF';

export type Section = 'keys' | 'meters' | 'works';

/** A closed visit locks all its sections; a finished section is locked only where the company consults it. */
export function isSectionLocked(
  section: Section,
  visit: Visit,
  record: VisitIF | null,
  isConsultationMode: boolean,
): boolean {
  return visit.isClosed || (isConsultationMode && Boolean(record?.get(`${section}Finished`)));
}

/** Repairs are priced on the company's schedule for reports, unless it takes its suppliers' prices. "0" names one. */
export function canPriceWorks(
  reference: string | number | null | undefined,
  tenantWorkMode: string,
): boolean {
  return tenantWorkMode !== 'NORMAL' || (reference ?? '') !== '';
}

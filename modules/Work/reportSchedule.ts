import type PriceSchedule from 'work/model/entity/PriceSchedule';

/** On which schedule a company prices its condition reports. */
export interface ReportSchedule {
  /** As the company's parameter `BORDEREAU_EDL` names it; null when it names none. */
  readonly reference: string | null;
  /** Null when the device has none of that name. */
  readonly schedule: PriceSchedule | null;
}

/**
 * Other companies, and the company's own schedule of last year, may bear the same reference: its own come first, and of
 * these the active ones. Of equals, the last counts.
 */
export function findReportSchedule(
  schedules: readonly PriceSchedule[],
  reference: string | null | undefined,
  idCompany: number | null | undefined,
): PriceSchedule | undefined {
  const isOwn = (schedule: PriceSchedule) => Number(schedule.get('idCompany')) === Number(idCompany);
  const rank = (schedule: PriceSchedule) => 2 * Number(isOwn(schedule)) + Number(!schedule.isInactive);
  const named = schedules.filter((schedule) => reference && schedule.get('reference') === reference);
  return named.sort((a, b) => rank(a) - rank(b)).at(-1);
}

/** Whether it is the company's schedule for reports, be it that of last year. */
export function isForReports(
  schedule: PriceSchedule | null | undefined,
  forReports: PriceSchedule | null | undefined,
): boolean {
  if (!schedule || !forReports) return false;
  return (['reference', 'idCompany'] as const).every((name) => schedule.get(name) === forReports.get(name));
}

/** A company's active schedules of one reference count as one: next year's may stand there beside this year's. */
export function isSameTariff(
  schedule: PriceSchedule | null | undefined,
  other: PriceSchedule | null | undefined,
): boolean {
  if (!schedule || !other) return false;
  if (schedule.get('id') === other.get('id')) return true;
  const isNamesake = Boolean(schedule.get('reference')) && isForReports(schedule, other);
  return isNamesake && !schedule.isInactive && !other.isInactive;
}

/** Why tenant repairs have no price, in the inspector's words; nothing where they have one, or take the suppliers'. */
export function tellMissing(
  { reference, schedule }: ReportSchedule,
  tenantWorkMode: string,
): string | undefined {
  if (schedule || tenantWorkMode !== 'NORMAL') return undefined;
  const [fault, remedy] = reference
    ? [
        `Le bordereau EDL « ${reference} » n’est pas sur ce périphérique`,
        'Synchronisez ; s’il manque encore, prévenez votre agence.',
      ]
    : ['Le bordereau EDL par défaut n’est pas défini', 'Prévenez votre agence, puis synchronisez.'];
  return `${fault} : les réparations locatives ne peuvent pas être chiffrées. ${remedy}`;
}

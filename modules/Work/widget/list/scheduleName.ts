import type PriceSchedule from 'work/model/entity/PriceSchedule';

/** The company's schedule for condition reports is not called by its own name. */
export default function scheduleName(
  schedule: PriceSchedule | null | undefined,
  forReports: PriceSchedule | null | undefined,
): string {
  if (!schedule) return '';
  return schedule.get('id') === forReports?.get('id') ? 'DEMANDE TRAVAUX' : (schedule.get('label') ?? '');
}

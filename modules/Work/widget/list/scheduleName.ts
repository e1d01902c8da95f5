import type PriceSchedule from 'work/model/entity/PriceSchedule';
import { isSameTariff } from 'work/reportSchedule';

/** The company's schedule for condition reports is not called by its own name. */
export default function scheduleName(
  schedule: PriceSchedule | null | undefined,
  forReports: PriceSchedule | null | undefined,
): string {
  if (!schedule) return '';
  return isSameTariff(schedule, forReports) ? 'DEMANDE TRAVAUX' : (schedule.get('label') ?? '');
}
